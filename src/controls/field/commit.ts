import type { Dict, FieldMeta } from '@/core/types'
import type { FieldPlace } from './place'

const running = new Set<Promise<unknown>>()
let finishTyping: (() => unknown) | undefined

/** Writes a field's value and whatever stands beside it, and runs what the change calls for. Controls write no other way. */
export const commitField = (
  place: FieldPlace,
  field: FieldMeta,
  value: unknown,
  companions: Dict = {},
): Promise<void> => {
  const path = place.pathOf(field)
  const values: Dict = { [path]: value }
  for (const [suffix, companion] of Object.entries(companions)) values[path + suffix] = companion
  const change = place.commit(field, values)
  const ended = change.catch(() => {}).then(() => void running.delete(ended))
  running.add(ended)
  return change
}

/** The control in which the user is typing says how to end that; it takes it back when the focus leaves. */
export const startTyping = (finish: () => unknown) => {
  finishTyping = finish
  return () => {
    if (finishTyping === finish) finishTyping = undefined
  }
}

/**
 * For saving and leaving: what is still being typed is written, and the promise ends when no change is at work any
 * more, so that the record holds what their handlers computed.
 */
export const settleFields = async (): Promise<void> => {
  finishTyping?.()
  while (running.size) await Promise.all(running)
}
