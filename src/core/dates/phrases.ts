const weekdays = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat']
const units =
  'years?|months?|weeks?|days?|hours?|minutes?|min|seconds?|sec|' +
  'sunday|monday|tuesday|wednesday|thursday|friday|saturday|(?:sun|mon|tue|wed|thu|fri|sat)\\.?'
const phrase = new RegExp(`(?:([+-]?(?<!\\d)\\d+)\\s*|(last|next)\\s)(${units})(\\sago)?`, 'g')

/** How a phrase's unit moves the date. */
const moves: Record<string, (date: Date, count: number) => void> = {
  yea: (date, count) => date.setFullYear(date.getFullYear() + count),
  mon: (date, count) => date.setMonth(date.getMonth() + count),
  wee: (date, count) => date.setDate(date.getDate() + 7 * count),
  day: (date, count) => date.setDate(date.getDate() + count),
  hou: (date, count) => date.setHours(date.getHours() + count),
  min: (date, count) => date.setMinutes(date.getMinutes() + count),
  sec: (date, count) => date.setSeconds(date.getSeconds() + count),
}

const toWeekday = (date: Date, weekday: number, direction: number) => {
  const days = weekday - date.getDay()
  if (days === 0) date.setDate(date.getDate() + 7 * direction)
  else date.setDate(date.getDate() + days + (days * direction < 0 ? 7 * direction : 0))
}

/**
 * The date moved by every phrase such as "+1 day", "2 weeks ago" or "next friday"; false when the text holds none.
 * A counted weekday ("+2 friday") moves nothing; whether a counted Monday is one, or months, is up to the reader.
 */
export const movedByPhrases = (text: string, base: Date, mondayIsMonths: boolean): Date | false => {
  const phrases = [...text.toLowerCase().matchAll(phrase)]
  const date = new Date(base)
  for (const [, number, word, unit, ago] of phrases) {
    const short = unit.slice(0, 3)
    const isWeekday = weekdays.includes(short) && !unit.startsWith('month')
    const direction = (word === 'last' ? -1 : 1) * (ago ? -1 : 1)
    if (word && isWeekday) toWeekday(date, weekdays.indexOf(short), direction)
    else if (word) moves[short](date, direction)
    else if (!isWeekday || (short === 'mon' && mondayIsMonths)) moves[short](date, Number(number) * direction)
  }
  return phrases.length > 0 && date
}
