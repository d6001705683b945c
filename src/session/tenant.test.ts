import { Platform } from 'react-native'
import { builtInColors, builtInUrl, Colors, url } from '@/core/config'
import { CustomAlert } from '@/core/dialogs'
import { globValue, resetGlobValue } from '@/core/globValue'
import { initLanguage, translate } from '@/core/language'
import { ecomZ } from '@/core/request'
import { clearUserInfo, loginUserInfo, setLoginUserInfo } from '@/core/sessionUser'
import { getDeviceItem, getLocalStorage, removeDeviceItem, setDeviceItem, setLocalStorage } from '@/core/storage'
import type { Dict } from '@/core/types'
import { dropCredentials } from '@/platform/credentials'
import { device } from '@/platform/device'
import { restart } from '@/platform/restart'
import { saveFile } from '@/platform/savedFiles'
import {
  checkSystemConfig,
  chosenCompany,
  findCompany,
  getCustomerAddress,
  isUpdateRequired,
  prepareClient,
  setCustomerConfig,
} from '.'
import { moveSignIn } from './signInState'
import { commandServer, refusal, success } from './testServer'

jest.mock('@/platform/restart', () => ({ restart: jest.fn() }))
jest.mock('@/platform/credentials', () => ({ dropCredentials: jest.fn(async () => {}) }))
jest.mock('@/platform/savedFiles', () => ({ saveFile: jest.fn(), savedFile: (address: string) => address }))

let server: Awaited<ReturnType<typeof commandServer>>
const shown = jest.spyOn(CustomAlert, 'show')
const builtIn = { ...url }

const list = (codes: Dict) => ({
  ...Object.entries(codes).map(([code, configvalue]) => ({ code, configvalue })),
  paging: { page: '1' },
})

beforeAll(async () => {
  server = await commandServer()
  await prepareClient()
})
afterAll(() => server.close())

beforeEach(async () => {
  jest.clearAllMocks()
  resetGlobValue()
  setLocalStorage('customerConfig', {})
  await removeDeviceItem('customerConfig')
  Object.assign(url, builtIn, {
    serverUrl: `${server.origin}/builtIn/runJsonz`,
    cloudServerUrl: `${server.origin}/runJson`,
  })
  Object.assign(builtInUrl, url)
  globValue.customerConfig = {}
  server.sent.length = 0
  const { origin } = server
  const urlpath = `${origin.slice(7)}/company/runJsonz;${origin}/files/;;`
  Object.assign(server.answers, {
    GetCustomerLoginInfo_004: success({ customername: 'Алтан', customerid: '3', urlpath }),
    PL_MDVIEW_004: ({ parameters }: Dict) =>
      parameters.systemmetagroupid === '1479096139478'
        ? success({ 0: { shortcode: 'mn', isactive: '1' } })
        : success(list({ ' MobileColor ': '#123456', mobilelogo: 'storage/logo.png', ldap_login: '' })),
  })
})

/** "ALTAN-01" as the openssl command encrypts it. */
const printed = 'U2FsdGVkX1/H0cbBt0pJmBjQ2g69GbJhPfk9ICxb87g='

test.each([
  ['377CD6', '["#000", "nocolour"]', builtInColors.DEFAULT_COLOR, builtInColors.DEFAULT_GRADIENT_COLORS],
  ['rgba(0,0,0,0.1)', '[]', builtInColors.DEFAULT_COLOR, builtInColors.DEFAULT_GRADIENT_COLORS],
  ['', '["#000"]', builtInColors.DEFAULT_COLOR, ['#000000', '#000000']],
  [' Yellow', '["#000", "red"]', '#ffff00', ['#000000', '#ff0000']],
])('the company colour %s', async (color, gradient, accent, bar) => {
  setLocalStorage('customerConfig', { serverUrl: url.serverUrl, mobilecolor: color, mobilegradientcolors: gradient })
  await setCustomerConfig()
  expect([Colors.DEFAULT_COLOR, Colors.DEFAULT_GRADIENT_COLORS]).toEqual([accent, bar])
})

