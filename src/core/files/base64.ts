import { fromBase64, toBase64 } from '../request/codec'

/** The base64 of a text's UTF-8 bytes. */
export const stringToBase64 = (text: string): string => toBase64(new TextEncoder().encode(text))

/** The bytes of a content such as "jpeg♠…", without the tag. */
export const _base64ToArrayBuffer = (text: string, tag = 'jpeg'): ArrayBuffer =>
  fromBase64(text.replaceAll(`${tag}♠`, '')).slice().buffer as ArrayBuffer
