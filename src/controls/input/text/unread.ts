import { useEffect, useRef, useState } from 'react'
import { showToast } from '@/core/dialogs'
import { translateWith } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import { type FieldPlace, fieldLabel } from '../../field'

interface Unread {
  place: FieldPlace
  message: string
}
const boxes = new Set<Unread>()

/** What to tell who wants to save while a box has a text that could not be read: it is in no record. */
export const unreadIn = (isMeant: (place: FieldPlace) => boolean): string | undefined =>
  [...boxes].find(({ place }) => isMeant(place))?.message

/** A text that stays in its box, as it is no number. The user is told, once for each. */
export const useUnread = (place: FieldPlace, item: FieldMeta) => {
  const noted = useRef<Unread>(undefined)
  const [isThere, setThere] = useState(false)
  const note = (text?: string) => {
    const message = text === undefined ? undefined : `${fieldLabel(item)}: ${translateWith('notANumber', text)}`
    if (message === noted.current?.message) return
    if (noted.current) boxes.delete(noted.current)
    noted.current = message ? { place, message } : undefined
    if (noted.current) {
      boxes.add(noted.current)
      showToast(noted.current.message)
    }
    setThere(!!message)
  }
  useEffect(() => () => void (noted.current && boxes.delete(noted.current)), [])
  return { isThere, note }
}
