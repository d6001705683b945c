import { Platform } from 'react-native'
import { showToast } from '@/core/dialogs'
import { translate } from '@/core/language'
import { scanQrCode } from '@/core/scanCode'
import type { Dict, FieldMeta } from '@/core/types'
import { isOn, lower, ownMember } from '@/core/values'
import { addContact } from '@/platform/contacts'
import { openLink } from '@/platform/links'
import type { FieldPlace } from '../../field'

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
    showToast({ title: translate('error'), text: (error as Error).message })
  }
}

/** A button that means the same in every form, known by its path. */
interface NamedButton {
  press(item: FieldMeta, record: Dict): unknown
  /** A button that cannot do anything here is not shown. */
  isOffered?(): boolean
}

const namedButtons: Dict<NamedButton> = { qrbutton: { press: (item) => scanQrCode(item) } }

/** Rooms above bring the buttons that they answer for. */
export const registerButtons = (more: Dict<NamedButton>): void => void Object.assign(namedButtons, more)

const namedButton = ({ paramrealpath }: FieldMeta) => ownMember(namedButtons, lower(paramrealpath))

export const isOffered = (item: FieldMeta): boolean => namedButton(item)?.isOffered?.() ?? true

/** What a button field does of itself: contacts, calls and files; any other runs the change handling of its field. */
export const handleButtonPress = (place: FieldPlace, item: FieldMeta): unknown => {
  const record = place.record()
  const named = namedButton(item)
  if (named) return named.press(item, record)
  if (item.openContactButton) return saveContact(record)
  if (item.openCallButton) {
    const number = mobile(record)
    return number && openLink(`${Platform.OS === 'ios' ? 'telprompt' : 'tel'}:${number}`)
  }
  if (isOn(item.openFile)) return place.file?.(item, 'view')
  if (item.copyButton) return undefined
  return place.commit(item, {})
}
