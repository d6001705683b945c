import type { FieldMeta } from '@/core/types'
import { isEmpty } from '@/core/values'

const numbers = ['decimal', 'bigdecimal', 'integer', 'long', 'number']
export const isNumeric = (field: FieldMeta) => numbers.includes(String(field.datatype))

const rules: Record<string, (text: string) => string> = {
  number: (text) => text.replace(/\D/g, ''),
  decimal: (text) => (text.includes(',') ? text.replace(/,/g, '') : (/^\d+\.\d{1,2}/.exec(text)?.[0] ?? text)),
  bigdecimal: (text) => {
    const amount = text.replace(/,/g, '')
    return /^-?(\d+\.?\d*|\.\d+)?$/.test(amount) ? amount : ''
  },
}
rules.big_decimal = rules.bigdecimal

/** What may stay of a typed text. Line breaks become spaces, but for a text that had some: whoever mends a word keeps them. */
export const checkDataType = (text: string, datatype: string | undefined, before?: unknown): string => {
  const rule = Object.hasOwn(rules, String(datatype)) ? rules[String(datatype)] : undefined
  const ruled = text && rule ? rule(text) : text
  return /[\r\n]/.test(String(before ?? '')) ? ruled : ruled.replace(/\r\n|\r|\n/g, ' ')
}

/** An amount as it is typed: without separators, the currency and zeros that only fill it up. */
export const amountToEdit = (value: unknown): string => {
  const text = isEmpty(value) ? '' : String(value).replace(/[,₮\s]/g, '')
  return Number(text) === 0 ? '' : text.replace(/\.0*$/, '')
}
