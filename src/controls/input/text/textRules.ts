import type { FieldMeta } from '@/core/types'
import { asMeant, isEmpty } from '@/core/values'
import { isNumeric, readNumber } from './numbers'

/** Shown in another form than the record has it, which could not be read back: it is edited as it is stored. */
export const isFormatted = (field: FieldMeta) =>
  isNumeric(field) || field.texttype === 'currency' || field.datatype === 'decimal_to_time'

/** Words of a mask stand around the value, and are none of it. */
export const isMasked = ({ jsonConfig }: FieldMeta) => !!jsonConfig?.['aggregate-mask']?.mask

/** A length of time is kept in minutes: people write it as they see it, 02:30. */
export const inMinutes = (text: string): string => {
  const [, sign, hours, minutes] = /^\s*(-?)(\d+):([0-5]\d)\s*$/.exec(text) ?? []
  return hours ? sign + (Number(hours) * 60 + Number(minutes)) : text
}

/** Line breaks become spaces, unless the record's own text has some: mending a word in it keeps its lines. */
export const typedText = (text: string, stored?: unknown): string =>
  /[\r\n]/.test(String(stored ?? '')) ? text : text.replace(/\r\n|\r|\n/g, ' ')

/** What scripts work out can be as small as 5e-7, and servers write ten million as 1.0E7: nobody types that. */
const inDigits = (text: string) => (/\de[+-]?\d+$/i.test(text) ? Number(text).toFixed(12).replace(/0+$/, '') : text)

/** An amount as it is typed: without separators, the currency and zeros that only fill it up. */
export const amountToEdit = (value: unknown): string => {
  const written = String(typeof value === 'number' ? asMeant(value) : value)
  const text = readNumber(isEmpty(value) ? '' : inDigits(written), { datatype: 'amount' })
  if (text === undefined) return String(value)
  return Number(text) === 0 ? '' : text.replace(/\.0*$/, '')
}
