import { followers } from './followed'
import { type GlobValue, globValue, openValues, setValues } from './globValue'
import { navigator } from './hosts'
import { Journal } from './journal'
import { latest } from './order'
import { isCurrentTicket, screenTicket } from './screenTicket'
import { Turns } from './turns'
import type { Dict, ScreenConfig } from './types'

/**
 * Scripts, fields and saves find what belongs to a form in one record, under the names of `globValue`. Several forms can
 * be open at once: that record is `globValue` itself for the form that is the screen, its entry in the history while
 * another screen lies over it, and one of its own for any other form: a section of a page, a pop-up, one that still loads.
 */

/** What every open form has for itself, as a new one finds it. */
const fresh = () => ({
  data: {},
  expression: {},
  KpiConfig: {},
  kpiConfig: undefined,
  deleteRowsArray: [],
  commentData: '',
  processSelectedTab: -1,
  // Files that were attached to another form must not be saved with this one.
  uploadedfiles: [],
  filesData: undefined,
  // The row that is open in the row editor, under the path of its group.
  modalData: undefined,
  addRowsModal: undefined,
  rowsconfigData: undefined,
  addRowsFieldConfig: undefined,
  isUseBasket: undefined,
  basketOrder: undefined,
  // The answered questions of an exam.
  checkAnswerArray: undefined,
  // What scripts of the form before have asked for.
  relationDtlParamExpression: undefined,
  ignoreRelationDtlPaths: undefined,
  afterSaveNavigated: undefined,
  disableBackRefreshAfterSave: false,
  intervalExpression: undefined,
})

/** Members that a form reads from the screen around it until it sets its own. */
const laterOwn = ['mainConfig', 'selectDataViewItemValue', 'headerTitleExpressionSet', 'writeLog']
const ownMembers = new Set([...Object.keys(fresh()), ...laterOwn, 'viewTimeLogStartTime'])

/** The form's own members before the shared ones. */
const besideShared = (own: Dict): GlobValue =>
  new Proxy(own, {
    get: (_, name) => (Object.hasOwn(own, name) ? own : openValues())[name as string],
    has: (_, name) => name in own || name in globValue,
    getOwnPropertyDescriptor: (_, name) =>
      Object.getOwnPropertyDescriptor(Object.hasOwn(own, name) ? own : globValue, name),
    set: (_, name, value) => {
      ;(ownMembers.has(name as string) ? own : openValues())[name as string] = value
      return true
    },
  })

const all = new WeakMap<object, FormValues>()

const published = followers()
/** Calls back when a form that is not the screen has new values. Those of the screen are in the store. */
export const onFormPublished = published.subscribe

export class FormValues {
  readonly config: ScreenConfig
  readonly turns = new Turns()
  readonly journal = new Journal(this.turns)
  /** Screens that scripts want to open: the last one opens. */
  readonly openings = latest()
  /** What the rooms keep for the form: see `formSlot`. */
  readonly slots = new Map<object, unknown>()
  private readonly own: Dict
  private readonly beside: GlobValue
  /** Where they were when the form was the screen: there they stay when the user has left it. */
  private shared?: GlobValue
  /** The screen on which the form came to be. */
  private ticket?: number
  /** Saves that scripts have asked for and that are under way. */
  readonly askedSaves = new Set<object>()
  /** What a script opens in the same breath comes when the record is there; nothing of it when the save is refused. */
  readonly afterSave: (() => void)[] = []
  /** A script goes back in the same breath: then also a form is left that stays for the next record. */
  isLeftWhenSaved = false
  private backAt?: number
  private drawn = 0

  constructor(config: ScreenConfig) {
    this.config = config
    this.own = { ...fresh(), mainConfig: config }
    this.beside = besideShared(this.own)
  }

  /** Copies of a configuration share its fields. */
  private areIn({ mainConfig }: GlobValue) {
    return mainConfig === this.config || (!!this.config.attrLink && mainConfig?.attrLink === this.config.attrLink)
  }

  /** The form is the screen itself, no part of it and nothing that lies over it. */
  get isScreen() {
    return this.areIn(globValue)
  }

  get isShown() {
    return this.isScreen || this.drawn > 0
  }

  /** Somebody can see the form, or waits for it. */
  get isThere() {
    return this.isShown || (this.ticket !== undefined && isCurrentTicket(this.ticket))
  }

  /** The user has left it for good. */
  get isLeft() {
    return !this.isThere && !this.below
  }

