import { globValue } from '@/core/globValue'
import { serverDataNoAlert } from '@/core/request'
import { clearLocalStorage, getLocalStorage, setLocalStorage } from '@/core/storage'
import {
  emptyForm,
  keepUserName,
  loadDatabaseChoices,
  offersDirectory,
  rememberUsername,
  restoreLoginFlags,
  typeUserName,
} from './loginForm'

jest.mock('@/core/request', () => ({ ...jest.requireActual('@/core/request'), serverDataNoAlert: jest.fn() }))

afterEach(() => clearLocalStorage('rememberUserName'))

test('a remembered name is there the next time, until another one is typed', () => {
  const typed = rememberUsername({ ...emptyForm(), username: 'bold' })
  expect(typed.rememberUserName).toBe(true)
  const next = restoreLoginFlags(emptyForm())
  expect(next).toMatchObject({ username: 'bold', rememberUserName: true })
  expect({ ...next, ...typeUserName('boldb') }).toMatchObject({ username: 'boldb', rememberUserName: false })
  expect(getLocalStorage('rememberUserName')).toBeNull()
})

test('a name that is typed after the box was ticked is remembered too', () => {
  const typed = { ...rememberUsername(emptyForm()), ...typeUserName('bold') }
  expect(typed.rememberUserName).toBe(true)
  keepUserName(typed)
  expect(restoreLoginFlags(emptyForm()).username).toBe('bold')
})

test('who has signed in by the directory does so no longer when the company has none any more', () => {
  setLocalStorage('activedirectory', 1)
  const ticked = (ldap_login: string) => {
    globValue.customerConfig = { ldap_login }
    return restoreLoginFlags(emptyForm()).activedirectory
  }
  expect([ticked('1'), ticked('2')]).toEqual([1, 0])
  clearLocalStorage('activedirectory')
  globValue.customerConfig = undefined
})

test('only a choice made on this screen ticks the fingerprint box', () => {
  setLocalStorage('loginFingerPrint', true)
  expect(restoreLoginFlags(emptyForm()).loginFingerPrint).toBe(false)
  setLocalStorage('loginFingerPrint', { fingerPrint: true })
  expect(restoreLoginFlags(emptyForm()).loginFingerPrint).toBe(true)
})

test.each([
  [{}, false],
  [{ ldap_login: '2' }, false],
  [{ ldap_login: '0' }, true],
  [{ ldap_login: 1, ldap_login_mobile: 1 }, true],
  [{ ldap_login: '1', ldap_login_mobile: '0' }, false],
])('a company with %j offers its directory: %s', (config, offered) => {
  globValue.customerConfig = config
  expect(offersDirectory()).toBe(offered)
})

test('databases are offered where the company works with several, and paging is none of them', async () => {
  const answer = (rows: object) => jest.mocked(serverDataNoAlert).mockResolvedValueOnce({ response: { result: rows } })
  const paging = { aggregatecolumns: {}, paging: {} }
  const two = { 0: { dbname: 'Main' }, 1: { dbname: 'Test' } }
  globValue.customerConfig = { isusemultidatabase: '1' }
  answer({ 0: two[0], ...paging })
  expect(await loadDatabaseChoices()).toEqual([])
  answer({ ...two, ...paging })
  expect(await loadDatabaseChoices()).toEqual([two[0], two[1]])
  globValue.customerConfig = {}
  answer(two)
  expect(await loadDatabaseChoices()).toEqual([])
  jest.mocked(serverDataNoAlert).mockRejectedValueOnce(new Error())
  expect(await loadDatabaseChoices()).toEqual([])
})
