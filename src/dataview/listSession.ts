import type { FieldPlace } from '@/controls/field'
import { outOfBasket, recounted } from '@/core/basket'
import { formatDate } from '@/core/dates'
import { followers } from '@/core/followed'
import { globValue } from '@/core/globValue'
import { latest } from '@/core/order'
import type { RequestOptions } from '@/core/request'
import { isCurrentTicket, screenTicket } from '@/core/screenTicket'
import { AppStore, setAggregateData, setMainData } from '@/core/store'
import type { CriteriaMap, Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { endTyping, tryTyped } from '@/core/ui'
import { equals, isBlank, isGiven, lower } from '@/core/values'
import { DATA_SIZE } from '@/session'
import { emptyOverruled, followDays, type ListOpening, listCriteria } from './criteria'
import { contentOf, tickedAmong, unticked, withoutRows, withReplaced, withTheirChildren } from './rowTrees'
import type { DataViewConfig } from './types'

export interface ListState {
  rows: Dict[]
  /** Sums of the whole list, not of its loaded rows. */
  aggregate?: Dict
  /** An answer is awaited: to a new question, to the same one again (if quietly asked, unseen), or for the next rows. */
  loading?: 'new' | 'again' | 'unseen' | 'next'
  /** The last question was not answered; the rows are those of the one before. */
  failed?: boolean
  /** The next rows did not come. */
  endsEarly?: boolean
  /** The last page was a full one: there may be more. */
  hasMore?: boolean
  /** Counts the questions whose answers replaced all rows: the list then starts at its top. */
  topic: number
}

/**
 * Whom a list asks. An answer without rows is an empty list. A question that was refused, or not answered, fails or gives
 * nothing; the user has been told why, unless quietly asked.
 */
export interface ListSource {
  /** By what the source tells its rows apart; not every list has such a column. */
  keyOf(row: Dict): unknown
  page(criteria: CriteriaMap, page: number, options?: RequestOptions): Promise<Dict[] | undefined>
  totals?(criteria: CriteriaMap): Promise<Dict | undefined>
}

/** Those that are there more than once. */
const repeated = (ids: string[]) => {
  const seen = new Set<string>()
  return ids.filter((id) => seen.size === seen.add(id).size)
}

/** So many pages are asked for at once. */
const mostPages = 10

/**
 * An open list: its rows, what it is narrowed to and where the user is in it. It belongs to the list's configuration and
 * lives as long, also while the user is on another screen. Of several questions the last one counts.
 */
export class ListSession {
  readonly config: DataViewConfig
  readonly opening: ListOpening
  private readonly source: ListSource
  state: ListState = { rows: [], topic: 0 }
  /** Filters that the user has set. */
  readonly chosen = new Set<FieldMeta>()
  /** Days to which the list is narrowed, in place of the filter that offered them. */
  range?: { field: FieldMeta; start: string; end: string }
  /** The filters above the list, as the user sees them. */
  filter?: FieldPlace
  /** Of a list on a page: other sections can show the same records. */
  whenChanged?: () => void
  /** It is a calendar, a map or a plan of seats, which asks for all its rows. */
  comesWhole = false
  /** Rows that the user saw last, and how far the first was scrolled away. */
  place: { first: number; last: number; offset: number } = { first: 0, last: 0, offset: 0 }
  /** Of a list that is a calendar: the chosen day, whether that is one of a month or of a week, and the month that was asked for. */
  readonly calendar: { day?: string; view?: string; month?: string } = {}

  /** On which its filters began, and its rows were asked for. */
  private day = formatDate(new Date())
  private criteria: CriteriaMap = {}
  private answered = this.criteria
  /** Rows whose children stand below them, and what these are asked with. */
  private readonly unfolded = new Map<string, CriteriaMap>()
  /** What the user has counted in rows, by their keys, where no basket keeps it. */
  private readonly entered = new Map<string, Dict>()
  /** Some lists have a record in several rows: what they say tells these apart, also once one of them has gone. */
  private shared = new Set<string>()
  /** Rows for which something was done since the last answer. */
  private done: Dict[] = []
  /** Where all rows begin ticked: some were left out of what is still to be done. */
  private leavesOut = false
  private question = 0
  private asking = new AbortController()
  private askedOn = 0
  private readonly counts = latest()
  /** The screen that the sums were asked for on, until they are there. */
  private countedOn?: number
  /** How many rows have come above these since they were read: the server counts its pages from the first one. */
  private moved = 0
  private readonly followers = followers()
  private readonly own = new WeakSet<Dict[]>()

  constructor(config: DataViewConfig, opening: ListOpening, source: ListSource) {
    this.config = config
    this.opening = opening
    this.source = source
  }

  subscribe = this.followers.subscribe
  now = () => this.state

  /** The row's key, where it has one. */
  keyOf = (row: Dict): string | undefined => {
    const key = this.source.keyOf(row)
    return isBlank(key) ? undefined : String(key)
  }
  /** Rows without a key are known by what they say. */
  private idOf = (row: Dict) => this.keyOf(row) ?? contentOf(row)

  /** The rows that are not among the others. Rows can say the same: each of the others stands for one of them. */
  private without = (rows: Dict[], others: Dict[]): Dict[] => {
    const counts = new Map<string, number>()
    for (const id of others.map(this.idOf)) counts.set(id, (counts.get(id) ?? 0) + 1)
    return rows.filter((row) => {
      const id = this.idOf(row)
      const count = counts.get(id) ?? 0
      counts.set(id, count - 1)
      return count <= 0
    })
  }

  private set(change: Partial<ListState>) {
    this.state = { ...this.state, ...change }
    this.own.add(this.state.rows)
    // Scripts and menus read the open screen's rows; a section of a page and a list to pick from keep theirs.
    if (globValue.mainConfig === this.config) {
      if ('rows' in change) AppStore.dispatch(setMainData(this.config.metadataid, this.state.rows))
      if ('aggregate' in change) AppStore.dispatch(setAggregateData(this.state.aggregate))
    }
    this.followers.tell()
  }

  /** Tells later whether an answer is still wanted: another question may have come, or the user may have left. */
  private wanted() {
    const { question } = this
    const ticket = screenTicket()
    return () => question === this.question && isCurrentTicket(ticket)
  }

  private ask(loading: ListState['loading']) {
    this.question++
    // Nobody waits for the answer to the one before, nor wants to hear that it failed.
    this.asking.abort()
    this.asking = new AbortController()
    this.askedOn = screenTicket()
    this.set({ loading, failed: false, endsEarly: false })
    return this.wanted()
  }

  /** The rows were asked with other criteria: the answer to these is awaited, or did not come. */
  private isBehind = () => this.answered !== this.criteria

  /** A new day has come, and what the list is narrowed to has changed with it. */
  private isOfYesterday() {
    const today = formatDate(new Date())
    if (today === this.day) return false
    this.day = today
    return followDays(this.config, this.chosen)
  }

  /** The user has ticked or counted something in these rows. Where all begin ticked, that says so only once some were left out. */
  private isAtWork() {
    const { rows } = this.state
    const isLeftOut = ({ checkType }: Dict) => this.leavesOut && checkType === false
    const isChoice = !isGiven(this.config.Style?.defaultselect) || rows.some(isLeftOut)
    const chosen = isChoice ? outOfBasket(tickedAmong(rows), this.config) : []
    return chosen.length > 0 || withTheirChildren(rows).some((row) => this.countedIn(row))
  }

  /** What the user has counted in the row. Where all was taken back to 0, nothing is left to be done. */
  private countedIn(row: Dict) {
    const counted = this.entered.get(this.keyOf(row) ?? '')
    return counted && Object.values(counted).some(Boolean) ? counted : undefined
  }

  private newCriteria() {
    this.isOfYesterday()
    const criteria = listCriteria(this.config, this.opening, this.chosen)
    if (this.range) {
      const { field, start, end } = this.range
      // The days that filters begin with stand under these names in small letters.
      const replaced = [field.trgaliasname, field.fieldpath, 'filterStartDate', 'filterEndDate']
      for (const name of replaced) delete criteria[lower(name)]
      Object.assign(criteria, { filterStartDate: equals(start), filterEndDate: equals(end) })
    }
    this.criteria = criteria
    this.config.CriteriaJson = criteria
  }

  /** A page of the answer to the last question. */
  private page = (page: number, quiet?: boolean) =>
    this.source.page({ ...this.criteria }, page, { quiet, signal: this.asking.signal }).catch(() => undefined)

  private totals = async () => this.source.totals?.({ ...this.criteria }).catch(() => undefined)

  /** Of several questions for the sums the last one counts, also when the next rows have been asked for since. */
  private async recount(totals = this.totals()) {
    const isLast = this.counts.ask()
    const ticket = screenTicket()
    this.countedOn = ticket
    const aggregate = await totals
    if (!isLast() || !isCurrentTicket(ticket)) return
    this.countedOn = undefined
    this.set({ aggregate })
  }

  /**
   * No answer has come. Rows for which something was done are better away than there to be paid once more: "try again" brings them
   * back.
   */
  private fail() {
    this.set({ loading: undefined, failed: true })
    if (this.done.length) this.set({ rows: withoutRows(this.state.rows, this.done.map(this.asNow)) })
  }

  /** Asks from the first row on, narrowed to what is chosen now. */
  load = async (quiet = false) => {
    this.newCriteria()
    this.unfolded.clear()
    this.leavesOut = false
    const isWanted = this.ask('new')
    const totals = this.totals()
    const rows = await this.page(1, quiet)
    if (!isWanted()) return
    if (!rows) return this.fail()
    // What was counted until now was so in the rows before these.
    this.entered.clear()
    // Rather no sums than those of other rows.
    const aggregate = JSON.stringify(this.answered) === JSON.stringify(this.criteria) ? this.state.aggregate : undefined
    this.answered = this.criteria
    const hasMore = rows.length === DATA_SIZE
    this.moved = 0
    this.done = []
    this.set({ rows, hasMore, aggregate, loading: undefined, topic: this.state.topic + 1 })
    void this.recount(totals)
  }

  /**
   * Asks the same again, as far down as the user has come: the list stays where it is. The ticks and counts stay too, unless
   * what they were for is done: no later operation may reach rows that nobody thinks of any more. Where all rows begin ticked,
   * those that are not were left out on purpose, and remain so. Asked quietly, it is nothing that the user has called for: no
   * message interrupts them.
   */
  refresh = async (isDone = false, quiet = false) => {
    if (isDone && !isGiven(this.config.Style?.defaultselect)) this.set({ rows: unticked(this.state.rows) })
    if (isDone) {
      this.entered.clear()
      this.leavesOut = false
    }
    if (this.isBehind() || (!this.isAtWork() && this.isOfYesterday())) return this.load(quiet)
    const { rows } = this.state
    const isTicked = (row: Dict) => tickedAmong([row]).length > 0
    const lastTick = rows.findLastIndex(isTicked)
    // Under titles, and on a calendar, rows of all pages stand together.
    const isMixed = this.comesWhole || !isBlank(this.config.Style?.groupfield)
    const lastPage = () => {
      const seen = isMixed ? rows.length : Math.max(this.place.last, lastTick)
      return Math.floor(Math.min(seen, Math.max(0, rows.length - 1)) / DATA_SIZE) + 1
    }
    const isWanted = this.ask(quiet ? 'unseen' : 'again')
    const totals = this.totals()
    const children = this.childrenAgain(quiet)
    const answers: (Dict[] | undefined)[] = []
    /** Others have moved a ticked row down, out of what was asked for. */
    const lacksTicked = () => {
      const found = answers.flatMap((page) => page!)
      const isEnd = answers.at(-1)!.length < DATA_SIZE || found.length > rows.length
      return !isEnd && answers.length < mostPages && this.without(this.state.rows.filter(isTicked), found).length > 0
    }
    // An answer must not throw the list back when the user has scrolled on meanwhile.
    for (let next = 1; next <= lastPage() || lacksTicked(); next = answers.length + 1) {
      const count = Math.min(mostPages, Math.max(1, lastPage() - next + 1))
      const pages = Array.from({ length: count }, (_, index) => this.page(next + index, quiet))
      answers.push(...(await Promise.all(pages)))
      if (!isWanted()) return
      if (answers.some((page) => !page)) return this.fail()
    }
    const asBefore = await children
    if (!isWanted()) return
    // A row that comes in between two pages moves another one into the second of them.
    const fresh: Dict[] = []
    for (const page of answers) fresh.push(...this.without(page!, this.givenAgain(page!, fresh)))
    const hasMore = answers.at(-1)!.length === DATA_SIZE
    this.moved = 0
    this.set({ rows: asBefore(fresh), hasMore, loading: undefined })
    this.done = []
    // What is not in the list any more is closed when it comes again, and not counted.
    const there = new Set(withTheirChildren(this.state.rows).map(this.idOf))
    for (const id of this.unfolded.keys()) if (!there.has(id)) this.unfolded.delete(id)
    for (const id of this.entered.keys()) if (!there.has(id)) this.entered.delete(id)
    void this.recount(totals)
  }

  /** The rows above it that a page has once more: the last ones, and those that others have moved down meanwhile. */
  private givenAgain(page: Dict[], rows: Dict[], known = 0) {
    const ids = new Set(page.map(this.keyOf))
    const contents = new Set(page.map(contentOf))
    // Some lists have a record in several rows.
    const isAgain = (row: Dict) => !!this.keyOf(row) && ids.has(this.keyOf(row)) && contents.has(contentOf(row))
    return rows.filter((row, at) => at >= rows.length - known || isAgain(row))
  }

  loadNext = async () => {
    const { rows, loading, hasMore } = this.state
    if (loading || this.isBehind() || !hasMore) return
    // After a deletion the same page has more rows.
    const known = (rows.length + this.moved) % DATA_SIZE
    const isWanted = this.ask('next')
    const page = Math.floor((rows.length + this.moved) / DATA_SIZE) + 1
    const answer = await this.page(page)
    if (!isWanted()) return
    const more = this.without(answer ?? [], this.givenAgain(answer ?? [], this.state.rows, known))
    if (answer) this.moved = (page - 1) * DATA_SIZE + answer.length - rows.length - more.length
    this.set({
      loading: undefined,
      endsEarly: !answer,
      ...(answer && { hasMore: answer.length === DATA_SIZE }),
      ...(more.length && { rows: [...this.state.rows, ...more] }),
    })
    // Others have moved down what was there already: nobody asks again at the end of a list that has not grown.
    if (answer?.length === DATA_SIZE && !more.length && this.moved <= rows.length) await this.loadNext()
  }

  /**
   * The user is back on the screen: shows what was counted elsewhere, and asks again what nobody waited for at the time of
   * leaving.
   */
  resume = () => {
    const { loading } = this.state
    const rows = recounted(this.state.rows, this.config)
    if (rows !== this.state.rows) this.set({ rows })
    const isLost = !!loading && !isCurrentTicket(this.askedOn)
    if (isLost && loading === 'next') this.set({ loading: undefined })
    else if (isLost) return void (loading === 'new' ? this.load() : this.refresh())
    if (this.followDay()) return
    if (this.countedOn !== undefined && !isCurrentTicket(this.countedOn)) void this.recount()
  }

  /**
   * Its user is back, and the rows may be those of yesterday: who comes first today would be noted for the day before. What is
   * ticked or counted in them is done first.
   */
  followDay = (): boolean => {
    if (this.day === formatDate(new Date())) return false
    // On a phone a count can still be half typed. A word in a form goes on.
    const typed = tryTyped()
    typed?.takeBack()
    if (!typed || typed.config === this.config) endTyping()
    if (this.state.loading || this.isAtWork()) return false
    void this.refresh(false, true)
    // The user sees that other rows are on their way.
    if (this.now().loading === 'unseen') this.set({ loading: 'again' })
    return true
  }

  /** What the list holds under its own criteria and some more; the list itself stays as it is. */
  private rowsWith = async (criteria: CriteriaMap, quiet?: boolean): Promise<Dict[] | undefined> => {
    const found: Dict[] = []
    for (let page = 1; ; page++) {
      const rows = await this.source.page({ ...this.criteria, ...criteria }, page, { quiet }).catch(() => undefined)
      if (!rows) return undefined
      found.push(...rows)
      if (rows.length < DATA_SIZE) return found
    }
  }

  /** Gives rows that come again what they had: their ticks, and the children that stood below them. */
  private async childrenAgain(quiet: boolean) {
    const found = new Map<string, Dict[]>()
    const ask = async ([id, criteria]: [string, CriteriaMap]) => {
      const rows = await this.rowsWith(criteria, quiet)
      if (rows) found.set(id, rows)
    }
    await Promise.all([...this.unfolded].map(ask))
    return (fresh: Dict[]) => {
      const known = withTheirChildren(this.state.rows)
      this.shared = new Set([known, fresh].flatMap((rows) => repeated(rows.map(this.idOf))))
      // Nobody knows in which of them it was counted.
      for (const id of this.shared) this.entered.delete(id)
      const nameOf = (row: Dict, id = this.idOf(row)) => (this.shared.has(id) ? contentOf(row) : id)
      // Once each: wrong data can make a row its own child. Then the one above counts.
      const before = new Map(known.map((row) => [nameOf(row), row] as const).reverse())
      const open = new Set(this.unfolded.keys())
      const asBefore = (rows: Dict[]): Dict[] =>
        rows.map((given) => {
          const id = this.idOf(given)
          const was = before.get(nameOf(given, id))
          // Children that did not come stay, but for those for which something was done.
          const old = was?.subData && this.without(was.subData, this.done)
          const subData = open.delete(id) ? (found.get(id) ?? old) : undefined
          const own = this.entered.get(id)
          if (subData) return { ...given, ...own, checkType: was?.checkType, subData: asBefore(subData) }
          const kept = was && { checkType: was.checkType, isLoading: was.isLoading }
          return { ...given, ...own, ...kept }
        })
      return asBefore(fresh)
    }
  }

  /** Shows the row's children below it, or takes them away. */
  toggleChildren = async (row: Dict, criteria: CriteriaMap) => {
    const id = this.idOf(row)
    if (row.isLoading) return
    if (row.subData) {
      this.unfolded.delete(id)
      this.replaceRow(row, { subData: undefined })
      return
    }
    // From now on they come with every refresh, also with one that puts a new row in this one's place.
    this.unfolded.set(id, criteria)
    const opened = this.replaceRow(row, { isLoading: true })
    const answer = await this.rowsWith(criteria)
    const wanted = this.unfolded.get(id)
    // Closed and opened again meanwhile, it waits for another answer.
    if (wanted && wanted !== criteria) return
    if (!answer) this.unfolded.delete(id)
    this.replaceRow(this.asNow(opened) ?? opened, { isLoading: undefined, subData: wanted && answer })
  }

  /** The row as it stands in the list by now: it may have come anew since it was pressed. */
  asNow = (row: Dict): Dict | undefined => {
    const rows = withTheirChildren(this.state.rows)
    if (rows.includes(row)) return row
    const id = this.idOf(row)
    const same = rows.filter((each) => this.idOf(each) === id)
    return same.length > 1 || this.shared.has(id) ? same.find((each) => contentOf(each) === contentOf(row)) : same[0]
  }

  /** The row may have come anew: a press can reach it before it is drawn again. */
  replaceRow = (pressed: Dict, change: Dict) => {
    const row = this.asNow(pressed) ?? pressed
    const next = { ...row, ...change }
    if (change.checkType === false) this.leavesOut = true
    this.set({ rows: withReplaced(this.state.rows, row, next) })
    return next
  }

  /** The user has counted in the row. */
  enter = (row: Dict, values: Dict) => {
    const key = this.keyOf(row)
    if (key) this.entered.set(key, { ...this.entered.get(key), ...values })
    return this.replaceRow(row, values)
  }

  /**
   * Something was done for rows that can belong here all the same: the server says what has become of them. Their ticks go, and
   * so does what the user has counted in them, or it would be booked again. What was not sent is still to be used. Where all rows
   * begin ticked they stay so, unless some are left (`hasLeft`): the next press is for those.
   */
  noteDone = (done: Dict[], sent: string[], hasLeft: boolean) => {
    // It was done for all that was ticked.
    if (!this.without(tickedAmong(this.state.rows), done).length) this.leavesOut = false
    for (const row of done) {
      const counted = this.countedIn(row)
      if (counted && !sent.some((column) => column in counted)) continue
      this.entered.delete(this.keyOf(row) ?? '')
      const now = this.asNow(row)
      if (now && (hasLeft || !isGiven(this.config.Style?.defaultselect))) this.replaceRow(now, { checkType: false })
    }
    this.done.push(...done)
    void this.refresh(false, true)
    // Until then the rows are those of before, and the list shows that it asks.
    this.set({ loading: 'again' })
  }

  /** Something was done for one of these rows, and the server is still to say what has become of it. */
  areAwaited = (rows: Dict[]) => !!this.state.loading && this.without(rows, this.done).length < rows.length

  removeRows = (removed: Dict[]) => {
    const without = (gone: (Dict | undefined)[]) => this.set({ rows: withoutRows(this.state.rows, gone) })
    // Their counts are used up: a row of which only some were written off comes again, with what is left.
    for (const row of removed) this.entered.delete(this.keyOf(row) ?? '')
    const contents = new Set(removed.filter(this.keyOf).map((row) => contentOf(this.asNow(row) ?? row)))
    without(removed.map(this.asNow))
    // Answers that are on their way can still have them, and with them balances and counts in the other rows have changed.
    void this.refresh(false, true).then(() => {
      // So can the new one, where the server's list comes later than its word that they are gone.
      const again = withTheirChildren(this.state.rows).filter((row) => contents.has(contentOf(row)))
      if (again.length) without(again)
    })
  }

  /**
   * Takes rows over that somebody else has put on the screen. Where these are what the list itself had once, as the
   * history keeps them, what has become of them meanwhile counts.
   */
  adopt = (rows: Dict[]) => {
    if (rows !== this.state.rows) this.set({ rows: this.own.has(rows) ? this.state.rows : rows })
  }
}

const sessions = new WeakMap<ScreenConfig, ListSession>()

export const openListSession = (config: DataViewConfig, opening: ListOpening, source: ListSource) => {
  emptyOverruled(config, opening)
  const session = new ListSession(config, opening, source)
  sessions.set(config, session)
  return session
}
export const sessionOf = (config: ScreenConfig | undefined) => config && sessions.get(config)

/** Records of the list have been changed or deleted, without a form: what else shows them looks again, the screens below too. */
export const noteChange = (config: ScreenConfig) => {
  globValue.hasChanges = true
  sessionOf(config)?.whenChanged?.()
}
