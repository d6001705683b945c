import { readFileContent } from '@/platform/fileContent'
import { isHeic } from '@/platform/largePictures'
import {
  captureMedia,
  type MediaKind,
  type PickedItem,
  pickDocument,
  pickDocuments,
  pickMedia,
  pickMediaFiles,
} from '@/platform/mediaPickers'
import { chooseMediaSource } from '@/platform/mediaSource'
import { smallerPicture } from '@/platform/smallerPicture'
import { showToast } from '../dialogs/toast'
import { translate } from '../language'
import { loginUserInfo } from '../sessionUser'
import { convertToMimeType, getToMimeType } from './mimeTypes'

export type { MediaKind, PickedItem }

const extensionOf = (name: string) => (name.includes('.') ? name.slice(name.lastIndexOf('.') + 1).toLowerCase() : '')

/**
 * Servers file by the extension that a type stands for. A document's own extension tells more than its type, which
 * is often a general one; and of a picture in a newer format only the content matters, but for one that few can read.
 */
const withKnownType = (item: PickedItem): PickedItem => {
  if (isHeic(item)) return { ...item, mime: 'image/heic' }
  if (convertToMimeType(item.mime) && /^(?:image|video|audio)\//.test(item.mime)) return item
  const byName = getToMimeType(extensionOf(item.name))
  // Drawings of a maker's own kind are no pictures.
  return { ...item, mime: byName ?? (/^image\/(?!vnd\.)/.test(item.mime) ? 'image/jpeg' : item.mime) }
}

/** The device itself says what is the matter, or we do by a key of the dictionary. */
const tell = (error: unknown) => showToast({ title: translate('retry'), text: translate((error as Error).message) })

/** The user who has picked the files under these paths. */
const owners = new Map<unknown, string | undefined>()
/** Whether the file is one that the user has picked since the app was started. */
export const isPicked = (path: unknown) => owners.has(path) && owners.get(path) === loginUserInfo?.id

const taken = (item: PickedItem): PickedItem => {
  owners.set(item.path, loginUserInfo?.id)
  return withKnownType(item)
}

/** The item, or nothing when the user gave up or it failed, which the user is told. */
const picked = async (pick: () => Promise<PickedItem | null>): Promise<PickedItem | undefined> => {
  try {
    const item = await pick()
    // Of several files, the code that sends them does this, while the user sees them on their way.
    return item ? taken(isHeic(item) ? await smallerPicture(item) : item) : undefined
  } catch (error) {
    tell(error)
    return undefined
  }
}

const fromSource = async <Items>(photos: () => Promise<Items>, files: () => Promise<Items>, none: Items) => {
  const labels = { photos: translate('choosePhoto'), files: translate('attachFile'), cancel: translate('close') }
  const source = await chooseMediaSource(labels)
  return source ? (source === 'photos' ? photos() : files()) : none
}

/** The same for one file or several; none when the user gave up. */
export const pickFiles = async (kind: MediaKind, several: boolean): Promise<PickedItem[]> => {
  const photos = () => pickMediaFiles(kind, several)
  try {
    const items = await (kind === 'any' ? fromSource(photos, () => pickDocuments(several), []) : photos())
    return items.map(taken)
  } catch (error) {
    tell(error)
    return []
  }
}

/** Lets the user choose a picture or video of the gallery; "any" takes every file. */
export const OpenImagePicker = (kind: MediaKind = 'photo') =>
  picked(() => (kind === 'any' ? fromSource(() => pickMedia(kind), pickDocument, null) : pickMedia(kind)))

/** Takes a picture with the rear camera, its content included. */
export const OpenCamera = (kind: MediaKind = 'photo') => picked(() => captureMedia(kind))

/**
 * Reads a local file. The callback gets its content as "extension♠base64", its size and kind, and the bare content; it
 * is not called when the file cannot be read.
 */
export const getFileContentAsBase64 = async (
  path: string,
  callback: (tagged: string | undefined, info: { size: number; type: string }, content: string) => void,
): Promise<void> => {
  const file = await readFileContent(path).catch(() => null)
  if (!file) return
  const extension = extensionOf(path.slice(path.lastIndexOf('/') + 1))
  const type = getToMimeType(extension) ? extension : (convertToMimeType(file.mime) ?? extension)
  callback(file.base64 && type ? `${type}♠${file.base64}` : undefined, { size: file.size, type }, file.base64)
}
