import { type FormValues, formSlot, formValues } from '@/core/formValues'
import type { GlobValue } from '@/core/globValue'
import { loginUserInfo } from '@/core/sessionUser'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { asList, isBlank, isRecord, lower, remembered } from '@/core/values'
import { Budget, Clock, Halt, nested, treeSize } from '../interpreter'
import { scriptGlobals } from './names'
import { wordsIn } from './texts'
import { valuesForScripts } from './valuesForScripts'

/** All scripts of a form share it: ten endless ones stop the app no longer than one. */
const budget = formSlot(() => new Budget())

/** The form keeps those of the session in which it was opened: who comes back to it after a lost one goes on with them. */
const globals = formSlot(() => scriptGlobals())

const dateAt = 'date of a script, at'
/** JSON makes a text of a date, which is another day by then, and scripts could not count with it any more. */
export const jsonWithDates = (value: unknown): string | undefined => {
  try {
    return JSON.stringify(value, function (this: Dict, name: string, inner: unknown) {
      return this[name] instanceof Date ? { [dateAt]: String(Number(this[name])) } : inner
    })
  } catch {}
}
export const readWithDates = (text: string) =>
  JSON.parse(text, (_, inner) => (isRecord(inner) && dateAt in inner ? new Date(Number(inner[dateAt])) : inner))
/**
 * What the form's scripts have noted, as JSON: functions are not among it. All forms of a session share their variables, and
 * another one can have noted what is secret.
 */
export const notedBy = (config: ScreenConfig): Dict<string> => {
  const words = wordsIn(config)
  return Object.fromEntries(
    Object.entries(globals.of(config)).flatMap(([name, value]) => {
      const text = words.has(name.toLowerCase()) && jsonWithDates(value)
      return text ? [[name, text]] : []
    }),
  )
}
/** The same for a form that was loaded anew. What its load text has made stands, such as a record of functions. */
export const noteAgain = (config: ScreenConfig, noted: Dict<string>) => {
  const now = globals.of(config)
  for (const [name, text] of Object.entries(noted)) {
    const value = readWithDates(text)
    if (!isRecord(value) || value instanceof Date || isBlank(now[name])) now[name] = value
  }
}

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
  /** What the app knows of the open form. The record with the form's values is `now`. */
  readonly values: FormValues
  readonly budget: Budget
  /** Names that its texts have assigned or declared. */
  readonly globals: Dict
  private readonly session = loginUserInfo?.sessionid
  readonly hasLookups: boolean

  constructor(config: ScreenConfig) {
    this.config = config
    this.values = formValues(config)
    this.hasLookups = byPath(config.comboFields).size > 0 || byPath(config.radioFields).size > 0
    if (this.values.isScreen) this.values.begin()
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

  get isOnScreen() {
    return this.values.isThere
  }

  /** The record with the form's values. Ask each time: publishing replaces it. */
  get now(): GlobValue {
    return this.values.now
  }

  /** The same for scripts, which know it by this name. */
  get globValue(): Dict {
    return valuesForScripts(this.now)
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
    if (nested === this.tidied) return
    const begun = performance.now()
    if (!isLast && begun < this.nextTidying) return
    this.tidied = nested
    let isCut = false
    const { data, modalData, expression } = this.now
    treeSize([data, modalData, expression], (holder, key) => {
      isCut = Reflect.deleteProperty(holder, key) || isCut
    })
    const now = performance.now()
    this.nextTidying = now + (now - begun) * 20
    if (isCut) throw new RangeError('A record holds itself, or too many others')
  }
  private tidied = nested
  private nextTidying = 0

  get isBeingSaved() {
    return this.values.askedSaves.size > 0
  }

  whenSaved(follow: () => void) {
    this.values.afterSave.push(follow)
  }

  leaveWhenSaved() {
    this.values.isLeftWhenSaved = true
  }

  /** Gives the end of the save. */
  beginSave() {
    const save = {}
    this.values.askedSaves.add(save)
    return () => {
      if (this.values.askedSaves.delete(save)) this.values.endSave()
    }
  }

  get state(): Dict {
    const { now } = this
    now.expression ??= {}
    return now.expression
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
