import { formatDate, getDateValue, getFormatDateAndTime, monthNames, readDate } from '@/core/dates'
import { globValue } from '@/core/globValue'
import { translate } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import { isEmpty } from '@/core/values'
import { type FieldPlace, readField } from '../../field'

/** The days that can be chosen, as local texts "YYYY-MM-DD": such texts compare like the days themselves. */
export const firstDay = '1950-01-01'
export const lastDay = '2100-11-20'

const dayText = (year: number, month: number, day: number) => formatDate(new Date(year, month, day))
/** The day as a local date; the engine's own reader would take it for midnight in Greenwich. */
export const dayDate = (day: string) => {
  const [year, month, date] = day.split('-').map(Number)
  return new Date(year, month - 1, date)
}
export const addDays = (day: string, count: number) => {
  const date = dayDate(day)
  return dayText(date.getFullYear(), date.getMonth(), date.getDate() + count)
}
export const addMonths = (day: string, count: number) => {
  const date = dayDate(day)
  const last = new Date(date.getFullYear(), date.getMonth() + count + 1, 0)
  return dayText(last.getFullYear(), last.getMonth(), Math.min(date.getDate(), last.getDate()))
}
export const withinBounds = (day: string) => (day < firstDay ? firstDay : day > lastDay ? lastDay : day)

/** The day as people write it, and as a screen reader says it where the eye sees its number alone. */
export const longDay = (day: string): string => {
  const [year, , date] = day.split('-').map(Number)
  const month = translate(monthNames[dayDate(day).getMonth()])
  return globValue.defaultLanguage === 'en' ? `${month} ${date}, ${year}` : `${year} оны ${month}ын ${date}`
}

/** The Monday of the day's week. */
export const weekStart = (day: string): string => addDays(day, -((dayDate(day).getDay() + 6) % 7))

/** The weeks that hold the days of a month. */
export const weeksOf = (day: string): string[][] => {
  const month = day.slice(0, 7)
  const weeks: string[][] = []
  for (let monday = weekStart(`${month}-01`); monday.slice(0, 7) <= month; monday = addDays(monday, 7)) {
    weeks.push(Array.from({ length: 7 }, (_, weekday) => addDays(monday, weekday)))
  }
  return weeks
}

/** The text that a date, time or date-time field stores. */
export const storedText = (date: Date, datatype: string | undefined): string => {
  if (datatype === 'time') return getFormatDateAndTime(date).slice(11, 16)
  return datatype === 'datetime' ? getFormatDateAndTime(date) : formatDate(date)
}

/** Where a day was chosen last. */
let lastSeries: string | undefined

/** Days in rows follow each other through columns and rows, all others only in their own field. */
const seriesOf = ({ row }: FieldPlace, field: FieldMeta) => row?.group ?? field.paramrealpath

/** Remembers what the user has chosen, for the next empty field. */
export const noteChosen = (place: FieldPlace, field: FieldMeta, date: Date) => {
  globValue.selectedDate = date
  lastSeries = seriesOf(place, field)
}

/** A birthday leads to the next birthday, and the end of a job to the next job, but neither to the first day at work. */
const leadsTo = (place: FieldPlace, field: FieldMeta, last: Date) =>
  seriesOf(place, field) === lastSeries || Math.abs(last.getFullYear() - new Date().getFullYear()) <= 10

/** The date at which a field's picker opens: its own; for an empty field the one chosen last. */
export const openingDate = (place: FieldPlace, field: FieldMeta): Date => {
  const path = place.pathOf(field)
  const last = readDate(globValue.selectedDate)
  return isEmpty(readField(place, field)) && last && leadsTo(place, field, last)
    ? last
    : getDateValue({ ...field, paramrealpath: path }, place.record())
}
