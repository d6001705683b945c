import { type FieldPlace, fieldTestID } from '@/controls/field'
import { counterClick, handleButtonPress } from '@/controls/input'
import { globValue } from '@/core/globValue'
import { sameWork } from '@/core/sameWork'
import { screenTicket } from '@/core/screenTicket'
import type { FieldMeta } from '@/core/types'
import { isBlank, isOn } from '@/core/values'
import { SelectDataViewItemBtn } from '@/dataview/buttons'
import type { DataViewButton } from '@/dataview/types'
import { showRowsModelPopup } from './rows/pickList'
import { saveButton } from './save/pipeline'

const isCounter = ({ rendertype, usebasket }: FieldMeta) =>
  rendertype === 'counterButton' || rendertype === 'bigCounterButton' || isOn(usebasket)

/** The group whose tab is open; a single one needs no tab. */
const chosenGroup = (): FieldMeta | undefined => {
  const groups: FieldMeta[] = globValue.mainConfig?.groupNames ?? []
  if (groups.length === 1) globValue.processSelectedTab = 0
  return groups[globValue.processSelectedTab]
}

const presses = sameWork<string, unknown>()

/** A script can send something: pressed again while it is at work, its button means the same press. */
const runOnce = (place: FieldPlace, field: FieldMeta) => {
  const button = [screenTicket(), fieldTestID(place, field), place.record().id].join(' ')
  return presses.run(button, async () => handleButtonPress(place, field))
}

/** What a press on a button field of a form means; some mean two things. */
export const pressButton = async (place: FieldPlace, field: FieldMeta, argument?: unknown): Promise<void> => {
  if (isOn(field.defaultSave)) return saveButton(isOn(field.isprint))
  if (!isBlank(field.buttontype)) {
    const group = chosenGroup()
    if (group) await showRowsModelPopup(group)
  }
  if (field.rendertype === 'DVBottomButton') SelectDataViewItemBtn(field as DataViewButton, place.record())
  if (field.rendertype === 'imagepicker') place.file?.(field, argument === 'takePhoto' ? 'takePhoto' : 'pick')
  if (!isCounter(field)) await runOnce(place, field)
  else if (argument === 'plus' || argument === 'minus') await counterClick(place, field, argument)
}
