import {
  type ComingFile,
  type FieldPlace,
  type FileAction,
  fieldName,
  fieldPath,
  readField,
  writeValues,
} from '@/controls/field'
import { loginUserInfo } from '@/core/sessionUser'
import type { AttachmentRecord, Dict, FieldMeta } from '@/core/types'
import { identityOf, isBlank, isOn } from '@/core/values'
import { nameOf } from '@/dataview/buttons'
import { findRow, isRefilled, noteChange, type RowRef } from '@/expressions'
import { ChangeEventInput, canAskAgain, isUnanswered } from './change'
import { handleFile } from './files/press'
import { takeFile } from './files/takeFile'
import { criteriaOf, type KpiFact } from './kpi/template'
import { pressInForm } from './press'
import { onPublished, publishData } from './publish'
import { groupPath, numberedPlace, recordsOf, valueFor } from './rowGroup'
import { deleteRow } from './rows/deleteRow'
import { isCountedOut } from './rows/followBasket'
import { editedRow, editedRows, notePartChanged, offeredRows } from './rows/layers'
import { refAround, refOf } from './rows/openGroups'
import { changeListed, shownRowFor, tickListed } from './rows/pickList'
import { changeRow, ownRow } from './rows/rowEditor'
import { rowName } from './rows/rowTitle'
import type { FormSession } from './session'
import type { DetailRow } from './types'

const ofForm = (form: FormSession, row?: RowRef) => ({
  config: () => form.now.mainConfig ?? form.config,
  expression: () => form.expression,
  values: () => form.now,
  subscribe: onPublished,
  noteTyped(field: FieldMeta) {
    noteChange(form.config, String(field.parampath), row)
  },
  canAskAgain: (field: FieldMeta) => canAskAgain(form, field, row),
  countsTyping(this: FieldPlace, field: FieldMeta) {
    if (isUnanswered(form, field, row)) return true
    // A scanner reads the next piece of the same goods before the script about the first has emptied the field.
    const isAtWork = form.work.now.length > 0
    return isAtWork && isRefilled(form.config, String(field.parampath)) && !isBlank(readField(this, field))
  },
  hasChosen(this: FieldPlace, field: FieldMeta, chosen: Dict) {
    const [record] = recordsOf(form.config, this.pathOf(field), this.record())
    if (!record || this.countsTyping!(field)) return false
    const owner = record === form.data ? form.values : identityOf(record)
    return form.values.journal.hasChosen(owner, fieldName(field), record, chosen, !!row)
  },
  press(this: FieldPlace, field: FieldMeta, argument?: unknown) {
    return pressInForm(form, this, field, argument)
  },
  take(this: FieldPlace, field: FieldMeta, coming: ComingFile) {
    // A recording ends with its screen: of a form or row that was given up nobody wants it. After a lost session it waits.
    const wanted = async () => {
      const file = await coming
      const isLeft = form.isGivenUp || (form.values.isLeft && !!loginUserInfo?.sessionid)
      return isLeft || row?.undoPoint?.isReverted ? undefined : file
    }
    void takeFile(form, this, field, wanted())
  },
  file(this: FieldPlace, field: FieldMeta, action: FileAction, chosen?: AttachmentRecord) {
    handleFile(form, this, field, action, chosen)
  },
})

/** The fields of a form and of its groups of one record. */
export const formPlace = (form: FormSession): FieldPlace => ({
  ...ofForm(form),
  kind: 'form',
  record: () => form.data ?? {},
  pathOf: fieldPath,
  commit: (field, values) => {
    writeValues(form.data, values)
    for (const path of Object.keys(values)) {
      // What is in the basket is not lost with the form.
      if (isOn(field.usebasket)) form.noteLoadedPart(path, values[path])
      else form.noteTouched(path)
    }
    return ChangeEventInput(form, field)
  },
})

/** A row of a row group, drawn within the form or, when it is part of another row, within that one's editor. */
export const rowPlace = (form: FormSession, group: FieldMeta, shown: DetailRow): FieldPlace => {
  const own = refOf(form, group, ownRow(form, group, shown))!
  const record = () => findRow(form.config, form.data, own)
  return {
    ...ofForm(form, own),
    kind: 'groupRow',
    record: () => record() ?? {},
    pathOf: fieldName,
    valueAt: (path) => valueFor(form.config, form.data, path, own),
    rowName: () => rowName(form, group, record() ?? shown),
    commit: async (field, values) => {
      const row = record()
      if (!row) return
      writeValues(row, values)
      form.noteTouched(groupPath(group))
      notePartChanged(form, own.around)
      await (isCountedOut(form, group, row) ? deleteRow(form, row, group) : ChangeEventInput(form, field, own))
    },
    get row() {
      return numberedPlace(form.config, form.data, own)
    },
  }
}

/** The row that is open in the row editor; its group has it once it is taken over. */
export const rowEditorPlace = (form: FormSession, row = editedRow(form)!): FieldPlace => {
  const { group, draft } = row.ref
  return {
    ...ofForm(form, row.ref),
    kind: 'rowEditor',
    // The screen shows the row until it is closed.
    record: () => findRow(form.config, form.data, row.ref) ?? draft.record,
    pathOf: (field) => fieldPath(field).replace(`${group}.`, ''),
    valueAt: (path) => valueFor(form.config, form.data, path, row.ref),
    commit: (field, values) => changeRow(form, row, field, values),
    get row() {
      return numberedPlace(form.config, form.data, row.ref)
    },
  }
}

/** A cell of a KPI template, which is field and record in one. */
export const kpiPlace = (form: FormSession, fact: KpiFact, testID: string): FieldPlace => ({
  ...ofForm(form),
  kind: 'kpi',
  testID,
  record: () => fact,
  pathOf: () => 'defaultvalue',
  expression: () => ({
    // Lists that did not come with the template are narrowed as those that did.
    [`${fieldPath(fact)}lookupCriteria`]: criteriaOf(fact),
    [`${fieldPath(fact)}disable`]: fact.isLocked && 'disable',
    [`${fieldPath(fact)}style`]: { css: fact.style },
  }),
  commit: async (_, values) => {
    writeValues(fact, values)
    form.noteTouched('kpidmdtl')
    publishData(form)
  },
})

/** The record in which the group stands. */
export const fieldPlaceAround = (form: FormSession, group: FieldMeta): FieldPlace => {
  const around = editedRows(form).find(({ ref }) => ref === refAround(form, group))
  return around ? rowEditorPlace(form, around) : formPlace(form)
}

/** A row of the list to pick from: once picked, it shows and changes the group's own row. */
export const pickPlace = (form: FormSession, group: FieldMeta, listed: DetailRow): FieldPlace => {
  // Its columns are the list's; the form may have others of the same names.
  const { config = form.config } = offeredRows(form)?.list ?? {}
  return {
    ...ofForm(form),
    kind: 'listRow',
    config: () => config,
    record: () => shownRowFor(form, listed, group),
    pathOf: fieldName,
    rowName: () => nameOf(listed, config),
    openRow: () => tickListed(form, listed, group),
    commit: (field, values) => changeListed(form, listed, group, field, values),
  }
}
