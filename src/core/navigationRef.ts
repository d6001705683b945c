import { createNavigationContainerRef, StackActions } from '@react-navigation/native'
import { useEffect, useState } from 'react'
import { focusedPlace, returnFocus } from '@/platform/focus'

/** The one reference to the navigation container. Before the container is mounted, everything here does nothing. */
export const navigationRef = createNavigationContainerRef<Record<string, any>>()

export const replaceRoute = (name: string, params?: object) => {
  if (!navigationRef.isReady()) return
  // There is one sign-in screen: where it lies below already, the way leads back to it.
  navigationRef.dispatch(name === 'Login' ? StackActions.popTo(name, params) : StackActions.replace(name, params))
}
export const pushRoute = (name: string, params?: object) => {
  if (!navigationRef.isReady()) return
  navigationRef.dispatch(StackActions.push(name, { ...params, focused: focusedPlace() }))
}
export const popRoute = () => {
  if (!navigationRef.isReady() || !navigationRef.canGoBack()) return
  const { focused } = (navigationRef.getCurrentRoute()?.params ?? {}) as { focused?: string }
  navigationRef.goBack()
  returnFocus(focused)
}
const depth = () => (navigationRef.isReady() ? (navigationRef.getRootState()?.routes[0].state?.routes.length ?? 1) : 0)

/** Whether pages have been laid over the one that was open when `since` became true. */
export const useRoutesAbove = (since: boolean) => {
  const [above, setAbove] = useState(false)
  useEffect(() => {
    setAbove(false)
    if (!since) return
    const before = depth()
    return navigationRef.addListener('state', () => setAbove(depth() > before))
  }, [since])
  return above
}

export const currentRouteName = () => (navigationRef.isReady() ? navigationRef.getCurrentRoute()?.name : undefined)
