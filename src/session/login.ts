import { isZip } from '@/core/config'
import { CustomAlert } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { translate } from '@/core/language'
import {
  noteLack,
  request,
  serverData,
  serverDataWithoutError,
  showServerError,
  unitNameMember,
  userAgent,
} from '@/core/request'
import type { LoginUserInfo } from '@/core/sessionUser'
import type { Dict } from '@/core/types'
import { firstRecord, isBlank, isObject, isOn, oneOrMore } from '@/core/values'
import { device } from '@/platform/device'
import { chooseCompany, chosenCompany } from './company'

export interface Credentials {
  username: string
  password: string
  /** 1: the password is checked by the company's directory. */
  activedirectory?: number | string
  /** The chosen database, where the company has several. */
  database?: string
}

// What the user typed last. Only this module holds it: scripts read the shared values, and history copies them.
let typed: Credentials | undefined

export const typedCredentials = (): Credentials | undefined => typed
/** The user has another password from now on: a change of branch signs in again with it. */
export const replaceTypedPassword = (password: string): void => {
  if (typed) typed = { ...typed, password }
}
export const forgetCredentials = (): void => {
  typed = undefined
}

/** Asks the server to accept this device for the user whose sign-in it has refused. */
export const registerDevice = async (): Promise<void> => {
  const { username, password } = typed ?? {}
  const parameters = { username, password, imei: device.uniqueId }
  // The request layer tells the user when no answer comes.
  const answer = await serverData('createRequestKYC', parameters, 'dev', { once: true }).catch(() => undefined)
  if (!answer) return
  const { status, result, text } = answer.response
  CustomAlert.show({ message: status, messageTitle: result?.responsetext ?? text })
}

const offerRegistration = () =>
  CustomAlert.showDialog(
    'alert',
    translate('registerDevice'),
    translate('deviceUnknown'),
    registerDevice,
    undefined,
    undefined,
    translate('cancel'),
    translate('send'),
  )

const complain = (message: string) => CustomAlert.show({ message, messageTitle: 'error', type: 'alert' })

/** What a step of the sign-in has led to; without a record it has led nowhere, and the user must know. */
const recordIn = (result: unknown): Dict | undefined => {
  if (isObject(result) && !Array.isArray(result)) return result
  complain('answerUnreadable')
}

/** The user whose password was right. Servers list the branches or number them, and a single one can stand alone. */
const userIn = (result: unknown): LoginUserInfo | undefined => {
  const user = recordIn(result)
  return isObject(user?.userkeys) ? { ...user, userkeys: oneOrMore(user.userkeys) } : user
}

const companyMembers = ({ activedirectory }: Credentials): Dict => {
  const { ismaillogin, ldap_login } = globValue.customerConfig ?? {}
  const byDirectory = Number(ldap_login) === 3 || isOn(activedirectory)
  return { ...(isOn(ismaillogin) && { ismail: 1 }), ...(byDirectory && { isldap: '1' }) }
}

/** Shows the password to the server. After a refusal, of which the user is told, there is no result. */
export const sendLoginRequest = async (credentials: Credentials): Promise<LoginUserInfo | undefined> => {
  typed = { ...credentials, username: credentials.username.trim() }
  const { username, password } = typed
  const company = !isBlank(globValue.customerConfig)
  const { response } = await request({
    request: {
      command: 'login',
      ismobile: '1',
      zip: isZip.value,
      userinfo: userAgent(),
      parameters: { username, password, ...(company && companyMembers(credentials)) },
      ...(company && unitNameMember()),
    },
  })
  if (response.status !== 'error') return userIn(response.result)
  if (response.code === 'unregistered_device') offerRegistration()
  else if (response.code === 'registered_device') complain('deviceWaits')
  else showServerError(response, 'namePassWrong')
}

/** The same, but a company that was found by name answers first whether the user belongs to it. */
export const loginRequest = async (credentials: Credentials): Promise<LoginUserInfo | undefined> => {
  const departmentId = chosenCompany()?.departmentid
  if (departmentId) {
    const parameters = { departmentId, username: credentials.username.trim(), password: credentials.password }
    const access = firstRecord(await serverDataWithoutError('check_user_acces', parameters, 'dev'))
    if (!isOn(access?.cnt)) {
      // Who has only looked another company up is let in by their own the next time.
      chooseCompany(null)
      CustomAlert.show({ message: 'notOfCompany' })
      return undefined
    }
  }
  return sendLoginRequest(credentials)
}

/** Opens the session with the user's first key. Its `result` holds the session's values. */
export const sendConnect = async (user: LoginUserInfo): Promise<Dict | undefined> => {
  const { response } = await request({
    request: {
      zip: isZip.value,
      command: 'connectClient',
      sessionId: user.sessionid,
      parameters: { userKeyId: user.userkeys?.length ? user.userkeys[0].id : 1 },
      ...unitNameMember(),
    },
  })
  if (response.status === 'error') {
    showServerError(response, 'namePassWrong')
    return undefined
  }
  if (isBlank(response.result)) noteLack('connectClient', 'member in its "result"')
  return recordIn(response.result)
}
