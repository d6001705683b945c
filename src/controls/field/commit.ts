import type { Dict, FieldMeta } from '@/core/types'
import { endTyping } from '@/core/ui'
import type { FieldPlace } from './place'

const running = new Set<Promise<unknown>>()

/** Writes values by path and runs what the change of this field calls for. Controls write no other way. */
export const commitValues = (place: FieldPlace, field: FieldMeta, values: Dict): Promise<void> => {
  const change = place.commit(field, values)
  const ended = change.catch(() => {}).then(() => void running.delete(ended))
  running.add(ended)
  return change
}

/** The same for the field's own value. */
export const commitField = (place: FieldPlace, field: FieldMeta, value: unknown): Promise<void> =>
  commitValues(place, field, { [place.pathOf(field)]: value })

/**
 * For saving and leaving: what is still being typed is written, and the promise ends when no change is at work any
 * more, so that the record holds what their handlers computed.
 */
export const settleFields = async (): Promise<void> => {
  endTyping()
  while (running.size) await Promise.all(running)
}
