import type { Dict } from '../types'
import { isBlank, isObject, isRecord, isSaid } from './empty'

// A row group is a record with its rows under 0, 1, 2 … and, beside them, values of the group itself; servers and scripts
// also give lists.

/** Asked for every member of every group, and phones are slow with patterns. */
export const isRowKey = (key: string) => {
  for (let at = 0; at < key.length; at++) {
    const sign = key.charCodeAt(at)
    if (sign < 48 || sign > 57) return false
  }
  return key !== ''
}

/** The rows of a group in their order. */
export const rowsOf = (group: unknown): Dict[] =>
  Object.entries(group ?? {}).flatMap(([key, row]) => (isRowKey(key) && isRecord(row) && !isBlank(row) ? [row] : []))

/** What stands for several things: a single one can come alone, too. */
export const oneOrMore = (answer: unknown): Dict[] => {
  const rows = rowsOf(answer)
  return rows.length || Array.isArray(answer) || !isObject(answer) ? rows : [answer]
}

/** What stands for one thing: a record alone, or the first of a list. Servers write it in either way. */
export const firstRecord = (answer: unknown): Dict | undefined => oneOrMore(answer)[0]

/** What a group holds beside its rows, as far as it says something. */
export const ownValuesOf = (group: unknown): Dict =>
  Object.fromEntries(Object.entries(group ?? {}).filter(([key, value]) => !isRowKey(key) && isSaid(value)))

/** A group with its rows under 0, 1, 2 …, without gaps. */
export const groupOf = (rows: Dict[], ownValues: Dict = {}): Dict => ({ ...rows, ...ownValues })

/** Keys can have gaps: a new row never takes the place of another. */
export const nextKey = (group: unknown): number => {
  const keys = Object.keys(group ?? {})
  const last = Number(keys.findLast(isRowKey) ?? -1)
  // The engine keeps numbers in their order, but for very long ones.
  return (last < 2 ** 32 - 1 ? last : Math.max(...keys.filter(isRowKey).map(Number))) + 1
}

const removedParts = Symbol('removed')
/** Rows that were parts of this one. The server is told of them with it; neither scripts nor users see them any more. */
export const removedFrom = (row: Dict): readonly Dict[] => row[removedParts as never] ?? []
export const setRemoved = (row: Dict, parts: readonly Dict[]) => {
  if (parts.length || removedFrom(row).length) row[removedParts as never] = parts as never
}