test('a company is taken up from a printed code, and is there after a restart', async () => {
  jest.mocked(saveFile).mockResolvedValue('file:///logo.png')
  globValue.unitName = 'database of the former company'
  await initLanguage('mn', { welcome: 'Хуучин компанид тавтай морил' })
  server.answers.getlanguage = success(ecomZ({ welcome: 'Алтанд тавтай морил' }))
  expect(await getCustomerAddress(printed)).toBe(true)
  expect([globValue.unitName, jest.mocked(dropCredentials).mock.calls.length]).toEqual([undefined, 1])
  expect(server.sent[0].parameters).toEqual({ ccode: 'ALTAN-01' })
  expect(server.sent.filter((request) => 'unitName' in request)).toEqual([])
  expect(translate('welcome')).toBe('Алтанд тавтай морил')
  expect(saveFile).toHaveBeenCalledWith(
    `${server.origin}/files/storage/logo.png`,
    expect.stringMatching(/^\w+\.png$/),
    10_000,
  )
  const stored = getLocalStorage('customerConfig')
  expect(stored).toMatchObject({
    customername: 'Алтан',
    mobilecolor: '#123456',
    mobilelogo: 'file:///logo.png',
    serverUrl: `${server.origin}/company/runJsonz`,
    javaUrl: '',
    lang: [{ shortcode: 'mn', isactive: '1' }],
  })
  expect(stored).not.toHaveProperty('ldap_login')

  Object.assign(url, builtIn)
  Object.assign(Colors, { DEFAULT_COLOR: '', Logo: null })
  await prepareClient()
  expect(url).toMatchObject({
    serverUrl: stored.serverUrl,
    imageUrl: `${server.origin}/files/`,
    javaUrl: '',
    kpiServerUrl: '',
  })
  expect([Colors.DEFAULT_COLOR, Colors.Logo]).toEqual(['#123456', 'file:///logo.png'])

  // The cache is lost: the device still knows its company.
  setLocalStorage('customerConfig', {})
  await setCustomerConfig()
  expect(globValue.customerConfig?.customername).toBe('Алтан')
})

test('a company of which the directory gives only the addresses stays the chosen one', async () => {
  const { origin } = server
  const urlpath = `${origin.slice(7)}/company/runJsonz;${origin}/files/;;`
  server.answers.GetCustomerLoginInfo_004 = success({ urlpath })
  await getCustomerAddress(printed)
  // Its settings have changed since.
  server.answers.getConfigValue1_004 = success({ getconfigvalue: [] })
  globValue.customerConfig = {}
  await checkSystemConfig()
  Object.assign(url, builtInUrl)
  await prepareClient()
  expect(url.serverUrl).toBe(`${origin}/company/runJsonz`)
})

test.each<[string, string, Dict, string]>([
  ['a text that is no company code', 'https://example.mn/menu', {}, 'errorCompanyCode'],
  ['an unknown code', printed, { GetCustomerLoginInfo_004: success() }, 'errorCompanyCode'],
  ['no addresses', printed, { GetCustomerLoginInfo_004: success({ urlpath: '' }) }, 'errorCompanyConfig'],
  ['no configuration', printed, { PL_MDVIEW_004: success([]) }, 'errorCompanyConfig'],
  ['a configuration that is none', printed, { PL_MDVIEW_004: success('ok') }, 'errorCompanyConfig'],
  ['a company server that refuses', printed, { PL_MDVIEW_004: refusal('Хаалттай') }, 'Хаалттай'],
  ['a company server that is down', printed, { PL_MDVIEW_004: () => undefined }, 'requestError'],
])('%s: the user is told, and the app stays with the company it had', async (_, code, answers, message) => {
  const former = { ...url }
  globValue.unitName = 'trials'
  Object.assign(server.answers, answers)
  expect(await getCustomerAddress(code)).toBe(false)
  expect(shown.mock.calls.map(([alert]) => alert.message)).toEqual([message])
  expect([{ ...url }, globValue.unitName, getLocalStorage('customerConfig')]).toEqual([former, 'trials', {}])
})

test.each<[string, string[], string, boolean]>([
  ['the same in all', ['company/runJsonz', 'files/', 'service/', 'kpi'], '3', true],
  ['pictures elsewhere', ['company/runJsonz', 'stranger/', 'service/', 'kpi'], '3', false],
  ['files elsewhere', ['company/runJsonz', 'files/', 'stranger/', 'kpi'], '3', false],
  ['indicators elsewhere', ['company/runJsonz', 'files/', 'service/', 'stranger'], '3', false],
  ['another customer of the server', ['company/runJsonz', 'files/', 'service/', 'kpi'], '4', false],
])(
  'session and password stay where the next entry of the directory has not only the same server: %s',
  async (_, paths, customerid, stays) => {
    const entry = (id: string, places: string[]) =>
      success({
        customername: 'Алтан',
        customerid: id,
        urlpath: places.map((path) => `${server.origin}/${path}`).join(';'),
      })
    server.answers.GetCustomerLoginInfo_004 = entry('3', ['company/runJsonz', 'files/', 'service/', 'kpi'])
    await getCustomerAddress('A1', false)
    setLoginUserInfo({ sessionid: 'mine' })
    jest.mocked(dropCredentials).mockClear()
    server.answers.GetCustomerLoginInfo_004 = entry(customerid, paths)
    expect(await getCustomerAddress('A1', false)).toBe(true)
    expect([loginUserInfo?.sessionid === 'mine', !jest.mocked(dropCredentials).mock.calls.length]).toEqual([
      stays,
      stays,
    ])
    clearUserInfo()
  },
)

