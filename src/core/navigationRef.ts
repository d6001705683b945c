import {
  CommonActions,
  createNavigationContainerRef,
  type NavigationAction,
  StackActions,
} from '@react-navigation/native'
import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { focusedPlace, returnFocus } from '@/platform/focus'
import type { Dict } from './types'

/** The one reference to the navigation container. Before the container is mounted, everything here does nothing. */
export const navigationRef = createNavigationContainerRef<Record<string, any>>()

interface Page {
  /** The navigator's own. */
  key?: string
  name: string
  params?: object
}

/**
 * Android takes the app's root away and makes another one, when a keyboard is connected or memory is short. What the app does
 * lives on, and can lead elsewhere meanwhile: these are the pages with which the next root begins.
 */
let left: Page[] | undefined
/** What stood there in boxes that belong to no record, by name. Passwords are among it: it is kept nowhere else. */
const typed = new Map<string, any>()

const pages = (): Page[] =>
  navigationRef.isReady() ? (navigationRef.getRootState()?.routes[0].state?.routes ?? []) : (left ?? [])

export const leaveRoot = () => {
  if (navigationRef.isReady()) left = pages()
}
export const isRootAway = () => !!left
/** The navigator is there, with its pages. */
export const enterRoot = () => {
  left = undefined
  typed.clear()
}
/** As `useState`, for what is typed into no record: the page has it again on the next root. */
export const useTyped = <Value>(name: string, first: Value | (() => Value)) => {
  const state = useState<Value>(typed.has(name) ? typed.get(name) : first)
  const latest = useRef(state[0])
  latest.current = state[0]
  useLayoutEffect(() => () => void (left && typed.set(name, latest.current)), [])
  return state
}
/** What the navigator begins with: nothing of its own, when the app starts. */
export const firstPages = () => left && { routes: [{ name: 'Stack', state: { routes: left, index: left.length - 1 } }] }

const go = (action: NavigationAction, change: (pages: Page[]) => Page[]) => {
  if (navigationRef.isReady()) navigationRef.dispatch(action)
  else left &&= change(left)
}

export const currentRoute = (): { name: string; params?: Dict } | undefined =>
  navigationRef.isReady() ? navigationRef.getCurrentRoute() : left?.at(-1)
export const currentRouteName = () => currentRoute()?.name
export const canGoBack = () => (navigationRef.isReady() ? navigationRef.canGoBack() : pages().length > 1)

export const replaceRoute = (name: string, params?: object) => {
  // There is one sign-in screen: where it lies below already, the way leads back to it.
  const isLogin = name === 'Login'
  go(isLogin ? StackActions.popTo(name, params) : StackActions.replace(name, params), (all) => {
    const below = isLogin ? all.findIndex((page) => page.name === name) : -1
    return [...all.slice(0, below), { name, params }]
  })
}
export const setRouteParams = (params: object) =>
  go(CommonActions.setParams(params), (all) => {
    const open = all.at(-1)!
    return [...all.slice(0, -1), { ...open, params: { ...open.params, ...params } }]
  })
export const pushRoute = (name: string, given?: object) => {
  const params = { ...given, focused: focusedPlace() }
  go(StackActions.push(name, params), (all) => [...all, { name, params }])
}
export const popRoute = () => {
  if (!canGoBack()) return
  const { focused } = currentRoute()?.params ?? {}
  go(CommonActions.goBack(), (all) => all.slice(0, -1))
  returnFocus(focused)
}
/** Closes what was laid over the screen: the row editor, the basket, the scanner. */
export const closeRoutesAbove = () => {
  if (canGoBack()) go(StackActions.popToTop(), (all) => all.slice(0, 1))
}

/**
 * Whether pages have been laid over the one that was open when `since` became true. What outlives the root that draws it
 * brings a `place` to remember how many there were.
 */
export const useRoutesAbove = (since: boolean, place: { depth?: number } = {}) => {
  const [above, setAbove] = useState(() => pages().length > (place.depth ?? pages().length))
  useEffect(() => {
    if (!since) return
    const look = () => {
      const count = pages().length
      if (!count) return
      // Those below can go, too: the scanner has read a code.
      place.depth = Math.min(place.depth ?? count, count)
      setAbove(count > place.depth)
    }
    look()
    return navigationRef.addListener('state', look)
  }, [since])
  return above
}
