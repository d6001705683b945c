import { Platform } from 'react-native'
import { url } from '@/core/config'
import { CustomAlert, LoaderModal } from '@/core/dialogs'
import { nameOfFile, noteStoredAs } from '@/core/files'
import { globValue, resetGlobValue } from '@/core/globValue'
import { translate } from '@/core/language'
import { serverData } from '@/core/request'
import { clearUserInfo, isSignedIn, loginUserInfo } from '@/core/sessionUser'
import {
  clearCache,
  getDeviceItem,
  getLocalStorage,
  removeDeviceItem,
  setDeviceItem,
  setLocalStorage,
} from '@/core/storage'
import { AppStore, childMenuAction } from '@/core/store'
import type { Dict } from '@/core/types'
import { cacheKeys } from '@/platform/cacheStore'
import { dropCredentials } from '@/platform/credentials'
import { device } from '@/platform/device'
import {
  cancelSignIn,
  chooseKey,
  endSession,
  handleLoginButton,
  installFirstMenu,
  leaveSignIn,
  onSessionEnd,
  prepareClient,
  switchBranch,
} from '.'
import { typedCredentials } from './login'
import { signInState } from './signInState'
import { commandServer, refusal, success } from './testServer'

jest.mock('@/platform/credentials', () => ({ dropCredentials: jest.fn(async () => {}) }))

let server: Awaited<ReturnType<typeof commandServer>>
const shown = jest.spyOn(CustomAlert, 'show')
const asked = jest.spyOn(CustomAlert, 'showDialog')
const openMenu = jest.fn(async () => undefined)

const oneKey = { sessionid: 's1', id: '7', username: 'dorj', userkeys: [{ id: '71', name: 'Төв' }] }
const twoKeys = { ...oneKey, userkeys: [...oneKey.userkeys, { id: '72', name: 'Салбар' }] }
const typed = { username: ' dorj ', password: ' secret ' }

beforeAll(async () => {
  server = await commandServer()
  url.serverUrl = url.cloudServerUrl = `${server.origin}/runJsonz`
  await prepareClient()
  installFirstMenu(openMenu)
  device.uniqueId = 'device-1'
  device.model = 'Pixel 9'
})
afterAll(() => server.close())

beforeEach(async () => {
  endSession('lost')
  clearUserInfo()
  resetGlobValue()
  await clearCache(true)
  globValue.customerConfig = { serverUrl: url.serverUrl, casheDate: '2999' }
  server.sent.length = 0
  Object.assign(server.answers, {
    getConfigValue1_004: success({ getconfigvalue: [] }),
    login: success(oneKey),
    connectClient: success({ sessionvalues: { departmentid: '5' } }),
    logout: success(),
  })
  jest.clearAllMocks()
})

const isLoading = () => AppStore.getState().loaderReducer.loader

test('a user with one key signs in with exactly these commands', async () => {
  Object.assign(globValue.customerConfig!, { ismaillogin: '1', ldap_login: '3' })
  await handleLoginButton({ ...typed, database: 'erp2' })
  expect(server.commands()).toEqual(['getConfigValue1_004', 'login', 'connectClient'])
  const [, login, connect] = server.sent
  expect(Object.entries(login)).toEqual([
    ['command', 'login'],
    ['ismobile', '1'],
    ['zip', '1'],
    ['userinfo', { useragent: 'Pixel9 device-1', platformName: Platform.OS }],
    ['parameters', { username: 'dorj', password: ' secret ', ismail: 1, isldap: '1' }],
    ['unitName', 'erp2'],
  ])
  expect(Object.entries(connect)).toEqual([
    ['zip', '1'],
    ['command', 'connectClient'],
    ['sessionId', 's1'],
    ['parameters', { userKeyId: '71' }],
    ['unitName', 'erp2'],
  ])
  expect([isSignedIn(), loginUserInfo?.department, openMenu.mock.calls.length]).toEqual([
    true,
    { departmentid: '5' },
    1,
  ])
  expect(JSON.stringify(globValue)).not.toContain('secret')
})

