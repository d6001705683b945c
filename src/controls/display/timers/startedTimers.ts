import { globValue } from '@/core/globValue'
import { getLocalStorage, setLocalStorage } from '@/core/storage'
import type { Dict, FieldMeta } from '@/core/types'
import { isRecord } from '@/core/values'
import { type FieldPlace, fieldTestID } from '../../field/place'

/** What is kept of a timer, so that it goes on when the app was closed meanwhile. */
interface Reading {
  /** Seconds that were left. */
  remainingTime: number
  /** When they were. */
  currentTime: number
}
export interface StartedTimer {
  seconds: number
  /** The moment at which it is over. */
  end: number
  /** Its end was told. */
  told?: boolean
}

const name = 'timerRemaininValue'
const readings = (): Dict<Reading | undefined> => {
  const kept = globValue.timerRemaininValue ?? getLocalStorage(name)
  return (globValue.timerRemaininValue = isRecord(kept) ? kept : {})
}
const keep = (key: string, reading?: Reading) => {
  const all = readings()
  if (reading) all[key] = reading
  else delete all[key]
  setLocalStorage(name, all)
}

const appStart = Date.now()
/** Those of each open screen: a field that is drawn anew finds its own. */
const ofScreens = new WeakMap<object, Map<string, StartedTimer>>()

const keyOf = (place: FieldPlace, field: FieldMeta) =>
  [place.config().metadataid, place.record().id, fieldTestID(place, field)].map((part) => part ?? '').join(' ')

/**
 * Seconds that a timer still has: what was left when the app closed, less the time since. New records have no id: within
 * one run of the app another one is another record.
 */
export const remaining = (reading: Reading | undefined, seconds: number, now: number, isKnown: boolean) => {
  if (!reading || reading.remainingTime > seconds || (!isKnown && reading.currentTime >= appStart)) return seconds
  const rest = reading.remainingTime - (now - reading.currentTime) / 1000
  return rest >= 0 ? rest : seconds
}

/** The field's timer. One that was under way when the app closed, or of a record that was left, goes on. */
export const startedTimer = (place: FieldPlace, field: FieldMeta, seconds: number, now = Date.now()): StartedTimer => {
  const screen = place.config()
  const timers = ofScreens.get(screen) ?? new Map<string, StartedTimer>()
  ofScreens.set(screen, timers)
  const key = keyOf(place, field)
  const started = timers.get(key)
  if (started?.seconds === seconds) return started
  const left = remaining(readings()[key], seconds, now, !!place.record().id)
  const timer = { seconds, end: now + left * 1000 }
  timers.set(key, timer)
  keep(key, { remainingTime: left, currentTime: now })
  return timer
}

/** Runs what the end calls for, once for each timer. */
export const tellEnd = (timer: StartedTimer, place: FieldPlace, field: FieldMeta) => {
  if (timer.told) return
  timer.told = true
  keep(keyOf(place, field))
  // Nobody has a form open for the row of a list.
  if (place.kind !== 'listRow') void place.commit(field, {})
}
