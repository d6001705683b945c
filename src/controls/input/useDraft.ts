import { useEffect, useRef, useState } from 'react'
import { noteKey, startTyping, type Tried } from '@/core/ui'
import { afterPress } from '@/platform/press'

/**
 * What is typed into a box. It is written when the user is done with it, and not at all when nothing was typed. It stays in
 * the box when `write` gives false: that is no text for the record. `put` shows the record with it to who only looks.
 */
export const useDraft = (write: (text: string) => unknown, put?: (text: string) => Tried | undefined) => {
  const [draft, setDraft] = useState<string | null>(null)
  // The same for the moment when the box is left: it has not been drawn again by then.
  const typed = useRef<string | null>(null)
  const stopTyping = useRef<(() => void) | null>(null)
  const lastWrite = useRef(write)
  lastWrite.current = write

  const drop = () => {
    typed.current = null
    setDraft(null)
  }
  const finish = () => {
    const text = typed.current
    if (text === null) return
    drop()
    if (lastWrite.current(text) !== false) return
    typed.current = text
    setDraft(text)
  }
  useEffect(() => () => stopTyping.current?.(), [])
  return {
    draft,
    /** The same at once: several keys can come before anything is drawn. */
    typed: () => typed.current,
    finish,
    drop,
    type: (text: string) => {
      noteKey()
      typed.current = text
      // A password manager fills boxes that have no focus.
      if (stopTyping.current) setDraft(text)
      else finish()
    },
    enter: () => {
      const tryOut = () => (typed.current === null ? undefined : put?.(typed.current))
      stopTyping.current = startTyping(finish, () => typed.current !== null, tryOut)
    },
    leave: () => {
      stopTyping.current?.()
      stopTyping.current = null
      // A script that follows may show or hide boxes above what is being pressed.
      afterPress(finish)
    },
  }
}
