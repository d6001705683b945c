import { LoaderModal } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { navigator } from '@/core/hosts'
import type { CriteriaMap, Dict, ScreenConfig } from '@/core/types'
import { isBlank, isEmpty } from '@/core/values'
import { nextStatuses } from '@/dataview'
import { getProcessValue } from '@/session'
import { hasUnsaved, isChanged, isOpenForm, nameless, noteLoaded, openingOf, unread, watchUser } from './formState'
import { rowsChanged } from './handlers'
import { readRecord } from './load'
import { comboValueUpdate, rowFinder } from './lookups/names'
import { publishData } from './publish'
import { appended, rowGroupAt, rowsOf, tidyRows } from './rows/rowGroup'
import type { ProcessConfig } from './types'

/** Replaces the open form's record by the answer of a command; without one it stays. */
export const refreshProcessData = async (
  command: string,
  parameters: { criteria?: CriteriaMap },
  data: Dict,
): Promise<void> => {
  const config = globValue.mainConfig!
  for (const conditions of Object.values<Dict>(parameters.criteria ?? {})) {
    const named = data[String(conditions[0]?.operand)]
    if (!isEmpty(named)) conditions[0].operand = named
  }
  LoaderModal.show()
  try {
    const answer = await getProcessValue<Dict>(command, parameters).catch(() => undefined)
    if (!answer || !isOpenForm(config)) return
    globValue.data = answer
    publishData()
  } finally {
    LoaderModal.hide()
  }
}

/** What the record can become next may have changed with it. */
const refreshStatuses = async (config: ProcessConfig, record: Dict) => {
  if (isBlank(config.workFlowBtns)) return
  const { item, json = {} } = openingOf(config)!
  const { workFlowBtns, ...row } = json
  const list = item.metadataid || navigator.screenBelow()?.mainConfig?.metadataid
  config.workFlowBtns = (await nextStatuses(String(list), { ...row, ...record })) ?? config.workFlowBtns
}

/** Finds the rows behind the record's lookup fields, as far as that has not been done. */
const nameFields = async (config: ProcessConfig, record: Dict) => {
  const find = rowFinder()
  await comboValueUpdate(config, record, find)
  if (!find.hasFailed) nameless.delete(config)
}

/** Reads the form's record again, after another screen may have changed it. What the user has filled in stays. */
export const refreshForm = async (screen: ScreenConfig): Promise<void> => {
  const config = screen as ProcessConfig
  const fresh = await readRecord(config)
  if (!fresh || !isOpenForm(config)) return
  tidyRows(config, fresh)
  await Promise.all([nameFields(config, fresh), refreshStatuses(config, fresh)])
  if (!isOpenForm(config)) return
  const { data } = globValue
  const changed = Object.keys(data).filter((name) => isChanged(config, name, data[name]))
  // Rows that were added before the server had given its own come behind those.
  const keep = (name: string) =>
    unread.has(config) && rowGroupAt(config, name) ? appended(fresh[name], ...rowsOf(data[name])) : data[name]
  globValue.data = { ...fresh, ...Object.fromEntries(changed.map((name) => [name, keep(name)])) }
  unread.delete(config)
  // The list below shows the record as it was, too.
  globValue.refreshwillback = '1'
  const meanwhile = watchUser(config)
  await rowsChanged(config)
  const own = [...changed, ...meanwhile]
  noteLoaded(config, { ...globValue.data, ...Object.fromEntries(own.map((name) => [name, fresh[name]])) })
}

/** Asks again for what could not be read when the form was opened. */
export const completeForm = async (screen: ScreenConfig) => {
  const config = screen as ProcessConfig
  LoaderModal.show()
  try {
    if (unread.has(config)) return await refreshForm(config)
    const { data } = globValue
    const isTouched = hasUnsaved(config, data)
    await nameFields(config, data)
    if (!isOpenForm(config)) return
    if (!isTouched) noteLoaded(config, data)
    publishData()
  } finally {
    LoaderModal.hide()
  }
}
