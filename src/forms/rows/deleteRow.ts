import { CustomAlert } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import type { FieldMeta } from '@/core/types'
import { deepCopy, isObject, readPath } from '@/core/values'
import { runHandler } from '@/expressions'
import { isOpenForm } from '../formState'
import { rowsChanged } from '../handlers'
import { publishEditedRow } from '../publish'
import { track } from '../running'
import { follow, groupNow, scriptPlace, takeOut } from './openGroups'
import { groupAround, groupPath, movedUp, rowAt } from './rowGroup'

const remove = async (indexNow: () => number, group: FieldMeta) => {
  const config = globValue.mainConfig!
  const path = groupPath(group)
  const handler = readPath(globValue.expression, `${path}removefunction`)
  if (typeof handler === 'function' && indexNow() >= 0) {
    const { data, modalData } = deepCopy({ data: globValue.data, modalData: globValue.modalData })
    const { ended } = await runHandler(config, handler, scriptPlace(group, indexNow()))
    if (ended === 'closed' || !isOpenForm(config)) return
    if (ended === 'failed') {
      Object.assign(globValue, { data, modalData })
      return
    }
  }
  // The script may have removed the row itself.
  const index = indexNow()
  const row = rowAt(groupNow(group), index)
  if (row) {
    takeOut(group, [row])
    const state = globValue.expression?.[path]
    if (isObject(state)) globValue.expression![path] = movedUp(state, index)
  }
  if (groupAround(config, group)) publishEditedRow()
  else await rowsChanged(config)
}

/** Removes a row, and what the form's scripts hang on it; all of that or nothing. */
export const deleteRowsColumn = (index: number, group: FieldMeta): Promise<void> => {
  const indexNow = follow(group, index)
  return track(() => remove(indexNow, group))
}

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
