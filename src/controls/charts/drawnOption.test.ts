import { drawnOption } from './drawnOption'

test('a chart of the server makes large numbers short and can neither run scripts nor open foreign schemes', () => {
  const option = drawnOption(
    JSON.stringify({
      title: { text: 'Борлуулалт <5', link: 'javascript:alert(1)', sublink: 'https://example.mn/report', target: 'x' },
      tooltip: {
        formatter: '<img src=x onerror="alert(1)">{b}<br/>{c}',
        renderMode: 'html',
        renderMode_main: '{digital}',
      },
      toolbox: {
        feature: { dataView: { lang: ['<<b>img src=x onerror=alert(1)>'], buttonColor: 'red;position:fixed' } },
      },
      series: { type: 'graph', links: [{ source: 'a', target: 'b' }] },
      yAxis: [{ axisLabel: { formatter_main: '{digital}' } }],
    }),
    'Nunito',
  )
  expect(option).toMatchObject({
    title: { text: 'Борлуулалт <5', link: undefined, sublink: 'https://example.mn/report' },
    tooltip: { formatter: '{b}\n{c}', renderMode: 'richText' },
    series: [{ links: [{ source: 'a', target: 'b' }] }],
  })
  // These would open with a hold on the app's page, or come into it as markup: the library's and the app's own serve.
  expect(option.title).not.toHaveProperty('target')
  expect(option.toolbox.feature.dataView).toEqual({ show: true, readOnly: false })
  // Two marks of an axis are never called the same.
  expect([999, 2_500_000, 1.2e9, 1.8e9].map(option.yAxis[0].axisLabel.formatter)).toEqual([
    999,
    '2.5m ',
    '1.2b ',
    '1.8b ',
  ])
})

test('a legend names the lines: the rows that come beside the option would take their place', () => {
  expect(drawnOption(JSON.stringify({ legend: {}, data: [{ month: '01' }] }), '')).not.toHaveProperty('data')
})

test('a long name on an axis does not take the room of the others', () => {
  const labelOf = (...data: string[]) => {
    const [axis] = drawnOption(JSON.stringify({ xAxis: [{ type: 'category', data }] }), '').xAxis
    return axis.axisLabel
  }
  const label = labelOf('Бат', 'Дорж', 'Сүхбаатарын Мөнхжаргал')
  expect(label).toMatchObject({ interval: 0, hideOverlap: true })
  expect(label.formatter('Сүхбаатарын Мөнхжаргал')).toBe('Сүхбаатарын\nМөнхжаргал')
  const mine = 'Өмнөговь аймгийн Цогтцэций сумын уурхайн төв салбар'
  expect(label.formatter(mine)).toBe('Өмнөговь\nаймгийн\nЦогтцэций…\nтөв салбар')
  expect(labelOf('2026-01', '2026-02')).toBeUndefined()

  const { yAxis } = drawnOption(JSON.stringify({ yAxis: { type: 'category' } }), '')
  const beside = ['Баянзүрх дүүрэг, 12-р хороо', 'Улаанбаатар хот, Баянзүрх дүүрэг, 12-р хороо']
  expect(beside.map(yAxis.axisLabel.formatter)).toEqual([beside[0], 'Улаанбаатар хот…эг, 12-р хороо'])
})

test.each<[string, object, unknown]>([
  ['as many as fit', { symbolRepeat: true, symbolSize: 20 }, true],
  ['so many', { symbolRepeat: 7 }, 7],
  ['tiny ones', { symbolRepeat: true, symbolSize: 0.0001 }, 100],
  ['tiny ones of a tiny bar', { symbolRepeat: 'fixed', symbolSize: ['1%', '0.01%'] }, 100],
  ['far too many', { symbolRepeat: 1e9 }, 100],
  ['a bar that ends outside', { symbolRepeat: 'fixed', symbolSize: 20, symbolBoundingData: 1e12 }, 11],
])('a bar of pictures has no more than can be told apart: %s', (_, look, count) => {
  const bar = (series: object, value: unknown, yAxis = {}) =>
    drawnOption(JSON.stringify({ yAxis, series: { type: 'pictorialBar', ...series, data: [value, 5] } }), '').series[0]
  expect(bar(look, 3).symbolRepeat).toBe(count)
  expect(bar({}, { value: 3, ...look }).data[0].symbolRepeat).toBe(count)
  expect(bar(look, 3, { min: 1e9 }).symbolRepeat).toBeLessThanOrEqual(100)
})

test('no option keeps a chart busy for hours', () => {
  const axis = { splitNumber: 1e8, minorTick: { splitNumber: '1e8' }, axisLabel: { rotate: 1e8 } }
  const series = [
    { type: 'sankey', layoutIterations: 1e9 },
    { type: 'pictorialBar', symbolRepeat: 'fixed' },
  ]
  const option = drawnOption(JSON.stringify({ yAxis: axis, radar: { splitNumber: 5 }, series }), '')
  expect(option.yAxis).toEqual({ splitNumber: 100, minorTick: { splitNumber: 100 }, axisLabel: { rotate: 1e8 } })
  expect([option.radar.splitNumber, option.series[0].layoutIterations]).toEqual([5, 100])
  expect(option.series[1].symbolRepeat).toBe('fixed')
})
