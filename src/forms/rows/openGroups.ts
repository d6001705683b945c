import type { Dict, FieldMeta } from '@/core/types'
import { deepCopy, readPath, writePath } from '@/core/values'
import type { RowPlace } from '@/expressions'
import { addRemoved, groupAround, groupPath, rowAt, rowsOf, withRows } from '../rowGroup'
import type { FormSession } from '../session'
import type { DetailRow } from '../types'

// The row groups of an open form. Rows of a row are there to work with only while that one is in the row editor.

const holderOf = ({ config, now }: FormSession, group: FieldMeta): Dict | undefined =>
  groupAround(config, group) ? now.modalData : now.data

export const groupNow = (form: FormSession, group: FieldMeta) => readPath(holderOf(form, group), groupPath(group))
export const putGroup = (form: FormSession, group: FieldMeta, rows: unknown) => {
  writePath(holderOf(form, group), groupPath(group), rows)
  form.noteTouched(groupPath(group))
}

/** The row that scripts work with when something happens to the group or a row of it: they know only the outermost rows. */
export const scriptPlace = (form: FormSession, group: FieldMeta, index?: number): RowPlace | undefined => {
  const around = groupAround(form.config, group)
  if (!around) return index === undefined ? undefined : { group: groupPath(group), index }
  const path = groupPath(around)
  return { group: path, index: form.now.modalData?.[path]?.rowsIndex, edited: true }
}

/** Remembers a row, and finds its number later: others may have gone, or scripts have replaced it. -1 when it is gone. */
export const follow = (form: FormSession, group: FieldMeta, index: number): (() => number) => {
  const row = rowAt(groupNow(form, group), index)
  const { length } = rowsOf(groupNow(form, group))
  return () => {
    const rows = rowsOf(groupNow(form, group))
    const found = rows.indexOf(row!)
    return found < 0 && rows.length >= length ? index : found
  }
}

const isKnown = ({ rowstatemobile }: DetailRow) => rowstatemobile === 'true'
const removed = (row: DetailRow): DetailRow => ({ ...row, rowstate: 'removed' })

/** Takes rows out of their group. Of those that the server knows it is told with the next save. */
export const takeOut = (form: FormSession, group: FieldMeta, gone: DetailRow[]) => {
  const path = groupPath(group)
  const now = groupNow(form, group)
  const known = gone.filter(isKnown)
  if (groupAround(form.config, group)) {
    // Rows of a row travel with it, the removed ones too.
    const left = rowsOf(now).flatMap((row) => (!gone.includes(row) ? [row] : isKnown(row) ? [removed(row)] : []))
    putGroup(form, group, withRows(now, left))
    return
  }
  if (known.length) {
    const told = known.map((row) => ({ ...removed(row), rowspath: path }))
    form.now.deleteRowsArray = [...(form.now.deleteRowsArray ?? []), ...told]
  }
  const left = rowsOf(now).filter((row) => !gone.includes(row))
  putGroup(form, group, withRows(now, left))
}

export const setDeleteRowsValue = ({ now }: FormSession, input: Dict): Dict => {
  for (const row of (now.deleteRowsArray ?? []) as DetailRow[]) addRemoved(input, row.rowspath!, deepCopy(row))
  return input
}
