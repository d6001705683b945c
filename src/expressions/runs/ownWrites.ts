import type { Dict } from '@/core/types'
import { groupOf, identityOf, isRecord, isRowKey, ownValuesOf, placeOfRow, rowsOf } from '@/core/values'
import { current } from '../interpreter'
import type { ScriptRun } from './scriptRun'

interface Write {
  /** The record by now: publishing puts copies in their places. */
  record: () => Dict | undefined
  name: string
  before: unknown
  /** The row that stood behind the value of a lookup field. */
  choice: unknown
  after?: unknown
  rowsBefore: Dict[]
  rowsAfter: Dict[]
}

/** The group as it would be without what became of the one list when it turned into the other. */
const withoutChange = (group: unknown, { rowsBefore, rowsAfter }: Write) => {
  const now = new Map(rowsOf(group).map((row) => [identityOf(row), row]))
  const after = new Set(rowsAfter.map(identityOf))
  const before = new Set(rowsBefore.map(identityOf))
  const old = rowsBefore.flatMap((row) => now.get(identityOf(row)) ?? (after.has(identityOf(row)) ? [] : [row]))
  const others = [...now].flatMap(([identity, row]) => (before.has(identity) || after.has(identity) ? [] : [row]))
  const rows = [...old, ...others]
  return Array.isArray(group) ? rows : groupOf(rows, ownValuesOf(group))
}

/**
 * What the scripts of one row, or of one action, write into the form: it can be taken back. What others have written since
 * then stays as it is.
 */
export class OwnWrites {
  private readonly writes: Write[] = []
  private fresh = new Map<Dict, Map<string, Write>>()
  private end?: 'kept' | 'undone'
  /** Those of the row around this one: what is kept here can still be taken back with that. */
  private readonly around?: OwnWrites

  constructor(around?: OwnWrites) {
    this.around = around
  }

  /** They were taken back: what their scripts still bring is for nobody. */
  get isOver(): boolean {
    return this.end === 'undone' || !!this.around?.isOver
  }

  /** Called before a member of the record is written. */
  note(holder: Dict, name: string, record: () => Dict | undefined): void {
    if (this.end) {
      this.around?.note(holder, name, record)
      return
    }
    const ofHolder = this.fresh.get(holder) ?? new Map<string, Write>()
    if (ofHolder.has(name)) return
    const [before, choice] = [holder[name], holder[`${name}combo`]]
    ofHolder.set(name, { record, name, before, choice, rowsBefore: rowsOf(before), rowsAfter: [] })
    this.fresh.set(holder, ofHolder)
  }

  /** What was noted has been written. */
  settle() {
    this.around?.settle()
    if (!this.fresh.size) return
    for (const [holder, ofHolder] of this.fresh) {
      for (const write of ofHolder.values()) {
        const after = holder[write.name]
        this.writes.push({ ...write, after, rowsAfter: rowsOf(after) })
      }
    }
    this.fresh = new Map()
  }

  keep() {
    this.settle()
    this.end = 'kept'
    this.around?.writes.push(...this.writes)
    this.writes.length = 0
  }

  undo() {
    this.settle()
    this.end = 'undone'
    for (const write of this.writes.reverse()) {
      const { name, before, after, choice, rowsBefore, rowsAfter } = write
      const record = write.record()
      if (!record) continue
      if (isRowKey(name) && isRecord(after)) delete record[placeOfRow(record, identityOf(after))]
      else if (rowsBefore.length || rowsAfter.length) record[name] = withoutChange(record[name], write)
      else if (record[name] === after && !isRecord(after)) {
        record[name] = before
        if (choice !== undefined || record[`${name}combo`] !== undefined) record[`${name}combo`] = choice
      }
    }
  }
}

/** Where the running script's writes are noted. */
export const writesNow = () => (current as ScriptRun | undefined)?.noted
