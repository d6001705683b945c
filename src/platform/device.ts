import * as Application from 'expo-application'
import Constants from 'expo-constants'
import * as Device from 'expo-device'
import * as Network from 'expo-network'
import * as SecureStore from 'expo-secure-store'
import { Platform } from 'react-native'

export interface DeviceFacts {
  model: string
  brand: string
  /** Stays the same as long as the device does. Empty until `prepareDevice` has ended. */
  uniqueId: string
  appVersion: string
  statusBarHeight: number
}

export const device: DeviceFacts = {
  model: Device.modelName ?? '',
  brand: Device.brand ?? '',
  uniqueId: '',
  appVersion: Application.nativeApplicationVersion ?? Constants.expoConfig?.version ?? '',
  statusBarHeight: Constants.statusBarHeight,
}

const idKey = 'deviceId'

// The system's id of an iPhone changes when the app is installed again; the key chain keeps the first one. It has to open also
// while the phone is locked: the system may start the app then. A backup does not make another phone this one.
const always = { keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY }

const iosId = async () => {
  const kept = await SecureStore.getItemAsync(idKey).catch(() => null)
  if (kept) return kept
  const id = (await Application.getIosIdForVendorAsync()) ?? ''
  if (id) await SecureStore.setItemAsync(idKey, id, always).catch(() => {})
  return id
}

/** To be awaited before the first request, which carries the id. */
export const prepareDevice = async () => {
  device.uniqueId ||= Platform.OS === 'android' ? Application.getAndroidId() : await iosId().catch(() => '')
}

export const ipAddress = (): Promise<string> => Network.getIpAddressAsync().catch(() => '')
