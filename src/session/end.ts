import { CustomAlert, closeDialogs, LoaderModal } from '@/core/dialogs'
import { globValue, resetGlobValue } from '@/core/globValue'
import { closeRoutesAbove, replaceRoute } from '@/core/navigationRef'
import { type RequestEffects, RequestRef, serverDataNoAlert } from '@/core/request'
import { newScreenTicket } from '@/core/screenTicket'
import { clearUserInfo, loginUserInfo } from '@/core/sessionUser'
import {
  AppStore,
  clearSideMenuAction,
  clearState,
  layoutLoaderAction,
  loaderStopAction,
  setDrawerSlideDisable,
  setLoggedIn,
} from '@/core/store'
import { stopInterval } from '@/core/values'
import { forgetProfile } from './kept'
import { forgetCredentials } from './login'
import { moveSignIn } from './signInState'

/** Why a session ends here: the user signs out, the server has dropped it, or the user goes on in another branch. */
type SessionEnd = 'signOut' | 'lost' | 'branch'

const steps = new Set<(reason: SessionEnd) => void>()

/** For what others hold of a session: history, push channel, sign-ins elsewhere. Runs before the screens go. */
export const onSessionEnd = (step: (reason: SessionEnd) => void): void => {
  steps.add(step)
}

/** Leaves nothing of the session behind: the next person at this device must not come upon its records. */
export const endSession = (reason: SessionEnd = 'signOut'): void => {
  // Its answer is nobody's business any more.
  if (reason === 'signOut' && loginUserInfo?.sessionid) serverDataNoAlert('logout', {}).catch(() => {})
  RequestRef.cancel()
  newScreenTicket()
  stopInterval()
  for (const step of steps) {
    try {
      step(reason)
    } catch {}
  }
  for (const action of [clearSideMenuAction(), setDrawerSlideDisable(false), clearState(), setLoggedIn(false)]) {
    AppStore.dispatch(action)
  }
  AppStore.dispatch(loaderStopAction())
  const { unitName } = globValue
  resetGlobValue()
  // Signing in again leads back to the same database.
  if (reason !== 'signOut') globValue.unitName = unitName
  closeDialogs()
  closeRoutesAbove()
  if (reason === 'branch') return
  if (reason === 'signOut') {
    clearUserInfo()
    forgetProfile()
  }
  forgetCredentials()
  moveSignIn({ type: 'ended' })
  replaceRoute('Login')
}

/** What the request layer reports, as the user gets to see it. Start-up installs it. */
export const requestEffects: RequestEffects = {
  reportError: (message, messageTitle, type) => {
    CustomAlert.show({ message, messageTitle, type })
  },
  stopLoaders: (screen) => {
    if (screen) AppStore.dispatch(loaderStopAction())
    AppStore.dispatch(layoutLoaderAction(false))
    LoaderModal.hide()
  },
  sessionLost: (message) => {
    endSession('lost')
    globValue.loggedOut = true
    // What was under way may still have something to say.
    CustomAlert.show({ message: message || 'signInAgain', lasting: true })
  },
}
