import { dateTypes } from '../fieldTypes'
import type { Dict, FieldMeta } from '../types'
import { isEmpty } from '../values/empty'
import { readPath } from '../values/paths'
import { datephp } from './datephp'
import { type DateLike, readDate } from './readDate'

const two = (part: number) => String(part).padStart(2, '0')
const dayOf = (date: Date) =>
  `${String(date.getFullYear()).padStart(4, '0')}-${two(date.getMonth() + 1)}-${two(date.getDate())}`
const timeOf = (date: Date) => [date.getHours(), date.getMinutes(), date.getSeconds()].map(two).join(':')

/** "YYYY-MM-DD"; the empty text for what is no date. */
export const formatDate = (value: DateLike): string => {
  const date = readDate(value)
  return date ? dayOf(date) : ''
}

/** "HH:MM:SS"; null for what is no date. */
export const formatTime = (value: DateLike): string | null => {
  const date = readDate(value)
  return date && timeOf(date)
}

/** "YYYY-MM-DD HH:MM:SS"; of now when no date is given, the empty text for what is none. */
export const getFormatDateAndTime = (value?: DateLike): string => {
  const date = isEmpty(value) ? new Date() : readDate(value)
  return date ? `${dayOf(date)} ${timeOf(date)}` : ''
}

export const checkDateTimeFormat = (text: unknown) => /^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/.test(String(text))

const mongolianDays = ['Ням', 'Даваа', 'Мягмар', 'Лхагва', 'Пүрэв', 'Баасан', 'Бямба']
export const getDayValueMn = (date: Date) => mongolianDays[date.getDay()]

/** The date that a date or time picker opens at; now when the record holds none. */
export const getDateValue = (field: FieldMeta, record: Dict | null | undefined): Date => {
  const value = readPath(record, field?.paramrealpath)
  if (typeof value !== 'string') return readDate(value || null) ?? new Date()
  const [, hours, minutes] = (field.datatype === 'time' && /^(\d{1,2}):(\d\d)/.exec(value)) || []
  if (hours) {
    const date = new Date()
    date.setHours(Number(hours), Number(minutes), 0, 0)
    return date
  }
  return readDate(value) ?? new Date()
}

/** A long text such as "WED MAY 01 2024 10:00:00 GMT+0800" of a date or time field's value. */
export const DateFormat = (record: Dict | null | undefined, field: FieldMeta): string | undefined => {
  const value = readPath(record, field.paramrealpath?.toLowerCase())
  if (isEmpty(value) || !dateTypes.includes(field.datatype ?? '')) return undefined
  const date = readDate(value)
  return date ? datephp('D M d Y H:i:s \\G\\M\\TO', date).toUpperCase() : 'INVALID DATE'
}
