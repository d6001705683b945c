import { formValues } from '@/core/formValues'
import type { Dict, ScreenConfig } from '@/core/types'
import { groupOf, identityOf, ownValuesOf, placeOfRow, rowsOf } from '@/core/values'
import { current } from '../interpreter'
import { type Difference, differencesFrom, isSame, type Root } from './differences'
import { findRow, type RowRef } from './rowRef'
import { followRowState } from './rowState'
import type { ScriptRun } from './scriptRun'

/** The group as it would be without what became of the one list when it turned into the other. */
const withoutDifference = (group: unknown, { rowsBefore, rowsAfter }: Difference) => {
  const now = new Map(rowsOf(group).map((row) => [identityOf(row), row]))
  const written = new Set(rowsAfter)
  const after = new Set(rowsAfter.map(identityOf))
  const before = new Set(rowsBefore.map(identityOf))
  const old = rowsBefore.flatMap((row) => {
    const current = now.get(identityOf(row))
    // What is taken back can have put another record in the row's place.
    if (current) return written.has(current) ? row : current
    return after.has(identityOf(row)) ? [] : row
  })
  const others = [...now].flatMap(([identity, row]) => (before.has(identity) || after.has(identity) ? [] : [row]))
  const rows = [...old, ...others]
  return Array.isArray(group) ? rows : groupOf(rows, ownValuesOf(group))
}

const takeBack = (difference: Difference) => {
  const { name, before, after, choice, isRow, rowsBefore, rowsAfter } = difference
  const record = difference.record()
  if (!record) return
  if (isRow) delete record[placeOfRow(record, identityOf(after as Dict))]
  else if (rowsBefore.length || rowsAfter.length) record[name] = withoutDifference(record[name], difference)
  else if (isSame(record[name], after)) {
    if (before === undefined) delete record[name]
    else record[name] = before
    if (choice !== undefined || record[`${name}combo`] !== undefined) record[`${name}combo`] = choice
  }
}

/**
 * To it the form can go back: what the scripts of one row, or of one action, have written since is taken back then. What
 * others have written stays as it is.
 */
export class UndoPoint {
  private readonly records: Root[]
  /** What scripts have decided about rows stands under their numbers. */
  private readonly state: Root
  private readonly followRows: () => void
  /** How the work of each time is taken back. */
  private undo: (() => void)[] = []
  private end?: 'kept' | 'reverted'
  private isLooking = false
  /** The form's own values that its scripts have written, as they were before. */
  readonly before: Dict = {}
  /** The form's groups whose rows its scripts have added, taken out or given anew. */
  readonly groups = new Set<string>()
  /** That of the row around this one: what is kept here can still be taken back with that. */
  private readonly around?: UndoPoint

  constructor(config: ScreenConfig, ref?: RowRef) {
    this.around = ref?.undoPoint
    const values = formValues(config)
    const data = () => values.now.data
    this.records = [{ record: data, hasRows: true }]
    for (let row = ref; row; row = row.around) {
      const own = row
      if (own.draft) this.records.push({ record: () => findRow(config, data(), own), hasRows: true })
    }
    this.state = { record: () => values.now.expression }
    this.followRows = () => followRowState(config, data(), values.now.expression)
  }

  /** The form has gone back to it: what its scripts still bring is for nobody. */
  get isReverted(): boolean {
    return this.end === 'reverted' || !!this.around?.isReverted
  }

  /** Notes what the work changes, in whatever way it does that. */
  during<Result>(work: () => Result): Result {
    if (this.end === 'kept' && this.around) return this.around.during(work)
    if (this.end === 'kept' || this.isLooking) return work()
    const looks = [differencesFrom(this.records), differencesFrom([this.state])]
    this.isLooking = true
    try {
      return work()
    } finally {
      this.isLooking = false
      const [written, decided] = looks.map((differences) => differences())
      const form = this.records[0].record()
      for (const { record, name, before, isRow, rowsBefore, rowsAfter } of written) {
        if (record() !== form || isRow) continue
        if (rowsBefore.length || rowsAfter.length) this.groups.add(name)
        else this.before[name] ??= before ?? ''
      }
      const takeAllBack = () => {
        // Rows come back before their values do, and before what was decided about them.
        written.forEach(takeBack)
        if (decided.length) this.followRows()
        decided.forEach(takeBack)
      }
      if (written.length || decided.length) this.whenReverted(takeAllBack)
    }
  }

  /** How something is taken back; at once when the form has gone back already. */
  whenReverted(undo: () => void) {
    if (this.end === 'kept') {
      this.around?.whenReverted(undo)
      return
    }
    this.undo.push(undo)
    if (this.isReverted) this.revert()
  }

  keep() {
    const { undo } = this
    this.undo = []
    this.end = 'kept'
    for (const step of undo) this.around?.whenReverted(step)
  }

  /** Tells whether there was anything. */
  revert(): boolean {
    this.end = 'reverted'
    const { undo } = this
    this.undo = []
    for (const step of undo.reverse()) step()
    return !!undo.length
  }
}

/** That of the running script. */
export const undoPointNow = () => (current as ScriptRun | undefined)?.undoPoint
