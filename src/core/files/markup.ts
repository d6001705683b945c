import { escaped, hasTags, withoutCodes, withTags } from '../values/html'
import { imageAddress } from './address'

/** Pictures that are only named lie on the image server. */
const withPictures = (html: string) =>
  html.replace(/(<img\b[^<>]*?\bsrc\s*=\s*["']?)(?!http|data:|["'])/gi, (before) => before + imageAddress(''))

/** Decodes a server's HTML text and completes the addresses of its pictures. */
export const htmlDecode = (text: unknown): string => withPictures(withoutCodes(String(text ?? '')))

/** The same for drawing: what is no tag, such as "&lt;bat@company.mn&gt;", must not become one. */
export const readableMarkup = (text: unknown): string =>
  htmlDecode(withTags(String(text ?? '').replace(/&#(?:60|x3c);/gi, '&lt;')).replaceAll('&lt;', '&amp;lt;'))

/**
 * What a field holds, as markup to write in. It may be markup, markup that came escaped, or a text that nobody has
 * formatted yet.
 */
export const writableMarkup = (text: string): string => {
  if (hasTags(text)) return withPictures(text)
  if (hasTags(withTags(text))) return readableMarkup(text)
  return (/&(?:#\w+|\w+);/.test(text) ? text.replaceAll('<', '&lt;') : escaped(text)).replaceAll('\n', '<br>')
}
