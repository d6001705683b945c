import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { gunzipSync } from 'node:zlib'
import type { Dict } from '@/core/types'

/** Calls of the app that have begun, and those of them that are still under way. */
let begun = 0
let open = 0

const whileOpen = async <Result>(work: Promise<Result>): Promise<Result> => {
  open++
  begun++
  try {
    return await work
  } finally {
    open--
  }
}

const send = globalThis.fetch
globalThis.fetch = async (...call) => {
  const response = await whileOpen(send(...call))
  const read = response.text.bind(response)
  response.text = () => whileOpen(read())
  return response
}

const turn = () => new Promise((done) => setTimeout(done, 0))

/** For tests: ends when something has come true, however busy the machine is, and fails when it never does. */
export const until = async (holds: () => unknown) => {
  for (let tries = 0; !holds(); tries++) {
    if (tries === 4000) throw new Error(`Never comes true: ${holds}`)
    await new Promise((done) => setTimeout(done, 5))
  }
}

/**
 * For tests: ends when the app waits for no answer any more but those that the test holds back, and what follows an answer
 * has had its turns.
 */
export const settled = async (held = () => 0) => {
  for (let idle = 0, before = begun; idle < 10; idle++, before = begun) {
    await turn()
    if (open > held() || begun !== before) idle = 0
  }
}

const servers: Server[] = []
// Also those of a test that has failed: one that stays open keeps the tests from ending.
afterAll(() => {
  for (const server of servers) server.close()
})

/** For tests: answers commands by name with `response` records, and keeps what was sent. */
export const commandServer = async () => {
  const answers: Dict<Dict | ((request: Dict) => Dict | undefined | Promise<Dict>)> = {}
  const sent: Dict[] = []
  /** The answer to a request's body, as a text; nothing when the connection breaks. */
  const answerTo = async (body: string): Promise<string | undefined> => {
    const { request } = JSON.parse(body.startsWith('{') ? body : gunzipSync(Buffer.from(body, 'base64')).toString())
    sent.push(request)
    const answer = answers[request.command]
    const response = await (typeof answer === 'function' ? answer(request) : answer)
    return response && JSON.stringify({ response })
  }
  const server = createServer((incoming, outgoing) => {
    const chunks: Buffer[] = []
    incoming.on('data', (chunk) => chunks.push(chunk))
    incoming.on('end', async () => {
      const body = Buffer.concat(chunks).toString()
      if (!body) return outgoing.writeHead(404).end()
      const text = await answerTo(body)
      if (text) outgoing.end(text)
      else outgoing.destroy()
    })
  })
  servers.push(server)
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  return {
    answers,
    sent,
    answerTo,
    commands: () => sent.map(({ command }) => command),
    origin: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    close: () => server.close(),
  }
}

export const success = (result?: unknown): Dict => ({ status: 'success', result })
export const refusal = (text: string, code?: string): Dict => ({ status: 'error', text, code })
