import type { CriteriaMap, Dict } from '@/core/types'
import { groupsOf } from '@/core/values'
import { contentOf } from './rowTrees'

/** A row of a list through all answers that bring it. */
export interface Line {
  /** What the server says of it; what a basket has counted comes with that. */
  given: Dict
  /** What the user has counted in it. */
  counts: Dict
  /**
   * Both in one, as the list shows it. Its `checkType` says whether the user has ticked it. It is never changed in place: what
   * draws it would not notice.
   */
  row: Dict
  /** Its children stand below it: what they are asked with, and they themselves once they have come. */
  criteria?: CriteriaMap
  children?: Line[]
  /** Something was done for it, and the server is still to say what has become of it. */
  isDone?: boolean
  /** Nobody knows that yet, as the list got no answer: rather it is away than there to be done once more. */
  isAway?: boolean
}

const withTheirChildren = (lines: Line[]): Line[] =>
  lines.some(({ children }) => children)
    ? lines.flatMap((line) => [line, ...withTheirChildren(line.children ?? [])])
    : lines

export const givenIn = (lines: Line[]) => lines.map(({ given }) => given)

/** Where all was taken back to 0, nothing is left to be done. */
export const isCounted = ({ counts }: Line) => Object.values(counts).some(Boolean)

/** The rows of before where they are the same: whatever draws them would do so again. */
export const unlessSame = (before: Dict[] | undefined, rows: Dict[]) =>
  before?.length === rows.length && rows.every((row, at) => row === before[at]) ? before : rows

/** Those that are there more than once. */
const repeated = (ids: string[]) => {
  const seen = new Set<string>()
  return ids.filter((id) => seen.size === seen.add(id).size)
}

/**
 * The rows of a list: what the server says of them, and what the user has marked in them, ticks and counts. An answer renews the
 * one and leaves the other. A mark ends when it is taken back or used, with its row, and when the user asks for other rows.
 */
export class MarkedRows {
  lines: Line[]
  private readonly idOf: (row: Dict) => string
  /** By the rows that they show, and have shown. */
  private readonly known = new WeakMap<Dict, Line>()

  constructor(idOf: (row: Dict) => string, rows: Dict[]) {
    this.idOf = idOf
    this.lines = rows.map(this.newLine)
  }

  all = () => withTheirChildren(this.lines)

  private newLine = (given: Dict): Line => this.draw({ given, counts: {}, row: given }, given)

  private draw(line: Line, row: Dict) {
    line.row = row
    this.known.set(row, line)
    return line
  }

  /** As the list shows them. Those to which nothing has happened are the same as before. */
  shown = (lines = this.lines): Dict[] => {
    const rows: Dict[] = []
    for (const line of lines) {
      const subData = line.children && unlessSame(line.row.subData, this.shown(line.children))
      if (subData && subData !== line.row.subData) this.draw(line, { ...line.row, subData })
      if (!line.isAway) rows.push(line.row)
    }
    return rows
  }

  /** The line of a row, also of one that was pressed before it came anew, or of a copy; none once it has gone. */
  lineOf = (row: Dict): Line | undefined => {
    const lines = this.all()
    const line = this.known.get(row)
    if (line && lines.includes(line)) return line
    const wanted = line?.given ?? row
    const id = this.idOf(wanted)
    const same = lines.filter(({ given }) => this.idOf(given) === id)
    // Once a row has gone, another one of the same record is not meant.
    const isOne = !line && same.length < 2
    return isOne ? same[0] : same.find(({ given }) => contentOf(given) === contentOf(wanted))
  }
  linesOf = (rows: Dict[]) => rows.flatMap((row) => this.lineOf(row) ?? [])

  /** Writes a tick into the row, what a basket has counted, and `counts` that only the list knows. */
  write(line: Line, values: Dict, counts?: Dict) {
    line.given = { ...line.given, ...values }
    line.counts = { ...line.counts, ...counts }
    this.draw(line, { ...line.row, ...values, ...counts })
  }

