import type { Dict } from '@/core/types'
import { identityOf, isRowKey, isUnsafeKey, readPath, writePath } from '@/core/values'
import { builtins, type Clock, type Key, type NameUse, place, type Run } from '../interpreter'
import { ask, isElsewhere, mayTake, type Question, take, takeTyped, typedAt, writtenAt } from './answers'
import { findName, scriptGlobals } from './names'
import { noteLate, type OwnWrites } from './ownWrites'
import { findIndex, findRow, type RowPlace, withPart } from './rowPlace'
import type { ScriptForm } from './scriptForm'
import { fieldPath, lookUp, takeBack, type Write } from './writes'

/** Member of the state for the library functions that a form's scripts have replaced. */
const replacedNames = '#replaced'
const none: Dict = {}

const isRowNumber = (key: Key) => typeof key === 'number' || isRowKey(key)

/** The record under a key. Servers send an empty text or list for a group without members. */
const stepInto = (record: any, key: Key, next: Key, makes: boolean) => {
  // Not what every record inherits.
  const found = Object.hasOwn(record, key) ? record[key] : undefined
  const isMissing = found == null || found === '' || (Array.isArray(found) && !found.length && !isRowNumber(next))
  if (!makes || !isMissing) return found
  record[key] = {}
  return record[key]
}

/** The form begins, and with it the variables of its texts. Changes that these call for wait until it has handlers. */
interface Opening {
  readonly called: (() => void)[]
  isOver?: boolean
}

/** What runs of one form share. */
export interface RunContext {
  form: ScriptForm
  /** The library's functions by name. */
  library: Dict
  /** Names of this run alone, such as the answer to a save. */
  names?: Dict
  opening?: Opening
  /** What scripts have defined for something that happens in the form. */
  isHandler?: boolean
  /** Where everything that the run writes is noted, to be taken back if need be. */
  noted?: OwnWrites
  /** What happened, when the user has changed a value. */
  change?: Change
  /** Questions that the run has asked and the work of their answers, for who has to wait for them. */
  following?: Promise<unknown>[]
  leads?: boolean
}

/** A value that the user has written, for the run that begins with it. */
export interface Change extends Question {
  holder: object
  name: string
  /** The record with the value as it was then: he may write another before the run begins. */
  record: Dict
}

/** One run of a form's script, with everything that it calls. */
export class ScriptRun implements Run {
  readonly clock: Clock
  readonly form: ScriptForm
  readonly place?: RowPlace
  /** The rows of its place, the outer one first, with the steps that lead to their groups. */
  private readonly places: { place: RowPlace; steps: string[] }[] = []
  private readonly context: RunContext
  private readonly own: Dict
  /** What its scripts declare. Runs that wait side by side do not disturb each other's loops. */
  private readonly variables: Dict
  readonly begun: Question
  /** How new what the running statement works with is. */
  private known: number
  /** What the running statement has written, by record. */
  private readonly writes = new Map<object, Write[]>()

