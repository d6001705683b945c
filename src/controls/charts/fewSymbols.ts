import type { Dict } from '@/core/types'
import { isRecord } from '@/core/values/empty'

/** About as long as a bar is on a phone, in pixels. */
const room = 280
const mostInBar = 100
const mostInChart = 5000

/** How many pictures of this size a bar takes, with the gaps between them. */
const fitting = (size: unknown, bars: number) => {
  const text = String([size ?? '100%'].flat().at(-1))
  const amount = Number.parseFloat(text) || 1
  const pixels = text.endsWith('%') ? ((room / bars) * 0.7 * amount) / 100 : amount
  return room / pixels / 1.3
}

/**
 * Bars can be made of pictures in a row. The chart library draws as many as its figures give, also a million million: here
 * they are always counted, and the bar ends where its value does.
 */
export const withFewSymbols = (series: Dict): Dict => {
  if (series.type !== 'pictorialBar') return series
  const data: unknown[] = [series.data ?? []].flat()
  const bars = Math.max(data.length, 1)
  const counted = (look: Dict): Dict => {
    const { symbolRepeat: wanted, symbolSize = series.symbolSize } = look
    if (!wanted || wanted === 'false') return look
    const count = wanted === true || !(Number(wanted) > 0) ? fitting(symbolSize, bars) : Number(wanted)
    const symbolRepeat = Math.round(Math.max(1, Math.min(count, mostInBar, mostInChart / bars)))
    return { ...look, symbolRepeat, ...(wanted === true && { symbolClip: true }) }
  }
  const few = counted(series)
  return series.data ? { ...few, data: data.map((entry) => (isRecord(entry) ? counted(entry as Dict) : entry)) } : few
}
