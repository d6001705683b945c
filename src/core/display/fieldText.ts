import { datephp, formatDate, formatTime, getFormatDateAndTime, readDate, strtotimephp } from '../dates'
import { fileTypes } from '../fieldTypes'
import { nameOfFile } from '../files/names'
import type { ComboValue, Dict, FieldMeta } from '../types'
import { asMeant, inDigits, isEmpty, lower, ownMember, readJson, readPath } from '../values'
import { formatMoney, grouped } from './money'

const localDate = (text: string) => readDate(text.replace(/^(\d+)-(\d+)-/, '$1/$2/'))

/** Texts by data type. What cannot be read is shown as it is: that tells more than an empty place. */
const formats: Record<string, (text: string) => string> = {
  number: (text) => {
    // What is left of a script's long sum is no 7, but next to nothing: 7.1e-15.
    const whole = inDigits(text.replace(/,/g, '')).replace(/\d(\.\d+)?e-\d+$/i, '0')
    const [, sign, digits] = /^\s*([+-]?)0*(\d+)/.exec(whole) ?? []
    return digits ? (sign === '-' && digits !== '0' ? '-' : '') + grouped(digits) : text
  },
  // Databases add the places that other numbers have: 24.000000.
  long: (text) => inDigits(text).replace(/^(\s*[+-]?\d+)(?:\.0*|(\.\d*[1-9])0+)$/, '$1$2'),
  decimal: (text) => {
    const amount = text.replace(/,/g, '')
    return Number.isNaN(Number(amount)) ? text : formatMoney(amount)
  },
  decimal_to_time: (text) => {
    const minutes = Math.abs(Number(text))
    const parts = [Math.floor(minutes / 60), Math.floor(minutes % 60)].map((part) => String(part).padStart(2, '0'))
    return Number.isNaN(minutes) ? text : (Number(text) < 0 ? '-' : '') + parts.join(':')
  },
  datetime: (text) => {
    const date = localDate(text)
    return date ? getFormatDateAndTime(date) : text
  },
  date: (text) => formatDate(localDate(text)) || text,
  time: (text) => (text.length < 4 ? '' : (formatTime(`1999/01/01 ${text}`) ?? text)),
}
formats.bigdecimal = formats.decimal
formats.integer = formats.long

export const formatField = (text: string, datatype: string | undefined): string =>
  text === '' ? text : (ownMember(formats, lower(datatype))?.(text) ?? text)

/** A stored time, which may carry a date, without that. */
const timeOfDay = (value: unknown): string => {
  const text = String(value instanceof Date ? formatTime(value) : value)
  if (['null', 'undefined', 'footer'].includes(text)) return ''
  if (/^([01]\d|2[0-3]):[0-5]\d$/.test(text)) return text
  const seconds = strtotimephp(text)
  return seconds === false ? text : datephp('H:i:s', seconds)
}

const rowOf = (combo: ComboValue): Dict =>
  typeof combo.rowdata === 'string' ? readJson(combo.rowdata) : (combo.rowdata as Dict)

/** The name of the chosen row, or of each. */
const chosenName = (combo: ComboValue | ComboValue[]): unknown =>
  Array.isArray(combo) ? combo.map(({ id, name }) => name ?? id).join(', ') : combo.name

/** What stands for the value: the chosen row's name, the file's, the time of day; else the value itself. */
const displayValue = (value: any, field: FieldMeta, record: unknown, pickerText: boolean): any => {
  const path = field.paramrealpath ?? ''
  if (pickerText || field.datatype === 'popup' || field.datatype === 'combo') {
    return readPath(record, `${path}_desc`) ?? chosenName(readPath(record, `${path}combo`))
  }
  if (fileTypes.includes(field.datatype ?? '')) return value.filename
  if (field.lookuptype === 'combo' || field.lookuptype === 'popup') {
    return ownMember(rowOf(readPath(record, `${path.toLowerCase()}combo`)), field.displayfield!.toLowerCase())
  }
  if (field.datatype === 'time') return timeOfDay(value)
  // What a script has added up reads as it is sent: 0.3, not 0.30000000000000004.
  return typeof value === 'number' ? asMeant(value) : value
}

// Slow to make: not while the app starts.
let numbers: Intl.NumberFormat | undefined
const money = (value: number) => {
  // In the device's own way.
  numbers ??= new Intl.NumberFormat()
  return `${numbers.format(value)}₮`
}

const formatted = (shown: any, value: any, field: FieldMeta): any => {
  if (shown === undefined || shown === null || Number.isNaN(shown)) return undefined
  if (field.texttype === 'currency') return Number.isNaN(Number(value)) ? value : money(Number(value))
  if (typeof shown === 'object' && !(shown instanceof Date)) return shown
  const text = formatField(shown instanceof Date ? getFormatDateAndTime(shown) : String(shown), field.datatype)
  const mask = field.jsonConfig?.['aggregate-mask']?.mask
  const places: string[] = (typeof mask === 'string' && mask.match(/\[[^[\]]*\]/g)) || []
  return places.reduce((filling, place) => mask.replace(place, () => filling), text)
}

/** The text that a field shows for its value. `slot` is the template's place for it, which may limit its length. */
export const setFieldValue = (
  value: any,
  field: FieldMeta | null | undefined,
  record?: unknown,
  pickerText = false,
  slot?: FieldMeta | null,
): any => {
  if (!field || isEmpty(value)) {
    if (field && isEmpty(field.fieldpath)) return value
    return isEmpty(value) ? '' : undefined
  }
  let shown: any
  try {
    shown = displayValue(value, field, record, pickerText)
  } catch {
    // No chosen row beside the value.
    shown = value
  }
  if (!isEmpty(field.datatype)) shown = formatted(shown, value, field)
  if (typeof shown !== 'string') return shown
  const text = nameOfFile(shown)
  return isEmpty(slot?.valueLength) ? text : text.slice(0, Number(slot!.valueLength))
}
