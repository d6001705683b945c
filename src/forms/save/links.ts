import { noteLack, serverData } from '@/core/request'
import type { Dict } from '@/core/types'
import { asList, isBlank, isEmpty, isOn } from '@/core/values'
import { sendComment } from '../comments/comments'
import type { FormSession } from '../session'

/** Sends again what did not reach the server; gives whether it has now. */
export type Retry = () => Promise<boolean>

const accepted = async (command: string, parameters: Dict): Promise<boolean> => {
  const answer = await serverData(command, parameters, '', { quiet: true, once: true }).catch(() => undefined)
  return answer?.response.status === 'success'
}

/**
 * Links the attached files to the saved record. Where the form keeps the record's files, those that it has are named again:
 * the list is the whole.
 */
export const createFileMap = async (
  form: FormSession,
  record: Dict | undefined,
  structureId: unknown,
  files: Dict[] | undefined,
): Promise<Retry | undefined> => {
  const { config } = form
  const linked = asList<Dict>(files).filter(({ isNew }) => isNew || isOn(config.uploadedfiles))
  if (!linked.length) return undefined
  // Without it they would hang on nothing, and be lost behind a word of success.
  const recordId = isBlank(record?.id) ? form.data.id : record!.id
  if (isBlank(recordId)) {
    noteLack(String(config.metadatacode), '"id" of the saved record')
    return async () => false
  }
  const ecmContentMapDtl = linked.map(({ id }) => ({ contentId: id, refStructureId: structureId, recordId }))
  const link: Retry = async () => {
    const isLinked = await accepted('ecmContentMapHdr_001', { ecmContentMapDtl })
    // The next save does not link them again.
    const { now } = form
    if (isLinked && now.uploadedfiles) {
      now.uploadedfiles = asList<Dict>(now.uploadedfiles).map((file) =>
        linked.some(({ id }) => id === file.id) ? { ...file, isNew: false } : file,
      )
    }
    return isLinked
  }
  return (await link()) ? undefined : link
}

/** What was being written about the record goes with it. A new one has its id only now. */
export const sendWaitingComment = async (form: FormSession, record: Dict | undefined): Promise<Retry | undefined> => {
  const recordId = form.data?.id || record?.id
  if (isBlank(recordId)) return undefined
  const send: Retry = () => sendComment(form, recordId)
  return (await send()) ? undefined : send
}

/** Tells the checklist which record fills its entry in. One that was there before is known to it. */
export const setmetaCheckListParams = async (
  { config }: FormSession,
  record: Dict | undefined,
  isNew: boolean,
): Promise<Retry | undefined> => {
  const entry = config.checkListParams
  if (!entry || isBlank(entry) || (!isNew && !isEmpty(entry.trgrecordid))) return undefined
  entry.trgrecordid = record?.id
  const link: Retry = () => accepted('Create_MDRM_velmorant_001', entry)
  return (await link()) ? undefined : link
}
