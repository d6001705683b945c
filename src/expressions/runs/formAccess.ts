import { formHost } from '@/core/hosts'
import type { Turn } from '@/core/turns'
import type { Dict, FieldMeta } from '@/core/types'
import { hasIdentity, identityOf, isRecord, isUnsafeKey, placeOfRow, rowsOf, stepsOf, writePath } from '@/core/values'
import { countNested, type Key, put } from '../interpreter'
import { recordBehind, withoutDrafts, withShown } from './drafts'
import { FormPaths } from './formPaths'
import { type RowRef, recogniseGroup } from './rowRef'
import { followRowState, ownRows } from './rowState'
import type { ScriptForm } from './scriptForm'
import type { UndoPoint } from './undoPoint'
import { lookUp, pathOfSteps, revertWrite, type Write, Writes } from './writes'

/** A value that the user has written, for the run that begins with it. */
export interface Change {
  /** Its number among what happens in the form. */
  typed: number
  owner: object
  name: string
  /** The record with the value as it was then: the user may write another before the run begins. */
  record: Dict
  /** Its script empties the field for the next value, which does not take its place: codes are scanned one after the other. */
  isOneOfMany?: boolean
}

/** What the parts of a run share. */
export interface AccessContext {
  form: ScriptForm
  /** What the run writes can be taken back. */
  undoPoint?: UndoPoint
  /** What happened, when the user has changed a value. */
  change?: Change
  /** Groups whose rows it has given anew. */
  refilled?: Set<string>
  /** The first row that it has added to a group last. */
  added?: Map<string, Dict>
}

/**
 * How a run reads and writes its form. What the user has typed since the change that the run is about stays, whichever way the
 * script writes:
 * - `[price] = 5`: `settle` looks at it when the statement has ended, and puts back what must stay.
 * - `row.price = 5`, with the row in a variable: `keeps` forbids it.
 * - `[dtl] = rows`, a whole group: `keepTyped` puts the user's values into its rows when the script has ended.
 * - a function of the library: `put` leaves the value alone.
 */
export class FormAccess<Context extends AccessContext = AccessContext> extends FormPaths {
  protected readonly context: Context
  /** The turn of the change that it belongs to. Without one, it works at once and for a moment only. */
  turn?: Turn
  /** What the running statement has written. */
  private writes = new Writes()
  protected readonly loopValues: RowRef['loopValues']

  constructor(context: Context, ref?: RowRef, turn?: Turn) {
    super(context.form, ref)
    this.context = context
    this.turn = turn
    this.loopValues = ref?.loopValues
  }

  get undoPoint() {
    return this.context.undoPoint
  }
  get change() {
    return this.context.change
  }

  /** The server is asked: changes that come meanwhile wait for its answer. */
  ask<Answer>(answer: Promise<Answer>): Promise<Answer> {
    return this.turn ? this.turn.hold(answer) : answer
  }

  /** Scripts of the run work for a while: all that they change is noted, in whatever way they do it. */
  during<Result>(work: () => Result): Result {
    return this.undoPoint ? this.undoPoint.during(work) : work()
  }

  /**
   * Walks a path such as `globValue.data.rows.qty`. Where the run has a row, a field of its group is that row's. Records
   * that are missing hold no values; a value that is written makes them.
   */
  holder(root: string, keys: readonly Key[], forWriting: boolean): any {
    const isData = root === 'globValue' && keys[0] === 'data' && keys.length > 1
    if (isData && !forWriting) return this.recordToRead(keys, true)
    // The row was given up, and what its scripts have written was taken back. What they still write goes nowhere.
    if (forWriting && this.undoPoint?.isReverted) return {}
    if (isData) {
      const record = this.recordToWrite(keys)
      const ofRow = keys.length === 2 ? this.loopValues?.fields : undefined
      return ofRow ? ofRow.noting(record, String(keys[1])) : record
    }
    if (!forWriting && root === 'globValue' && keys[0] === 'data' && this.form.now.modalData && this.data)
      return { data: this.shownData() }
    return this.walk(root, keys, forWriting)
  }

  /** `forScript`: servers leave out what a row has no value for, and for scripts these are fields without a value. */
  private recordToRead(keys: readonly Key[], forScript?: boolean): any {
    const isOfForm = keys.length === 2
    const own = isOfForm ? this.loopValues?.fields.holder(String(keys[1])) : undefined
    if (own) return own
    const record = isOfForm ? this.form.now.data : this.walkData(keys, false)
    if (typeof record !== 'object' || !record) return record
    const name = String(keys[keys.length - 1])
    const owner = isOfForm ? this.form.values : identityOf(record)
    const { change } = this.context
    // A script that was interrupted goes on from what the later changes have left.
    const isBehind = !!this.turn?.isInterrupted && !change?.isOneOfMany
    if (change && !isBehind && this.isChanged(change, owner, name)) return change.record
    if (this.turn?.isInterrupted) this.form.values.journal.noteRead(this.turn, owner, name, record[name])
    const value = record[name]
    if (value && typeof value !== 'object') return record
    const shown = this.shownGroup(keys, keys.length - 1, value)
    if (shown !== value) return { [name]: shown }
    return forScript && value === undefined && this.isEmptyField(keys) ? { [name]: '' } : record
  }

