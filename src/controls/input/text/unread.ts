import { useEffect, useRef } from 'react'
import type { FieldPlace } from '../../field'

interface Unread {
  place: FieldPlace
  message: string
}
const boxes = new Set<Unread>()

/** What to tell who wants to save while a box holds something that is in no record. */
export const unreadIn = (isMeant: (place: FieldPlace) => boolean): string | undefined =>
  [...boxes].find(({ place }) => isMeant(place))?.message

/** For a box that holds something back: it says what to tell, and with nothing that all of it is in the record. */
export const useUnread = (place: FieldPlace) => {
  const noted = useRef<Unread>(undefined)
  const note = (message?: string) => {
    if (noted.current) boxes.delete(noted.current)
    noted.current = message ? { place, message } : undefined
    if (noted.current) boxes.add(noted.current)
  }
  useEffect(() => note, [])
  return note
}
