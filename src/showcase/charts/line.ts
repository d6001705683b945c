/*
 * Makes the options of eleven line samples. Several are constants built on load from small tables,
 * which keep name, colours and numbers in one row so that legend and series agree. The two long
 * ones are functions, called when the samples are asked for. All series pass through the same
 * helper, where the extra settings come last and override the basics.
 */
import type { Dict } from '@/core/types'
import { byAxis, chartGrid, gradient, lineSeries, saving, valueAxis, weekdays } from './parts'
import { clockTimes, dailySamplePairs, hourlyTimeLabels, randomWalk, riverAndRain } from './series'

/**
 * Without the gap a line starts at the left edge and ends at the right one, so a filled area
 * covers the whole width.
 */
const edgeToEdge = { ...weekdays, boundaryGap: false }

const sources: [string, number[]][] = [
  ['Email', [120, 132, 101, 134, 90, 230, 210]],
  ['Union Ads', [220, 182, 191, 234, 290, 330, 310]],
  ['Video Ads', [150, 232, 201, 154, 190, 330, 410]],
  ['Direct', [320, 332, 301, 334, 390, 330, 320]],
  ['Search Engine', [820, 932, 901, 934, 1290, 1330, 1320]],
]
/**
 * One stack name piles the values up, so a line shows the sum so far: on Monday Email stands at
 * 120, Union Ads at 340 and Search Engine, the last, at 1630.
 */
const stacked: Dict = {
  tooltip: byAxis,
  legend: { data: sources.map(([name]) => name) },
  grid: chartGrid,
  toolbox: saving,
  xAxis: edgeToEdge,
  yAxis: valueAxis,
  series: sources.map(([name, data]) => lineSeries(data, { name, stack: 'Total' })),
}

const bands: [color: string, top: string, bottom: string, data: number[]][] = [
  ['#80FFA5', 'rgb(128, 255, 165)', 'rgb(1, 191, 236)', [140, 232, 101, 264, 90, 340, 250]],
  ['#00DDFF', 'rgb(0, 221, 255)', 'rgb(77, 119, 255)', [120, 282, 111, 234, 220, 340, 310]],
  ['#37A2FF', 'rgb(55, 162, 255)', 'rgb(116, 21, 219)', [320, 132, 201, 334, 190, 130, 220]],
  ['#FF0087', 'rgb(255, 0, 135)', 'rgb(135, 0, 157)', [220, 402, 231, 134, 190, 230, 120]],
  ['#FFBF00', 'rgb(255, 191, 0)', 'rgb(224, 62, 76)', [220, 302, 181, 234, 210, 290, 150]],
]
/**
 * The colour list paints series by their order and the legend finds them by name, so both are
 * derived from the same rows. Line width 0 leaves just the areas, and the last band, on top of the
 * pile, carries the labels.
 */
const gradients: Dict = {
  color: bands.map(([color]) => color),
  tooltip: { trigger: 'axis', axisPointer: { type: 'cross', label: { backgroundColor: '#6a7985' } } },
  legend: { data: bands.map((_, at) => `Line ${at + 1}`) },
  toolbox: saving,
  grid: chartGrid,
  xAxis: [edgeToEdge],
  yAxis: [valueAxis],
  series: bands.map(([, top, bottom, data], at) =>
    lineSeries(data, {
      name: `Line ${at + 1}`,
      stack: 'Total',
      smooth: true,
      lineStyle: { width: 0 },
      showSymbol: false,
      emphasis: { focus: 'series' },
      areaStyle: { opacity: 0.8, color: gradient(top, bottom) },
      ...(at === 4 && { label: { show: true, position: 'top' } }),
    }),
  ),
}

/**
 * Two charts below each other over one set of hours. The lower has its x axis at the top and its y
 * axis upside down, so rain hangs from above.
 */
