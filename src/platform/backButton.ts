import { BackHandler } from 'react-native'

/** The newest handler is asked first; one that returns true has dealt with the press. */
export const onBackPress = (handler: () => boolean): (() => void) => {
  const subscription = BackHandler.addEventListener('hardwareBackPress', handler)
  return () => subscription.remove()
}

export const exitApp = () => BackHandler.exitApp()
