const days = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday']
const months = [
  'January',
  'February',
  'March',
  'April',
  'May',
  'June',
  'July',
  'August',
  'September',
  'October',
  'November',
  'December',
]

const fill = (value: number, length: number) => String(value).padStart(length, '0')
const dayOfYear = (date: Date) =>
  (Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) - Date.UTC(date.getFullYear(), 0, 1)) / 86_400_000
const ordinals: Record<number, string> = { 1: 'st', 2: 'nd', 3: 'rd' }

/** The Thursday of the date's week: its year and its number in the year are the ISO week's. */
const thursday = (date: Date) =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() + 4 - (date.getDay() || 7))

const offset = (date: Date, separator: string) => {
  const minutes = Math.abs(date.getTimezoneOffset())
  return `${date.getTimezoneOffset() > 0 ? '-' : '+'}${fill(Math.floor(minutes / 60), 2)}${separator}${fill(minutes % 60, 2)}`
}

const letters: Record<string, (date: Date) => string | number> = {
  d: (date) => fill(date.getDate(), 2),
  j: (date) => date.getDate(),
  D: (date) => days[date.getDay()].slice(0, 3),
  l: (date) => days[date.getDay()],
  N: (date) => date.getDay() || 7,
  w: (date) => date.getDay(),
  S: (date) => (Math.floor(date.getDate() / 10) === 1 ? 'th' : (ordinals[date.getDate() % 10] ?? 'th')),
  z: dayOfYear,
  W: (date) => fill(Math.floor(dayOfYear(thursday(date)) / 7) + 1, 2),
  F: (date) => months[date.getMonth()],
  M: (date) => months[date.getMonth()].slice(0, 3),
  m: (date) => fill(date.getMonth() + 1, 2),
  n: (date) => date.getMonth() + 1,
  t: (date) => new Date(date.getFullYear(), date.getMonth() + 1, 0).getDate(),
  L: (date) => String(new Date(date.getFullYear(), 1, 29).getMonth() === 1),
  o: (date) => thursday(date).getFullYear(),
  Y: (date) => fill(date.getFullYear(), 4),
  y: (date) => fill(date.getFullYear() % 100, 2),
  a: (date) => (date.getHours() < 12 ? 'am' : 'pm'),
  A: (date) => (date.getHours() < 12 ? 'AM' : 'PM'),
  B: (date) => {
    const seconds = date.getUTCHours() * 3600 + date.getUTCMinutes() * 60 + date.getUTCSeconds()
    return fill(Math.floor((seconds + 3600) / 86.4) % 1000, 3)
  },
  g: (date) => date.getHours() % 12 || 12,
  G: (date) => date.getHours(),
  h: (date) => fill(date.getHours() % 12 || 12, 2),
  H: (date) => fill(date.getHours(), 2),
  i: (date) => fill(date.getMinutes(), 2),
  s: (date) => fill(date.getSeconds(), 2),
  u: (date) => fill(date.getMilliseconds() * 1000, 6),
  e: () => {
    throw new Error('Not supported (see source code of date() for timezone on how to add support)')
  },
  I: (date) => {
    const [january, july] = [0, 6].map((month) => new Date(date.getFullYear(), month, 1).getTimezoneOffset())
    return january === july ? 0 : 1
  },
  O: (date) => offset(date, ''),
  P: (date) => offset(date, ':'),
  T: () => 'UTC',
  Z: (date) => -date.getTimezoneOffset() * 60,
  c: (date) => datephp('Y-m-d\\TH:i:sP', date),
  r: (date) => datephp('D, d M Y H:i:s O', date),
  U: (date) => (date.getTime() / 1000) | 0,
}

/** Writes a date after PHP's format letters; a backslash keeps the letter after it. A number is Unix seconds. */
export const datephp = (format: string, time?: Date | number | string | null): string => {
  const date =
    time instanceof Date ? time : time === undefined || time === null ? new Date() : new Date(Number(time) * 1000)
  const written = new Map<string, string>()
  const write = (letter: string) => {
    const text = written.get(letter) ?? (Object.hasOwn(letters, letter) ? String(letters[letter](date)) : letter)
    written.set(letter, text)
    return text
  }
  return format.replace(/\\(.)|[A-Za-z]/g, (letter, kept) => kept ?? write(letter))
}
