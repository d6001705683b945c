import type { FieldMeta } from '@/core/types'
import { isOn } from '@/core/values'
import type { ListHost } from '@/dataview'
import { deleteAction } from '@/dataview/list/rowActionList'
import { pickPlace, rowPlace } from '../places'
import { askDeleteRow } from '../rows/deleteRow'
import { tickListed } from '../rows/pickList'
import { selectDataViewItemProcess } from '../rows/rowEditor'
import type { FormSession } from '../session'
import type { DetailRow } from '../types'

/** The rows of a group within the form, for the lists that draw them. */
export const groupHost = (form: FormSession, group: FieldMeta, isLocked = false): ListHost => ({
  placeOf: (row) => rowPlace(form, group, row),
  press: (row) => selectDataViewItemProcess(form, row, group),
  actions:
    isOn(group.isshowdelete) && !isLocked ? [deleteAction((row) => askDeleteRow(form, row.rowsIndex, group))] : [],
})

export const pickHost = (form: FormSession, group: FieldMeta): ListHost => {
  const tick = (row: DetailRow) => tickListed(form, row, group)
  return { placeOf: (row) => pickPlace(form, group, row), press: tick, tick, ticksByPress: true, actions: [] }
}
