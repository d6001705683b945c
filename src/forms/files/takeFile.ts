import { type ComingFile, type FieldPlace, fieldLabel, fieldTestID } from '@/controls/field'
import { translate } from '@/core/language'
import { fileUploadServer } from '@/core/request'
import type { AttachmentRecord, Dict, FieldMeta } from '@/core/types'
import { isSameRow, type RowIdentity } from '@/core/values'
import type { Sending } from '@/platform/sendForm'
import { editedRows } from '../rows/layers'
import type { FormSession } from '../session'
import { Refused, type Transfer, transfersOf } from '../transfers'

/** Stores a file and gives the server's path of it; servers put folders of their own before that. */
export const storedPath = async (file: AttachmentRecord, sending?: Sending): Promise<string> => {
  const { path = '', name = '', mime } = file
  const answer: any = await fileUploadServer({ uri: path, type: mime, name }, sending)
  const { status, files, text } = answer.response ?? answer
  if (status === 'error' && text) throw new Refused(text)
  if (status !== 'success' || !files) throw new Error('retry')
  return String(files).slice(Math.max(0, String(files).lastIndexOf('storage')))
}

/** The value of a file field and what stands beside it. */
export const fileValues = (path: string, stored: string, { name, size, type }: AttachmentRecord): Dict => ({
  [path]: stored,
  [`${path}filename`]: name,
  [`${path}size`]: size,
  [`${path}fileextension`]: type,
  [`${path}filelocalpath`]: stored,
})

export type Where = Pick<Transfer, 'at' | 'row'>
export const whereIn = (place: FieldPlace, field: FieldMeta): Where => ({
  at: () => fieldTestID(place, field),
  row: place.row?.identity,
})

/**
 * What is on its way to the field is wanted no more: the user has chosen another file, or none. Files that were sent before
 * their row was opened come nevertheless while it can still be given up.
 */
export const stopSending = (form: FormSession, field: string, row?: RowIdentity) => {
  const edited = editedRows(form).find(({ ref }) => isSameRow(ref.row, row))
  for (const { id, stop } of transfersOf(form).toField(field)) {
    if (edited && id <= edited.sentBefore) edited.outdated.push(stop)
    else stop()
  }
}

/** Sends a file that a control has made, such as a recording, and writes the field. */
export const takeFile = (form: FormSession, place: FieldPlace, field: FieldMeta, coming: ComingFile) => {
  const where = whereIn(place, field)
  // A save would send one that got stuck earlier, and put it in the place of this one.
  stopSending(form, where.at(), where.row)
  return transfersOf(form).add({ name: fieldLabel(field) || translate('audio'), ...where }, async (sending) => {
    const file = await coming
    if (!file) return
    const stored = await storedPath(file, sending)
    await place.commit(field, fileValues(place.pathOf(field), stored, file))
  })
}
