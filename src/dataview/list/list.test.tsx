import { act, fireEvent, render, renderHook, screen, within } from '@testing-library/react-native'
import { AppState, Dimensions, StyleSheet, Text } from 'react-native'
import { Provider } from 'react-redux'
import { Field, PlaceContext, recordPlace, switchItemsDv } from '@/controls/field'
import { globFunctions, globValue } from '@/core/globValue'
import { AppStore } from '@/core/store'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { palette } from '@/core/ui'
import { refusal, success, until } from '@/session/testServer'
import { templateNamed } from '@/themes'
import '@/controls'
import { type DataViewButton, DataViewScreen, headerActions, type ListHost, RenderGroup, refreshList } from '..'
import { column, filter, settled, type TestLists, testLists } from '../testLists'
import { listColumns } from './columns'
import { countedRows, listKind, registerListKinds } from './DetailListSwitch'
import type { ListProps } from './host'
import { ListRow } from './ListRow'
import { itemsOf, type RowItem } from './listItems'
import { stripWidth } from './RowActions'
import { readOn, rowColour } from './rowLook'
import { rowPlan } from './rowPlan'
import { sharedByRows } from './sharedByRows'
import { useAllRows } from './useAllRows'
import { usePaging } from './usePaging'

jest.mock('./tabOrder', () => ({ tabOrder: () => ({ testID: 'ordered' }) }))

let lists: TestLists
beforeAll(async () => {
  lists = await testLists()
})
afterAll(() => lists.server.close())
beforeEach(() => lists.reset())

const shown = (path: string, more: FieldMeta = {}) => column(path, { paramrealpath: path, rendertype: 'text', ...more })

test.each<[string, (number | undefined)[], number[]]>([
  ['two to a line', [undefined, undefined, undefined, undefined, undefined], [2, 2, 1]],
  ['as many as the last one of the line wants', [1, 3, 3, 3], [1, 3]],
  ['a count that is never met keeps the line open', [undefined, 1, 2], [3]],
])('cells of a row stand %s', (_, counts, lines) => {
  const columns = counts.map((rowItemCount, at) => shown(`c${at}`, { rowItemCount }))
  expect(rowPlan(columns, { isDataView: '1' }).lines.map(({ cells }) => cells.length)).toEqual(lines)
})

test.each<[string, string, string[]]>([
  ['all of them', '1234', ['12', '3', '4']],
  ['none for the first slot', '234', ['2', '3', '4']],
  ['none for the second', '134', ['1', '3', '4']],
  ['none for a whole line', '34', ['3', '4']],
])('lines of a template stay lines where columns have their places, but %s', (_, places, lines) => {
  const showFields = [
    { position: '1' },
    { position: '2' },
    ...['3', '4'].map((position) => ({ position, rowItemCount: 1 })),
  ]
  const hidden = ['x', 'y', 'z'].map((path) => shown(path, { isshow: '0', themepositionno: '9' }))
  const columns = [...[...places].map((place) => shown(`c${place}`, { themepositionno: place })), ...hidden]
  const config = { isDataView: '1' } as const
  const plan = rowPlan(listColumns({ showFields }, columns, config), config)
  expect(plan.lines.map(({ cells }) => cells.map(({ column }) => column.position).join(''))).toEqual(lines)
})

test.each<[string, FieldMeta, FieldMeta]>([
  ['a text is white', { style: { color: '#222222' } }, { style: { color: palette.card } }],
  ['so are the parts of a date', { monthStyle: { color: '#222222' } }, { monthStyle: { color: palette.card } }],
  [
    'a text in a white bubble stays dark',
    { style: { color: '#222222' }, textContainerStyle: { backgroundColor: '#fff' } },
    { style: { color: '#222222' } },
  ],
  ['a state has a ground of its own', { statusBodyTransparent: '26' }, { statusBodyTransparent: undefined }],
])('on a row with a dark colour %s', (_, column, seen) => {
  expect(readOn('#1B7F4D', column)).toMatchObject(seen)
})

test.each(['combo', 'popup', 'check', 'time', 'url'])(
  'a %s of a form’s row is seen, whatever its place in the row',
  (datatype) => {
    const columns = Array.from({ length: 14 }, (_, at) => shown(`c${at}`, { datatype }))
    const drawn = listColumns(templateNamed('DVtheme113'), columns, {})
    expect(drawn.map((column) => switchItemsDv(column, {}))).toEqual(columns.map(() => 'RenderText'))
  },
)

test('the rows within a form’s row leave no caption without a value in it', () => {
  const columns = [shown('name'), shown('parts', { datatype: 'group', recordtype: 'rows' }), shown('qty')]
  const drawn = listColumns(templateNamed('DVtheme113'), columns, {}).filter((column) => switchItemsDv(column, {}))
  expect(drawn.map(({ paramrealpath }) => paramrealpath)).toEqual(['name', 'qty'])
})

test('a template pads and cuts a list; the caller’s rows stay', () => {
  const config = { ShowColumn: [shown('name'), shown('photo', { datatype: 'file' })] }
  const rows = [{ id: '1' }, { id: '2' }]
  const filler = { fillEmptyData: '1', name: 'Мэдээлэл олдсонгүй', photo: '' }
  expect(countedRows(rows, { minDataCount: 4 }, config)).toEqual([...rows, filler, filler])
  expect(countedRows(rows, { minDataCount: 4 }, {})).toBe(rows)
  expect(countedRows(rows, { maxDataCount: 1 }, config)).toEqual([{ id: '1' }])
  expect(rows).toHaveLength(2)
})

test('only a screen of its own is a calendar, and only rows of a form are a ring; others stand below each other', () => {
  const calendar = () => null
  registerListKinds({ calendar })
  const widget = { type: 'calendar' as const }
  expect([listKind({ widget }, widget), listKind({ widget: {} }, widget)]).toEqual([calendar, undefined])
  const [chart, ring] = [() => null, { type: 'chart' as const }]
  registerListKinds({ chart })
  expect([listKind({}, ring), listKind({ isDataView: '1' }, ring)]).toEqual([chart, undefined])
})

