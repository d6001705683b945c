import type { FieldMeta } from '@/core/types'
import { isEmpty } from '@/core/values'

const wholes = ['integer', 'long', 'number']
const amounts = ['decimal', 'bigdecimal', 'big_decimal']
export const isWhole = ({ datatype }: FieldMeta) => wholes.includes(String(datatype))
export const isNumeric = (field: FieldMeta) => isWhole(field) || amounts.includes(String(field.datatype))
/** Shown in another form than the record has it, which could not be read back: it is edited as it is stored. */
export const isFormatted = (field: FieldMeta) =>
  isNumeric(field) || field.texttype === 'currency' || field.datatype === 'decimal_to_time'

/**
 * A number while it is typed, sign by sign. Half pieces do not become twenty-five: a point or comma ends a whole number. In
 * an amount the comma may be the point, as many keypads have no other: that is known when it is done.
 */
export const typedNumber = (text: string, before: string, field: FieldMeta): string | undefined => {
  const isTyped = text.length === 1 || (text.length === before.length + 1 && text.startsWith(before))
  if (!isTyped || !isNumeric(field)) return undefined
  if (isWhole(field)) return /^-?\d*[.,]/.exec(text)?.[0]
  // Whether an amount may be below zero is for its kind to say.
  if (text.startsWith('-') && !before.startsWith('-')) return undefined
  return /^-?[\d,]*(\.\d{0,2})?$/.test(text) ? text : undefined
}

/** The number that was meant: of "1,5" one and a half, of "1,200" twelve hundred. */
export const finishedNumber = (text: string, field: FieldMeta): string => {
  if (isWhole(field)) return text.replace(/[.,]$/, '')
  if (!isNumeric(field)) return text
  const amount = /^-?\d*,\d{1,2}$/.test(text) ? text.replace(',', '.') : text
  return amount.replace(/[.,]$/, '').replace(/^(-?)\./, '$10.')
}

const rules: Record<string, (text: string, before: string) => string> = {
  number: (text) => text.replace(/\D/g, ''),
  decimal: (text) => (text.includes(',') ? text.replace(/,/g, '') : (/^\d+\.\d{1,2}/.exec(text)?.[0] ?? text)),
  bigdecimal: (text, before) => {
    const amount = text.replace(/,/g, '')
    // These amounts are not typed below zero, but one that the record has there can be corrected.
    const shape = before.startsWith('-') ? /^-?(\d+(\.\d*)?|\.\d+)?$/ : /^(\d+(\.\d*)?|\.\d+)$/
    return shape.test(amount) ? amount : ''
  },
}
rules.big_decimal = rules.bigdecimal

/**
 * What may stay of a typed text. Line breaks become spaces, unless the record's own text, `stored`, has some: whoever
 * mends a word in it keeps its lines.
 */
export const checkDataType = (text: string, datatype: string | undefined, stored?: unknown): string => {
  const before = String(stored ?? '')
  const rule = Object.hasOwn(rules, String(datatype)) ? rules[String(datatype)] : undefined
  const ruled = text && rule ? rule(text, before) : text
  return /[\r\n]/.test(before) ? ruled : ruled.replace(/\r\n|\r|\n/g, ' ')
}

/** An amount as it is typed: without separators, the currency and zeros that only fill it up. */
export const amountToEdit = (value: unknown): string => {
  const text = isEmpty(value) ? '' : String(value).replace(/[,₮\s]/g, '')
  if (Number.isNaN(Number(text))) return String(value)
  return Number(text) === 0 ? '' : text.replace(/\.0*$/, '')
}
