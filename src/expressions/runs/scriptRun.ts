import type { Dict } from '@/core/types'
import { identityOf, isUnsafeKey, readPath, stepsOf } from '@/core/values'
import { builtins, type Clock, current, type NameUse, put, type Run, type ValueName } from '../interpreter'
import type { Cause } from './cause'
import { type AccessContext, type Change, FormAccess } from './formAccess'
import { functionsApart } from './formPaths'
import { findName } from './names'
import { findRow, type RowRef } from './rowRef'

const none: Dict = {}
const mostOpened = 10

/** What the parts of a run share, such as its work for each row of a group. */
export interface RunContext extends AccessContext {
  /** The library's functions by name. */
  library: Dict
  /** Names of this run alone, such as the answer to a save. */
  names?: Dict
  cause?: Cause
  /** It goes on with the user's answer to what a change of theirs has led to. */
  answersChange?: boolean
  /** Its script leads away from the form: it still has something to say then. */
  leads?: boolean
  /** How many questions and pages it has opened. */
  opened?: number
}

/** One run of a form's script, with everything that it calls. */
export class ScriptRun extends FormAccess<RunContext> implements Run {
  readonly clock: Clock
  private readonly own: Dict
  /** What its scripts declare. Runs that wait side by side do not disturb each other's loops. */
  private readonly variables: Dict

  constructor(
    context: RunContext,
    ref?: RowRef,
    clock = context.form.newClock(),
    variables: Dict = Object.create(null),
    turn?: ScriptRun['turn'],
  ) {
    const { form } = context
    super(context, ref, turn)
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
  forRow(ref: RowRef) {
    return new ScriptRun(this.context, ref, this.clock, this.variables, this.turn)
  }

  /** For what comes of this run later, such as the work of a timer. */
  forLater() {
    return new ScriptRun(this.context, this.ref, undefined, undefined, this.turn)
  }

  /** For what has a turn of its own, or needs none: the answer to a question that this run has put, a value that is written at once. */
  withoutTurn(answersChange = false) {
    return new ScriptRun({ ...this.context, change: undefined, answersChange, opened: 0 }, this.ref)
  }

  /** What it tells is about something that the user has changed. */
  get isAboutChange(): boolean {
    return !!this.change || !!this.context.answersChange
  }

  /** The user has written this value. */
  noteTyped(path: string): Change | undefined {
    const { record, name } = this.locate(path.toLowerCase())
    if (typeof record !== 'object' || !record) return undefined
    const owner = record === this.data ? this.form.values : identityOf(record)
    const typed = this.form.values.journal.noteTyped(owner, name, record, this.draftWith(record))
    return { typed, owner, name, record: { ...record } }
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
    const own = use === 'call' ? undefined : this.loopValues?.variables.holder(name)
    if (own) return own[name]
    if (use !== 'call' && name in this.variables) return this.variables[name]
    const found = (use === 'call' && this.find(name, true)) || this.find(name, false)
    if (found) return found.record[found.name]
    if (use !== 'type') throw new ReferenceError(`${name} is not defined`)
  }

  write(name: string, value: unknown) {
    this.loopValues?.variables.write(name, value)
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
    return this.loopValues?.[isField ? 'fields' : 'variables'].writesOf(name)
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

  /** A script that has waited for somebody goes on when the form's other changes let it. */
  ready() {
    return this.turn?.comes()
  }

  /** The form's load text runs once more, over what the user has done since. */
  get isRerun() {
    return this.context.cause?.is === 'rowsChange'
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

  /** The row of this run, or around it, of which the group's rows are parts. */
  rowAround(group: string): RowRef | undefined {
    let { ref } = this
    while (ref && !group.startsWith(`${ref.group}.`)) ref = ref.around
    return ref
  }

  /** Sets an entry of the form's state; for a field of the run's row, of that row. */
  setState(path: string, value: unknown) {
    const keys = stepsOf(path)
    if (!keys.some(isUnsafeKey))
      this.during(() => put(this.holder('expression', keys, true), keys[keys.length - 1], value))
  }

  /** The row of this run; without one, the row that was pressed or changed last. */
  get selectedRow(): Dict | undefined {
    return this.row ?? this.form.now.selectDataViewItemValue
  }

  get row(): Dict | undefined {
    return this.ref && findRow(this.form.config, this.data, this.ref)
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

/** The user's change that the running script is about. */
export const changeNow = () => (current as ScriptRun | undefined)?.change

/** The row of the running script of which the group's rows are parts. */
export const rowAroundNow = (group: string) => (current as ScriptRun | undefined)?.rowAround(group)
