import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { gunzipSync, gzipSync } from 'node:zlib'
import * as network from 'expo-network'
import { zlibSync } from 'fflate'
import { Platform } from 'react-native'
import { sendForm } from '@/platform/sendForm'
import { appConfig, settings, url } from '../config'
import { globValue, resetGlobValue } from '../globValue'
import { clearUserInfo, loginUserInfo, setLoginUserInfo } from '../sessionUser'
import { sessionWord } from '../sessionWord'
import type { Dict } from '../types'
import { noteKey, startTyping } from '../ui/typing'
import {
  decomZ,
  ecomZ,
  failureKind,
  fileUploadServer,
  getJsonBody,
  installEffects,
  RequestRef,
  reqiuestJsonFormat,
  serverData,
  serverDataChecked,
  serverDataNoAlert,
  serverDataSupply,
  serverDataWithoutError,
} from '.'
import { unreachable } from './failure'

jest.mock('@/platform/sendForm', () => ({ sendForm: jest.fn() }))

type Reply = (response: ServerResponse, request: IncomingMessage, body: string) => void
let reply: Reply
let received: { path: string; body: string }[] = []
const events: unknown[] = []

const server = createServer((request, response) => {
  const chunks: Buffer[] = []
  request.on('data', (chunk) => chunks.push(chunk))
  request.on('end', () => {
    const body = Buffer.concat(chunks).toString()
    received.push({ path: request.url!, body })
    reply(response, request, body)
  })
})

beforeAll(async () => {
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  const origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  url.serverUrl = `${origin}/erp-services/RestWS/runJsonz`
  url.cloudServerUrl = `${origin}/directory/runJson`
  installEffects({
    reportError: (...shown) => events.push(shown),
    stopLoaders: (screen) => events.push(screen ? 'stop' : 'clear'),
    sessionLost: (text) => events.push(`lost: ${text}`),
  })
})
afterAll(() => server.close())

beforeEach(() => {
  resetGlobValue()
  setLoginUserInfo({ sessionid: 'mine', id: '7' })
  received = []
  events.length = 0
})

const success = { response: { status: 'success', result: { name: 'Өглөөний мэнд' } } }
const answering = (body: string | Buffer, status = 200): Reply => {
  return (response) => response.writeHead(status).end(body)
}
const packed = (value: unknown) => gzipSync(JSON.stringify(value)).toString('base64')
const envelopes = () =>
  received.map(({ body }) =>
    JSON.parse(body.startsWith('{') ? body : gunzipSync(Buffer.from(body, 'base64')).toString()),
  )

test('an answer is read in every form that servers send', async () => {
  const json = JSON.stringify(success)
  const forms = [
    json,
    packed(success),
    `${packed(success)}\n`,
    Buffer.from(zlibSync(Buffer.from(json))).toString('base64'),
    `\uFEFF\t${json.replace('{', '{ \uFEFF ')}\t\n`,
  ]
  for (const form of forms) {
    reply = answering(form, 500)
    expect(await serverData('any')).toEqual(success)
  }
  expect(events).toEqual([])
})

test('a null in the place of a row, a field or a menu is left out of answers; among values it is one', async () => {
  const buttons = [null, { id: '1', menus: [null] }, null, { id: '2' }]
  const result = { buttons, rows: { 0: null, 1: { name: null } }, series: [3, null, 5] }
  reply = answering(JSON.stringify({ response: { status: 'success', result } }))
  expect((await serverData('LIST')).response.result).toEqual({
    buttons: [{ id: '1', menus: [] }, { id: '2' }],
    rows: { 1: { name: null } },
    series: [3, null, 5],
  })
})

test('ids with more digits than a number keeps stay what they are', async () => {
  const rows = [261, 262, 263].map((end) => `{"id":1664179381576${end},"price":12.5}`)
  reply = answering(`{"response":{"status":"success","result":[${rows}]}}`)
  expect((await serverData('list')).response.result).toEqual([
    { id: '1664179381576261', price: 12.5 },
    { id: '1664179381576262', price: 12.5 },
    { id: '1664179381576263', price: 12.5 },
  ])
})

