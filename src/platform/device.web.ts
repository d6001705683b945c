import Constants from 'expo-constants'
import type { DeviceFacts } from './device'
import { getItem, setItem } from './keyStore'

export const device: DeviceFacts = {
  model: Constants.deviceName ?? 'Browser',
  brand: '',
  uniqueId: '',
  appVersion: Constants.expoConfig?.version ?? '',
  statusBarHeight: 0,
}

const idKey = 'deviceId'

// Not crypto.randomUUID: a page that came over plain http has none.
const newId = () =>
  Array.from(crypto.getRandomValues(new Uint8Array(16)), (byte) => byte.toString(16).padStart(2, '0')).join('')

export const prepareDevice = async () => {
  device.uniqueId ||= (await getItem(idKey)) ?? newId()
  await setItem(idKey, device.uniqueId)
}

/** A page cannot know it. */
export const ipAddress = async (): Promise<string> => ''
