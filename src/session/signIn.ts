import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { CustomAlert, LoaderModal } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { navigator } from '@/core/hosts'
import { canGoBack, popRoute } from '@/core/navigationRef'
import { failureKind, noteLack, unitNameMember } from '@/core/request'
import { clearUserInfo, type LoginUserInfo, sessionConnected, setUserInfo } from '@/core/sessionUser'
import { renewBaskets } from '@/core/sessionWord'
import { AppStore, loaderStartAction, loaderStopAction, setDrawerSlideDisable, setFirstMenus } from '@/core/store'
import type { Dict } from '@/core/types'
import { isBlank, isEmpty } from '@/core/values'
import { chosenCompany } from './company'
import { endSession } from './end'
import { callFirstMenu } from './firstMenu'
import { clearCasheGlob, forgetOwnRecords, forgetProfile, isKeptForUsers } from './kept'
import { lastUser, noteUser } from './lastUser'
import { type Credentials, loginRequest, sendConnect, typedCredentials } from './login'
import { forgetAllMetadata } from './metadata'
import { openPushSocket } from './pushChannel'
import { requestPushPermission } from './pushToken'
import { moveSignIn, signInState } from './signInState'
import { checkSystemConfig } from './systemCheck'

const startLoader = () => AppStore.dispatch(loaderStartAction())
const stopLoader = () => AppStore.dispatch(loaderStopAction())

// The request layer has told the user of every failure but one: it does not know of a session that nobody is in yet.
const isStillborn = (error: unknown) => {
  const lost = failureKind(error) === 'sessionLost'
  if (lost) CustomAlert.show({ message: (error as Error).message })
  return lost
}

const tellNoRights = () => CustomAlert.show({ message: 'noRightToSignIn', messageTitle: 'askForRights' })

const giveUp = (error?: unknown) => {
  moveSignIn({ type: isStillborn(error) ? 'ended' : 'refused' })
  stopLoader()
}

/** What is kept for the last user goes when another one signs in, and metadata when the user works in another place. */
const takeOver = async ({ id, username, userkeys }: LoginUserInfo) => {
  // Their own record may have changed, and is asked for only when somebody looks at it.
  forgetProfile()
  const former = lastUser()
  const keyId = userkeys?.[0]?.id
  const { unitName: database } = unitNameMember()
  // The same numbers are other people, forms and goods in another database.
  if (former?.id && (former.id !== id || former.database !== database)) {
    forgetOwnRecords()
    await clearCasheGlob(true, false, isKeptForUsers)
  } else if (former?.id && former.keyId !== keyId) forgetAllMetadata()
  noteUser({ id, username, keyId, database })
}

/** Makes the user the signed-in one and opens the first screen, or the one that asked to sign in. */
const enter = async (user: LoginUserInfo, session: Dict) => {
  await takeOver(user)
  setUserInfo({ ...user, department: session.sessionvalues })
  if (!user.userkeys?.length) renewBaskets()
  sessionConnected()
  moveSignIn({ type: 'connected' })
  void requestPushPermission(user)
  openPushSocket()
  AppStore.dispatch(setFirstMenus((user.userkeys?.length ?? 0) > 1 ? user : []))
  const asked = globValue.afterLogin && canGoBack()
  globValue.beforeLogin = globValue.afterLogin = null
  if (asked) {
    stopLoader()
    popRoute()
    return
  }
  AppStore.dispatch(setDrawerSlideDisable(true))
  await callFirstMenu()
}

/** Opens the session of a user whose password was accepted. */
export const connectClient = async (user: LoginUserInfo): Promise<void> => {
  const began = signInState()
  let enters = false
  startLoader()
  try {
    const session = await sendConnect(user)
    // The user has gone back to the fields, and is not to be signed in all the same.
    if (signInState() !== began) return
    if (isBlank(session)) return giveUp()
    enters = true
    await enter(user, session!)
  } catch (error) {
    if (!enters && signInState() !== began) return
    // Without a first screen nobody is in.
    clearUserInfo()
    giveUp(error)
  }
}

