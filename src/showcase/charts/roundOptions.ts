/*
 * Makes the options of the round samples: pies, radars, sunbursts, funnels and gauges. Small
 * builders turn tables and nested calls into the objects that ECharts expects, and the exported
 * functions put the options together anew at each call. Data such as the visits, the stages and
 * one side of the family is made once and shared between calls, so whatever reorders it has to
 * copy it first.
 */
import type { Dict } from '@/core/types'

const item = (name: string, value: number) => ({ name, value })
const byItem = { trigger: 'item' }
const visits = [
  ['Search Engine', 1048],
  ['Direct', 735],
  ['Email', 580],
  ['Union Ads', 484],
  ['Video Ads', 300],
] as const
/**
 * As large as all visits together, 3147, so the unseen slice takes exactly half the ring. The
 * shares that ECharts reports are therefore halved, and the label doubles them: 1048 of 6294 is
 * 16.65 percent and reads 33.3.
 */
const total = visits.reduce((sum, [, value]) => sum + value, 0)
/**
 * Settings in more come last, so they would also replace the type or the data.
 */
const pie = (data: unknown[], more: Dict): Dict => ({ type: 'pie', data, ...more })

export const pieSampleOptions = (): Dict[] => [
  {
    tooltip: byItem,
    legend: { orient: 'horizontal', left: 'center' },
    series: [
      pie(
        [
          item('Search Engine', 735),
          item('Direct', 580),
          item('Email', 484),
          item('Union Ads', 300),
          item('Video', 108),
        ],
        {
          name: 'Access From',
          radius: '50%',
          emphasis: { itemStyle: { shadowBlur: 10, shadowOffsetX: 0, shadowColor: 'rgba(0, 0, 0, 0.5)' } },
        },
      ),
    ],
  },
  {
    tooltip: byItem,
    legend: { top: '5%', left: 'center' },
    series: [
      pie([item('Ирсэн', 1), item('Ирээгүй', 2)], {
        name: 'Access From',
        radius: ['60%', '70%'],
        avoidLabelOverlap: false,
        itemStyle: { borderRadius: 10, borderColor: '#fff', borderWidth: 2 },
        label: { show: true, position: 'center' },
        emphasis: { label: { show: true, fontSize: 40, fontWeight: 'bold' }, itemStyle: { borderWidth: 0.1 } },
        labelLine: { show: true },
      }),
    ],
  },
  {
    tooltip: byItem,
    legend: { top: '5%', left: 'center', selectedMode: false },
    series: [
      pie(
        [
          ...visits.map(([name, value]) => item(name, value)),
          // Fills the lower half, unseen.
          { value: total, itemStyle: { color: 'none', decal: { symbol: 'none' } }, label: { show: false } },
        ],
        {
          name: 'Access From',
          radius: ['60%', '70%'],
          center: ['50%', '70%'],
          startAngle: 180,
          label: { show: true, formatter: ({ name, percent }: Dict) => `${name} (${percent * 2}%)` },
        },
      ),
    ],
  },
  {
    legend: { top: 'bottom' },
    toolbox: {
      show: true,
      feature: {
        mark: { show: true },
        dataView: { show: true, readOnly: false },
        restore: { show: true },
        saveAsImage: { show: true },
      },
    },
    series: [
      pie(
        [40, 38, 32, 30, 28, 26, 22, 18].map((value, at) => item(`Rose ${at + 1}`, value)),
        { name: 'Roses', center: ['50%', '50%'], roseType: 'area', itemStyle: { borderRadius: 8 } },
      ),
    ],
  },
]

/**
 * Name, top of the scale, planned, actual. Each axis has its own scale, so an amount above the
 * second number would leave the web; Development plans 50000 of 52000.
 */
const budget: [string, number, number, number][] = [
  ['Sales', 6500, 4200, 5000],
  ['Administration', 16000, 3000, 14000],
  ['Information Technology', 30000, 20000, 28000],
  ['Customer Support', 38000, 35000, 26000],
  ['Development', 52000, 50000, 42000],
  ['Marketing', 25000, 18000, 21000],
]
/**
 * Counts from 1 to 28, shown as 2001 to 2028. The second radar works its figures out from these,
 * and they stay under its scale of 400: the last one reaches 28 * 28 / 2 = 392, while a 29th year
 * would give 420.5.
 */
const years = Array.from({ length: 28 }, (_, at) => at + 1)

export const radarSampleOptions = (): Dict[] => [
  {
    legend: { data: ['Planned', 'Actual'] },
    radar: { indicator: budget.map(([name, max]) => ({ name, max })) },
    series: [
      {
        name: 'Budget',
        type: 'radar',
        data: [
          { name: 'Planned', value: budget.map(([, , planned]) => planned) },
          { name: 'Actual', value: budget.map(([, , , actual]) => actual) },
        ],
      },
    ],
  },
  {
    title: { text: 'Share of browsers', subtext: 'Made-up numbers', top: 10, left: 10 },
    tooltip: byItem,
    legend: { type: 'scroll', bottom: 10, data: years.map((at) => String(2000 + at)) },
    visualMap: { top: 'middle', right: 10, color: ['red', 'yellow'], calculable: true },
    radar: { indicator: ['IE8-', 'IE9+', 'Safari', 'Firefox', 'Chrome'].map((text) => ({ text, max: 400 })) },
    series: years.map((at) => ({
      type: 'radar',
      symbol: 'none',
      lineStyle: { width: 1 },
      emphasis: { areaStyle: { color: 'rgba(0,250,0,0.3)' } },
      data: [
        { name: String(2000 + at), value: [(40 - at) * 10, (38 - at) * 4 + 60, at * 5 + 10, at * 9, (at * at) / 2] },
      ],
    })),
  },
]

