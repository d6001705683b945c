/*
 * Answers list requests with pages of rows. Ids in the open table are answered at once by their
 * own function; other ids are looked up among the model's lists, then its indicators, and need a
 * session with a chosen key. For those, criteria, sorting and paging from the request become a
 * query, and totals are asked for separately unless the client declines them.
 */
import { languages, tenantSettings } from '../company/tenants.ts'
import type { KnownList } from '../model.ts'
import { numbered, Refusal } from '../protocol/answers.ts'
import { queryList, queryTotals, wireRow } from '../records/query.ts'
import { type Call, type Commands, type Dict, demand, type Reply, userOf } from './call.ts'
import { attachmentRows } from './remarks.ts'

/**
 * The extra members are spread last, so a caller's paging replaces the default one, whose total is
 * simply the number of rows given.
 */
const page = (rows: Dict[], more: Dict = {}): Reply => ({
  result: { ...numbered(rows), aggregatecolumns: {}, paging: { totalcount: String(rows.length) }, ...more },
})

/** Lists that clients know by number and read before sign-in. */
const open: Record<string, (call: Call) => Dict[]> = {
  '1556503133892331': ({ tenant }) => tenantSettings(tenant).config,
  '1479096139478': () => languages,
  '1719998258246256': ({ tenant }) => tenantSettings(tenant).databases,
  '1544082958292969': ({ model, parameters }) => {
    const asked = String(parameters.metaDataCode).toUpperCase()
    return [...model.opened.values()].filter(({ code }) => code === asked).map(({ id, code }) => ({ id, code }))
  },
  '1564464432032383': attachmentRows,
}

/**
 * Any parameter not named here becomes a criterion in readRowsOf, so a new parameter that is no
 * filter must be added.
 */
const known = ['systemmetagroupid', 'criteria', 'paging', 'pagingWithoutAggregate', 'treegrid', 'ignorePermission']

const readRows = (call: Call): Reply => {
  const id = String(call.parameters.systemmetagroupid)
  if (open[id]) return page(open[id](call))
  const list = call.model.listsById.get(id) ?? call.model.indicators.get(id)?.list
  if (!list) throw new Refusal('Жагсаалт олдсонгүй')
  return readRowsOf(call, list)
}

export const readRowsOf = (call: Call, list: KnownList): Reply => {
  const { parameters, model, store } = call
  if (!call.session?.key) throw new Refusal('Системд нэвтэрнэ үү')
  if (!list.choices && String(parameters.ignorePermission) !== '1') demand(call, list.area, 'sees', list.title)
  // A single value may stand beside the criteria: the name of a lookup's default is asked for that way.
  const single = Object.entries(parameters).filter(([name]) => !known.includes(name))
  // Later entries win under the same name: a single value kind=3 replaces criteria for kind, and
  // the employee's own id replaces whatever was sent for the list's "mine" column.
  const criteria = {
    ...parameters.criteria,
    ...Object.fromEntries(single.map(([name, operand]) => [name, [{ operator: '=', operand }]])),
    ...(list.mine && { [list.mine]: [{ operator: '=', operand: userOf(call).employeeid }] }),
  }
  const { offset = 1, pageSize, sortcolumnnames = {} } = parameters.paging ?? {}
  const [sorted] = Object.entries(sortcolumnnames as Dict)
  // The list's own order is written as "createddate desc" or just "createddate", and counts only
  // when the client names no column.
  const [own, order] = (list.sort ?? '').split(' ')
  const sort = sorted
    ? { column: sorted[0].toLowerCase(), descending: /^desc$/i.test(String(sorted[1]?.sorttype)) }
    : own
      ? { column: own, descending: order === 'desc' }
      : undefined
  const rows = queryList(store, model.tables, list, {
    criteria,
    sort,
    offset: Number(offset),
    size: pageSize && Number(pageSize),
  })
  const withTotals = String(parameters.pagingWithoutAggregate) !== '1'
  // Gets the criteria but not the offset or size, so the count covers the whole list and not one
  // page.
  const totals = withTotals ? queryTotals(store, model.tables, list, criteria) : undefined
  return page(rows.map(wireRow), {
    ...(totals && { aggregatecolumns: wireRow(totals.sums) }),
    paging: {
      offset: String(offset),
      pagesize: String(pageSize ?? rows.length),
      ...(totals && { totalcount: String(totals.count) }),
    },
  })
}

export const rowCommands: Commands = { PL_MDVIEW_004: { for: 'everybody', run: readRows } }
