import { globValue } from '../globValue'
import { clearUserInfo, setLoginUserInfo } from '../sessionUser'
import {
  clearCache,
  clearLocalStorage,
  getDeviceItem,
  getLocalStorage,
  limitEntries,
  onClearCache,
  setDeviceItem,
  setLocalStorage,
} from '.'

beforeEach(() => {
  globValue.useLocalStorage = '1'
  clearUserInfo()
})

test.each([
  [{ a: [1, 'б'] }, { a: [1, 'б'] }],
  ['1', 1],
  [true, true],
  [null, null],
  ['007', '007'],
  ['16641793815766123', '16641793815766123'],
  ['plain words', 'plain words'],
])('%j is kept', (stored, read) => {
  setLocalStorage('value', stored)
  expect(getLocalStorage('value')).toEqual(read)
})

test('each user has entries of his own; a lost session reads those of nobody', () => {
  setLocalStorage('menus', ['public'])
  setLocalStorage('rememberUserName', 'dorj')
  setLoginUserInfo({ id: '7', sessionid: 's' })
  expect([getLocalStorage('menus'), getLocalStorage('rememberUserName')]).toEqual([null, 'dorj'])
  setLocalStorage('Processconfig12', { own: true })
  setLocalStorage('customerConfig', { serverUrl: 'x' })
  clearLocalStorage('Processconfig', 12)
  expect(getLocalStorage('Processconfig', 12)).toEqual({ own: true })
  setLoginUserInfo({})
  expect(getLocalStorage('Processconfig', 12)).toBeNull()
  expect(getLocalStorage('menus')).toEqual(['public'])
  expect(getLocalStorage('customerConfig')).toEqual({ serverUrl: 'x' })
})

test('switched off, the cache keeps only what belongs to the device', () => {
  globValue.useLocalStorage = '0'
  setLocalStorage('own', 1)
  setLocalStorage('oldUserName', 1)
  expect([getLocalStorage('own'), getLocalStorage('oldUserName')]).toEqual([undefined, 1])
  globValue.useLocalStorage = '1'
  expect(getLocalStorage('own')).toBeNull()
})

test('entries of one kind have limited room: the oldest go, whatever their name', () => {
  for (const name of ['own.3', 'other', 'own.2', 'own.1']) setLocalStorage(name, 'x'.repeat(100))
  limitEntries('own.', 220)
  expect(['own.3', 'other', 'own.2', 'own.1'].map((name) => getLocalStorage(name)?.length)).toEqual([
    undefined,
    100,
    100,
    100,
  ])
})

test('a clearing empties what it may, and satisfies the date that asked for it', async () => {
  const cleared = jest.fn()
  onClearCache(() => {
    throw new Error('no geofences here')
  })
  onClearCache(cleared)
  setLocalStorage('shared', 1)
  await setDeviceItem('boundaryAdded', 'true')
  await setDeviceItem('selectedLanguage', 'en')
  expect(await clearCache(false)).toBeUndefined()
  expect(getLocalStorage('shared')).toBe(1)

  setLocalStorage('basket12', [1])
  await setDeviceItem('clearCacheDate', '2001-01-01 00:00:00')
  expect(await clearCache(true, (key) => key.startsWith('basket'))).toBe('done')
  expect(cleared).toHaveBeenCalledTimes(1)
  expect([getLocalStorage('shared'), getLocalStorage('basket', 12)]).toEqual([null, [1]])
  expect(await Promise.all(['boundaryAdded', 'selectedLanguage'].map(getDeviceItem))).toEqual([null, 'en'])
  expect(await getDeviceItem('clearCacheDate')).toMatch(/^20[2-9]\d-\d\d-\d\d \d\d:\d\d:\d\d$/)

  await setDeviceItem('clearCacheDate', '2999-01-01 00:00:00')
  await clearCache(true)
  expect(await getDeviceItem('clearCacheDate')).toBe('2999-01-01 00:00:00')
})
