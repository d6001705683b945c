import { getFormatDateAndTime } from '@/core/dates'
import { askFirst, CustomAlert, isLocked, LoaderModal } from '@/core/dialogs'
import { globValue, setGlobValue } from '@/core/globValue'
import { canGoBack, currentRouteName, navigationRef, popRoute, pushRoute, setRouteParams } from '@/core/navigationRef'
import { hasNewDetailRows } from '@/core/rowBasket'
import { screenKindFor } from '@/core/screens'
import { screenTicket } from '@/core/screenTicket'
import { isSignedIn } from '@/core/sessionUser'
import {
  AppStore,
  backActionRedux,
  loaderStopAction,
  setAggregateData,
  setHeaderTitleAction,
  updateFloatButton,
} from '@/core/store'
import type { Dict } from '@/core/types'
import { isOn } from '@/core/values'
import { giveUpForms, resumeRows } from '@/forms'
import { leaveApp } from '@/platform/backButton'
import { returnFocus } from '@/platform/focus'
import { endSession } from '@/session'
import { closeDrawer } from './drawer'
import { goHome, showFirstScreen } from './firstMenu'
import { type HistoryEntry, historyArr, setHistoryArr } from './history'
import { unsavedQuestion } from './leaving'
import { reloadData } from './loadScreen'
import { showMenus } from './menus'
import { leaveScreen, showRoute } from './navigate'
import { screenPhase, setScreenPhase } from './screenPhase'

/**
 * `refresh`: after a save, the screen below shows old data. `byUser`: pressed, not asked for by a script or a save.
 * "basketSave": the basket list below stays closed.
 */
export type BackOption = { refresh?: boolean; byUser?: boolean } | 'basketSave' | undefined

/** Asks before the session ends. */
export const exitApp = () => {
  closeDrawer()
  AppStore.dispatch(loaderStopAction())
  const signedIn = isSignedIn()
  CustomAlert.show({
    type: 'dialog',
    message: unsavedQuestion('all') ?? (signedIn ? 'sureExit' : 'sureExitApp'),
    messageTitle: 'confirmation',
    iconName: 'ios-alert-circle-outline',
    exit: true,
    handler: () => {
      CustomAlert.hide()
      if (signedIn) endSession()
      else leaveApp()
    },
  })
}

/** The timer that a script has set for the screen. A list sees to its own refresh. */
const startTimer = ({ mainConfig, intervalExpression, expression }: Dict) => {
  if (!mainConfig?.GroupLink?.refreshtimer) intervalExpression?.(expression, globValue, mainConfig)
}

/** The screen stays as it is, filters and title too; only its data comes anew. */
const refreshScreen = ({ mainConfig = {}, openedAs, workspaceMenus, wsActiveTab }: HistoryEntry) => {
  // What a workspace shows is its open tab.
  const tab = workspaceMenus?.wsConfig && workspaceMenus.menus[wsActiveTab ?? 0]
  // One that is still locked waits for its password.
  if (mainConfig.menuCards || (mainConfig.isFailedTab && isLocked(tab))) return
  const refresh = screenKindFor(mainConfig)?.refresh
  const opened = tab ? { item: tab, json: tab.selectedItem, from: 'tab' } : openedAs.params
  ;(refresh ? refresh(mainConfig) : reloadData(opened)).catch(() => {})
}

/** Makes the screen of a history entry the open one again. */
const restoreScreen = (entry: HistoryEntry, refresh: boolean, option: BackOption) => {
  const { openedAs, unfinished, mainConfig } = entry
  if (openedAs.name !== 'Home') {
    if (refresh) globValue.isReloadLayout = true
    AppStore.dispatch(setHeaderTitleAction(entry.headerTitle ?? ''))
    showRoute(openedAs.name, { ...openedAs.params, back: true })
    resumeRows(entry.forms)
    return
  }
  const { item, json, from, criteriaDefualt } = { ...openedAs.params, ...entry.screenParam }
  const params = { item, json, from, criteriaDefualt, ticket: screenTicket(), back: !unfinished }
  if (!unfinished) {
    AppStore.dispatch(backActionRedux(entry))
    AppStore.dispatch(setAggregateData(entry.aggregateData))
  }
  setScreenPhase(unfinished ? 'loading' : 'shown')
  if (currentRouteName() === 'Home') setRouteParams(params)
  else showRoute('Home', params)
  if (unfinished) return
  resumeRows(entry.forms)
  startTimer(entry)
  // A saved row leads back to its record: that is what lies below the next one.
  if (option === 'basketSave' && mainConfig) mainConfig.isbasketItemsOpen = 0
  if (refresh) refreshScreen(entry)
  else if (mainConfig?.isbasketItemsOpen === 1) pushRoute('BasketItems', { config: mainConfig })
}

