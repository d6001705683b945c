import { Gzip, gunzipSync, gzipSync, unzlibSync } from 'fflate'

const letters = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/'
const sixBits = new Uint8Array(128).fill(255)
for (let index = 0; index < 64; index++) sixBits[letters.charCodeAt(index)] = index

export const joinedBytes = (...parts: Uint8Array[]) => {
  const all = new Uint8Array(parts.reduce((length, part) => length + part.length, 0))
  let at = 0
  for (const part of parts) {
    all.set(part, at)
    at += part.length
  }
  return all
}

export const toBase64 = (bytes: Uint8Array): string => {
  // btoa takes a text of bytes; an argument list has its limits, so the text is built in pieces.
  let text = ''
  for (let at = 0; at < bytes.length; at += 8192) {
    // On phones ten times faster than a spread.
    text += String.fromCharCode.apply(null, bytes.subarray(at, at + 8192) as unknown as number[])
  }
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

/** Fast, and the same whenever it is done. */
const packing = { level: 1, mtime: 0 } as const

/** A value as the server takes it: JSON, gzip, base64. */
export const ecomZ = (value: unknown): string =>
  toBase64(gzipSync(new TextEncoder().encode(JSON.stringify(value)), packing))

/** As much as a slow phone packs between two pictures that it draws. Of base64, only texts of whole threes can be joined. */
const piece = 3 * 2 ** 14
/** Milliseconds of work after which the app's one thread is the user's again. */
const shift = 8

/** A long stretch without a quote is a file's content. That is packed already: it would take its time and get no smaller. */
const holdsFile = (json: string) => {
  for (let at = 0; at + piece <= json.length; at += piece) if (!json.slice(at, at + piece).includes('"')) return true
  return false
}

/** The same for a value that can hold a file: the app goes on meanwhile. */
export const ecomZInPieces = async (value: unknown): Promise<string> => {
  const json = JSON.stringify(value)
  const bytes = new TextEncoder().encode(json)
  let since = performance.now()
  const inPieces = async (all: Uint8Array, work: (part: Uint8Array, isLast: boolean) => void) => {
    for (let at = 0; at < all.length; at += piece) {
      if (at && performance.now() - since > shift) {
        await new Promise((done) => setTimeout(done, 0))
        since = performance.now()
      }
      work(all.subarray(at, at + piece), at + piece >= all.length)
    }
  }
  const parts: Uint8Array[] = []
  const gzip = new Gzip({ ...packing, ...(holdsFile(json) && { level: 0 }) }, (part) => void parts.push(part))
  await inPieces(bytes, (part, isLast) => gzip.push(part, isLast))
  const texts: string[] = []
  await inPieces(joinedBytes(...parts), (part) => void texts.push(toBase64(part)))
  return texts.join('')
}

/** The text inside a compressed answer. Throws when the answer is anything else. */
export const decomZ = (text: string): string => {
  const bytes = fromBase64(text.trim())
  return new TextDecoder('utf-8', { fatal: true }).decode(isGzip(bytes) ? gunzipSync(bytes) : unzlibSync(bytes))
}

/** The body for an address: only a path that ends in "runJson" takes plain JSON, others what `pack` makes of it. */
export const reqiuestJsonFormat = <Packed = string>(
  address: string | undefined,
  envelope: unknown,
  pack = ecomZ as (value: unknown) => Packed,
): string | Packed | null => {
  if (!address || !envelope) return null
  return address.slice(address.lastIndexOf('/') + 1) === 'runJson' ? JSON.stringify(envelope) : pack(envelope)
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
