import { formHost } from '@/core/hosts'
import type { Turn } from '@/core/turns'
import type { Dict, FieldMeta } from '@/core/types'
import {
  hasIdentity,
  identityOf,
  isRecord,
  isUnsafeKey,
  placeOfRow,
  readPath,
  rowsOf,
  stepsOf,
  writePath,
} from '@/core/values'
import {
  builtins,
  type Clock,
  current,
  type Key,
  type NameUse,
  place,
  put,
  type Run,
  type ValueName,
} from '../interpreter'
import type { Cause } from './cause'
import { recordBehind, withoutEdited, withShown } from './editedRows'
import { FormPaths, functionsApart } from './formPaths'
import { findName } from './names'
import { findRow, type RowPlace, recogniseGroup } from './rowPlace'
import { followRowState, ownRows } from './rowState'
import type { SavePoint } from './savePoint'
import type { ScriptForm } from './scriptForm'
import { lookUp, pathOfSteps, revertWrite, type Write, Writes } from './writes'

const none: Dict = {}
const mostOpened = 10

/** What runs of one form share. */
export interface RunContext {
  form: ScriptForm
  /** The library's functions by name. */
  library: Dict
  /** Names of this run alone, such as the answer to a save. */
  names?: Dict
  cause?: Cause
  /** What the run writes can be taken back. */
  savePoint?: SavePoint
  /** What happened, when the user has changed a value. */
  change?: Change
  /** Its script leads away from the form: it still has something to say then. */
  leads?: boolean
  /** How many questions and pages it has opened. */
  opened?: number
  /** Groups whose rows it has given anew. */
  refilled?: Set<string>
  /** The first row that it has added to a group last. */
  added?: Map<string, Dict>
}

/** A value that the user has written, for the run that begins with it. */
export interface Change {
  /** Its number among what happens in the form. */
  typed: number
  holder: object
  name: string
  /** The record with the value as it was then: the user may write another before the run begins. */
  record: Dict
}

/** One run of a form's script, with everything that it calls. */
export class ScriptRun extends FormPaths implements Run {
  readonly clock: Clock
  private readonly context: RunContext
  private readonly own: Dict
  /** What its scripts declare. Runs that wait side by side do not disturb each other's loops. */
  private readonly variables: Dict
  /** The turn of the change that it belongs to. Without one, it works at once and for a moment only. */
  turn?: Turn
  /** What the running statement has written. */
  private writes = new Writes()
  readonly savePoint?: SavePoint
  private readonly overlays: RowPlace['overlays']

  constructor(
    context: RunContext,
    place?: RowPlace,
    clock = context.form.newClock(),
    variables: Dict = Object.create(null),
    turn?: Turn,
  ) {
    const { form } = context
    super(form, place)
    this.context = context
    this.turn = turn
    this.savePoint = context.savePoint
    this.overlays = place?.overlays
    this.clock = clock
    this.variables = variables
    this.own = {
      get globValue() {
        return form.globValue
      },
      get element() {
        return form.globValue
      },
      get expression() {
        return form.state
      },
      get groupPath() {
        return form.state.groupPath
      },
      config: form.config,
      ...context.names,
    }
  }

  /** The same run for one row of a group. */
  forRow(place: RowPlace) {
    return new ScriptRun(this.context, place, this.clock, this.variables, this.turn)
  }

  /** For what comes of this run later, such as the work of a timer. */
  forLater() {
    return new ScriptRun(this.context, this.place, undefined, undefined, this.turn)
  }

  /** For what has a cause of its own, such as the answer to a question that this run has put. */
  forAnswer() {
    return new ScriptRun({ ...this.context, change: undefined, opened: 0 }, this.place)
  }

  /** The user has written this value. */
  written(path: string): Change | undefined {
    const { record, name } = this.locate(path.toLowerCase())
    if (typeof record !== 'object' || !record) return undefined
    const holder = record === this.data ? this.form.identity : identityOf(record)
    const typed = this.form.journal.noteTyped(holder, name, record, this.draftWith(record))
    return { typed, holder, name, record: { ...record } }
  }

