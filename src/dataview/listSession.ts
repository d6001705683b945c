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
import { equals, isBlank, isGiven, isRecord, lower } from '@/core/values'
import { DATA_SIZE } from '@/session'
import { emptyOverruled, followDays, type ListOpening, listCriteria } from './criteria'
import { givenIn, isCounted, type Line, MarkedRows, unlessSame } from './markedRows'
import { contentOf, tickedAmong } from './rowTrees'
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
  state: ListState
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
  private rows: MarkedRows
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

  constructor(config: DataViewConfig, opening: ListOpening, source: ListSource, rows: Dict[]) {
    this.config = config
    this.opening = opening
    this.source = source
    this.rows = new MarkedRows(this.idOf, rows)
    this.state = { rows, topic: 0 }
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

  private show = (change: Partial<ListState> = {}) => {
    const rows = unlessSame(this.state.rows, this.rows.shown())
    this.set(rows === this.state.rows ? change : { ...change, rows })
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

  private beginsTicked = () => isGiven(this.config.Style?.defaultselect)

  /** The user has ticked or counted something in these rows. Where all begin ticked, that says so only once some were left out. */
  private isAtWork() {
    const lines = this.rows.all().filter(({ isAway }) => !isAway)
    const rows = lines.map(({ row }) => row)
    const isChoice = !this.beginsTicked() || (this.leavesOut && rows.some(({ checkType }) => checkType === false))
    return (isChoice && outOfBasket(tickedAmong(rows), this.config).length > 0) || lines.some(isCounted)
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
    for (const line of this.rows.all()) line.isAway = line.isDone
    this.show({ loading: undefined, failed: true })
  }

  /** Asks from the first row on, narrowed to what is chosen now. */
  load = async (quiet = false) => {
    this.newCriteria()
    const isWanted = this.ask('new')
    const totals = this.totals()
    const rows = await this.page(1, quiet)
    if (!isWanted()) return
    if (!rows) return this.fail()
    // What was marked until now was so in the rows before these.
    this.rows = new MarkedRows(this.idOf, rows)
    // Rather no sums than those of other rows.
    const aggregate = JSON.stringify(this.answered) === JSON.stringify(this.criteria) ? this.state.aggregate : undefined
    this.answered = this.criteria
    const hasMore = rows.length === DATA_SIZE
    this.moved = 0
    this.show({ hasMore, aggregate, loading: undefined, topic: this.state.topic + 1 })
    void this.recount(totals)
  }

  /**
   * Asks the same again, as far down as the user has come: the list stays where it is. What is marked in it stays too, unless
   * what that was for is done: no later operation may reach rows that nobody thinks of any more. Where all rows begin ticked,
   * those that are not were left out on purpose, and remain so. Asked quietly, it is nothing that the user has called for: no
   * message interrupts them.
   */
  refresh = async (isDone = false, quiet = false) => {
    if (isDone) {
      this.rows.use(this.rows.all(), this.beginsTicked())
      this.leavesOut = false
      this.show()
    }
    if (this.isBehind() || (!this.isAtWork() && this.isOfYesterday())) return this.load(quiet)
    const { lines } = this.rows
    const isTicked = ({ row }: Line) => tickedAmong([row]).length > 0
    const lastTick = lines.findLastIndex(isTicked)
    // Under titles, and on a calendar, rows of all pages stand together.
    const isMixed = this.comesWhole || !isBlank(this.config.Style?.groupfield)
    const lastPage = () => {
      const seen = isMixed ? lines.length : Math.max(this.place.last, lastTick)
      return Math.floor(Math.min(seen, Math.max(0, lines.length - 1)) / DATA_SIZE) + 1
    }
    const isWanted = this.ask(quiet ? 'unseen' : 'again')
    const totals = this.totals()
    const children = this.childrenAgain(quiet)
    const answers: (Dict[] | undefined)[] = []
    /** Others have moved a ticked row down, out of what was asked for. */
    const lacksTicked = () => {
      const found = answers.flatMap((page) => page!)
      const isEnd = answers.at(-1)!.length < DATA_SIZE || found.length > lines.length
      const ticked = givenIn(this.rows.lines.filter(isTicked))
      return !isEnd && answers.length < mostPages && this.without(ticked, found).length > 0
    }
    // An answer must not throw the list back when the user has scrolled on meanwhile.
    for (let next = 1; next <= lastPage() || lacksTicked(); next = answers.length + 1) {
      const count = Math.min(mostPages, Math.max(1, lastPage() - next + 1))
      const pages = Array.from({ length: count }, (_, index) => this.page(next + index, quiet))
      answers.push(...(await Promise.all(pages)))
      if (!isWanted()) return
      if (answers.some((page) => !page)) return this.fail()
    }
    const childrenOf = await children
    if (!isWanted()) return
    // A row that comes in between two pages moves another one into the second of them.
    const fresh: Dict[] = []
    for (const page of answers) fresh.push(...this.without(page!, this.givenAgain(page!, fresh)))
    const hasMore = answers.at(-1)!.length === DATA_SIZE
    this.moved = 0
    this.rows.renew(fresh, childrenOf)
    this.show({ hasMore, loading: undefined })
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
    const { loading, hasMore } = this.state
    const { length } = this.rows.lines
    if (loading || this.isBehind() || !hasMore) return
    // After a deletion the same page has more rows.
    const known = (length + this.moved) % DATA_SIZE
    const isWanted = this.ask('next')
    const page = Math.floor((length + this.moved) / DATA_SIZE) + 1
    const answer = await this.page(page)
    if (!isWanted()) return
    const more = this.without(answer ?? [], this.givenAgain(answer ?? [], givenIn(this.rows.lines), known))
    if (answer) this.moved = (page - 1) * DATA_SIZE + answer.length - length - more.length
    this.rows.add(more)
    this.show({
      loading: undefined,
      // Rows that are away come back only when all is asked again.
      failed: this.rows.all().some(({ isAway }) => isAway),
      endsEarly: !answer,
      ...(answer && { hasMore: answer.length === DATA_SIZE }),
    })
    // Others have moved down what was there already: nobody asks again at the end of a list that has not grown.
    if (answer?.length === DATA_SIZE && !more.length && this.moved <= length) await this.loadNext()
  }

  /**
   * The user is back on the screen: shows what was counted elsewhere, and asks again what nobody waited for at the time of
   * leaving.
   */
  resume = () => {
    const { loading } = this.state
    this.adopt(recounted(this.state.rows, this.config))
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

  /** The children that stand below rows, by these. */
  private async childrenAgain(quiet: boolean) {
    const found = new Map<Line, Dict[]>()
    const ask = async (line: Line) => {
      const rows = line.criteria && (await this.rowsWith(line.criteria, quiet))
      if (rows) found.set(line, rows)
    }
    await Promise.all(this.rows.all().map(ask))
    return found
  }

  /** Shows the row's children below it, or takes them away. */
  toggleChildren = async (row: Dict, criteria: CriteriaMap) => {
    const line = this.rows.lineOf(row)
    if (!line || line.row.isLoading) return
    this.rows.unfold(line, line.children ? undefined : criteria)
    this.show()
    const asked = this.criteria
    const answer = line.criteria && (await this.rowsWith(criteria))
    // A new list that was on its way already can have come.
    const now = (asked === this.criteria && this.rows.lineOf(row)) || line
    // Closed and opened again meanwhile, it waits for another answer. They can also have come with a refresh.
    if (line.criteria !== criteria || now.children) return
    this.rows.unfold(now, answer && criteria, answer)
    this.show()
  }

  /** The row as it stands in the list by now: it may have come anew since it was pressed. */
  asNow = (row: Dict): Dict | undefined => this.rows.lineOf(row)?.row

  /** Ticks the row, or writes into it what others keep, as the basket its counts. */
  replaceRow = (row: Dict, change: Dict, counts?: Dict) => {
    const line = this.rows.lineOf(row)
    if (!line) return { ...row, ...change, ...counts }
    if (change.checkType === false) this.leavesOut = true
    this.rows.write(line, change, counts)
    this.show()
    return line.row
  }

  /** The user has counted in the row. */
  enter = (row: Dict, { checkType, ...counts }: Dict) =>
    this.replaceRow(row, checkType === undefined ? {} : { checkType }, counts)

  /**
   * Something was done for rows that can belong here all the same: the server says what has become of them. What was marked in
   * them is used, or it would be booked again, but for counts that were not sent. Where all rows begin ticked they stay so, unless
   * some are left (`hasLeft`): the next press is for those.
   */
  noteDone = (done: Dict[], sent: string[], hasLeft: boolean) => {
    const lines = this.rows.linesOf(done)
    const isAll = this.rows.all().every((line) => !line.row.checkType || lines.includes(line))
    this.leavesOut = !isAll && (this.leavesOut || hasLeft)
    for (const line of lines) line.isDone = true
    const used = lines.filter((line) => !isCounted(line) || sent.some((column) => column in line.counts))
    this.rows.use(used, this.beginsTicked() && !hasLeft)
    this.show()
    void this.refresh(false, true)
    // Until then the rows are those of before, and the list shows that it asks.
    this.set({ loading: 'again' })
  }

  /** Something was done for one of these records, and the server is still to say what has become of it. */
  areAwaited = (rows: Dict[]) => {
    const asked = givenIn(this.rows.linesOf(rows))
    const done = givenIn(this.rows.all().filter(({ isDone }) => isDone))
    return !!this.state.loading && this.without(asked, done).length < asked.length
  }

  removeRows = (removed: Dict[]) => {
    const gone = this.rows.linesOf(removed)
    const contents = new Set(removed.filter(this.keyOf).map((row) => contentOf(this.asNow(row) ?? row)))
    this.rows.remove((line) => gone.includes(line))
    this.show()
    // Answers that are on their way can still have them, and with them balances and counts in the other rows have changed.
    void this.refresh(false, true).then(() => {
      // So can the new one, where the server's list comes later than its word that they are gone.
      this.rows.remove(({ given }) => contents.has(contentOf(given)))
      this.show()
    })
  }

  /**
   * Takes rows over that somebody else has put on the screen. Where these are what the list itself had once, as the
   * history keeps them, what has become of them meanwhile counts.
   */
  adopt = (rows: Dict[]) => {
    if (rows === this.state.rows) return
    const isOwn = this.own.has(rows)
    if (!isOwn) this.rows.adopt(rows.filter(isRecord))
    this.set({ rows: unlessSame(isOwn ? this.state.rows : rows, this.rows.shown()) })
  }
}

const sessions = new WeakMap<ScreenConfig, ListSession>()

/** A list whose `rows` are there already need not be loaded. */
export const openListSession = (
  config: DataViewConfig,
  opening: ListOpening,
  source: ListSource,
  rows: Dict[] = [],
) => {
  emptyOverruled(config, opening)
  const session = new ListSession(config, opening, source, rows)
  sessions.set(config, session)
  return session
}
export const sessionOf = (config: ScreenConfig | undefined) => config && sessions.get(config)

/** Records of the list have been changed or deleted, without a form: what else shows them looks again, the screens below too. */
export const noteChange = (config: ScreenConfig) => {
  globValue.hasChanges = true
  sessionOf(config)?.whenChanged?.()
}
