import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { appConfig } from '@/core/config'
import { CustomAlert, isLocked, unlocked } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { currentRoute, replaceRoute } from '@/core/navigationRef'
import { latest } from '@/core/order'
import { noteLack } from '@/core/request'
import { withIndicator } from '@/core/screens'
import { isCurrentTicket, screenTicket } from '@/core/screenTicket'
import { AppStore, loaderStartAction, loaderStopAction } from '@/core/store'
import type { MenuItem } from '@/core/types'
import { asList, isBlank, isOn } from '@/core/values'
import { forgetMetadata, getChildMenu } from '@/session'
import { hasChildren, isFolder, isPage, screenId } from './items'
import { leaveAll, leaveForMenu } from './leaving'
import { BOTTOM_MENUS, menuSplit, setMenus, sideMenus } from './menus'
import { navigateScreen } from './navigate'
import { screenPhase } from './screenPhase'

/** Opens the first child, with all of them beside it. A locked one keeps the way to the others free. */
const openFirstChild = (menu: MenuItem) => {
  const before = menuSplit()
  const first = setMenus(menu)!
  if (!isLocked(first)) {
    navigateScreen(first, {}, '', {}, before)
    return
  }
  navigateScreen({ ...menu, actionmetadataid: '', actionmetatypeid: '' }, {}, '', {}, before)
  unlocked(first, () => openTile(first))
}

/** The only top menu has its entries with it, and opens with these wherever it is not locked. */
const isOnlyMenu = (menu: MenuItem) => hasChildren(menu) && asList(globValue.bigMenus).length === 1

/** Of several in a row the last one counts. */
const presses = latest()

const openTile = async (menu: MenuItem) => {
  const isWanted = presses.ask()
  if (isLocked(menu) && String(menu.code) === appConfig.menuPageKey) {
    // It is no folder, but the page to begin with, and brings its own menus.
    navigateScreen({ ...menu, actionmetatypeid: ACTION_TYPE_ID.PAGE }, {}, '', {})
    return
  }
  if (!isFolder(menu) || isOnlyMenu(menu)) {
    if (hasChildren(menu) && !isPage(menu)) openFirstChild(menu)
    else navigateScreen(menu, {}, '', {})
    return
  }
  const ticket = screenTicket()
  AppStore.dispatch(loaderStartAction())
  const ownScreen = withIndicator(menu)
  const opened = await getChildMenu(menu.metadataid!, ownScreen !== menu).catch(() => undefined)
  if (!isWanted() || !isCurrentTicket(ticket)) return
  AppStore.dispatch(loaderStopAction())
  if (opened && hasChildren(opened)) openFirstChild(opened)
  else if (ownScreen !== menu) navigateScreen(menu, {}, '', {})
  else if (opened) {
    noteLack('child_menus', 'entries in "child"')
    // The next press asks the server again.
    forgetMetadata(menu)
    CustomAlert.show({ message: 'noPermission', messageTitle: 'error' })
  }
}

/** A menu that shows what stands in the bottom bar again, as cards. */
const showsNeighbours = ({ child }: MenuItem) => {
  const inBar = asList<MenuItem>(child).filter(({ position }) => position === 'horizontal')
  const ids = BOTTOM_MENUS.map(({ actionmetadataid }) => actionmetadataid)
  return inBar.length > 0 && inBar.every(({ actionmetadataid }) => ids.includes(actionmetadataid))
}

/** Opens the menu itself. Its children, if it has any, become the menus beside it, unless they are there already. */
const openItself = (menu: MenuItem, before = menuSplit()) => {
  if (!showsNeighbours(menu)) setMenus(menu)
  navigateScreen(menu, {}, '', {}, before)
}

const noMeta = () => CustomAlert.show({ message: 'warning', messageTitle: 'noMeta' })

/** Samples of what screens can look like. Nothing of the open screen stays. */
export const openGallery = () =>
  leaveAll(() => {
    globValue.layoutConfig = {}
    replaceRoute('Widgets')
  })

const openCard = (row: MenuItem) => {
  const menu = withIndicator(row)
  if (row.selectType === 'menu_Test' && (menu !== row || (!hasChildren(menu) && menu.actionmetadataid))) {
    openGallery()
    return
  }
  if (menu === row && hasChildren(menu)) openItself(menu)
  else if (menu.actionmetadataid) void openTile(menu)
  else noMeta()
}

/** Its screen is the open one already. */
const isOpen = (menu: MenuItem) => {
  const { layout, pageMetadataid, mainConfig } = globValue
  const { page, item, json, criteriaDefualt } = currentRoute()?.params ?? {}
  // One customer's orders are not what the menu of all orders opens.
  if (![json, criteriaDefualt, item?.selectedItem].every(isBlank)) return false
  // A calendar has the id of its list, which can stand beside it.
  if (!!mainConfig?.isCalendar !== (String(menu.actionmetatypeid) === ACTION_TYPE_ID.CALENDAR)) return false
  // What a page shows comes later than the page itself.
  const open = page ? screenId(page) : isOn(layout) ? pageMetadataid : mainConfig?.metadataid
  return screenPhase() === 'shown' && !!open && String(open) === String(screenId(menu))
}

const openSideEntry = (entry: MenuItem, index: string) => {
  const menu = withIndicator(entry)
  if (isFolder(menu) && !hasChildren(menu)) {
    noMeta()
    return
  }
  leaveForMenu(() => {
    const before = menuSplit()
    globValue.bottomTabActiveIndex = null
    openItself({ ...menu, beforePath: 'menu' }, before)
    // New entries have taken the place of the pressed one when it has children.
    if (sideMenus() === before.side) globValue.sideMenuActiveIndex = index
  })
}

const openBottomEntry = (entry: MenuItem, index: number) => {
  const menu = withIndicator(entry)
  if (!(menu.actionmetadataid && menu.actionmetatypeid) && !hasChildren(menu)) {
    noMeta()
    return
  }
  leaveForMenu(() => {
    const before = menuSplit()
    globValue.sideMenuActiveIndex = null
    openItself({ ...menu, beforePath: 'menu' }, before)
    if (BOTTOM_MENUS === before.bottom) globValue.bottomTabActiveIndex = index
  })
}

/** What a press does depends on where the menu stands. */
const ways = { tile: openTile, card: openCard, side: openSideEntry, bottom: openBottomEntry }

/** The one way to open a menu, wherever it is pressed: a locked one asks for its password. */
export const openMenu = (menu: MenuItem, place: keyof typeof ways = 'card', index?: string | number) => {
  if (place === 'bottom' && isOpen(menu)) return
  unlocked(menu, () => ways[place](menu, index as never))
}

/** A press on a tile of the menu screen. */
export const child_Menus = (menu: MenuItem) => openMenu(menu, 'tile')