test.each([
  ['a list', twoKeys.userkeys],
  ['a record', { ...twoKeys.userkeys }],
])('a user with several keys, sent as %s, is nobody until one of them is accepted', async (_, userkeys) => {
  server.answers.login = success({ ...twoKeys, userkeys })
  await handleLoginButton(typed)
  expect([signInState().step, isLoading(), loginUserInfo]).toEqual(['choosingKey', false, null])

  server.answers.connectClient = refusal('Салбар хаалттай')
  await chooseKey('72')
  expect(shown.mock.lastCall?.[0].message).toBe('Салбар хаалттай')
  expect([signInState().step, isLoading(), loginUserInfo]).toEqual(['choosingKey', false, null])

  server.answers.connectClient = success({ sessionvalues: {} })
  await chooseKey('72')
  expect(server.sent.at(-1)?.parameters).toEqual({ userKeyId: '72' })
  expect(loginUserInfo?.userkeys?.map(({ id }) => id)).toEqual(['72', '71'])
})

test('what the first user of a phone has kept for their finger stays when they choose a key', async () => {
  server.answers.login = success(twoKeys)
  await handleLoginButton(typed)
  jest.mocked(dropCredentials).mockClear()
  await chooseKey('71')
  expect([isSignedIn(), jest.mocked(dropCredentials).mock.calls]).toEqual([true, []])
})

test('a server that has changed meanwhile lets the user in by the first press', async () => {
  const getconfigvalue = [{ code: 'MobileCache', value: '2999-01-01 00:00:00' }]
  server.answers.getConfigValue1_004 = success({ getconfigvalue })
  await setDeviceItem('clearCacheDate', '2024-05-01 10:00:00')
  await handleLoginButton(typed)
  await removeDeviceItem('clearCacheDate')
  expect([isSignedIn(), signInState().step]).toEqual([true, 'signedIn'])
})

test('a session that ends while the user chooses leads back to the fields', async () => {
  server.answers.login = success(twoKeys)
  server.answers.connectClient = refusal('Дахин нэвтэрнэ үү', 'session_unregistred')
  await handleLoginButton(typed)
  await chooseKey('71')
  expect([shown.mock.lastCall?.[0].message, signInState().step]).toEqual(['Дахин нэвтэрнэ үү', 'signedOut'])
})

test('who goes back while his branch is being opened stays out when the answer comes', async () => {
  server.answers.login = success(twoKeys)
  await handleLoginButton(typed)
  const opening = chooseKey('72')
  cancelSignIn()
  await opening
  expect([signInState().step, loginUserInfo, openMenu.mock.calls.length]).toEqual(['signedOut', null, 0])
})

test('who goes back while his menus are on their way is signed out', async () => {
  openMenu.mockImplementationOnce(async () => void cancelSignIn())
  await handleLoginButton(typed)
  expect([isSignedIn(), loginUserInfo, signInState().step]).toEqual([false, null, 'signedOut'])
})

test.each(['getConfigValue1_004', 'login', 'connectClient'])(
  'who turns to another page while %s is under way is not signed in, nor disturbs the next sign-in',
  async (command) => {
    const answer = server.answers[command]
    server.answers[command] = () => {
      leaveSignIn()
      return answer as Dict
    }
    await handleLoginButton(typed)
    expect([signInState().step, loginUserInfo, openMenu.mock.calls.length]).toEqual(['signedOut', null, 0])
    expect(server.commands().at(-1)).toBe(command)

    let next: Promise<void> | undefined
    server.answers[command] = () => {
      leaveSignIn()
      server.answers[command] = answer
      next = handleLoginButton(typed)
      return undefined
    }
    await handleLoginButton(typed)
    await next
    expect([isSignedIn(), signInState().step]).toEqual([true, 'signedIn'])
  },
)

