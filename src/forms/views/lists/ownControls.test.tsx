import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { StyleSheet, View } from 'react-native'
import { Provider } from 'react-redux'
import '@/controls'
import { addDays } from '@/controls/input/dates/days'
import { RecordMap } from '@/controls/map'
import { formatDate } from '@/core/dates'
import { globValue } from '@/core/globValue'
import { translate } from '@/core/language'
import { AppStore } from '@/core/store'
import type { Dict, FieldMeta } from '@/core/types'
import { type ListProps, openListSession } from '@/dataview'
import { MapList } from '@/dataview/list/MapList'
import type { DataViewConfig } from '@/dataview/types'
import { openLink } from '@/platform/links'
import { DATA_SIZE } from '@/session'
import { settled } from '@/session/testServer'
import { editedRow } from '../../rows/layers'
import { screenForm } from '../../session'
import { field, rowsGroup, type TestForms, testForms } from '../../testForms'
import { groupHost } from '../rowHosts'
import { BusSeat } from './BusSeat'
import { CalendarList } from './CalendarList'
import { TimeTables } from './timeTable/TimeTables'

jest.mock('@/platform/links', () => ({ ...jest.requireActual('@/platform/links'), openLink: jest.fn() }))
jest.mock('@/controls/map', () => ({ ...jest.requireActual('@/controls/map'), RecordMap: jest.fn(() => null) }))

let forms: TestForms
beforeAll(async () => {
  forms = await testForms()
})
beforeEach(() => forms.reset())
afterAll(() => forms.server.close())

const show = (list: React.ReactElement) => render(<Provider store={AppStore}>{list}</Provider>)

test('a calendar lists each record on the days that it has, be it only one', async () => {
  const [yesterday, today, tomorrow] = [-1, 0, 1].map((days) => addDays(formatDate(new Date()), days))
  const times: Dict<[from?: string, to?: string]> = {
    past: [yesterday],
    'past, no end yet': [yesterday, ''],
    'no end yet': [today, ''],
    'no start': ['', `${today} 18:00`],
    'ends before it starts': [today, yesterday],
    long: [yesterday, tomorrow],
    undated: [],
  }
  const rows = Object.entries(times).map(([name, [from, to]]) => ({ id: name, name, from, to }))
  const name: FieldMeta = { id: 'name', paramrealpath: 'name', isshow: '1', datatype: 'string' }
  const mainConfig = { isDataView: '1' as const, fullConfig: { startparampath: 'from', endparampath: 'to' } }
  const { dataViewHost } = jest.requireActual('@/dataview/list/dataViewHost')
  const host = dataViewHost({ ...mainConfig, ShowColumn: [name] })
  await show(<CalendarList {...{ mainConfig, host, rows }} fitted config={[name]} widget={{}} />)
  expect(Object.keys(times).filter((each) => screen.queryByText(each))).toEqual([
    'no end yet',
    'no start',
    'ends before it starts',
    'long',
  ])
  // The long one is marked where it begins.
  expect(screen.getByTestId(`day-${today}`).props.accessibilityLabel).toMatch(/, 3 /)
})

test("a time table goes on behind the lessons of years, where today's may come after them", async () => {
  const columns = [{ paramrealpath: 'from', themepositionno: '4' }]
  const old = Array.from({ length: 1000 }, (_, id) => ({ id, from: `${2010 + Math.floor(id / 100)}-05-04 09:00` }))
  const asked = async (rows: Dict[]) => {
    const next = jest.fn()
    const list = { mainConfig: {}, config: columns, widget: {}, rows, paging: { next } } as never as ListProps
    await show(<TimeTables {...list} />)
    await screen.unmount()
    return next.mock.calls.length
  }
  // The newest first, today's have come before.
  expect([await asked(old), await asked(old.toReversed())]).toEqual([1, 0])
})