test('the codec keeps every character and refuses what is not its own', () => {
  const value = { text: 'Үү 👍 "quoted"\u0000', long: 'ы'.repeat(20_000) }
  expect(JSON.parse(decomZ(ecomZ(value)))).toEqual(value)
  const notUtf8 = gzipSync(Buffer.from([0xc3, 0x28])).toString('base64')
  for (const text of ['', 'true', '{"a":1}', 'abc', notUtf8, `${ecomZ(1)}*`, 'ыыыы'])
    expect(() => decomZ(text)).toThrow()
})

test.each([
  ['rows', Array.from({ length: 5000 }, (_, id) => ({ id, name: `Бараа ${id}` }))],
  ['a file', { name: 'Ү', physicalPath: `jpg♠${'AB+/'.repeat(50_000)}`, after: '"' }],
])('what is sent is packed in pieces, between which the app goes on: %s', async (_, sent) => {
  reply = answering(JSON.stringify({ response: { status: 'success' } }))
  // Each look at the clock finds it ten milliseconds later.
  const { now } = performance
  let time = 0
  performance.now = () => (time += 10)
  const call = serverData('SAVE', { sent })
  let turns = 0
  const count = setInterval(() => void (turns += received.length ? 0 : 1))
  await call
  clearInterval(count)
  performance.now = now
  expect(turns).toBeGreaterThan(1)
  const { request } = JSON.parse(gunzipSync(Buffer.from(received[0].body, 'base64')).toString())
  expect(request.parameters).toEqual({ sent })
})

test('the address decides how the body is written', () => {
  const plain = (address: string) => reqiuestJsonFormat(address, { a: 1 }) === '{"a":1}'
  expect(['x/runJson', 'x/runJsonz', 'x/runJson/', 'x/restapi'].map(plain)).toEqual([true, false, false, false])
  expect([reqiuestJsonFormat('', {}), reqiuestJsonFormat('x', null)]).toEqual([null, null])
})

test('the envelope carries the right session and the database', () => {
  const sent = (target?: string) => JSON.parse(JSON.stringify(getJsonBody('any', {}, target))).request
  expect(Object.keys(sent())).toEqual('languagecode userinfo command ismobile parameters zip sessionid'.split(' '))
  expect([sent().sessionid, sent('dev').sessionid, sent('cloud').sessionid]).toEqual([
    'mine',
    settings.sessionId,
    settings.sessionId,
  ])
  globValue.beforeLogin = true
  expect(sent().sessionid).toBe(settings.sessionId)
  globValue.beforeLogin = undefined
  clearUserInfo()
  expect(sent().sessionid).toBe('')
  setLoginUserInfo({})
  expect(sent()).not.toHaveProperty('sessionid')
  appConfig.isUnsign = true
  expect(sent().sessionid).toBe(settings.sessionId)
  appConfig.isUnsign = false
  for (const none of [0, '0', '', ' ', null, undefined]) {
    globValue.unitName = none as string
    expect(sent()).not.toHaveProperty('unitName')
  }
  globValue.unitName = 'branch_db'
  expect(Object.entries(sent()).at(-1)).toEqual(['unitName', 'branch_db'])
})

test('each way to send goes to its own server and gives its own result', async () => {
  reply = answering(packed(success))
  expect(await serverDataChecked('a', {}, 'cloud')).toEqual(success.response.result)
  expect(await serverDataWithoutError('a')).toEqual(success.response.result)
  expect(await serverDataSupply('a')).toEqual(success)
  expect(await serverDataNoAlert('a', {}, 'cloud')).toEqual(success)
  expect(received.map(({ path }) => path.split('/').at(-1))).toEqual(['runJsonz', 'runJsonz', 'runJson', 'runJson'])
  expect(envelopes().map(({ request }) => request.sessionid)).toEqual([
    settings.sessionId,
    'mine',
    settings.sessionId,
    settings.sessionId,
  ])

  reply = answering(packed({ response: { status: 'error', text: 'Хаагдсан', code: 'locked' } }))
  expect(await serverDataWithoutError('a')).toBe('')
  expect((await serverData('a')).response.code).toBe('locked')
  expect(events).toEqual([])
  expect(await serverDataChecked('a')).toBeUndefined()
  expect(events).toEqual([['Хаагдсан', 'error', 'alert']])
})

