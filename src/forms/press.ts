import { type FieldPlace, fieldTestID } from '@/controls/field'
import { counterClick, handleButtonPress } from '@/controls/input'
import { screenTicket } from '@/core/screenTicket'
import type { FieldMeta } from '@/core/types'
import { isBlank, isOn } from '@/core/values'
import { SelectDataViewItemBtn } from '@/dataview/buttons'
import type { DataViewButton } from '@/dataview/types'
import { addFileRows, isFileGroup } from './files/addFile'
import { showRowsModelPopup } from './rows/pickList'
import { saveButton } from './save/pipeline'
import type { FormSession } from './session'
import { selectedGroup } from './tabs'

const isCounter = ({ rendertype, usebasket }: FieldMeta) =>
  rendertype === 'counterButton' || rendertype === 'bigCounterButton' || isOn(usebasket)

/** The group whose tab is open; a single one needs no tab. */
const chosenGroup = (form: FormSession): FieldMeta | undefined => {
  if (form.config.groupNames?.length === 1) form.now.processSelectedTab = 0
  return selectedGroup(form)
}

/** A script can send something: pressed again while it is at work, its button means the same press. */
const runOnce = (form: FormSession, place: FieldPlace, field: FieldMeta, argument?: unknown) => {
  const button = [screenTicket(), fieldTestID(place, field), place.record().id].join(' ')
  return form.presses.run(button, async () => handleButtonPress(place, field, argument))
}

/** What a press on a button field of a form means; some mean two things. */
export const pressButton = async (
  form: FormSession,
  place: FieldPlace,
  field: FieldMeta,
  argument?: unknown,
): Promise<void> => {
  if (isOn(field.defaultSave)) {
    await saveButton(form, isOn(field.isprint))
    return
  }
  if (!isBlank(field.buttontype)) {
    const group = chosenGroup(form)
    if (group && isFileGroup(group)) addFileRows(form, group)
    else if (group) await showRowsModelPopup(form, group)
  }
  if (field.rendertype === 'DVBottomButton') SelectDataViewItemBtn(field as DataViewButton, place.record())
  if (field.rendertype === 'imagepicker') place.file?.(field, argument === 'takePhoto' ? 'takePhoto' : 'choosePhoto')
  if (!isCounter(field)) await runOnce(form, place, field, argument)
  else if (argument === 'plus' || argument === 'minus') await counterClick(place, field, argument)
}
