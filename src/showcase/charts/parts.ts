import type { Dict } from '@/core/types'

export const weekdays: Dict = { type: 'category', data: ['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun'] }
export const valueAxis: Dict = { type: 'value' }
export const lineSeries = (data: unknown[], more?: Dict): Dict => ({ type: 'line', data, ...more })
export const bar = (data: unknown[], more?: Dict): Dict => ({ type: 'bar', data, ...more })

export const byAxis: Dict = { trigger: 'axis' }
export const shadowed: Dict = { trigger: 'axis', axisPointer: { type: 'shadow' } }
export const chartGrid: Dict = { left: '3%', right: '4%', bottom: '3%', containLabel: true }
export const saving: Dict = { feature: { saveAsImage: {} } }

/** From the first colour at the top to the second at the bottom. */
export const gradient = (top: string, bottom: string): Dict => ({
  type: 'linear',
  x: 0,
  y: 0,
  x2: 0,
  y2: 1,
  colorStops: [
    { offset: 0, color: top },
    { offset: 1, color: bottom },
  ],
})

/** Numbers from 0 to 1 that look drawn by lot and are the same each time. */
export const lots = (seed: number) => () => {
  seed = (seed * 16807) % 2147483647
  return seed / 2147483647
}
