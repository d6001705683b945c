import type { Dict } from '../types'
import { isEmpty } from '../values/empty'
import { readPath } from '../values/paths'
import { formatDate } from './format'
import { type DateLike, readDate } from './readDate'

interface DayRange {
  start: string
  end: string
}

/** Number of days of a month from 1 to 12. */
export const getDaysInMonth = (month: number, year: number) => new Date(year, month, 0).getDate()

const range = (
  value: DateLike,
  ends: (year: number, month: number, day: number, weekday: number) => [Date, Date],
): DayRange => {
  const date = readDate(value) ?? new Date()
  const [start, end] = ends(date.getFullYear(), date.getMonth(), date.getDate(), date.getDay())
  return { start: formatDate(start), end: formatDate(end) }
}

export const getDateToday = () =>
  range(null, (year, month, day) => [new Date(year, month, day), new Date(year, month, day)])

/** Monday to Sunday. */
export const getDateWeek = (date?: DateLike) =>
  range(date, (year, month, day, weekday) => {
    const monday = day - ((weekday + 6) % 7)
    return [new Date(year, month, monday), new Date(year, month, monday + 6)]
  })

export const getDateMonth = (date?: DateLike) =>
  range(date, (year, month) => [new Date(year, month, 1), new Date(year, month + 1, 0)])

/** From the first of January to the date itself. */
export const getThisYear = (date?: DateLike) =>
  range(date, (year, month, day) => [new Date(year, 0, 1), new Date(year, month, day)])

/** Sunday's first to Saturday's last instant. */
export const getStartAndEndOfWeek = (value: DateLike): { startOfWeek: Date; endOfWeek: Date } => {
  const date = readDate(value) ?? new Date()
  const sunday = date.getDate() - date.getDay()
  return {
    startOfWeek: new Date(date.getFullYear(), date.getMonth(), sunday),
    endOfWeek: new Date(date.getFullYear(), date.getMonth(), sunday + 6, 23, 59, 59, 999),
  }
}

/** Minutes from midnight of a time of day. */
const minutesOf = (value: DateLike) => {
  const [, hours, minutes] =
    /(\d{1,2}):(\d{2})/.exec(value === 'sysdate' ? new Date().toTimeString() : String(value)) ?? []
  return Number(hours) * 60 + Number(minutes)
}

const instant = (value: DateLike) =>
  value === 'sysdate' ? Math.floor(Date.now() / 1000) * 1000 : (readDate(value)?.getTime() ?? Number.NaN)

/** As the clock on the wall counts: the day on which summer time begins is a whole one, too. */
const onTheWall = (date: Date) => date.getTime() - date.getTimezoneOffset() * 60_000

const differences: Dict<(a: Date, b: Date) => number> = {
  day: (a, b) => Math.floor((onTheWall(a) - onTheWall(b)) / 86_400_000),
  year: (a, b) => Math.floor((a.getTime() - b.getTime()) / 31_536_000_000),
  month: (a, b) => {
    if (a.getFullYear() !== b.getFullYear()) return 12 - b.getMonth() + 1 + a.getMonth()
    return a.getMonth() === b.getMonth() ? 0 : a.getMonth() - b.getMonth() + 1
  },
}

/** From b to a in days, months or years, and from a to b in hours and minutes; "sysdate" stands for now. */
export const dateDiff = (
  unit: string,
  a: DateLike,
  b: DateLike,
): number | { hours: number; minutes: number } | undefined => {
  if (unit === 'hourminute') {
    const minutes = minutesOf(b) - minutesOf(a)
    const hours = Math.floor(minutes / 60)
    return Number.isNaN(minutes) ? undefined : { hours, minutes: minutes - 60 * hours }
  }
  const [first, second] = [instant(a), instant(b)]
  if (Number.isNaN(first) || Number.isNaN(second)) return undefined
  return Object.hasOwn(differences, unit) ? differences[unit](new Date(first), new Date(second)) : undefined
}

/** The rows whose time holds the day. Without a start or end of its own a row has the current week's. */
export const dateRange = <Row extends Dict>(
  rows: Row[],
  date: DateLike,
  startPath?: string,
  endPath?: string,
): Row[] => {
  if (!Array.isArray(rows)) return []
  const week = getDateWeek()
  const day = readDate(date)?.getTime() ?? Number.NaN
  const read = (text: unknown) => readDate(String(text).slice(0, 10))?.getTime() ?? Number.NaN
  return rows.filter((row) => {
    const start = startPath ? readPath(row, startPath) : undefined
    const end = endPath ? readPath(row, endPath) : week.end
    return read(isEmpty(start) ? week.start : start) <= day && day <= read(end)
  })
}
