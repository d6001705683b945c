import { pressButton } from '@/controls/abilities'
import { type FieldPlace, fieldPath, fieldTestID } from '@/controls/field'
import { sameWork } from '@/core/order'
import { screenTicket } from '@/core/screenTicket'
import type { FieldMeta } from '@/core/types'
import { isBlank, isOn } from '@/core/values'
import { SelectDataViewItemBtn } from '@/dataview/buttons'
import type { DataViewButton } from '@/dataview/types'
import { addFileRows, isFileGroup } from './files/addFile'
import { hasPickList, showRowsModelPopup } from './rows/pickList'
import { openNewRow } from './rows/rowEditor'
import { saveButton } from './save/pipeline'
import { type FormSession, forEachForm } from './session'
import { isOpenTo, selectedGroup } from './tabs'

/** The group whose tab is open; a single one needs no tab. */
const chosenGroup = (form: FormSession): FieldMeta | undefined => {
  const { groupNames = [] } = form.config
  return groupNames.length === 1 ? groupNames[0] : selectedGroup(form)
}

/** Rows are picked from a list where the group has one, else typed. */
const addRows = async (form: FormSession, group: FieldMeta) => {
  if (isFileGroup(group)) addFileRows(form, group)
  else if (hasPickList(form, group)) await showRowsModelPopup(form, group)
  else if (form.config.actiontype !== 'view') openNewRow(form, group)
}

/** Presses on buttons whose scripts are still at work. */
const pressesOf = forEachForm(() => sameWork<string, unknown>())

/** What a press on a button means in a form: some save it or add rows, and most do something of themselves as well. */
export const pressInForm = async (
  form: FormSession,
  place: FieldPlace,
  field: FieldMeta,
  argument?: unknown,
): Promise<void> => {
  if (isOn(field.defaultSave)) {
    await saveButton(form, isOn(field.isprint), true)
    return
  }
  if (!isBlank(field.buttontype)) {
    const group = chosenGroup(form)
    if (group && isOpenTo(form, group)) await addRows(form, group)
  }
  if (field.rendertype === 'DVBottomButton') SelectDataViewItemBtn(field as DataViewButton, place.record())
  form.noteTouched(fieldPath(field))
  // A script can send something: pressed again while it is at work, its button means the same press.
  const button = [screenTicket(), fieldTestID(place, field), place.record().id].join(' ')
  await pressesOf(form).run(button, async () => pressButton(place, field, argument))
}