test('a time table that is left open overnight goes on with the new day, unless its user has turned to another', async () => {
  jest.useFakeTimers({ now: new Date(2026, 11, 24, 18), doNotFake: ['nextTick', 'setImmediate', 'setTimeout'] })
  try {
    const list = { mainConfig: {}, config: [], widget: {}, rows: [] } as never as ListProps
    const table = (rows: Dict[]) => (
      <Provider store={AppStore}>
        <TimeTables {...list} rows={rows} />
      </Provider>
    )
    await render(table([]))
    await fireEvent.press(screen.getByRole('tab', { name: 'Өдөр' }))
    jest.setSystemTime(new Date(2026, 11, 25, 8))
    await screen.rerender(table([{}]))
    expect(screen.getByText(/2026.* 25$/)).toBeTruthy()
    await fireEvent.press(screen.getByRole('button', { name: 'Өмнөх' }))
    jest.setSystemTime(new Date(2026, 11, 26, 8))
    await screen.rerender(table([]))
    expect(screen.getByText(/2026.* 24$/)).toBeTruthy()
  } finally {
    jest.useRealTimers()
  }
})

test('the names and times of a time table are in sight: of lessons, and of what goes on since the night', async () => {
  const columns = { name: '1', from: '4', to: '5' }
  const config = Object.entries(columns).map(([paramrealpath, themepositionno]) => ({ paramrealpath, themepositionno }))
  const today = formatDate(new Date())
  const rows = [
    { name: 'Lesson', from: `${today} 08:00`, to: `${today} 08:40` },
    { name: 'Shift', from: `${today} 00:00`, to: `${today} 12:00` },
  ]
  await show(<TimeTables {...({ mainConfig: {}, config, widget: {}, rows } as never as ListProps)} />)
  await fireEvent.press(screen.getByRole('tab', { name: 'Өдөр' }))
  const [line, eightOClock] = [17, 8 * 52]
  for (const name of [/^Lesson/, /^Shift/]) {
    const { style } = screen.getByRole('button', { name }).props
    const { top, height, paddingTop, flexDirection } = StyleSheet.flatten(style)
    expect(top + paddingTop).toBeGreaterThan(eightOClock - line)
    expect(paddingTop + line * (flexDirection === 'row' ? 1 : 2)).toBeLessThan(height)
  }
})

test('a long calendar that is left open over the end of a month goes on with the new day', async () => {
  jest.useFakeTimers({ now: new Date(2026, 11, 31, 18), doNotFake: ['nextTick', 'setImmediate', 'setTimeout'] })
  try {
    const all = [...Array(DATA_SIZE).fill('2026-12-02'), '2026-12-31', '2027-01-01'].map((from) => ({
      name: from,
      from,
    }))
    const name: FieldMeta = { id: 'name', paramrealpath: 'name', isshow: '1', datatype: 'string' }
    const mainConfig: DataViewConfig = { isDataView: '1', ShowColumn: [name], fullConfig: { startparampath: 'from' } }
    const session = openListSession(
      mainConfig,
      {},
      {
        keyOf: () => undefined,
        page: async ({ filterstartdate: start }) =>
          all.filter(({ from }) => !start || from.startsWith((start as Dict)[0].operand.slice(0, 7))).slice(-DATA_SIZE),
      },
    )
    const { dataViewHost } = jest.requireActual('@/dataview/list/dataViewHost')
    const host = dataViewHost(mainConfig)
    const calendar = () => (
      <Provider store={AppStore}>
        <CalendarList {...{ mainConfig, host }} rows={session.state.rows} fitted config={[name]} widget={{}} />
      </Provider>
    )
    await session.load()
    await render(calendar())
    await act(settled)
    expect(screen.getByText('2026-12-31')).toBeTruthy()
    jest.setSystemTime(new Date(2027, 0, 1, 8))
    // What the new day asks for comes after it has been drawn.
    for (const load of [session.refresh, settled, settled]) {
      await act(load as () => Promise<void>)
      await screen.rerender(calendar())
    }
    expect(screen.getByText('2027-01-01')).toBeTruthy()
    expect(screen.queryByText('2026-12-31')).toBeNull()
    // Another month is looked at, and a row of the day opened: its user finds the day as it was.
    await fireEvent.press(screen.getByRole('button', { name: 'Өмнөх' }))
    await act(settled)
    await screen.unmount()
    await render(calendar())
    await act(settled)
    await screen.rerender(calendar())
    expect(screen.getByText('2027-01-01')).toBeTruthy()
  } finally {
    jest.useRealTimers()
  }
})