/**
 * Leaves the value out when there is none, since ECharts then takes the sum of the children. The
 * check is against undefined, so a value of 0 is kept.
 */
const node = (name: string, value?: number, children?: Dict[]): Dict => ({
  name,
  ...(value !== undefined && { value }),
  ...(children && { children }),
})
/**
 * A function, because one sample hangs another branch under the grandfather. He has no value and
 * gets his children's sum, 15 + 10 = 25, or 29 with the aunt, whose one child counts 4. Uncle
 * Bat's 15 is more than his children's 11, which leaves a gap in the ring outside him.
 */
const father = (more: Dict[] = []) =>
  node('Grandfather', undefined, [
    node('Uncle Bat', 15, [
      node('Cousin Tuya', 2),
      node('Cousin Naran', 5, [node('Nephew Temuulen', 2)]),
      node('Cousin Saran', 4),
    ]),
    node('Father', 10, [node('Me', 5), node('Brother Bold', 1)]),
    ...more,
  ])
const mother = node('Nancy', undefined, [
  node('Uncle Nara', undefined, [node('Cousin Od', 1), node('Cousin Khulan', 2)]),
])
/**
 * The style is added beside the node, as the builder takes just name, value and children.
 */
const red = { ...node('Cousin Ben', 4), itemStyle: { color: 'red' } }
const family = (data: Dict[]): Dict => ({ type: 'sunburst', radius: [0, '90%'], label: { rotate: 'radial' }, data })
/**
 * Like a node without a name. Spreading 0 or false adds nothing, so a part without children gets
 * no empty list. With undefined as its value, a part is as large as its children: around a leaf of
 * 2, inside a part of 4, it fills half.
 */
const part = (value?: number, ...children: Dict[]): Dict => ({
  ...(value !== undefined && { value }),
  ...(children.length && { children }),
})
const leaf = (value: number) => ({ value })
/**
 * Label text by the length of the path from the root. The root counts too, so the innermost ring
 * has length 2. Each text names the rotation that the levels give the same ring, so the two have
 * to change together.
 */
const turns: Record<number, string> = { 2: 'radial', 3: 'tangential', 4: '0' }
const ring = (color: string, rotate: unknown) => ({ itemStyle: { color }, label: { rotate } })

export const sunburstSampleOptions = (): Dict[] => [
  { series: family([father(), mother]) },
  {
    silent: true,
    series: [
      {
        type: 'sunburst',
        radius: ['15%', '80%'],
        sort: undefined,
        emphasis: { focus: 'ancestor' },
        data: [
          part(8, part(4, leaf(2), leaf(1), leaf(1), leaf(0.5)), leaf(2)),
          part(4, part(undefined, leaf(2))),
          part(4, part(undefined, leaf(2))),
          part(3, part(undefined, leaf(1))),
        ],
        label: {
          color: '#000',
          textBorderColor: '#fff',
          textBorderWidth: 2,
          formatter: ({ treePathInfo }: Dict) => turns[treePathInfo.length] ?? '',
        },
        levels: [{}, ring('#CD4949', 'radial'), ring('#F47251', 'tangential'), ring('#FFC75F', 0)],
      },
    ],
  },
  {
    visualMap: {
      type: 'continuous',
      min: 0,
      max: 10,
      inRange: { color: ['#2F93C8', '#AEC48F', '#FFDB5C', '#F98862'] },
    },
    series: family([
      father([node('Aunt Jargal', undefined, [node('Cousin Kate', 4)])]),
      node('Mike', undefined, [node('Uncle Dan', undefined, [red, node('Cousin Lucy', 3, [node('Nephew Luke', 2)])])]),
      mother,
    ]),
  },
]

/**
 * Pairs names and sizes by position, so both lists need the same length; a name without a size
 * would get undefined.
 */
const steps = (names: string[], sizes: number[]) => names.map((name, at) => item(name, sizes[at]))
const tools = { dataView: { readOnly: false }, restore: {}, saveAsImage: {} }
/**
 * The values already lie between 0 and 100, so the percent sign is simply written after them and
 * no share is computed.
 */
const percents = { trigger: 'item', formatter: '{a} <br/>{b} : {c}%' }
const stages = steps(['Visit', 'Inquiry', 'Order', 'Click', 'Show'], [60, 40, 20, 80, 100])
const products = steps(['Prod A', 'Prod B', 'Prod C', 'Prod D', 'Prod E'], [60, 30, 10, 80, 100])
/**
 * Sorts a copy, as sort works in place and the charts share the list. The stages come out as Show
 * 100, Click 80, Visit 60, Inquiry 40, Order 20, which is how the funnel stands from top to
 * bottom.
 */
