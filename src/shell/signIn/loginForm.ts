import { globValue } from '@/core/globValue'
import { serverDataNoAlert } from '@/core/request'
import { clearLocalStorage, getLocalStorage, setLocalStorage } from '@/core/storage'
import type { Dict } from '@/core/types'
import { isBlank, isEmpty, isOn, removeAggregate } from '@/core/values'
import { type Credentials, chosenCompany, forgetFingerPrint } from '@/session'

/** What the sign-in screen edits. */
export interface LoginForm extends Dict, Credentials {
  rememberUserName: boolean
  loginFingerPrint: boolean
}

export const emptyForm = (): LoginForm => ({
  username: '',
  password: '',
  rememberUserName: false,
  loginFingerPrint: false,
  // The session has ended there: who does not look signs in to no other one.
  ...(globValue.unitName && { database: String(globValue.unitName) }),
})

/** What the user chose the last time, laid over the form. */
export const restoreLoginFlags = (form: LoginForm): LoginForm => {
  const remembered = getLocalStorage('rememberUserName')
  const next = { ...form }
  if (!isBlank(remembered)) Object.assign(next, { username: remembered.userName, rememberUserName: true })
  if (!isBlank(getLocalStorage('loginFingerPrint'))) next.loginFingerPrint = true
  // Without the box nobody could take the tick away.
  next.activedirectory = offersDirectory() && isOn(getLocalStorage('activedirectory')) ? 1 : 0
  return next
}

/** What a typed name changes in the form: it ends what was kept for the name before it. */
export const typeUserName = (username: string): Partial<LoginForm> => {
  if (isEmpty(getLocalStorage('rememberUserName'))) return { username }
  clearLocalStorage('rememberUserName')
  forgetFingerPrint().catch(() => {})
  return { username, rememberUserName: false, loginFingerPrint: false }
}

/** The box can be ticked before there is a name: signing in calls this again. */
export const keepUserName = ({ rememberUserName, username }: LoginForm): void => {
  if (rememberUserName && username) setLocalStorage('rememberUserName', { userName: username })
}

export const rememberUsername = (form: LoginForm): LoginForm => {
  const next = { ...form, rememberUserName: !form.rememberUserName }
  clearLocalStorage('rememberUserName')
  keepUserName(next)
  return next
}

export const activeDirectoryCheckBox = (form: LoginForm): LoginForm => {
  const activedirectory = form.activedirectory === 1 ? 0 : 1
  setLocalStorage('activedirectory', activedirectory)
  return { ...form, activedirectory }
}

/** Only companies with a directory server let the user choose it. */
export const offersDirectory = () => {
  const { ldap_login, ldap_login_mobile } = globValue.customerConfig ?? {}
  return ['0', '1'].includes(String(ldap_login)) && String(ldap_login_mobile) !== '0'
}

export const companyName = (): string =>
  String(chosenCompany()?.departmentname ?? globValue.customerConfig?.customername ?? '')

/** The databases to choose from; none where the company works with one. */
export const loadDatabaseChoices = async (): Promise<Dict[]> => {
  const answer = await serverDataNoAlert('PL_MDVIEW_004', { systemmetagroupid: '1719998258246256' }, 'dev').catch(
    () => null,
  )
  const rows = Object.values<Dict>(removeAggregate(answer?.response?.result ?? {}))
  return rows.length > 1 && isOn(globValue.customerConfig?.isusemultidatabase) ? rows : []
}
