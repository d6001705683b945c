import { textInRow } from '@/controls/display'
import { addDays, dayDate } from '@/controls/input/dates/days'
import { formatDate, formatTime, readDate } from '@/core/dates'
import type { Dict, FieldMeta } from '@/core/types'
import { asList, colourIn, isEmpty, isOn, lastName, ownMember } from '@/core/values'

export interface TimedEvent {
  row: Dict
  title: string
  start: Date
  end: Date
  color: string
}

/** The columns by what they say of an event. */
export const columnsOf = (columns: FieldMeta[]) => {
  const at = (position: string) => asList(columns).filter((each) => String(each.themepositionno) === position)
  // Nobody knows an event by its time alone.
  const first = asList(columns).find(({ themepositionno, isshow }) => isEmpty(themepositionno) && isOn(isshow))
  return {
    title: at('1').at(-1) ?? first,
    start: at('4').at(-1),
    end: at('5').at(-1),
    more: [at('2')[0], at('3')[0]],
    who: at('6')[0],
  }
}
export type EventColumns = ReturnType<typeof columnsOf>

/** The rows of a form have their values by the last names of their paths. */
const valueIn = (row: Dict, column: FieldMeta | undefined) =>
  column ? ownMember(row, lastName(column.paramrealpath)) : undefined

export const eventText = (row: Dict, column: FieldMeta | undefined): string => (column ? textInRow(row, column) : '')

const eventIn = (row: Dict, { title, start, end }: EventColumns): TimedEvent[] => {
  const ends = readDate(valueIn(row, end))
  // Of some only one time is known.
  const begins = readDate(valueIn(row, start)) ?? ends
  if (!begins) return []
  const color = colourIn(row.wfmstatuscolor) ?? '#FF7E79'
  return [{ row, title: eventText(row, title), start: begins, end: ends && ends > begins ? ends : begins, color }]
}

/** The rows that have a time, in the order of their times. Those that are `known` already are not read again. */
export const eventsOf = (rows: Dict[], columns: EventColumns, known?: WeakMap<Dict, TimedEvent[]>): TimedEvent[] =>
  rows
    .flatMap((row) => {
      const found = known?.get(row) ?? eventIn(row, columns)
      known?.set(row, found)
      return found
    })
    .sort((one, other) => one.start.getTime() - other.start.getTime())

/** A list in the order of its days has no more of those around `day` once it is well past them. */
export const isPast = (day: string, rows: Dict[], events: TimedEvent[]): boolean => {
  const dayOf = (event: TimedEvent | undefined) => (event ? formatDate(event.start) : '')
  const [first, last] = [rows[0], rows.at(-1)].map((row) => dayOf(events.find((event) => event.row === row)))
  const [earliest, latest] = [events[0], events.at(-1)].map(dayOf)
  if (first === earliest && last === latest) return last > addDays(day, 42)
  return first === latest && last === earliest && last < addDays(day, -42)
}

const clock = (time: Date) => formatTime(time)!.slice(0, 5)
/** Of what lasts longer than a day, the days as well. */
export const timeRange = ({ start, end }: TimedEvent) => {
  const isLong = end.getTime() - start.getTime() > 86_400_000
  return [start, end].map((time) => (isLong ? `${formatDate(time).slice(5)} ${clock(time)}` : clock(time))).join(' - ')
}

export const byDay = (events: TimedEvent[]): Dict<TimedEvent[]> => {
  const days: Dict<TimedEvent[]> = {}
  for (const event of events) (days[formatDate(event.start)] ??= []).push(event)
  return days
}

/** An event's part of a day, in minutes from midnight. Those that overlap stand side by side. */
export interface EventBlock {
  /** Several share the last lane when there are more than can stand side by side. */
  events: TimedEvent[]
  from: number
  to: number
  lane: number
  lanes: number
}

/** An event that is over at once still needs room for its name. */
const leastMinutes = 30

/** What overlaps, one with the next, in at most so many lanes. */
const inLanes = (together: EventBlock[], lanes: number, most: number): EventBlock[] => {
  const isFull = lanes > most
  const alone = isFull ? together.filter(({ lane }) => lane < most - 1) : together
  const drawn = alone.map((block) => ({ ...block, lanes: Math.min(lanes, most) }))
  if (!isFull) return drawn
  const rest = together.filter(({ lane }) => lane >= most - 1)
  const to = rest.reduce((last, block) => Math.max(last, block.to), 0)
  return [
    ...drawn,
    { events: rest.flatMap(({ events }) => events), from: rest[0].from, to, lane: most - 1, lanes: most },
  ]
}

export const eventBlocks = (events: TimedEvent[], day: string, most: number): EventBlock[] => {
  const midnight = dayDate(day).getTime()
  const next = dayDate(addDays(day, 1)).getTime()
  const minute = (time: Date) => (Math.min(next, Math.max(midnight, time.getTime())) - midnight) / 60_000
  const groups: { blocks: EventBlock[]; ends: number[] }[] = []
  for (const event of events) {
    const isThere =
      event.start.getTime() < next && (event.end.getTime() > midnight || event.start.getTime() >= midnight)
    if (!isThere) continue
    const from = Math.min(minute(event.start), 24 * 60 - leastMinutes)
    const to = Math.max(minute(event.end), from + leastMinutes)
    if (groups.at(-1)?.ends.every((end) => end <= from) ?? true) groups.push({ blocks: [], ends: [] })
    const { blocks, ends } = groups.at(-1)!
    const free = ends.findIndex((end) => end <= from)
    // Beyond the lanes that are drawn it is enough to know that there are more.
    const lane = free < 0 ? Math.min(ends.length, most) : free
    ends[lane] = Math.max(ends[lane] ?? 0, to)
    blocks.push({ events: [event], from, to, lane, lanes: 1 })
  }
  return groups.flatMap(({ blocks, ends }) => inLanes(blocks, ends.length, most))
}