const hostOf = (more: Partial<ListHost> = {}): ListHost => ({
  placeOf: (row) => recordPlace(row, { kind: 'listRow' }),
  press: jest.fn(),
  actions: [],
  ...more,
})
/** What the lines of a card leave free at that edge. */
const roomIn = (config: FieldMeta[], more: Partial<ListHost>, edge: 'marginTop' | 'paddingRight', areTiles = true) => {
  const unused = { closeSwipe: jest.fn(), openMenu: jest.fn(), touch: jest.fn() }
  const { plan } = sharedByRows({ ...unused, mainConfig: {}, widget: {}, config, host: hostOf(more) }, areTiles)
  return plan.lines.map(
    ({ cells, box, isPlain }) => StyleSheet.flatten(isPlain ? cells.at(-1)?.column.containerStyle : box)?.[edge] ?? 0,
  )
}
test.each<[string, number | undefined]>([
  ['alone', 1],
  ['behind a button', 2],
])('in a card beside others, a text %s in the first line ends before the way to the actions of its row', (_, count) => {
  const heart = shown('liked', { datatype: 'button', rendertype: 'heartButton' })
  const columns = [...(count === 2 ? [heart] : []), shown('price', { rowItemCount: count })]
  const actions = [{ label: 'Delete', run: jest.fn() }] as unknown as ListHost['actions']
  const room = [{ actions }, {}].map((more) => roomIn(columns, more, 'paddingRight')[0])
  expect([...room, roomIn(columns, { actions }, 'paddingRight', false)[0]]).toEqual([16, 0, 0])
})

test('in a card beside others texts begin below its tick, which may lie on a picture', () => {
  const [name, place] = ['name', 'place'].map((path) => shown(path, { rowItemCount: 1 }))
  const picture = shown('picture', { datatype: 'file', rowItemCount: 1 })
  const tick = jest.fn()
  expect(roomIn([name, place], { tick }, 'marginTop')).toEqual([24, 0])
  expect(roomIn([picture, name], { tick }, 'marginTop')).toEqual([0, 0])
  expect(roomIn([name, place], {}, 'marginTop')).toEqual([0, 0])
})

const draw = (
  rows: Dict[],
  mainConfig: ScreenConfig,
  host = hostOf(),
  columns = [shown('name')],
  widget: Dict = { bodyStyle: {} },
) =>
  render(
    <Provider store={AppStore}>
      <RenderGroup
        mainConfig={mainConfig}
        config={columns}
        widget={widget}
        rows={rows}
        host={host}
        empty={<Text>nothing</Text>}
        fitted
      />
    </Provider>,
  )
const texts = () => screen.queryAllByTestId(/^row-/).map((row) => row.props.testID)

test.each<[string, Dict, string]>([
  ['one below the other', {}, ''],
  ['beside each other', { type: 'grid', colWidth: '50%' }, ''],
  ['in lines', { type: 'grid', colWidth: 100, rowCount: 2 }, ''],
  ['beside each other under titles', { type: 'grid', colWidth: '50%' }, 'kind'],
])('Tab leads through rows that stand %s', async (_, widget, groupfield) => {
  const rows = ['a', 'b'].map((kind, id) => ({ id: String(id), name: `row ${kind}`, kind }))
  await draw(rows, { isDataView: '1', Style: { groupfield } }, hostOf(), undefined, { bodyStyle: {}, ...widget })
  const [list] = screen.getAllByTestId('ordered')
  expect(within(list).getAllByText(/^row/)).toHaveLength(2)
})

test('grouped rows stand under titles, numbers first; a press on a title shows that group alone', async () => {
  const rows = [
    { id: '1', name: 'a', kind: 'word', ordernumber: '2' },
    { id: '2', name: 'b', kind: '10' },
    { id: '3', name: 'c', kind: '2' },
    { id: '4', name: 'd', kind: 'word', ordernumber: '1' },
  ]
  await draw(rows, { isDataView: '1', Style: { groupfield: 'kind' } })
  expect(screen.getAllByText(/^(a|b|c|d|word|10|2)$/).map(({ props }) => props.children)).toEqual([
    '2',
    'c',
    '10',
    'b',
    'word',
    'd',
    'a',
  ])
  await fireEvent.press(screen.getByText('10'))
  expect([texts(), screen.getByText('b')]).toEqual([['row-0'], expect.anything()])
  await fireEvent.press(screen.getByText('10'))
  expect(texts()).toHaveLength(4)
  // Alone it has nothing to hide.
  await draw(rows.slice(1, 2), { isDataView: '1', Style: { groupfield: 'kind' } })
  expect(screen.queryByRole('button', { name: '10' })).toBeNull()
})

test('a row without any value, or that says so itself, is not drawn; records may occur twice', async () => {
  const hidden = { mapdetailconfig: [{ criteria: "item.name == 'x'" }] }
  const rows = [
    { id: '', n: 5 },
    { id: '1', name: 'a', ...hidden },
    { id: '2', name: 'x', ...hidden },
    { id: '2', name: 'y' },
  ]
  await draw(rows, { isDataView: '1' })
  expect([screen.queryByText('a'), screen.getByText('x'), screen.getByText('y')]).toEqual([
    null,
    expect.anything(),
    expect.anything(),
  ])
})

test('nor does one that says so itself stand among cards that are turned one by one', async () => {
  const rows = ['a', 'x'].map((name) => ({ id: name, name, mapdetailconfig: [{ criteria: "item.name == 'x'" }] }))
  await draw(rows, { isDataView: '1' }, hostOf(), undefined, { type: 'carousel' })
  expect([screen.queryByText('a'), screen.getByText('x')]).toEqual([null, expect.anything()])
})

test('what can be done with a row is reached without a swipe', async () => {
  const run = jest.fn()
  const action = { label: 'Edit', color: '#000', run }
  const rows = [
    { id: '1', name: 'a' },
    { id: '2', name: 'b' },
  ]
  await draw(rows, { isDataView: '1' }, hostOf({ actions: [action, { ...action, label: 'Delete' }] }))
  await fireEvent.press(screen.getAllByLabelText('Үйлдэл')[1])
  await fireEvent.press(screen.getByText('Delete'))
  expect(run).toHaveBeenCalledWith(rows[1])
})

