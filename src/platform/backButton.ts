import { BackHandler } from 'react-native'

/**
 * The newest handler is asked first; one that returns true has dealt with the press. `byKey`: it was the Escape key of a
 * browser.
 */
export const onBackPress = (handler: (byKey?: boolean) => boolean): (() => void) => {
  const subscription = BackHandler.addEventListener('hardwareBackPress', () => handler())
  return () => subscription.remove()
}

export const leaveApp = () => BackHandler.exitApp()
