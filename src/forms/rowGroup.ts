import type { FieldPlace } from '@/controls/field'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import {
  asList,
  groupOf,
  identityOf,
  isObject,
  lastName,
  ownValuesOf,
  readPath,
  rowsOf,
  withIdentityOf,
  writePath,
} from '@/core/values'
import { findIndex, findRow, type RowRef, recogniseGroup } from '@/expressions'
import type { DetailRow } from './types'

// A row group is a record with its rows under 0, 1, 2 … and, beside them, values of the group itself; servers and scripts
// also give lists. The forms change groups only through this module.

export { ownValuesOf, rowsOf }

export const groupPath = (group: FieldMeta) => String(group.paramrealpath ?? '').toLowerCase()

export const rowAt = (group: unknown, index: number): DetailRow | undefined =>
  isObject(group) && isObject(group[index]) ? group[index] : undefined

const numbered = (rows: DetailRow[]) => {
  rows.forEach((row, index) => {
    if (row.rowsIndex !== index) row.rowsIndex = index
  })
  return rows
}

/** The group with other rows. It is a new record: what draws the old one notices. */
export const withRows = (group: unknown, rows: DetailRow[]): Dict => groupOf(numbered(rows), ownValuesOf(group))

export const appended = (group: unknown, ...rows: DetailRow[]) => withRows(group, [...rowsOf(group), ...rows])
/** The record takes the place of another one of the same row. */
export const replaced = (group: unknown, old: DetailRow, row: DetailRow) =>
  withRows(
    group,
    rowsOf(group).map((each) => (each === old ? withIdentityOf(old, row) : each)),
  )
export const rowGroupsOf = (config: ScreenConfig | undefined): FieldMeta[] =>
  asList<FieldMeta>(config?.attrLink).filter(
    ({ datatype, recordtype }) => datatype === 'group' && recordtype === 'rows',
  )

export const rowGroupAt = (config: ScreenConfig | undefined, path: unknown): FieldMeta | undefined => {
  const wanted = String(path ?? '').toLowerCase()
  return rowGroupsOf(config).find((group) => groupPath(group) === wanted)
}

/** The group of rows in which something stands, if it does in one. */
export const groupOver = (config: ScreenConfig, path: string): string | undefined => {
  const keys = path.split('.').slice(0, -1)
  while (keys.length && !rowGroupAt(config, keys.join('.'))) keys.pop()
  return keys.length ? keys.join('.') : undefined
}

const outerPath = (path: string) => path.slice(0, Math.max(0, path.lastIndexOf('.')))

/** The records in which a field has its value: the form's, its group's, or one for each row. Of a row of the group `within`, its own. */
export const recordsOf = (config: ScreenConfig | undefined, path: string, data: unknown, within = ''): Dict[] => {
  const group = outerPath(path)
  if (group === within) return [data as Dict]
  const isRows = !!rowGroupAt(config, group)
  return recordsOf(config, group, data, within).flatMap((record) => {
    const members = record[lastName(group)]
    return isRows ? rowsOf(members) : isObject(members) ? [members] : []
  })
}

/** All rows within a row of the group; without one, those of the form. */
export const partsOf = (config: ScreenConfig | undefined, group: FieldMeta | undefined, record: Dict): Dict[] => {
  const within = group ? groupPath(group) : ''
  return rowGroupsOf(config)
    .map((each) => `${groupPath(each)}.`)
    .filter((path) => !within || (path !== `${within}.` && path.startsWith(`${within}.`)))
    .flatMap((path) => recordsOf(config, path, record, within))
}

/** The outermost group of rows around another group, whose rows are then parts of a row. */
export const groupAround = (config: ScreenConfig | undefined, group: FieldMeta): FieldMeta | undefined => {
  const keys = groupPath(group).split('.')
  for (let length = 1; length < keys.length; length++) {
    const outer = rowGroupAt(config, keys.slice(0, length).join('.'))
    if (outer) return outer
  }
  return undefined
}

/**
 * Numbers the rows of all groups, and closes the gaps that servers and scripts leave between them. Rows that came in the place
 * of others are known again. With `within`, the parts of a row of that group.
 */
export const tidyRows = (config: ScreenConfig | undefined, data: unknown, within = '') => {
  for (const field of rowGroupsOf(config)) {
    const path = groupPath(field)
    if (within && !path.startsWith(`${within}.`)) continue
    const name = lastName(path)
    for (const record of recordsOf(config, path, data, within)) {
      const group = record[name]
      if (!isObject(group)) continue
      const rows = numbered(rowsOf(group))
      const hasGaps = rows.some((row, index) => group[index] !== row) || Object.hasOwn(group, rows.length)
      if (hasGaps) record[name] = groupOf(rows, ownValuesOf(group))
      recogniseGroup(config!, path, rows, groupAround(config, field) && identityOf(record))
    }
  }
}

/** Puts rows that were removed behind the others of their group, where none of them takes the place of another. */
export const addRemoved = (input: Dict, path: string, row: DetailRow) => {
  const group = readPath(input, path)
  const keys = Object.keys(isObject(group) ? group : {}).map(Number)
  if (keys.length) group[Math.max(...keys) + 1] = row
  else writePath(input, path, [row])
}

/** The value at a path of the form, as it is for a row: its own, that of a row around it, or the form's. */
export const valueFor = (config: ScreenConfig, data: Dict, path: string, ref?: RowRef): unknown => {
  if (!ref) return readPath(data, path)
  const { group, around } = ref
  return path.startsWith(`${group}.`)
    ? readPath(findRow(config, data, ref), path.slice(group.length + 1))
    : valueFor(config, data, path, around)
}

/** The number of the row, and of the one around it: rows move when others are removed. */
export const numberedPlace = (config: ScreenConfig, data: Dict, ref: RowRef): FieldPlace['row'] => {
  const { group, around, row } = ref
  const index = findIndex(config, data, ref)
  const outer = around && numberedPlace(config, data, around)
  if (!outer) return { group, index, identity: row }
  const within = [outer.within, group.slice(around.group.length + 1), index].filter((part) => part !== undefined)
  return { ...outer, identity: row, within: within.join('.') }
}
