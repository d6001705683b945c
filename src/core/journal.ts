import type { Turn, Turns } from './turns'
import type { Dict } from './types'
import { identityOf, isRecord, rowsOf } from './values'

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
 * would lose. A value is known by its owner, which is the row or the form, and by its name there.
 */
export class Journal {
  private readonly turns: Turns
  private readonly entries = new WeakMap<object, Map<string, Entry>>()
  private lastTyped = 0
  /** When the user has changed something in each member of the form's record last. */
  private readonly touched = new Map<string, number>()

  constructor(turns: Turns) {
    this.turns = turns
  }

  private of(owner: object, name: string): Entry {
    return this.entries.get(owner)?.get(name) ?? none
  }

  private note(owner: object, name: string, entry: Partial<Entry>) {
    const values = this.entries.get(owner) ?? new Map<string, Entry>()
    this.entries.set(owner, values.set(name, { ...none, ...values.get(name), ...entry }))
  }

  /** The user has written the value; gives the number of that. */
  noteTyped(owner: object, name: string, record: Dict, draft?: RowDraft): number {
    const typed = this.turns.tick()
    this.lastTyped = typed
    this.note(owner, name, { typed, value: record[name], choice: record[`${name}combo`], draft, workedOut: undefined })
    return typed
  }

  /** The record came with the choice. */
  noteStored(owner: object, name: string, record: Dict) {
    this.note(owner, name, { value: record[name], choice: record[`${name}combo`] })
  }

  /** The row stands there as it was chosen, and the user has typed something since; with `isOfRow`, in the same record. */
  hasChosen(owner: object, name: string, record: Dict, row: Dict, isOfRow: boolean): boolean {
    const { typed, value, choice } = this.of(owner, name)
    const { rowdata, isOutdated } = (choice || {}) as Dict
    if (value !== record[name] || isOutdated || JSON.stringify(rowdata) !== JSON.stringify(row)) return false
    return isOfRow ? Object.keys(record).some((each) => this.typedAt(owner, each) > typed) : this.hasTypedSince(typed)
  }

  /** The user has changed something in the member: its value, one of its rows, or a file. */
  noteTouched(member: string) {
    this.touched.set(member, this.turns.tick())
  }

  /** The members in which the user has changed something since then. */
  touchedSince(change = 0): string[] {
    return [...this.touched].flatMap(([member, at]) => (at > change ? [member] : []))
  }

  noteWorkedOut(owner: object, name: string, value: number) {
    const { workedOut } = this.of(owner, name)
    if (workedOut) workedOut.add(value)
    else this.note(owner, name, { workedOut: new Set([value]) })
  }

  isWorkedOut(owner: object, name: string, value: number): boolean {
    return !!this.of(owner, name).workedOut?.has(value)
  }

  /** What stands there now is what the user has typed. */
  isTyped(owner: object, name: string, now: unknown): boolean {
    const { typed, value } = this.of(owner, name)
    return typed > 0 && value === now
  }

  /** A script that was interrupted has read the value; with a group, all that is in its rows. */
  noteRead(turn: Turn, owner: object, name: string, value: unknown) {
    const note = ({ typed, basedOn }: Entry) => {
      turn.known = Math.max(turn.known, typed, basedOn)
    }
    note(this.of(owner, name))
    for (const row of isRecord(value) ? rowsOf(value) : []) this.entries.get(identityOf(row))?.forEach(note)
  }

  typedAt(owner: object, name: string): number {
    return this.of(owner, name).typed
  }

  /** The user has typed anything after that change: scripts ask this for each value that they write. */
  hasTypedSince(change: number): boolean {
    return change < this.lastTyped
  }

  /** The user has typed the value, as this record has it, after that change. */
  isTypedSince(change: number, owner: object, name: string, record?: object): boolean {
    const { typed, draft } = this.of(owner, name)
    return change < typed && (!draft || draft.isCommitted || draft.record === record)
  }

  /** A script has given the row anew: what the user has typed in it since the change stays. */
  putTypedBack(change: number, owner: object, record: Dict) {
    this.entries.get(owner)?.forEach(({ value, choice }, name) => {
      if (record[name] === value || !this.isTypedSince(change, owner, name, record)) return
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
  mayWrite(turn: Turn, owner: object, name: string, record?: object): boolean {
    const isOutdated = turn.isInterrupted && turn.known < this.of(owner, name).basedOn
    return !isOutdated && !this.isTypedSince(turn.since, owner, name, record)
  }

  noteWritten(turn: Turn, owner: object, name: string) {
    if (this.turns.hasInterrupted) this.note(owner, name, { basedOn: turn.known })
  }
}
