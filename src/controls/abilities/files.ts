import { CustomAlert, showToast, whileWaiting } from '@/core/dialogs'
import {
  contentAddress,
  convertToMimeType,
  imageAddress,
  isMimetypeFile,
  isPictureKind,
  nameOfFile,
  pathBehind,
} from '@/core/files'
import { globValue } from '@/core/globValue'
import { translate } from '@/core/language'
import { isCurrentTicket, screenTicket } from '@/core/screenTicket'
import type { AttachmentRecord, Dict, FieldMeta } from '@/core/types'
import { asList, isBase64, isEmpty } from '@/core/values'
import { openDocument } from '@/platform/documents'
import { openLink } from '@/platform/links'
import { startViewTime } from '@/session'
import { ImageViewer } from '../display/image/ImageViewer'
import { stateEntry } from '../field/fieldState'
import { type FieldPlace, readField } from '../field/place'
import { showMedia } from '../media'

const afterLast = (text: string, mark: string) => text.slice(text.lastIndexOf(mark) + 1)
const isAddress = (path: string) => /^(https?|file|blob|data|content):/i.test(path)
const isContent = (path: string) => isBase64(afterLast(path, '♠'))

/** The kind of a file: as it was stored, or as its path or content says. */
export const extensionOf = (address: string, known?: unknown) => {
  const path = pathBehind(address)
  const type = /^data:([^;,]+)/.exec(path)?.[1]
  if (type) return convertToMimeType(type) ?? ''
  if (path.includes('♠')) return path.slice(0, path.indexOf('♠')).toLowerCase()
  const kind = String(known ?? '').toLowerCase()
  if (kind && kind !== 'video/mp4') return kind
  return isContent(path) ? '' : afterLast(path.split(/[?#]/)[0], '.').toLowerCase()
}

/**
 * Opens a file in the viewer for its kind. What no viewer of ours shows goes to the system; true when that has shown it. `wait`:
 * for a user who waits for it; what a script shows comes also when its form has been left.
 */
export const showFileType = async (
  extension: string,
  file: string,
  title = '',
  record?: Dict,
  wait?: typeof whileWaiting,
): Promise<boolean> => {
  if (!file) return false
  const path = (file.includes('♠') || !extension) && isContent(file) ? contentAddress(file) : pathBehind(file)
  if (isPictureKind(extension)) ImageViewer.show(null, null, 0, path)
  else if (showMedia(extension, path, title, record)) return false
  else if (/^https?:/i.test(path) && !isMimetypeFile(extension)) void openLink(path)
  else {
    const isShown = await openDocument(isAddress(path) ? path : imageAddress(path), extension, title, wait)
    if (isShown === false) CustomAlert.show({ messageTitle: 'error', message: 'fileNotShown' })
    return !!isShown
  }
  return false
}

/** A list says in each row which files it has: by their paths, or with more about them. */
export const filesIn = (value: unknown): AttachmentRecord[] =>
  typeof value === 'string'
    ? value
        .split(',')
        .filter(Boolean)
        .map((path) => ({ physicalpath: path, fileextension: extensionOf(path), name: afterLast(path, '/') }))
    : asList(value as AttachmentRecord[])

const kindOf = ({ physicalpath, fileextension }: Dict) => extensionOf(String(physicalpath ?? ''), fileextension)

const noteViewing = (place: FieldPlace) =>
  startViewTime(place.values?.() ?? globValue, place.kind === 'listRow' ? place.record() : undefined)

/** Opens one of several files. Among several pictures the user can turn to the others. True when it is a document. */
export const openFiles = async (place: FieldPlace, files: Dict[], file: Dict): Promise<boolean> => {
  noteViewing(place)
  const pictures = files.filter((each) => isPictureKind(kindOf(each)))
  const page = pictures.indexOf(file)
  if (page < 0) {
    const title = nameOfFile(file.filename ?? file.name)
    return showFileType(kindOf(file), String(file.physicalpath ?? ''), title, place.record(), whileWaiting)
  }
  ImageViewer.show(pictures, { paramrealpath: 'physicalpath' }, page)
  return false
}

/** Where the file of a field is: as it was just sent, as its row says of itself, or in the field. */
const fileAt = (place: FieldPlace, field: FieldMeta): Dict => {
  const read = (companion?: string) => readField(place, field, companion)
  const [sent, own] = [read('filelocalpath'), read('fileextension')]
  const row = place.row || place.kind === 'listRow' ? place.record() : {}
  const { filelocalpath, physicalpath, fileextension } = row
  if (sent) return { physicalpath: sent, fileextension: own }
  if (place.row && !isEmpty(fileextension)) {
    return { physicalpath: filelocalpath || physicalpath || read(), fileextension }
  }
  const path = read() || read('physicalpath')
  const isKnown = own || isMimetypeFile(extensionOf(String(path)))
  return { physicalpath: path, fileextension: isKnown ? own : fileextension }
}

/** Opens the file of a field, wherever that stands. */
export const openFile = async (place: FieldPlace, field: FieldMeta): Promise<void> => {
  const file = fileAt(place, field)
  const path = file.physicalpath
  // A row can be without its file: an empty viewer would look like one that cannot be read.
  if (isEmpty(path)) return showToast(translate('noData'))
  // A picture of the app's own.
  if (path && typeof path !== 'string') return ImageViewer.show(null, null, 0, path)
  const several = place.kind === 'listRow' && !isAddress(path) ? filesIn(path) : []
  const named = { ...file, filename: readField(place, field, 'filename') || place.record().filename || field.labelname }
  const ticket = screenTicket()
  const isDocument = await (several.length > 1
    ? openFiles(place, several, several[0])
    : openFiles(place, [named], named))
  // Scripts can ask for more once a document was read.
  if (isDocument && isCurrentTicket(ticket) && stateEntry(place, field, 'function')) await place.commit(field, {})
}