  constructor(
    context: RunContext,
    place?: RowPlace,
    clock = context.form.newClock(),
    variables: Dict = Object.create(null),
    begun = ask(context.change?.event),
  ) {
    const { form } = context
    this.context = context
    this.begun = begun
    this.known = begun.known
    this.clock = clock
    this.variables = variables
    this.form = form
    this.place = place
    for (let each = place; each; each = each.around) this.places.unshift({ place: each, steps: each.group.split('.') })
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

  get data(): any {
    return this.form.values.data
  }

  /** The same run for one row of a group. */
  at(place: RowPlace) {
    return new ScriptRun(this.context, place, this.clock, this.variables, this.begun)
  }

  /** For what comes of this run later, such as the work of a timer. */
  again() {
    return new ScriptRun(this.context, this.place, undefined, undefined, this.begun)
  }

  /** The run was called for earlier, and has its turn now. */
  begin() {
    return new ScriptRun(this.context, this.place)
  }

  /** For what has a cause of its own, such as the answer to a question that this run has put. */
  anew() {
    return new ScriptRun({ ...this.context, change: undefined }, this.place)
  }

  /** The user has written this value. */
  written(path: string): Change | undefined {
    const { record, name } = this.locate(path.toLowerCase())
    if (typeof record !== 'object' || !record) return undefined
    const holder = record === this.data ? this.form.identity : identityOf(record)
    return { ...takeTyped(holder, name, this.draftWith(record)), holder, name, record: { ...record } }
  }

  private find(name: string, forCall: boolean) {
    const { state } = this.form
    const { library } = this.context
    const records = [this.variables, this.own, state, state[replacedNames] ?? none, library, scriptGlobals(), builtins]
    return findName(records, name, (record, key) => (record !== state && !forCall) || typeof record[key] === 'function')
  }

  read(name: string, use?: NameUse) {
    if (use !== 'call' && name in this.variables) return this.variables[name]
    const found = (use === 'call' && this.find(name, true)) || this.find(name, false)
    if (found) return found.record[found.name]
    if (use !== 'type') throw new ReferenceError(`${name} is not defined`)
  }

  write(name: string, value: unknown) {
    if (name in this.variables || Object.hasOwn(this.own, name)) this.variables[name] = value
    this.share(name, value)
  }

  declare(names: readonly string[]) {
    for (const name of names) {
      this.variables[name] = undefined
      if (this.opening || !Object.hasOwn(this.homeOf(name), name)) this.share(name, undefined)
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
    const { state } = this.form
    // Later runs have their own.
    if (Object.hasOwn(this.own, name)) return {}
    if (!Object.hasOwn(this.context.library, name) && !Object.hasOwn(builtins, name)) return scriptGlobals()
    state[replacedNames] ??= Object.create(null)
    return state[replacedNames]
  }

  get isFollowed() {
    return !!this.context.following
  }

  isFollowedBy(work: Promise<unknown>) {
    this.context.following?.push(work)
    return work
  }

  /** Sets something off that handlers of the form may have to deal with. */
  callFor(work: () => void) {
    if (this.opening) this.opening.called.push(work)
    else work()
  }

  /** The form has its handlers. */
  endOpening() {
    const { opening } = this
    if (!opening) return
    opening.isOver = true
    for (const work of opening.called) work()
  }

  private get opening() {
    const { opening } = this.context
    return opening?.isOver ? undefined : opening
  }

  /** The script itself leads away from its form: it still has something to say then. */
  leads() {
    this.context.leads = true
  }

  /** What a handler tells belongs to its form: over the next screen, nobody would know what it is about. */
  get isHeard() {
    const { isHandler, leads } = this.context
    return !isHandler || !!leads || this.form.isOnScreen
  }

  /** What the running statement asks or writes is based on what it has read so far. */
  get question(): Question {
    return { ...this.begun, known: this.known }
  }

  /** The running statement looks at all rows of a group as they are now. */
  ask(): Question {
    this.known = ask().begun
    return this.question
  }

  /** A value, or all rows of a group, are from this question on; false when they are there for a later one. */
  takes(path: string, question = this.begun): boolean {
    return take(this.form.identity, path, question)
  }

  /** Whether rows for this question may join the others: the group may have been filled for a later one. */
  mayAdd(group: string, question = this.begun): boolean {
    return mayTake(this.form.identity, group, question)
  }

  get noted() {
    return this.context.noted
  }

  /** What the run has written was taken back: what it still brings is for nobody. */
  private get isOver() {
    return !!this.noted?.isOver
  }

  /** A statement has ended: what it has written stays, or comes too late; lookup fields get the rows behind their ids. */
  settle() {
    this.form.tidy()
    const { writes, question } = this
    this.known = this.begun.known
    if (!writes.size) {
      this.noted?.settle()
      return undefined
    }
    const lookups: Promise<void>[] = []
    for (const ofRecord of writes.values()) for (const write of ofRecord) this.settleWrite(write, question, lookups)
    writes.clear()
    this.noted?.settle()
    return lookups.length ? Promise.all(lookups) : undefined
  }

  private settleWrite(write: Write, question: Question, lookups: Promise<void>[]) {
    const { holder, name, record, keys } = write
    const { change } = this.context
    if (change?.holder === holder && name === change.name) change.record[name] = record[name]
    if (!take(holder, name, question, this.draftWith(record))) {
      noteLate(holder, name, record[name], question, this.noted)
      if (!isElsewhere(holder, name, record)) return takeBack(write)
    }
    const field = this.form.hasLookups && this.form.lookupField(fieldPath(keys))
    if (field) lookups.push(lookUp(field, write, () => this.walk('globValue', keys, false)))
  }

  /**
   * Walks a path such as `globValue.data.rows.qty`. Where the run has a row, a field of its group is that row's. Records
   * that are missing hold no values; a value that is written makes them.
   */
  holder(root: string, keys: readonly Key[], forWriting: boolean): any {
    const record = this.recordOf(root, keys, forWriting)
    const name = keys[keys.length - 1]
    const isFound = forWriting || root !== 'globValue' || typeof record !== 'object' || !record || name in record
    return isFound || !this.isEmptyField(keys, record) ? record : { [name]: '' }
  }

  /** Servers leave out what a row has no value for, and a new record has no id. For scripts these are fields without a value. */
  private isEmptyField(keys: readonly Key[], record: Dict) {
    if (keys[0] !== 'data') return false
    const path = fieldPath(keys)
    return path === 'id' || ('rowsIndex' in record && !!this.form.field(path))
  }

  private recordOf(root: string, keys: readonly Key[], forWriting: boolean): any {
    if (forWriting && this.isOver) return {}
    const record = this.walk(root, keys, forWriting)
    if (forWriting && root === 'expression') this.note(root, keys, record)
    if (root !== 'globValue' || keys[0] !== 'data' || keys.length < 2 || typeof record !== 'object' || !record)
      return record
    const name = String(keys[keys.length - 1])
    const holder = keys.length === 2 ? this.form.identity : identityOf(record)
    if (!forWriting) {
      const seen = this.seen(holder, record, name)
      const list = this.partsAt(keys, keys.length - 1, record[name])
      return list === record[name] ? seen : { [name]: list }
    }
    this.note(root, keys, record, holder)
    const writes = this.writes.get(record)
    if (writes?.some((write) => write.name === name)) return record
    const write = { holder, record, name, keys, isNew: !Object.hasOwn(record, name), before: record[name] }
    if (writes) writes.push(write)
    else this.writes.set(record, [write])
    return record
  }

  private note(root: string, keys: readonly Key[], record: Dict, holder?: object) {
    this.noted?.note(record, String(keys[keys.length - 1]), () => this.walk(root, keys, false), holder)
  }

  private seen(holder: object, record: any, name: string) {
    const { change } = this.context
    if (
      change?.holder === holder &&
      (name === change.name || name === `${change.name}combo`) &&
      typedAt(holder, change.name) > change.event
    )
      return change.record
    this.known = Math.max(this.known, writtenAt(holder, name))
    return record
  }

  private walk(root: string, keys: readonly Key[], forWriting: boolean): any {
    const { form } = this
    const isState = root === 'expression'
    const isData = !isState && keys[0] === 'data'
    let record: any = isState ? form.state : isData && keys.length > 1 ? form.values : form.globValue
    for (let at = 0; at < keys.length - 1; at++) {
      const next = keys[at + 1]
      const place = isState || isData ? this.placeAt(keys, at, isState ? 0 : 1) : undefined
      const group = stepInto(record, keys[at], next, forWriting && !(place && isData))
      if (!place || next === 'length' || typeof group?.[next] === 'function')
        // What takes the place of a row goes into the group itself.
        record = isData && !(forWriting && at === keys.length - 2) ? this.partsAt(keys, at, group) : group
      else if (isData) record = findRow(form.config, this.data, place)
      else record = group && stepInto(group, findIndex(form.config, this.data, place), next, forWriting)
      if (record == null) return forWriting ? {} : undefined
    }
    return record
  }

  private draftWith(record: object) {
    return this.places.find(({ place: { draft } }) => draft?.record === record)?.place.draft
  }

  /** The run's own row, where the path has come to its group and goes on to a field of it. */
  private placeAt(keys: readonly Key[], at: number, first: number) {
    const found = this.places.find(
      ({ steps }) => steps.length === at - first + 1 && steps.every((step, index) => step === keys[first + index]),
    )
    return found && !isRowNumber(keys[at + 1]) ? found.place : undefined
  }

  /** The group to which the path has come in the form's record; one of its rows can be in the row editor. */
  private partsAt(keys: readonly Key[], at: number, group: unknown) {
    const edited = this.places.find(({ place: { part } }) => part && part.group === keys.slice(1, at + 1).join('.'))
    return edited ? withPart(group, edited.place.part!) : group
  }

  /** The record and name behind a path that a script hands to a function: "rows.qty" is the run's own row. */
  locate(path: string): { record: any; name: string } {
    const keys = path.split('.')
    const record = keys.some(isUnsafeKey) ? undefined : this.recordOf('globValue', ['data', ...keys], false)
    return { record, name: keys[keys.length - 1] }
  }

  valueAt(path: string): any {
    const { record, name } = this.locate(path)
    return record != null && Object.hasOwn(Object(record), name) ? record[name] : undefined
  }

  /** Writes a value that was asked for by path, as a script's own statement would. */
  setValue(path: string, value: unknown) {
    const keys = path.toLowerCase().split('.')
    if (!keys.some(isUnsafeKey)) this.holder('globValue', ['data', ...keys], true)[keys[keys.length - 1]] = value
    return this.settle()
  }

  /** Writes into the form's record by path. All that library functions put there goes this way. */
  put(path: string, value: unknown) {
    place()
    if (this.isOver) return
    const keys = path.split('.')
    const name = keys.pop()!
    const record = () => (keys.length ? readPath(this.data, keys.join('.')) : this.data)
    this.noted?.note(record() ?? none, name, record, keys.length ? undefined : this.form.identity)
    writePath(this.data, path, value)
  }

  /** Sets an entry of the form's state; for a field of the run's row, of that row. */
  setState(path: string, value: unknown) {
    const keys = path.split('.')
    if (!keys.some(isUnsafeKey)) this.holder('expression', keys, true)[keys[keys.length - 1]] = value
  }

  /** The row of this run; without one, the row that was pressed or changed last. */
  get selectedRow(): Dict | undefined {
    return this.row ?? this.form.values.selectDataViewItemValue
  }

  /** The row or form that the run works for. */
  get whose(): object {
    return this.row ? identityOf(this.row) : this.form.identity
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
    const found = findName([state], name, (record, key) => typeof record[key] === 'function')
    return found?.record[found.name]
  }
}
