import { movedByPhrases } from './phrases'
import { type DateLike, readDate } from './readDate'

/** Brings "+1day" and "day+1" into the one form "+1 day". A text with several numbers is left in its order. */
const rearranged = (text: string) => {
  const swapped =
    (text.match(/\d+/g) ?? []).length > 1 ? text : `${text.replace(/[A-Za-z]/g, '')} ${text.replace(/[\d+-]/g, '')}`
  return swapped.replace(/[\t\r\n]/g, '').replace(/ {2,}/g, ' ')
}

/**
 * Reads a relative date text as the moved base (now without one), an absolute one as its Unix seconds, and "now" as
 * milliseconds; false for a text that is neither.
 */
export const strtotime = (text: string, base?: DateLike): Date | number | false => {
  const phrases = rearranged(String(text ?? ''))
  if (phrases.trim() === 'now') return Date.now()
  const date = readDate(phrases)
  if (date) return date.getTime() / 1000
  const from = readDate(base || base === 0 ? base : new Date())
  return !!from && movedByPhrases(phrases, from, true)
}

const numbers = /^(\d{1,4})([-./:])(\d{1,2})\2(\d{1,4})(?: (\d{1,2}):(\d{2})?:?(\d{2})?)?$/

/** The year, month and day that three joined numbers mean; nothing when they are a time of day, false when wrong. */
const dayParts = (first: number, separator: string, second: number, third: number): number[] | false | undefined => {
  const isShort = first <= 1901 && third <= 1901
  if (separator === ':') return undefined
  if (separator === '.') {
    if (first > 1901) return false
    return !isShort || third >= 70 ? [third, second, first] : undefined
  }
  if (first > 1901 || (isShort && separator === '-')) return [first, second, third]
  return separator === '-' ? [third, second, first] : [third, first, second]
}

const shortYear = (year: number) => (year <= 38 ? year + 2000 : year < 100 ? year + 1900 : year)

/** Unix seconds of a date written in numbers; nothing for every other text, false for an impossible date. */
const fromNumbers = (text: string): number | false | undefined => {
  const found = numbers.exec(text)
  if (!found) return undefined
  const separator = found[2]
  const [first, second, third, hours, minutes, seconds] = [1, 3, 4, 5, 6, 7].map((part) => Number(found[part] ?? 0))
  if (separator === ':' && (first > 1901 || third > 1901)) return undefined
  const day = dayParts(first, separator, second, third)
  if (day === false) return false
  if (!day) {
    if (first > 23 || second > 59 || third > 59 || (separator === '.' && found[5])) return false
    return new Date().setHours(first, second, third, 0) / 1000
  }
  const [year, month, date] = [shortYear(day[0]), day[1], day[2]]
  if (month > 12 || date > 31 || (day[0] > 38 && day[0] < 70)) return false
  return new Date(year, month - 1, date, hours, minutes, seconds).getTime() / 1000
}

/** Unix seconds of a date text as PHP reads it, with the base in seconds too; false for a text that is none. */
export const strtotimephp = (text: string, base?: number): number | false => {
  const read = String(text ?? '')
    .trim()
    .replace(/\s{2,}/g, ' ')
    .replace(/[\t\r\n]/g, '')
    .toLowerCase()
  if (read === '') return false
  const written = fromNumbers(read)
  if (written !== undefined) return written
  const from = base === undefined ? Date.now() / 1000 : base
  if (read === 'now') return Math.floor(from)
  const date = readDate(read)
  if (date) return Math.floor(date.getTime() / 1000)
  const moved = movedByPhrases(read, new Date(from * 1000), false)
  return moved && moved.getTime() / 1000
}
