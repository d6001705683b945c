import { clearMark, recordPlace } from '@/controls/field'
import { isLookup, rowsWithValue } from '@/controls/input'
import { withBasket } from '@/core/basket'
import { globValue, setValues } from '@/core/globValue'
import { serverData } from '@/core/request'
import type { CriteriaMap, Dict, FieldMeta, MenuItem, ScreenConfig, ScreenLoad } from '@/core/types'
import {
  asList,
  equals,
  firstRecord,
  isBlank,
  isDefault,
  isEmpty,
  isGiven,
  isOn,
  lower,
  recordsIn,
  removeAggregate,
} from '@/core/values'
import {
  getDataViewConfig,
  getDataViewData,
  getDataViewDataAggregate,
  getFunctionCalendarConfig,
  getLookUpData,
} from '@/session'
import { DataViewConfigTransform } from './configTransform'
import { type ListSession, type ListSource, openListSession, sessionOf } from './listSession'
import type { DataViewConfig } from './types'

const loadChoices = async (filter: FieldMeta) => {
  const parameters = { systemmetagroupid: filter.lookupmetadataid, ignorePermission: 1 }
  const { response } = await serverData('PL_MDVIEW_004', parameters, '', { screenRead: true, quiet: true })
  if (response.status === 'success') filter.lookupdata = recordsIn(removeAggregate(response.result))
}

/** Some filters say how many records have each status: these numbers change with the records, as sums do. */
const countChoices = ({ lookups }: DataViewConfig) => {
  const counters = asList(lookups).filter(
    ({ jsonConfig, lookupdata }) => jsonConfig?.type === 'status' && !isBlank(lookupdata),
  )
  return Promise.all(counters.map((filter) => loadChoices(filter).catch(() => {})))
}

/** Gives rows the defaults of the columns in which the server has nothing. Those of filters are the filters' own. */
const completed = (rows: Dict[], { DefualtValues, Style }: DataViewConfig): Dict[] => {
  const defaults = asList(DefualtValues).filter(
    ({ ismandatorycriteria, iscriteria, defaultvalue }) =>
      !isOn(ismandatorycriteria) && !isOn(iscriteria) && isDefault(defaultvalue),
  )
  for (const row of rows) {
    if (isGiven(Style?.defaultselect)) row.checkType = true
    for (const { fieldpath, defaultvalue } of defaults) {
      if ((row[lower(fieldpath)] ?? '') === '') row[lower(fieldpath)] = defaultvalue
    }
  }
  return rows
}

const sourceOf = (config: DataViewConfig, viewId: string): ListSource => {
  let last: string | undefined
  return {
    keyOf: ({ id }) => id,
    page: async (criteria, page, options) => {
      const { sortname: sortColumn, sortorder: sortType } = config.Style ?? {}
      const rows = (await getDataViewData(viewId, criteria, { page, sortColumn, sortType, config, ...options })) ?? []
      return Array.isArray(rows) ? withBasket(completed(rows, config), config) : undefined
    },
    totals: async (criteria) => {
      const asked = JSON.stringify(criteria)
      // Whoever looks for other rows has changed nothing.
      const isAgain = asked === last
      last = asked
      const sums = getDataViewDataAggregate(viewId, criteria, config)
      const [totals] = await Promise.all([sums, isAgain && countChoices(config)])
      return totals
    },
  }
}

/** Loads what the filters offer, where it is missing; tells whether there was any such filter. */
const completeChoices = async ({ lookups }: DataViewConfig): Promise<boolean> => {
  const missing = asList(lookups).filter(({ lookupdata }) => isBlank(lookupdata))
  await Promise.all(missing.map((filter) => loadChoices(filter).catch(() => {})))
  return missing.length > 0
}

/** The default of a lookup is an id: the row that it stands for gives its name. */
const loadChosenRow = async (filter: FieldMeta) => {
  const id = filter.defaultvalue
  const criteria = { [lower(filter.valuefield)]: equals(id) }
  filter.defaultvalue = { id, name: '' }
  const given = asList<Dict>(filter.lookupdata).find((row) => String(row[lower(filter.valuefield)]) === id)
  const options = { size: 1, screenRead: true, quiet: true }
  const found = () =>
    isEmpty(filter.lookupmetadataid)
      ? rowsWithValue(recordPlace({}), filter, id)
      : getLookUpData(filter.lookupmetadataid!, criteria, options)
  const row = given ?? asList<Dict>(removeAggregate(await found()))[0]
  // The user may have chosen something else by now.
  if (row && filter.defaultvalue?.id === id) {
    filter.defaultvalue = { id, name: row[lower(filter.displayfield)] ?? '', rowdata: row }
  }
}

