import { canUseBiometricAuthentication } from 'expo-secure-store'
import { Platform } from 'react-native'
import { biometricKind } from './biometrics'

jest.mock('expo-secure-store', () => ({ canUseBiometricAuthentication: jest.fn() }))
jest.mock('expo-local-authentication', () => ({
  AuthenticationType: { FINGERPRINT: 1, FACIAL_RECOGNITION: 2 },
  hasHardwareAsync: async () => true,
  isEnrolledAsync: async () => true,
  supportedAuthenticationTypesAsync: async () => [2],
}))

test.each([true, false])("on Android a face counts only where the phone's safe opens by it: %s", async (opens) => {
  jest.mocked(canUseBiometricAuthentication).mockReturnValue(opens)
  expect(await biometricKind()).toBe(opens || Platform.OS === 'ios' ? 'face' : undefined)
})
