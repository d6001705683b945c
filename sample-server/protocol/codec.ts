import { gunzipSync, gzipSync } from 'node:zlib'

/** Commands and answers travel as base64 of gzipped JSON. */
export const pack = (value: unknown) => gzipSync(JSON.stringify(value)).toString('base64')

export const unpack = (text: string): unknown => {
  const bytes = Buffer.from(text, 'base64')
  if (!text || bytes.toString('base64') !== text.trim()) throw new Error('The body is not base64 text')
  return JSON.parse(gunzipSync(bytes).toString('utf8'))
}
