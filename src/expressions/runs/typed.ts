import type { Turn, Turns } from '@/core/turns'
import type { Dict } from '@/core/types'
import type { RowDraft } from './rowPlace'

/** Who has written a value, by the numbers of the form's changes. */
interface Origin {
  /** When the user typed it last. */
  typed: number
  /** What he typed, and the row behind it where that is a choice. */
  value?: unknown
  choice?: unknown
  /** Where it is, when that is the draft of a row: the row itself has another until it takes the draft over. */
  draft?: RowDraft
  /** The newest change that it is based on. Noted only while somebody could bring an older value. */
  written: number
  /** The number that a script has put there last. */
  workedOut?: number
}

/** By the row or form that holds the values, then by their names. */
const origins = new WeakMap<object, Map<string, Origin>>()

const originOf = (holder: object, name: string) => origins.get(holder)?.get(name)

const note = (holder: object, name: string, origin: Partial<Origin>) => {
  const values = origins.get(holder) ?? new Map<string, Origin>()
  origins.set(holder, values.set(name, { typed: 0, written: 0, ...values.get(name), ...origin }))
}

/** The user has written the value; gives the number of that. */
export const noteTyped = (turns: Turns, holder: object, name: string, record: Dict, draft?: RowDraft): number => {
  const typed = turns.count()
  note(holder, name, { typed, value: record[name], choice: record[`${name}combo`], draft })
  return typed
}

export const noteWorkedOut = (holder: object, name: string, workedOut: number) => note(holder, name, { workedOut })

export const isWorkedOut = (holder: object, name: string, value: unknown) => originOf(holder, name)?.workedOut === value

export const typedAt = (holder: object, name: string) => originOf(holder, name)?.typed ?? 0

/** A script that was interrupted has read the value. */
export const noteRead = (turn: Turn, holder: object, name: string) => {
  const { typed = 0, written = 0 } = originOf(holder, name) ?? {}
  turn.known = Math.max(turn.known, typed, written)
}

/** The user has typed the value after the change that the turn is about. */
export const isTypedSince = (turn: Turn, holder: object, name: string, record?: object): boolean => {
  const { typed = 0, draft } = originOf(holder, name) ?? {}
  return turn.since < typed && (!draft || draft.isCommitted || draft.record === record)
}

/** A script has given the row anew: what the user has typed in it since the change stays. */
export const putTypedBack = (turn: Turn, holder: object, record: Dict) => {
  origins.get(holder)?.forEach(({ value, choice }, name) => {
    if (record[name] === value || !isTypedSince(turn, holder, name, record)) return
    record[name] = value
    if (choice !== undefined || record[`${name}combo`] !== undefined) record[`${name}combo`] = choice
  })
}

/**
 * Whether a script may write the value. Not when the user has typed it since the change that the script is about; and when
 * others had their turn meanwhile, not over what is based on a newer change than the script knows.
 */
export const mayWrite = (turn: Turn, holder: object, name: string, record?: object): boolean => {
  const { written = 0 } = originOf(holder, name) ?? {}
  if (isTypedSince(turn, holder, name, record) || (turn.isInterrupted && turn.known < written)) return false
  if (turn.turns.hasInterrupted) note(holder, name, { written: turn.known })
  return true
}
