// What becomes of the phone's connections while they rest.
import { Platform } from 'react-native'
import { phone } from './phone'

const isIPhone = Platform.OS === 'ios'
const now = () => performance.now()

/** So long an ordinary server keeps a connection that rests. */
const kept = 5000
/** So long Android uses one again without a look whether it still holds (`RealConnection.isHealthy`). */
const trusted = 10_000

/**
 * An iPhone has dropped all that were open when the app was put aside (Apple QA1941). Android uses one that the server has ended,
 * and sees it only then.
 */
const isBroken = (since: number) =>
  isIPhone ? since < phone.restedAt() : now() - since > kept && now() - since < trusted

type Headers = Record<string, string>
type Deliver = (headers: Headers) => Promise<Response>

/** Since when those rest that were used before. */
const makeConnections = () => {
  let resting: number[] = []
  return async (
    method = 'GET',
    { 'Send-Once': mark, ...headers }: Headers = {},
    deliver: Deliver,
  ): Promise<Response> => {
    // `plugins/SendOnce.java`
    if (mark) resting = []
    // An iPhone repeats what only reads. Android repeats everything that it can (`RetryAndFollowUpInterceptor`).
    const repeats = isIPhone ? method === 'GET' : !mark
    for (let since = resting.pop(); since !== undefined && isBroken(since); since = resting.pop())
      if (!repeats) throw new TypeError('Network request failed')
    try {
      return await deliver(headers).catch((error) => (repeats ? deliver(headers) : Promise.reject(error)))
    } finally {
      resting.push(now())
    }
  }
}

const byFetch = makeConnections()
const byRequest = makeConnections()

/** `fetch` on phones is Expo's; its connections are its own (`ExpoFetchModule`). */
export const fetchOn =
  (send: typeof fetch) =>
  (address: string, init: RequestInit = {}) =>
    byFetch(init.method, init.headers as Headers, (headers) => send(address, { ...init, headers }))

interface Part {
  headers: Headers
  string?: string
}

/** React Native's own (`NetworkingModule`, `RCTHTTPRequestHandler`), as far as the app uses it. */
export const requestOn = (send: typeof fetch) =>
  class {
    upload = {}
    responseText = ''
    onload?: () => void
    onerror?: () => void
    onabort?: () => void
    private method = ''
    private address = ''
    private headers: Headers = {}
    private stop = new AbortController()
    open(method: string, address: string) {
      this.method = method
      this.address = address
    }
    setRequestHeader(name: string, value: string) {
      this.headers[name] = value
    }
    abort() {
      this.stop.abort()
      this.onabort?.()
    }
    async send(form?: { getParts(): Part[] }) {
      const parts = form?.getParts().map(({ headers, string = 'content' }) => {
        const lines = Object.entries(headers).map(([name, value]) => `${name}: ${value}\r\n`)
        return `--part\r\n${lines.join('')}\r\n${string}\r\n`
      })
      const body = parts && `${parts.join('')}--part--\r\n`
      const type: Headers = parts ? { 'Content-Type': 'multipart/form-data; boundary=part' } : {}
      const { method, address, stop } = this
      try {
        const answer = await byRequest(method, { ...type, ...this.headers }, (headers) =>
          send(address, { method, headers, body, signal: stop.signal }),
        )
        this.responseText = await answer.text()
        this.onload?.()
      } catch {
        if (!stop.signal.aborted) this.onerror?.()
      }
    }
  }
