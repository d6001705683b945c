import { globValue } from './globValue'
import { loginUserInfo } from './sessionUser'
import { getLocalStorage, setLocalStorage } from './storage'
import { AppStore, setBasketCount } from './store'
import type { Dict, ExpressionState, ScreenConfig } from './types'
import { isBlank, isEmpty, recordsIn } from './values'

// Some indicator records have detail rows that are filled in on forms of their own. Until the record is saved they wait in
// its basket: on the device, or in memory where nothing is kept there.

const inMemory = new Map<string, unknown>()
/** What was left by another user, or in another session, is nobody's. */
const own = (name: string) => `${loginUserInfo?.sessionid} ${name}`

export const readOwn = (prefix: string, id: unknown = '') =>
  getLocalStorage(prefix, String(id)) ?? inMemory.get(own(`${prefix}${id}`))
export const writeOwn = (prefix: string, id: unknown, value: unknown) => {
  inMemory.set(own(`${prefix}${id}`), value)
  setLocalStorage(`${prefix}${id}`, value)
}

/** What the rows belong to: the indicator, and the record that was opened from its list. */
export const basketKey = (
  { indicatorid, metaValueId, detailRowsOf }: ScreenConfig,
  row: Dict | null | undefined = globValue.selectDataViewItemValue,
): string => {
  if (detailRowsOf !== undefined) return detailRowsOf
  const record = isEmpty(indicatorid) ? undefined : row?.[metaValueId || 'id']
  return `${indicatorid ?? ''}${isEmpty(record) ? '' : record}`
}
/** A record was opened: its rows stay its own, whatever is pressed in other lists on its page. */
export const bindBasket = (config: ScreenConfig): string => {
  config.detailRowsOf = undefined
  config.detailRowsOf = basketKey(config)
  return config.detailRowsOf
}

export const detailRows = (key: string): Dict[] => recordsIn(readOwn('basket', key))

/** Baskets with just the rows that the server has. */
const unchanged = new Set<string>()
/** Whether rows would be lost with the form. */
export const hasNewDetailRows = (config: ScreenConfig) => {
  const key = basketKey(config)
  // A screen without an indicator has no rows of its own; under the bare name stands what the user has gathered in lists.
  return !!key && !unchanged.has(own(key)) && detailRows(key).length > 0
}

/** What the open screen has in its basket, be it such rows or those of a list: its badge and scripts find them. */
export const showBasket = (rows: Dict[]) => {
  globValue.basketItems = rows
  AppStore.dispatch(setBasketCount(rows.length, rows))
}

export const keepDetailRows = (key: string, rows: Dict[], isChange = true) => {
  writeOwn('basket', key, rows)
  if (isChange) unchanged.delete(own(key))
  else unchanged.add(own(key))
  showBasket(rows)
}

/** Takes a row out. The server is told of it when the record is saved. */
export const removeDetailRow = (key: string, index: number) => {
  const rows = detailRows(key)
  const [removed] = rows.splice(index, 1)
  globValue.deleteBasketRowsArray = [...(globValue.deleteBasketRowsArray ?? []), { ...removed, rowstate: 'removed' }]
  keepDetailRows(key, rows)
}

/** The form on which the rows of an indicator are filled in, as it was used last. */
export const rowForm = (indicatorId: unknown): { config?: ScreenConfig; expression?: ExpressionState } => ({
  config: readOwn('basketConfig', indicatorId) as ScreenConfig | undefined,
  expression: readOwn('basketExpression', indicatorId) as ExpressionState | undefined,
})
export const keepRowForm = (indicatorId: unknown, config: ScreenConfig, expression: ExpressionState = {}) => {
  if (isBlank(config)) return
  writeOwn('basketConfig', indicatorId, config)
  writeOwn('basketExpression', indicatorId, expression)
}
