import type { Dict } from '../types'

/**
 * Absent, null, false, 0, not a number, an empty text or an empty list. A record without members is a value here,
 * and so is the text "0".
 */
export const isEmpty = (value: unknown): boolean => !value || (Array.isArray(value) && value.length === 0)

/**
 * The other test: records without members and truth values are blank too. A number is as little blank as its text: servers
 * write ids and amounts in either way.
 */
export const isBlank = (value: unknown): boolean => {
  if (typeof value === 'string') return value === ''
  if (typeof value === 'number') return false
  if (typeof value === 'function' || value instanceof Date) return false
  return typeof value !== 'object' || value === null || Object.keys(value).length === 0
}

/** A record's member says something: so do 0 and false, however a server writes them. */
export const isSaid = (value: unknown): boolean => typeof value === 'boolean' || !isBlank(value)

/** There is a default. A false is none: that is how a record begins. */
export const isDefault = (value: unknown): boolean => value === true || !isBlank(value)

/** What a list's filter begins with. A number 0 asks for nothing, unlike the text. */
export const filterDefault = (value: unknown): string => (isDefault(value) && value !== 0 ? String(value) : '')

/** What scripts know as `isEmpty`: for them, numbers are blank too. */
export const isBlankForScripts = (value: unknown): boolean => typeof value === 'number' || isBlank(value)

/** A flag of the server's that is set: 1, as a text or a number. */
export const isOn = (flag: unknown): boolean => Number(flag) === 1

/** What a record says to a question: servers, and the databases behind them, write 1 and 0, or a word. */
export const isYes = (value: unknown): boolean => isOn(value) || /^(true|t|yes|y)$/i.test(String(value))
export const isNo = (value: unknown): boolean => /^(0|false|f|no|n)$/i.test(String(value))

/** A setting that counts as soon as there is something in it. Servers write "0" and "false" for one that is off, too. */
export const isGiven = (flag: unknown): boolean => !isEmpty(flag) && !/^(0|false)$/i.test(String(flag))

export const isRecord = (value: unknown): value is Dict => typeof value === 'object' && value !== null

/** A record or list with at least one member. */
export const isObject = (value: unknown): value is Dict => isRecord(value) && Object.keys(value).length > 0

/** What a command for records answers with: one, or a list of them, which may be keyed "0", "1" … */
export const holdsRecords = (value: unknown): value is Dict =>
  isObject(value) && (Array.isArray(value) ? value.every(isObject) : !('0' in value) || isObject(value[0]))

export const isString = (value: unknown): value is string => typeof value === 'string'
