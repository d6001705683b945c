import { fieldName, fieldPath } from '@/controls/field'
import { askDelete } from '@/core/dialogs'
import { getToMimeType, isPictureKind, nameOfFile, type PickedItem } from '@/core/files'
import { translateWith } from '@/core/language'
import { queue } from '@/core/order'
import { serverData } from '@/core/request'
import type { AttachmentRecord, Dict, FieldMeta } from '@/core/types'
import { asList, firstRecord, isBase64, isBlank, isEmpty, isOn, removeAggregate } from '@/core/values'
import { largestContent, readFileContent } from '@/platform/fileContent'
import type { Sending } from '@/platform/sendForm'
import { getProcessValue } from '@/session'
import { publishData } from '../publish'
import { recordsOf } from '../rowGroup'
import type { FormSession } from '../session'
import { type FileTurn, Refused } from '../transfers'

// Files that belong to the record as a whole. Each is stored by itself, and linked to the record when that is saved.

const attachmentView = '1564464432032383'
/** A file travels in the command itself. */
const patience = 180_000

const afterLast = (text: string, mark: string) => text.slice(text.lastIndexOf(mark) + 1)

/** What can be shown: content that travelled as a text, or where the file is stored. */
const shown = (row: Dict): AttachmentRecord => {
  const path = String(row.physicalpath ?? '')
  const content = afterLast(path, '♠')
  if (!path.includes('♠') || !isBase64(content)) return { ...row, basedata: path }
  const address = `data:${getToMimeType(path.slice(0, path.lastIndexOf('♠')).toLowerCase())};base64,${content}`
  return { ...row, basedata: address, physicalpath: address }
}

/** The files that a save links to the record. */
export const attachmentsOf = ({ now }: FormSession): AttachmentRecord[] => asList<AttachmentRecord>(now.uploadedfiles)

const isSame = (one: AttachmentRecord, other: AttachmentRecord) =>
  (['id', 'physicalpath'] as const).some((name) => !isBlank(one[name]) && String(one[name]) === String(other[name]))

const others = (files: AttachmentRecord[], known: AttachmentRecord[]) =>
  files.filter((file) => !known.some((each) => isSame(each, file)))

/** These, and what the server has shown of the record besides. */
export const filesOf = (form: FormSession): AttachmentRecord[] => {
  const known = attachmentsOf(form)
  return [...known, ...others(asList<AttachmentRecord>(form.now.filesData?.filedtl), known)]
}

/** Where a form shows the record's files: in a group, or in a field without a value of its own. */
export const filesGroup = 'pfprocessfilewidget'
const filesFields = [filesGroup, 'multifile']

/** It has nothing of its own there to be saved, and nothing is missing: the record has a file. */
export const isFilledByFiles = (form: FormSession, field: FieldMeta) => {
  const { config, data } = form
  const path = fieldPath(field)
  const [name] = path.split('.')
  const showsFiles = field.datatype === 'multi_file' && isOn(config.uploadedfiles)
  const isFree = filesFields.includes(name)
    ? isEmpty(data[name])
    : showsFiles && recordsOf(config, path, data).every((record) => isEmpty(record[fieldName(field)]))
  return isFree && filesOf(form).length > 0
}

/** Scripts and the save find the files in the form's record, too. */
const put = (form: FormSession, files: AttachmentRecord[]) => {
  form.now.uploadedfiles = files
  form.data[filesGroup] = files
  publishData(form)
  // Those that the record has already are nothing that the user could lose.
  form.noteLoadedPart(
    filesGroup,
    files.filter(({ isNew }) => !isNew),
  )
}

/** The form has these too, each once; what the user has added meanwhile stays. */
const add = (form: FormSession, files: AttachmentRecord[]) => {
  const known = attachmentsOf(form)
  put(form, [...known, ...others(files, known)])
}

