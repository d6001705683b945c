// Engines agree on one way of writing dates only. What scripts hold besides, such as "2024/01/02" or "Jan 2, 2024 10:30 PM",
// is read here as browsers do, on phones too.

const strict = /^(?:[+-]\d\d)?\d{4}(?:-\d\d(?:-\d\d)?)?(?:T\d\d:\d\d(?::\d\d(?:\.\d+)?)?(?:Z|([+-]\d\d):?(\d\d))?)?$/
/** Every letter of every alphabet belongs to a word. */
const parts = /\d+|[^\s\0-@]+|[\s\S]/g
const months = 'jan feb mar apr may jun jul aug sep oct nov dec'.split(' ')
/** Hours ahead of Greenwich. */
const zones: Record<string, number | undefined> = {
  ...{ z: 0, ut: 0, utc: 0, gmt: 0 },
  ...{ edt: -4, est: -5, cdt: -5, cst: -6, mdt: -6, mst: -7, pdt: -7, pst: -8 },
}
const timeLimits = [23, 59, 59, 999]
const isDay = (number: number) => number >= 1 && number <= 31

/**
 * Reads a text from left to right in one pass: read sorts each word or sign into numbers, time,
 * month, afternoon or zone, and what a word means depends on what came before it. Only at the end
 * does value decide which number is the year, the month or the day.
 */
class DateText {
  private readonly words: string[]
  private at = 0
  private readonly numbers: number[] = []
  private readonly time: number[] = []
  private month?: number
  private afternoon?: number
  private zone?: { sign: number; hours: number; minutes?: number }
  private hasNumber = false

  constructor(text: string) {
    this.words = text.toLowerCase().match(parts) ?? []
  }

  private get next() {
    return this.words[this.at] ?? ''
  }

  private skip(sign: string) {
    if (this.next !== sign) return false
    this.at++
    return true
  }

  /** Whether the number goes on with a time that has begun. */
  private isOfTime(number: number) {
    const { length } = this.time
    return length > 0 && length < 4 && number <= timeLimits[length]
  }

  /**
   * For "10:30 PM" the 10 goes into time because of its colon, and the 30 ends the time, which is
   * filled up to [10, 30, 0, 0]. Four entries mark a time as finished, so isOfTime takes no more.
   */
  private readNumber(word: string): boolean {
    const number = Number(word)
    this.hasNumber = true
    if (this.skip(':')) {
      if (this.time.length > 3) return false
      this.time.push(number)
      if (this.skip(':')) this.time.push(0)
      return true
    }
    if (this.next === '.' && this.isOfTime(number)) {
      this.at++
      const fraction = this.words[this.at++] ?? ''
      this.time.push(number)
      while (this.time.length < 3) this.time.push(0)
      this.time.push(Number(fraction.slice(0, 3).padEnd(3, '0')))
      return /^\d/.test(fraction)
    }
    // Open only after an offset such as "+05:" whose minutes are still to come.
    if (this.zone && this.zone.minutes === undefined && number < 60) {
      this.zone.minutes = number
      return true
    }
    if (this.isOfTime(number)) {
      this.time.push(number)
      while (this.time.length < 4) this.time.push(0)
      // Letters other than "z" may not touch the time: "10:30 PM" is read, "10:30PM" is not.
      return /^(|\s|z|[+-])$/.test(this.next)
    }
    this.numbers.push(number)
    // Without this the hyphen in "2024-1-2" would reach read as a sign behind a number, which ends
    // the reading without a date.
    this.skip('-')
    return this.numbers.length < 4
  }

  private readWord(word: string): boolean {
    const month = months.indexOf(word.slice(0, 3))
    if (month >= 0) {
      this.month = month
      this.skip('-')
    } else if (/^[ap]m$/.test(word) && this.time.length) this.afternoon = word === 'pm' ? 12 : 0
    else if (Object.hasOwn(zones, word) && this.hasNumber) {
      const ahead = zones[word]!
      this.zone = { sign: Math.sign(ahead) || 1, hours: Math.abs(ahead), minutes: 0 }
    } else return !this.hasNumber && !/^\d/.test(this.next)
    return true
  }

