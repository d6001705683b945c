import { useRef, useSyncExternalStore } from 'react'
import { newsCount } from '@/core/followed'
import type { Dict, FieldMeta } from '@/core/types'
import { type FieldState, fieldState } from './fieldState'
import { type FieldPlace, readField, usePlace } from './place'

const sameMembers = (one: Dict, other: Dict) =>
  Object.keys(one).length === Object.keys(other).length && Object.keys(one).every((key) => one[key] === other[key])

const same = (one: unknown, other: unknown) =>
  Object.is(one, other) ||
  (typeof one === 'object' && typeof other === 'object' && one && other
    ? Object.getPrototypeOf(one) === Object.prototype && sameMembers(one, other as Dict)
    : false)

/** What `read` finds in the place. The component is drawn again only when that differs. */
export const useWatched = <Found>(read: (place: FieldPlace) => Found): Found => {
  const place = usePlace()
  const last = useRef<Found>(undefined)
  // React asks several times for each drawing: until there is news, the first answer holds.
  let seen = -1
  const current = () => {
    if (seen !== newsCount()) {
      seen = newsCount()
      const found = read(place)
      if (!same(last.current, found)) last.current = found
    }
    return last.current as Found
  }
  return useSyncExternalStore(place.subscribe, current, current)
}

export const useFieldValue = (field: FieldMeta, companion = ''): any =>
  useWatched((place) => readField(place, field, companion))

/** Whether the field is shown, may be edited, has to be filled in, and how a script styled it. */
export const useFieldState = (field: FieldMeta): FieldState => useWatched((place) => fieldState(place, field))
