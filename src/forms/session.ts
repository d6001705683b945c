import { fieldPath } from '@/controls/field'
import { formatDate } from '@/core/dates'
import { getDefaultValue } from '@/core/display'
import { type FormValues, formSlot, formValues } from '@/core/formValues'
import { type GlobValue, globValue } from '@/core/globValue'
import { loginUserInfo } from '@/core/sessionUser'
import type { Dict, ExpressionState, FieldMeta, ScreenConfig, ServerResponse } from '@/core/types'
import { asList, isBlank, readPath, writePath } from '@/core/values'
import { publishForm, rerunLoad, turnFor } from '@/expressions'
import type { ChangeEnd } from '@/session'
import { namesShownIn, type RowFinder } from './lookups/names'
import { recordText } from './recordText'
import { type Changed, RunningWork, type Work } from './running'
import { addsRecord, type FormTarget } from './target'
import type { FormOpening, ProcessConfig } from './types'

/*
 * Several forms can be open at once: the screen, the sections of a page, one that pops up. Each is a session, reachable
 * from its configuration with `formOf(config)`, and everything that is done in a form is done to its session.
 *
 * `runProcess` loads a form and writes nothing of the open screen. The caller either publishes it
 * (`setConfigExpression`, `setMainData`): then it is the screen, and `globValue` holds its values; or draws it where it
 * likes with `<FormScreen config={load.config} />`, as a section with `height="auto"`.
 *
 * A form whose configuration was built elsewhere is opened with `openFormSession(config, { data, expression, leave })`
 * and drawn in the same way. `leave` says how such a form is left after a save: a window closes.
 */

/** Where a form's record is kept, when that is not the process that describes the form. */
export interface RecordStore {
  /** Gives nothing when the record could not be read, of which the user is told. Left out while there is no record. */
  read?(): Promise<Dict | undefined>
  /** The fields that are saved. */
  fields: FieldMeta[]
  /** Completes what is to be sent; fails with what the user has to be told. */
  complete(form: FormSession, input: Dict): Dict
  send(form: FormSession, input: Dict): Promise<ChangeEnd>
  /** After a save: true when it has seen to what follows, and the form is not left. */
  follow(form: FormSession, answer: ServerResponse): boolean
}

export interface SessionStart {
  data?: Dict
  expression?: ExpressionState
  opening?: FormOpening
  store?: RecordStore
  /** In the place of the way back. */
  leave?: FormValues['whenLeft']
}

/** An open form: its values, and what the user is doing in it. It lives as long as its configuration. */
export class FormSession {
  readonly config: ProcessConfig
  readonly values: FormValues
  readonly work = new RunningWork()
  /** Its record is being read again. Only a save waits for that: no script is at work, nor anything that the user has done. */
  readonly reading = new RunningWork()
  /** How the form was opened, to open it again. */
  opening?: FormOpening
  /** In the place of the process that saves the form; gives whether it is saved. */
  save?: (form: FormSession) => Promise<boolean>
  store?: RecordStore
  /** Which record it works on. */
  target: FormTarget

  /** A save was refused: from then on fields say what they lack, until they have it. */
  isRefused = false
  /** The user has left it, and given up what was typed in it. */
  isGivenUp = false
  /** Of which it has its defaults: these can be dates. */
  private day = formatDate(new Date())
  /** When it was opened, by its clock. The changes that the load text calls for belong to that moment, and can end much later. */
  openedAt?: number
  /** The record as it was loaded, member by member. */
  private loaded: Dict<string> = {}

  // What the server has of its record.
  /** It could not be read: the form shows only what it was opened with. Saved like this, it would empty everything else. */
  isUnread = false
  /** What it has given: by group, how many rows have which id; the members of a new record, as texts. */
  readonly given = { rows: new Map<string, Map<string, number>>(), texts: {} as Dict<string> }
  /** Some lookup fields show an id, or lack their default, because a row could not be read. */
  isNameless = false
  /** Nobody knows what the record can become next: that could not be asked. */
  lacksStatuses = false
  unfilled: RowFinder['unfilled']
  /** When it was saved or read last, by the numbers of its changes. What the server was asked before is old. */
  upToDate = 0
  /** Its record is on the way there. */
  isBeingSaved = false
  /** The answer to a save was lost: the record may have been saved or not. */
  isInDoubt = false
  /** The form has made a new record. A script can lead away from it, and the user comes back. */
  hasCreated = false