const withFirstKey = (user: LoginUserInfo, keyId: unknown): LoginUserInfo => {
  const userkeys = [...(user.userkeys ?? [])]
  const index = userkeys.findIndex(({ id }) => String(id) === String(keyId))
  if (index > 0) [userkeys[0], userkeys[index]] = [userkeys[index], userkeys[0]]
  return { ...user, userkeys }
}

/** The user with several keys has pressed one. */
export const chooseKey = async (keyId: unknown): Promise<void> => {
  const state = signInState()
  if (state.step !== 'choosingKey') return
  const user = withFirstKey(state.user, keyId)
  moveSignIn({ type: 'keyChosen', user })
  await connectClient(user)
}

/** Back to the fields. A session that only waits for its menus is given up. */
export const cancelSignIn = (): void => {
  if (signInState().step === 'signedIn') {
    endSession()
    return
  }
  moveSignIn({ type: 'ended' })
  stopLoader()
}

const isUnderWay = () => ['checking', 'connecting'].includes(signInState().step)

/** A user who turns to another page meanwhile is not to be taken away from there. */
export const leaveSignIn = (): void => {
  if (isUnderWay()) cancelSignIn()
}

const completeLogin = async (form: Credentials) => {
  const began = signInState()
  const companyKnown = !!chosenCompany()
  const user = await loginRequest(form)
  if (signInState() !== began) return
  if (isBlank(user)) {
    giveUp()
    return 'refused'
  }
  const next = moveSignIn({ type: 'accepted', user: user!, companyKnown })
  switch (next.step) {
    case 'connecting':
      return connectClient(next.user)
    case 'noRights':
      noteLack('login', 'branch in "userkeys"')
      tellNoRights()
      return stopLoader()
    default:
      return stopLoader()
  }
}

/** Signs in with typed or stored credentials, once at a time. True when the server does not take them. */
export const login = async (form: Credentials): Promise<boolean> => {
  if (isUnderWay()) return false
  const began = moveSignIn({ type: 'submitted' })
  startLoader()
  try {
    await checkSystemConfig()
    if (signInState() !== began) return false
    if (form.database) globValue.unitName = form.database
    return (await completeLogin(form)) === 'refused'
  } catch (error) {
    if (signInState() === began) giveUp(error)
    return false
  }
}

export const handleLoginButton = async (form: Credentials): Promise<void> => {
  if (isEmpty(form.username) || isEmpty(form.password)) {
    CustomAlert.show({ message: 'enterUserNamePassword', messageTitle: 'unsuccess' })
    return
  }
  await login(form)
}

/**
 * Signs the same person in again with another key first. Until the server has agreed to both steps, the session and
 * everything on the screen stay as they are. True when they are gone. Nothing new can be begun meanwhile: it would go
 * with them.
 */
export const switchBranch = async (keyId: unknown): Promise<boolean> => {
  const credentials = typedCredentials()
  if (!credentials) return false
  let left = false
  let isWanted = true
  const block = () =>
    LoaderModal.show(() => {
      isWanted = false
      LoaderModal.hide()
    })
  block()
  try {
    await checkSystemConfig()
    if (!isWanted) return false
    // The check may have had a loading sign of its own.
    block()
    const accepted = await loginRequest(credentials)
    const user = accepted && withFirstKey(accepted, keyId)
    // It may have been taken from them since they signed in: then another one stands first.
    const isTheirs = !!user && String(user.userkeys?.[0]?.id) === String(keyId)
    if (isWanted && user && !isTheirs) tellNoRights()
    const session = isTheirs ? await sendConnect(user) : undefined
    if (!isWanted || isBlank(session)) return false
    endSession('branch')
    left = true
    startLoader()
    await enter(user!, session!)
    return true
  } catch (error) {
    isStillborn(error)
    if (left) endSession()
    return left
  } finally {
    // The end of the old session has closed it; another may be there by now.
    if (isWanted && !left) LoaderModal.hide()
    stopLoader()
  }
}

/** The process for a new password runs before anybody is signed in. */
export const forgetPassword = (): void => {
  leaveSignIn()
  globValue.beforeLogin = true
  const process = { actionmetadataid: '16842316051849', metadataid: '1651555102355157' }
  navigator.open({ ...process, actionmetatypeid: ACTION_TYPE_ID.PROCESS }, {}, 'login')
}
