import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { gunzipSync } from 'node:zlib'
import type { Dict } from '@/core/types'

/** Requests of all servers that have come, and answers that have gone. */
let events = 0
let open = 0

/** For tests: ends when nothing is on its way any more. */
export const settled = async () => {
  let before: number
  do {
    before = events
    await new Promise((done) => setTimeout(done, 60))
  } while (open || events !== before)
}

/** For tests: answers commands by name with `response` records, and keeps what was sent. */
export const commandServer = async () => {
  const answers: Dict<Dict | ((request: Dict) => Dict | undefined)> = {}
  const sent: Dict[] = []
  const server = createServer((incoming, outgoing) => {
    events++
    open++
    outgoing.on('close', () => {
      events++
      open--
    })
    const chunks: Buffer[] = []
    incoming.on('data', (chunk) => chunks.push(chunk))
    incoming.on('end', () => {
      const body = Buffer.concat(chunks).toString()
      if (!body) return outgoing.writeHead(404).end()
      const { request } = JSON.parse(body.startsWith('{') ? body : gunzipSync(Buffer.from(body, 'base64')).toString())
      sent.push(request)
      const answer = answers[request.command]
      const response = typeof answer === 'function' ? answer(request) : answer
      if (response) outgoing.end(JSON.stringify({ response }))
      else outgoing.destroy()
    })
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  return {
    answers,
    sent,
    commands: () => sent.map(({ command }) => command),
    origin: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    close: () => server.close(),
  }
}

export const success = (result?: unknown): Dict => ({ status: 'success', result })
export const refusal = (text: string, code?: string): Dict => ({ status: 'error', text, code })
