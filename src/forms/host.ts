import { extensionOf, showFileType } from '@/controls/abilities'
import type { FormHost } from '@/core/hosts'
import { failureKind } from '@/core/request'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { isBlank, lower } from '@/core/values'
import { followRowState, type RowRef, rowAroundNow, undoPointNow } from '@/expressions'
import { changeCalledFor } from './change'
import { commentsOf, sendComment } from './comments/comments'
import { holdsMoreThanComment } from './keptForm'
import { showKpi } from './kpi/functions'
import { lookupCriteria } from './lookups/criteria'
import { nameFilledRows } from './lookups/names'
import { resolveLookup } from './lookups/resolve'
import { doubtChoices, hasDependentLookups, noteFollowed } from './lookups/strayChoices'
import { publishData } from './publish'
import { groupPath, rowGroupAt, tidyRows } from './rowGroup'
import { deleteRow } from './rows/deleteRow'
import { followBasket } from './rows/followBasket'
import { editedRows } from './rows/layers'
import { refOf } from './rows/openGroups'
import { addRows, refreshEditedRows, rowBeingTyped } from './rows/rowEditor'
import { saveButton } from './save/pipeline'
import { type FormSession, formOf, screenForm } from './session'
import { GlobPopupModal } from './views/PopupForm'

/** The row whose field a script means; without one that in the row editor, as long as that is open. */
const refMeant = (form: FormSession, field: FieldMeta, row?: Dict): RowRef | undefined => {
  const group = rowGroupAt(form.config, lower(field.parampath).split('.').slice(0, -1).join('.'))
  if (!group) return undefined
  const edited = editedRows(form).filter(({ ref }) => ref.group === groupPath(group))
  const own = edited.find(({ ref }) => !row || ref.draft.record === row)
  return own?.ref ?? (row && refOf(form, group, row))
}

const given = (config?: ScreenConfig) => (config ? formOf(config) : screenForm())

/** What scripts and lists ask of a form. */
export const openFormHost: FormHost = {
  changeField: (field, row, config) => {
    const form = given(config)
    return changeCalledFor(form, field, () => refMeant(form, field, row))
  },
  save: async ({ print, config } = {}) => {
    const form = given(config)
    // A button within a row can save the form: what the user has in the row belongs to the record.
    if (await addRows(form)) await saveButton(form, print)
  },
  removeRow: async (row, group, config) => {
    await deleteRow(given(config), row, group, undoPointNow(), rowAroundNow(groupPath(group)))
  },
  showFile: (extension, address) => void showFileType(extensionOf(address, extension), address),
  openKpi: (_, row, config) => {
    const form = given(config)
    if (row) form.now.selectDataViewItemValue = row
    // The request has told the user what went wrong.
    showKpi(form, '2', row).catch((error) => {
      if (!failureKind(error)) console.error(error)
    })
  },
  resolveLookup,
  completeRows: (config) => {
    // Questions of lists have answers, too.
    if (!config.attrLink) return
    const form = formOf(config)
    tidyRows(config, form.data)
    // Rows in the row editor are not in the form's record yet, and can have rows of their own.
    const edited = editedRows(form).map(({ ref }) => ref)
    for (const { group, draft } of edited) tidyRows(config, draft.record, group)
    followRowState(config, form.data, form.expression)
    followBasket(form)
    refreshEditedRows(form)
    noteFollowed(form)
    void nameFilledRows(form, edited).then((isNew) => isNew && form.isOpen && publishData(form))
  },
  scriptChanged: (field, record, config) => {
    const form = formOf(config)
    if (hasDependentLookups(form, field)) doubtChoices(form, field, refMeant(form, field, record))
  },
  editedRow: (config, group) => rowBeingTyped(formOf(config), group),
  isHalfFilled: holdsMoreThanComment,
  sendComment: async () => {
    const form = screenForm()
    // With one that has to wait, the user has been asked.
    return !!commentsOf(form).now().sending || isBlank(form.data?.id) || sendComment(form)
  },
  lookupCriteria: (field, config) => lookupCriteria(given(config), field),
  closePopup: GlobPopupModal.hide,
}
