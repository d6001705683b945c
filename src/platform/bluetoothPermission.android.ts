import { PermissionsAndroid, Platform } from 'react-native'

/** Whether the user lets the app look for devices: before Android 12 that was part of knowing the place. */
export const allowBluetooth = async (): Promise<boolean> => {
  const { BLUETOOTH_SCAN, BLUETOOTH_CONNECT, ACCESS_FINE_LOCATION } = PermissionsAndroid.PERMISSIONS
  const wanted = Number(Platform.Version) >= 31 ? [BLUETOOTH_SCAN, BLUETOOTH_CONNECT] : [ACCESS_FINE_LOCATION]
  const answers = await PermissionsAndroid.requestMultiple(wanted)
  return wanted.every((name) => answers[name] === 'granted')
}
