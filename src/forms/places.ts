import { type FieldPlace, fieldPath, writeValues } from '@/controls/field'
import { globValue } from '@/core/globValue'
import type { Dict, FieldMeta } from '@/core/types'
import { readPath } from '@/core/values'
import { ChangeEventInput } from './change'
import { pressButton } from './press'
import { onPublished } from './publish'
import { comboCheckItemProcess, pickedRow } from './rows/pickList'
import { editedRow } from './rows/rowEditor'
import { groupPath, rowAt } from './rows/rowGroup'
import type { DetailRow } from './types'

const ofForm = {
  config: () => globValue.mainConfig ?? {},
  expression: () => globValue.expression,
  subscribe: onPublished,
}

const lastName = (field: FieldMeta) => fieldPath(field).split('.').at(-1)!

/** The fields of the open form and of its groups of one record. */
export const formPlace: FieldPlace = {
  ...ofForm,
  kind: 'form',
  record: () => globValue.data ?? {},
  pathOf: fieldPath,
  commit: (field, values) => {
    writeValues(globValue.data, values)
    return ChangeEventInput(field)
  },
  press: (field, argument) => pressButton(formPlace, field, argument),
}

/** A row of a row group, drawn within the form. */
export const rowPlace = (group: FieldMeta, index: number): FieldPlace => {
  const path = groupPath(group)
  const row = { group: path, index }
  const place: FieldPlace = {
    ...ofForm,
    kind: 'groupRow',
    record: () => rowAt(readPath(globValue.data, path), index) ?? {},
    pathOf: lastName,
    commit: (field, values) => {
      writeValues(place.record(), values)
      return ChangeEventInput(field, row)
    },
    press: (field, argument) => pressButton(place, field, argument),
    row,
  }
  return place
}

/** The row that is open in the row editor. The form has it when it is saved there. */
export const rowEditorPlace = (): FieldPlace => {
  const { group, index } = editedRow()!
  const path = groupPath(group)
  const place: FieldPlace = {
    ...ofForm,
    kind: 'rowEditor',
    record: () => globValue.modalData?.[path] ?? {},
    pathOf: lastName,
    commit: (field, values) => {
      writeValues(place.record(), values)
      return ChangeEventInput(field, { group: path, index, edited: true })
    },
    press: (field, argument) => pressButton(place, field, argument),
    row: { group: path, index },
  }
  return place
}

/** A row of the list to pick from: once picked, it shows and changes the group's own row. */
export const pickPlace = (group: FieldMeta, listed: DetailRow): FieldPlace => {
  const place: FieldPlace = {
    ...ofForm,
    kind: 'listRow',
    record: () => pickedRow(listed, group) ?? listed,
    pathOf: lastName,
    commit: (_, values: Dict) => comboCheckItemProcess({ ...place.record(), ...values }, group),
    press: (field, argument) => pressButton(place, field, argument),
  }
  return place
}
