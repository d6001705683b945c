import { cacheWritten, openCache, readCache, writeCache } from './cacheStore.web'

test('where the browser’s database never opens, the app starts all the same and remembers as long as it runs', async () => {
  jest.useFakeTimers()
  Object.assign(globalThis, { indexedDB: { open: () => ({}) } })
  const opened = openCache()
  await jest.advanceTimersByTimeAsync(6000)
  await opened
  writeCache('a', '1')
  // Nothing waits for it a second time.
  await cacheWritten()
  expect(readCache('a')).toBe('1')
})
