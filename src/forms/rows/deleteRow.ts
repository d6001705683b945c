import { askDelete } from '@/core/dialogs'
import type { FieldMeta } from '@/core/types'
import { identityOf, isEmpty, isSameRow, markRemoved, readPath } from '@/core/values'
import { findRow, type RowPlace, runHandler, SavePoint } from '@/expressions'
import { rowsChanged } from '../handlers'
import { publishEditedRow } from '../publish'
import { rowAt, rowsOf } from '../rowGroup'
import type { FormSession } from '../session'
import { transfersOf } from '../transfers'
import type { DetailRow } from '../types'
import { editedRows } from './layers'
import { groupNow, removeRows, scriptPlace } from './openGroups'
import { rowName } from './rowTitle'

const remove = async (form: FormSession, place: RowPlace, group: FieldMeta) => {
  const { config } = form
  const { group: path, around } = place
  const savePoint = new SavePoint(config, place)
  const rows = () => rowsOf(groupNow(form, group, around))
  // What its script works out is about the rows that are left; the row's own fields are still there for it.
  const deleted = findRow(config, form.data, place)
  if (deleted) removeRows(form, group, [deleted], around, savePoint)
  const left = new Set(rows().map(identityOf))
  const handler = readPath(form.expression, `${path}removefunction`)
  if (typeof handler === 'function' && deleted) {
    const { ended } = await runHandler(config, handler, { ...place, savePoint, deleted })
    if (ended === 'closed' || ended === 'failed' || !form.isOpen) {
      savePoint.revert()
      return
    }
  }
  if (deleted) {
    // It may have filled the group anew, from a server that still has the row.
    const isBack = (row: DetailRow) => !isEmpty(row.id) && row.id === deleted.id && !left.has(identityOf(row))
    const back = rows().filter(isBack)
    if (back.length) removeRows(form, group, back, around, savePoint)
    // The row around it may have been taken over meanwhile, and opened again.
    const isAgain = (other: RowPlace) => other !== around && isSameRow(other.row, around?.row)
    const again = around?.draft?.isCommitted && editedRows(form).find((each) => isAgain(each.place))?.place
    const copy = again && findRow(config, form.data, { ...place, around: again })
    if (copy) removeRows(form, group, [copy], again)
    markRemoved(deleted)
    transfersOf(form).stopFor(place.row)
  }
  // A new one is nowhere but in the row editor.
  const edited = editedRows(form).find((each) => isSameRow(each.place.row, place.row))
  if (edited) edited.place.draft.record.rowstate = 'removed'
  savePoint.keep()
  if (around?.draft) publishEditedRow(form)
  else await rowsChanged(form)
}

/** Removes a row, and what the form's scripts hang on it; all of that or nothing. */
export const deleteRow = (
  form: FormSession,
  row: DetailRow,
  group: FieldMeta,
  by?: SavePoint,
  around?: RowPlace,
): Promise<void> => {
  const place = scriptPlace(form, group, row, around)!
  return form.inTurn(() => remove(form, by ? { ...place, savePoint: by } : place, group))
}

export const deleteRowsColumn = async (form: FormSession, index: number, group: FieldMeta): Promise<void> => {
  const row = rowAt(groupNow(form, group), index)
  if (row) await deleteRow(form, row, group)
}

/** Asks first. */
export const askDeleteRow = (form: FormSession, index: number, group: FieldMeta) => {
  const row = rowAt(groupNow(form, group), index)
  if (row) return askDelete(rowName(form, group, row), 'sureDelete', () => deleteRow(form, row, group))
}
