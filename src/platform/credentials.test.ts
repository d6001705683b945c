import { getItemAsync, setItemAsync } from 'expo-secure-store'
import { areCredentialsKept, keepCredentials, keptCredentials } from './credentials'

const mockSafe = new Map<string, string>()
jest.mock('expo-secure-store', () => ({
  deleteItemAsync: async (key: string) => void mockSafe.delete(key),
  setItemAsync: jest.fn(async (key: string, text: string) => void mockSafe.set(key, text)),
  getItemAsync: jest.fn(async (key: string) => mockSafe.get(key) ?? null),
}))

const owner = { username: 'bold', password: 'secret' }

test('name and password open to their owner only, and whether there are some is known without him', async () => {
  await keepCredentials(owner, 'why')
  const guarded = (call?: unknown[]) =>
    (call?.at(-1) as { requireAuthentication?: boolean })?.requireAuthentication === true
  const withPassword = jest.mocked(setItemAsync).mock.calls.filter(([, text]) => text.includes('secret'))
  expect(withPassword.map(guarded)).toEqual([true])
  jest.mocked(getItemAsync).mockClear()
  expect(await areCredentialsKept()).toBe(true)
  expect(jest.mocked(getItemAsync).mock.calls.map(guarded)).toEqual([false])
  expect(await keptCredentials('why')).toEqual(owner)
  expect(guarded(jest.mocked(getItemAsync).mock.lastCall)).toBe(true)
})

test('with another finger on the device they are lost, and not offered again', async () => {
  await keepCredentials(owner, 'why')
  // The safe itself forgets them.
  jest.mocked(getItemAsync).mockResolvedValueOnce(null)
  expect(await keptCredentials('why')).toBeUndefined()
  expect(await areCredentialsKept()).toBe(false)
})
