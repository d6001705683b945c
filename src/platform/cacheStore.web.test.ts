import type * as cacheStore from './cacheStore.web'

/** As a browser's database: it gives its entries by the alphabet. */
const mockKept = new Map<string, unknown>([['from an earlier version', 'text']])
jest.mock('./database.web', () => ({
  readAll: async () => [...mockKept].sort(([one], [other]) => (one < other ? -1 : 1)),
  write: async (_: string, changes: Map<string, unknown>) => {
    for (const [key, value] of changes) value === null ? mockKept.delete(key) : mockKept.set(key, value)
  },
}))
const start = async (): Promise<typeof cacheStore> => {
  jest.resetModules()
  const store = require('./cacheStore.web')
  await store.openCache()
  return store
}

test('after a restart the browser still knows which entry is the oldest', async () => {
  const before = await start()
  for (const key of ['b', 'c', 'a', 'd']) before.writeCache(key, `text of ${key}`)
  before.writeCache('b', 'new text')
  before.removeFromCache('d')
  await before.cacheWritten()
  const after = await start()
  expect(after.keysByAge()).toEqual(['from an earlier version', 'c', 'a', 'b'])
  expect(['from an earlier version', 'b', 'd'].map(after.readCache)).toEqual(['text', 'new text', null])
})
