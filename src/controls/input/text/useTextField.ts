import { type RefObject, useEffect, useLayoutEffect, useReducer, useRef, useState } from 'react'
import { Platform, type TextInputInstance, type TextInputKeyPressEvent } from 'react-native'
import { showToast } from '@/core/dialogs'
import { setFieldValue } from '@/core/display'
import { translateWith } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import { afterDraft, hasKeyboard } from '@/core/ui'
import { enterBox } from '@/core/ui/enterBox'
import { readPath, writePath } from '@/core/values'
import { focusNextRow, isBackFromWindow, isLedByKeys, takeFocus } from '@/platform/focus'
import { isText } from '@/platform/textKey'
import {
  commitField,
  type FieldPlace,
  type FieldState,
  fieldLabel,
  fieldPath,
  fieldTestID,
  isCode,
  isShown,
  onFocusAsked,
  readField,
  textState,
  useComplaint,
  usePlace,
  useWatched,
} from '../../field'
import { useDraft } from '../useDraft'
import { isNumeric, isWhole, maySign, readNumber, typedNumber } from './numbers'
import { amountToEdit, inMinutes, isFormatted, isMasked, typedText } from './textRules'
import { useUnread } from './unread'
import { useScanned } from './useScanned'

type BoxRef = RefObject<TextInputInstance | null>

/** In a browser `selectTextOnFocus` comes late, over what is typed already: there this is called on focus. */
export const selectsOnFocus = Platform.OS !== 'web'
export const selectAll = (box: TextInputInstance | null, text: string) =>
  Platform.OS === 'web' ? (box as HTMLInputElement | null)?.select() : box?.setSelection?.(0, text.length)

/** The Tab key selects all of a text: what is typed next takes its place. */
const isAllSelected = (box: TextInputInstance | null) => {
  if (Platform.OS !== 'web') return false
  const { value, selectionStart, selectionEnd } = box as unknown as HTMLInputElement
  return !!value && selectionStart === 0 && selectionEnd === value.length
}

/** In a browser a text that is not taken as it was typed would leave the caret at its end, where nobody writes. */
const keepCaret = (box: TextInputInstance | null, taken: string) => {
  if (Platform.OS !== 'web' || !box) return
  const field = box as unknown as HTMLInputElement
  const { value, selectionEnd } = field
  if (value === taken || selectionEnd === null) return
  const at = Math.max(0, taken.length - value.length + selectionEnd)
  field.value = taken
  field.setSelectionRange(at, at)
}

/** What is typed next can take the place of all that is in the box: as long as it does, all of that stays selected. */
const useSelection = (input: BoxRef, text: string, shown: string, editing: boolean) => {
  const replaces = useRef(false)
  const [again, selectAgain] = useReducer((times: number) => times + 1, 0)
  // An amount has just changed its shape, or a script writes into the box before the user does: both take the selection away.
  // A phone selects nothing before it has the answer to the last key.
  useLayoutEffect(() => {
    if (editing && replaces.current) selectAll(input.current, text)
  }, [editing, shown, again])
  return { replaces, selectAgain }
}

/** What is typed is a draft until the user is done. What the field cannot take stays in the box, and the user is told. */
const useTyped = (place: FieldPlace, item: FieldMeta, { editable }: FieldState) => {
  const noteUnread = useUnread(place, fieldTestID(place, item))
  const [unread, setUnread] = useState<string>()
  const readTyped = (text: string, stored: unknown) => {
    if (isNumeric(item)) return readNumber(text, item, stored)
    return item.datatype === 'decimal_to_time' ? inMinutes(text) : typedText(text, stored)
  }
  const put = (text: string) => {
    const [record, path] = [place.record(), place.pathOf(item)]
    const stored = readPath(record, path)
    const read = readTyped(text, stored)
    if (read === undefined || read === String(stored ?? '')) return undefined
    writePath(record, path, read)
    const takeBack = () => void writePath(record, path, stored)
    return { config: place.config(), field: item, row: place.row?.identity, record, takeBack }
  }
  const typing = useDraft((text) => {
    const stored = readField(place, item)
    const read = readTyped(text, stored)
    const message =
      read === undefined
        ? [fieldLabel(item), translateWith(isWhole(item) ? 'notAWholeNumber' : 'notANumber', text)]
            .filter(Boolean)
            .join(': ')
        : undefined
    noteUnread(message)
    setUnread(message)
    if (message && message !== unread) showToast(message)
    if (read === undefined) return false
    if (read !== String(stored ?? '') || place.countsTyping?.(item)) void commitField(place, item, read)
  }, put)
  const forget = () => {
    typing.drop()
    noteUnread()
    setUnread(undefined)
  }
  // Nobody can mend it in a box that a script has locked.
  useEffect(() => {
    if (unread && !editable) forget()
  }, [unread, editable])
  return { ...typing, isUnread: !!unread, forget }
}
type Typed = ReturnType<typeof useTyped>

