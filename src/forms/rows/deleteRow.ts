import { CustomAlert } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import type { FieldMeta } from '@/core/types'
import { deepCopy, isObject, readPath, writePath } from '@/core/values'
import { runHandler } from '@/expressions'
import { isOpenForm } from '../formState'
import { track } from '../running'
import { noteRemoved } from './removed'
import { groupPath, movedUp, removedAt, rowAt, rowsOf } from './rowGroup'
import { rowsChanged } from './rowsChanged'

const remove = async (index: number, group: FieldMeta) => {
  const config = globValue.mainConfig!
  const path = groupPath(group)
  const rowsNow = () => readPath(globValue.data, path)
  const row = rowAt(rowsNow(), index)
  if (!row) return
  const count = rowsOf(rowsNow()).length
  const handler = readPath(globValue.expression, `${path}removefunction`)
  if (typeof handler === 'function') {
    const before = deepCopy(globValue.data)
    const { ended } = await runHandler(config, handler, { group: path, index })
    if (ended === 'closed' || !isOpenForm(config)) return
    if (ended === 'failed') {
      globValue.data = before
      return
    }
  }
  // The script may have removed or added rows itself.
  const rows = rowsOf(rowsNow())
  const found = rows.indexOf(row)
  const at = found < 0 && rows.length === count ? index : found
  if (at >= 0) {
    noteRemoved(path, [rows[at]])
    writePath(globValue.data, path, removedAt(rowsNow(), at))
    const state = globValue.expression?.[path]
    if (isObject(state)) globValue.expression![path] = movedUp(state, at)
  }
  await rowsChanged()
}

/** Removes a row, and what the form's scripts hang on it; all of that or nothing. */
export const deleteRowsColumn = (index: number, group: FieldMeta): Promise<void> =>
  track({ field: group }, remove(index, group))

/** Asks first. */
export const askDeleteRow = (index: number, group: FieldMeta) =>
  CustomAlert.show({
    type: 'dialog',
    message: 'sureDelete',
    messageTitle: 'warning',
    handler: () => {
      CustomAlert.hide()
      return deleteRowsColumn(index, group)
    },
  })
