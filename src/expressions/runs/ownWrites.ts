import type { Dict } from '@/core/types'
import { groupOf, identityOf, isRecord, isRowKey, ownValuesOf, placeOfRow, rowsOf } from '@/core/values'
import { current } from '../interpreter'
import { changesFrom, copyOf, isSame, type ValueChange } from './changes'
import type { ScriptRun } from './scriptRun'

type Write = ValueChange

/** The group as it would be without what became of the one list when it turned into the other. */
const withoutChange = (group: unknown, { rowsBefore, rowsAfter }: Write) => {
  const now = new Map(rowsOf(group).map((row) => [identityOf(row), row]))
  const written = new Set(rowsAfter)
  const after = new Set(rowsAfter.map(identityOf))
  const before = new Set(rowsBefore.map(identityOf))
  const old = rowsBefore.flatMap((row) => {
    const current = now.get(identityOf(row))
    // The change itself can have put another record in the row's place.
    if (current) return written.has(current) ? row : current
    return after.has(identityOf(row)) ? [] : row
  })
  const others = [...now].flatMap(([identity, row]) => (before.has(identity) || after.has(identity) ? [] : [row]))
  const rows = [...old, ...others]
  return Array.isArray(group) ? rows : groupOf(rows, ownValuesOf(group))
}

const revertChange = (write: Write) => {
  const { name, before, after, choice, rowsBefore, rowsAfter } = write
  const record = write.record()
  if (!record) return
  if (isRowKey(name) && isRecord(after)) delete record[placeOfRow(record, identityOf(after))]
  else if (rowsBefore.length || rowsAfter.length) record[name] = withoutChange(record[name], write)
  else if (isSame(record[name], after)) {
    record[name] = before
    if (choice !== undefined || record[`${name}combo`] !== undefined) record[`${name}combo`] = choice
  }
}

/**
 * What the scripts of one row, or of one action, write into the form: it can be reverted. What others have written since
 * then stays as it is.
 */
export class OwnWrites {
  private readonly writes: Write[] = []
  private fresh = new Map<Dict, Map<string, Write>>()
  private end?: 'kept' | 'reverted'
  /** Those of the row around this one: what is kept here can still be reverted with that. */
  private readonly around?: OwnWrites

  constructor(around?: OwnWrites) {
    this.around = around
  }

  /** They were reverted: what their scripts still bring is for nobody. */
  get isReverted(): boolean {
    return this.end === 'reverted' || !!this.around?.isReverted
  }

  /** Called before a member of the record is written. */
  note(written: Dict, name: string, record: () => Dict | undefined): void {
    if (this.end) {
      this.around?.note(written, name, record)
      return
    }
    const ofRecord = this.fresh.get(written) ?? new Map<string, Write>()
    if (ofRecord.has(name)) return
    const [before, choice] = [copyOf(written[name]), written[`${name}combo`]]
    const rows = { after: undefined, rowsBefore: rowsOf(before), rowsAfter: [] }
    ofRecord.set(name, { record, name, before, choice, ...rows })
    this.fresh.set(written, ofRecord)
  }

  /** What was noted has been written. */
  settle() {
    this.around?.settle()
    if (!this.fresh.size) return
    for (const [written, ofRecord] of this.fresh) {
      for (const write of ofRecord.values()) {
        const value = written[write.name]
        // A row is known by its record.
        write.after = isRowKey(write.name) ? value : copyOf(value)
        write.rowsAfter = rowsOf(value)
        this.writes.push(write)
      }
    }
    this.fresh = new Map()
  }

  /**
   * Notes what scripts change while they work without naming it: through a variable, with a list's own methods, by deleting.
   * Where they have named it, that comes behind this and is reverted first.
   */
  during<Result>(record: () => Dict, work: () => Result): Result {
    if (this.end === 'kept') return this.around ? this.around.during(record, work) : work()
    // What answers have brought meanwhile comes before.
    this.settle()
    const first = this.writes.length
    const changes = changesFrom(record)
    try {
      return work()
    } finally {
      this.writes.splice(first, 0, ...changes())
      if (this.isReverted) this.revert()
    }
  }

  keep() {
    this.settle()
    this.end = 'kept'
    this.around?.writes.push(...this.writes)
    this.writes.length = 0
  }

  /** Tells whether there was anything. */
  revert(): boolean {
    this.settle()
    this.end = 'reverted'
    const writes = this.writes.splice(0).reverse()
    for (const write of writes) revertChange(write)
    return !!writes.length
  }
}

/** Where the running script's writes are noted. */
export const writesNow = () => (current as ScriptRun | undefined)?.noted
