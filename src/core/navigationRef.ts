import { createNavigationContainerRef, StackActions } from '@react-navigation/native'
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
export const currentRouteName = () => (navigationRef.isReady() ? navigationRef.getCurrentRoute()?.name : undefined)
