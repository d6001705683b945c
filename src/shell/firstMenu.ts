import { appConfig } from '@/core/config'
import { globValue } from '@/core/globValue'
import { AppStore, loaderStopAction, setLoggedIn } from '@/core/store'
import type { Dict, MenuItem } from '@/core/types'
import { asList, isBlank } from '@/core/values'
import { resumeForm } from '@/forms'
import { getBigMenu, handleFromNotification } from '@/session'
import { forgetTemplates } from '@/themes'
import { setHistoryArr } from './history'
import { isLocked } from './items'
import { clearMenus, setMenus, showFirstMenus } from './menus'
import { freshScreen, leaveScreen, showRoute } from './navigate'

const menuScreen = (menus: MenuItem[]) => ({ menus, menuKey: appConfig.menuPageKey })

/** The screen at which the user starts: the top menus or, where there is only one of them, its first child. */
export const showFirstScreen = () => {
  const { bigMenus } = globValue
  globValue.notificationOpened = null
  if (Array.isArray(bigMenus)) {
    showRoute('BigMenu', menuScreen(bigMenus))
    return
  }
  showRoute('Home', { item: bigMenus })
}

/** From wherever the user is to the first screen; nothing lies below it. */
export const goHome = () => {
  leaveScreen()
  Object.assign(globValue, freshScreen, { layoutConfig: {}, mainConfig: undefined })
  setHistoryArr([])
  showFirstMenus()
  showFirstScreen()
}

/** Loads the top menu and opens the first screen. In mode 1 it gives the menu screen's parameters instead. */
export const callFirstMenu = async (mode?: 1): Promise<Dict | undefined> => {
  const menus = asList<MenuItem>(await getBigMenu())
  AppStore.dispatch(loaderStopAction())
  if (!menus.length) return undefined
  // The company may be another one than before, with colours of its own.
  forgetTemplates()
  AppStore.dispatch(setLoggedIn(true))
  const [only] = menus
  const children = menus.length === 1 ? asList<MenuItem>(only.child) : []
  // A locked first child must not open by itself: the user gets all of them as tiles.
  globValue.bigMenus = !children.length ? menus : isLocked(children[0]) || mode === 1 ? children : children[0]
  if (children.length) setMenus(only, true)
  else clearMenus()
  const isSingle = !Array.isArray(globValue.bigMenus)
  if (mode === 1) return menuScreen(globValue.bigMenus)
  setHistoryArr([])
  if (isBlank(globValue.notificationLoginAfter)) {
    showFirstScreen()
    resumeForm()
  } else handleFromNotification(isSingle ? 'home' : 'bigMenu')
  return undefined
}
