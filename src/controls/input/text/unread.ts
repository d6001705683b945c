import { useEffect, useRef } from 'react'
import type { FieldPlace } from '../../field'

interface Unread {
  place: FieldPlace
  message: string
  /** Names the box that has gone while another tab is open. */
  gone?: string
  /** Names what somebody is saying there. */
  spoken?: string
}
const boxes = new Set<Unread>()

/** What to tell who wants to save while a box holds something that is in no record. */
export const unreadIn = (isMeant: (place: FieldPlace) => boolean): string | undefined => {
  const found = [...boxes].find(({ place }) => isMeant(place))
  // Nothing is left to mend in a box that has gone: once is enough.
  if (found?.gone) boxes.delete(found)
  return found?.message
}

/** What is being said into these boxes: nobody else has it yet. */
export const spokenIn = (isMeant: (place: FieldPlace) => boolean): string[] =>
  [...boxes].flatMap(({ place, spoken }) => (spoken && isMeant(place) ? [spoken] : []))

/** For a box that holds something back: it says what to tell, and with nothing that all of it is in the record. */
export const useUnread = (place: FieldPlace, id?: string) => {
  const noted = useRef<Unread>(undefined)
  const gone = useRef<string>(undefined)
  const note = (message?: string, spoken?: string) => {
    if (noted.current) boxes.delete(noted.current)
    // A row that is given up, or deleted, takes along what was typed in it.
    const isThere = place.kind !== 'rowEditor' && (place.row?.index ?? 0) >= 0
    const counts = message && (!gone.current || isThere)
    noted.current = counts ? { place, message, spoken, gone: gone.current } : undefined
    if (noted.current) boxes.add(noted.current)
  }
  useEffect(() => {
    gone.current = undefined
    // The box that is back shows what the record has: who saves without another number still has to be told.
    noted.current = [...boxes].find((each) => !!id && each.gone === id)
    return () => {
      if (!noted.current?.gone) note()
      gone.current = id
    }
  }, [])
  return note
}