test.each<[way: string, again: () => unknown]>([
  ['the button for it', () => fireEvent.press(screen.getByText('Дахин оролдоно уу'))],
  ['a press on search', () => fireEvent.press(screen.getByLabelText('Хайх'))],
  ['Enter in the box', () => fireEvent(screen.getByPlaceholderText('Code'), 'submitEditing')],
])('a list that could not be loaded says so, and its filters stay; it is tried again by %s', async (_, again) => {
  lists.server.answers.PL_MDVIEW_004 = refusal('No')
  const { config, session } = await lists.open([
    shown('name'),
    filter('code', { labelname: 'Code', defaultvalue: 'A1' }),
  ])
  await render(
    <Provider store={AppStore}>
      <DataViewScreen config={config} value={[]} height="auto" />
    </Provider>,
  )
  expect([screen.getByText('Хүсэлт амжилтгүй'), screen.getByDisplayValue('A1')]).toHaveLength(2)
  lists.reset()
  lists.serve([{ id: '1', name: 'Here' }])
  await again()
  await act(settled)
  expect([screen.getByText('Here'), session.state.failed]).toEqual([expect.anything(), false])
  expect(JSON.stringify(lists.asked())).toContain('A1')
})

test('who tries again above the rows stays where he is among them', async () => {
  lists.serve(130)
  const { config, session } = await lists.open([shown('name')])
  await session.loadNext()
  session.place.last = 80
  const { topic } = session.state
  lists.server.answers.PL_MDVIEW_004 = refusal('No')
  await session.refresh()
  await render(
    <Provider store={AppStore}>
      <DataViewScreen config={config} value={session.state.rows} />
    </Provider>,
  )
  lists.reset()
  lists.serve(130)
  await fireEvent.press(screen.getByText('Дахин оролдоно уу'))
  await act(settled)
  const { failed, rows, topic: shownTopic } = session.state
  expect([failed, rows.length, shownTopic]).toEqual([false, 100, topic])
})

test('where rows and filter have both failed, one press brings both', async () => {
  lists.server.answers.PL_MDVIEW_004 = refusal('No')
  const chips: FieldMeta = { ismandatorycriteria: '1', lookuptype: 'label', lookupmetadataid: '7' }
  const names = { valuefield: 'id', displayfield: 'name' }
  const { config } = await lists.open([shown('name'), filter('state', { ...chips, ...names })])
  await render(
    <Provider store={AppStore}>
      <DataViewScreen config={config} value={[]} />
    </Provider>,
  )
  await act(settled)
  lists.server.answers.PL_MDVIEW_004 = ({ parameters }) =>
    success({ 0: { id: '1', name: parameters.systemmetagroupid === '7' ? 'Open' : 'Row' } })
  await fireEvent.press(screen.getByText('Дахин оролдоно уу'))
  await act(settled)
  expect(['Open', 'Row', 'Дахин оролдоно уу'].map((text) => !!screen.queryByText(text))).toEqual([true, true, false])
})

test.each(['label', 'button'])('a filter whose choices did not come can be tried again: %s', async (lookuptype) => {
  const choices = { lookuptype, lookupmetadataid: '7', valuefield: 'id', displayfield: 'name' }
  lists.server.answers.PL_MDVIEW_004 = ({ parameters }) =>
    parameters.systemmetagroupid === '7' ? refusal('No') : success({ 0: { id: '1', name: 'Row' } })
  const { config } = await lists.open([shown('name'), filter('state', choices)])
  await render(
    <Provider store={AppStore}>
      <DataViewScreen config={config} value={[]} />
    </Provider>,
  )
  await act(settled)
  lists.server.answers.PL_MDVIEW_004 = success({ 0: { id: '1', name: 'Open' } })
  await fireEvent.press(screen.getByText('Дахин оролдоно уу'))
  await act(settled)
  expect(screen.getByText('Open')).toBeTruthy()
})

test('a calendar without any entry has the way to the first one, and its filter covers nothing of it', async () => {
  registerListKinds({ calendar: () => <Text>December</Text> })
  const add = { metadatacode: 'ADD', processmetadataid: '9', processname: 'Add', actiontype: 'insert', metatypeid: '1' }
  const options = { mobiletheme: 'DV_theme119', meta_dm_process_dtl_mobile: { 0: add } }
  const { config } = await lists.open([shown('name'), filter('own')], { options })
  await render(
    <Provider store={AppStore}>
      <DataViewScreen config={config} value={[]} />
    </Provider>,
  )
  await act(settled)
  expect([!!screen.getByText('December'), !!screen.getByLabelText('Add')]).toEqual([true, true])
  for (let view = screen.getByTestId('own').parent; view; view = view.parent)
    expect(StyleSheet.flatten(view.props.style)?.marginBottom ?? 0).not.toBeLessThan(0)
})

test.each<[datatype: string, value: string, read: string]>([
  ['boolean', '0', 'Үгүй'],
  ['bigdecimal', '7500.5', '7,500.50'],
  ['string', '007', '007'],
])('what the closed panel narrows a list to reads as elsewhere: %s', async (datatype, defaultvalue, read) => {
  const { config } = await lists.open([shown('name'), filter('own', { isadvanced: '1', datatype, defaultvalue })])
  await render(
    <Provider store={AppStore}>
      <DataViewScreen config={config} value={[]} />
    </Provider>,
  )
  await act(settled)
  expect(screen.getByText(`own: ${read}`)).toBeTruthy()
})

test.each<[string, FieldMeta]>([
  ['in the open panel', { isadvanced: '1' }],
  ['above the list', {}],
])('who types into a filter %s goes on in it when the phone is turned', async (_, more) => {
  const upright = Dimensions.get('window')
  const turn = (window: typeof upright) => act(async () => Dimensions.set({ window }))
  const { config } = await lists.open([shown('name'), filter('own', more)])
  await render(
    <Provider store={AppStore}>
      <DataViewScreen config={config} value={[]} />
    </Provider>,
  )
  await act(async () => globFunctions.DataViewCriteriaAdvanced?.())
  const box = screen.getByTestId('own')
  await fireEvent(box, 'focus')
  await fireEvent.changeText(box, 'Bol')
  await turn({ ...upright, width: 844, height: 390 })
  expect([screen.queryByTestId('own') === box, box.props.value]).toEqual([true, 'Bol'])
  await turn(upright)
})

