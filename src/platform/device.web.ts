import Constants from 'expo-constants'
import type { DeviceFacts } from './device'
import { getItem, setItem } from './keyStore'
import { secretText } from './secretText'

export const device: DeviceFacts = {
  model: Constants.deviceName ?? 'Browser',
  brand: '',
  uniqueId: '',
  appVersion: Constants.expoConfig?.version ?? '',
  statusBarHeight: 0,
}

const idKey = 'deviceId'

export const prepareDevice = async () => {
  device.uniqueId ||= (await getItem(idKey)) ?? secretText()
  await setItem(idKey, device.uniqueId)
}

/** A page cannot know it. */
export const ipAddress = async (): Promise<string> => ''
