import { cbc } from '@noble/ciphers/aes.js'
import { md5 } from '@noble/hashes/legacy.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { settings } from '@/core/config'
import { joinedBytes } from '@/core/request'

// Few starts of the app need any of this: a browser loads it when one does.

/** Two folders may hold files of one name: a saved one is named after its whole address. */
export const fileNameOf = (address: string): string =>
  bytesToHex(md5(new TextEncoder().encode(address))) + (/\.[a-z0-9]{1,5}$/i.exec(address)?.[0] ?? '')

const salted = 'Salted__'
const bytesOf = (text: string) => Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0))

/**
 * The company code inside a QR text: salted AES as the openssl command writes it. Nothing when the text is no such
 * code. The cipher hides nothing from anybody who has the app; it is what printed codes hold.
 */
export const readCompanyCode = (text: string): string | undefined => {
  try {
    const bytes = bytesOf(text.trim())
    if (String.fromCharCode(...bytes.subarray(0, 8)) !== salted) return undefined
    const seed = joinedBytes(new TextEncoder().encode(settings.qrPassPhrase), bytes.subarray(8, 16))
    let block = md5(seed)
    let derived = block
    while (derived.length < 48) {
      block = md5(joinedBytes(block, seed))
      derived = joinedBytes(derived, block)
    }
    const plain = cbc(derived.subarray(0, 32), derived.subarray(32, 48)).decrypt(bytes.subarray(16))
    return new TextDecoder('utf-8', { fatal: true }).decode(plain) || undefined
  } catch {
    return undefined
  }
}
