import { ScrollView, StyleSheet } from 'react-native'
import { EChart } from '@/controls/charts'
import { palette, space } from '@/core/ui'
import { CaseTitle } from './parts'

const months = ['1-р сар', '2-р сар', '3-р сар', '4-р сар', '5-р сар', '6-р сар']
const axes = { xAxis: { type: 'category', data: months } }
const amounts = [1_450_000, 2_300_000, 1_900_000, 3_120_000, 2_750_000, 4_010_000]

const cases: [name: string, option: unknown][] = [
  [
    'Large numbers made short',
    {
      ...axes,
      tooltip: { trigger: 'axis', formatter: '<b>{b}</b><br/>{c}' },
      yAxis: { axisLabel: { formatter_main: '{digital}' } },
      series: [{ type: 'bar', data: amounts }],
    },
  ],
  [
    'Months, and tools beside the chart',
    {
      xAxis: { type: 'time' },
      yAxis: {},
      toolbox: { feature: { saveAsImage: {}, restore: {}, magicType: { type: ['line', 'bar'] } } },
      series: [{ type: 'line', data: amounts.map((amount, at) => [`2026-0${at + 1}-15`, amount]) }],
    },
  ],
  ['Not an option', 'гэмтсэн'],
  [
    'A kind of drawing that does not exist',
    { ...axes, yAxis: 5, series: [{ type: 'nothing', coordinateSystem: 'x' }] },
  ],
  [
    'Shares',
    {
      tooltip: {},
      legend: { bottom: 0 },
      series: [{ type: 'pie', radius: ['40%', '65%'], data: months.map((name, at) => ({ name, value: amounts[at] })) }],
    },
  ],
]

/** Charts as servers describe them, also badly. */
export const ChartsPage = () => (
  <ScrollView style={styles.page} contentContainerStyle={styles.cases}>
    {cases.map(([name, option]) => [
      <CaseTitle key={name} text={name} />,
      <EChart key={`${name} chart`} label={name} height={250} option={option} />,
    ])}
  </ScrollView>
)

const styles = StyleSheet.create({
  page: { backgroundColor: palette.card },
  cases: { gap: space.m, paddingVertical: space.m },
})