const river = (): Dict => {
  const { flow, rain } = riverAndRain()
  const hours = { type: 'category', data: hourlyTimeLabels(), boundaryGap: false, axisLine: { onZero: true } }
  // Shared by the slider and the zoom inside the chart. Both steer both x axes; with one left out,
  // the two charts would no longer move together.
  const range = { start: 30, end: 70, xAxisIndex: [0, 1] }
  return {
    tooltip: { trigger: 'axis', axisPointer: { animation: false } },
    legend: { data: ['Evaporation', 'Rainfall'], left: 10 },
    axisPointer: { link: [{ xAxisIndex: 'all' }] },
    dataZoom: [
      { show: true, realtime: true, ...range },
      { type: 'inside', realtime: true, ...range },
    ],
    grid: [
      { left: 60, right: 50, height: '35%' },
      { left: 60, right: 50, top: '55%', height: '35%' },
    ],
    xAxis: [hours, { ...hours, gridIndex: 1, position: 'top' }],
    yAxis: [
      { type: 'value', name: 'Evaporation(m³/s)', max: 500 },
      { type: 'value', name: 'Rainfall(mm)', gridIndex: 1, inverse: true },
    ],
    series: [
      lineSeries(flow, { name: 'Evaporation', symbolSize: 8 }),
      lineSeries(rain, { name: 'Rainfall', symbolSize: 8, xAxisIndex: 1, yAxisIndex: 1 }),
    ],
  }
}

const average = { type: 'average', name: 'Avg' }
/**
 * The lowest point is marked by hand: labelled -2 on the second day, yet placed at -1.5, half a
 * degree above the line. The pair among the mark lines is one line with two ends, from 90 percent
 * of the width at the height of the maximum to the maximum itself.
 */
const temperatures: Dict = {
  tooltip: byAxis,
  legend: {},
  xAxis: edgeToEdge,
  yAxis: { ...valueAxis, axisLabel: { formatter: '{value} °C' } },
  series: [
    lineSeries([10, 11, 13, 11, 12, 12, 9], {
      name: 'Highest',
      markPoint: {
        data: [
          { type: 'max', name: 'Max' },
          { type: 'min', name: 'Min' },
        ],
      },
      markLine: { data: [average] },
    }),
    lineSeries([1, -2, 2, 5, 3, 2, 0], {
      name: 'Lowest',
      markPoint: { data: [{ name: 'Lowest of the week', value: -2, xAxis: 1, yAxis: -1.5 }] },
      markLine: {
        data: [
          average,
          [
            { symbol: 'none', x: '90%', yAxis: 'max' },
            {
              type: 'max',
              name: 'Highest point',
              symbol: 'circle',
              label: { position: 'start', formatter: 'Max' },
            },
          ],
        ],
      },
    }),
  ],
}

/**
 * The bounds are positions on the category axis, not values: 1 to 3 spans 11 to 13 October, as
 * position 0 is the 10th.
 */
const piece = (gt: number, lt: number) => ({ gt, lt, color: 'rgba(0, 0, 180, 0.4)' })
const october = [200, 560, 750, 580, 250, 300, 450, 300, 100]
/**
 * The axis has no list of its own; its categories come from the dates in the pairs. The upright
 * lines at 1, 3, 5 and 7 stand at the edges of the two coloured pieces.
 */
const pieces: Dict = {
  xAxis: { type: 'category', boundaryGap: false },
  yAxis: { ...valueAxis, boundaryGap: [0, '30%'] },
  visualMap: { type: 'piecewise', show: false, dimension: 0, seriesIndex: 0, pieces: [piece(1, 3), piece(5, 7)] },
  series: [
    lineSeries(
      october.map((value, at) => [`2019-10-${10 + at}`, value]),
      {
        smooth: 0.6,
        symbol: 'none',
        lineStyle: { color: '#5470C6', width: 5 },
        areaStyle: {},
        markLine: {
          symbol: ['none', 'none'],
          label: { show: false },
          data: [1, 3, 5, 7].map((xAxis) => ({ xAxis })),
        },
      },
    ),
  ],
}

const power = [300, 280, 250, 260, 270, 300, 550, 500, 400, 390, 380, 390, 400, 500, 600, 750, 800, 700, 600, 400]
/**
 * The colour pieces and the marked areas both use positions 6 to 8 and 14 to 17, so a peak has to
 * be moved in both places. A piece ends with lte where the next begins with gt, so position 6
 * belongs to the green one alone.
 */
