import type { Dict, FieldMeta } from '@/core/types'
import { asList, isBlank, isRecord, lower } from '@/core/values'

/** One point of a series, one slice of a pie. */
export interface Point {
  label: string
  value: number
  color?: string
  /** Nothing is known of it, as of a month that is still to come: that is no 0. */
  isMissing?: boolean
}

/** What the chart shows, for who does not see it. */
export const spokenChart = (points: Point[]) =>
  points
    .filter(({ isMissing }) => !isMissing)
    .map(({ label, value }) => `${label}: ${value}`)
    .join(', ')

/** Metadata names columns in any letter case, rows have them in lower case. */
const memberOf = (row: Dict, name: unknown) => row[String(name)] ?? row[lower(name)]

/** Rows come as a list or keyed by their number. One without a value keeps its place, so that labels stay with their values. */
export const pointsOf = (rows: unknown, { xaxis, yaxis }: FieldMeta): Point[] =>
  asList(rows as Dict)
    .filter(isRecord)
    .map((row) => {
      const given = memberOf(row, yaxis) ?? ''
      const value = given === '' ? Number.NaN : Number(given)
      return { label: String(memberOf(row, xaxis) ?? ''), value: value || 0, isMissing: Number.isNaN(value) }
    })

/** Slices can name their members themselves; which names they use depends on the chart. */
export const slicesOf = (rows: unknown, { xaxis, yaxis }: FieldMeta): Point[] =>
  asList(rows as Dict)
    .filter(isRecord)
    .map((row) => ({
      label: String(row.name ?? memberOf(row, xaxis) ?? ''),
      value: Number(row.population ?? row.value ?? memberOf(row, yaxis)) || 0,
      color: row.color ?? row.itemStyle?.color,
    }))

/** "3/4" as a percentage; 0 when it is no such text. */
export const shareOf = (text: unknown): number => {
  const [done, total] = String(text ?? '')
    .split('/')
    .map((part) => (part.trim() === '' ? Number.NaN : Number(part)))
  const share = (done * 100) / total
  return Number.isFinite(share) ? share : 0
}

export const percentOf = (value: unknown, otherwise = 0): number => {
  const text = String(value ?? '')
    .replaceAll('%', '')
    .trim()
  return isBlank(text) || Number.isNaN(Number(text)) ? otherwise : Number(text)
}

/** Some values bring the sign themselves. */
export const withPercent = (value: unknown): string => `${String(value || 0).replace(/\s*%\s*$/, '')}%`

const day = 86_400_000

/** So many days up to the latest of the values, each with what it counts. */
export const daysOf = (rows: unknown, days: number): { date: string; count: number }[] => {
  const counts = new Map<string, number>()
  for (const row of asList<Dict>(rows as Dict).filter(isRecord)) {
    const date = String(row.date ?? '').slice(0, 10)
    if (/^\d{4}-\d\d-\d\d$/.test(date)) counts.set(date, (counts.get(date) ?? 0) + (Number(row.count) || 0))
  }
  const last = [...counts.keys()].sort().at(-1)
  if (!last) return []
  return Array.from({ length: days }, (_, index) => {
    const date = new Date(Date.parse(last) - (days - 1 - index) * day).toISOString().slice(0, 10)
    return { date, count: counts.get(date) ?? 0 }
  })
}

/** Round steps for an axis that holds zero and these values. */
export const scaleOf = (values: number[]): number[] => {
  const [lowest, highest] = [Math.min(0, ...values), Math.max(0, ...values)]
  const steps = 4
  // What is smaller is only left over from sums that make 0.
  const rough = (highest - lowest > 1e-5 ? highest - lowest : 1) / steps
  const power = 10 ** Math.floor(Math.log10(rough))
  const step = ([1, 2, 2.5, 5, 10].find((factor) => factor * power >= rough) ?? 10) * power
  const first = Math.floor(lowest / step)
  const count = Math.max(steps, Math.ceil(highest / step) - first)
  return Array.from({ length: count + 1 }, (_, index) => (first + index) * step)
}