describe('a user whose session is his key', () => {
  const id = '0ab5d2c4-session-of-bat'
  const signIn = (sessionid = id, more = {}) => {
    setLoginUserInfo({ sessionid, id: '7', ...more })
    return sessionWord()
  }
  const echo: Reply = (response, _, body) => {
    const { parameters: result } = JSON.parse(gunzipSync(Buffer.from(body, 'base64')).toString()).request
    response.end(packed({ response: { status: 'success', result } }))
  }
  const withKey = (key: string) => ({ createdby: key, criteria: { by: { 0: { operand: `%${key}%` } } } })
  /** What the server gets of it. */
  const sent = async (parameters: Dict, target?: string) => {
    await serverData('save', parameters, target)
    return envelopes().at(-1)!.request.parameters
  }

  test('only his company gets it, and only where it is his key', async () => {
    const word = signIn()
    const notes = { note: `a ${word}`, quoted: `"${word}`, json: JSON.stringify({ by: word }) }
    const left = { note: 'a ', quoted: '"', json: '{"by":""}' }
    reply = echo
    // A server gives back what it was given; where records are, the id is not.
    expect((await serverData('save', withKey(word))).response.result).toEqual(withKey(word))
    expect(await sent({ ...withKey(word), ...notes })).toEqual({ ...withKey(id), ...left })
    reply = answering(packed(success))
    const stranger = `${new URL(url.serverUrl).origin}/stranger/runJson`
    for (const target of [stranger, 'cloud']) {
      expect(await sent({ ...withKey(word), ...notes }, target)).toEqual({ ...withKey(''), ...left })
      expect(envelopes().at(-1)!.request.sessionid).toBe(settings.sessionId)
    }
  })

  test('each session has a word of its own; what outlives one is sent with the next, also after a restart', async () => {
    reply = answering(packed(success))
    globValue.useLocalStorage = '1'
    const word = signIn()
    setLoginUserInfo({})
    expect(signIn('the next session')).not.toBe(word)
    expect(await sent(withKey(word))).toEqual(withKey('the next session'))
    // By now the company has given the user a key.
    signIn('the third session', { userkeys: [{ id: '70' }] })
    expect(await sent(withKey(word))).toEqual(withKey('70'))
    jest.isolateModules(() => {
      const { setLoginUserInfo } = require('../sessionUser')
      setLoginUserInfo({ sessionid: 'restarted', id: '7' })
      require('../globValue').globValue.useLocalStorage = '1'
      expect(require('../sessionWord').withoutWords(word, 'restarted')).toBe('restarted')
    })
    // For somebody else it is a text like others.
    setLoginUserInfo({ sessionid: id, id: '8' })
    expect(await sent(withKey(word))).toEqual(withKey(word))
  })

  test('nobody gets it by a text in a record or a code', async () => {
    const word = signIn()
    reply = answering(packed({ response: { status: 'success', result: { id: '1', note: word } } }))
    const { result } = (await serverData('read')).response
    const texts = { ...result, code: '{session of the user}', other: '{session 5f0c1b9e-1111-4222-8333-944445555666}' }
    expect(await sent(texts)).toEqual({ ...texts, note: '' })
  })
})

