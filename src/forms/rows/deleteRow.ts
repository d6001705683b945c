import { askDelete } from '@/core/dialogs'
import type { FieldMeta } from '@/core/types'
import { deepCopy, isObject, readPath } from '@/core/values'
import { runHandler } from '@/expressions'
import { rowsChanged } from '../handlers'
import { publishEditedRow } from '../publish'
import { groupAround, groupPath, movedUp, rowAt } from '../rowGroup'
import type { FormSession } from '../session'
import { follow, groupNow, scriptPlace, takeOut } from './openGroups'
import { rowTitle } from './rowTitle'

const remove = async (form: FormSession, indexNow: () => number, group: FieldMeta) => {
  const { config } = form
  const path = groupPath(group)
  const handler = readPath(form.expression, `${path}removefunction`)
  if (typeof handler === 'function' && indexNow() >= 0) {
    const { data, modalData } = deepCopy({ data: form.data, modalData: form.now.modalData })
    const { ended } = await runHandler(config, handler, scriptPlace(form, group, indexNow()))
    if (ended === 'closed' || !form.isOpen) return
    if (ended === 'failed') {
      Object.assign(form.now, { data, modalData })
      return
    }
  }
  // The script may have removed the row itself.
  const index = indexNow()
  const row = rowAt(groupNow(form, group), index)
  if (row) {
    takeOut(form, group, [row])
    const state = form.expression?.[path]
    if (isObject(state)) form.expression![path] = movedUp(state, index)
  }
  if (groupAround(config, group)) publishEditedRow(form)
  else await rowsChanged(form)
}

/** Removes a row, and what the form's scripts hang on it; all of that or nothing. */
export const deleteRowsColumn = (form: FormSession, index: number, group: FieldMeta): Promise<void> => {
  const indexNow = follow(form, group, index)
  return form.work.track(() => remove(form, indexNow, group))
}

/** Asks first. */
export const askDeleteRow = (form: FormSession, index: number, group: FieldMeta) =>
  askDelete(rowTitle(group, index), 'sureDelete', () => deleteRowsColumn(form, index, group))
