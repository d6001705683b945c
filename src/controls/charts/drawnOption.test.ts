import { drawnOption } from './drawnOption'

test('a chart of the server makes large numbers short and can neither run scripts nor open foreign schemes', () => {
  const option = drawnOption(
    JSON.stringify({
      title: { text: 'Борлуулалт <5', link: 'javascript:alert(1)', sublink: 'https://example.mn/report' },
      tooltip: { formatter: '<img src=x onerror="alert(1)">{b}<br/>{c}', renderMode: 'html' },
      toolbox: { feature: { dataView: { lang: ['<script>alert(1)</script>Өгөгдөл'] } } },
      yAxis: [{ axisLabel: { formatter_main: '{digital}' } }],
    }),
    'Nunito',
  )
  expect(option).toMatchObject({
    title: { text: 'Борлуулалт <5', link: undefined, sublink: 'https://example.mn/report' },
    tooltip: { formatter: '{b}\n{c}', renderMode: 'richText' },
    toolbox: { feature: { dataView: { lang: ['alert(1)Өгөгдөл'] } } },
  })
  expect(option.yAxis[0].axisLabel.formatter(2_500_000)).toBe('2m ')
})