/** What the filters above a list need besides their metadata. */
export const prepareFilters = async (config: DataViewConfig) => {
  const choices = completeChoices(config)
  const { Criteria, CriteriaAdvanced, lookups } = config
  const named = [...asList(Criteria), ...asList(CriteriaAdvanced)].filter(
    (filter) =>
      !isEmpty(filter.lookuptype) &&
      isLookup(filter) &&
      typeof filter.defaultvalue === 'string' &&
      !isEmpty(filter.defaultvalue),
  )
  const name = async (filter: FieldMeta) => {
    // Its row can be among its own choices.
    if (asList(lookups).includes(filter)) await choices
    await loadChosenRow(filter).catch(() => {})
  }
  await Promise.all([choices, ...named.map(name)])
}

/** A calendar's answer holds the list's metadata under other names. */
const calendarMetadata = async (item: MenuItem): Promise<Dict | undefined> => {
  const answer: Dict | undefined = await getFunctionCalendarConfig(item.actionmetadataid!)
  if (isBlank(answer)) return undefined
  return {
    ...answer,
    code: answer!.metadatacode,
    name: answer!.title,
    meta_group_grid_options_mobile: firstRecord(answer!.meta_group_grid_options_mobile),
    meta_group_link_mobile: firstRecord(answer!.meta_group_link_mobile),
  }
}

/**
 * Opens a list: its configuration and first rows. `from` "calendar": the item is a calendar, which names the list.
 * Nothing when there is no such list, of which the user is told. The open screen is not touched: also lists to pick from
 * come this way.
 */
export const runDataView = async (
  item: MenuItem,
  json?: Dict | null,
  from?: string,
  criteriaDefault?: CriteriaMap | Dict | null,
): Promise<ScreenLoad | undefined> => {
  const isCalendar = from === 'calendar'
  // A section of a page says in its own place what went wrong.
  const inPlace = from === 'layoutPage'
  const metadata = isCalendar ? await calendarMetadata(item) : await getDataViewConfig(item, inPlace)
  const config = DataViewConfigTransform(metadata, isCalendar)
  if (!config) return undefined
  const viewId = isCalendar ? metadata!.trgmetadataid : item.actionmetadataid || item.metadataid
  if (item.screentitle) config.title = item.screentitle
  const session = openListSession(config, { item, row: json, criteria: criteriaDefault }, sourceOf(config, viewId))
  await Promise.all([session.load(inPlace), prepareFilters(config)])
  return { config, data: session.state.rows, aggregateData: session.state.aggregate, expression: {} }
}

/** Loads a list again after a change elsewhere; it stays at the same rows. */
export const refreshList = async (config?: ScreenConfig) => sessionOf(config)?.refresh(true)

const withChoices = async (session: ListSession, rows: Promise<void>) => {
  const [hasNewChoices] = await Promise.all([completeChoices(session.config), rows])
  if (hasNewChoices) session.adopt([...session.state.rows])
}

/** Loads a list anew from its top; with further criteria, such as the month that a calendar shows, it keeps these. */
export const onRefreshDataViewData = async (config?: ScreenConfig, _rows?: unknown, criteria?: CriteriaMap | Dict) => {
  const session = sessionOf(config)
  if (!session) return
  if (criteria) session.opening.criteria = { ...session.opening.criteria, ...criteria }
  await withChoices(session, session.load())
}

/** Asks once more what got no answer. Where the user is far down in the rows, he stays there. */
export const retryList = (session: ListSession) => withChoices(session, session.refresh())

const timeOfDay = (value: unknown) =>
  typeof value === 'string' ? value.replace(/^\d{4}-\d\d-\d\d[ T](\d\d:\d\d).*$/, '$1') : value

/** The user has set a filter of the list, or emptied it: then `value` is `clearMark`. */
export const CriteriaChange = async (value: unknown, criterion: FieldMeta, config: ScreenConfig) => {
  const session = sessionOf(config)
  const isOwn = (field: FieldMeta) =>
    lower(field.paramrealpath) === lower(criterion.paramrealpath) && String(field.id) === String(criterion.id)
  for (const filter of [...asList<FieldMeta>(config.Criteria), ...asList<FieldMeta>(config.CriteriaAdvanced)]) {
    // Others may have been emptied with it.
    const given = isOwn(filter) ? value : filter.defaultvalue
    if (!isOwn(filter) && given !== clearMark) continue
    filter.defaultvalue = given === clearMark ? '' : filter.datatype === 'time' ? timeOfDay(given) : given
    session?.chosen.add(filter)
    if (session?.range && isOwn(session.range.field)) session.range = undefined
  }
  await session?.load()
}

/** Narrows the list to some days, in place of the filter that offered them; without days that filter counts again. */
export const chooseRange = async (config: ScreenConfig, field: FieldMeta, start: string, end: string) => {
  const session = sessionOf(config)
  if (!session) return
  session.range = start && end ? { field, start, end } : undefined
  // Scripts of the open screen read the days.
  if (globValue.mainConfig === config) setValues({ filterStartDate: start, filterEndDate: end })
  await session.load()
}
