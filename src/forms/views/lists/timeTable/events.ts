import { addDays, dayDate } from '@/controls/input/dates/days'
import { formatDate, formatTime, readDate } from '@/core/dates'
import { setFieldValue } from '@/core/display'
import type { Dict, FieldMeta } from '@/core/types'
import { asList } from '@/core/values'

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
  return {
    title: at('1').at(-1),
    start: at('4').at(-1),
    end: at('5').at(-1),
    more: [at('2')[0], at('3')[0]],
    who: at('6')[0],
  }
}
export type EventColumns = ReturnType<typeof columnsOf>

export const textOf = (row: Dict, column: FieldMeta | undefined): string =>
  column ? String(setFieldValue(row[column.paramrealpath!], column, row) ?? '') : ''

/** The rows that have a time, in the order of their times. */
export const eventsOf = (rows: Dict[], { title, start, end }: EventColumns): TimedEvent[] =>
  rows
    .flatMap((row): TimedEvent[] => {
      const begins = readDate(row[start?.paramrealpath ?? ''])
      const ends = readDate(row[end?.paramrealpath ?? ''])
      if (!begins) return []
      const color = String(row.wfmstatuscolor || '#FF7E79')
      return [{ row, title: textOf(row, title), start: begins, end: ends && ends > begins ? ends : begins, color }]
    })
    .sort((one, other) => one.start.getTime() - other.start.getTime())

const clock = (time: Date) => formatTime(time)!.slice(0, 5)
export const timeRange = ({ start, end }: TimedEvent) => `${clock(start)} - ${clock(end)}`

export const byDay = (events: TimedEvent[]): Dict<TimedEvent[]> => {
  const days: Dict<TimedEvent[]> = {}
  for (const event of events) (days[formatDate(event.start)] ??= []).push(event)
  return days
}

/** An event's part of a day, in minutes from midnight. Those that overlap stand side by side. */
export interface Block {
  event: TimedEvent
  from: number
  to: number
  lane: number
  lanes: number
}

/** An event that is over at once still needs room for its name. */
const leastMinutes = 30

export const blocksOf = (events: TimedEvent[], day: string): Block[] => {
  const midnight = dayDate(day).getTime()
  const next = dayDate(addDays(day, 1)).getTime()
  const minute = (time: Date) => (Math.min(next, Math.max(midnight, time.getTime())) - midnight) / 60_000
  const blocks: Block[] = []
  let together: Block[] = []
  for (const event of events) {
    const isThere =
      event.start.getTime() < next && (event.end.getTime() > midnight || event.start.getTime() >= midnight)
    if (!isThere) continue
    const from = Math.min(minute(event.start), 24 * 60 - leastMinutes)
    const to = Math.max(minute(event.end), from + leastMinutes)
    if (together.every((block) => block.to <= from)) together = []
    const taken = new Set(together.filter((block) => block.to > from).map(({ lane }) => lane))
    let lane = 0
    while (taken.has(lane)) lane++
    const block = { event, from, to, lane, lanes: 1 }
    together.push(block)
    blocks.push(block)
    const lanes = Math.max(...together.map((each) => each.lane)) + 1
    for (const each of together) each.lanes = lanes
  }
  return blocks
}
