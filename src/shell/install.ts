import * as SplashScreen from 'expo-splash-screen'
import { globValue } from '@/core/globValue'
import { installHosts } from '@/core/hosts'
import { loadStartupLanguage } from '@/core/language'
import { currentRouteName } from '@/core/navigationRef'
import { AppStore, setHeaderTitleAction } from '@/core/store'
import { loadFonts } from '@/core/ui'
import { GlobPopupModal, openFormHost, openPopup } from '@/forms'
import { onBackPress } from '@/platform/backButton'
import { onAreaEvent } from '@/platform/geofence'
import { clearBadge, prepareNotices } from '@/platform/localNotices'
import { onNoticePressed } from '@/platform/push'
import {
  addBoundary,
  areasForgotten,
  checkSystemConfig,
  forgetFormerApp,
  getPublicMenu,
  handleAreaEvent,
  installFirstMenu,
  installPushOrders,
  onSessionEnd,
  prepareClient,
  runNotification,
  setCustomerConfig,
  setUseLocalStorage,
  showPushMessage,
} from '@/session'
import { Theme2 } from '@/themes'
import { backAction, closeRoute } from './back'
import { closeDrawer, isDrawerOpen } from './drawer'
import { callFirstMenu } from './firstMenu'
import { historyArr, setHistoryArr } from './history'
import { clearMenus } from './menus'
import { navigateScreen } from './navigate'
import { openMenu } from './openMenu'
import './screenKinds'

/** The button of the phone or the browser. Screens and windows that handle it themselves are asked first. */
const onBack = (byKey?: boolean) => {
  if (isDrawerOpen()) {
    closeDrawer()
    return true
  }
  const route = currentRouteName()
  if (route !== 'Home' && route !== 'BigMenu') return closeRoute()
  // Escape pressed once too often is not meant to sign out.
  const isLowest = !historyArr.length && !globValue.notificationOpened && !globValue.beforeLogin
  return byKey && isLowest ? false : backAction({ byUser: true })
}

let preparing: Promise<void> | undefined
const prepared = () => {
  preparing ??= prepareClient()
  return preparing
}

/** Tells the rooms below the shell how screens are opened and left. */
export const installShell = () => {
  installHosts({
    formHost: openFormHost,
    navigator: {
      open: navigateScreen,
      openMenu,
      back: backAction,
      screenBelow: (steps = 1) => historyArr.at(-steps),
    },
  })
  installFirstMenu(callFirstMenu)
  onSessionEnd(() => {
    closeDrawer()
    setHistoryArr([])
    clearMenus()
    AppStore.dispatch(setHeaderTitleAction(''))
  })
  onBackPress(onBack)
  // The system may have started the app for this alone, without a screen.
  onAreaEvent(async (event, area, isFresh) => {
    await prepared()
    await handleAreaEvent(event, area, isFresh ? 'now' : 'before')
  }, areasForgotten)
  prepareNotices().catch(() => {})
  installPushOrders({ openForm: openPopup, closeForm: GlobPopupModal.hide, notice: showPushMessage })
  // Scripts and forms find the way back here.
  globValue.backAction = backAction
  globValue.themeStyle = Theme2
}

/** How long the company's texts can keep the user at the splash. */
const patience = 6000

/**
 * Everything that must stand before the first screen. Whether this version may still be used is for the server to say; the
 * call ends by itself when it does not.
 */
export const startUp = async () => {
  await Promise.all([loadFonts(), prepared()]).catch(() => {})
  SplashScreen.hideAsync().catch(() => {})
  clearBadge().catch(() => {})
  forgetFormerApp().catch(() => {})
  void setUseLocalStorage()
  const language = loadStartupLanguage().catch(() => {})
  void language.then(getPublicMenu)
  const texts = Promise.race([language, new Promise((resolve) => setTimeout(resolve, patience))])
  await Promise.all([texts, setCustomerConfig().then(checkSystemConfig)])
  addBoundary().catch(() => {})
  onNoticePressed(runNotification)
}
