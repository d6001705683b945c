import { Platform } from 'react-native'
import { postFile } from './upload'

let sent: [string, unknown][]
let request: Request
class Form {
  append = (name: string, value: unknown) => void sent.push([name, value])
}
class Request {
  upload: { onprogress?: (event: object) => void } = {}
  responseText = 'answer'
  onload = () => {}
  onerror = () => {}
  onabort = () => {}
  ontimeout = () => {}
  timeout = 0
  open = jest.fn()
  setRequestHeader = jest.fn()
  send = jest.fn()
  abort = () => this.onabort()
  constructor() {
    request = this
  }
}
Object.assign(globalThis, { FormData: Form, XMLHttpRequest: Request })

const file = { uri: 'file:///a.pdf', type: 'application/pdf', name: 'a.pdf' }
const start = async (signal?: AbortSignal, onProgress?: (share: number) => void) => {
  sent = []
  const end = postFile('http://x/files', file, { sessionId: 's' }, { signal, onProgress }).catch(() => 'failed')
  await new Promise(setImmediate)
  return end
}
const startAnd = async (then: () => void, signal?: AbortSignal, onProgress?: (share: number) => void) => {
  setImmediate(() => setImmediate(then))
  return start(signal, onProgress)
}

test('a file travels with its session, and tells how far it is', async () => {
  const shares: number[] = []
  const answer = await startAnd(
    () => {
      request.upload.onprogress!({ loaded: 1, total: 4 })
      request.onload()
    },
    undefined,
    (share) => shares.push(share),
  )
  expect([answer, shares]).toEqual(['answer', [0.25]])
  expect(sent).toEqual([
    ['a.pdf', file],
    ['sessionId', 's'],
  ])
  expect(request.open).toHaveBeenCalledWith('POST', 'http://x/files')
})

test.each([
  ['when nothing moves any more: an Android phone would wait for ever', 1, 60_000],
  ['much later when all of it has gone: the server may be at work on it', 4, 300_000],
])('its journey ends %s', async (_, loaded, patience) => {
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask'] })
  let end = ''
  void startAnd(() => {}).then((how) => (end = how))
  const wait = async (time: number) => {
    await jest.advanceTimersByTimeAsync(time)
    return end
  }
  for (let turn = 0; turn < 4; turn++) await new Promise(setImmediate)
  expect(await wait(50_000)).toBe('')
  request.upload.onprogress!({ loaded, total: 4 })
  expect(await wait(patience - 10_000)).toBe('')
  expect(await wait(20_000)).toBe('failed')
  jest.useRealTimers()
})

test('its journey ends when the connection breaks, or the phone or the user gives up', async () => {
  expect(await startAnd(() => request.onerror())).toBe('failed')
  expect(await startAnd(() => request.ontimeout())).toBe('failed')
  // An iPhone counts from the last movement, others from the start.
  expect(request.timeout).toBe(Platform.OS === 'ios' ? 300_000 : 0)
  const stop = new AbortController()
  expect(await startAnd(() => stop.abort(), stop.signal)).toBe('failed')
  expect(await start(stop.signal)).toBe('failed')
  expect(request.send).not.toHaveBeenCalled()
})
