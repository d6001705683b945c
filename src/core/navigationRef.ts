import { createNavigationContainerRef, StackActions } from '@react-navigation/native'

/** The one reference to the navigation container. Before the container is mounted, everything here does nothing. */
export const navigationRef = createNavigationContainerRef<Record<string, any>>()

export const replaceRoute = (name: string, params?: object) => {
  if (!navigationRef.isReady()) return
  // There is one sign-in screen: where it lies below already, the way leads back to it.
  navigationRef.dispatch(name === 'Login' ? StackActions.popTo(name, params) : StackActions.replace(name, params))
}
export const pushRoute = (name: string, params?: object) => {
  if (navigationRef.isReady()) navigationRef.dispatch(StackActions.push(name, params))
}
export const popRoute = () => {
  if (navigationRef.isReady() && navigationRef.canGoBack()) navigationRef.goBack()
}
export const currentRouteName = () => (navigationRef.isReady() ? navigationRef.getCurrentRoute()?.name : undefined)
