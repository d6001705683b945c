import { appConfig } from '@/core/config'
import { isLocked } from '@/core/dialogs'
import { globValue, setValues } from '@/core/globValue'
import { currentRouteName } from '@/core/navigationRef'
import { failureKind } from '@/core/request'
import { isCurrentTicket, screenTicket } from '@/core/screenTicket'
import { isSignedIn } from '@/core/sessionUser'
import {
  AppStore,
  clearWorskspaceMenus,
  loaderStartAction,
  loaderStopAction,
  setHeaderTitleAction,
  setLoggedIn,
} from '@/core/store'
import type { Dict, MenuItem } from '@/core/types'
import { asList } from '@/core/values'
import { isFormWaiting, resumeForm } from '@/forms'
import { getBigMenu, handleFromNotification, remindOfNotice, takeNotice } from '@/session'
import { forgetTemplates } from '@/themes'
import { setHistoryArr } from './history'
import { clearMenus, setMenus, showFirstMenus } from './menus'
import { freshScreen, leaveScreen, showRoute } from './navigate'

const menuScreen = (menus: MenuItem[]) => ({ menus, menuKey: appConfig.menuPageKey })

/**
 * The screen at which the user starts: the top menus or, where there is only one of them, its first child. Menus that
 * could not be loaded can be asked for again there.
 */
export const showFirstScreen = () => {
  const { bigMenus } = globValue
  globValue.notificationOpened = null
  if (!isSignedIn() && !appConfig.isUnsign) {
    showRoute('Login')
    return
  }
  if (!bigMenus) {
    showRoute('BigMenu', { failed: true })
    return
  }
  if (Array.isArray(bigMenus)) {
    showRoute('BigMenu', menuScreen(bigMenus))
    return
  }
  showRoute('Home', { item: bigMenus })
}

/** From wherever the user is to the first screen; nothing lies below it. */
export const goHome = () => {
  leaveScreen()
  setValues({ ...freshScreen, headerTitleExpressionSet: null, layoutConfig: {}, mainConfig: undefined })
  setHistoryArr([])
  // Who has only one top menu finds its first child there, a screen with a title and perhaps tabs of its own.
  AppStore.dispatch(setHeaderTitleAction(''))
  AppStore.dispatch(clearWorskspaceMenus())
  showFirstMenus()
  showFirstScreen()
  // They have not come yet: the user still waits for them.
  if (isSignedIn() && !globValue.bigMenus) retryFirstMenu()
}

/** Nothing when the server could not be asked or has refused, of which the user has been told. */
const loadMenus = async () => {
  try {
    return asList<MenuItem>(await getBigMenu())
  } catch (error) {
    if (!failureKind(error)) throw error
  } finally {
    AppStore.dispatch(loaderStopAction())
  }
}

/**
 * Loads the top menu and opens the first screen, unless the user has gone elsewhere by then. In mode 1 it gives the menu
 * screen's parameters instead.
 */
export const callFirstMenu = async (mode?: 1, isWanted = () => true): Promise<Dict | undefined> => {
  const wasSignedIn = isSignedIn()
  const menus = await loadMenus()
  // The user has gone back to the sign-in page meanwhile.
  if ((wasSignedIn && !isSignedIn()) || !isWanted()) return undefined
  if (!menus?.length) {
    // Without any menus there is no way past the sign-in screen. After a change of branch the old ones must go.
    const enters = isSignedIn() && (!menus || currentRouteName() !== 'Login')
    if (mode === 1 || !enters) return undefined
    globValue.bigMenus = menus
    AppStore.dispatch(setLoggedIn(true))
    showFirstScreen()
    return undefined
  }
  // The company may be another one than before, with colours of its own.
  forgetTemplates()
  AppStore.dispatch(setLoggedIn(true))
  const [only] = menus
  // What is locked must not open by itself: the user gets it as a tile, and a locked first child among the others.
  const children = menus.length === 1 && !isLocked(only) ? asList<MenuItem>(only.child) : []
  globValue.bigMenus = !children.length ? menus : isLocked(children[0]) || mode === 1 ? children : children[0]
  if (children.length) setMenus(only, true)
  else clearMenus()
  const isSingle = !Array.isArray(globValue.bigMenus)
  if (mode === 1) return menuScreen(globValue.bigMenus)
  setHistoryArr([])
  const notice = takeNotice()
  if (notice && !isFormWaiting()) {
    handleFromNotification(notice, isSingle ? 'home' : 'bigMenu')
    return undefined
  }
  showFirstScreen()
  resumeForm()
  if (notice) remindOfNotice(notice)
  return undefined
}

export const retryFirstMenu = () => {
  const ticket = screenTicket()
  AppStore.dispatch(loaderStartAction())
  void callFirstMenu(undefined, () => isCurrentTicket(ticket))
}
