import { BackHandler } from 'react-native'

/**
 * The newest handler is asked first; one that returns true has dealt with the press. `byKey`: it was the Escape key of a
 * browser.
 */
export const onBackPress = (handler: (byKey?: boolean) => boolean): (() => void) => {
  // On a new root, what lies around the pages begins to listen after them, and would close the topmost one unasked. So these wait
  // a moment, and are asked first.
  const listening = Promise.resolve().then(() => BackHandler.addEventListener('hardwareBackPress', () => handler()))
  return () => void listening.then((subscription) => subscription.remove())
}

export const leaveApp = () => BackHandler.exitApp()
