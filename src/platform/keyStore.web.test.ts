import { getItem, removeItem, setItem } from './keyStore.web'

test('what a full store does not take is read back all the same, not what it held before', async () => {
  const stored = new Map([['language', 'mn']])
  let isFull = true
  Object.assign(globalThis, {
    localStorage: {
      getItem: (key: string) => stored.get(key) ?? null,
      setItem: (key: string, value: string) => {
        if (isFull) throw new Error('QuotaExceededError')
        stored.set(key, value)
      },
      removeItem: (key: string) => stored.delete(key),
    },
  })
  await setItem('language', 'en')
  expect(await getItem('language')).toBe('en')
  isFull = false
  await setItem('language', 'ru')
  expect([await getItem('language'), stored.get('language')]).toEqual(['ru', 'ru'])
  await removeItem('language')
  expect(await getItem('language')).toBeNull()
})