  /** A new record has no id yet. */
  private isEmptyField(keys: readonly Key[]) {
    const path = pathOfSteps(keys)
    return path === 'id' || !!this.form.field(path)
  }

  /** The user has written another value since the change that the run is about. */
  private isChanged(change: Change, owner: object, name: string) {
    return (
      change.owner === owner &&
      (name === change.name || name === `${change.name}combo`) &&
      this.form.values.journal.typedAt(owner, change.name) > change.typed
    )
  }

  private shown?: { data: Dict; view: Dict }
  private shownData(): Dict {
    const { data } = this
    if (this.shown?.data !== data)
      this.shown = { data, view: withShown(data, (name, group) => this.shownGroup(['data', name], 1, group)) }
    return this.shown!.view
  }

  /** The record and name behind a path that a script hands to a function: "rows.qty" is the run's own row. */
  locate(path: string): { record: any; name: string } {
    const keys = stepsOf(path)
    const record = keys.some(isUnsafeKey) ? undefined : this.recordToRead(['data', ...keys])
    return { record, name: keys[keys.length - 1] }
  }

  valueAt(path: string): any {
    const keys = stepsOf(path)
    const name = keys[keys.length - 1]
    // A field that its record lacks is an empty one.
    const record = keys.some(isUnsafeKey) ? undefined : this.recordToRead(['data', ...keys], true)
    return record != null && Object.hasOwn(Object(record), name) ? record[name] : undefined
  }

  /** The field's number has come from the server or from the user: no script has worked it out. */
  isGiven(path: string, value: number): boolean {
    const { record, name } = this.locate(path)
    if (!isRecord(record)) return false
    return !this.form.values.journal.isWorkedOut(
      path.includes('.') ? identityOf(record) : this.form.values,
      name,
      value,
    )
  }

  /** The group of rows at a path, as it is without the row editor; for the script of a row, "rows.parts" are its own. */
  groupAt(path: string): any {
    const keys = ['data', ...stepsOf(path)]
    const record = keys.some(isUnsafeKey) ? undefined : this.walkData(keys, false)
    const name = keys[keys.length - 1]
    return Object.hasOwn(Object(record), name) ? record[name] : undefined
  }

  private recordToWrite(keys: readonly Key[]): any {
    const record = this.walkData(keys, true)
    if (typeof record !== 'object' || !record) return record
    const name = String(keys[keys.length - 1])
    const owner = keys.length === 2 ? this.form.values : identityOf(record)
    const { writes } = this
    if (writes.all.length && writes.has(record, name)) return record
    const before = record[name]
    const isNew = before === undefined && !Object.hasOwn(record, name)
    writes.all.push({ owner, record, name, keys, isNew, before })
    return record
  }

  /** Writes a value that was asked for by path, as a script's own statement would. */
  setValue(path: string, value: unknown) {
    const keys = stepsOf(path.toLowerCase())
    if (!keys.some(isUnsafeKey))
      this.during(() => put(this.holder('globValue', ['data', ...keys], true), keys[keys.length - 1], value))
    return this.settle()
  }

  /** Writes into the form's record by path. All that library functions put there goes this way. */
  put(path: string, value: unknown) {
    countNested()
    const keys = ['data', ...stepsOf(path)]
    if (this.undoPoint?.isReverted || keys.some(isUnsafeKey)) return
    const name = keys[keys.length - 1]
    const isOfForm = keys.length === 2
    if (isOfForm && this.turn) {
      const { journal } = this.form.values
      // What a lookup field shows goes with its value.
      const shown = name.replace(/combo$/, '')
      if (!journal.mayWrite(this.turn, this.form.values, shown)) return
      journal.noteWritten(this.turn, this.form.values, shown)
    }
    if (isOfForm) this.loopValues?.fields.drop(name)
    if (isOfForm && this.form.field(name)?.datatype === 'group') this.hasRefilled(name)
    this.during(() => {
      const record = this.walkData(keys, true)
      this.followRows(value)
      const before = record[name]
      writePath(record, name, value)
      this.takeDraftsOut(record, name, before, path)
      this.followRows(value)
    })
  }

  /** A statement has ended: what it has written stays, or comes too late; lookup fields get the rows behind their ids. */
  settle() {
    this.form.tidy()
    const { all } = this.writes
    let lookups: Promise<void>[] | undefined
    if (all.length) {
      this.writes = new Writes()
      for (const write of all) {
        const { record, name } = write
        this.takeDraftsOut(record, name, write.before, write.keys.slice(1).join('.'))
        if (record === this.data && this.form.field(name)?.datatype === 'group') {
          ownRows(record, name)
          this.hasRefilled(name)
        }
        this.followRows(record[name])
        const lookup = this.settleWrite(write)
        if (lookup) (lookups ??= []).push(lookup)
      }
    }
    if (this.forDrafts.length) this.storeForDrafts()
    return lookups && this.ask(Promise.all(lookups))
  }

