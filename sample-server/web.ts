import { createReadStream, existsSync, readFileSync, statSync } from 'node:fs'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { extname, join, normalize, sep } from 'node:path'
import { brotliCompressSync, constants, gzipSync } from 'node:zlib'

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.map': 'application/json; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.ttf': 'font/ttf',
  '.otf': 'font/otf',
  '.woff': 'font/woff',
  '.woff2': 'font/woff2',
  '.wasm': 'application/wasm',
  '.txt': 'text/plain; charset=utf-8',
  '.pdf': 'application/pdf',
  '.mp3': 'audio/mpeg',
  '.mp4': 'video/mp4',
}
export const typeOf = (path: string) => types[extname(path).toLowerCase()] ?? 'application/octet-stream'

const compressible = /text|javascript|json|svg|font\/(ttf|otf)|wasm/
/** The bundler names files by their content. */
const hashed = /[.-][0-9a-f]{32}\./

const packed = new Map<string, Buffer>()
const compress = (path: string, changed: number, way: 'br' | 'gzip') => {
  const key = `${way} ${changed} ${path}`
  const known = packed.get(key)
  if (known) return known
  const content = readFileSync(path)
  const body =
    way === 'br' ? brotliCompressSync(content, { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } }) : gzipSync(content)
  packed.set(key, body)
  return body
}

/** Answers with a file of the folder; false when it has none of that name. */
export const serveFile = (folder: string, path: string, request: IncomingMessage, response: ServerResponse) => {
  const root = normalize(`${folder}${sep}`)
  const file = join(root, path === '/' ? 'index.html' : path)
  if (!file.startsWith(root) || !existsSync(file)) return false
  const about = statSync(file)
  if (!about.isFile()) return false
  const tag = `"${about.size.toString(36)}-${about.mtimeMs.toString(36)}"`
  response.setHeader('Content-Type', typeOf(file))
  response.setHeader('Cache-Control', hashed.test(path) ? 'public, max-age=31536000, immutable' : 'no-cache')
  response.setHeader('ETag', tag)
  response.setHeader('Vary', 'Accept-Encoding')
  if (request.headers['if-none-match'] === tag) {
    response.writeHead(304).end()
    return true
  }
  const accepted = String(request.headers['accept-encoding'] ?? '')
  const way = accepted.includes('br') ? 'br' : accepted.includes('gzip') ? 'gzip' : undefined
  if (way && compressible.test(typeOf(file))) {
    const body = compress(file, about.mtimeMs, way)
    response.writeHead(200, { 'Content-Encoding': way, 'Content-Length': body.length }).end(body)
    return true
  }
  response.writeHead(200, { 'Content-Length': about.size })
  if (request.method === 'HEAD') response.end()
  else createReadStream(file).pipe(response)
  return true
}
