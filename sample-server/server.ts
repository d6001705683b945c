import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { checkEnvelope, type Request, runCommand } from './commands/run.ts'
import { openSessions } from './commands/sessions.ts'
import { company } from './company/index.ts'
import { isTenantPath } from './company/tenants.ts'
import { Refusal } from './protocol/answers.ts'
import { pack, unpack } from './protocol/codec.ts'
import { openStore } from './records/store.ts'
import { serveFile } from './web.ts'

export interface ServerOptions {
  /** 0 or none: any free port. */
  port?: number
  host?: string
  /** Folder of the built browser app. */
  web?: string
  /** Database file; records live in memory when absent. */
  data?: string
  /** Lets tests make the server misbehave and look into what it was sent. */
  test?: boolean
}

const readBody = async (request: IncomingMessage) => {
  const parts: Buffer[] = []
  for await (const part of request) parts.push(part as Buffer)
  return Buffer.concat(parts)
}

const text = (response: ServerResponse, status: number, body: string, type = 'text/plain; charset=utf-8') =>
  response.writeHead(status, { 'Content-Type': type }).end(body)

export const startServer = async (options: ServerOptions = {}) => {
  const model = company()
  const store = openStore(options.data ?? ':memory:', model.tables)
  const sessions = openSessions(store)

  const answerCommand = async (request: IncomingMessage, response: ServerResponse, place: Place) => {
    const plain = place.path.endsWith('/runJson')
    const body = (await readBody(request)).toString('utf8')
    let envelope: Request | undefined
    let answer: object
    try {
      envelope = checkEnvelope(plain ? JSON.parse(body) : unpack(body))
      answer = runCommand(envelope, { model, store, sessions, ...place })
    } catch (error) {
      const reason = error instanceof Refusal ? error.message : `Хүсэлтийг уншиж чадсангүй: ${(error as Error).message}`
      answer = { status: 'error', text: reason }
    }
    const packed = !plain && envelope?.zip === '1'
    text(response, 200, packed ? pack({ response: answer }) : JSON.stringify({ response: answer }))
  }

  const handle = async (request: IncomingMessage, response: ServerResponse) => {
    response.setHeader('Access-Control-Allow-Origin', '*')
    if (request.method === 'OPTIONS') {
      response.writeHead(204, {
        'Access-Control-Allow-Methods': 'GET, POST, DELETE, OPTIONS',
        'Access-Control-Allow-Headers': 'Content-Type',
        'Access-Control-Max-Age': '86400',
      })
      return response.end()
    }
    const place = placeOf(request)
    if (request.method === 'POST') {
      if (/^\/(erp-services\/RestWS\/runJsonz?|restapi)$/.test(place.path))
        return answerCommand(request, response, place)
      return text(response, 404, 'Not found')
    }
    if (request.method !== 'GET' && request.method !== 'HEAD') return text(response, 405, 'Method not allowed')
    if (options.web && serveFile(options.web, place.path, request, response)) return
    text(response, 404, 'Not found')
  }

  const server = createServer((request, response) => {
    handle(request, response).catch((error) => {
      console.error(request.url, error)
      if (response.headersSent) response.destroy()
      else text(response, 500, 'Internal error')
    })
  })
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject)
    server.listen(options.port ?? 0, options.host, resolve)
  }).catch((error) => {
    store.close()
    throw error
  })
  const { port } = server.address() as AddressInfo
  return {
    port,
    address: `http://localhost:${port}`,
    close: async () => {
      server.closeAllConnections()
      await new Promise((resolve) => server.close(resolve))
      store.close()
    },
  }
}

interface Place {
  path: string
  tenant: string
  origin: string
}

/** Companies share this server by the first part of their paths; stored addresses end in a slash and paths may begin with one. */
const placeOf = (request: IncomingMessage): Place => {
  const path = decodeURIComponent((request.url ?? '/').split('?')[0]).replace(/\/{2,}/g, '/')
  const [, first, rest = ''] = /^\/([^/]*)(\/.*)?$/.exec(path) ?? []
  const known = isTenantPath(first)
  return { path: known ? rest || '/' : path, tenant: known ? first : '', origin: `http://${request.headers.host}` }
}
