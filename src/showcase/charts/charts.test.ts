/*
 * Draws the samples of each kind of chart with ECharts in its server mode, without a page, and
 * checks that there are as many as expected and that no error is logged. A second test measures
 * the generated data, so a change to a seed, a limit or the order of draws can show up here.
 */
import * as echarts from 'echarts'
import type { Dict } from '@/core/types'
import { chartSamples } from '.'

const counts = { Line: 11, Pie: 4, Bar: 5, Scatter: 2, Radar: 2, Graph: 4, Tree: 2, Sunburst: 3, Parallel: 1 }

// A chart asks for one more frame after it has gone.
afterAll(() => new Promise((done) => setTimeout(done, 50)))

test.each(Object.entries({ ...counts, Funnel: 2, Gauge: 2 }))('%s: all samples can be drawn', (kind, count) => {
  const options = chartSamples[kind as keyof typeof chartSamples]()
  expect(options).toHaveLength(count)
  // Set before the first chart is made, so that an error logged for any sample of this kind is
  // counted by the one check at the end.
  const faults = jest.spyOn(console, 'error')
  for (const option of options) {
    const chart = echarts.init(null, null, { renderer: 'svg', ssr: true, width: 390, height: 250 })
    // The sample is spread last, so an animation setting of its own would win.
    chart.setOption({ animation: false, ...option })
    expect(chart.renderToSVGString().length).toBeGreaterThan(600)
    chart.dispose()
  }
  expect(faults).not.toHaveBeenCalled()
})

test('the samples of graphs and trees have their full size', () => {
  const { data, links } = chartSamples.Graph()[1].series[0]
  const degree = (id: string) => links.filter(({ source, target }: Dict) => source === id || target === id).length
  const degrees = data.map(({ id }: Dict) => degree(id))
  expect([data.length, links.length, Math.max(...degrees), Math.min(...degrees)]).toEqual([77, 254, 36, 1])
  expect(new Set(data.map(({ name }: Dict) => name)).size).toBe(77)
  const levels: number[] = []
  const walk = ({ children = [] }: Dict, level = 0) => {
    // Counts the nodes at each depth, the root being level 0, which gives one number per
    // generation.
    levels[level] = (levels[level] ?? 0) + 1
    for (const child of children) walk(child, level + 1)
  }
  walk(chartSamples.Tree()[0].series[0].data[0])
  expect(levels).toEqual([1, 10, 100, 108, 33])
  const punches: number[][] = chartSamples.Scatter()[1].series[0].data
  expect([punches.length, punches.filter(([, , count]) => !count).length]).toEqual([168, 62])
  const river = chartSamples.Line()[4]
  expect(river.xAxis[0].data.at(-1)).toBe('10/18 8:00')
  expect(river.series[1].data.filter((rain: number) => !rain)).toHaveLength(1878)
})
