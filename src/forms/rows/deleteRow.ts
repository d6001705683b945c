import { askDelete } from '@/core/dialogs'
import type { FieldMeta } from '@/core/types'
import { identityOf, isEmpty, isSameRow, markRemoved, type RowIdentity, readPath } from '@/core/values'
import { findRow, type RowRef, runHandler, UndoPoint } from '@/expressions'
import { rowsChanged } from '../handlers'
import { publishData, publishEditedRow } from '../publish'
import { rowAt, rowsOf } from '../rowGroup'
import type { FormSession } from '../session'
import { transfersOf } from '../transfers'
import type { DetailRow } from '../types'
import { editedRows, notePartChanged } from './layers'
import { groupNow, refOf, removeRows } from './openGroups'
import { rowName } from './rowTitle'

/** Rows whose deletion is at work: as long as they are on the screen, they can be pressed again. */
const leaving = new WeakSet<RowIdentity>()

const remove = async (form: FormSession, ref: RowRef, group: FieldMeta) => {
  const { config } = form
  // By now the row around it may have been given up.
  if (ref.undoPoint?.isReverted || leaving.has(ref.row)) return
  const { group: path, around } = ref
  const handler = readPath(form.expression, `${path}removefunction`)
  const hasScript = typeof handler === 'function'
  // Looking for what can have to be taken back costs time in a long group.
  const undoPoint = hasScript || ref.undoPoint ? new UndoPoint(config, ref) : undefined
  const rows = () => rowsOf(groupNow(form, group, around))
  const publish = () => (around?.draft ? publishEditedRow(form) : publishData(form))
  const deleted = findRow(config, form.data, ref)
  const own: RowRef = { ...ref, undoPoint }
  if (deleted) {
    const before = new Set(rows().map(identityOf))
    if (hasScript) {
      // Until it has ended, the row counts: scripts take what the row has off the total of all rows.
      leaving.add(ref.row)
      const { ended } = await runHandler(config, handler, own).finally(() => leaving.delete(ref.row))
      if (ended === 'closed' || ended === 'failed' || !form.isOpen) undoPoint!.revert()
      if (undoPoint!.isReverted) {
        // What it had written may have been drawn.
        if (form.isOpen) publish()
        return
      }
    }
    // It may have filled the group anew, from a server that still has the row.
    const isBack = (row: DetailRow) => !isEmpty(row.id) && row.id === deleted.id && !before.has(identityOf(row))
    const again = rows().filter((row) => isSameRow(identityOf(row), ref.row) || isBack(row))
    removeRows(form, group, [...new Set([deleted, ...again])], around, undoPoint)
    notePartChanged(form, around)
    // The row around it may have been taken over meanwhile, and opened again.
    const isAgain = (other: RowRef) => other !== around && isSameRow(other.row, around?.row)
    const reopened = around?.draft?.isCommitted && editedRows(form).find((each) => isAgain(each.ref))?.ref
    const copy = reopened && findRow(config, form.data, { ...ref, around: reopened })
    if (copy) removeRows(form, group, [copy], reopened)
    markRemoved(deleted)
    own.deleted = deleted
    transfersOf(form).stopFor(ref.row)
  }
  // A new one is nowhere but in the row editor.
  const edited = editedRows(form).find((each) => isSameRow(each.ref.row, ref.row))
  if (edited) edited.ref.draft.record.rowstate = 'removed'
  undoPoint?.keep()
  await rowsChanged(form)
  if (around?.draft) publishEditedRow(form)
}

/** Removes a row, and what the form's scripts hang on it; all of that or nothing. */
export const deleteRow = (
  form: FormSession,
  row: DetailRow,
  group: FieldMeta,
  by?: UndoPoint,
  around?: RowRef,
): Promise<void> => {
  const ref = refOf(form, group, row, around)!
  return form.inTurn(() => remove(form, by ? { ...ref, undoPoint: by } : ref, group))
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
