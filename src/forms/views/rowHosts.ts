import { fieldName, fieldPath } from '@/controls/field'
import type { FieldMeta } from '@/core/types'
import { asList, identityOf, isEmpty, isOn, isSameRow, readPath } from '@/core/values'
import type { ListHost } from '@/dataview'
import { deleteAction } from '@/dataview/list/rowActionList'
import { rowMeant } from '@/expressions'
import { getRowItems } from '@/themes'
import { pickPlace, rowPlace } from '../places'
import { rowsOf } from '../rowGroup'
import { askDeleteRow } from '../rows/deleteRow'
import { groupNow } from '../rows/openGroups'
import { tickListed } from '../rows/pickList'
import { selectDataViewItemProcess } from '../rows/rowEditor'
import type { FormSession } from '../session'
import type { DetailRow } from '../types'
import { withNextRow } from './nextField'

/** The rows of a group within the form, for the lists that draw them. */
export const groupHost = (form: FormSession, group: FieldMeta, isLocked = false): ListHost => {
  const columns = getRowItems(group, asList(form.config.showFields))
  const [first] = columns
  const placeOf = (row: DetailRow) => rowPlace(form, group, row)
  const scriptsEnded = () => form.inTurn(async () => {})
  return {
    takesInput: !isLocked,
    // New rows, and those that scripts fill in, have no id yet: they are told apart by what they begin with.
    keyOf: (row) => (isEmpty(row.id) && first ? readPath(row, fieldName(first)) : row.id),
    scriptsEnded,
    identityOf,
    entered: () => {
      const row = columns.map((column) => rowMeant(readPath(form.expression, fieldPath(column)))).find(Boolean)
      return row && identityOf(row.record)
    },
    placeOf: (row) => {
      const place = placeOf(row)
      const below = () => {
        const rows = rowsOf(groupNow(form, group))
        const at = rows.findIndex((each) => isSameRow(identityOf(each), place.row?.identity))
        // Where a script has taken the row away, those below it have moved up.
        return rows.slice(at < 0 ? Number(row.rowsIndex) : at + 1).map(placeOf)
      }
      return withNextRow(place, columns, below, scriptsEnded)
    },
    press: (row) => selectDataViewItemProcess(form, row, group),
    actions:
      isOn(group.isshowdelete) && !isLocked ? [deleteAction((row) => askDeleteRow(form, row.rowsIndex, group))] : [],
  }
}

export const pickHost = (form: FormSession, group: FieldMeta): ListHost => {
  const tick = (row: DetailRow) => tickListed(form, row, group)
  return { placeOf: (row) => pickPlace(form, group, row), press: tick, tick, ticksByPress: true, actions: [] }
}
