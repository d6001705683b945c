import { allowScreenCaptureAsync, preventScreenCaptureAsync } from 'expo-screen-capture'
import { Platform } from 'react-native'
import { onAppState } from './appState'

let isBlocked = false
let times = 0

/** The package does the same only once: each time has a name of its own. */
export const blockScreenshots = async (blocked: boolean): Promise<void> => {
  isBlocked = blocked
  const before = times
  if (blocked) await preventScreenCaptureAsync(String(++times))
  await allowScreenCaptureAsync(String(before))
}

// Android notes it at the app's screen, which it can take away and make anew; there is none when it starts the app for itself.
if (Platform.OS === 'android') {
  onAppState((state) => {
    if (state === 'active' && isBlocked) blockScreenshots(true).catch(() => {})
  })
}
