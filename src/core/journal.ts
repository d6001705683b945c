import type { Turn, Turns } from './turns'
import type { Dict } from './types'

/** While a row is open in the row editor, its values are there; the row itself has others until it takes these over. */
export interface RowDraft {
  record: Dict
  /** Its group gets it when it is taken over: until then nobody has to look for it there. */
  isNew?: boolean
  isCommitted?: boolean
}

/** Who has written a value, and when: by the form's clock (`Turns.tick`). */
interface Entry {
  /** When the user typed it last. */
  typed: number
  /** What was typed, and the row behind it where that is a choice. */
  value?: unknown
  choice?: unknown
  draft?: RowDraft
  /** The newest change that it is based on. Noted only once a script has been interrupted. */
  basedOn: number
  /** The numbers that scripts have put there since. One that was taken back leaves the one before it. */
  workedOut?: Set<number>
}

const none: Entry = { typed: 0, basedOn: 0 }

/**
 * Who has written the values of an open form, and when. It tells whether a script may write over a value, and what the user
 * would lose. A value is known by its holder, which is the row or the form, and by its name there.
 */
export class Journal {
  private readonly turns: Turns
  private readonly entries = new WeakMap<object, Map<string, Entry>>()
  /** When the user has changed something in each member of the form's record last. */
  private readonly touched = new Map<string, number>()

  constructor(turns: Turns) {
    this.turns = turns
  }

  private of(holder: object, name: string): Entry {
    return this.entries.get(holder)?.get(name) ?? none
  }

  private note(holder: object, name: string, entry: Partial<Entry>) {
    const values = this.entries.get(holder) ?? new Map<string, Entry>()
    this.entries.set(holder, values.set(name, { ...none, ...values.get(name), ...entry }))
  }

  /** The user has written the value; gives the number of that. */
  noteTyped(holder: object, name: string, record: Dict, draft?: RowDraft): number {
    const typed = this.turns.tick()
    this.note(holder, name, { typed, value: record[name], choice: record[`${name}combo`], draft, workedOut: undefined })
    return typed
  }

  /** The user has changed something in the member: its value, one of its rows, or a file. */
  noteTouched(member: string) {
    this.touched.set(member, this.turns.tick())
  }

  /** The members in which the user has changed something since then. */
  touchedSince(change = 0): string[] {
    return [...this.touched].flatMap(([member, at]) => (at > change ? [member] : []))
  }

  noteWorkedOut(holder: object, name: string, value: number) {
    const { workedOut } = this.of(holder, name)
    if (workedOut) workedOut.add(value)
    else this.note(holder, name, { workedOut: new Set([value]) })
  }

  isWorkedOut(holder: object, name: string, value: number): boolean {
    return !!this.of(holder, name).workedOut?.has(value)
  }

  /** A script that was interrupted has read the value. */
  noteRead(turn: Turn, holder: object, name: string) {
    const { typed, basedOn } = this.of(holder, name)
    turn.known = Math.max(turn.known, typed, basedOn)
  }

  typedAt(holder: object, name: string): number {
    return this.of(holder, name).typed
  }

  /** The user has typed the value, as this record has it, after that change. */
  isTypedSince(change: number, holder: object, name: string, record?: object): boolean {
    const { typed, draft } = this.of(holder, name)
    return change < typed && (!draft || draft.isCommitted || draft.record === record)
  }

  /** A script has given the row anew: what the user has typed in it since the change stays. */
  putTypedBack(change: number, holder: object, record: Dict) {
    this.entries.get(holder)?.forEach(({ value, choice }, name) => {
      if (record[name] === value || !this.isTypedSince(change, holder, name, record)) return
      record[name] = value
      if (choice !== undefined || record[`${name}combo`] !== undefined) record[`${name}combo`] = choice
    })
  }

  /**
   * Whether a script may write the value. Not when the user has typed it since the change that the script is about; and when
   * others had their turn meanwhile, not over what is based on a newer change than the script knows. An example: a price was
   * changed, and its script waits for the user. The user changes the quantity, whose script writes the total. The first script
   * goes on with the old quantity in a variable: its total must not come over the newer one.
   */
  mayWrite(turn: Turn, holder: object, name: string, record?: object): boolean {
    const isOutdated = turn.isInterrupted && turn.known < this.of(holder, name).basedOn
    return !isOutdated && !this.isTypedSince(turn.since, holder, name, record)
  }

  noteWritten(turn: Turn, holder: object, name: string) {
    if (this.turns.hasInterrupted) this.note(holder, name, { basedOn: turn.known })
  }
}
