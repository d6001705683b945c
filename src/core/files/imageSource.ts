import { type ImageSourcePropType, Platform } from 'react-native'
import type { Dict } from '../types'
import { pictures } from '../ui/pictures'
import { isBase64, isEmpty, ownMember } from '../values'
import { imageAddress, isMimetypeFile, isPictureKind, isUrlPath, storedFileAddress, withSession } from './address'
import { getToMimeType } from './mimeTypes'

/** One of the app's own pictures, or an address that an image view can load. */
type ImageSource = string | { data: ImageSourcePropType; local: true }

const own = (data: ImageSourcePropType): ImageSource => ({ data, local: true })

/** What stands for files that have no picture of their own. */
const kinds: Dict<ImageSourcePropType> = {
  pdf: pictures['pdf.png'],
  pptx: pictures['pptx.png'],
  ppt: pictures['pptx.png'],
  xlsx: pictures['excel.png'],
  xls: pictures['excel.png'],
  docx: pictures['docx.png'],
  doc: pictures['docx.png'],
  mp3: pictures['audio.png'],
  m4a: pictures['audio.png'],
  mp4: pictures['video.png'],
}

const kindPicture = (extension: string, more: Dict<ImageSourcePropType> = {}): ImageSource | undefined => {
  const picture = ownMember(more, extension) ?? ownMember(kinds, extension)
  return picture ? own(picture) : undefined
}

const afterLast = (text: string, mark: string) => text.slice(text.lastIndexOf(mark) + 1)
/** In lower case: photos come from cameras as "IMG_1.JPG". */
const extensionOf = (path: string) =>
  afterLast(path.startsWith('http') ? path.split(/[?#]/)[0] : path, '.').toLowerCase()

const tagMark = '♠'
const contentOf = (text: string) => afterLast(text, tagMark)
const tagOf = (text: string) => text.slice(0, Math.max(0, text.lastIndexOf(tagMark))).toLowerCase()

/** Where a view finds a content such as "pdf♠…": in the address itself. */
export const contentAddress = (text: string) =>
  `data:${getToMimeType(tagOf(text)) ?? 'image/png'};base64,${contentOf(text)}`

const isLocal = (text: string) =>
  /^(?:blob:|data:image\/)/.test(text) || (text.includes('file:///') && isPictureKind(extensionOf(text)))
const isWebFile = (text: string) =>
  text.startsWith('http') && extensionOf(text) !== '' && isMimetypeFile(extensionOf(text))

const pathSource = (path: string): ImageSource => {
  const extension = extensionOf(path)
  const kind = kindPicture(extension)
  if (kind) return kind
  if (path.includes('.') && extension.length > 2 && isMimetypeFile(extension)) return storedFileAddress(path)
  return isUrlPath(path) ? own(pictures['browser.png']) : ''
}

/**
 * What an image view shows for a value: a web address, a path on the server, a local file, one of the app's pictures,
 * or the content itself as "extension♠base64". `file` is the row of an attachment list that the value belongs to.
 */
export const getImageUrl = <Fallback = undefined>(
  value: unknown,
  fallback?: Fallback,
  field?: Dict | null,
  file?: Dict | null,
): ImageSource | Fallback | undefined => {
  const text = typeof value === 'string' ? value : ''
  if (text.includes('getPhysicalFile')) return withSession(text)
  if (isWebFile(text) || isLocal(text)) return text
  // A built-in picture is a number on phones and a record with its address in a browser. There, image views fail over
  // any number.
  if (typeof value === 'number' && value > 0 && Platform.OS !== 'web') return own(value)
  if ((value as Dict | null)?.uri) return own(value as ImageSourcePropType)
  if (!isEmpty(file?.ecmcontentmap)) {
    const path = String(file!.physicalpath ?? '')
    return kindPicture(extensionOf(path), { mp4: pictures['audio.png'] }) ?? imageAddress(path)
  }
  if (text === '') return fallback
  const picked = field?.[`${field.paramrealpath}local`]
  if (!isEmpty(picked)) return picked
  const thumbnail = field?.filethumbnail
  if (!isEmpty(thumbnail)) return isBase64(contentOf(thumbnail)) ? contentAddress(thumbnail) : imageAddress(thumbnail)
  if (!isBase64(contentOf(text))) return pathSource(text)
  return kindPicture(tagOf(text)) ?? contentAddress(text)
}

const contentStarts: Dict<string> = { '/': 'jpg', R: 'gif', i: 'png' }

/** The address of a menu item's icon, which is a stored file's path or a picture's content. */
export const getMenuImageUrl = (
  value: string | null | undefined,
  fallback = 'img/no-image-box.png',
): string | undefined => {
  if (isEmpty(value)) return fallback
  const text = value as string
  if (/^https?:/.test(text)) return text
  if (!isBase64(text)) return storedFileAddress(text)
  const kind = contentStarts[text[0]]
  return kind && `data:image/${kind};base64,${text}`
}

/** The same as an image view takes it. */
export const pictureSource = (value: unknown): ImageSourcePropType | undefined => {
  const found = getImageUrl(value)
  return typeof found === 'object' ? found.data : found ? { uri: found } : undefined
}
