import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { Platform } from 'react-native'
import type { FieldMeta, ScreenConfig } from '../types'
import type { RowIdentity } from '../values'
import { isSecondPress } from './secondPress'

/** Where there is a keyboard, text boxes can take the focus by themselves: a phone's would cover half the screen. */
export const hasKeyboard = () =>
  Platform.OS === 'web' && !!window.matchMedia?.('(hover: hover) and (pointer: fine)').matches

/** A record with what is being typed in it. */
export interface Tried {
  config: ScreenConfig
  field: FieldMeta
  /** The row that the field belongs to, where it does to one. */
  row?: RowIdentity
  record: object
  takeBack: () => void
}

let finishTyping: (() => unknown) | undefined
let hasDraft = () => false
let tryOut: () => Tried | undefined = () => undefined

/** The text box in which the user is typing says how to end that; it takes it back when the focus leaves. */
export const startTyping = (finish: () => unknown, isUnwritten = () => false, put: typeof tryOut = () => undefined) => {
  finishTyping = finish
  hasDraft = isUnwritten
  tryOut = put
  return () => {
    if (finishTyping === finish) finishTyping = undefined
  }
}

/** For a box whose text is written key by key: nothing is left to do when its typing ends. */
export const useTyping = () => {
  const stop = useRef<(() => void) | undefined>(undefined)
  useEffect(() => () => stop.current?.(), [])
  return {
    enter: () => {
      stop.current = startTyping(() => {})
    },
    leave: () => stop.current?.(),
  }
}

/** The next key can come at any moment. */
export const isInTextBox = () => !!finishTyping

let lastKey = Number.NEGATIVE_INFINITY
export const noteKey = () => {
  lastKey = performance.now()
}
/** Somebody is in the middle of a word: work that can wait should. */
export const isTyping = () => performance.now() - lastKey < 400

/** What takes the keyboard now leaves only the half of an amount in its box. */
export const isMidWord = () => isInTextBox() && isTyping()

/** Runs it when nobody is in the middle of a word any more. Gives how to call that off. */
export const afterWord = (goOn: () => void, pause = 0): (() => void) => {
  const look = () => {
    if (isMidWord()) timer = setTimeout(look, 100)
    else goOn()
  }
  let timer = setTimeout(look, pause)
  return () => clearTimeout(timer)
}

/** What leads on from one box to the next does not wait for what the box has written already. */
export const afterDraft = (goOn: () => void): (() => void) | undefined =>
  isMidWord() && hasDraft() ? afterWord(goOn) : void goOn()

/** For what takes another's place on the screen, and may take along the box in which somebody is in the middle of a word. */
export const useAfterDraft = <Value>(value: Value, isHeld: boolean): Value => {
  const [shown, setShown] = useState(value)
  useLayoutEffect(() => (isHeld ? undefined : afterDraft(() => setShown(value))), [value, isHeld])
  return shown
}

export const wordEnded = async () => {
  if (isMidWord()) await new Promise<void>((goOn) => afterWord(goOn))
}

export const endTyping = () => void finishTyping?.()

/** For who only looks at a record, while the user goes on typing: no script hears of it. */
export const tryTyped = (): Tried | undefined => (finishTyping ? tryOut() : undefined)

/** In a browser a press on a text box reaches everything that the box stands in. */
export const isForText = (event: { target?: unknown } | undefined) =>
  !!(event?.target as Partial<Element> | undefined)?.matches?.('input:not([readonly]), textarea:not([readonly])')

/** On a phone a text box keeps the focus, and its text, while something else is pressed: that has to find the text written. */
export const withTypingEnded = <Event>(press: ((event: Event) => unknown) | null | undefined, spot?: string) =>
  press
    ? (event: Event) => {
        const pressed = spot ? { ...(event as object), currentTarget: spot } : (event as object)
        if (isForText(event as { target?: unknown }) || isSecondPress(pressed)) return
        endTyping()
        press(event)
      }
    : undefined