  // What its user has to see before the next save.
  /** Rows have come or gone, and its load text has asked without a network: what has come of that is not true. */
  lacksAnswers = false
  /** How often the rows that follow a choice have not come: those of the choice before are still there. */
  missedRows = 0
  /** The record was read only now. */
  isUnseen = false
  /** It was read again, and its load text has emptied these members, which followed from the user's changes. */
  readonly undone: string[] = []
  /** The number of `upToDate` when the user was told to check what was read. */
  checked?: number

  constructor(config: ScreenConfig) {
    this.config = config as ProcessConfig
    this.values = formValues(config)
    this.target = { is: config.actiontype === 'insert' ? 'new' : 'unknown' }
    this.values.isNewRecord = () => this.isNew
  }

  /** The form's values under the names of `globValue`, which they are while it is the screen. Ask each time. */
  get now(): GlobValue {
    return this.values.now
  }
  get data(): Dict {
    return this.now.data
  }
  get expression(): ExpressionState | undefined {
    return this.now.expression
  }

  /** The server does not have the record: a save adds one. */
  get isNew(): boolean {
    return !this.isUnread && addsRecord(this.target, this.config, this.data)
  }

  /** What belongs to a form that the user has left is not shown any more. */
  get isOpen() {
    return this.values.isThere && !globValue.runNextScreen
  }

  /**
   * Does what something that happens in the form calls for, when all that came before has ended. Not for the next user: it
   * would be done with their rights. `since`: when the user has written the value, by the form's clock.
   */
  inTurn(work: Work, since?: number, change?: Changed): Promise<void> {
    const turn = turnFor(this.values, since)
    const begin = () => {
      const user = loginUserInfo?.sessionid
      return turn.do(async () => {
        if (!user || user === loginUserInfo?.sessionid) await work()
      })
    }
    const again = Object.assign(() => this.inTurn(work, since, change), { change })
    return this.work.track(begin, turn.forgotten, again)
  }

  private textOf(name: string, value: unknown) {
    return recordText(value, namesShownIn(this.config, { [name]: value }))
  }
  /** Remembers the record, to tell later what the user has changed. */
  noteLoaded(data: Dict) {
    this.loaded = Object.fromEntries(Object.entries(data).map(([name, value]) => [name, this.textOf(name, value)]))
  }
  /** The same for a member that came later. */
  noteLoadedPart(name: string, value: unknown) {
    this.loaded[name] = this.textOf(name, value)
  }
  /** The server may have what was sent, or what was loaded: whatever stands there from now on is the user's. */
  noteInDoubt(sent: Dict) {
    for (const [name, value] of Object.entries(sent)) if (this.isChanged(name, value)) this.loaded[name] = ''
  }
  isChanged(name: string, value: unknown) {
    return (this.loaded[name] ?? '""') !== this.textOf(name, value)
  }
  /** What the template or the device puts into an empty field is nobody's work. */
  private isDefault(name: string, value: unknown) {
    if ((this.loaded[name] ?? '""') !== '""') return false
    const { showFields = [] } = this.config.widget ?? {}
    return (
      showFields.some(({ defaultdata }) => defaultdata && defaultdata === value) ||
      asList<FieldMeta>(this.config.attrLink).some(
        (field) => field.datatype === 'coordinate_auto' && fieldPath(field) === name,
      )
    )
  }
  /** Sums of what is in the basket are lost as little as that. */
  private isOfBasket(name: string) {
    return !!this.now.basketOrder && !this.values.journal.touchedSince().includes(name)
  }
  /** The form is for filling in, and somebody has begun to. */
  hasUnsaved(data: Dict | undefined = this.data) {
    const isUnsaved = ([name, value]: [string, unknown]) =>
      this.isChanged(name, value) && !this.isDefault(name, value) && !this.isOfBasket(name)
    return this.config.actiontype !== 'view' && Object.entries(data ?? {}).some(isUnsaved)
  }