describe('failures', () => {
  const kindOf = (call: Promise<unknown>) => call.then(() => 'completed', failureKind)
  const upload = () => fileUploadServer({ uri: 'file:///a.png', type: 'image/png', name: 'a.png' })
  const page = '<html><body><h1>502 Bad Gateway</h1></body></html>'

  test('a proxy page fails the call, and is shown by whoever reports failures', async () => {
    reply = answering(page, 502)
    expect(await kindOf(serverData('a'))).toBe('errorPage')
    expect(await kindOf(serverDataNoAlert('a'))).toBe('errorPage')
    expect(events).toEqual(['stop', ['requestError', page], 'stop', ['requestError', page]])
    const quiet = serverData('a', {}, '', { quiet: true })
    await expect(quiet).rejects.toMatchObject({ kind: 'errorPage', message: 'requestError' })
    expect(events).toHaveLength(4)
    // The server may go on working when the proxy has given up.
    expect(await kindOf(serverData('pay', {}, '', { once: true }))).toBe('errorPage')
    expect(events.at(-1)).toEqual(['requestError', 'changeAnswerLost'])
  })

  test('an error text with markup is shown once and reaches the caller', async () => {
    reply = answering(packed({ response: { status: 'error', text: '<b>Түгжигдсэн</b>', code: 'locked' } }))
    const { response } = await serverData('a')
    expect(response).toMatchObject({ status: 'error', text: '<b>Түгжигдсэн</b>', code: 'locked' })
    expect(await serverDataChecked('a')).toBeUndefined()
    expect(await serverDataWithoutError('a')).toBe('')
    const shown = ['requestError', '<b>Түгжигдсэн</b>']
    expect(events).toEqual(['stop', shown, 'stop', shown])
  })

  test('an empty answer, a broken one and a silent server each fail with their kind', async () => {
    reply = answering('')
    expect(await kindOf(serverData('a'))).toBe('unreadable')
    reply = (response) => {
      response.writeHead(200, { 'Content-Length': '1000' })
      response.write('{"response"', () => response.destroy())
    }
    expect(await kindOf(serverData('a'))).toBe('cutOff')
    reply = (response) => response.destroy()
    expect(await kindOf(serverData('a'))).toBe('unreachable')
    expect(events).toHaveLength(6)
    expect(await kindOf(serverDataNoAlert('a'))).toBe('unreachable')
    expect(events).toHaveLength(6)
    // Nobody is told to try a payment again that may have been made. Without a network it has not been.
    const pay = async () => {
      await kindOf(serverData('pay', {}, '', { once: true }))
      return events.at(-1)
    }
    expect(await pay()).toEqual(['requestError', 'changeAnswerLost'])
    jest.spyOn(network, 'getNetworkStateAsync').mockResolvedValueOnce({ isConnected: false })
    expect(await pay()).toEqual(['requestError', 'serverUnreachable'])
  })

  test('what only reads is asked again when an iPhone has dropped its connections; a change never is', async () => {
    // Each of those that the phone has kept breaks when it is used again.
    const dropped = (number: number): Reply => {
      let left = number
      return (response) => void (left-- > 0 ? response.destroy() : response.end(packed(success)))
    }
    reply = dropped(4)
    // Android sees to that itself.
    if (Platform.OS === 'ios') expect(await serverData('list_004')).toEqual(success)
    received = []
    reply = dropped(1)
    expect(await kindOf(serverData('save_001', {}, '', { once: true, quiet: true }))).toBe('unreachable')
    expect(received).toHaveLength(1)
  })

  test('who cannot reach a server in the house learns where an iPhone allows it', () => {
    const isClosed = (address: string) => unreachable(address).message === 'localNetworkClosed'
    const inside = [
      'http://192.168.1.5:8080/erp',
      'https://10.0.0.4',
      'http://172.20.3.1/a',
      'http://erp:80',
      'http://erp.local/a',
    ]
    const outside = ['https://erp.example.mn/a', 'http://172.32.0.1', 'http://103.10.0.1', 'http://localhost:8080']
    expect(inside.filter(isClosed)).toEqual(Platform.OS === 'ios' ? inside : [])
    expect(outside.filter(isClosed)).toEqual([])
  })

  test('a file that is being packed when the app is put aside is sent when it is taken up again', async () => {
    jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask'] })
    let now = 0
    jest.spyOn(performance, 'now').mockImplementation(() => (now += 100))
    reply = answering(packed(success))
    let result: unknown
    const call = kindOf(serverData('save', { content: 'x'.repeat(200_000) }, '', { once: true }))
    void call.then((kind) => (result = kind))
    // All that was due meanwhile comes at once.
    jest.advanceTimersByTime(40_000)
    while (!result) {
      await new Promise((done) => setImmediate(done))
      jest.advanceTimersByTime(0)
    }
    jest.useRealTimers()
    expect(result).toBe('completed')
  })

  test('a time-out is reported, a cancel is not', async () => {
    jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask'] })
    let arrived = () => {}
    reply = () => arrived()
    const late = new Promise<void>((resolve) => (arrived = resolve))
    const call = kindOf(serverData('a'))
    await late
    jest.advanceTimersByTime(30_000)
    jest.useRealTimers()
    expect(await call).toBe('timeout')
    expect(events).toEqual(['stop', ['requestError', 'serverSilent']])

    events.length = 0
    const reads = new Promise<void>((resolve) => (arrived = resolve))
    const read = kindOf(serverData('a', {}, '', { screenRead: true }))
    await reads
    RequestRef.cancel()
    expect(await read).toBe('canceled')
    expect(events).toEqual(['clear'])
  })

  test('leaving a screen cancels its reads and leaves a save alone', async () => {
    const waiting: ServerResponse[] = []
    reply = (response) => waiting.push(response)
    const save = serverData('save')
    const reads = [1, 2].map(() => kindOf(serverData('read', {}, '', { screenRead: true })))
    while (waiting.length < 3) await new Promise((resolve) => setTimeout(resolve, 5))
    RequestRef.cancel()
    for (const response of waiting) response.end(packed(success))
    expect(await Promise.all(reads)).toEqual(['canceled', 'canceled'])
    expect(await save).toEqual(success)
  })

  test('a call that is given up alone says nothing and leaves the others alone', async () => {
    const waiting: ServerResponse[] = []
    reply = (response) => waiting.push(response)
    const own = new AbortController()
    const given = kindOf(serverData('read', {}, '', { screenRead: true, signal: own.signal }))
    const other = serverData('read', {}, '', { screenRead: true })
    while (waiting.length < 2) await new Promise((resolve) => setTimeout(resolve, 5))
    own.abort()
    expect([await given, events]).toEqual(['canceled', []])
    expect(await kindOf(serverData('late', {}, '', { signal: own.signal }))).toBe('canceled')
    expect(waiting).toHaveLength(2)
    for (const response of waiting) response.end(packed(success))
    expect(await other).toEqual(success)
  })

  test('only an answer to the current session ends it, and once', async () => {
    const lost = { response: { status: 'error', code: 'session_unregistred', text: 'Дахин нэвтэрнэ үү' } }
    const waiting: ServerResponse[] = []
    reply = (response) => waiting.push(response)
    setLoginUserInfo({ sessionid: 'former' })
    const old = kindOf(serverData('a'))
    setLoginUserInfo({ sessionid: 'mine' })
    while (waiting.length < 1) await new Promise((resolve) => setTimeout(resolve, 5))
    waiting[0].end(packed(lost))
    expect(await old).toBe('sessionLost')
    expect([events, loginUserInfo]).toEqual([[], { sessionid: 'mine' }])

    reply = answering(packed(lost))
    expect((await serverDataNoAlert('a')).response.code).toBe('session_unregistred')
    expect(await Promise.all([kindOf(serverData('a')), kindOf(serverDataChecked('b'))])).toEqual([
      'sessionLost',
      'sessionLost',
    ])
    expect([events, loginUserInfo]).toEqual([['lost: Дахин нэвтэрнэ үү'], {}])
  })

  test('it ends when the word that is being typed is there as a whole', async () => {
    // However long the answer takes, the last key was pressed just now.
    const clock = jest.spyOn(performance, 'now').mockReturnValue(0)
    const stopTyping = startTyping(() => {})
    noteKey()
    reply = answering(packed({ response: { status: 'error', code: 'session_unregistred', text: 'Sign in' } }))
    const call = kindOf(serverData('a'))
    await new Promise((resolve) => setTimeout(resolve, 200))
    const before = [...events]
    clock.mockRestore()
    stopTyping()
    expect([before, await call, events]).toEqual([[], 'sessionLost', ['lost: Sign in']])
  })

  test('also an answer to a file, whatever record it stands in', async () => {
    const lost = { status: 'error', code: 'session_unregistred', text: 'Дахин нэвтэрнэ үү' }
    for (const answer of [lost, { response: lost }]) {
      setLoginUserInfo({ sessionid: 'mine' })
      jest.mocked(sendForm).mockResolvedValueOnce(JSON.stringify(answer))
      expect(await kindOf(upload())).toBe('sessionLost')
      expect(loginUserInfo).toEqual({})
    }
    expect(events).toEqual(Array(2).fill('lost: Дахин нэвтэрнэ үү'))
  })

  test('nobody signed in: nothing is uploaded', async () => {
    clearUserInfo()
    expect(await kindOf(upload())).toBe('sessionLost')
  })
})