test('a filter with a switch shows what it asks for when it is off again, and can be taken back', async () => {
  const { config } = await lists.open([shown('name'), filter('late', { datatype: 'switch' })])
  await render(
    <Provider store={AppStore}>
      <DataViewScreen config={config} value={[]} />
    </Provider>,
  )
  const pressed = async (role: string) => {
    await fireEvent.press(screen.getByRole(role, { name: /late/ }))
    await act(settled)
    return lists.asked()[0][1]
  }
  lists.asked()
  expect(await pressed('switch')).toEqual({ late: '= 1' })
  expect(screen.queryByText(/late:/)).toBeNull()
  expect(await pressed('switch')).toEqual({ late: '= 0' })
  expect(screen.getByText('late: Үгүй')).toBeTruthy()
  expect(await pressed('button')).toEqual({})
  expect(screen.queryByText(/late:/)).toBeNull()
})

test('a time table whose rows could not be loaded does not pass for an empty one', async () => {
  registerListKinds({ timeTable: () => null })
  lists.server.answers.PL_MDVIEW_004 = refusal('No')
  const { config } = await lists.open([shown('name')])
  config.jsonConfig = { config: { listType: 'timeTable' } }
  await render(
    <Provider store={AppStore}>
      <DataViewScreen config={config} value={[]} />
    </Provider>,
  )
  expect(screen.getByText('Дахин оролдоно уу')).toBeTruthy()
})

test.each([
  ['a time table', 'timeTable'],
  ['a plan of seats', 'busSeat'],
])('%s that lacks some of its rows says so, and asks for them again', async (_, listType) => {
  registerListKinds({ [listType]: ({ rows }: ListProps) => <Text>{rows.length} rows</Text> })
  const many = Array.from({ length: 60 }, (_, id) => ({ id: String(id), name: 'Lesson' }))
  lists.serve(many)
  const { config, session } = await lists.open([shown('name')])
  config.jsonConfig = { config: { listType } }
  lists.server.answers.PL_MDVIEW_004 = refusal('No')
  await session.loadNext()
  await render(
    <Provider store={AppStore}>
      <DataViewScreen config={config} value={session.state.rows} />
    </Provider>,
  )
  expect(screen.getByText('50 rows')).toBeTruthy()
  lists.reset()
  lists.serve(many)
  await fireEvent.press(screen.getByText('Дахин оролдоно уу'))
  await act(settled)
  expect([screen.getByText('60 rows'), screen.queryByText('Дахин оролдоно уу')]).toEqual([expect.anything(), null])
  // None of them is gone for a moment when an entry was saved.
  await act(() => session.refresh())
  expect(screen.getByText('60 rows')).toBeTruthy()
})

/** A time table of 130 rows, which asks for all of them. */
const longTimeTable = async () => {
  registerListKinds({
    timeTable: ({ rows, paging }) => {
      useAllRows(paging, rows.length)
      return <Text>{rows.length} rows</Text>
    },
  })
  lists.serve(130)
  const { config, session } = await lists.open([shown('name')])
  config.jsonConfig = { config: { listType: 'timeTable' } }
  return { config, session }
}

test('a time table that is refreshed while its rows still come has them all in the end', async () => {
  const { config, session } = await longTimeTable()
  await render(
    <Provider store={AppStore}>
      <DataViewScreen config={config} value={session.state.rows} />
    </Provider>,
  )
  await act(() => session.refresh())
  expect(await screen.findByText('130 rows')).toBeTruthy()
})

test('a time table that could not be refreshed while its rows still come says so', async () => {
  const { config, session } = await longTimeTable()
  const page = lists.server.answers.PL_MDVIEW_004 as (request: Dict) => unknown
  lists.server.answers.PL_MDVIEW_004 = (request: Dict) =>
    request.parameters.paging?.offset === 1 ? refusal('No') : page(request)
  await render(
    <Provider store={AppStore}>
      <DataViewScreen config={config} value={session.state.rows} />
    </Provider>,
  )
  await act(() => session.refresh())
  for (let turn = 0; turn < 5; turn++) await act(settled)
  expect(screen.getByText('Дахин оролдоно уу')).toBeTruthy()
})

test('where the end is near from the start, the first scroll brings the next rows, once', async () => {
  const next = jest.fn()
  const paging = { next, refresh: jest.fn(), position: {}, topic: 0 } as never
  const { result, unmount } = await renderHook(() => usePaging(paging, {}))
  const scrollTo = (y: number) =>
    result.current.onScroll({
      nativeEvent: { contentOffset: { y }, contentSize: { height: 1000 }, layoutMeasurement: { height: 700 } },
    } as never)
  result.current.onEndReached()
  scrollTo(0)
  expect(next).not.toHaveBeenCalled()
  scrollTo(40)
  scrollTo(80)
  expect(next).toHaveBeenCalledTimes(1)
  await unmount()
})

test('a list knows where its user is also while he scrolls', async () => {
  jest.useFakeTimers()
  const position = { first: 0, last: 5, offset: 0 }
  const paging = { next: jest.fn(), refresh: jest.fn(), position, topic: 0 } as never
  const { result, unmount } = await renderHook(() => usePaging(paging, {}))
  let y = 0
  result.current.ref.current = {
    computeVisibleIndices: () => ({ startIndex: y / 100, endIndex: y / 100 + 5 }),
    getLayout: (index: number) => ({ y: index * 100 }),
    getFirstItemOffset: () => 0,
  } as never
  for (; y < 3000; y += 300) {
    result.current.onScroll({
      nativeEvent: { contentOffset: { y }, contentSize: { height: 9000 }, layoutMeasurement: { height: 500 } },
    } as never)
    jest.advanceTimersByTime(40)
  }
  expect(position.last).toBeGreaterThan(20)
  await unmount()
  jest.useRealTimers()
})

test('after a save a list says that its rows are still those of before; one that looks by itself does not', async () => {
  lists.serve([{ id: '1', name: 'Before' }])
  const { config, session } = await lists.open([shown('name')])
  await render(
    <Provider store={AppStore}>
      <DataViewScreen config={config} value={session.state.rows} />
    </Provider>,
  )
  const isBusy = () => screen.root!.queryAll(({ props }) => props['aria-busy']).length > 0
  await act(async () => void refreshList(config))
  expect([isBusy(), screen.getByText('Before')]).toEqual([true, expect.anything()])
  await act(settled)
  expect(isBusy()).toBe(false)
  await act(async () => void session.refresh(false, true))
  expect(isBusy()).toBe(false)
  await act(settled)
})

