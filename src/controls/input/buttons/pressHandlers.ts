import { Platform } from 'react-native'
import { showToast } from '@/core/dialogs'
import { translate } from '@/core/language'
import { pushRoute } from '@/core/navigationRef'
import { scanQrCode } from '@/core/scanCode'
import type { Dict, FieldMeta } from '@/core/types'
import { isOn, lower, ownMember } from '@/core/values'
import { addContact } from '@/platform/contacts'
import { openLink } from '@/platform/links'
import { forgetPassword, handleLoginButton, type LoginForm, offersAccount, signInElsewhere } from '@/session'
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

/** Buttons that mean the same in every form, by their path. */
const namedPresses: Dict<(record: Dict, item: FieldMeta, argument: unknown) => unknown> = {
  loginbuttons: (record, _, argument) => argument === 'login' && handleLoginButton(record as LoginForm),
  forgetpassword: () => forgetPassword(),
  register: () => pushRoute('Register'),
  qrbutton: (_, item) => scanQrCode(item),
  googlelogin: () => signInElsewhere('google'),
  facebooklogin: () => signInElsewhere('facebook'),
}

/** Whether a button can do anything: accounts elsewhere need settings of the build. */
export const isOffered = ({ paramrealpath }: FieldMeta): boolean => {
  const path = lower(paramrealpath)
  if (path === 'googlelogin') return offersAccount('google')
  return path !== 'facebooklogin' || offersAccount('facebook')
}

/** What a button field does of itself: contacts, calls and files; any other runs the change handling of its field. */
export const handleButtonPress = (place: FieldPlace, item: FieldMeta, argument?: unknown): unknown => {
  const record = place.record()
  const named = ownMember(namedPresses, lower(item.paramrealpath))
  if (named) return named(record, item, argument)
  if (item.openContactButton) return saveContact(record)
  if (item.openCallButton) {
    const number = mobile(record)
    return number && openLink(`${Platform.OS === 'ios' ? 'telprompt' : 'tel'}:${number}`)
  }
  if (isOn(item.openFile)) return place.file?.(item, 'view')
  if (item.copyButton) return undefined
  return place.commit(item, {})
}
