import type { FieldMeta } from '@/core/types'
import { isOn } from '@/core/values'
import type { ListHost } from '@/dataview'
import { deleteAction } from '@/dataview/list/rowActionList'
import { pickPlace, rowPlace } from '../places'
import type { DetailRow } from '../types'
import { askDeleteRow } from './deleteRow'
import { comboCheckItemProcess, pickedRow } from './pickList'
import { selectDataViewItemProcess } from './rowEditor'

/** The rows of a group within the form, for the lists that draw them. */
export const groupHost = (group: FieldMeta, isForViewing = false): ListHost => ({
  placeOf: (row) => rowPlace(group, row),
  press: (row) => selectDataViewItemProcess(row, group),
  actions: isOn(group.isshowdelete) && !isForViewing ? [deleteAction((row) => askDeleteRow(row.rowsIndex, group))] : [],
})

export const pickHost = (group: FieldMeta): ListHost => {
  const tick = (row: DetailRow) => comboCheckItemProcess({ ...row, checkType: !pickedRow(row, group) }, group)
  return { placeOf: (row) => pickPlace(group, row), press: tick, tick, actions: [] }
}