test('a list on a page of sections gives its next rows when asked, and a refresh keeps them', async () => {
  lists.serve(60)
  const { config, session } = await lists.open([shown('id')])
  await render(
    <Provider store={AppStore}>
      <DataViewScreen config={config} value={session.state.rows} height="auto" />
    </Provider>,
  )
  expect(texts()).toHaveLength(50)
  await fireEvent.press(screen.getByText('Цааш үзэх'))
  await act(settled)
  expect([texts().length, screen.queryByText('Цааш үзэх')]).toEqual([60, null])
  await act(() => session.refresh())
  expect(texts()).toHaveLength(60)
})

test.each<[string, Dict]>([
  ['lines of cards', { type: 'grid', rowCount: 2, colWidth: 100 }],
  ['cards that are turned one by one', { type: 'carousel', itemWidth: 50 }],
])('so does one whose user moves sideways: %s', async (_, widget) => {
  lists.serve(60)
  const { config, session } = await lists.open([shown('id')])
  config.widget = { ...config.widget, ...widget }
  await render(
    <Provider store={AppStore}>
      <DataViewScreen config={config} value={session.state.rows} height="auto" />
    </Provider>,
  )
  const nativeEvent = { contentOffset: { x: 2300 }, layoutMeasurement: { width: 390 }, contentSize: { width: 2500 } }
  const [lines] = screen.container.queryAll(({ type }) => type === 'RCTScrollView')
  await fireEvent.scroll(lines, { nativeEvent })
  await act(settled)
  const before = session.state.rows.length
  await act(() => session.refresh())
  expect([before, session.state.rows.length]).toEqual([60, 60])
})

test.each([
  ['cards in lines stand in as many as their page says', 2, '3', 3],
  ['cards that wrap have no lines', undefined, '2', 0],
])('%s', async (_, own, rowCount, lines) => {
  const rows = Array.from({ length: 12 }, (_, at) => ({ id: String(at), name: `n${at}` }))
  const config = { isDataView: '1' as const, layoutConfig: { rowCount } }
  await draw(rows, config, hostOf(), [shown('name')], { type: 'grid', rowCount: own, colWidth: 100, bodyStyle: {} })
  const [scroller] = screen.container.queryAll(({ type }) => type === 'RCTScrollView')
  const drawnIn = new Set(screen.getAllByTestId(/^row-/).map((row) => row.parent!.parent))
  expect([!!scroller, scroller ? drawnIn.size : 0]).toEqual([lines > 0, lines])
})

test('the arrows of a carousel lie above all else: low cards leave them the place of the dots', async () => {
  const rows = ['a', 'b'].map((id) => ({ id, name: id }))
  await draw(rows, { isDataView: '1' }, hostOf(), [shown('name')], { type: 'carousel', nextPrevButtonShow: '1' })
  const labels = screen.getAllByRole('button').map(({ props }) => props['aria-label'] ?? props.accessibilityLabel)
  expect(labels.slice(-4)).toEqual(['1/2', '2/2', 'Өмнөх', 'Дараах'])
})

test.each<[unknown, boolean]>([
  ['true', true],
  ['1', true],
  ['0', false],
])('a section of a page turns its list sideways with "horizontal" %s', async (horizontal, isTurned) => {
  lists.serve(2)
  const { config, session } = await lists.open([shown('id')])
  config.jsonConfig = { config: { horizontal } }
  await render(
    <Provider store={AppStore}>
      <DataViewScreen config={config} value={session.state.rows} height="auto" />
    </Provider>,
  )
  const scrollers = screen.container.queryAll(({ type, props }) => type === 'RCTScrollView' && props.horizontal)
  expect(scrollers.length > 0).toBe(isTurned)
})

test('several ticked rows have their operations over the list until a new question takes them away', async () => {
  lists.serve(3)
  const { config, session } = await lists.open([shown('id')], { options: { showcheckbox: 'true' } })
  config.ProcessDtlBtns = [{ processname: 'Ship' }]
  const strip = () => screen.queryByText('Ship') !== null
  await render(
    <Provider store={AppStore}>
      <DataViewScreen config={config} value={session.state.rows} height="auto" />
    </Provider>,
  )
  for (const box of screen.getAllByRole('checkbox').slice(0, 2)) await fireEvent.press(box)
  expect(strip()).toBe(true)
  await act(() => session.refresh())
  expect([strip(), session.state.rows.map(({ checkType }) => checkType)]).toEqual([true, [true, true, undefined]])
  // They have served their purpose when something was saved.
  await act(() => refreshList(config))
  expect(strip()).toBe(false)
  for (const box of screen.getAllByRole('checkbox').slice(0, 2)) await fireEvent.press(box)
  expect(strip()).toBe(true)
  await act(session.load)
  expect(strip()).toBe(false)
})

test('what can be done with a list gives way to what can be done with its own ticked rows, and to nothing else', async () => {
  const open = async (options: Dict) => {
    lists.serve(2)
    const { config, session } = await lists.open([shown('id')], { options })
    config.ProcessHeaderBtn = [{ processname: 'Order' }]
    const view = await render(
      <Provider store={AppStore}>
        <DataViewScreen config={config} value={session.state.rows} />
      </Provider>,
    )
    for (const row of session.state.rows) await act(() => session.replaceRow(row, { checkType: true }))
    const isThere = screen.queryByLabelText('Order') !== null
    await view.unmount()
    return isThere
  }
  const ticks = { showcheckbox: 'true' }
  const ship = { processname: 'Ship', processmetadataid: '7', meta_dm_transfer_process_mobile: [{ id: '1' }] }
  expect(await open({ ...ticks, meta_dm_process_dtl_mobile: [ship] })).toBe(false)
  // The next list has none to tick.
  expect(await open({})).toBe(true)
  expect(await open(ticks)).toBe(true)
})

