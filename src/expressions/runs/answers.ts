import type { RowDraft } from './rowPlace'

// What users type, scripts work out and servers answer reaches the same values in any order. A value stays with whoever
// knew most when he made it: an answer is taken unless one that was asked for later is there already.

/** Changes, questions and written values are numbered as they come. */
let last = 0

export interface Question {
  /** The change or press that it follows from. */
  readonly event: number
  /** Everything that was written before was there for it. */
  readonly begun: number
  /** How new the values are that it is based on. */
  readonly known: number
}

/** Something is asked or worked out from now on; with the event that led to it, unless it is one itself. */
export const ask = (event = last + 1): Question => ({ event, begun: ++last, known: event })

/** Changes with each time that the same question writes the value: whoever needs it for longer takes a copy. */
export interface Kept extends Question {
  known: number
  written: number
  /** When the user last wrote it himself. */
  typed: number
  /** Where it is, when that is the draft of a row: the row itself has another value until it takes the draft over. */
  draft?: RowDraft
}

/** By the row or form that holds the values, then by their names. */
const kept = new WeakMap<object, Map<string, Kept>>()

const valuesOf = (holder: object) => {
  let values = kept.get(holder)
  if (!values) kept.set(holder, (values = new Map()))
  return values
}

/**
 * Whether a value that is there since may be replaced by what was asked for with this question. What follows from a later
 * event stays, unless the new value is based on something that was not there for the old one: so a total is worked out anew
 * with a price that comes late, and a price for one piece is not written over that for twelve.
 */
export const givesWay = (value: Kept | undefined, { event, begun, known }: Question): boolean => {
  if (!value || event === value.event) return true
  const isLater = event > value.event
  const isTyped = value.typed === value.event
  if (isTyped || known === value.known || (isLater && begun > value.written)) return isLater
  return known > value.known
}

export const mayTake = (holder: object, name: string, question: Question): boolean =>
  givesWay(keptAt(holder, name), question)

/** Notes that the value is from this question on; false when it must not be. */
export const take = (holder: object, name: string, question: Question, draft?: RowDraft): boolean => {
  const values = valuesOf(holder)
  const value = values.get(name)
  const { event, begun } = question
  const known = value && value.known > question.known ? value.known : question.known
  // A loop writes one value again and again.
  if (value?.begun === begun) {
    value.known = known
    value.written = ++last
    value.draft = draft
    return true
  }
  if (!givesWay(value, question)) return false
  values.set(name, { event, begun, known, written: ++last, typed: value?.typed ?? 0, draft })
  return true
}

/** The user has written the value: whatever was under way before must leave it alone. */
export const takeTyped = (holder: object, name: string, draft?: RowDraft): Question => {
  const question = ask()
  valuesOf(holder).set(name, { ...question, written: last, typed: last, draft })
  return question
}

/** From whom the value is; with that it can be given back to him. */
export const keptAt = (holder: object, name: string) => kept.get(holder)?.get(name)
export const giveBack = (holder: object, name: string, value?: Kept) => {
  if (value) valuesOf(holder).set(name, value)
  else kept.get(holder)?.delete(name)
}

/** The value is there only for who edits the row: what comes for the row itself is taken. */
export const isElsewhere = (holder: object, name: string, record: object): boolean => {
  const draft = keptAt(holder, name)?.draft
  return !!draft && !draft.isTaken && draft.record !== record
}

export const writtenAt = (holder: object, name: string) => kept.get(holder)?.get(name)?.written ?? 0
export const typedAt = (holder: object, name: string) => kept.get(holder)?.get(name)?.typed ?? 0
