import { type FieldPlace, type FileAction, fieldLabel, fieldTestID } from '@/controls/field'
import { askDelete } from '@/core/dialogs'
import type { AttachmentRecord, Dict, FieldMeta } from '@/core/types'
import { isOn } from '@/core/values'
import type { FormSession } from '../session'
import { addAttachments, uploadFile } from './addFile'
import { dropAttachment } from './attachments'
import { waysOf } from './kinds'
import { fileValues, stopSending, whereIn } from './takeFile'

/** The user wants another file in a field of a form, or none. */
export const handleFile = (
  form: FormSession,
  place: FieldPlace,
  field: FieldMeta,
  action: FileAction,
  chosen?: AttachmentRecord,
) => {
  const isOfRecord = field.rendertype === 'multiFile' && isOn(form.config.uploadedfiles)
  if (chosen) dropAttachment(form, chosen)
  else if (action === 'remove') {
    askDelete(fieldLabel(field), 'sureDelete', () => {
      stopSending(form, fieldTestID(place, field), place.row?.identity)
      delete (field as Dict)[`${field.paramrealpath}local`]
      const nothing = { name: '', size: '', type: '' } as never
      void place.commit(field, fileValues(place.pathOf(field), '', nothing))
    })
  } else if (isOfRecord) addAttachments(form, whereIn(place, field), false)
  else uploadFile(form, place, field, action === 'pick' ? waysOf(field) : [action])
}