  private find(name: string, forCall: boolean) {
    const { state } = this.form
    const { library } = this.context
    const records = [
      this.variables,
      this.own,
      state,
      state[functionsApart] ?? none,
      library,
      this.form.globals,
      builtins,
    ]
    return findName(records, name, (record, key) => (record !== state && !forCall) || typeof record[key] === 'function')
  }

  read(name: string, use?: NameUse) {
    const own = use === 'call' ? undefined : this.overlays?.variables.holder(name)
    if (own) return own[name]
    if (use !== 'call' && name in this.variables) return this.variables[name]
    const found = (use === 'call' && this.find(name, true)) || this.find(name, false)
    if (found) return found.record[found.name]
    if (use !== 'type') throw new ReferenceError(`${name} is not defined`)
  }

  write(name: string, value: unknown) {
    this.overlays?.variables.write(name, value)
    if (name in this.variables || Object.hasOwn(this.own, name)) this.variables[name] = value
    this.share(name, value)
  }

  declare(names: readonly string[]) {
    for (const name of names) {
      this.variables[name] = undefined
      if (this.called || !Object.hasOwn(this.homeOf(name), name)) this.share(name, undefined)
    }
  }

  /** Called for every turn of a loop. */
  share(name: string, value: unknown) {
    let home = this.homes.get(name)
    if (!home) this.homes.set(name, (home = this.homeOf(name)))
    home[name] = value
  }
  private readonly homes = new Map<string, Dict>()

  private homeOf(name: string): Dict {
    // Later runs have their own.
    if (Object.hasOwn(this.own, name)) return {}
    const isTaken = Object.hasOwn(this.context.library, name) || Object.hasOwn(builtins, name)
    return isTaken ? this.apart() : this.form.globals
  }

  writesOf({ name, isField }: ValueName) {
    return this.overlays?.[isField ? 'fields' : 'variables'].writesOf(name)
  }

  /** The app waits for what comes of the run's questions before it goes on. */
  get isFollowed() {
    return this.context.cause?.is === 'afterSave'
  }

  isFollowedBy(work: Promise<unknown>) {
    const { cause } = this.context
    if (cause?.is === 'afterSave') cause.following.push(work)
    return work
  }

  /** Questions and pages wait for each other, and the user has to close every one. */
  opens() {
    const { context } = this
    context.opened = (context.opened ?? 0) + 1
    if (context.opened > mostOpened)
      throw new RangeError(`A script can open ${mostOpened} questions or pages at once, no more`)
  }

  /** The server is asked: changes that come meanwhile wait for its answer. */
  ask<Answer>(answer: Promise<Answer>): Promise<Answer> {
    return this.turn ? this.turn.hold(answer) : answer
  }

  /** A script that has waited for somebody goes on when the form's other changes let it. */
  ready() {
    return this.turn?.comes()
  }

  /** Scripts of the run work for a while: all that they change is noted, in whatever way they do it. */
  during<Result>(work: () => Result): Result {
    return this.savePoint ? this.savePoint.during(work) : work()
  }

  /** Sets something off that handlers of the form may have to deal with. */
  callFor(work: () => void) {
    const { called } = this
    if (called) called.push(work)
    else work()
  }

  /** What the form's texts have called for; only until it has its handlers. */
  private get called() {
    const { cause } = this.context
    return cause?.is === 'opening' ? cause.called : undefined
  }

  leads() {
    this.context.leads = true
  }

  /** A save that a script has asked for leads back by itself, once the record is there: until then the form stays. */
  get mayLeave(): boolean {
    const { cause } = this.context
    switch (cause?.is) {
      case 'beforeSave':
        return cause.verdict !== 'asking'
      case 'afterSave':
        return true
      default:
        return !this.form.isBeingSaved
    }
  }

  private lead(away: () => void, whenSaved: () => void) {
    const { cause } = this.context
    const isUndecided = cause?.is === 'beforeSave' && cause.verdict !== 'given'
    if (isUndecided) cause.led.push(away)
    if (this.mayLeave && !isUndecided) away()
    else whenSaved()
  }