describe('who is refused is told why and can go on', () => {
  const alertOf = (message: string, messageTitle = 'error') => expect.objectContaining({ message, messageTitle })

  test.each<[string, Dict, unknown]>([
    ['wrong password', refusal(''), alertOf('namePassWrong')],
    ['locked account', refusal('Таны эрх түгжигдсэн'), alertOf('Таны эрх түгжигдсэн')],
    ['unconfirmed device', refusal('', 'registered_device'), alertOf('deviceWaits')],
    ['no rights', success({ sessionid: 's1', id: '7' }), alertOf('noRightToSignIn', 'askForRights')],
  ])('%s', async (_, answer, alert) => {
    server.answers.login = answer
    await handleLoginButton(typed)
    expect(shown.mock.calls).toEqual([[alert]])
    expect([isLoading(), loginUserInfo, openMenu.mock.calls.length]).toEqual([false, null, 0])
    server.answers.login = success(oneKey)
    await handleLoginButton(typed)
    expect(isSignedIn()).toBe(true)
  })

  test('whoever writes the server reads in the console what its answers lack', async () => {
    const noted = jest.spyOn(console, 'warn').mockImplementation()
    const { connectClient } = server.answers
    server.answers.login = success({ sessionid: 's1', id: '7' })
    await handleLoginButton(typed)
    Object.assign(server.answers, { login: success(oneKey), connectClient: success({}) })
    await handleLoginButton(typed)
    expect(noted.mock.calls).toEqual([
      [expect.stringMatching(/"login" has no .*"userkeys"/)],
      [expect.stringMatching(/"connectClient" has no member/)],
    ])
    server.answers.connectClient = connectClient
    noted.mockRestore()
  })

  test('an unregistered device can be registered', async () => {
    server.answers.login = refusal('', 'unregistered_device')
    server.answers.createRequestKYC = success({ responsetext: 'Илгээлээ' })
    await handleLoginButton(typed)
    const [, message, heading, register] = asked.mock.lastCall as [string, string, string, () => Promise<void>]
    expect([heading.length > message.length, message]).toEqual([true, translate('registerDevice')])
    await register()
    expect(server.sent.at(-1)?.parameters).toEqual({ username: 'dorj', password: ' secret ', imei: 'device-1' })
    expect(shown.mock.lastCall?.[0]).toEqual({ message: 'success', messageTitle: 'Илгээлээ' })
    server.answers.createRequestKYC = () => undefined
    await register()
    // It may have come there: nothing sends it again by itself.
    expect(shown.mock.lastCall?.[0]).toMatchObject({ message: 'requestError', messageTitle: 'changeAnswerLost' })
  })

  test('a server that is down, and a first menu that does not come', async () => {
    server.answers.login = () => undefined
    await handleLoginButton(typed)
    expect([shown.mock.lastCall?.[0].message, signInState().step, isLoading()]).toEqual([
      'requestError',
      'signedOut',
      false,
    ])
    server.answers.login = success(oneKey)
    openMenu.mockRejectedValueOnce(new Error('lost'))
    await handleLoginButton(typed)
    expect([isSignedIn(), signInState().step, isLoading()]).toEqual([false, 'signedOut', false])
  })

  test('empty fields', async () => {
    await handleLoginButton({ username: '', password: 'x' })
    expect(server.sent).toEqual([])
    expect(shown.mock.calls).toEqual([[{ message: 'enterUserNamePassword', messageTitle: 'unsuccess' }]])
  })
})

test('a company found by name vouches for its users', async () => {
  setLocalStorage('cloudCustomerInfo', { departmentid: '44' })
  server.answers.check_user_acces = success({ cnt: '0' })
  server.answers.login = success({ sessionid: 's1', id: '7' })
  await handleLoginButton(typed)
  expect(server.commands()).toEqual(['getConfigValue1_004', 'check_user_acces'])
  expect(server.sent[1].parameters).toEqual({ departmentId: '44', username: 'dorj', password: ' secret ' })
  setLocalStorage('cloudCustomerInfo', { departmentid: '44' })
  server.answers.check_user_acces = success([{ cnt: 1 }])
  await handleLoginButton(typed)
  expect([isSignedIn(), server.sent.at(-1)?.parameters]).toEqual([true, { userKeyId: 1 }])
})

