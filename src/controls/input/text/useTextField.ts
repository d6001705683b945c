import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { Platform, type TextInputInstance } from 'react-native'
import { setFieldValue } from '@/core/display'
import type { FieldMeta } from '@/core/types'
import { startTyping } from '@/core/ui'
import { readPath } from '@/core/values'
import {
  commitField,
  fieldPath,
  fieldTestID,
  onFocusAsked,
  readField,
  useFieldState,
  usePlace,
  useWatched,
} from '../../field'
import { amountToEdit, checkDataType, isNumeric } from './textRules'

const selectAll = (box: TextInputInstance | null, text: string) =>
  Platform.OS === 'web' ? (box as HTMLInputElement | null)?.select() : box?.setSelection?.(0, text.length)

/** The text of a field and its life: shown as the record has it, typed into a draft, written when the user is done. */
export const useTextField = (item: FieldMeta) => {
  const place = usePlace()
  const state = useFieldState(item)
  const [editing, setEditing] = useState(false)
  const shown = useWatched((place) => {
    const value = readField(place, item)
    // Separators and the currency would be in the way of what is typed.
    if (editing && isNumeric(item)) return amountToEdit(value)
    const text = setFieldValue(value, item, place.record())
    return typeof text === 'object' || text === undefined ? '' : String(text)
  })
  const input = useRef<TextInputInstance>(null)
  const [draft, setDraft] = useState<string | null>(null)
  // What is typed now, for the moment when the field is left; null while nothing was.
  const typed = useRef<string | null>(null)
  const stopTyping = useRef<(() => void) | null>(null)

  const write = (text: string) => {
    typed.current = null
    const cleaned = checkDataType(text, item.datatype)
    if (cleaned !== String(readField(place, item) ?? '')) void commitField(place, item, cleaned)
  }
  const finish = () => {
    const text = typed.current
    if (text !== null) write(text)
    setDraft(null)
  }

  useEffect(() => {
    if (state.focus) input.current?.focus()
  }, [state.focus])
  useEffect(() => () => stopTyping.current?.(), [])
  // The amount has just changed its shape, which takes the selection away.
  useLayoutEffect(() => {
    if (editing && isNumeric(item)) selectAll(input.current, shown)
  }, [editing])
  const id = fieldTestID(place, item)
  useEffect(() => (state.editable ? onFocusAsked(id, () => input.current?.focus()) : undefined), [id, state.editable])

  return {
    place,
    state,
    text: draft ?? shown,
    input: {
      ref: input,
      value: draft ?? shown,
      editable: state.editable,
      selectTextOnFocus: isNumeric(item),
      ...(place.next && { returnKeyType: 'next' as const, blurOnSubmit: false }),
      onChangeText: (text: string) => {
        const cleaned = checkDataType(text, item.datatype)
        if (stopTyping.current) setDraft(cleaned)
        typed.current = cleaned
        // A password manager fills fields in that have no focus.
        if (!stopTyping.current) write(cleaned)
      },
      onFocus: () => {
        stopTyping.current = startTyping(finish)
        setEditing(state.editable)
        const asked = readPath(place.expression(), fieldPath(item))
        if (asked?.focus) asked.focus = false
      },
      // Enter is done with the text; in a browser the field keeps the focus then.
      onSubmitEditing: () => {
        finish()
        place.next?.(item)
      },
      onBlur: () => {
        stopTyping.current?.()
        stopTyping.current = null
        setEditing(false)
        finish()
      },
    },
    finish,
    clear: () => {
      typed.current = null
      setDraft(null)
      void commitField(place, item, '')
    },
  }
}

export type TextFieldState = ReturnType<typeof useTextField>