test('a section of a page has no filters; rows that are picked for a form on it have', async () => {
  const { config, session } = await lists.open([shown('id'), filter('code', { labelname: 'Code' })])
  globValue.layout = 1
  const filters = async (host?: ListHost) => {
    const view = await render(
      <Provider store={AppStore}>
        <DataViewScreen config={config} value={session.state.rows} host={host} />
      </Provider>,
    )
    const found = screen.queryAllByPlaceholderText('Code').length
    await view.unmount()
    return found
  }
  expect([await filters(), await filters(hostOf())]).toEqual([0, 1])
})

test.each<[string, Dict]>([
  ['a record', { name: { a: 1 } }],
  ['a list', { name: [[{ b: 2 }]] }],
  ['a colour that is a list', { name: 'x', rowcolor: ['#fff', 'red'] }],
  ['a colour that is a record of records', { name: 'x', rowcolor: { backgroundColor: { r: 1 }, transform: 'x' } }],
  ['markup that never ends', { name: '<b><i>&lt;' }],
])('%s in a row does not take the other rows away', async (_, damaged) => {
  await draw(
    [
      { id: '1', name: 'before' },
      { id: '2', ...damaged },
      { id: '3', name: 'after' },
    ],
    { isDataView: '1' },
  )
  expect([screen.getByText('before'), screen.getByText('after')]).toHaveLength(2)
})

test('a value that cannot be drawn leaves its cell empty, not its row', async () => {
  const told = jest.spyOn(console, 'error').mockImplementation(() => {})
  const bad = {
    get name() {
      throw new Error('damaged')
    },
  }
  await render(
    <Provider store={AppStore}>
      <RenderGroup
        mainConfig={{ isDataView: '1' }}
        config={[shown('name'), shown('code')]}
        widget={{ bodyStyle: {} }}
        rows={[
          { id: '1', name: 'good', code: 'a' },
          Object.defineProperties({ id: '2', code: 'b' }, Object.getOwnPropertyDescriptors(bad)),
        ]}
        host={hostOf()}
        fitted
      />
    </Provider>,
  )
  expect([screen.getByText('good'), screen.getByText('a'), screen.getByText('b')]).toHaveLength(3)
  told.mockRestore()
})

test('a count that is half typed belongs to its row when the list draws another one in that place', async () => {
  const counted = shown('count', { datatype: 'button', rendertype: 'counterButton', labelname: 'Count' })
  const [config, rows] = [[counted], [5, 7].map((count, at) => ({ id: String(at), count }))]
  const unused = { closeSwipe: jest.fn(), openMenu: jest.fn(), touch: jest.fn() }
  const list = sharedByRows({ ...unused, mainConfig: { isDataView: '1' }, widget: {}, config, host: hostOf() }, false)
  const [first, next] = itemsOf([{ rows }], list.host).map((item) => (
    <Provider key="same" store={AppStore}>
      <ListRow list={list} item={item as RowItem} />
    </Provider>
  ))
  const box = () => screen.getByLabelText('Count')
  await render(first)
  await fireEvent(box(), 'focus', {})
  await fireEvent.changeText(box(), '12')
  await screen.rerender(next)
  expect([box().props.value, ...rows.map(({ count }) => count)]).toEqual(['7', 12, 7])
})

test('a count that is half typed when the phone is laid away keeps its list on that day', async () => {
  jest.useFakeTimers({ now: new Date(2026, 11, 31, 18), doNotFake: ['setImmediate', 'setTimeout', 'nextTick'] })
  const rests = jest.spyOn(AppState, 'addEventListener')
  try {
    lists.serve([{ id: '31' }])
    const counted = shown('count', { datatype: 'button', rendertype: 'counterButton', labelname: 'Count' })
    const { config, session } = await lists.open([counted])
    const form = recordPlace({})
    await render(
      <Provider store={AppStore}>
        <DataViewScreen config={config} value={session.state.rows} height="auto" />
        <PlaceContext value={form}>
          <Field field={{ paramrealpath: 'note', datatype: 'string', lookuptype: '' }} />
        </PlaceContext>
      </Provider>,
    )
    const box = () => screen.getByLabelText('Count')
    await fireEvent(box(), 'focus', {})
    await fireEvent.changeText(box(), '12')
    const comesBack = () =>
      act(async () => {
        for (const [, change] of rests.mock.calls) change('active' as never)
        await settled()
      })
    lists.serve([{ id: '1' }])
    jest.setSystemTime(new Date(2027, 0, 1, 8))
    await comesBack()
    expect(session.state.rows).toMatchObject([{ id: '31', count: 12 }])
    await act(() => session.refresh(true))
    expect(session.state.rows).toMatchObject([{ id: '1' }])
    // A word in a form beside it goes on: no script hears of its half.
    await fireEvent(screen.getByTestId('note'), 'focus', {})
    await fireEvent.changeText(screen.getByTestId('note'), 'ha')
    jest.setSystemTime(new Date(2027, 0, 2, 8))
    lists.serve([{ id: '2' }])
    await comesBack()
    expect(session.state.rows).toMatchObject([{ id: '2' }])
    expect(form.record()).toEqual({})
  } finally {
    jest.useRealTimers()
    rests.mockRestore()
  }
})

test('a list that asks again by itself leaves what was counted in its rows', async () => {
  Object.assign(AppState, { currentState: 'active' })
  lists.serve(1)
  const { config, session } = await lists.open([shown('id')], { link: { refreshtimer: '0.05' } })
  await render(
    <Provider store={AppStore}>
      <DataViewScreen config={config} value={session.state.rows} height="auto" />
    </Provider>,
  )
  await act(() => session.enter(session.state.rows[0], { qty: 3 }))
  lists.serve([{ id: '1', left: '5' }])
  await act(() => until(() => session.state.rows[0].left === '5'))
  expect(session.state.rows[0].qty).toBe(3)
})

