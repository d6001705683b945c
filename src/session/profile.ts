import { onLanguageChosen } from '@/core/language'
import { serverData } from '@/core/request'
import { activeUserKeyId, loginUserInfo } from '@/core/sessionUser'
import { forgetEntries, getLocalStorage, setLocalStorage } from '@/core/storage'
import type { Dict } from '@/core/types'
import { firstRecord, isEmpty } from '@/core/values'
import { forgetFingerPrint } from './fingerPrint'
import { replaceTypedPassword, typedCredentials } from './login'

const key = 'AccountInfo'
// It names genders, departments and positions in the language in which it was asked for.
onLanguageChosen(() => forgetEntries((stored) => stored.startsWith(key)))

/** What the company knows of the signed-in employee. Nothing when it could not be asked; the user has been told. */
export const getEmployee = async (): Promise<Dict | undefined> => {
  const userId = activeUserKeyId()
  const kept = getLocalStorage(key, userId)
  if (!isEmpty(kept)) return kept
  const parameters = { employeeId: loginUserInfo?.employeeid, userId }
  const { response } = await serverData('HRMEMPLOYEE_GET_004_ws_mobile_1', parameters)
  const employee = response.status === 'success' ? firstRecord(response.result) : undefined
  if (employee) setLocalStorage(`${key}${userId ?? ''}`, employee)
  return employee
}

/** The user has signed in with a card and its PIN. */
const isByCard = (): boolean => {
  const typed = typedCredentials()
  const { cardnumber, pincode } = loginUserInfo ?? {}
  return typed?.username === String(cardnumber) && typed.password === String(pincode)
}

/** Whether it is the password that the user has signed in with. After a sign-in by card nobody here can tell. */
const isOwnPassword = (password: string): boolean => {
  const typed = typedCredentials()
  return !typed || isByCard() || typed.password === password
}

export interface PasswordChange {
  old: string
  next: string
  again: string
}

/** Nothing when it is changed; else why not: a dictionary key or the server's text. */
export const changePassword = async ({ old, next, again }: PasswordChange): Promise<string | undefined> => {
  if (!isOwnPassword(old)) return 'oldPasswordWrong'
  const parameters = { username: loginUserInfo?.username, newpassword: next, repeatpassword: again }
  const { response } = await serverData('changePasswordMain', parameters, '', { once: true })
  if (response.status !== 'success') return response.text || 'requestError'
  // A card and its PIN stay as they are. Finger or face would go on showing the former password.
  if (!isByCard()) replaceTypedPassword(next)
  if (getLocalStorage('loginFingerPrint') !== true) await forgetFingerPrint().catch(() => {})
}
