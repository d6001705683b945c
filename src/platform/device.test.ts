import { getIosIdForVendorAsync } from 'expo-application'
import { setItemAsync } from 'expo-secure-store'
import { Platform } from 'react-native'
import { device, prepareDevice } from './device'

const mockChain = new Map<string, string>()
jest.mock('expo-application', () => ({
  getAndroidId: () => 'android',
  getIosIdForVendorAsync: jest.fn(async () => 'first'),
}))
jest.mock('expo-secure-store', () => ({
  AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY: 0,
  getItemAsync: async (key: string) => mockChain.get(key) ?? null,
  setItemAsync: jest.fn(async (key: string, text: string) => void mockChain.set(key, text)),
}))

test('a phone stays the same for the server when the app is installed anew, also while it is locked', async () => {
  await prepareDevice()
  const first = device.uniqueId
  expect(first).toBe(Platform.OS === 'ios' ? 'first' : 'android')
  if (Platform.OS === 'ios')
    expect(setItemAsync).toHaveBeenCalledWith(expect.anything(), 'first', { keychainAccessible: 0 })
  device.uniqueId = ''
  jest.mocked(getIosIdForVendorAsync).mockResolvedValue('second')
  await prepareDevice()
  expect(device.uniqueId).toBe(first)
})