test('what is done with a row takes the count that was being typed in it, and what has become of the row since its menu opened', async () => {
  lists.serve([{ id: '1', shelf: 'A' }])
  const counted = shown('qty', { datatype: 'button', rendertype: 'counterButton', labelname: 'Count' })
  const given = ['id', 'qty', 'shelf'].map((name) => ({ id: name, inputparampath: name, viewfieldpath: name }))
  const button = { actiontype: 'delete', processmetadataid: '7', meta_dm_transfer_process_mobile: given }
  const book = { ...button, processname: 'Book', metadatacode: 'BOOK' }
  const { config, session } = await lists.open([counted], { options: { meta_dm_process_dtl_mobile: [book] } })
  lists.server.answers.BOOK = success()
  await render(
    <Provider store={AppStore}>
      <DataViewScreen config={config} value={session.state.rows} height="auto" />
    </Provider>,
  )
  await fireEvent(screen.getByLabelText('Count'), 'focus', {})
  await fireEvent.changeText(screen.getByLabelText('Count'), '12')
  await fireEvent.press(screen.getByLabelText('Үйлдэл'))
  lists.serve([{ id: '1', shelf: 'B' }])
  await act(() => session.refresh(false, true))
  await fireEvent.press(screen.getByText('Book'))
  await act(settled)
  expect(lists.sent()).toEqual([['BOOK', { id: '1', qty: 12, shelf: 'B' }]])
})

test('a signature is seen in a row, also where the template has a text', async () => {
  const config = { isDataView: '1' as const }
  const widget = { bodyStyle: {}, showFields: [{ position: '1', datatype: 'text', rendertype: 'string' }] }
  const signed = shown('sign', { datatype: 'signature', labelname: 'Signed', themepositionno: '1' })
  const rows = [{ id: '1', sign: 'data:image/png;base64,iVBORw0KGgo=' }]
  await render(
    <Provider store={AppStore}>
      <RenderGroup
        mainConfig={config}
        config={listColumns(widget, [signed], config)}
        widget={widget}
        rows={rows}
        host={hostOf()}
        fitted
      />
    </Provider>,
  )
  const pictures = screen.getAllByLabelText('Signed').map(({ props }) => props.source)
  expect(pictures).toContainEqual({ uri: rows[0].sign })
  expect(screen.queryByText(/base64/)).toBeNull()
})

test('a column holds texts with markup and without', async () => {
  const config = { isDataView: '1' as const }
  const column = shown('name', { rendertype: 'string', labelname: 'Name' })
  await render(
    <Provider store={AppStore}>
      <RenderGroup
        mainConfig={config}
        config={[column]}
        widget={{ bodyStyle: {} }}
        rows={[
          { id: '1', name: '<b>rich</b>' },
          { id: '2', name: 'plain' },
        ]}
        host={hostOf()}
        fitted
      />
    </Provider>,
  )
  expect([screen.getByText('rich'), screen.getByText('plain')]).toHaveLength(2)
})

test('a group may have any name', async () => {
  const names = ['constructor', 'toString', '__proto__', 'prototype']
  await draw(
    names.map((kind, id) => ({ id: `${id}`, name: `row ${id}`, kind })),
    { isDataView: '1', Style: { groupfield: 'kind' } },
  )
  expect(names.map((name) => screen.getByText(name))).toHaveLength(4)
  expect(screen.getAllByText(/^row/)).toHaveLength(4)
})

test('a row uncovers its actions with their names whole, and stays in sight where there are many', () => {
  const moved = (...labels: string[]) => stripWidth(labels.map((label) => ({ label, color: '#fff', run: () => {} })))
  expect(moved('Баталгаажуулах')).toBeGreaterThan(moved('Засах'))
  expect(moved(...Array(5).fill('Баталгаажуулах'))).toBe(moved(...Array(4).fill('Засах')))
})

test('the one action of a row stands in for the menu, unless it deletes: then the menu names the row', async () => {
  const run = jest.fn()
  const placeOf: ListHost['placeOf'] = (row) => recordPlace(row, { kind: 'listRow', rowName: () => `Case ${row.id}` })
  const action = { label: 'Open', color: '#000', run }
  await draw([{ id: '1', name: 'a' }], { isDataView: '1' }, hostOf({ actions: [action] }))
  await fireEvent.press(screen.getByLabelText('Open'))
  expect(run).toHaveBeenCalledTimes(1)
  await screen.unmount()
  await draw(
    [{ id: '1', name: 'a' }],
    { isDataView: '1' },
    hostOf({ placeOf, actions: [{ ...action, isFinal: true }] }),
  )
  await fireEvent.press(screen.getByLabelText('Үйлдэл'))
  expect([run.mock.calls.length, screen.getByText('Open')]).toEqual([1, expect.anything()])
  expect(screen.getByRole('heading', { name: 'Case 1' })).toBeTruthy()
})

test('texts can be read on whatever colour a row has', async () => {
  const rows = [
    { id: '1', name: 'plain' },
    { id: '2', name: 'strong', rowcolor: '#1f2937' },
    { id: '3', name: 'pale', rowcolor: '#fef9c3' },
  ]
  await draw(rows, { isDataView: '1' }, hostOf(), [shown('name', { style: { color: '#222222' } })])
  const colours = rows.map(({ name }) => StyleSheet.flatten(screen.getByText(name).props.style).color)
  expect(colours).toEqual(['#222222', palette.card, '#222222'])
})

const colourOf = (text: string) =>
  StyleSheet.flatten(screen.getByText(text, { includeHiddenElements: true }).props.style).color
const strong = { id: '1', rowcolor: { backgroundColor: '#1f2937' } }

test('on a strong colour every control writes in white, but for what has a ground of its own', async () => {
  const columns = [
    shown('call', { datatype: 'button', rendertype: 'contactButton', label: 'Call' }),
    shown('agreed', { datatype: 'checkbox', labelname: 'Agreed' }),
    shown('likes', { datatype: 'button', rendertype: 'likedButton', count: '30', style: { backgroundColor: '#eee' } }),
    shown('open', { datatype: 'button', labelname: 'Open', containerStyle: { backgroundColor: '#ffd700' } }),
  ]
  await draw([strong], { isDataView: '1' }, hostOf(), columns)
  expect(['Call', 'Agreed', '30', 'Open'].map(colourOf)).toEqual([
    palette.card,
    palette.card,
    palette.soft,
    palette.ink,
  ])
})