  private settleWrite(write: Write): Promise<void> | undefined {
    const { owner, name, record } = write
    const { change } = this.context
    if (change?.owner === owner && name === change.name) change.record[name] = record[name]
    if (this.turn && !this.form.values.journal.mayWrite(this.turn, owner, name, record)) {
      revertWrite(write)
      if (owner === this.form.values) this.loopValues?.fields.drop(name)
      return
    }
    if (this.turn) this.form.values.journal.noteWritten(this.turn, owner, name)
    if (typeof record[name] === 'number') this.form.values.journal.noteWorkedOut(owner, name, record[name])
    if (!this.form.hasLookups) return
    const field = this.form.field(pathOfSteps(write.keys))
    if (field && String(record[name] ?? '') !== String(write.before ?? ''))
      formHost.scriptChanged(field, record, this.form.config)
    return this.lookUp(write)
  }

  private lookUp(write: Write) {
    const field = this.form.choiceField(pathOfSteps(write.keys))
    if (!field) return
    const own = write.owner === this.form.values ? this.loopValues?.fields.holder(write.name) : undefined
    if (own) return this.lookUpOwn(field, write, own)
    return lookUp(this, field, write, () => this.walkData(write.keys, false))
  }

  /** Other rows look theirs up in the same field: it shows what belongs to the value that it has in the end. */
  private async lookUpOwn(field: FieldMeta, write: Write, own: Dict) {
    const { name } = write
    const written = own[name]
    await lookUp(this, field, write, () => own)
    if (this.data[name] === written)
      Object.assign(this.data, { [name]: own[name], [`${name}combo`]: own[`${name}combo`] })
  }

  /** The script is about to write into a record that it has in a variable, such as a row. */
  keeps(record: Dict, key: Key) {
    if (this.isTypedSince(record, key)) return true
    this.noteForDraft(record, key)
    return false
  }

  private isTypedSince(record: Dict, key: Key) {
    const { turn } = this
    // Asked for each value that a script writes: most forms rest meanwhile.
    if (!turn || !this.form.values.journal.hasTypedSince(turn.since)) return false
    const isOfForm = recordBehind(record) === this.data
    if (!isOfForm && !hasIdentity(record)) return false
    const owner = isOfForm ? this.form.values : identityOf(record)
    const name = String(key)
    // Where the script has named the value by its path, this is seen to when the statement has ended.
    return this.form.values.journal.isTypedSince(turn.since, owner, name, record) && !this.writes.has(record, name)
  }

  /** What the script of another field or row has written into a row that is open in the row editor. */
  private forDrafts: { draft: Dict; key: Key }[] = []

  private noteForDraft(record: Dict, key: Key) {
    const { modalData } = this.form.now
    if (modalData && Object.values(modalData).includes(record) && !this.isOwnDraft(record))
      this.forDrafts.push({ draft: record, key })
  }

  /** The stored row gets it, too: there it outlives the draft, which the user can give up. */
  private storeForDrafts() {
    for (const { draft, key } of this.forDrafts) {
      const [path = ''] = Object.entries(this.form.now.modalData ?? {}).find(([, edited]) => edited === draft) ?? []
      const group = this.groupAt(path)
      const stored = group?.[placeOfRow(group, identityOf(draft))]
      if (stored) stored[key] = draft[key]
    }
    this.forDrafts = []
  }

  private hasRefilled(group: string) {
    ;(this.context.refilled ??= new Set()).add(group)
  }

  /**
   * What the user has typed goes back into the rows that a script has given anew: into all when it has ended, and into those of
   * one group as soon as a part of them is there.
   */
  keepTyped(group?: string) {
    const { turn, form, data } = this
    if (!turn || !form.values.journal.hasTypedSince(turn.since)) return
    for (const name of group ? [group] : (this.context.refilled ?? [])) {
      recogniseGroup(form.config, name, data?.[name], undefined, !!group)
      for (const row of rowsOf(data?.[name])) form.values.journal.putTypedBack(turn.since, identityOf(row), row)
    }
  }

  /** A script has put a group into the form's record. Drafts of its rows that came along stay in the row editor. */
  private takeDraftsOut(record: Dict, name: string, before: unknown, path: string) {
    const written = record[name]
    if (!isRecord(written)) return
    const { modalData } = this.form.now
    const own = modalData && this.editedOf(path)?.record
    record[name] = withoutDrafts(written, before, [...Object.values<Dict>(modalData ?? {}), ...(own ? [own] : [])], own)
  }

  /** What scripts have decided about rows goes with them. */
  private followRows(written: unknown) {
    if (typeof written === 'object') followRowState(this.form.config, this.data, this.form.state)
  }

  noteAdded(group: string, row: Dict) {
    ;(this.context.added ??= new Map()).set(group, row)
  }

  /** The first of the rows that the run has added to the group last, if it is still there. */
  addedTo(group: string): Dict | undefined {
    const row = this.context.added?.get(group)
    return row && placeOfRow(this.groupAt(group), identityOf(row)) >= 0 ? row : undefined
  }
}
