/** A date value, a number of milliseconds or a date text. */
export type DateLike = Date | number | string | null | undefined

const form =
  /^(\d{4})([-/.])(\d{1,2})\2(\d{1,2})(?:[ T]+(\d{1,2}):(\d{2})(?::(\d{2})(?:\.(\d+))?)?\s*(Z|[+-]\d{2}:?\d{2})?)?$/i

/** Minutes that a text such as "+08:00" lies before UTC. */
const zoneMinutes = (zone: string) => {
  const [, sign, hours, minutes] = /^([+-])(\d{2}):?(\d{2})$/.exec(zone) ?? ['', '+', '0', '0']
  return (sign === '-' ? -1 : 1) * (Number(hours) * 60 + Number(minutes))
}

/**
 * Reads the date texts that servers and forms hold. The engines' own parsers disagree about every one that is not
 * strictly ISO, and some take a phrase such as "1 mar" for a date.
 */
const readText = (text: string): Date | null => {
  const parts = form.exec(text.trim())
  if (!parts) return null
  const [year, month, day, hours, minutes, seconds] = [1, 3, 4, 5, 6, 7].map((part) => Number(parts[part] ?? 0))
  if (month < 1 || month > 12 || day < 1 || hours > 23 || minutes > 59 || seconds > 59) return null
  if (day > new Date(year, month, 0).getDate()) return null
  const milliseconds = Number((parts[8] ?? '').slice(0, 3).padEnd(3, '0'))
  const asUtc = Date.UTC(year, month - 1, day, hours, minutes, seconds, milliseconds)
  if (parts[9]) return new Date(asUtc - zoneMinutes(parts[9]) * 60_000)
  const local = new Date(year, month - 1, day, hours, minutes, seconds, milliseconds)
  // A day alone begins at midnight UTC. West of Greenwich that is still the day before, so it begins there locally.
  return parts[5] === undefined && parts[2] === '-' ? new Date(Math.max(asUtc, local.getTime())) : local
}

/** The instant that a date, a number of milliseconds or a date text means; null when it means none. */
export const readDate = (value: unknown): Date | null => {
  if (typeof value === 'string') return readText(value)
  if (typeof value !== 'number' && !(value instanceof Date)) return null
  const date = new Date(value)
  return Number.isNaN(date.getTime()) ? null : date
}
