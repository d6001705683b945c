import type { Dict } from '@/core/types'
import { asList, isRecord, isRowKey } from '@/core/values'
import { treeSize } from '../interpreter'

// Some functions do for each row something with all else that they are given: what they get may be small, and their work is
// not. These say beforehand how much it will be.

type Costs = (...args: any[]) => number

const added = <Item>(items: Item[], costOf: (item: Item) => number) =>
  items.reduce((total, item) => total + costOf(item), 0)

const lettersPerStep = 16
const stepsOf = (value: unknown) => (typeof value === 'string' ? value.length / lettersPerStep : treeSize(value))

/** Names and values that are read anew for each row. */
export const forEachRow: Costs = (rows, ...given) => Object.keys(rows ?? {}).length * (1 + added(given, stepsOf))

/** Each row of a group gets a copy of what the group has beside them, and so do the groups within. */
export const copiesForRows: Costs = (value: unknown): number => {
  if (!isRecord(value)) return stepsOf(value)
  const keys = Object.keys(value)
  const own = added(keys, (key) => (isRowKey(key) ? 0 : copiesForRows(value[key])))
  return 1 + own + added(keys, (key) => (isRowKey(key) ? own + copiesForRows(value[key]) : 0))
}

const rowsWithin = (value: unknown): number =>
  isRecord(value) ? added(Object.keys(value), (key) => (isRowKey(key) ? 1 : 0) + rowsWithin(value[key])) : 0

/** No field of a form has a longer path; each step of one is a text of its own. */
const usualPath = 100

/** Each field is looked up in all rows of its group. */
export const fieldsInRows: Costs = (fields: Dict<Dict>, pathKey: string, record: Dict) => {
  const rows = new Map(Object.keys(record ?? {}).map((name) => [name, rowsWithin(record[name])]))
  return added(asList<Dict>(fields), (field) => {
    const path = String(field?.[pathKey] ?? '')
    return (1 + (rows.get(path.split('.', 1)[0].toLowerCase()) ?? 0)) * (1 + (path.length / usualPath) ** 2)
  })
}
