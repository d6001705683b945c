import type { Dict, FieldMeta } from '@/core/types'
import type { ListHost } from '@/dataview'
import { deleteAction } from '@/dataview/list/rowActionList'
import { pickPlace, rowPlace } from '../places'
import type { DetailRow } from '../types'
import { askDeleteRow } from './deleteRow'
import { comboCheckItemProcess, pickedRow } from './pickList'
import { selectDataViewItemProcess } from './rowEditor'

/** The rows of a group within the form, for the lists that draw them. */
export const groupHost = (group: FieldMeta, isForViewing = false): ListHost => ({
  placeOf: (_, index) => rowPlace(group, index),
  press: (row) => selectDataViewItemProcess(row, group),
  actions:
    String(group.isshowdelete) === '1' && !isForViewing
      ? [deleteAction((row) => askDeleteRow(row.rowsIndex, group))]
      : [],
})

/** The rows of the list to pick from as the user sees them: those in the group with their values there, and ticked. */
export const offeredRows = (rows: Dict[], group: FieldMeta): DetailRow[] =>
  rows.map((row) => pickedRow(row, group) ?? (row.checkType ? { ...row, checkType: false } : row))

export const pickHost = (group: FieldMeta): ListHost => {
  const tick = (row: DetailRow) => comboCheckItemProcess({ ...row, checkType: !pickedRow(row, group) }, group)
  return { placeOf: (row) => pickPlace(group, row), press: tick, tick, actions: [] }
}
