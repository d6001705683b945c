import { ToastAndroid } from 'react-native'

/** The app's own view would lie under an open dialog, which is a window of its own here. */
export const systemToast = (text: string) => {
  ToastAndroid.show(text, ToastAndroid.LONG)
  return true
}
