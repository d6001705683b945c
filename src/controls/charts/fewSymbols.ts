import type { Dict } from '@/core/types'
import { isRecord } from '@/core/values/empty'

/** About as long as a bar is on a phone, in pixels. */
const room = 280
const smallest = 4
const mostInBar = 100
const mostInChart = 5000

const sizeOf = (size: unknown, bars: number) => {
  const text = String([size ?? '100%'].flat().at(-1))
  const amount = Number.parseFloat(text) || 0
  return text.endsWith('%') ? ((room / bars) * 0.7 * amount) / 100 : amount
}

/** What moves the end of a bar out of the chart. */
const isMoved = (look: Dict, names: string[]) => names.some((name) => look[name] !== undefined && look[name] !== null)

/**
 * Bars can be made of pictures in a row. The chart library draws as many as fit into a bar, also a million million of tiny ones,
 * or into a bar that ends far outside. Where that can happen they are counted here.
 */
export const withFewSymbols = (series: Dict, axes: unknown[] = []): Dict => {
  if (series.type !== 'pictorialBar') return series
  const data: unknown[] = [series.data ?? []].flat()
  const bars = Math.max(data.length, 1)
  const isFree = axes.some((axis) => isRecord(axis) && isMoved(axis as Dict, ['min', 'max', 'scale', 'logBase']))
  const counted = (own: Dict): Dict => {
    const look = { ...series, ...own }
    const { symbolRepeat } = look
    if (!symbolRepeat || symbolRepeat === 'false') return own
    const size = sizeOf(look.symbolSize, bars)
    const isCounted = Number(symbolRepeat) > 0 && symbolRepeat !== true
    const isOdd = isFree || isMoved(look, ['symbolBoundingData', 'symbolMargin', 'barWidth', 'barMaxWidth'])
    if (!isCounted && !isOdd && size >= smallest && (bars * room) / size < mostInChart) return own
    const count = isCounted ? Number(symbolRepeat) : room / Math.max(size, 1) / 1.3
    const few = Math.round(Math.max(1, Math.min(count, mostInBar, mostInChart / bars)))
    return { ...own, symbolRepeat: few, ...(symbolRepeat === true && { symbolClip: true }) }
  }
  const few = counted(series)
  return series.data ? { ...few, data: data.map((entry) => (isRecord(entry) ? counted(entry as Dict) : entry)) } : few
}