test('who has only looked another company up is refused once, and then let in by their own', async () => {
  setLocalStorage('cloudCustomerInfo', { departmentid: '44' })
  // A connection that breaks is no refusal.
  server.answers.check_user_acces = () => undefined
  await handleLoginButton(typed)
  server.answers.check_user_acces = success({ cnt: '0' })
  await handleLoginButton(typed)
  expect([isSignedIn(), shown.mock.lastCall]).toEqual([false, [{ message: 'notOfCompany' }]])
  await handleLoginButton(typed)
  expect([isSignedIn(), server.commands().slice(-3)]).toEqual([true, ['getConfigValue1_004', 'login', 'connectClient']])
})

test('who may work without keys has none, whether the list is empty or missing', async () => {
  server.answers.login = success({ sessionid: 's1', id: '7', userkeyid: '1', userkeys: [] })
  await handleLoginButton(typed)
  expect([isSignedIn(), server.sent.at(-1)?.parameters]).toEqual([true, { userKeyId: 1 }])
})

test('who has one key signs in also where the server sends it alone', async () => {
  server.answers.login = success({ sessionid: 's1', id: '7', userkeys: { id: '71' } })
  await handleLoginButton(typed)
  expect([isSignedIn(), server.sent.at(-1)?.parameters]).toEqual([true, { userKeyId: '71' }])
})

test('a basket of an earlier version is ordered with the key of the user who has none, a later one as it is', async () => {
  server.answers.login = success({ sessionid: 's1', id: '7', userkeyid: '1', userkeys: [] })
  server.answers.order = success()
  const rows = [{ id: '3', createdby: '{session of the user}' }]
  const order = async () => {
    await handleLoginButton(typed)
    await serverData('order', { rows: getLocalStorage('basket') })
    return server.sent.at(-1)?.parameters
  }
  setLocalStorage('basket7', rows)
  expect(await order()).toEqual({ rows: [{ id: '3', createdby: 's1' }] })
  setLocalStorage('basket', rows)
  endSession('lost')
  expect(await order()).toEqual({ rows })
})

test("another user's cache and baskets go, and the names of his files", async () => {
  const kept = () => [getLocalStorage('Processconfig', 12), getLocalStorage('basket', 12), nameOfFile('1.pdf')]
  await handleLoginButton(typed)
  setLocalStorage('Processconfig12', { former: true })
  setLocalStorage('basket12', [1])
  noteStoredAs('1.pdf', 'salary.pdf')
  await setDeviceItem('notificationConfig', '{"command":"CAME"}')
  endSession('lost')
  await handleLoginButton(typed)
  expect(kept()).toEqual([{ former: true }, [1], 'salary.pdf'])
  endSession('lost')
  server.answers.login = success({ ...oneKey, id: '8' })
  await handleLoginButton(typed)
  // Nobody is to be marked for somebody else's work.
  expect(await getDeviceItem('notificationConfig')).toBeNull()
  endSession()
  server.answers.login = success(oneKey)
  await handleLoginButton(typed)
  expect(kept()).toEqual([null, null, '1.pdf'])
})

test('who signs in again sees what the company knows of them today', async () => {
  await handleLoginButton(typed)
  setLocalStorage('AccountInfo71', { phone: '99110011' })
  endSession('lost')
  await handleLoginButton(typed)
  expect(getLocalStorage('AccountInfo71')).toBeNull()
})

test('in another database the same user finds neither the forms nor the basket of the first', async () => {
  const kept = () => [getLocalStorage('Processconfig', 12), getLocalStorage('basket', 12)]
  await handleLoginButton({ ...typed, database: 'main' })
  setLocalStorage('Processconfig12', { former: true })
  setLocalStorage('basket12', [1])
  endSession()
  await handleLoginButton({ ...typed, database: 'main' })
  expect(kept()).toEqual([{ former: true }, [1]])
  endSession()
  await handleLoginButton({ ...typed, database: 'trials' })
  expect(kept()).toEqual([null, null])
})

