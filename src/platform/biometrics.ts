import {
  AuthenticationType,
  authenticateAsync,
  hasHardwareAsync,
  isEnrolledAsync,
  supportedAuthenticationTypesAsync,
} from 'expo-local-authentication'
import { canUseBiometricAuthentication } from 'expo-secure-store'
import { Platform } from 'react-native'

/** By what the device knows its owner; nothing when it does not, or nobody has set it up. */
export const biometricKind = async (): Promise<'face' | 'finger' | undefined> => {
  if (!(await hasHardwareAsync()) || !(await isEnrolledAsync())) return undefined
  // Many Androids know faces too loosely for their safe to open by them.
  if (Platform.OS === 'android' && !canUseBiometricAuthentication()) return undefined
  const kinds = await supportedAuthenticationTypesAsync()
  return kinds.includes(AuthenticationType.FINGERPRINT) ? 'finger' : 'face'
}

/** Whether the owner has shown finger or face. */
export const isOwner = async (promptMessage: string): Promise<boolean> =>
  (await authenticateAsync({ promptMessage, disableDeviceFallback: true })).success
