import { ToastAndroid } from 'react-native'

/** Since Android 12 its notices have two lines, and the end of longer ones is lost. So many letters fit in one. */
const line = 35

/** The app's own view would lie under an open dialog, which is a window of its own here. */
export const systemToast = (lines: string[]) => {
  const needed = lines.reduce((count, text) => count + Math.ceil(text.length / line), 0)
  if (needed > 2) return false
  ToastAndroid.show(lines.join('\n'), ToastAndroid.LONG)
  return true
}