test('until the next company has answered, all else still goes to the one in use', async () => {
  const former = { ...url }
  const { PL_MDVIEW_004: answer } = server.answers
  const meanwhile: object[] = []
  server.answers.PL_MDVIEW_004 = (request) => {
    meanwhile.push({ ...url })
    return (answer as (request: Dict) => Dict)(request)
  }
  jest.mocked(saveFile).mockImplementation(async () => {
    meanwhile.push({ ...url })
    return 'file:///logo.png'
  })
  expect(await getCustomerAddress(printed)).toBe(true)
  // It is tried over https, loads its configuration and its logo; its languages are asked for when it is in use.
  expect(meanwhile.slice(0, -1)).toEqual(meanwhile.slice(0, -1).map(() => former))
  expect(url.serverUrl).toBe(`${server.origin}/company/runJsonz`)
})

test('a company that was found by name, but not to be had, is not the chosen one', async () => {
  server.answers.GET_DEPARTMENT_ID_004 = success({ customercode: 'A1', departmentid: '4' })
  await findCompany('Алтан')
  server.answers.PL_MDVIEW_004 = () => undefined
  expect(await getCustomerAddress('A1', false)).toBe(false)
  expect([globValue.cloudCustomer, getLocalStorage('cloudCustomerInfo')]).toEqual([null, null])
})

test('a company is found also where the directory sends it in a list', async () => {
  const company = { customercode: 'A1', departmentid: '4' }
  server.answers.GET_DEPARTMENT_ID_004 = success([company])
  expect(await findCompany('Алтан')).toEqual({ found: company })
  const { result } = server.answers.GetCustomerLoginInfo_004 as Dict
  server.answers.GetCustomerLoginInfo_004 = success([result])
  expect(await getCustomerAddress('A1', false)).toBe(true)
})

describe('a new version of the app that was built for another address', () => {
  test.each([
    ['finds the server that it was built for', {}, true],
    ['finds it also where the settings name the company', { customername: 'Алтан', isBuiltIn: true }, true],
    ['stays with a company that was chosen', { customername: 'Алтан', customerid: '3' }, false],
    ['stays with one whose directory gives no ids', { customername: 'Алтан' }, false],
  ])('%s', async (_, members, moves) => {
    const stored = { ...url, ...members }
    setLocalStorage('customerConfig', stored)
    url.serverUrl = builtInUrl.serverUrl = 'https://moved/runJsonz'
    await prepareClient()
    expect(url.serverUrl).toBe(moves ? builtInUrl.serverUrl : stored.serverUrl)
    expect(globValue.customerConfig).toEqual(moves ? {} : stored)
  })

  test('knows its company by what the version before has noted', async () => {
    setLocalStorage('customerConfig', { ...url, customername: 'Алтан' })
    await prepareClient()
    builtInUrl.serverUrl = 'https://moved/runJsonz'
    await prepareClient()
    expect(globValue.customerConfig).toEqual({})
  })
})

test('a company is looked up by name, and is the chosen one with that', async () => {
  server.answers.GET_DEPARTMENT_ID_004 = success({ customercode: 'A1', departmentid: '4' })
  expect(await findCompany(' ')).toEqual({ problem: 'enterCompany' })
  expect(await findCompany('Алтан')).toEqual({ found: { customercode: 'A1', departmentid: '4' } })
  expect(chosenCompany()).toEqual({ customercode: 'A1', departmentid: '4' })
  server.answers.GET_DEPARTMENT_ID_004 = success([])
  expect(await findCompany('Мөнгөн')).toEqual({ problem: 'companyNotFound' })
  server.answers.GET_DEPARTMENT_ID_004 = success('ok')
  expect(await findCompany('Мөнгөн')).toEqual({ problem: 'answerUnreadable' })
  server.answers.GET_DEPARTMENT_ID_004 = () => undefined
  expect(await findCompany('Мөнгөн')).toBeUndefined()
})

