import { type FieldPlace, type FileAction, fieldName, fieldPath, writeValues } from '@/controls/field'
import type { AttachmentRecord, FieldMeta } from '@/core/types'
import { ChangeEventInput } from './change'
import { handleFile } from './files/press'
import { takeFile } from './files/takeFile'
import type { KpiFact } from './kpi/template'
import { pressButton } from './press'
import { onPublished, publishData } from './publish'
import { groupAround, groupPath, rowAt } from './rowGroup'
import { editedRows } from './rows/layers'
import { groupNow, scriptPlace } from './rows/openGroups'
import { changeListed, pickedRow } from './rows/pickList'
import type { FormSession } from './session'
import type { DetailRow } from './types'

const ofForm = (form: FormSession) => ({
  config: () => form.now.mainConfig ?? form.config,
  expression: () => form.expression,
  values: () => form.now,
  subscribe: onPublished,
  take(this: FieldPlace, field: FieldMeta, file: AttachmentRecord) {
    return takeFile(this, field, file)
  },
  file(this: FieldPlace, field: FieldMeta, action: FileAction) {
    handleFile(form, this, field, action)
  },
})

/** The fields of a form and of its groups of one record. */
export const formPlace = (form: FormSession): FieldPlace => {
  const place: FieldPlace = {
    ...ofForm(form),
    kind: 'form',
    record: () => form.data ?? {},
    pathOf: fieldPath,
    commit: (field, values) => {
      writeValues(form.data, values)
      for (const path of Object.keys(values)) form.noteTouched(path)
      return ChangeEventInput(form, field)
    },
    press: (field, argument) => pressButton(form, place, field, argument),
  }
  return place
}

/** A row of a row group, drawn within the form or, when it is part of another row, within that one's editor. */
export const rowPlace = (form: FormSession, group: FieldMeta, row: DetailRow): FieldPlace => {
  const index = () => row.rowsIndex!
  const place: FieldPlace = {
    ...ofForm(form),
    kind: 'groupRow',
    record: () => rowAt(groupNow(form, group), index()) ?? {},
    pathOf: fieldName,
    commit: (field, values) => {
      writeValues(place.record(), values)
      form.noteTouched(groupPath(group))
      return ChangeEventInput(form, field, scriptPlace(form, group, index()))
    },
    press: (field, argument) => pressButton(form, place, field, argument),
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
export const rowEditorPlace = (form: FormSession): FieldPlace => {
  const { group, index } = editedRows(form)[0]
  const path = groupPath(group)
  const place: FieldPlace = {
    ...ofForm(form),
    kind: 'rowEditor',
    record: () => form.now.modalData?.[path] ?? {},
    pathOf: (field) => fieldPath(field).replace(`${path}.`, ''),
    commit: (field, values) => {
      writeValues(place.record(), values)
      return ChangeEventInput(form, field, { group: path, index, edited: true })
    },
    press: (field, argument) => pressButton(form, place, field, argument),
    row: { group: path, index },
  }
  return place
}

/** A cell of a KPI template, which is field and record in one. */
export const kpiPlace = (form: FormSession, fact: KpiFact, testID: string): FieldPlace => {
  const place: FieldPlace = {
    ...ofForm(form),
    kind: 'kpi',
    testID,
    record: () => fact,
    pathOf: () => 'defaultvalue',
    expression: () => ({
      [`${fieldPath(fact)}disable`]: fact.isLocked && 'disable',
      [`${fieldPath(fact)}style`]: { css: fact.style },
    }),
    commit: async (_, values) => {
      writeValues(fact, values)
      form.noteTouched('kpidmdtl')
      publishData(form)
    },
    press: (field, argument) => pressButton(form, place, field, argument),
  }
  return place
}

/** The record in which the group stands. */
export const placeAround = (form: FormSession, group: FieldMeta): FieldPlace =>
  groupAround(form.config, group) ? rowEditorPlace(form) : formPlace(form)

/** A row of the list to pick from: once picked, it shows and changes the group's own row. */
export const pickPlace = (form: FormSession, group: FieldMeta, listed: DetailRow): FieldPlace => {
  const place: FieldPlace = {
    ...ofForm(form),
    kind: 'listRow',
    record: () => pickedRow(form, listed, group) ?? listed,
    pathOf: fieldName,
    commit: (_, values) => changeListed(form, listed, group, values),
    press: (field, argument) => pressButton(form, place, field, argument),
  }
  return place
}