const powerUse: Dict = {
  tooltip: { trigger: 'axis', axisPointer: { type: 'cross' } },
  toolbox: { show: true, ...saving },
  xAxis: { type: 'category', boundaryGap: false, data: clockTimes },
  yAxis: { ...valueAxis, axisLabel: { formatter: '{value} W' }, axisPointer: { snap: true } },
  visualMap: {
    show: false,
    dimension: 0,
    pieces: [
      { lte: 6, color: 'green' },
      { gt: 6, lte: 8, color: 'red' },
      { gt: 8, lte: 14, color: 'green' },
      { gt: 14, lte: 17, color: 'red' },
      { gt: 17, color: 'green' },
    ],
  },
  series: [
    lineSeries(power, {
      name: 'Electricity',
      smooth: true,
      markArea: {
        itemStyle: { color: 'rgba(255, 173, 177, 0.4)' },
        data: [
          [{ name: 'Morning peak', xAxis: clockTimes[6] }, { xAxis: clockTimes[8] }],
          [{ name: 'Evening peak', xAxis: clockTimes[14] }, { xAxis: clockTimes[17] }],
        ],
      },
    }),
  ],
}

/**
 * Opens on the first tenth of the walk. Sampling thins out the points while keeping the shape of
 * the line, and the tooltip follows the pointer sideways at a fixed height.
 */
const walk = (): Dict => {
  const { randomWalkDates, randomWalkValues } = randomWalk()
  return {
    tooltip: { trigger: 'axis', position: ([x]: number[]) => [x, '10%'] },
    xAxis: { type: 'category', boundaryGap: false, data: randomWalkDates },
    yAxis: { ...valueAxis, boundaryGap: [0, '100%'] },
    dataZoom: [
      { type: 'inside', start: 0, end: 10 },
      { start: 0, end: 10 },
    ],
    series: [
      lineSeries(randomWalkValues, {
        name: 'Walk',
        symbol: 'none',
        sampling: 'lttb',
        itemStyle: { color: 'rgb(255, 70, 131)' },
        areaStyle: { color: gradient('rgb(255, 158, 68)', 'rgb(255, 70, 131)') },
      }),
    ],
  }
}

/**
 * Needs one colour per limit, as the two lists are joined by position.
 */
const limits = [0, 50, 100, 150, 200, 300]
const qualities = ['#93CE07', '#FBDB0F', '#FC7D02', '#FD0100', '#AA069F', '#AC3B2A']
/**
 * Each limit opens a piece that ends at the next: 50 belongs to the first, 51 to the second. The
 * sixth has no upper end and takes what is above 300; 0 lies in no piece and gets the grey.
 */
const airQuality: Dict = {
  tooltip: byAxis,
  grid: { left: '5%', right: '15%', bottom: '10%' },
  xAxis: { data: dailySamplePairs.map(([date]) => date) },
  yAxis: {},
  dataZoom: [{ startValue: '2014-06-01' }, { type: 'inside' }],
  visualMap: {
    top: 50,
    right: 10,
    pieces: limits.map((gt, at) => ({ gt, ...(at < 5 && { lte: limits[at + 1] }), color: qualities[at] })),
    outOfRange: { color: '#999' },
  },
  series: lineSeries(
    dailySamplePairs.map(([, value]) => value),
    {
      name: 'Air quality',
      markLine: { silent: true, lineStyle: { color: '#333' }, data: limits.slice(1).map((yAxis) => ({ yAxis })) },
    },
  ),
}

const styled = lineSeries([120, 200, 150, 80, 70, 110, 130], {
  symbol: 'triangle',
  symbolSize: 20,
  lineStyle: { color: '#5470C6', width: 4, type: 'dashed' },
  itemStyle: { borderWidth: 3, borderColor: '#EE6666', color: 'yellow' },
})

/**
 * The test picks the river by its position, 4, so a new sample put before it breaks that test.
 */
export const lineSampleOptions = (): Dict[] => [
  { xAxis: weekdays, yAxis: valueAxis, series: [lineSeries([150, 230, 224, 218, 135, 147, 260])] },
  {
    xAxis: edgeToEdge,
    yAxis: valueAxis,
    series: [lineSeries([820, 932, 901, 934, 1290, 1330, 1320], { areaStyle: {} })],
  },
  stacked,
  gradients,
  river(),
  temperatures,
  pieces,
  powerUse,
  walk(),
  airQuality,
  { xAxis: weekdays, yAxis: valueAxis, series: [styled] },
]
