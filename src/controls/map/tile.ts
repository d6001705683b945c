import { url } from '@/core/config'
import { toBase64 } from '@/core/request/codec'
import { device } from '@/platform/device'

/**
 * A picture of the map, for the page that draws it on a phone. That page cannot say where it comes from, nor which app it belongs
 * to, and public map servers answer nobody who says neither.
 */
export const loadTile = async (address: string): Promise<string> => {
  const headers = { Referer: `${new URL(url.serverUrl).origin}/`, 'User-Agent': `Tolvarin/${device.appVersion}` }
  const answer = await fetch(address, { headers })
  if (!answer.ok) throw new Error(`No such picture: ${answer.status}`)
  return `data:${answer.headers.get('Content-Type')};base64,${toBase64(new Uint8Array(await answer.arrayBuffer()))}`
}