test('a screen reader hears a row once: its texts as one button, then its other buttons with the name of the row', async () => {
  const columns = [
    shown('state', { texttype: 'currency' }),
    shown('name'),
    shown('call', { datatype: 'button', rendertype: 'contactButton', label: 'Call' }),
    shown('phone', { rendertype: 'iconLabel', labelname: 'Phone' }),
  ]
  const host = hostOf({ placeOf: (row) => recordPlace(row, { kind: 'listRow', rowName: () => String(row.name) }) })
  await draw([{ id: '1', state: '5', name: 'Bold', phone: '9911' }], { isDataView: '1' }, host, columns)
  const [row, call] = screen.getAllByRole('button')
  expect(row.props.accessibilityLabel).toBe('5₮, Bold, Phone 9911')
  expect([call.props.accessibilityHint, screen.queryByText(/Bold|9911/)]).toEqual(['Bold', null])
  const title = screen.getByText('Bold', { includeHiddenElements: true })
  expect(call.props['aria-describedby']).toBe(title.props.nativeID)
})

test.each<[string, FieldMeta[], Dict]>([
  ['by its first name', [shown('price', { datatype: 'decimal' }), shown('name')], {}],
  ['by its name on a tile, which ends before it', [shown('name')], { type: 'grid' }],
  ['as a whole where it has amounts alone', [shown('price', { datatype: 'decimal' })], {}],
  [
    'by its name behind a slot that has no column',
    [shown('name', { themepositionno: '2' })],
    { showFields: ['1', '2'].map((position) => ({ position, datatype: 'text' })) },
  ],
])('the way to the actions of a row says which one that is, %s', async (_, columns, widget) => {
  const actions = [{ label: 'Delete', isFinal: true, run: jest.fn() }] as unknown as ListHost['actions']
  for (const opens of [true, false]) {
    const host = hostOf({ actions, opens: () => opens })
    const { unmount } = await draw([{ id: '1', name: 'Bold', price: '5' }], { isDataView: '1' }, host, columns, widget)
    const way = screen.getAllByRole('button').at(-1)!
    expect(screen.root!.queryAll(({ props }) => props.nativeID === way.props['aria-describedby'])).toHaveLength(1)
    await unmount()
  }
})

test('texts on a picture keep their colours whatever the row has', async () => {
  const picture = shown('photo', { datatype: 'image', rendertype: 'imageBackground' })
  const columns = [picture, shown('name', { style: { color: '#ffffff' } })]
  await draw([{ id: '1', name: 'over', rowcolor: '#fef9c3' }], { isDataView: '1' }, hostOf(), columns)
  expect(colourOf('over')).toBe('#ffffff')
})

test('a text without a place looks like the last of those that have one', () => {
  const showFields = [
    { position: '1', style: { color: 'white', fontSize: 20 } },
    { position: '2', style: { color: 'white', marginLeft: 12 }, containerStyle: { paddingTop: 4 } },
    { position: '3', side: 'right' as const, style: { color: 'red' } },
  ]
  const placed = ['1', '2', '3'].map((themepositionno) => shown(`c${themepositionno}`, { themepositionno }))
  const [last] = listColumns({ showFields }, [...placed, shown('other', { style: { color: 'blue' } })], {
    isDataView: '1',
  }).slice(-1)
  expect(last).toMatchObject({
    paramrealpath: 'other',
    style: { color: 'blue', marginLeft: 12 },
    containerStyle: { paddingTop: 4 },
  })
})

test('a card is tinted with the colour of its row, however that comes: its texts have it at full strength', () => {
  const tinted = { itembackgroundTransparentValue: '20' }
  for (const rowcolor of ['#1976D2', { backgroundColor: '#1976D2' }])
    expect(rowColour({ rowcolor }, tinted, false)).toEqual({ backgroundColor: '#1976D220' })
})

test.each([
  ['column', ['45', 'min']],
  [undefined, ['min', '45']],
] as const)(
  'what stands at the left of a row comes from above, or nearest to the body (%s)',
  async (flexDirection, expected) => {
    const columns = ['number', 'unit'].map((path) => shown(path, { side: 'left' }))
    const widget = { bodyStyle: {}, leftItemsStyle: { flexDirection } }
    await draw([{ id: '1', number: '45', unit: 'min' }], { isDataView: '1' }, hostOf(), columns, widget)
    expect(screen.getAllByText(/^(45|min)$/).map(({ props }) => props.children)).toEqual(expected)
  },
)

test('a row whose children do not come says that there are none', async () => {
  const widget = { bodyStyle: {}, subWidget: 'DVtheme143' }
  await draw([{ id: '1', name: 'a', subData: [] }], { isDataView: '1' }, hostOf(), [shown('name')], widget)
  expect(screen.getByText('Мэдээлэл олдсонгүй')).toBeTruthy()
})

test('a strip beside a row has the colour of its status', async () => {
  const columns = [shown('wfmstatuscolor', { datatype: 'empty', side: 'left' }), shown('name')]
  await draw([{ id: '1', name: 'a', wfmstatuscolor: '#123456' }], { isDataView: '1' }, hostOf(), columns)
  expect(JSON.stringify(screen.toJSON())).toContain('#123456')
})

test('buttons of a list that would do nothing are left out', () => {
  const ProcessHeaderBtn: DataViewButton[] = [
    { processname: 'Heading', isdropdown: '0' },
    { processname: 'Menu', isdropdown: true as never },
    { processname: 'New' },
    { processname: 'All', isdropdown: '0', batchnumber: '1' },
  ]
  expect(headerActions({ isDataView: '1', ShowColumn: [], ProcessHeaderBtn }).map(({ label }) => label)).toEqual([
    'New',
    'All',
  ])
})

test('cards of changing heights keep them after a row that is not drawn', async () => {
  const widget = { type: 'grid', bodyStyle: {}, randomHeight: { evenItemHeight: 100, oddItemHeight: 200 } }
  const hidden = { mapdetailconfig: [{ criteria: "item.name == 'x'" }] }
  const rows = ['a', 'b', 'c', 'd'].map((name, id) => ({ id: `${id}`, name, ...(name === 'a' && hidden) }))
  await draw(rows, { isDataView: '1' }, hostOf(), undefined, widget)
  const heights = texts().map((id) => {
    const found: unknown[] = []
    for (let at = screen.getByTestId(id); at.parent; at = at.parent) {
      const { height } = StyleSheet.flatten(at.props.style) ?? {}
      if (height) found.push(height)
    }
    return found
  })
  expect(heights).toEqual([[200], [200], [100]])
})
