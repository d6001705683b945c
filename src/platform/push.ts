import { getDevicePushTokenAsync, IosAuthorizationStatus, requestPermissionsAsync } from 'expo-notifications'

/** Asks the user; a provisional permission counts. */
export const askPushPermission = async (): Promise<boolean> => {
  const { granted, ios } = await requestPermissionsAsync()
  return granted || ios?.status === IosAuthorizationStatus.PROVISIONAL
}

/** The address at which the push service reaches this device. */
export const pushToken = async (): Promise<string | undefined> => (await getDevicePushTokenAsync()).data