  /** The fields of the form, but for its rows, that have what the user has typed there. */
  typedFields(): string[] {
    const { journal } = this.values
    return journal.touchedSince().filter((name) => journal.isTyped(this.values, name, this.data[name]))
  }

  /** The user has changed something, not only scripts. */
  noteTouched(path: string) {
    const [member] = path.split('.')
    this.followDay(path)
    this.values.journal.noteTouched(member)
  }
  get isOfYesterday() {
    return this.day !== formatDate(new Date())
  }
  /** Left open overnight before anybody has filled it in, a new record begins with the dates of the new day. */
  followDay(changed?: string) {
    if (!this.isOfYesterday || this.values.journal.touchedSince().length || !this.isNew) return
    this.day = formatDate(new Date())
    let isOther = false
    for (const field of asList<FieldMeta>(this.config.attrLink)) {
      const path = fieldPath(field)
      if (!field.begunWith || path === changed || readPath(this.data, path) !== field.begunWith) continue
      const value = String(getDefaultValue(field.givenDefault ?? field.defaultvalue) ?? '')
      writePath(this.data, path, value)
      this.noteLoadedPart(path, value)
      isOther ||= value !== field.begunWith
      field.begunWith = value
    }
    if (!isOther) return
    // What the user changes is published with that.
    if (!changed) {
      this.noteLoaded(this.data)
      publishForm(this.config)
    }
    // The load text may have worked out when something is due.
    if (isBlank(this.config.loadexpressionstring)) return
    void this.inTurn(async () => {
      const { ended } = await rerunLoad(this.config)
      // As when it was opened: until somebody fills it in, nothing of it is anybody's work.
      if (!this.values.journal.touchedSince().length) this.noteLoaded(this.data)
      if (ended !== 'closed' && this.isOpen) publishForm(this.config)
    })
  }
  /** From now on, what the user changes is told from what scripts do; gives what tells the members that they have changed. */
  watchUser(): () => string[] {
    const { journal, turns } = this.values
    const begun = turns.tick()
    return () => journal.touchedSince(begun)
  }
}

const session = formSlot((config) => new FormSession(config))

export const formOf = session.of

/**
 * What a room of the app keeps for each open form. It begins when it is first asked for. What is drawn goes into `followed`
 * records; what the user would lose with the form belongs into `holdsWork`, and what is sent after a save into `sendRecord`.
 */
export const forEachForm = <Kept>(begin: (form: FormSession) => Kept) => {
  const slot = formSlot((config) => begin(formOf(config)))
  return (form: FormSession): Kept => slot.of(form.config)
}

/** The form that is the screen. */
export const screenForm = (): FormSession => formOf(globValue.mainConfig ?? {})

/** The session of a form that is to be drawn. One that nobody has opened yet begins with the given record. */
export const sessionFor = (config: ScreenConfig, start: SessionStart): FormSession =>
  formValues(config).isScreen || session.hasBegun(config) ? formOf(config) : openFormSession(config, start)

/** Who comes back at once finds the form drawn anew, while its first page still slides away: then it stands here twice. */
const drawn: FormSession[] = []
/** The forms of the open screen: the one that it is, then its sections and what lies over it. */
export const formsNow = (): FormSession[] => [...new Set([screenForm(), ...drawn])]

/** For the view that draws the form; gives what ends that. */
export const drawForm = (form: FormSession) => {
  // A page keeps its forms, also those that the user had done with.
  form.isGivenUp = false
  const end = form.values.draw()
  drawn.push(form)
  return () => {
    end()
    drawn.splice(drawn.indexOf(form), 1)
  }
}

/** Opens a form for a configuration that was built elsewhere, over a record of its own. */
export const openFormSession = (
  config: ScreenConfig,
  { data = {}, expression = {}, leave, ...more }: SessionStart = {},
): FormSession => {
  const form = formOf(config)
  form.values.begin()
  Object.assign(form.now, { data, expression })
  form.values.whenLeft = leave
  Object.assign(form, more)
  form.noteLoaded(data)
  return form
}
