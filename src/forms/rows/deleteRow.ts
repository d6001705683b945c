import { askDelete } from '@/core/dialogs'
import type { FieldMeta } from '@/core/types'
import { isSameRow, markRemoved, readPath } from '@/core/values'
import { findRow, OwnWrites, type RowPlace, runHandler } from '@/expressions'
import { rowsChanged } from '../handlers'
import { publishEditedRow } from '../publish'
import { rowAt } from '../rowGroup'
import type { FormSession } from '../session'
import type { DetailRow } from '../types'
import { editedRows } from './layers'
import { groupNow, removeRows, scriptPlace } from './openGroups'
import { rowName } from './rowTitle'

const remove = async (form: FormSession, place: RowPlace, group: FieldMeta) => {
  const { config } = form
  const { group: path, around } = place
  const handler = readPath(form.expression, `${path}removefunction`)
  const writes = new OwnWrites(place.writes)
  if (typeof handler === 'function' && findRow(config, form.data, place)) {
    const { ended } = await runHandler(config, handler, { ...place, writes })
    if (ended === 'closed' || !form.isOpen) return
    if (ended === 'failed') {
      writes.revert()
      return
    }
  }
  // The script may have removed the row itself.
  const row = findRow(config, form.data, place)
  if (row) {
    removeRows(form, group, [row], around, writes)
    // The row around it may have been taken over meanwhile, and opened again.
    const isAgain = (other: RowPlace) => other !== around && isSameRow(other.row, around?.row)
    const again = around?.draft?.isCommitted && editedRows(form).find((each) => isAgain(each.place))?.place
    const copy = again && findRow(config, form.data, { ...place, around: again })
    if (copy) removeRows(form, group, [copy], again)
    markRemoved(row)
    form.transfers.stopFor(place.row)
  }
  // A new one is nowhere but in the row editor.
  const edited = editedRows(form).find((each) => isSameRow(each.place.row, place.row))
  if (edited) edited.place.draft.record.rowstate = 'removed'
  writes.keep()
  if (around?.draft) publishEditedRow(form)
  else await rowsChanged(form)
}

/** Removes a row, and what the form's scripts hang on it; all of that or nothing. */
export const deleteRow = (
  form: FormSession,
  row: DetailRow,
  group: FieldMeta,
  by?: OwnWrites,
  around?: RowPlace,
): Promise<void> => {
  const place = scriptPlace(form, group, row, around)!
  return form.inTurn(() => remove(form, by ? { ...place, writes: by } : place, group))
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
