import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { CustomAlert, LoaderModal } from '@/core/dialogs'
import { type GlobValue, globFunctions, globValue, screenValues, setValues } from '@/core/globValue'
import { closeRoutesAbove, currentRoute, replaceRoute } from '@/core/navigationRef'
import { setOpening } from '@/core/opening'
import { RequestRef } from '@/core/request'
import { hasNewDetailRows } from '@/core/rowBasket'
import type { ScreenOpening } from '@/core/screens'
import { newScreenTicket } from '@/core/screenTicket'
import {
  AppStore,
  clearWorskspaceMenus,
  loaderStartAction,
  loaderStopAction,
  setCommentInputShow,
  setHeaderTitleAction,
  setMenuChanged,
} from '@/core/store'
import type { Dict, MenuItem } from '@/core/types'
import { endTyping } from '@/core/ui'
import { isBlank, isOn, stopInterval } from '@/core/values'
import { formsNow, isKeepable } from '@/forms'
import { focusedPlace } from '@/platform/focus'
import { documentIn, endViewTime, writeViewTimeLog } from '@/session'
import { type HistoryEntry, historyArr, setHistoryArr } from './history'
import { isPage } from './items'
import { BOTTOM_MENUS, type MenuSplit, menuSplit, sideMenus } from './menus'
import { screenPhase, setScreenPhase } from './screenPhase'

/** The one screen of the stack gives way to another. Which screens lie below it is for the history to know. */
export const showRoute = (name: string, params?: Dict) => {
  closeRoutesAbove()
  replaceRoute(name, params)
}

/** Reports how long the open screen was looked at, if somebody wants to know. */
export const endView = () => {
  const { writeLog, mainConfig } = globValue
  if (isOn(mainConfig?.isDataView)) {
    // Of a document that was opened from the list.
    endViewTime()
    globValue.viewTimeLogStartTime = null
  } else if (isOn(writeLog)) void writeViewTimeLog()
}

/** Ends whatever the open screen has running. What it still asks for is nobody's business any more. */
export const leaveScreen = () => {
  endView()
  newScreenTicket()
  RequestRef.cancel()
  LoaderModal.hide()
  AppStore.dispatch(loaderStopAction())
  stopInterval()
  AppStore.dispatch(setCommentInputShow(false))
  // A video may have hidden it.
  globFunctions.setStatusbarShow?.(true)
  globValue.tabPushed = null
  setOpening(false)
}

/** Each screen below keeps its rows in memory. Nobody goes back through more of them. */
const mostBelow = 50

/**
 * Makes room for one more screen below. Who goes from menu to menu all day never uses the way back: the oldest screen goes on
 * which nothing is half done. The lowest stays, for there the way ends.
 */
const withRoom = (entries: HistoryEntry[]): HistoryEntry[] => {
  if (entries.length < mostBelow) return entries
  const isIdle = ({ forms, mainConfig = {} }: HistoryEntry) =>
    !forms.some((form) => isKeepable(form)) && !hasNewDetailRows(mainConfig)
  const oldest = entries.find((entry, place) => place > 0 && isIdle(entry))
  return entries.filter((entry) => entry !== oldest)
}

/**
 * Puts the open screen on the history, with the menus that were shown when the user pressed. One that has never come
 * to be seen is passed by, as long as there is another to go back to.
 */
const keepScreen = (menus: MenuSplit) => {
  const { name = 'Home', params = {} } = currentRoute() ?? {}
  const unfinished = name === 'Home' && screenPhase() !== 'shown'
  const below = historyArr.at(-1)
  if (unfinished && below) {
    below.beforePath = globValue.beforePath
    return
  }
  const focused = focusedPlace()
  setHistoryArr([
    ...withRoom(historyArr),
    { ...screenValues(), menus, openedAs: { name, params }, unfinished, forms: formsNow(), focused },
  ])
}

/** What a screen starts with, whatever the one before it has left. */
export const freshScreen: GlobValue = {
  timer: 0,
  screenParam: null,
  addRowsModal: null,
  subHeaderRendered: null,
  tabNameMenus: null,
  tabNameRows: null,
  listScrollPosition: 0,
  listScrollPositionHome: 0,
  // Kept by path: fields of other screens have the same ones.
  scrollPosition: undefined,
  activeTabIndex: undefined,
  layout: null,
  wsActiveTab: 0,
  forms: null,
  writeLog: null,
  writeLogRequestSent: null,
  viewTimeLogStartTime: null,
  ecmContent: null,
  openPage: undefined,
  isReloadLayout: undefined,
  hasChanges: undefined,
}

/** The bottom bar's button of the screen that opens; the last one when several lead there. */
const markBottomMenu = ({ actionmetadataid }: MenuItem) => {
  if (!actionmetadataid) return
  const index = BOTTOM_MENUS.findLastIndex((menu) => String(menu.actionmetadataid) === String(actionmetadataid))
  if (index >= 0) globValue.bottomTabActiveIndex = index
}

/** The one way to open a screen of metadata. The screen that is left goes onto the history. */
export const navigateScreen = (
  item?: MenuItem | null | '',
  json?: Dict,
  from?: string,
  criteriaDefault?: ScreenOpening['criteriaDefault'],
  menusBefore = menuSplit(),
) => {
  if (!item) {
    AppStore.dispatch(loaderStopAction())
    CustomAlert.show({ messageTitle: 'leadsNowhere', message: 'warning' })
    return
  }
  const { mainConfig } = globValue
  // A text box that goes with its screen is not told that it loses the focus.
  endTyping()
  closeRoutesAbove()
  leaveScreen()
  setOpening(true)
  setValues({
    navigated: (globValue.navigated ?? 0) + 1,
    beforePath: item.beforePath,
    headerTitleExpressionSet: null,
    listScrollPosition: 0,
  })
  if (isBlank(globValue.mainmetadataid) && !isBlank(mainConfig?.mainmetadataid)) {
    globValue.mainmetadataid = mainConfig!.mainmetadataid
  }
  const { actionmetatypeid, actionmetadataid } = globValue
  const checkList = ACTION_TYPE_ID.DATASTANDART_CHECKLIST
  if (Number(actionmetatypeid) === checkList && Number(actionmetadataid) === checkList) globValue.config = mainConfig
  keepScreen(menusBefore)

  // A form that opens from a document is about it.
  setValues({ ...freshScreen, ...documentIn(json ?? {}) })
  markBottomMenu(item)
  // With new side menus the header offers the drawer, else the way back.
  AppStore.dispatch(setMenuChanged(sideMenus() !== menusBefore.side))
  AppStore.dispatch(setHeaderTitleAction(''))
  AppStore.dispatch(clearWorskspaceMenus())
  if (isPage(item)) {
    // It is there at once, and loads its sections by itself.
    globValue.layoutId = null
    setOpening(false)
    AppStore.dispatch(loaderStopAction())
    showRoute('BigMenu', { page: item })
    return
  }
  setScreenPhase('loading')
  AppStore.dispatch(loaderStartAction())
  showRoute('Home', { item, json, from, criteriaDefualt: criteriaDefault, ticket: newScreenTicket() })
}
