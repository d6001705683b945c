import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import { createServer as createSecureServer } from 'node:https'
import type { AddressInfo } from 'node:net'
import { makeCertificate, networkAddresses } from './certificate.ts'
import { openChannel } from './channel.ts'
import { checkEnvelope, isKnownSession, type Request, refusalAnswer, runCommand, sessionLost } from './commands/run.ts'
import { openSessions } from './commands/sessions.ts'
import { company } from './company/index.ts'
import { databaseOf, isTenantPath } from './company/tenants.ts'
import { openFiles } from './files.ts'
import { readByAll, writtenBy } from './habits.ts'
import { answerOutside } from './outside.ts'
import { Refusal } from './protocol/answers.ts'
import { pack, unpack } from './protocol/codec.ts'
import { openStore, type Store } from './records/store.ts'
import { sendFromPage, sendingPage } from './sending.ts'
import { misbehave, openTesting } from './testing.ts'
import { serveFile, typeOf } from './web.ts'

interface ServerOptions {
  /** 0 or none: any free port. */
  port?: number
  host?: string
  /** With a certificate made on the spot: browsers give camera, microphone and position to no other address but localhost. */
  https?: boolean
  /** Folder of the built browser app. */
  web?: string
  /** Database file; records live in memory when absent. */
  data?: string
  /** Lets tests make the server misbehave and look into what it was sent. */
  test?: boolean
  /** How it writes what it answers, where the protocol leaves that open: "numbers lean lists more", or some of these. */
  habits?: string
}

interface Place {
  path: string
  tenant: string
  origin: string
}

const services = '/erp-services/RestWS'
const commandPaths = [`${services}/runJsonz`, `${services}/runJson`, '/restapi']

const readBody = async (request: IncomingMessage) => {
  const parts: Buffer[] = []
  for await (const part of request) parts.push(part as Buffer)
  return Buffer.concat(parts)
}

const send = (
  response: ServerResponse,
  status: number,
  body: string | Uint8Array,
  type = 'text/plain; charset=utf-8',
) => response.writeHead(status, { 'Content-Type': type }).end(body)

/** Players ask for the part of a file that they are about to play. */
const sendPart = (request: IncomingMessage, response: ServerResponse, file: Uint8Array, type: string) => {
  response.setHeader('Accept-Ranges', 'bytes')
  const [, first, last] = /^bytes=(\d+)-(\d*)$/.exec(request.headers.range ?? '') ?? []
  if (first === undefined) return send(response, 200, file, type)
  const start = Number(first)
  const end = Math.min(last ? Number(last) : file.length - 1, file.length - 1)
  response.setHeader('Content-Range', start > end ? `bytes */${file.length}` : `bytes ${start}-${end}/${file.length}`)
  send(response, start > end ? 416 : 206, file.subarray(start, end + 1), type)
}

/** A file that somebody has stored. Opened by its own address it must not run as a page of this one. */
const sendStored = (
  request: IncomingMessage,
  response: ServerResponse,
  path: string,
  content: Uint8Array,
  cache: string,
) => {
  const type = typeOf(path)
  response.setHeader('Cache-Control', cache)
  response.setHeader('X-Content-Type-Options', 'nosniff')
  if (/html|svg|xml/.test(type)) response.setHeader('Content-Security-Policy', 'sandbox')
  sendPart(request, response, content, type)
}
const sendJson = (response: ServerResponse, value: unknown) =>
  send(response, 200, JSON.stringify(value), 'application/json; charset=utf-8')

