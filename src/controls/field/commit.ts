import type { Dict, FieldMeta } from '@/core/types'
import type { FieldPlace } from './place'

const running = new Set<Promise<unknown>>()
let finishTyping: (() => unknown) | undefined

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

/** The control in which the user is typing says how to end that; it takes it back when the focus leaves. */
export const startTyping = (finish: () => unknown) => {
  finishTyping = finish
  return () => {
    if (finishTyping === finish) finishTyping = undefined
  }
}

/** Buttons call it first: on a phone a text field keeps the focus, and its text, while a button is pressed. */
export const endTyping = () => void finishTyping?.()

/**
 * For saving and leaving: what is still being typed is written, and the promise ends when no change is at work any
 * more, so that the record holds what their handlers computed.
 */
export const settleFields = async (): Promise<void> => {
  endTyping()
  while (running.size) await Promise.all(running)
}