  /** Opens something over the form. If that is being saved, its record comes first. */
  leadOn(open: () => void) {
    this.lead(open, () => this.form.whenSaved(open))
  }

  /** Goes back from the form. After a save that comes by itself. */
  leadBack(back: () => void) {
    this.lead(back, () => this.form.leaveWhenSaved())
  }

  /** What is told of an event belongs to its form: over the next screen, nobody would know what it is about. */
  get isHeard() {
    const { cause, leads } = this.context
    return cause?.is !== 'event' || !!leads || this.form.isOnScreen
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
        this.leaveEdited(record, name, write.before, write.keys.slice(1).join('.'))
        if (record === this.data && this.form.field(name)?.datatype === 'group') {
          ownRows(record, name)
          this.hasRefilled(name)
        }
        this.followRows(record[name])
        const lookup = this.settleWrite(write)
        if (lookup) (lookups ??= []).push(lookup)
      }
    }
    if (this.forEdited.length) this.writeThrough()
    return lookups && this.ask(Promise.all(lookups))
  }

  /** Rows in the row editor do not come into the form's record with a group that a script has put there. */
  private leaveEdited(record: Dict, name: string, before: unknown, path: string) {
    const written = record[name]
    if (!isRecord(written)) return
    const { modalData } = this.form.values
    const own = modalData && this.editedOf(path)?.record
    record[name] = withoutEdited(written, before, [...Object.values<Dict>(modalData ?? {}), ...(own ? [own] : [])], own)
  }

  /** What the run has written into a row in the row editor that it is not about. */
  private forEdited: { row: Dict; key: Key }[] = []

  /** It has come for the row also when the user gives up what is typed there. */
  private writeThrough() {
    for (const { row, key } of this.forEdited) {
      const [path = ''] = Object.entries(this.form.values.modalData ?? {}).find(([, edited]) => edited === row) ?? []
      const group = this.groupAt(path)
      const stored = group?.[placeOfRow(group, identityOf(row))]
      if (stored) stored[key] = row[key]
    }
    this.forEdited = []
  }

  /** What the user has typed since the change stays, also in a row that the script has in a variable. */
  keeps(record: Dict, key: Key) {
    const { modalData } = this.form.values
    const isTyped = this.isTypedSince(record, key)
    if (!isTyped && modalData && Object.values(modalData).includes(record) && !this.isOwnDraft(record))
      this.forEdited.push({ row: record, key })
    return isTyped
  }

  private isTypedSince(record: Dict, key: Key) {
    const { turn } = this
    const isOfForm = recordBehind(record) === this.data
    if (!turn?.turns.hasNewer(turn.since) || !(isOfForm || hasIdentity(record))) return false
    const holder = isOfForm ? this.form.identity : identityOf(record)
    const name = String(key)
    // Where the script has named the value by its path, this is seen to when the statement has ended.
    return this.form.journal.isTypedSince(turn.since, holder, name, record) && !this.writes.has(record, name)
  }

  private hasRefilled(group: string) {
    ;(this.context.refilled ??= new Set()).add(group)
  }

  noteAdded(group: string, row: Dict) {
    ;(this.context.added ??= new Map()).set(group, row)
  }

  /** The first of the rows that the run has added to the group last, if it is still there. */
  addedTo(group: string): Dict | undefined {
    const row = this.context.added?.get(group)
    return row && placeOfRow(this.groupAt(group), identityOf(row)) >= 0 ? row : undefined
  }

  /** The script has ended: only now are the rows of its groups all there, and can be known again. */
  keepTyped() {
    const { turn, form, data } = this
    const { refilled } = this.context
    if (!refilled || !turn?.turns.hasNewer(turn.since)) return
    for (const name of refilled) {
      recogniseGroup(form.config, name, data?.[name])
      for (const row of rowsOf(data?.[name])) form.journal.putTypedBack(turn.since, identityOf(row), row)
    }
  }

  private settleWrite(write: Write): Promise<void> | undefined {
    const { holder, name, record } = write
    const { change } = this.context
    if (change?.holder === holder && name === change.name) change.record[name] = record[name]
    if (this.turn && !this.form.journal.mayWrite(this.turn, holder, name, record)) {
      revertWrite(write)
      if (holder === this.form.identity) this.overlays?.fields.drop(name)
      return
    }
    if (typeof record[name] === 'number') this.form.journal.noteWorkedOut(holder, name, record[name])
    if (!this.form.hasLookups) return
    const field = this.form.field(pathOfSteps(write.keys))
    if (field && String(record[name] ?? '') !== String(write.before ?? ''))
      formHost.scriptChanged(field, record, this.form.config)
    return this.lookUp(write)
  }

  private lookUp(write: Write) {
    const field = this.form.choiceField(pathOfSteps(write.keys))
    if (!field) return
    const own = write.holder === this.form.identity ? this.overlays?.fields.holder(write.name) : undefined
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

  /**
   * Walks a path such as `globValue.data.rows.qty`. Where the run has a row, a field of its group is that row's. Records
   * that are missing hold no values; a value that is written makes them.
   */
  holder(root: string, keys: readonly Key[], forWriting: boolean): any {
    const isData = root === 'globValue' && keys[0] === 'data' && keys.length > 1
    if (isData && !forWriting) return this.recordToRead(keys, true)
    // What the run has written was reverted: what it still brings is for nobody.
    if (forWriting && this.savePoint?.isReverted) return {}
    if (isData) {
      const record = this.recordToWrite(keys)
      const overlay = keys.length === 2 ? this.overlays?.fields : undefined
      return overlay ? overlay.noting(record, String(keys[1])) : record
    }
    if (!forWriting && root === 'globValue' && keys[0] === 'data' && this.form.values.modalData && this.data)
      return { data: this.shownData() }
    return this.walk(root, keys, forWriting)
  }

  private shown?: { data: Dict; view: Dict }
  private shownData(): Dict {
    const { data } = this
    if (this.shown?.data !== data)
      this.shown = { data, view: withShown(data, (name, group) => this.shownGroup(['data', name], 1, group)) }
    return this.shown!.view
  }

  /** `forScript`: servers leave out what a row has no value for, and for scripts these are fields without a value. */
  private recordToRead(keys: readonly Key[], forScript?: boolean): any {
    const isOfForm = keys.length === 2
    const own = isOfForm ? this.overlays?.fields.holder(String(keys[1])) : undefined
    if (own) return own
    const record = isOfForm ? this.form.values.data : this.walkData(keys, false)
    if (typeof record !== 'object' || !record) return record
    const name = String(keys[keys.length - 1])
    const holder = isOfForm ? this.form.identity : identityOf(record)
    const { change } = this.context
    // A script that was interrupted goes on from what the later changes have left.
    if (this.turn?.isInterrupted) this.form.journal.noteRead(this.turn, holder, name)
    else if (change && this.isChanged(change, holder, name)) return change.record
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
  private isChanged(change: Change, holder: object, name: string) {
    return (
      change.holder === holder &&
      (name === change.name || name === `${change.name}combo`) &&
      this.form.journal.typedAt(holder, change.name) > change.typed
    )
  }

  private recordToWrite(keys: readonly Key[]): any {
    const record = this.walkData(keys, true)
    if (typeof record !== 'object' || !record) return record
    const name = String(keys[keys.length - 1])
    const holder = keys.length === 2 ? this.form.identity : identityOf(record)
    const { writes } = this
    if (writes.all.length && writes.has(record, name)) return record
    const before = record[name]
    const isNew = before === undefined && !Object.hasOwn(record, name)
    writes.all.push({ holder, record, name, keys, isNew, before })
    return record
  }

  /** The record and name behind a path that a script hands to a function: "rows.qty" is the run's own row. */
  locate(path: string): { record: any; name: string } {
    const keys = path.split('.')
    const record = keys.some(isUnsafeKey) ? undefined : this.recordToRead(['data', ...keys])
    return { record, name: keys[keys.length - 1] }
  }

  valueAt(path: string): any {
    const keys = path.split('.')
    const name = keys[keys.length - 1]
    // A field that its record lacks is an empty one.
    const record = keys.some(isUnsafeKey) ? undefined : this.recordToRead(['data', ...keys], true)
    return record != null && Object.hasOwn(Object(record), name) ? record[name] : undefined
  }

  /** The field's number has come from the server or from the user: no script has worked it out. */
  isGiven(path: string, value: number): boolean {
    const { record, name } = this.locate(path)
    if (!isRecord(record)) return false
    return !this.form.journal.isWorkedOut(path.includes('.') ? identityOf(record) : this.form.identity, name, value)
  }

  /** Writes a value that was asked for by path, as a script's own statement would. */
  setValue(path: string, value: unknown) {
    const keys = path.toLowerCase().split('.')
    if (!keys.some(isUnsafeKey))
      this.during(() => put(this.holder('globValue', ['data', ...keys], true), keys[keys.length - 1], value))
    return this.settle()
  }

  /** The group of rows at a path, as it is without the row editor; for the script of a row, "rows.parts" are its own. */
  groupAt(path: string): any {
    const keys = ['data', ...stepsOf(path)]
    const record = keys.some(isUnsafeKey) ? undefined : this.walkData(keys, false)
    const name = keys[keys.length - 1]
    return Object.hasOwn(Object(record), name) ? record[name] : undefined
  }

  /** The row of this run, or around it, of which the group's rows are parts. */
  rowAround(group: string): RowPlace | undefined {
    let { place } = this
    while (place && !group.startsWith(`${place.group}.`)) place = place.around
    return place
  }

  /** Writes into the form's record by path. All that library functions put there goes this way. */
  put(path: string, value: unknown) {
    place()
    const keys = ['data', ...stepsOf(path)]
    if (this.savePoint?.isReverted || keys.some(isUnsafeKey)) return
    const name = keys[keys.length - 1]
    const isOfForm = keys.length === 2
    // What a lookup field shows goes with its value.
    if (isOfForm && this.turn && !this.form.journal.mayWrite(this.turn, this.form.identity, name.replace(/combo$/, '')))
      return
    if (isOfForm) this.overlays?.fields.drop(name)
    if (isOfForm && this.form.field(name)?.datatype === 'group') this.hasRefilled(name)
    this.during(() => {
      const record = this.walkData(keys, true)
      this.followRows(value)
      const before = record[name]
      writePath(record, name, value)
      this.leaveEdited(record, name, before, path)
      this.followRows(value)
    })
  }

  /** What scripts have decided about rows goes with them. */
  private followRows(written: unknown) {
    if (typeof written === 'object') followRowState(this.form.config, this.data, this.form.state)
  }

  /** Sets an entry of the form's state; for a field of the run's row, of that row. */
  setState(path: string, value: unknown) {
    const keys = path.split('.')
    if (!keys.some(isUnsafeKey))
      this.during(() => put(this.holder('expression', keys, true), keys[keys.length - 1], value))
  }

  /** The row of this run; without one, the row that was pressed or changed last. */
  get selectedRow(): Dict | undefined {
    return this.row ?? this.form.values.selectDataViewItemValue
  }

  get row(): Dict | undefined {
    return this.place && findRow(this.form.config, this.data, this.place)
  }

  /** A function that the form's texts declare; texts also hand over the function itself. */
  declared(given: unknown): ((...args: unknown[]) => unknown) | undefined {
    if (typeof given === 'function') return given as () => unknown
    const { state } = this.form
    const name = String(given).replace(/^expression\./, '')
    const exact = readPath(state, name)
    if (typeof exact === 'function') return exact
    const records = [state[functionsApart] ?? none, state]
    const found = findName(records, name, (record, key) => typeof record[key] === 'function')
    return found?.record[found.name]
  }
}

/** The row of the running script of which the group's rows are parts. */
export const rowAroundNow = (group: string) => (current as ScriptRun | undefined)?.rowAround(group)