describe('the system check', () => {
  const versions = ['iosVersion', 'androidVersion']
  const [own, other] = Platform.OS === 'ios' ? versions : versions.toReversed()
  const configured = (codes: Dict) => {
    const getconfigvalue = Object.entries(codes).map(([code, value]) => ({ code, value }))
    server.answers.getConfigValue1_004 = success({ getconfigvalue })
  }
  beforeEach(() => {
    globValue.customerConfig = { casheDate: '2024-05-01 10:00:00' }
  })

  test.each([
    ['2.1.5', '2.2', true],
    ['2.1.5', '2.1.10', true],
    ['3.0', '2.1.10', false],
    ['2.2', '2.2.0', false],
    ['2.1.5', 3, true],
  ])('version %s where %s is required', async (installed, required, outdated) => {
    device.appVersion = installed
    configured({ [own]: required })
    expect(await checkSystemConfig()).toBe('done')
    expect(isUpdateRequired()).toBe(outdated)
    // Nothing is asked of this system any more: nobody stays shut out.
    configured({ [other]: '9.9' })
    await checkSystemConfig()
    expect(isUpdateRequired()).toBe(false)
  })

  test('an outdated cache is cleared once, even by a server whose clock is ahead', async () => {
    configured({ mobilecache: '2999-01-01 00:00:00', [own.toLowerCase()]: '99' })
    await setDeviceItem('clearCacheDate', '2024-05-01 10:00:00')
    setLocalStorage('Dataviewconfig5', { old: true })
    setLocalStorage('basket5', [1])
    jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask'] })
    await checkSystemConfig()
    jest.advanceTimersByTime(150)
    jest.useRealTimers()
    expect(restart).toHaveBeenCalledTimes(1)
    expect([getLocalStorage('Dataviewconfig', 5), getLocalStorage('basket', 5), isUpdateRequired()]).toEqual([
      null,
      [1],
      true,
    ])
    expect([await checkSystemConfig(), await getDeviceItem('clearCacheDate')]).toEqual(['done', '2999-01-01 00:00:00'])

    await removeDeviceItem('clearCacheDate')
    expect([await checkSystemConfig(), await checkSystemConfig()]).toEqual(['done', 'done'])
  })

  test('a phone whose clock was ahead gets what has changed since, once', async () => {
    await setDeviceItem('clearCacheDate', '2999-05-01 10:00:00')
    globValue.customerConfig = { casheDate: '2999-05-01 10:00:00' }
    const loads = []
    for (const day of ['01', '01', '02']) {
      configured({ mobilecache: `2024-06-${day} 00:00:00`, mobileconfigcashe: `2024-06-${day} 00:00:00` })
      setLocalStorage('Dataviewconfig5', { old: true })
      server.sent.length = 0
      moveSignIn({ type: 'submitted' })
      await checkSystemConfig()
      moveSignIn({ type: 'ended' })
      loads.push([!getLocalStorage('Dataviewconfig', 5), server.commands().includes('PL_MDVIEW_004')])
    }
    expect(loads).toEqual([
      [true, true],
      [false, false],
      [false, false],
    ])
  })

  test('who is signing in loses nothing by the clearing, and is still registered at work', async () => {
    configured({ mobilecache: '2999-01-01 00:00:00' })
    await setDeviceItem('clearCacheDate', '2024-05-01 10:00:00')
    await setDeviceItem('notificationConfig', '{"latlong":["47.9,106.9"]}')
    setLocalStorage('Dataviewconfig5', { old: true })
    moveSignIn({ type: 'submitted' })
    await checkSystemConfig()
    moveSignIn({ type: 'ended' })
    await new Promise((resolve) => setTimeout(resolve, 200))
    expect(restart).not.toHaveBeenCalled()
    expect([getLocalStorage('Dataviewconfig', 5), await getDeviceItem('notificationConfig')]).toEqual([
      null,
      '{"latlong":["47.9,106.9"]}',
    ])
  })

  test('a server that always names the present time has the app start anew once, and then lets its users in', async () => {
    let second = 10
    server.answers.getConfigValue1_004 = () => {
      const getconfigvalue = [{ code: 'MobileCache', value: `2999-02-01 00:00:${second++}` }]
      return success({ getconfigvalue })
    }
    await setDeviceItem('clearCacheDate', '2024-05-01 10:00:00')
    await setDeviceItem('restartedForCache', String(Date.now() - 3_600_001))
    for (let times = 0; times < 3; times++) {
      setLocalStorage('Dataviewconfig5', { old: true })
      await checkSystemConfig()
      expect(getLocalStorage('Dataviewconfig', 5)).toBeNull()
    }
    await new Promise((resolve) => setTimeout(resolve, 200))
    expect(restart).toHaveBeenCalledTimes(1)
  })

  test('an outdated configuration is loaded once, and the user keeps what is his', async () => {
    setLocalStorage('customerConfig', { serverUrl: url.serverUrl, customername: 'Алтан' })
    setLocalStorage('rememberUserName', { userName: 'dorj' })
    configured({ mobileconfigcashe: '2999-01-01 00:00:00' })
    await checkSystemConfig()
    await checkSystemConfig()
    expect(server.commands().filter((command) => command === 'PL_MDVIEW_004')).toHaveLength(2)
    expect(globValue.customerConfig).toMatchObject({ customername: 'Алтан', mobilecolor: '#123456' })
    expect(getLocalStorage('rememberUserName')).toEqual({ userName: 'dorj' })
  })

  test('a server that is down ends it', async () => {
    server.answers.getConfigValue1_004 = () => undefined
    expect(await checkSystemConfig()).toBe('done')
  })
})
