import { ImageViewer } from '@/controls/display'
import { AudioPlayer, VideoPlayerModal } from '@/controls/media'
import { getFormatDateAndTime } from '@/core/dates'
import { CustomAlert } from '@/core/dialogs'
import {
  contentAddress,
  convertToMimeType,
  imageAddress,
  isPictureKind,
  nameOfFile,
  storedFileAddress,
} from '@/core/files'
import type { Dict, FieldMeta } from '@/core/types'
import { isBase64, isOn } from '@/core/values'
import { openDocument } from '@/platform/documents'
import type { FormSession } from '../session'
import { filesOf } from './attachments'

const afterLast = (text: string, mark: string) => text.slice(text.lastIndexOf(mark) + 1)
const isAddress = (path: string) => /^(https?|file|blob|data|content):/i.test(path)
const isContent = (path: string) => path.includes('♠') && isBase64(afterLast(path, '♠'))

/** The kind of a file: as it was stored, or as its path or content says. */
export const extensionOf = (path: string, known?: unknown) => {
  const type = /^data:([^;,]+)/.exec(path)?.[1]
  if (type) return convertToMimeType(type) ?? ''
  if (path.includes('♠')) return path.slice(0, path.indexOf('♠'))
  const kind = String(known ?? '').toLowerCase()
  return kind && kind !== 'video/mp4' ? kind : afterLast(path.split(/[?#]/)[0], '.').toLowerCase()
}

/** Opens a file in the viewer for its kind. What no viewer of ours shows goes to the system; true when that has shown it. */
export const showFileType = async (extension: string, file: string, title = '', record?: Dict): Promise<boolean> => {
  if (!file) return false
  const path = isContent(file) ? contentAddress(file) : file
  if (isPictureKind(extension)) ImageViewer.show(null, null, 0, path)
  else if (extension === 'mp4') VideoPlayerModal.show(isAddress(path) ? path : storedFileAddress(path), record)
  else if (extension === 'mp3' || extension === 'm4a')
    AudioPlayer.show(isAddress(path) ? path : imageAddress(path), title)
  else {
    const isShown = await openDocument(isAddress(path) ? path : imageAddress(path), extension, title)
    if (!isShown) CustomAlert.show({ messageTitle: 'error', message: 'fileNotShown' })
    return isShown
  }
  return false
}

const noteViewing = ({ now }: FormSession) => {
  if (isOn(now.writeLog)) now.viewTimeLogStartTime = getFormatDateAndTime()
}

/** The file of a field; `read` gives the field's own value and what stands beside it. True when it is a document. */
export const viewField = (form: FormSession, field: FieldMeta, read: (companion?: string) => unknown) => {
  noteViewing(form)
  const path = String(read('filelocalpath') || read() || read('physicalpath') || '')
  const extension = extensionOf(path, isContent(path) ? undefined : read('fileextension'))
  const title = nameOfFile(read('filename') ?? field.labelname)
  return showFileType(extension, path, title, form.data)
}

const kindOf = ({ physicalpath, fileextension }: Dict) => extensionOf(String(physicalpath ?? ''), fileextension)

/** A file that was added to the record. Among several pictures the user can turn to the others. */
export const viewAttachment = (form: FormSession, file: Dict) => {
  noteViewing(form)
  const pictures = filesOf(form).filter((each) => isPictureKind(kindOf(each)))
  const place = pictures.indexOf(file)
  if (place >= 0) ImageViewer.show(pictures, { paramrealpath: 'physicalpath' }, place)
  else
    void showFileType(kindOf(file), String(file.physicalpath ?? ''), nameOfFile(file.filename ?? file.name), form.data)
}
