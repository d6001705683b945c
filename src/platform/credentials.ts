import {
  deleteItemAsync,
  getItemAsync,
  type SecureStoreOptions,
  setItemAsync,
  WHEN_PASSCODE_SET_THIS_DEVICE_ONLY,
  WHEN_UNLOCKED_THIS_DEVICE_ONLY,
} from 'expo-secure-store'
import { Platform } from 'react-native'

/** The name and password that finger or face stand for. The device's safe gives them to nobody else. */
export interface KeptCredentials {
  username: string
  password: string
}

const key = 'signIn'
/** Says that there is something to ask for: the safe itself only answers to its owner. */
const sign = 'signInKept'

const bound = (authenticationPrompt: string): SecureStoreOptions => ({
  authenticationPrompt,
  requireAuthentication: true,
  keychainAccessible: WHEN_PASSCODE_SET_THIS_DEVICE_ONLY,
})

/** Android asks for the finger before it keeps something as well; elsewhere that is left to the app. */
export const asksToKeep = Platform.OS === 'android'

export const dropCredentials = async (): Promise<void> => {
  await Promise.all([deleteItemAsync(key), deleteItemAsync(sign)])
}

export const keepCredentials = async (credentials: KeptCredentials, prompt: string): Promise<void> => {
  // Not written over: iOS would ask for the owner of the former ones.
  await dropCredentials()
  await setItemAsync(key, JSON.stringify(credentials), bound(prompt))
  await setItemAsync(sign, '1', { keychainAccessible: WHEN_UNLOCKED_THIS_DEVICE_ONLY })
}

export const areCredentialsKept = async (): Promise<boolean> => !!(await getItemAsync(sign))

/**
 * Asks for finger or face, and fails when the owner does not show them. Nothing when the device has another finger or face
 * by now: what was kept for the former ones is lost.
 */
export const keptCredentials = async (prompt: string): Promise<KeptCredentials | undefined> => {
  const text = await getItemAsync(key, bound(prompt))
  if (text) return JSON.parse(text)
  await dropCredentials()
  return undefined
}
