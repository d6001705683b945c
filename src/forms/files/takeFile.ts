import { type FieldPlace, fieldTestID } from '@/controls/field'
import { CustomAlert, LoaderModal } from '@/core/dialogs'
import { fileUploadServer } from '@/core/request'
import { loginUserInfo } from '@/core/sessionUser'
import type { AttachmentRecord, Dict, FieldMeta } from '@/core/types'
import type { Sending } from '@/platform/sendForm'
import type { FormSession } from '../session'
import { Refused, transfersOf } from '../transfers'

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

/**
 * Sends a file that is there already, such as a recording, and writes the field. False when it did not arrive, or was given
 * up: the caller keeps it. One that the end of the session has stopped waits with its form.
 */
export const takeFile = async (form: FormSession, place: FieldPlace, field: FieldMeta, file: AttachmentRecord) => {
  const transfers = transfersOf(form)
  const at = fieldTestID(place, field)
  const about = { name: file.name ?? '', at: () => at, row: place.row?.identity }
  let isGivenUp = false
  const sent = transfers.add(about, async (sending) => {
    const stored = await storedPath(file, sending)
    await place.commit(field, fileValues(place.pathOf(field), stored, file))
    // Its scripts were at work already.
    isGivenUp = false
  })
  const { stop } = transfers.now().at(-1)!
  const giveUp = () => {
    isGivenUp = true
    stop()
  }
  LoaderModal.show(giveUp, true)
  const failed = await sent
  LoaderModal.hide()
  if (isGivenUp) return false
  if (!failed || !loginUserInfo?.sessionid) return true
  failed.stop()
  CustomAlert.show({ message: failed.reason ?? 'retry', messageTitle: 'warning' })
  return false
}