describe('the end of a session', () => {
  const ended = jest.fn()
  onSessionEnd(ended)

  test('nothing of the user is left, and the server hears of it', async () => {
    await handleLoginButton(typed)
    AppStore.dispatch(childMenuAction([{ name: 'Цалин' }]))
    globValue.data = { salary: 1 }
    setLocalStorage('basket', [1])
    setLocalStorage('AccountInfo5', { salary: 1 })
    endSession()
    expect([loginUserInfo, globValue.data, globValue.sideMenu, ended.mock.calls]).toEqual([
      null,
      undefined,
      undefined,
      [['signOut']],
    ])
    // What the user has gathered waits.
    expect(cacheKeys().filter((key) => /^(basket|AccountInfo)/.test(key))).toEqual(['basket7'])
    expect(AppStore.getState().menuReducer.childMenus).toBeUndefined()
    expect(typedCredentials()).toBeUndefined()
    while (server.commands().at(-1) !== 'logout') await new Promise((resolve) => setTimeout(resolve, 5))
    expect(server.sent.at(-1)?.sessionid).toBe('s1')
  })

  test('a session that the server drops ends in the same way', async () => {
    await handleLoginButton(typed)
    globValue.data = { salary: 1 }
    server.answers.any = refusal('Дахин нэвтэрнэ үү', 'session_unregistred')
    await expect(serverData('any')).rejects.toMatchObject({ kind: 'sessionLost' })
    expect([loginUserInfo, globValue.data, ended.mock.calls, signInState().step]).toEqual([
      {},
      undefined,
      [['lost']],
      'signedOut',
    ])
    expect(shown.mock.calls).toEqual([[{ message: 'Дахин нэвтэрнэ үү', lasting: true }]])
  })

  test('who is signed out by a server that gives no reason is told what to do', async () => {
    await handleLoginButton(typed)
    server.answers.any = refusal('', 'session_unregistred')
    await expect(serverData('any')).rejects.toMatchObject({ kind: 'sessionLost' })
    expect(shown).toHaveBeenLastCalledWith({ message: 'signInAgain', lasting: true })
  })

  test('another branch is entered only when the server agrees to it', async () => {
    server.answers.login = success(twoKeys)
    await handleLoginButton({ ...typed, database: 'erp2' })
    await chooseKey('71')
    globValue.data = { order: 1 }
    setLocalStorage('Dataviewconfig5', { buttons: ['delete'] })
    server.answers.connectClient = refusal('Салбар хаалттай')
    expect(await switchBranch('72')).toBe(false)
    expect(getLocalStorage('Dataviewconfig', '5')).toBeTruthy()
    expect([loginUserInfo?.userkeys?.[0].id, globValue.data, isLoading()]).toEqual(['71', { order: 1 }, false])

    // Taken from the user meanwhile: nobody is to find themselves in another one.
    server.answers.login = success(oneKey)
    server.answers.connectClient = success({ sessionvalues: {} })
    expect([await switchBranch('72'), globValue.data]).toEqual([false, { order: 1 }])
    expect(shown.mock.lastCall?.[0].message).toBe('noRightToSignIn')

    // The same ids, as numbers.
    server.answers.login = success({ ...twoKeys, sessionid: 's2', userkeys: [{ id: 71 }, { id: 72 }] })
    // Nothing that would be lost can be begun meanwhile, but a user who has waited enough stays on the page.
    jest.spyOn(LoaderModal, 'show').mockImplementationOnce((leave) => leave!())
    expect([await switchBranch('72'), globValue.data]).toEqual([false, { order: 1 }])
    expect(await switchBranch('72')).toBe(true)
    // What can be done there is another matter.
    expect(getLocalStorage('Dataviewconfig', '5')).toBeNull()
    expect([loginUserInfo?.userkeys?.[0].id, loginUserInfo?.sessionid, globValue.data]).toEqual([72, 's2', undefined])
    expect([
      globValue.unitName,
      ended.mock.lastCall,
      AppStore.getState().mainReducer.firstMenus.userkeys[0].id,
    ]).toEqual(['erp2', ['branch'], 72])
  })
})