const largestFirst = (items: { name: string; value: number }[]) =>
  [...items].sort((a, b) => b.value - a.value).map(({ name }) => name)
/**
 * The name is also a switch: Pyramid sorts ascending, with its broad end at the bottom, while
 * another name keeps the default, largest on top.
 */
const quarter = (name: string, left: string, top: string, funnelAlign: string): Dict => ({
  name,
  type: 'funnel',
  width: '40%',
  height: '45%',
  left,
  top,
  funnelAlign,
  data: products,
  ...(name === 'Pyramid' && { sort: 'ascending' }),
})

/**
 * The quarters of the second sample make two rows and two columns. A height of 45 percent from 5
 * and from 50 lets the rows meet; the columns leave a gap of 10 percent in the middle, towards
 * which both sides align.
 */
export const funnelSampleOptions = (): Dict[] => [
  {
    tooltip: percents,
    toolbox: { feature: tools },
    legend: { data: largestFirst(stages) },
    series: [
      {
        name: 'Funnel',
        type: 'funnel',
        left: '10%',
        top: 60,
        bottom: 60,
        width: '80%',
        min: 0,
        max: 100,
        minSize: '0%',
        maxSize: '100%',
        sort: 'descending',
        gap: 2,
        label: { show: true, position: 'inside' },
        labelLine: { length: 10, lineStyle: { width: 1, type: 'solid' } },
        itemStyle: { borderColor: '#fff', borderWidth: 1 },
        emphasis: { label: { fontSize: 20 } },
        data: stages,
      },
    ],
  },
  {
    tooltip: percents,
    toolbox: { show: true, orient: 'vertical', top: 'center', feature: tools },
    legend: { orient: 'vertical', left: 'left', data: largestFirst(products) },
    series: [
      quarter('Funnel', '5%', '50%', 'right'),
      quarter('Pyramid', '5%', '5%', 'right'),
      quarter('Funnel', '55%', '5%', 'left'),
      quarter('Pyramid', '55%', '50%', 'left'),
    ],
  },
]

const hidden = { show: false }
/**
 * The scale runs clockwise from 200 to -20 degrees, a sweep of 220. The value 20 of 60 fills a
 * third of it, about 73 degrees, and ends near 127.
 */
const gauge = (more: Dict): Dict => ({
  type: 'gauge',
  center: ['50%', '60%'],
  startAngle: 200,
  endAngle: -20,
  min: 0,
  max: 60,
  data: [{ value: 20 }],
  ...more,
})

/**
 * The colour stops of the first gauge are shares of its scale: 0.3 ends the first colour at 30 of
 * the default 100. The second sample lays two gauges over each other. Centre, angles and value
 * come from the same builder, so the band of width 8 ends where the one of width 20 does. The
 * upper gauge hides everything but its band, or ticks and number would be drawn twice.
 */
export const gaugeSampleOptions = (): Dict[] => [
  {
    series: [
      {
        type: 'gauge',
        axisLine: {
          lineStyle: {
            width: 20,
            color: [
              [0.3, '#67e0e3'],
              [0.7, '#37a2da'],
              [1, '#fd666d'],
            ],
          },
        },
        pointer: { itemStyle: { color: 'inherit' } },
        axisTick: { distance: -30, length: 8, lineStyle: { color: '#fff', width: 2 } },
        splitLine: { distance: -30, length: 30, lineStyle: { color: '#fff', width: 4 } },
        axisLabel: { color: 'inherit', distance: 40, fontSize: 10 },
        detail: { valueAnimation: true, formatter: '{value} km/h', color: 'inherit', fontSize: 10 },
        data: [{ value: 70 }],
      },
    ],
  },
  {
    series: [
      gauge({
        splitNumber: 12,
        itemStyle: { color: '#FFAB91' },
        progress: { show: true, width: 20 },
        pointer: hidden,
        anchor: hidden,
        title: hidden,
        axisLine: { lineStyle: { width: 30 } },
        axisTick: { distance: -45, splitNumber: 5, lineStyle: { width: 2, color: '#999' } },
        splitLine: { distance: -52, length: 14, lineStyle: { width: 3, color: '#999' } },
        axisLabel: { distance: -20, color: '#999', fontSize: 15 },
        detail: {
          valueAnimation: true,
          width: '60%',
          lineHeight: 40,
          borderRadius: 8,
          offsetCenter: [0, '-15%'],
          fontSize: 30,
          fontWeight: 'bolder',
          formatter: '{value} °C',
          color: 'inherit',
        },
      }),
      gauge({
        itemStyle: { color: '#FD7347' },
        progress: { show: true, width: 8 },
        pointer: hidden,
        axisLine: hidden,
        axisTick: hidden,
        splitLine: hidden,
        axisLabel: hidden,
        detail: hidden,
      }),
    ],
  },
]