  private readZone(sign: string): boolean {
    const digits = /^\d/.test(this.next) ? this.words[this.at++] : ''
    const number = Number(digits)
    this.hasNumber = true
    this.zone = { sign: sign === '-' ? -1 : 1, hours: number }
    if (this.next === ':') return true
    if (!digits || digits.length > 4) return false
    const isLong = digits.length > 2
    Object.assign(this.zone, { hours: isLong ? Math.floor(number / 100) : number, minutes: isLong ? number % 100 : 0 })
    return true
  }

  private read(word: string): boolean {
    if (/^\d/.test(word)) return this.readNumber(word)
    if (/^[^\s\0-@]/.test(word)) return this.readWord(word)
    const isSign = word === '+' || word === '-'
    // Behind "GMT" a sign opens an offset that replaces the zone, as in "GMT+0200", even where no
    // time has begun.
    const isGreenwich = this.zone?.hours === 0 && this.zone.minutes === 0
    if (isSign && (isGreenwich || this.time.length)) return this.readZone(word)
    if ((isSign || word === ')') && this.hasNumber) return false
    if (word === '(')
      for (let depth = 1; depth && this.next; this.at++) depth += this.next === '(' ? 1 : this.next === ')' ? -1 : 0
    return true
  }

  /** Which of the numbers is what. */
  private date(): [year: number, month: number, day: number] {
    const [first, second = 1, third = 1] = this.numbers
    // A first number above 31 can only be the year, so "2 Jan 2024" and "2024 Jan 2" mean the same
    // day. Without a named month, "1/2/2024" has the month first.
    if (this.month !== undefined) return isDay(first) ? [second, this.month, first] : [first, this.month, second]
    return isDay(first) ? [third, first - 1, second] : [first, second - 1, third]
  }

  get value(): number {
    while (this.next) if (!this.read(this.words[this.at++])) return Number.NaN
    if (!this.numbers.length) return Number.NaN
    const [written, month, day] = this.date()
    // 49 becomes 2049 and 50 becomes 1950. No year below 100 is left, which Date would move to the
    // 1900s itself.
    const year = written < 50 ? written + 2000 : written < 100 ? written + 1900 : written
    let [hours = 0, minutes = 0, seconds = 0, milliseconds = 0] = this.time
    if (this.afternoon !== undefined) {
      if (hours > 12) return Number.NaN
      // 12 AM becomes 0 and 12 PM stays 12.
      hours = (hours % 12) + this.afternoon
    }
    const isMidnight = hours === 24 && !minutes && !seconds && !milliseconds
    // Parts in front of a colon were stored unchecked, so their limits are held here. A day that
    // its month lacks passes, and Date moves on: February 30, 2024 is March 1.
    if (month < 0 || month > 11 || !isDay(day) || minutes > 59 || seconds > 59 || (hours > 23 && !isMidnight))
      return Number.NaN
    const { zone } = this
    if (!zone) return new Date(year, month, day, hours, minutes, seconds, milliseconds).getTime()
    const ahead = zone.sign * (zone.hours * 60 + (zone.minutes ?? 0))
    // Date.UTC accepts minutes below zero: 10:00 at "+05:30" goes over as 10 hours and -330
    // minutes, which is 04:30.
    return Date.UTC(year, month, day, hours, minutes - ahead, seconds, milliseconds)
  }
}

const longest = 200

/** The instant that a text means, in milliseconds; not a number when it means none. */
export const parseDate = (text: string): number => {
  if (text.length > longest) return Number.NaN
  const [found, hours, minutes] = strict.exec(text) ?? []
  if (found === undefined) return new DateText(text).value
  // Date.parse gets the offset with its colon, so "+0530" goes over as "+05:30".
  return Date.parse(hours ? `${text.slice(0, text.lastIndexOf(hours))}${hours}:${minutes}` : text)
}
