import { Platform } from 'react-native'
import { showToast } from '@/core/dialogs'
import { translate } from '@/core/language'
import { scanQrCode } from '@/core/scanCode'
import type { Dict, FieldMeta } from '@/core/types'
import { isOn, lower, ownMember } from '@/core/values'
import { addContact } from '@/platform/contacts'
import { openLink } from '@/platform/links'
import { commitField, type FieldPlace } from '../field/place'
import { openFile } from './files'

const text = (record: Dict, ...names: string[]) => String(names.map((name) => record[name]).find(Boolean) ?? '')

const mobile = (record: Dict) => text(record, 'employeemobile', 'employee_mobile')

const saveContact = async (record: Dict) => {
  const person = {
    givenName: text(record, 'firstname', 'first_name'),
    familyName: text(record, 'lastname', 'last_name'),
    email: text(record, 'employeeemail', 'employee_email'),
    phone: mobile(record),
  }
  if (!person.email) return showToast(translate('noEmail'))
  try {
    if (await addContact(person)) showToast(translate('phoneSaved'))
  } catch (error) {
    showToast({ title: translate('error'), text: translate((error as Error).message) })
  }
}

/** Reads a code into a field, whatever is the screen by then. */
export const readCode = (place: FieldPlace, item: FieldMeta) =>
  scanQrCode(item, (code) => commitField(place, item, code))

/** A button that means the same in every form, known by its path. */
interface NamedButton {
  press(place: FieldPlace, item: FieldMeta): unknown
  /** A button that cannot do anything here is not shown. */
  isOffered?(): boolean
}

const namedButtons: Dict<NamedButton> = { qrbutton: { press: readCode } }

/** Rooms above bring the buttons that they answer for. */
export const registerButtons = (more: Dict<NamedButton>): void => void Object.assign(namedButtons, more)

const namedButton = ({ paramrealpath }: FieldMeta) => ownMember(namedButtons, lower(paramrealpath))

export const isOffered = (item: FieldMeta): boolean => namedButton(item)?.isOffered?.() ?? true

/** A press on something that has no value to change: in a list it is one on the row, elsewhere the field's script runs. */
export const pressField = (place: FieldPlace, item: FieldMeta): unknown =>
  place.openRow ? place.openRow(item) : place.commit(item, {})

/** What a button field does of itself: codes, contacts, calls and files; any other runs the change handling of its field. */
export const handleButtonPress = (place: FieldPlace, item: FieldMeta): unknown => {
  const record = place.record()
  const named = namedButton(item)
  if (named) return named.press(place, item)
  if (item.openContactButton) return saveContact(record)
  if (item.openCallButton) {
    const number = mobile(record)
    if (!number) return showToast(translate('noPhone'))
    return openLink(`${Platform.OS === 'ios' ? 'telprompt' : 'tel'}:${number}`)
  }
  if (isOn(item.openFile)) return openFile(place, item)
  if (item.copyButton) return undefined
  return place.commit(item, {})
}

/** A press on a button field, wherever it stands; the argument says which part of it ("takePhoto" …). */
export const pressButton = (place: FieldPlace, item: FieldMeta, argument?: unknown): unknown => {
  if (item.rendertype === 'imagepicker') place.file?.(item, argument === 'takePhoto' ? 'takePhoto' : 'choosePhoto')
  return item.customActionButton || !place.openRow ? handleButtonPress(place, item) : place.openRow(item)
}
