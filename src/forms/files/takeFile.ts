import type { FieldPlace } from '@/controls/field'
import { CustomAlert, LoaderModal } from '@/core/dialogs'
import { fileUploadServer } from '@/core/request'
import type { AttachmentRecord, FieldMeta } from '@/core/types'

/** The server's path of what was sent; servers put folders of their own before it. */
const storedPath = async ({ path = '', name = '', mime }: AttachmentRecord): Promise<string | undefined> => {
  const answer: any = await fileUploadServer({ uri: path, type: mime, name })
  const { status, files } = answer.response ?? answer
  return status === 'success' && files
    ? String(files).slice(Math.max(0, String(files).lastIndexOf('storage')))
    : undefined
}

/** Sends a file that is there already, such as a recording, and writes the field. False when it did not arrive. */
export const takeFile = async (place: FieldPlace, field: FieldMeta, file: AttachmentRecord): Promise<boolean> => {
  LoaderModal.show()
  const stored = await storedPath(file)
    .catch(() => undefined)
    .finally(LoaderModal.hide)
  if (!stored) {
    CustomAlert.show({ message: 'retry', messageTitle: 'warning' })
    return false
  }
  const path = place.pathOf(field)
  await place.commit(field, {
    [path]: stored,
    [`${path}filename`]: file.name,
    [`${path}size`]: file.size,
    [`${path}fileextension`]: file.type,
    [`${path}filelocalpath`]: stored,
  })
  return true
}
