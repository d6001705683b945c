import { serverData } from '@/core/request'
import type { Dict, ServerResponse } from '@/core/types'
import { asList, isBlank, isEmpty, isOn } from '@/core/values'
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
  { config, now }: FormSession,
  record: Dict | undefined,
  structureId: unknown,
  files: Dict[] = now.uploadedfiles ?? [],
): Promise<Retry | undefined> => {
  const linked = asList<Dict>(files).filter(({ isNew }) => isNew || isOn(config.uploadedfiles))
  if (!linked.length) return undefined
  const ecmContentMapDtl = linked.map(({ id }) => ({
    contentId: id,
    refStructureId: structureId,
    recordId: record?.id,
  }))
  const link: Retry = () => accepted('ecmContentMapHdr_001', { ecmContentMapDtl })
  const isLinked = await link()
  if (isLinked && now.uploadedfiles === files) now.uploadedfiles = files.map((file) => ({ ...file, isNew: false }))
  return isLinked ? undefined : link
}

/** Tells the checklist which record fills its entry in. */
export const setmetaCheckListParams = async (
  { config }: FormSession,
  response: ServerResponse['response'],
): Promise<Retry | undefined> => {
  const entry = config.checkListParams
  if (!entry || isBlank(entry) || !isEmpty(entry.trgrecordid)) return undefined
  entry.trgrecordid = response.result?.id
  const link: Retry = () => accepted('Create_MDRM_velmorant_001', entry)
  return (await link()) ? undefined : link
}