export const startServer = async (options: ServerOptions = {}) => {
  const model = company()
  /** Each company, and each of its databases, has records of its own. Sessions and files lie with the first. */
  const stores = new Map<string, Store>()
  const storeOf = (database: string) => {
    const file = options.data?.replace(/(\.\w+)?$/, (ending) => database + ending) ?? ':memory:'
    const store = stores.get(database) ?? openStore(file, model.tables)
    stores.set(database, store)
    return store
  }
  const closeStores = () => {
    for (const store of stores.values()) store.close()
  }
  const store = storeOf('')
  const files = openFiles(store)
  const sessions = openSessions(store)
  const channel = openChannel()
  const testing = options.test ? openTesting() : undefined
  const { habits = '' } = options

  const answerCommand = async (body: Buffer, response: ServerResponse, place: Place) => {
    const plain = place.path.endsWith('/runJson')
    let request: Request
    try {
      const text = body.toString('utf8')
      request = checkEnvelope(plain ? JSON.parse(text) : unpack(text))
      if (place.path === '/restapi' && !request.command.startsWith('kpi'))
        throw new Refusal('Энэ хаяг зөвхөн үзүүлэлтийн команд хүлээн авна')
    } catch (error) {
      const text = error instanceof Refusal ? error.message : `Хүсэлтийг уншиж чадсангүй: ${(error as Error).message}`
      return sendJson(response, { response: { status: 'error', text } })
    }
    testing?.note(place.path, request)
    const fault = testing?.take(request.command, request.parameters)
    if (fault && !fault.after && (await misbehave(fault, response))) return
    const usual = fault?.error
      ? { status: 'error', ...fault.error }
      : runCommand(habits ? { ...request, parameters: readByAll(request.parameters) } : request, {
          ...{ model, files, sessions, channel, ...place },
          store: storeOf(databaseOf(place.tenant, request.unitName)),
        })
    const answer = writtenBy(habits, usual)
    if (fault?.after && (await misbehave(fault, response))) return
    if (plain || request.zip !== '1') return sendJson(response, { response: answer })
    send(response, 200, pack({ response: answer }))
  }

  /** Files come as a form of two parts: the file under its own name, and the session. */
  const answerUpload = async (body: Buffer, type: string, response: ServerResponse, place: Place) => {
    const form = await new Response(body as BodyInit, { headers: { 'Content-Type': type } }).formData()
    const parts = [...(form as unknown as Iterable<[string, string | File]>)]
    const sessionId = String(parts.find(([name]) => name === 'sessionId')?.[1] ?? '')
    testing?.note(place.path, { command: 'FileServlet', sessionId, parts: parts.map(([name]) => name) })
    const fault = testing?.take('FileServlet')
    if (fault && !fault.after && (await misbehave(fault, response))) return
    if (!sessions.find(sessionId))
      return sendJson(response, { response: refusalAnswer(sessionLost(), channel.languageOf(sessionId)) })
    const file = parts.map(([, value]) => value).find((value) => typeof value !== 'string')
    if (fault?.error || !file)
      return sendJson(response, { response: { status: 'error', text: 'Файл хадгалж чадсангүй', ...fault?.error } })
    const path = files.keep(file.name, new Uint8Array(await file.arrayBuffer()))
    if (fault?.after && (await misbehave(fault, response))) return
    sendJson(response, { response: { status: 'success', files: `/srv/erp/${path}` } })
  }

  /** A stored file by the address that carries session and path as JSON. */
  const answerFile = async (query: string, request: IncomingMessage, response: ServerResponse) => {
    const asked = JSON.parse(new URLSearchParams(query).get('pJsonString') ?? '{}')
    const fault = testing?.take('getPhysicalFile')
    if (fault && (await misbehave(fault, response))) return
    if (!isKnownSession(String(asked.sessionId ?? ''), sessions))
      return send(response, 403, 'Session is not registered')
    const path = String(asked.parameters?.physicalPath ?? '')
    const content = asked.command === 'getPhysicalFile' ? files.read(path) : undefined
    if (!content) return send(response, 404, 'Not found')
    sendStored(request, response, path, content, 'private, max-age=3600')
  }

  /** What tests ask of the server; there only when it was started for them. */
  const answerTest = async (request: IncomingMessage, response: ServerResponse, path: string) => {
    const asked = `${request.method} ${path}`
    if (asked === 'POST /sample/faults') testing!.setFaults(JSON.parse((await readBody(request)).toString('utf8')))
    else if (asked === 'DELETE /sample/faults') testing!.setFaults([])
    else if (asked === 'GET /sample/requests') return sendJson(response, testing!.requests())
    else if (asked === 'DELETE /sample/requests') testing!.forget()
    else if (asked === 'DELETE /sample/sessions') sessions.endAll()
    else if (asked === 'POST /sample/reset') store.reset()
    else return send(response, 404, 'Not found')
    sendJson(response, {})
  }

  const handle = async (request: IncomingMessage, response: ServerResponse) => {
    response.setHeader('Access-Control-Allow-Origin', '*')
    if (request.method === 'OPTIONS') {
      response.writeHead(204, {
        'Access-Control-Allow-Methods': 'GET, POST, DELETE, OPTIONS',
        'Access-Control-Allow-Headers': request.headers['access-control-request-headers'] ?? 'Content-Type',
        'Access-Control-Max-Age': '86400',
      })
      return response.end()
    }
    const place = placeOf(request)
    if (testing && place.path.startsWith('/sample/')) return answerTest(request, response, place.path)
    if (request.method === 'POST') {
      const body = await readBody(request)
      if (place.path === '/send') {
        const Location = sendFromPage({ store, model, channel }, body.toString('utf8'))
        return response.writeHead(303, { Location }).end()
      }
      if (commandPaths.includes(place.path)) return answerCommand(body, response, place)
      if (place.path === '/erp-services/FileServlet')
        return answerUpload(body, request.headers['content-type'] ?? '', response, place)
      return send(response, 404, 'Not found')
    }
    if (request.method !== 'GET' && request.method !== 'HEAD') return send(response, 405, 'Method not allowed')
    if (place.path === '/send')
      return send(
        response,
        200,
        sendingPage({ store, model, channel }, request.url!.split('?')[1]),
        'text/html; charset=utf-8',
      )
    if (place.path === `${services}/runGetFile`) return answerFile(request.url!.split('?')[1] ?? '', request, response)
    const file = /^\/(pictures|storage)\//.test(place.path) && files.read(place.path.slice(1))
    if (file) return sendStored(request, response, place.path, file, 'public, max-age=3600')
    const outside = answerOutside(place.path)
    if (outside) return send(response, 200, outside.text, outside.type)
    if (options.web && serveFile(options.web, place.path, request, response)) return
    send(response, 404, 'Not found')
  }

  const scheme = options.https ? 'https' : 'http'
  const listener = (request: IncomingMessage, response: ServerResponse) => {
    handle(request, response).catch((error) => {
      const unreadable = error instanceof URIError || error instanceof SyntaxError
      if (!unreadable) console.error(request.url?.split('?')[0], error)
      if (response.headersSent) response.destroy()
      else send(response, unreadable ? 400 : 500, unreadable ? 'Bad request' : 'Internal error')
    })
  }
  const server = options.https ? createSecureServer(makeCertificate(), listener) : createServer(listener)
  channel.listen(server)
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject)
    server.listen(options.port ?? 0, options.host, resolve)
  }).catch((error) => {
    closeStores()
    throw error
  })
  const { port } = server.address() as AddressInfo
  return {
    // Tests look at what is stored.
    model,
    store,
    port,
    address: `${scheme}://localhost:${port}`,
    /** For phones and other computers nearby. */
    nearby: networkAddresses().map((address) => `${scheme}://${address}:${port}`),
    close: async () => {
      const closed = new Promise((resolve) => server.close(resolve))
      channel.close()
      server.closeAllConnections()
      await closed
      closeStores()
    },
  }
}

/**
 * Companies share this server by the first part of their paths. Addresses that are joined from a root with a slash
 * and a path with another one are meant all the same.
 */
const placeOf = (request: IncomingMessage): Place => {
  const path = decodeURIComponent((request.url ?? '/').split('?')[0]).replace(/\/{2,}/g, '/')
  const [, first, rest = ''] = /^\/([^/]*)(\/.*)?$/.exec(path) ?? []
  const known = isTenantPath(first)
  const scheme = 'encrypted' in request.socket ? 'https' : 'http'
  return { path: known ? rest || '/' : path, tenant: known ? first : '', origin: `${scheme}://${request.headers.host}` }
}