test('today can stand behind a thousand entries, and nobody reads that it is free before they have come', async () => {
  const today = formatDate(new Date())
  const all = [...Array(1040).fill(addDays(today, -1)), today].map((from, id) => ({ id, name: `${id}`, from }))
  const name: FieldMeta = { id: 'name', paramrealpath: 'name', isshow: '1', datatype: 'string' }
  const mainConfig: DataViewConfig = { isDataView: '1', ShowColumn: [name], fullConfig: { startparampath: 'from' } }
  const said = new Set<boolean>()
  const page = async (_: unknown, number: number) => {
    if (number > 1) said.add(!!screen.queryByText(translate('noData')))
    return all.slice((number - 1) * DATA_SIZE, number * DATA_SIZE)
  }
  const session = openListSession(mainConfig, {}, { keyOf: ({ id }) => id, page })
  const { dataViewHost } = jest.requireActual('@/dataview/list/dataViewHost')
  const host = dataViewHost(mainConfig)
  const calendar = () => {
    const { loadNext: next, place: position, state } = session
    const paging = { next, refresh: next, position, topic: state.topic, isLoadingNext: state.loading === 'next' }
    return (
      <Provider store={AppStore}>
        <CalendarList {...{ mainConfig, host, paging }} rows={state.rows} fitted config={[name]} widget={{}} />
      </Provider>
    )
  }
  await session.load()
  await render(calendar())
  for (let turn = 0; turn < 60 && !screen.queryByText('1040'); turn++) {
    await act(settled)
    await screen.rerender(calendar())
  }
  expect([screen.queryByText('1040') !== null, ...said]).toEqual([true, false])
})

test('who looks at another month still reads that the chosen day is free', async () => {
  const mainConfig: DataViewConfig = { isDataView: '1', ShowColumn: [], fullConfig: { startparampath: 'from' } }
  const rows = [{ id: '1', from: addDays(formatDate(new Date()), -1) }]
  const session = openListSession(mainConfig, {}, { keyOf: ({ id }) => id, page: async () => rows })
  await session.load()
  const { dataViewHost } = jest.requireActual('@/dataview/list/dataViewHost')
  const calendar = () => (
    <Provider store={AppStore}>
      <CalendarList {...{ mainConfig, host: dataViewHost(mainConfig), rows }} fitted config={[]} widget={{}} />
    </Provider>
  )
  await render(calendar())
  session.load = async () => void (session.state = { ...session.state, loading: 'new' })
  await fireEvent.press(screen.getByRole('button', { name: 'Дараах' }))
  await screen.rerender(calendar())
  expect([session.state.loading, !!screen.queryByText(translate('noData'))]).toEqual(['new', true])
})

test('the only entry of a day has pictures and buttons, as two have', async () => {
  const today = formatDate(new Date())
  const row = { id: '1', day: today, photo: 'storage/uploads/a.jpg', name: 'Meeting', employeemobile: '9911' }
  const column = (name: string, more: FieldMeta = {}): FieldMeta => ({
    id: name,
    paramrealpath: name,
    labelname: name,
    isshow: '1',
    ...more,
  })
  const columns = [
    column('photo', { datatype: 'image', rendertype: 'image' }),
    column('name', { datatype: 'string' }),
    column('call', { datatype: 'button', openCallButton: '1', customActionButton: '1' }),
  ]
  const mainConfig = { isDataView: '1' as const, fullConfig: { startparampath: 'day', endparampath: 'day' } }
  const { dataViewHost } = jest.requireActual('@/dataview/list/dataViewHost')
  const host = dataViewHost({ ...mainConfig, ShowColumn: columns })
  await show(<CalendarList {...{ mainConfig, host }} config={columns} widget={{}} rows={[row]} />)
  expect(screen.getByText('Meeting')).toBeTruthy()
  expect(screen.queryByText(/a\.jpg/)).toBeNull()
  await fireEvent.press(screen.getByTestId('call'))
  expect(openLink).toHaveBeenCalledWith(expect.stringContaining('9911'))
})