  /** The marks were used, or are not meant any more. Counts still stand there until the server has said what is left. */
  use(lines: Line[], staysTicked: boolean) {
    for (const line of lines) {
      line.counts = {}
      if (line.row.checkType && !staysTicked) this.write(line, { checkType: false })
    }
  }

  /** The row's children are asked for with these criteria, or have come; without criteria it is closed. */
  unfold(line: Line, criteria?: CriteriaMap, children?: Dict[]) {
    Object.assign(line, { criteria, children: children?.map(this.newLine) })
    const isLoading = criteria && !children ? true : undefined
    this.draw(line, { ...line.row, isLoading, subData: undefined })
  }

  remove(isGone: (line: Line) => boolean) {
    const left = (lines: Line[]): Line[] =>
      lines.filter((line) => {
        line.children &&= left(line.children)
        return !isGone(line)
      })
    this.lines = left(this.lines)
  }

  /** The lines that rows were until now: by their keys, or by all that they say where several have the same one. */
  private linesFor(rows: Dict[], lines: Line[]): (row: Dict) => Line {
    const byKey = new Map(lines.map((line) => [this.idOf(line.given), line]))
    const ids = rows.map(this.idOf)
    const areAlone = byKey.size === lines.length && new Set(ids).size === ids.length
    if (areAlone) return (row) => byKey.get(this.idOf(row)) ?? this.newLine(row)
    const shared = new Set([...repeated(ids), ...repeated(givenIn(lines).map(this.idOf))])
    const nameOf = (row: Dict, id = this.idOf(row)) => (shared.has(id) ? contentOf(row) : id)
    const before = groupsOf(lines, ({ given }) => nameOf(given))
    return (row) => before.get(nameOf(row))?.shift() ?? this.newLine(row)
  }

  /** An answer has come, also for the children that stand below some of its rows. */
  renew(answer: Dict[], childrenOf: Map<Line, Dict[]>) {
    this.lines = this.renewed(answer, this.lines, childrenOf)
  }

  private renewed(answer: Dict[], lines: Line[], childrenOf: Map<Line, Dict[]>): Line[] {
    const lineFor = this.linesFor(answer, lines)
    return answer.map((given) => {
      const line = lineFor(given)
      const children = line.criteria && childrenOf.get(line)
      // Children come from another table: they can have the keys of rows above them.
      if (children) line.children = this.renewed(children, line.children ?? [], childrenOf)
      // Those that did not come stay, but for those for which something was done.
      else line.children = line.children?.filter(({ isDone }) => !isDone)
      line.given = given
      line.isDone = false
      line.isAway = false
      const { checkType, isLoading } = line.row
      return this.draw(line, { ...given, ...line.counts, checkType, isLoading: line.children ? undefined : isLoading })
    })
  }

  /** The next page has come. */
  add(rows: Dict[]) {
    this.lines = [...this.lines, ...rows.map(this.newLine)]
  }

  /** Somebody else has written the rows that are shown, and perhaps the children below them. */
  adopt(rows: Dict[]) {
    this.lines = this.adopted(rows, this.lines)
  }

  private adopted(rows: Dict[], lines: Line[]): Line[] {
    const own = new Set(rows.map((row) => this.known.get(row)))
    const changed = rows.filter((row) => !this.known.has(row))
    const left = lines.filter((line) => !own.has(line))
    const lineFor = this.linesFor(changed, left)
    const adopted = rows.map((row) => {
      const line = this.known.get(row) ?? lineFor(row)
      if (line.row === row) return line
      const counts = Object.fromEntries(Object.keys(line.counts).map((name) => [name, row[name]]))
      const children = line.children && this.adopted(row.subData ?? [], line.children)
      return this.draw(Object.assign(line, { given: row, counts, children, isAway: false }), row)
    })
    return [...adopted, ...left.filter(({ isAway }) => isAway)]
  }
}