const stepBack = (option: BackOption) => {
  const { mainConfig, beforeLogin, refreshwillback, hasChanges, notificationOpened } = globValue
  const entry = historyArr.at(-1)
  const refresh =
    (typeof option === 'object' && !!option.refresh) ||
    isOn(refreshwillback) ||
    !!hasChanges ||
    !!mainConfig?.hasSaved ||
    !!entry?.isOld
  if (beforeLogin) {
    leaveScreen()
    globValue.beforeLogin = null
    setHistoryArr([])
    showRoute('Login')
    return
  }
  if (!entry) {
    // A notice opened this screen: the menu lies below it all the same. Else nothing is left yet, the user may stay.
    if (notificationOpened) goHome()
    // What was still under way when the session ended has nothing left to go back to.
    else if (currentRouteName() !== 'Login') exitApp()
    return
  }
  leaveScreen()
  const isLast = historyArr.length === 1
  const below = historyArr.slice(0, -1)
  // The lists and pages further down show what was changed too.
  if (refresh) for (const each of below) each.isOld = true
  entry.isOld = undefined
  setHistoryArr(below)
  setGlobValue(entry)
  globValue.refreshwillback = '0'
  // The time that it was looked at before has been reported.
  if (entry.viewTimeLogStartTime) globValue.viewTimeLogStartTime = getFormatDateAndTime()
  showMenus(entry.menus)
  AppStore.dispatch(updateFloatButton(entry.processSelectedTab))
  returnFocus(entry.focused)
  // The menus lie lowest, but for who has only one, or began with a notice or a gallery.
  if (!isLast || entry.openedAs.name !== 'BigMenu' || !Array.isArray(globValue.bigMenus)) {
    restoreScreen(entry, refresh, option)
    return
  }
  if (refresh || isOn(mainConfig?.widget?.refreshOnBack)) globValue.isReloadLayout = true
  startTimer({ ...entry, mainConfig: undefined })
  showFirstScreen()
  resumeRows(entry.forms)
}

/** Where nothing lies below, the way out of the app asks, and the user may stay. */
const leadsBack = () => !!(historyArr.length || globValue.beforeLogin || globValue.notificationOpened)

/** What to ask before the open screen is left: nothing, unless rows in its basket or entries in its form would be lost. */
const questionBeforeLeaving = (option: BackOption): string | undefined => {
  const { mainConfig = {} } = globValue
  if (screenPhase() !== 'shown') return undefined
  if (!isOn(mainConfig.isDataView) && option !== 'basketSave' && hasNewDetailRows(mainConfig)) return 'rowsInBasket'
  return typeof option === 'object' && option.byUser && leadsBack() ? unsavedQuestion() : undefined
}

/** The one way back, for buttons, keys and scripts alike. */
export const backAction = (option?: BackOption): true => {
  LoaderModal.hide()
  globValue.timer = 0
  const question = questionBeforeLeaving(option)
  askFirst(question, () => {
    // The page is still drawn while it slides away: nobody is asked about its forms again.
    if (question && leadsBack()) giveUpForms()
    stepBack(option)
  })
  return true
}

/** Leaves a screen that lies over the menus or has taken their place. False at the sign-in screen: nothing is below. */
export const closeRoute = (): boolean => {
  if (!navigationRef.isReady()) return false
  if (canGoBack()) popRoute()
  else if (currentRouteName() === 'Login') return false
  else goHome()
  return true
}
