import type { FieldMeta } from '@/core/types'
import { isEmpty } from '@/core/values'

const numbers = ['decimal', 'bigdecimal', 'integer', 'long', 'number']
export const isNumeric = (field: FieldMeta) => numbers.includes(String(field.datatype))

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
  return Number(text) === 0 ? '' : text.replace(/\.0*$/, '')
}
