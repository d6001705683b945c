import { gunzipSync, gzipSync, unzlibSync } from 'fflate'

const letters = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/'
const sixBits = new Uint8Array(128).fill(255)
for (let index = 0; index < 64; index++) sixBits[letters.charCodeAt(index)] = index

export const toBase64 = (bytes: Uint8Array): string => {
  // btoa takes a text of bytes; an argument list has its limits, so the text is built in pieces.
  let text = ''
  for (let at = 0; at < bytes.length; at += 8192) text += String.fromCharCode(...bytes.subarray(at, at + 8192))
  return btoa(text)
}

// Stricter and several times faster than atob followed by a copy.
export const fromBase64 = (text: string): Uint8Array => {
  const fill = text.endsWith('==') ? 2 : text.endsWith('=') ? 1 : 0
  if (!text || text.length % 4) throw new Error('Not base64')
  const length = text.length - fill
  const bytes = new Uint8Array((text.length / 4) * 3)
  let check = 0
  const at = (index: number) => {
    const code = index < length ? text.charCodeAt(index) : 65
    const value = code < 128 ? sixBits[code] : 255
    check |= value
    return value
  }
  for (let from = 0, to = 0; from < text.length; from += 4) {
    const four = (at(from) << 18) | (at(from + 1) << 12) | (at(from + 2) << 6) | at(from + 3)
    bytes[to++] = four >> 16
    bytes[to++] = four >> 8
    bytes[to++] = four
  }
  if (check > 63) throw new Error('Not base64')
  return bytes.subarray(0, bytes.length - fill)
}

const isGzip = (bytes: Uint8Array) => bytes[0] === 0x1f && bytes[1] === 0x8b

/** A value as the server takes it: JSON, gzip, base64. */
export const ecomZ = (value: unknown): string =>
  toBase64(gzipSync(new TextEncoder().encode(JSON.stringify(value)), { level: 1, mtime: 0 }))

/** The text inside a compressed answer. Throws when the answer is anything else. */
export const decomZ = (text: string): string => {
  const bytes = fromBase64(text.trim())
  return new TextDecoder('utf-8', { fatal: true }).decode(isGzip(bytes) ? gunzipSync(bytes) : unzlibSync(bytes))
}

/** The body for an address: only a path that ends in "runJson" takes plain JSON. */
export const reqiuestJsonFormat = (address: string | undefined, envelope: unknown): string | null => {
  if (!address || !envelope) return null
  return address.slice(address.lastIndexOf('/') + 1) === 'runJson' ? JSON.stringify(envelope) : ecomZ(envelope)
}

/** An answer's text, unpacked when it was packed, without the marks that some servers leave around JSON. */
export const decodeAnswer = (body: string): string => {
  let text = body
  // Looking at the first letter spares plain answers the attempt.
  if (/^\s*[A-Za-z0-9+/]/.test(body)) {
    try {
      text = decomZ(body)
    } catch {}
  }
  // Few have them, and phones take long to look for a pattern in megabytes.
  const hasMarks = text.includes('\t') || text.includes('\uFEFF')
  return (hasMarks ? text.replace(/\t| \uFEFF |\uFEFF/g, '') : text).trim()
}
