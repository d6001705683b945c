import { globValue } from '@/core/globValue'
import { AppStore, bottomTabShowAction, childMenuAction, setMenuChanged } from '@/core/store'
import type { MenuItem } from '@/core/types'
import { asList } from '@/core/values'

/** The menus of the bottom bar. */
export let BOTTOM_MENUS: MenuItem[] = []

/** What the side menu and the bottom bar show. */
export interface MenuSplit {
  side: MenuItem[]
  bottom: MenuItem[]
  /** Entries shown as the active ones. */
  sideActive: unknown
  bottomActive: unknown
  changed: boolean
}

const none: MenuItem[] = []
export const sideMenus = (): MenuItem[] => AppStore.getState().menuReducer.childMenus ?? none

export const menuSplit = (): MenuSplit => ({
  side: sideMenus(),
  bottom: BOTTOM_MENUS,
  sideActive: globValue.sideMenuActiveIndex,
  bottomActive: globValue.bottomTabActiveIndex,
  changed: !!AppStore.getState().menuReducer.menuChanged,
})

/** The sign-in screen hides the bar; whatever lies below it brings it back. */
export const showBottomBar = () => {
  AppStore.dispatch(bottomTabShowAction(BOTTOM_MENUS.length > 0))
}

export const showMenus = ({ side, bottom, sideActive, bottomActive, changed }: MenuSplit) => {
  BOTTOM_MENUS = bottom
  globValue.sideMenuActiveIndex = sideActive
  globValue.bottomTabActiveIndex = bottomActive
  AppStore.dispatch(childMenuAction(side))
  showBottomBar()
  AppStore.dispatch(setMenuChanged(changed))
}

export const clearMenus = () =>
  showMenus({ side: none, bottom: none, sideActive: '', bottomActive: '', changed: false })

/**
 * Shows a menu's vertical children in the side menu and its horizontal ones in the bottom bar, and gives a copy of
 * the first child. `first` marks the level that the way home leads to.
 */
export const setMenus = (menu: Pick<MenuItem, 'child'>, first?: boolean): MenuItem | undefined => {
  const children = asList<MenuItem>(menu.child)
  if (!children[0]) return undefined
  const placed = (position: string) => children.filter((child) => child?.position === position)
  const [side, bottom] = [placed('vertical'), placed('horizontal')]
  if (first) globValue.sideBottomMenus = globValue.firstMenus = [...side, ...bottom]
  const isSide = children[0].position === 'vertical'
  showMenus({ side, bottom, sideActive: isSide ? 0 : '', bottomActive: isSide ? '' : -1, changed: true })
  return { ...children[0] }
}

/** The menus beside the first screen. */
export const showFirstMenus = () => {
  if (!setMenus({ child: globValue.firstMenus })) clearMenus()
}
