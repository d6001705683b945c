import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { asList, deepCopy, groupOf, identityOf, isRecord, isRowKey, lower, ownValuesOf, rowsOf } from '@/core/values'
import { findIndex, type RowRef } from './rowRef'

// Scripts find what they have decided about a row under its number. Rows come, go and move: it stays with its row.

const owners = new WeakMap<object, RowRef>()
/** The entry is what scripts have decided about this row. */
export const noteOwner = (entry: unknown, ref: RowRef) => {
  if (isRecord(entry)) owners.set(entry, ref)
}

const groups = new WeakMap<object, string[]>()
const rowGroupsOf = ({ attrLink }: ScreenConfig): string[] => {
  if (!attrLink) return []
  const found =
    groups.get(attrLink) ??
    asList<FieldMeta>(attrLink)
      .filter(({ datatype, recordtype }) => datatype === 'group' && recordtype === 'rows')
      .map(({ paramrealpath }) => lower(paramrealpath))
  groups.set(attrLink, found)
  return found
}

/** Gives the entries of a group's rows the numbers that these have by now. Those of rows that are gone go, too. */
const renumber = (config: ScreenConfig, data: Dict, holder: Dict, name: string, rows: unknown, path: string) => {
  const state = holder[name]
  const keys = isRecord(state) ? Object.keys(state).filter((key) => isRowKey(key) && isRecord(state[key])) : []
  // An emptied group is about to be filled, perhaps with the same rows.
  if (!keys.length || !rowsOf(rows).length) return
  let hasMoved = false
  const entries = keys.flatMap((key): [string, unknown][] => {
    const entry = state[key]
    const row = isRecord(rows) && rows[key]
    if (!owners.has(entry) && isRecord(row)) noteOwner(entry, { group: path, row: identityOf(row) })
    const owner = owners.get(entry)
    const at = owner ? findIndex(config, data, owner, rows as Dict) : Number(key)
    hasMoved ||= at !== Number(key)
    return at < 0 ? [] : [[String(at), entry]]
  })
  if (!hasMoved) return
  const others = Object.entries(state).filter(([key]) => !keys.includes(key))
  holder[name] = Object.fromEntries([...others, ...entries])
}

/** A group that a script has filled from another one: its rows are copies, so that what happens to them happens to them alone. */
export const ownRows = (data: Dict, name: string) => {
  const group = data[name]
  const taken = new Set(
    Object.entries(data).flatMap(([other, rows]) => (other !== name && isRecord(rows) ? rowsOf(rows) : [])),
  )
  if (!taken.size || !rowsOf(group).some((row) => taken.has(row))) return
  data[name] = groupOf(
    rowsOf(group).map((row) => (taken.has(row) ? deepCopy(row) : row)),
    ownValuesOf(group),
  )
}

/** To be called when rows of the form's record have come, gone or moved. */
export const followRowState = (config: ScreenConfig, data: Dict | undefined, state: Dict | undefined) => {
  if (!data || !state) return
  const paths = rowGroupsOf(config)
  const visit = (holder: any, record: any, path: string, done = '') => {
    const [name, ...rest] = path.slice(done.length).split('.')
    if (!isRecord(holder?.[name])) return
    const own = done + name
    if (!rest.length) return renumber(config, data, holder, name, record?.[name], path)
    const keys = paths.includes(own) ? Object.keys(holder[name]).filter(isRowKey) : undefined
    if (!keys) return visit(holder[name], record?.[name], path, `${own}.`)
    for (const key of keys) visit(holder[name][key], record?.[name]?.[key], path, `${own}.`)
  }
  for (const path of paths) visit(state, data, path)
}