  /** The record with the form's values. Ask each time: publishing and going back put others in its place. */
  get now(): GlobValue {
    // Fields ask this thousands of times after each change of a long form: the shared record is looked up once.
    const screen = globValue
    if (this.areIn(screen)) {
      this.shared = screen
      return screen
    }
    if (!this.shared) return this.beside
    return this.below ?? (this.areIn(this.shared) ? this.shared : this.beside)
  }

  /** The form's row that was pressed last. Until there is one, `now` has the row that was pressed around the form. */
  get pressedRow(): Dict | undefined {
    const { selectDataViewItemValue: row } = this.now
    const around = this.isScreen ? navigator.screenBelow() : globValue
    return row === around?.selectDataViewItemValue ? undefined : row
  }

  private get below(): GlobValue | undefined {
    if (!this.shared) return undefined
    let steps = 1
    let entry = navigator.screenBelow(steps)
    while (entry && !this.areIn(entry)) entry = navigator.screenBelow(++steps)
    return entry
  }

  /** The server does not have the record, as far as the metadata tells. An open form knows more, and answers in its place. */
  isNewRecord = () => this.config.actiontype === 'insert'

  /** How a form that is not the screen is left: a window closes. A part of a screen stays where it is. */
  whenLeft?: (options?: { refresh?: boolean }) => void

  leave(options?: { refresh?: boolean }) {
    if (this.whenLeft && !this.isScreen) this.whenLeft(options)
    else navigator.back(options)
  }

  /** A script of the form goes back. It can do more from where that has led, as long as the user stays there. */
  goBack() {
    navigator.back()
    this.backAt = screenTicket()
  }

  /** The form is there, or one of its scripts has gone back from it. */
  get leads() {
    return this.isThere || (this.backAt !== undefined && isCurrentTicket(this.backAt))
  }

  /** The form belongs to the screen that is open, or opens, now. */
  begin() {
    this.ticket = screenTicket()
  }

  /** Somebody draws the form; gives the end of that. The screen itself is there until it is left, drawn or not. */
  draw() {
    this.begin()
    const count = this.isScreen ? 0 : 1
    this.drawn += count
    // What its scripts do every so often has ended with the page that was left.
    if (count) this.now.intervalExpression?.()
    return () => {
      this.drawn -= count
    }
  }

  publish() {
    published.tell()
  }

  /** Its window was closed, or another form has taken its place. */
  end() {
    this.ticket = undefined
  }

  /** Where scripts wanted to lead with this save, the next one does not go. */
  endSave() {
    this.afterSave.length = 0
    this.isLeftWhenSaved = false
  }

  /** Its user has signed in again: what waited for an answer, or for a save, when the session ended will never get it. */
  resume() {
    this.askedSaves.clear()
    this.endSave()
    this.turns.openQuestions = undefined
  }

  /** The form becomes the screen. The code that shows it publishes its record. */
  becomeScreen() {
    const { data, ...rest } = { ...this.now }
    setValues(rest)
    this.shared = globValue
    this.now.intervalExpression?.()
  }

  /** Another screen is shown in the place of this one. */
  giveWay() {
    for (const name of ownMembers) if (name in globValue) this.own[name] = openValues()[name]
    this.end()
  }
}

const known = (config: ScreenConfig | undefined) =>
  config && (all.get(config) ?? (config.attrLink && all.get(config.attrLink)))

/** The values of an open form, wherever it is drawn. */
export const formValues = (config: ScreenConfig): FormValues => {
  const found = known(config)
  if (found) return found
  const values = new FormValues(config)
  all.set(config, values)
  if (config.attrLink) all.set(config.attrLink, values)
  return values
}

/**
 * The place that a room has in every open form, for what it keeps there. It begins when it is first asked for, and copies of
 * the form's configuration find the same in it.
 */
export const formSlot = <Kept>(begin: (config: ScreenConfig) => Kept) => {
  const slot = {
    of: (config: ScreenConfig): Kept => {
      const { slots } = formValues(config)
      if (!slots.has(slot)) slots.set(slot, begin(config))
      return slots.get(slot) as Kept
    },
    hasBegun: (config: ScreenConfig) => formValues(config).slots.has(slot),
  }
  return slot
}

/** The published configuration is the screen's from now on, and the values of its form are the shared ones. */
export const takeScreen = (config: ScreenConfig) => {
  const before = known(globValue.mainConfig)
  const next = known(config)
  if (before !== next) {
    before?.giveWay()
    next?.becomeScreen()
  }
  globValue.mainConfig = config
}
