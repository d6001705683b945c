import { type FieldPlace, type FileAction, fieldTestID, readField } from '@/controls/field'
import type { FieldMeta } from '@/core/types'
import { isOn } from '@/core/values'
import { changeHandler } from '../handlers'
import type { FormSession } from '../session'
import { addAttachments, stopSending, uploadFile } from './addFile'
import { attachmentsOf } from './attachments'
import { waysOf } from './kinds'
import { viewAttachment, viewField } from './showFile'
import { fileValues } from './takeFile'

const view = async (form: FormSession, place: FieldPlace, field: FieldMeta) => {
  const isDocument = await viewField(form, field, (companion) => readField(place, field, companion))
  // Scripts can ask for more once a document was read.
  if (isDocument && form.isOpen && changeHandler(form.expression, field)) await place.commit(field, {})
}

/** What the user wants of a file or picture field of a form. */
export const handleFile = (form: FormSession, place: FieldPlace, field: FieldMeta, action: FileAction) => {
  if (typeof action === 'object') {
    const file = attachmentsOf(form)[action.viewAdded]
    if (file) viewAttachment(form, file)
    return
  }
  const isOfRecord = field.rendertype === 'multiFile' && isOn(form.config.uploadedfiles)
  if (action === 'view') void view(form, place, field)
  else if (action === 'remove') {
    stopSending(form, fieldTestID(place, field), place.row?.identity)
    delete field[`${field.paramrealpath}local`]
    const nothing = { name: '', size: '', type: '' } as never
    void place.commit(field, fileValues(place.pathOf(field), '', nothing))
  } else if (isOfRecord) addAttachments(form, field.paramrealpath ?? '', false)
  else uploadFile(form, place, field, action === 'pick' ? waysOf(field) : [action])
}