/** Scripts give a box the focus, and take away one that has it. Gives what to call as soon as the focus has come. */
const useFocus = (place: FieldPlace, item: FieldMeta, state: FieldState, input: BoxRef, { draft, finish }: Typed) => {
  // A script can ask for the focus again: also where the box had it already, the first time is over.
  const [, lookAgain] = useReducer((times: number) => times + 1, 0)
  const noteFocused = () => {
    const asked = readPath(place.expression(), fieldPath(item))
    if (!asked?.focus) return
    asked.focus = false
    lookAgain()
  }
  const focus = () => {
    takeFocus(input.current)
    noteFocused()
  }
  useEffect(() => {
    if (!state.focus) return undefined
    // Who is typing there already is not called back once the word has ended: its Enter can have led on by then.
    return input.current?.isFocused() ? void focus() : afterDraft(focus)
  }, [state.focus])
  const id = fieldTestID(place, item)
  useEffect(() => (state.editable ? onFocusAsked(id, () => enterBox(input.current)) : undefined), [id, state.editable])
  // A script takes the box away in which somebody is about to type: that is meant for the next one. One that only says so,
  // while it still waits for the server, may yet say otherwise. In a browser lists see to it themselves.
  const isInList = Platform.OS === 'web' && place.kind === 'groupRow'
  const takenAway = useRef(() => {})
  takenAway.current = () => {
    const [group] = fieldPath(item).split('.')
    const isGone = !isShown(place, item) || readPath(place.expression(), `${group}hideShow`) === 'hide'
    // Where only another tab has come, what was typed is still wanted.
    if (!isGone) {
      if (draft !== null) setTimeout(finish)
    } else if (draft === null && !isInList && input.current?.isFocused()) setTimeout(() => place.enterNext?.(item))
  }
  useLayoutEffect(() => () => takenAway.current(), [])
  return noteFocused
}

/** The text of a field and its life: shown as the record has it, typed into a draft, written when the user is done. */
export const useTextField = (item: FieldMeta) => {
  const place = usePlace()
  const state = useWatched((own) => textState(own, item))
  const [editing, setEditing] = useState(false)
  const shown = useWatched((place) => {
    const value = readField(place, item)
    // Separators and the currency would be in the way of what is typed.
    if (editing && isFormatted(item)) return amountToEdit(value)
    if (editing && isMasked(item)) return String(value ?? '')
    // What a script has counted reads as what the server sends.
    const text = setFieldValue(value === 0 ? '0' : value, item, place.record())
    return typeof text === 'object' || text === undefined ? '' : String(text)
  })
  const input = useRef<TextInputInstance>(null)
  const typing = useTyped(place, item, state)
  const text = typing.draft ?? shown
  const noteFocused = useFocus(place, item, state, input, typing)
  const { replaces, selectAgain } = useSelection(input, text, shown, editing)
  const complaint = useComplaint(!!typing.draft?.trim())
  const { isScanned, noteSigns, noteEnter } = useScanned(fieldTestID(place, item))
  /** One code after the other is looked for there. */
  const isSearch = place.kind === 'criteria'
  /** Who comes back to it enters another one, and goes on with none. */
  const isEnteredAnew = isNumeric(item) || isCode(item) || isScanned

  const type = (text: string) => {
    const stored = readField(place, item)
    const before = typing.typed() ?? shown
    // A remark that Tab has selected can be gone on with, too.
    const isOther = replaces.current && (isSearch || isEnteredAnew)
    noteSigns(text.length - (isOther ? 0 : before.length))
    replaces.current = false
    const typed = isNumeric(item) ? typedNumber(text, before, item, stored) : typedText(text, stored)
    keepCaret(input.current, typed)
    if (!isNumeric(item) || typed !== before) typing.type(typed)
  }
  const finish = () => {
    const isSame = text === shown
    const isUntouched = typing.typed() === null
    typing.finish()
    // Looking for the same once more, after that has failed, tries it again.
    if (isSame && (place.hasFailed?.() || (text && isUntouched && place.canAskAgain?.(item))))
      void commitField(place, item, String(readField(place, item) ?? ''))
  }
  return {
    place,
    state,
    text,
    /** For the keypad of an iPhone, which has no minus. */
    changeSign:
      Platform.OS === 'ios' && editing && isNumeric(item) && maySign(item, readField(place, item))
        ? () => typing.type(text.startsWith('-') ? text.slice(1) : `-${text}`)
        : undefined,
    input: {
      ...complaint,
      ...(typing.isUnread && { 'aria-invalid': true }),
      ref: input,
      value: text,
      editable: state.editable,
      selectTextOnFocus: isEnteredAnew && selectsOnFocus,
      ...(place.next && { returnKeyType: 'next' as const }),
      // Only at Enter it is known whether a scanner goes on in the box.
      ...((place.next || isSearch) && { blurOnSubmit: false }),
      onChangeText: type,
      // Tab stops at locked boxes, too, where what is typed would be lost: it is meant for the next one. A user who has
      // pressed the box means this one. Behind the last one of a form there can be lists with boxes of their own.
      ...(!state.editable && {
        onKeyPress: ({ nativeEvent }: TextInputKeyPressEvent) =>
          void (isText(nativeEvent) && isLedByKeys() && (place.enterNext?.(item) || focusNextRow())),
      }),
      onFocus: () => {
        typing.enter()
        if (!isBackFromWindow()) replaces.current = isEnteredAnew || !text || isAllSelected(input.current)
        setEditing(state.editable)
        noteFocused()
      },
      // Enter is done with the text; in a browser the field keeps the focus then.
      onSubmitEditing: () => {
        const isOfScanner = noteEnter(typing.typed() ?? '')
        finish()
        // What is typed next takes its place, also where the script has not emptied the field yet.
        if (isSearch ? isOfScanner : place.next?.(item) === false) {
          replaces.current = true
          selectAgain()
        } else if (isSearch && Platform.OS !== 'web') input.current?.blur()
      },
      onBlur: () => {
        setEditing(false)
        typing.leave()
      },
    },
    /** By the button for that. Whoever presses it in an empty box wants to write there. */
    search: () => {
      finish()
      if (!text && !shown) takeFocus(input.current)
    },
    clear: () => {
      typing.forget()
      void commitField(place, item, '')
      // The button goes, and would take the focus along.
      if (hasKeyboard()) takeFocus(input.current)
    },
  }
}

export type TextFieldState = ReturnType<typeof useTextField>
