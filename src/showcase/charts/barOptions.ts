/*
 * Builds ECharts options for bar and scatter samples. Derived figures, such as the floors of the
 * waterfall, the sums of the search engines and the punch card counts, are worked out once on load
 * and shared by each call of the two exported functions. What looks random comes from seeded
 * draws, so the order of the draws fixes the picture.
 */
import type { Dict } from '@/core/types'
import { bar, chartGrid, lots, shadowed, valueAxis, weekdays } from './parts'

/**
 * The total comes first and the parts after it must add up to it: 1200 + 300 + 200 + 900 + 300 =
 * 2900. That brings the last floor down to 0; the floors are 0, 1700, 1400, 1200, 300, 0.
 */
const costs: [string, number][] = [
  ['Total', 2900],
  ['Rent', 1200],
  ['Utilities', 300],
  ['Transport', 200],
  ['Meals', 900],
  ['Other', 300],
]
/** Where each bar begins: a part hangs where the one before it ended. */
const floors = costs.map((_, at) =>
  costs.slice(1, at + 1).reduce((left, [, part]) => left - part, at ? costs[0][1] : 0),
)
/**
 * Hides the lower bar of each stack, under the pointer too, so that the cost above it seems to
 * float.
 */
const unseen = { borderColor: 'transparent', color: 'transparent' }

const waterfall: Dict = {
  tooltip: {
    ...shadowed,
    // An axis tooltip gets one entry per series; the first belongs to the unseen floor and is
    // passed over.
    formatter: ([, { name, seriesName, value }]: Dict[]) => `${name}<br/>${seriesName} : ${value}`,
  },
  grid: chartGrid,
  xAxis: { type: 'category', splitLine: { show: false }, data: costs.map(([name]) => name) },
  yAxis: valueAxis,
  series: [
    bar(floors, { name: 'Placeholder', stack: 'Total', itemStyle: unseen, emphasis: { itemStyle: unseen } }),
    bar(
      costs.map(([, cost]) => cost),
      { name: 'Life Cost', stack: 'Total', label: { show: true, position: 'inside' } },
    ),
  ],
}

const hidden = { show: false }
/**
 * Negative bars grow to the left from the axis, so a label on the right stays clear of the bar.
 */
const rightOf = (value: number) => ({ value, label: { position: 'right' } })
const signed: Dict = {
  tooltip: shadowed,
  grid: { top: 80, bottom: 30 },
  xAxis: { ...valueAxis, position: 'top', splitLine: { lineStyle: { type: 'dashed' } } },
  yAxis: {
    type: 'category',
    axisLine: hidden,
    axisLabel: hidden,
    axisTick: hidden,
    splitLine: hidden,
    data: ['ten', 'nine', 'eight', 'seven', 'six', 'five', 'four', 'three', 'two', 'one'],
  },
  series: [
    bar([rightOf(-0.07), rightOf(-0.09), 0.2, 0.44, rightOf(-0.23), 0.08, rightOf(-0.17), 0.47, rightOf(-0.36), 0.18], {
      name: 'Cost',
      stack: 'Total',
      label: { show: true, formatter: '{b}' },
    }),
  ],
}

const engines: [string, number[]][] = [
  ['Baidu', [620, 732, 701, 734, 1090, 1130, 1120]],
  ['Google', [120, 132, 101, 134, 290, 230, 220]],
  ['Bing', [60, 72, 71, 74, 190, 130, 110]],
  ['Others', [62, 82, 91, 84, 109, 110, 120]],
]
/**
 * Adds the engines up day by day, 620 + 120 + 60 + 62 = 862 on Monday, so this bar is as high as
 * the stack of engines beside it.
 */
