import { type FieldPlace, fieldName, fieldPath, writeValues } from '@/controls/field'
import { globValue } from '@/core/globValue'
import type { FieldMeta } from '@/core/types'
import { ChangeEventInput } from './change'
import { noteTouched } from './formState'
import { pressButton } from './press'
import { onPublished } from './publish'
import { groupNow, scriptPlace } from './rows/openGroups'
import { changeListed, pickedRow } from './rows/pickList'
import { editedRows } from './rows/rowEditor'
import { groupAround, groupPath, rowAt } from './rows/rowGroup'
import type { DetailRow } from './types'

const ofForm = {
  config: () => globValue.mainConfig ?? {},
  expression: () => globValue.expression,
  subscribe: onPublished,
}

/** The fields of the open form and of its groups of one record. */
export const formPlace: FieldPlace = {
  ...ofForm,
  kind: 'form',
  record: () => globValue.data ?? {},
  pathOf: fieldPath,
  commit: (field, values) => {
    writeValues(globValue.data, values)
    for (const path of Object.keys(values)) noteTouched(path)
    return ChangeEventInput(field)
  },
  press: (field, argument) => pressButton(formPlace, field, argument),
}

/** A row of a row group, drawn within the form or, when it is part of another row, within that one's editor. */
export const rowPlace = (group: FieldMeta, row: DetailRow): FieldPlace => {
  const index = () => row.rowsIndex!
  const place: FieldPlace = {
    ...ofForm,
    kind: 'groupRow',
    record: () => rowAt(groupNow(group), index()) ?? {},
    pathOf: fieldName,
    commit: (field, values) => {
      writeValues(place.record(), values)
      noteTouched(groupPath(group))
      return ChangeEventInput(field, scriptPlace(group, index()))
    },
    press: (field, argument) => pressButton(place, field, argument),
    // Rows move when others are removed.
    get row() {
      return { group: groupPath(group), index: index() }
    },
  }
  return place
}

/**
 * The row that is open in the row editor; the form has it when it is saved there. A row within that row has its fields in
 * the same record, under their group's name.
 */
export const rowEditorPlace = (): FieldPlace => {
  const { group, index } = editedRows()[0]
  const path = groupPath(group)
  const place: FieldPlace = {
    ...ofForm,
    kind: 'rowEditor',
    record: () => globValue.modalData?.[path] ?? {},
    pathOf: (field) => fieldPath(field).replace(`${path}.`, ''),
    commit: (field, values) => {
      writeValues(place.record(), values)
      return ChangeEventInput(field, { group: path, index, edited: true })
    },
    press: (field, argument) => pressButton(place, field, argument),
    row: { group: path, index },
  }
  return place
}

/** The record in which the group stands. */
export const placeAround = (group: FieldMeta): FieldPlace =>
  groupAround(globValue.mainConfig, group) ? rowEditorPlace() : formPlace

/** A row of the list to pick from: once picked, it shows and changes the group's own row. */
export const pickPlace = (group: FieldMeta, listed: DetailRow): FieldPlace => {
  const place: FieldPlace = {
    ...ofForm,
    kind: 'listRow',
    record: () => pickedRow(listed, group) ?? listed,
    pathOf: fieldName,
    commit: (_, values) => changeListed(listed, group, values),
    press: (field, argument) => pressButton(place, field, argument),
  }
  return place
}
