import { render, screen } from '@testing-library/react-native'
import { PlaceContext, recordPlace } from '@/controls/field'
import { BarCharts, LineChart } from './axes'
import { RenderChart } from './RenderChart'
import { Arcs, CircleChartBottomValue, CircleChartInsideValue } from './rings'
import { scaleOf } from './series'

interface Drawn {
  type: string
  props: Record<string, any>
  children: (Drawn | string)[] | null
}
const within = (drawn: Drawn): Drawn[] => [
  drawn,
  ...(drawn.children ?? []).flatMap((child) => (typeof child === 'string' ? [] : within(child))),
]

test('bars show losses below the line, of columns that metadata names in capitals', async () => {
  const rows = { 0: { month: 'May', sum: '5' }, 1: { month: 'June', sum: -5 } }
  await render(<BarCharts item={{ xaxis: 'MONTH', yaxis: 'Sum' }} value={rows} record={{}} />)
  const bars = within(screen.toJSON() as unknown as Drawn).filter(({ type }) => type === 'RNSVGRect')
  const [gain, loss] = bars.map(({ props }) => props)
  expect([gain.height > 0, loss.height, loss.y]).toEqual([true, gain.height, gain.y + gain.height])
  screen.getByLabelText('May: 5, June: -5')
})

test('each bar has its name; of numbered ones some are enough', async () => {
  const written = async (nameOf: (at: number) => string) => {
    const rows = Array.from({ length: 20 }, (_, at) => ({ name: nameOf(at), sum: 1 }))
    await render(<BarCharts item={{ xaxis: 'name', yaxis: 'sum' }} value={rows} record={{}} />)
    const texts = within(screen.toJSON() as unknown as Drawn).filter(({ props }) => /^(Branch|Day)/.test(props.content))
    await screen.unmount()
    return texts.length
  }
  expect(await written((at) => `Branch ${'ABCDEFGHIJKLMNOPQRST'[at]}`)).toBe(20)
  expect(await written((at) => `Day ${at}`)).toBeLessThan(20)
})

test('days are written whole, however many there are', async () => {
  const written = new Set<string>()
  for (let count = 2; count <= 31; count++) {
    const value = Array.from({ length: count }, (_, at) => ({ day: `2026-12-${10 + at}`, sum: 1 }))
    await render(<BarCharts item={{ xaxis: 'day', yaxis: 'sum' }} value={value} record={{}} />)
    const [, { props: room }, ...drawn] = within(screen.toJSON() as unknown as Drawn)
    for (const { props, children } of drawn.filter(({ type }) => type === 'RNSVGText')) {
      const { content } = (children![0] as Drawn).props
      const isCut = Number(props.x[0]) + 27 > room.width
      if (/^2026/.test(content)) written.add(isCut ? 'cut' : content)
    }
    await screen.unmount()
  }
  expect([...written].filter((text) => text.length < 10)).toEqual([])
  expect(written.size).toBeGreaterThan(9)
})

test('a line leaves out what is not known, and does not fall to 0 there', async () => {
  const value = [5, null, '7', 0, ''].map((sum, at) => ({ month: `2026-0${at + 1}`, sum }))
  await render(<LineChart item={{ xaxis: 'month', yaxis: 'sum' }} value={value} record={{}} />)
  const drawn = within(screen.toJSON() as unknown as Drawn)
  expect(drawn.filter(({ type }) => type === 'RNSVGCircle')).toHaveLength(3)
  const [{ props: line }] = drawn.filter(({ type }) => type === 'RNSVGPath')
  // The first stands alone, and shows all the same.
  expect(line.d.replace(/[^a-z]/gi, '')).toBe('MhMhL')
  screen.getByLabelText('2026-01: 5, 2026-03: 7, 2026-04: 0')
})

test('doses far below 1 have an axis of their own, and no line along its 0', async () => {
  const value = ['0.0002', '0.0012'].map((dose, at) => ({ day: at + 1, dose }))
  await render(<LineChart item={{ xaxis: 'day', yaxis: 'dose' }} value={value} record={{}} />)
  const written = within(screen.toJSON() as unknown as Drawn).map(({ props }) => props.content)
  expect(written.filter((text) => /^0/.test(text))).toEqual(['0', '0.0005', '0.001', '0.0015', '0.002'])
})

test('what is left over from sums that make 0 does not stand out', () => {
  expect(scaleOf([0, 2.9e-11])).toEqual(scaleOf([0]))
})

test('a line of many points is not covered by their dots', async () => {
  const dots = async (count: number) => {
    const value = Array.from({ length: count }, (_, at) => ({ day: at, sum: 1 }))
    await render(<LineChart item={{ xaxis: 'day', yaxis: 'sum' }} value={value} record={{}} />)
    const drawn = within(screen.toJSON() as unknown as Drawn).filter(({ type }) => type === 'RNSVGCircle')
    await screen.unmount()
    return drawn.length
  }
  expect([await dots(12), await dots(300)]).toEqual([12, 0])
})

test('a loss makes the other parts of a whole no larger; where there is nothing else, losses are the whole', async () => {
  const arcs = async (...values: number[]) => {
    const points = values.map((value, at) => ({ label: String(at), value }))
    await render(<Arcs points={points} size={100} thickness={50} />)
    const drawn = within(screen.toJSON() as unknown as Drawn).filter(({ type }) => type === 'RNSVGCircle')
    await screen.unmount()
    return drawn.map(({ props }) => Math.round(props.strokeDasharray[0]))
  }
  const halves = await arcs(50, 50)
  expect(await arcs(50, -40, 50)).toEqual([halves[0], 0, halves[1]])
  expect(await arcs(-50, -50)).toEqual(halves)
})

test.each([
  ['inside', CircleChartInsideValue],
  ['below', CircleChartBottomValue],
])('a ring has one sign for its percentage, its name %s', async (_, Ring) => {
  for (const [value, text] of [
    ['45%', '45%'],
    [45, '45%'],
    ['', '0%'],
  ]) {
    await render(<Ring item={{}} value={value} record={{}} />)
    screen.getByText(String(text))
  }
})

test.each(['column', 'pie', 'pieChart'])(
  'rows are seen by the columns that their chart names, also as %s',
  async (diagramtype) => {
    const rows = { 0: { day: 'Monday', sum: '5' }, 1: { day: 'Tuesday', sum: '2' } }
    await render(
      <PlaceContext.Provider value={recordPlace(rows)}>
        <RenderChart item={{ diagramtype, xaxis: 'day', yaxis: 'sum' }} />
      </PlaceContext.Provider>,
    )
    expect(await screen.findByLabelText('Monday: 5, Tuesday: 2')).toBeTruthy()
  },
)