test('a seat that is free can be taken, and no other one, however the server says it', async () => {
  const label = field('seats.name', { themepositionno: '1' })
  const seats = [true, 'true', '1', false, 'N', 0].map((free, at) => ({ name: `${at + 1}`, free }))
  await forms.open(
    [rowsGroup('seats'), label, field('seats.free', { themepositionno: '2' }), field('chosen')],
    { eventexpressionstring: '[seats.name].change(){ [chosen] = [seats.name] }' },
    { seats },
  )
  const { mainConfig, data } = globValue
  const group = forms.fieldAt('seats')
  const props = {
    mainConfig: mainConfig!,
    host: groupHost(screenForm(), group),
    dtlConfig: group,
    widget: {},
    config: [],
  }
  await show(<BusSeat {...props} rows={Object.values<Dict>(data.seats)} />)
  const chosen = []
  for (const { name } of seats) {
    await fireEvent.press(screen.getByTestId(`seat-${Number(name) - 1}`))
    await act(() => settled())
    chosen.push(globValue.data.chosen)
  }
  expect(chosen).toEqual(['1', '2', '3', '3', '3', '3'])

  // More than six find no room at the back.
  const lastLine = async (many: number) => {
    await show(<BusSeat {...props} rows={Array.from({ length: many }, (_, at) => ({ name: `${at + 1}` }))} />)
    return screen.getByTestId(`seat-${many - 1}`).parent?.children.length
  }
  expect([await lastLine(46), await lastLine(53), await lastLine(120)]).toEqual([6, 5, 4])
})

test.each([
  ['runs the script of the place', '[shops.coordinate].change(){ [seen] = [shops.name] }', 'Second', undefined],
  ['opens the row where there is none', '', '', 1],
])('a press on a form’s record on the map %s', async (_, eventexpressionstring, seen, opened) => {
  const shops = ['First', 'Second'].map((name) => ({ name, coordinate: '47.9, 106.9' }))
  await forms.open(
    [rowsGroup('shops'), field('shops.name'), field('shops.coordinate'), field('seen')],
    { eventexpressionstring },
    { shops },
  )
  const { mainConfig, data } = globValue
  const host = groupHost(screenForm(), forms.fieldAt('shops'))
  await show(<MapList {...{ mainConfig: mainConfig!, host }} config={[]} widget={{}} rows={data.shops} />)
  await act(async () => void jest.mocked(RecordMap).mock.lastCall![0].onOpen!(data.shops[1]))
  await act(() => settled())
  expect([globValue.data.seen, editedRow(screenForm())?.ref.draft.record.rowsIndex]).toEqual([seen, opened])
})

test('a map is told a new search from the same one that is asked once more', async () => {
  const { rerender } = await render(<View />)
  const topicOf = async (topic: number, name: string) => {
    const mainConfig = { isDataView: '1', CriteriaJson: { name } } as unknown as DataViewConfig
    const paging = { topic, endsEarly: true } as ListProps['paging']
    const host = {} as ListProps['host']
    await rerender(<MapList {...{ mainConfig, paging, host }} config={[]} widget={{}} rows={[]} />)
    return jest.mocked(RecordMap).mock.lastCall![0].topic
  }
  const first = await topicOf(1, 'Bat')
  expect(await topicOf(2, 'Bat')).toBe(first)
  expect(await topicOf(3, 'Bold')).not.toBe(first)
})