/** Reads the files that the record has. Nobody waits for it. */
export const loadAttachments = async (form: FormSession): Promise<void> => {
  const { config, data } = form
  if (!isOn(config.uploadedfiles) || isBlank(data?.id)) return
  const asked = { systemmetagroupid: attachmentView, recid: data.id, ignorePermission: '1' }
  const rows = removeAggregate(await getProcessValue('PL_MDVIEW_004', asked).catch(() => null))
  // This list has sizes as they were sent, in bytes.
  const files = asList<Dict>(rows).map((row) => ({ size: row.filesize, ...shown(row) }))
  if (files.length && !form.values.isLeft) add(form, files)
}

/** The same for a form that shows them in a widget of its own, by the structure that its records belong to. */
export const getFiles = async (form: FormSession): Promise<void> => {
  const { config, data } = form
  if (isBlank(config.refmetagroupid) || isBlank(data?.id)) return
  const asked = { filterStructureId: config.refmetagroupid, filterRecordId: data.id }
  const answer = firstRecord(await getProcessValue('getFile_004', asked).catch(() => undefined))
  if (form.values.isLeft) return
  form.now.filesData = answer && { ...answer, filedtl: asList<Dict>(answer.filedtl).map(shown) }
  publishData(form)
}

const send = async (command: string, parameters: Dict, signal?: AbortSignal): Promise<Dict> => {
  const { response } = await serverData(command, parameters, '', { quiet: true, once: true, patience, signal })
  if (response.status !== 'success') throw response.text ? new Refused(response.text) : new Error('retry')
  return (response.result ?? {}) as Dict
}

/** The phone holds the content of each while it is sent: several at once would be too much for it. */
const oneByOne = queue()

const contentOf = async ({ data, path, size }: PickedItem) => {
  if (size > largestContent) throw new Refused(translateWith('fileTooLarge', String(largestContent / 1_000_000)))
  return data ?? (await readFileContent(path)).base64
}

/** Files that the server has stored, by what was sent: when only their link has failed, they are not sent another time. */
const stored = new WeakMap<PickedItem, Dict>()

/** Stores a file for the form's record. With `atOnce` it belongs to the record now, if there is one, and not only when it is saved. */
export const attach = async (
  form: FormSession,
  item: PickedItem & { name: string },
  atOnce: boolean,
  { signal }: Sending,
  turn: FileTurn = async () => true,
) => {
  const fileextension = afterLast(item.name, '.')
  const file: AttachmentRecord = {
    name: item.name,
    filename: item.name,
    size: item.size,
    filesize: Math.ceil(item.size / 1024),
    fileextension,
    isphoto: isPictureKind(fileextension) ? '1' : '0',
  }
  const store = async () => {
    if (signal?.aborted) throw new Error('Given up')
    const content = await contentOf(item)
    const parameters = {
      isphoto: file.isphoto,
      physicalPath: isEmpty(form.data.cameraoptions) ? `${fileextension}♠${content}` : content,
      fileName: item.name,
      filesize: item.size,
      fileextension,
      processmetaDataCode: form.config.metadatacode,
    }
    const answer = await send('FILE_CREATE_001', parameters, signal)
    if (isBlank(answer.id)) throw new Error('retry')
    stored.set(item, answer)
    return answer
  }
  const created = stored.get(item) ?? (await oneByOne(store))
  if (!(await turn())) return
  const isLinked = atOnce && !isBlank(form.data.id)
  if (isLinked) {
    const link = { contentId: created.id, refStructureId: form.config.refmetagroupid, recordId: form.data.id }
    await send('ecmContentMapHdr_001', { ecmContentMapDtl: [link] }, signal)
  }
  add(form, [
    { ...file, id: created.id, physicalpath: created.physicalpath ?? item.path, basedata: item.path, isNew: !isLinked },
  ])
}

/** Takes away a file that no record has yet. One touch beside it is soon done, and nobody may be able to take the photo again. */
export const dropAttachment = (form: FormSession, file: AttachmentRecord) =>
  askDelete(nameOfFile(file.filename ?? file.name), 'sureDelete', () =>
    put(
      form,
      attachmentsOf(form).filter((each) => each !== file),
    ),
  )
