import { numberTypes, wholeTypes } from '@/core/fieldTypes'
import type { FieldMeta } from '@/core/types'
import { hasKeyboard } from '@/core/ui'

export const isWhole = ({ datatype }: FieldMeta) => wholeTypes.includes(String(datatype))
export const isNumeric = ({ datatype }: FieldMeta) => numberTypes.includes(String(datatype))

/** Of "1,234.5" the digits before and after the point; nothing when the marks between them can mean two things. */
const partsOf = (text: string): [whole: string, fraction: string] | undefined => {
  const marks = text.replace(/\d/g, '')
  const last = marks.at(-1)
  if (!last) return [text, '']
  const at = text.lastIndexOf(last)
  const [head, rest] = [text.slice(0, at), text.slice(at + 1)]
  const isInThrees = /^[1-9]\d{0,2}(([.,])\d{3}(\2\d{3})*)?$/
  // Marks of two kinds: the last one is the point.
  if (new Set(marks).size > 1)
    return isInThrees.test(head) && !head.includes(last) ? [head.replace(/\D/g, ''), rest] : undefined
  if (marks.length > 1 || (last === ',' && rest.length > 2 && Number(head)))
    return isInThrees.test(text) ? [text.replace(/\D/g, ''), ''] : undefined
  return [head, rest]
}

/**
 * The signs that records have. Arabic, Persian and Chinese keyboards write digits of their own, whose codes end in what they
 * stand for; others have several dashes, and all of them are meant as the minus.
 */
const inPlainSigns = (text: string) =>
  text
    .replace(/[٠-٩۰-۹０-９]/g, (digit) => String(digit.charCodeAt(0) % 16))
    .replace(/٫/g, '.')
    .replace(/٬/g, ',')
    .replace(/^(\s*)[−–—]/, '$1-')

/**
 * The number that a text stands for, as records have it, whether it was typed or pasted: with blanks, commas and points as
 * people write them. Nothing when it is no number, or could be two. `stored` is what the field has now.
 */
export const readNumber = (text: string, { datatype }: FieldMeta, stored?: unknown): string | undefined => {
  // Tabs and lines stand between two numbers, other blanks within one.
  const plain = inPlainSigns(text.trim().replace(/[^\S\t\r\n]|₮/g, ''))
  const digits = plain.replace(/\D/g, '')
  if (!plain) return ''
  // Some kinds have nothing below zero, but what the record has there can be corrected.
  const isSigned = !['number', 'bigdecimal', 'big_decimal'].includes(String(datatype)) || isBelowZero(stored)
  const sign = isSigned && plain.startsWith('-') ? '-' : ''
  const body = datatype === 'number' ? plain.replace(/^-/, '') : plain.slice(sign.length)
  // "2,5 kg" is an amount too; the point in "tel. 99112233" is none of the number's.
  const amount = datatype === 'number' ? body.replace(/^[^\d.,]\D*|[^\d.,]\D*$/g, '') : body
  const parts = /^[\d.,]*$/.test(amount) && digits ? partsOf(amount) : undefined
  const isBroken = !!parts && /[1-9]/.test(parts[1])
  // Half pieces do not become twenty-five. Of numbers such as "9911-2233" the digits count.
  if (datatype === 'number') return isBroken || !digits ? undefined : sign + (parts?.[0] || digits)
  if (!parts) return undefined
  const [whole, fraction] = parts
  if (isWhole({ datatype })) return isBroken || fraction.length > 2 ? undefined : sign + whole
  const places = datatype === 'decimal' ? fraction.slice(0, 2) : fraction
  return sign + (whole || '0') + (places && `.${places}`)
}

const isBelowZero = (stored: unknown) => /^\s*-/.test(String(stored ?? ''))

/** Whether the field takes a number below zero. */
export const maySign = (field: FieldMeta, stored?: unknown): boolean =>
  !!readNumber('-1', field, stored)?.startsWith('-')

/** Where a phone writes 1.5 with a comma, its number pad has no other mark, in its browser neither. */
const commaIsPoint = () => !hasKeyboard() && (1.5).toLocaleString().includes(',')

/** The comma of such a pad, once it was typed, is the point: "1,250" kg are not 1250. What was pasted stays as it was written. */
const withPoint = (text: string, before: string, field: FieldMeta) => {
  const pointed = text.replace(',', '.')
  // Who types fast still has the comma in the box, where `before` has the point.
  const at = [...pointed].findIndex((sign, index) => sign !== before[index])
  const isTyped = pointed !== text && (at < 0 || pointed.slice(at + 1) === before.slice(at))
  return isTyped && !isWhole(field) && commaIsPoint() ? pointed : text
}

/**
 * What a box for numbers holds after `before` was changed to `text`: a single sign that no number has is not taken, and
 * everything else stays as it was written, until the user is done with it.
 */
export const typedNumber = (given: string, before: string, field: FieldMeta, stored?: unknown): string => {
  const text = withPoint(inPlainSigns(given), before, field)
  const signs = maySign(field, stored) ? /^\s*-?[\d.,\s]*$/ : /^[\d.,\s]*$/
  if (!signs.test(text)) {
    const at = [...text].findIndex((_, index) => !signs.test(text.slice(0, index + 1)))
    const [head, tail] = [text.slice(0, at), text.slice(at + 1)]
    const isOneSign = before.startsWith(head) && before.endsWith(tail) && at + tail.length <= before.length
    // What was selected has given way to it all the same.
    return isOneSign ? head + tail : (readNumber(text, field, stored) ?? text)
  }
  // Before the last places they stay until the user is done: cut off there, the caret would lose its place.
  return field.datatype === 'decimal' && text.startsWith(before) ? text.replace(/^(-?\d+\.\d\d)\d+$/, '$1') : text
}
