import { AppState, Platform } from 'react-native'

/** What the package remembers, and whether the app's screen can be seen on a picture of it. */
const mockScreen = { names: new Set<string>(), isSecret: false, isThere: true }
jest.mock('expo-screen-capture', () => ({
  preventScreenCaptureAsync: async (name: string) => {
    if (mockScreen.names.has(name)) return
    if (!mockScreen.isThere) throw new Error('There is no activity')
    mockScreen.names.add(name)
    mockScreen.isSecret = true
  },
  allowScreenCaptureAsync: async (name: string) => {
    mockScreen.names.delete(name)
    if (!mockScreen.names.size) mockScreen.isSecret = false
  },
}))

test('nobody can take pictures of the app also when Android has made its screen anew', async () => {
  const listeners: ((state: string) => void)[] = []
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    listeners.push(listener as never)
    return { remove() {} }
  })
  const { blockScreenshots } = require('./screenshots') as typeof import('./screenshots')
  const comeBack = async () => {
    for (const tell of listeners) tell('active')
    await new Promise((done) => setImmediate(done))
  }
  const isAndroid = Platform.OS === 'android'
  mockScreen.isThere = false
  await blockScreenshots(true).catch(() => {})
  mockScreen.isThere = true
  await comeBack()
  expect(mockScreen.isSecret).toBe(isAndroid)
  await blockScreenshots(true)
  mockScreen.isSecret = false
  await comeBack()
  expect(mockScreen.isSecret).toBe(isAndroid)
  await blockScreenshots(false)
  await comeBack()
  expect(mockScreen.isSecret).toBe(false)
})
