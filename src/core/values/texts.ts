import { isEmpty } from './empty'

/** A pattern that finds this text itself. */
export const literalPattern = (text: string) => text.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')

/** Both texts are taken literally: no pattern in the search, no group reference in the replacement. */
export const replaceAll = (text: string, search: string, replacement: string, ignoreCase = false): string =>
  search === '' ? text : text.replace(new RegExp(literalPattern(search), ignoreCase ? 'gi' : 'g'), () => replacement)

export const strIreplace = (text: string, search: string, replacement: string) =>
  replaceAll(text, search, replacement, true)

/** What the pattern's group caught, each cut before its first "("; null when nothing matched. */
export const getNameMatch = (text: string, pattern: RegExp): string[] | null => {
  const first = pattern.global ? undefined : text.match(pattern)
  const matches = pattern.global ? text.matchAll(pattern) : first ? [first] : []
  const names = Array.from(matches, (match) => (match[1] ?? '').split('(')[0])
  return names.length ? names : null
}

/** One step from a style text to a record text: of "font-size:12" with "S" at 5 it makes `fontSize:"12"`. */
export const setCharAt = (text: string, index: number, replacement: string) =>
  index > text.length - 1
    ? text
    : `${text.slice(0, index)}${replacement}${text.slice(index + 1)}"`.replace('-', '').replace(':', ':"')

const lastFour = /^(?:|[A-Za-z0-9+/]{4}|[A-Za-z0-9+/]{2}[AEIMQUYcgkosw048]=|[A-Za-z0-9+/][AQgw]==)$/

/** Tells by the form alone: pictures of some megabytes are tested whenever they are drawn. */
export const isBase64 = (text: unknown): boolean =>
  typeof text === 'string' &&
  text.length % 4 === 0 &&
  lastFour.test(text.slice(-4)) &&
  !/[^A-Za-z0-9+/]/.test(text.slice(0, -4))

export const isJsonString = (text: unknown): boolean => {
  try {
    JSON.parse(text as string)
    return typeof text === 'string'
  } catch {
    return false
  }
}

export const getIconName = (name: string | null | undefined) => (isEmpty(name) ? undefined : name!.replace('fa-', ''))

/** Labels go through the dictionary; numbers, and texts that read as numbers, stay as they are. */
export const checkTypeAndTranslate = <Value>(value: Value, translate: (key: string) => string): Value | string =>
  typeof value === 'string' && Number.isNaN(Number(value)) ? translate(value) : value

/** Paths and names of metadata as records have them. */
export const lower = (text: unknown): string => String(text ?? '').toLowerCase()
