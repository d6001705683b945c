import type { Dict } from '@/core/types'
import { rowsOf } from '@/core/values'
import type { TestForms } from '@/forms/testForms'
import { refusal, success } from '@/session/testServer'
import { firstOrder, giftsFor, goodOf, type OrderForm, orderLists } from './testOrders'

/** Servers write the same record in different ways. */
export const writtenBy = (server: string, value: any): any => {
  if (Array.isArray(value)) return value.map((each) => writtenBy(server, each))
  if (typeof value === 'object' && value) {
    const members = Object.entries(value).filter(([, each]) => each !== '' || server !== 'without what is empty')
    return Object.fromEntries(members.map(([name, each]) => [name, writtenBy(server, each)]))
  }
  if (server === 'nulls' && value === '') return null
  return server === 'numbers' && value !== '' && String(Number(value)) === value ? Number(value) : value
}

/** A server that keeps the order, and gives ids to rows that it does not know yet. */
export const orderServer = ({ server: { answers } }: TestForms, { has }: OrderForm) => {
  const how = has.server
  const { head, dtl } = firstOrder()
  const server = {
    saves: 0,
    record: { ...head, total: '119', count: '3', dtl, gifts: giftsFor(head.customer) } as Dict,
  }
  const answer = (command: string, result: (parameters: Dict) => unknown) => {
    answers[command] = ({ parameters }) => success(writtenBy(how, result(parameters)))
  }
  const group = (rows: unknown) => (Array.isArray(rows) && how !== 'lists' ? { ...rows } : rows)
  const read = () => Object.fromEntries(Object.entries(server.record).map(([name, value]) => [name, group(value)]))
  for (const command of ['GET_004', 'kpiIndicatorGetData']) answer(command, read)
  for (const command of ['GOOD', 'GOOD_004']) answer(command, ({ id, item }) => goodOf(String(id ?? item)) ?? {})
  const find = (id: string, criteria: Dict<Dict<Dict>> = {}) => {
    const wanted = Object.entries(criteria).map(([name, each]) => [name.toLowerCase(), String(each[0].operand)])
    if (id === 'gifts') return { ...giftsFor(wanted[0]?.[1]) }
    return {
      ...orderLists[id]?.filter((row) => wanted.every(([name, value]) => !(name in row) || row[name] === value)),
    }
  }
  answer('PL_MDVIEW_004', ({ metaDataCode, systemmetagroupid, criteria }) =>
    metaDataCode ? { 0: { id: metaDataCode.toLowerCase() } } : find(systemmetagroupid, criteria),
  )
  answer('kpiIndicatorDataList', ({ indicatorId, criteria }) => ({ rows: find(indicatorId, criteria) }))
  const options = { meta_group_grid_options_mobile: {}, meta_group_config_mobile: {} }
  answer('META_DATA_MOBILE_004', () => ({ ...options, meta_group_link_mobile: { metadataid: 'goods' } }))
  let lastId = 10
  /** Rows of which it is not told that they are removed stay. */
  const stored = (given: unknown, known: Dict[] = []): Dict[] => {
    const rows: Dict[] = rowsOf(given)
    const own = ({ id }: Dict) => known.find((row) => row.id === id)
    const kept = rows
      .filter(({ rowstate }) => rowstate !== 'removed')
      .map((row) => ({ ...row, id: own(row) ? row.id : `k${++lastId}`, parts: stored(row.parts, own(row)?.parts) }))
    return [...kept, ...known.filter(({ id }) => !rows.some((row) => row.id === id))]
  }
  const save = (input: Dict) => {
    server.saves++
    const { dtl, duties } = server.record
    // Of rows that a script has taken out, it is not told.
    const known = has.tidies
      ? dtl.filter(({ id }: Dict) => (rowsOf(input.dtl) as Dict[]).some((row) => row.id === id))
      : dtl
    server.record = {
      ...input,
      dtl: stored(input.dtl, known),
      duties: stored(input.duties, duties),
      gifts: rowsOf(input.gifts),
      copies: rowsOf(input.copies),
    }
    return { id: '9' }
  }
  const saving = (how: 'accepted' | 'refused' | 'lost') => {
    for (const command of ['SAVE_001', 'kpiIndicatorDataSave']) {
      if (how === 'accepted') answer(command, save)
      else answers[command] = ({ parameters }) => (how === 'refused' ? refusal('No') : void save(parameters))
    }
  }
  saving('accepted')
  return { server, saving }
}
