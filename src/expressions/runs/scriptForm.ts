import { type FormValues, formSlot, formValues } from '@/core/formValues'
import type { GlobValue } from '@/core/globValue'
import { loginUserInfo } from '@/core/sessionUser'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { asList, lower, remembered } from '@/core/values'
import { Budget, Clock, Halt, placed, treeSize } from '../interpreter'
import { scriptGlobals } from './names'
import { valuesForScripts } from './valuesForScripts'

/** All scripts of a form share it: ten endless ones stop the app no longer than one. */
const budget = formSlot(() => new Budget())

/** The form keeps those of the session in which it was opened: who comes back to it after a lost one goes on with them. */
const globals = formSlot(() => scriptGlobals())

/** Ends what still waits when its user has gone: it would go on with the rights of the next one. */
class SessionClock extends Clock {
  private readonly form: ScriptForm

  constructor(form: ScriptForm) {
    super(form.budget)
    this.form = form
  }

  override check() {
    if (this.form.isOver) this.stop(new Halt('The session has ended'))
    super.check()
  }
}

/** The form that a run belongs to. A script that waits can outlive its screen: it goes on with the form's own values. */
export class ScriptForm {
  readonly config: ScreenConfig
  private readonly own: FormValues
  readonly budget: Budget
  /** Names that its texts have assigned or declared. */
  readonly globals: Dict
  private readonly session = loginUserInfo?.sessionid
  /** The same for all runs of the form. */
  readonly identity: object
  readonly hasLookups: boolean

  constructor(config: ScreenConfig) {
    this.config = config
    this.own = this.identity = formValues(config)
    this.hasLookups = byPath(config.comboFields).size > 0 || byPath(config.radioFields).size > 0
    if (this.own.isScreen) this.own.begin()
    this.budget = budget.of(config)
    this.globals = globals.of(config)
  }

  /** The form was another user's. On a public page, somebody may have signed in meanwhile. */
  get isOver() {
    const { session } = this
    return session !== loginUserInfo?.sessionid && !(session === undefined && this.isOnScreen)
  }

  /** For a run, or for what comes of one later. */
  newClock(): Clock {
    return new SessionClock(this)
  }

  /** The form is the screen itself, no part of it and nothing that lies over it. */
  get isScreen() {
    return this.own.isScreen
  }

  get isOnScreen() {
    return this.own.isThere
  }

  /** The form's values. Ask each time: publishing replaces records. */
  get values(): GlobValue {
    return this.own.now
  }

  /** The same for scripts, which know it by this name. */
  get globValue(): Dict {
    return valuesForScripts(this.values)
  }

  /** What a script does not wait for counts until it has ended: thousands at once would stop the app. */
  expect(result: unknown) {
    if (!(result instanceof Promise)) return result
    // When there is no room for it any more, nobody hears how it ends.
    result.catch(() => {})
    const isOver = this.budget.expect()
    result.then(isOver, isOver)
    return result
  }

  /**
   * The app goes through the form's records as a whole, to draw, compare and save them: what a script has nested without
   * end is taken out before. Called after each statement, so it takes a small part of the time only, but for the last.
   */
  tidy(isLast = false) {
    if (placed === this.tidied) return
    const begun = performance.now()
    if (!isLast && begun < this.nextTidying) return
    this.tidied = placed
    let isCut = false
    const { data, modalData, expression } = this.values
    treeSize([data, modalData, expression], (holder, key) => {
      isCut = Reflect.deleteProperty(holder, key) || isCut
    })
    const now = performance.now()
    this.nextTidying = now + (now - begun) * 20
    if (isCut) throw new RangeError('A record holds itself, or too many others')
  }
  private tidied = placed
  private nextTidying = 0

  get turns() {
    return this.own.turns
  }

  get journal() {
    return this.own.journal
  }

  get openings() {
    return this.own.openings
  }

  get isLeft() {
    return this.own.isLeft
  }

  /** What a script opens may lie over the screen that is open now. */
  get leads() {
    return this.own.leads
  }

  goBack() {
    this.own.goBack()
  }

  get isBeingSaved() {
    return this.own.saves.size > 0
  }

  whenSaved(follow: () => void) {
    this.own.afterSave.push(follow)
  }

  leaveWhenSaved() {
    this.own.isLeftWhenSaved = true
  }

  /** Gives the end of the save. */
  beginSave() {
    const save = {}
    this.own.saves.add(save)
    return () => {
      if (this.own.saves.delete(save)) this.own.endSave()
    }
  }

  leave() {
    this.own.leave()
  }

  get state(): Dict {
    const { values } = this
    values.expression ??= {}
    return values.expression
  }

  /** The field with this path; letter case and row numbers do not matter. */
  field(path: string): FieldMeta | undefined {
    return byPath(this.config.attrLink).get(plainPath(path))
  }

  lookupField(path: string): FieldMeta | undefined {
    return byPath(this.config.comboFields).get(plainPath(path))
  }

  /** A field whose value stands for a row. Indicators keep their radio buttons apart from the other lookups. */
  choiceField(path: string): FieldMeta | undefined {
    return this.lookupField(path) ?? byPath(this.config.radioFields).get(plainPath(path))
  }
}

const plainPath = remembered((path) => lower(path).replace(/\[[^[\]]*\]/g, ''))

const tables = new WeakMap<object, Map<string, FieldMeta>>()
const none: FieldMeta[] = []
/** A form's fields stay the same for all its runs. */
const byPath = (fields = none) => {
  let table = tables.get(fields)
  if (!table) {
    table = new Map(asList(fields).map((field) => [plainPath(field?.paramrealpath as string), field]))
    tables.set(fields, table)
  }
  return table
}
