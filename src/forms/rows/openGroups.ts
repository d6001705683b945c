import { globValue } from '@/core/globValue'
import type { Dict, FieldMeta } from '@/core/types'
import { deepCopy, readPath, writePath } from '@/core/values'
import type { RowPlace } from '@/expressions'
import { noteTouched } from '../formState'
import type { DetailRow } from '../types'
import { addRemoved, groupAround, groupPath, rowAt, rowsOf, withRows } from './rowGroup'

// The row groups of the open form. Rows of a row are there to work with only while that one is in the row editor.

const holderOf = (group: FieldMeta): Dict | undefined =>
  groupAround(globValue.mainConfig, group) ? globValue.modalData : globValue.data

export const groupNow = (group: FieldMeta) => readPath(holderOf(group), groupPath(group))
export const putGroup = (group: FieldMeta, rows: unknown) => {
  writePath(holderOf(group), groupPath(group), rows)
  noteTouched(groupPath(group))
}

/** The row that scripts work with when something happens to the group or a row of it: they know only the outermost rows. */
export const scriptPlace = (group: FieldMeta, index?: number): RowPlace | undefined => {
  const around = groupAround(globValue.mainConfig, group)
  if (!around) return index === undefined ? undefined : { group: groupPath(group), index }
  const path = groupPath(around)
  return { group: path, index: globValue.modalData?.[path]?.rowsIndex, edited: true }
}

/** Remembers a row, and finds its number later: others may have gone, or scripts have replaced it. -1 when it is gone. */
export const follow = (group: FieldMeta, index: number): (() => number) => {
  const row = rowAt(groupNow(group), index)
  const { length } = rowsOf(groupNow(group))
  return () => {
    const rows = rowsOf(groupNow(group))
    const found = rows.indexOf(row!)
    return found < 0 && rows.length >= length ? index : found
  }
}

const isKnown = ({ rowstatemobile }: DetailRow) => rowstatemobile === 'true'
const removed = (row: DetailRow): DetailRow => ({ ...row, rowstate: 'removed' })

/** Takes rows out of their group. Of those that the server knows it is told with the next save. */
export const takeOut = (group: FieldMeta, gone: DetailRow[]) => {
  const path = groupPath(group)
  const now = groupNow(group)
  const known = gone.filter(isKnown)
  if (groupAround(globValue.mainConfig, group)) {
    // Rows of a row travel with it, the removed ones too.
    const left = rowsOf(now).flatMap((row) => (!gone.includes(row) ? [row] : isKnown(row) ? [removed(row)] : []))
    putGroup(group, withRows(now, left))
    return
  }
  if (known.length) {
    const told = known.map((row) => ({ ...removed(row), rowspath: path }))
    globValue.deleteRowsArray = [...(globValue.deleteRowsArray ?? []), ...told]
  }
  const left = rowsOf(now).filter((row) => !gone.includes(row))
  putGroup(group, withRows(now, left))
}

export const setDeleteRowsValue = (input: Dict): Dict => {
  for (const row of (globValue.deleteRowsArray ?? []) as DetailRow[]) addRemoved(input, row.rowspath!, deepCopy(row))
  return input
}