const searches = weekdays.data.map((_: string, day: number) => engines.reduce((sum, [, data]) => sum + data[day], 0))
const focus = { emphasis: { focus: 'series' } }
const stacks: Dict = {
  tooltip: shadowed,
  legend: {},
  grid: chartGrid,
  xAxis: [weekdays],
  yAxis: [valueAxis],
  series: [
    bar([320, 332, 301, 334, 390, 330, 320], { name: 'Direct', ...focus }),
    bar([120, 132, 101, 134, 90, 230, 210], { name: 'Email', stack: 'Ad', ...focus }),
    bar([220, 182, 191, 234, 290, 330, 310], { name: 'Union Ads', stack: 'Ad', ...focus }),
    bar([150, 232, 201, 154, 190, 330, 410], { name: 'Video Ads', stack: 'Ad', ...focus }),
    bar(searches, {
      name: 'Search Engine',
      ...focus,
      markLine: { lineStyle: { type: 'dashed' }, data: [[{ type: 'min' }, { type: 'max' }]] },
    }),
    ...engines.map(([name, data], at) =>
      bar(data, { name, stack: 'Search Engine', ...focus, ...(at === 0 && { barWidth: 5 }) }),
    ),
  ],
}

export const barSampleOptions = (): Dict[] => [
  {
    xAxis: weekdays,
    yAxis: valueAxis,
    series: [
      bar([120, 200, 150, 80, 70, 110, 130], {
        showBackground: true,
        backgroundStyle: { color: 'rgba(180, 180, 180, 0.2)' },
      }),
    ],
  },
  waterfall,
  signed,
  {
    polar: { radius: [30, '80%'] },
    angleAxis: { max: 4, startAngle: 75 },
    radiusAxis: { type: 'category', data: ['a', 'b', 'c', 'd'] },
    tooltip: {},
    series: bar([2, 1.2, 2.4, 3.6], {
      coordinateSystem: 'polar',
      label: { show: true, position: 'middle', formatter: '{b}: {c}' },
    }),
  },
  stacks,
]

const hoursOf = (half: string) => [12, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11].map((hour) => `${hour}${half}`)
/**
 * The position of a label is the hour of the day: 0 is 12a, 13 is 1p. The pairs and the tooltip
 * below rely on it.
 */
const punchCardHours = [...hoursOf('a'), ...hoursOf('p')]
const punchCardDays = ['Saturday', 'Friday', 'Thursday', 'Wednesday', 'Tuesday', 'Monday', 'Sunday']

/** Day, hour and count; 62 of the counts are 0. */
const punches = (() => {
  const lot = lots(11)
  const pairs = punchCardDays.flatMap((_, day) => punchCardHours.map((_, hour) => [day, hour]))
  // The first nine hours of seven days are 63 pairs with ranks below 1; the others rank above 1.
  // The 62 lowest therefore all fall in those hours, and one pair there keeps a count.
  const quiet = new Set(
    pairs
      .map((_, at) => ({ at, rank: pairs[at][1] < 9 ? lot() : 1 + lot() }))
      .sort((a, b) => a.rank - b.rank)
      .slice(0, 62)
      .map(({ at }) => at),
  )
  // Draws once more for each pair that is not quiet, giving 1 to 14. The ranks use the same
  // generator, so a change to the ranking also changes the counts.
  return pairs.map(([day, hour], at) => [day, hour, quiet.has(at) ? 0 : 1 + Math.floor(lot() * 14)])
})()

const points = (() => {
  const lot = lots(5)
  const between = (from: number, to: number) => Number((from + lot() * (to - from)).toFixed(2))
  return Array.from({ length: 22 }, () => [between(1.05, 14), between(3.33, 8.96)])
})()

export const scatterSampleOptions = (): Dict[] => [
  { xAxis: {}, yAxis: {}, series: [{ type: 'scatter', symbolSize: 20, data: points }] },
  {
    legend: { data: ['Punch Card'], left: 'right' },
    polar: {},
    tooltip: {
      formatter: ({ value: [day, hour, count] }: { value: number[] }) =>
        `${count} commits in ${punchCardHours[hour]} of ${punchCardDays[day]}`,
    },
    angleAxis: {
      type: 'category',
      data: punchCardHours,
      boundaryGap: false,
      splitLine: { show: true },
      axisLine: { show: false },
    },
    radiusAxis: { type: 'category', data: punchCardDays, axisLine: { show: false }, axisLabel: { rotate: 45 } },
    series: [
      {
        name: 'Punch Card',
        type: 'scatter',
        coordinateSystem: 'polar',
        // A count of 0 gives size 0, so quiet hours show no point; 14, the highest possible, gives
        // 28.
        symbolSize: ([, , count]: number[]) => count * 2,
        data: punches,
        animationDelay: (at: number) => at * 5,
      },
    ],
  },
]
