import { act, fireEvent, render, renderHook, screen, waitFor, within } from '@testing-library/react-native'
import { AppState, StyleSheet, TextInput, type TextInputInstance, View } from 'react-native'
import { Provider } from 'react-redux'
import { onFocusAsked, switchItems } from '@/controls/field'
import { useUnread } from '@/controls/input/text/unread'
import { Colors } from '@/core/config'
import { CustomAlert } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { translate } from '@/core/language'
import { newScreenTicket } from '@/core/screenTicket'
import { getLocalStorage } from '@/core/storage'
import { AppStore } from '@/core/store'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { palette, textOn } from '@/core/ui'
import { column, listMetadata } from '@/dataview/testLists'
import { refusal, settled, success } from '@/session/testServer'
import { getWidgets, Theme2 } from '@/themes'
import '@/controls'
import { PlaceContext } from '@/controls/field'
import { isFinished, questionsOf } from '../exam'
import { groupTemplate } from '../groupTemplate'
import { keepForRest } from '../keptForm'
import { showMissing } from '../missing'
import { formPlace, rowEditorPlace } from '../places'
import { rowsOf } from '../rowGroup'
import { askDeleteRow } from '../rows/deleteRow'
import { closeLayer, editedRow, offeredRows } from '../rows/layers'
import { comboCheckItemProcess, showRowsModelPopup } from '../rows/pickList'
import { addRow, giveUpRow, openNewRow, openRow } from '../rows/rowEditor'
import { saveButton } from '../save/pipeline'
import { screenForm } from '../session'
import { field, lookup, rowsGroup, type TestForms, testForms } from '../testForms'
import { transfersOf } from '../transfers'
import { AddRow, FormScreen } from '.'
import { ProcessDtlAddRows } from './addRows/ProcessDtlAddRows'
import { blocksOf } from './blocks'
import { formParts } from './formParts'
import { SlideRows } from './groups/Exam'
import { presenterOf } from './groups/groupsOf'
import { scrollToView } from './scrollTo'

jest.mock('./scrollTo', () => ({ scrollToView: jest.fn() }))

let forms: TestForms
beforeAll(async () => {
  forms = await testForms()
})
beforeEach(() => forms.reset())
afterAll(() => forms.server.close())

const show = (screen: React.ReactElement) => render(<Provider store={AppStore}>{screen}</Provider>)
const open = async (fields: FieldMeta[], more: Dict = {}, json: Dict = {}) => {
  await forms.open(fields, more, json)
  await show(<FormScreen config={globValue.mainConfig!} />)
}
const showOpenRow = () => {
  const form = screenForm()
  return show(
    <AddRow route={{ params: { form, fieldConfig: editedRow(form)!.group, rowsconfigData: { config: null } } }} />,
  )
}
const type = async (box: string, text: string) => {
  await fireEvent(screen.getByTestId(box), 'focus')
  await fireEvent.changeText(screen.getByTestId(box), text)
}

test('what a handler publishes shows at once, and leaves alone what is being typed elsewhere', async () => {
  await open([field('a'), field('b'), field('c')], {
    eventexpressionstring: "[a].change() { [c] = [a] + '!'; [b] = 'x'; }",
  })
  await type('b', 'half a wo')
  await act(() => forms.change('a', 'one'))
  expect(screen.getByTestId('c')).toHaveDisplayValue('one!')
  expect(screen.getByTestId('b')).toHaveDisplayValue('half a wo')
  await fireEvent(screen.getByTestId('b'), 'blur')
  expect(globValue.data.b).toBe('half a wo')
})

interface Editor {
  html: string
  times: number
  onChange: (html: string) => Promise<void>
}
const mockEditors: Editor[] = []
jest.mock('@/controls/input/html/EditorPage', () => {
  const { useState } = jest.requireActual<typeof import('react')>('react')
  const EditorPage = (props: Editor) => {
    const [at] = useState(() => mockEditors.length)
    mockEditors[at] = props
    return null
  }
  return { __esModule: true, default: EditorPage }
})

test.each([
  ['a form', ''],
  ['an open row', 'lines.'],
])(
  'a formatted text of %s stays as it is written, whatever a script that began before puts there',
  async (_, group) => {
    mockEditors.length = 0
    const fields = [field(`${group}a`), field(`${group}text`, { datatype: 'text_editor' })]
    const eventexpressionstring = `[${group}a].change(){ runprocessvalue('FIND', '1@code', 'id'); [${group}text] = [${group}a] }`
    await forms.open([rowsGroup('lines'), ...fields], { eventexpressionstring }, { lines: { 0: { id: '1' } } })
    if (group) openRow(screenForm(), forms.fieldAt('lines'), 0)
    await (group ? showOpenRow() : show(<FormScreen config={globValue.mainConfig!} />))
    await waitFor(() => expect(mockEditors).toHaveLength(1))
    const place = group ? rowEditorPlace(screenForm()) : formPlace(screenForm())
    const change = (a: string) => place.commit(forms.fieldAt(`${group}a`), { a })
    let answer = () => {}
    forms.server.answers.FIND = () =>
      new Promise((done) => {
        answer = () => done(success({ id: '1' }))
      })
    const changed = change('Dear sir')
    await waitFor(() => expect(forms.server.commands()).toContain('FIND'))
    await act(() => mockEditors[0].onChange('<p>Hello</p>'))
    answer()
    await act(() => changed)
    expect([mockEditors[0].html, place.record().text]).toEqual(['', '<p>Hello</p>'])
    // What comes of a later change is put into the same page: a user who is in it stays there.
    forms.server.answers.FIND = success({ id: '1' })
    await act(() => change('Bye'))
    expect(mockEditors.map(({ html }) => html)).toEqual(['Bye'])
  },
)

test.each([
  ['empties it', "[text] = ''", ''],
  ['puts there what it did before', "[text] = 'Dear'", 'Dear'],
  ['locks and unlocks it', "[a] == '1' ? [text].disable() : [text].enable()", '<p>Hello</p>'],
])('a formatted text is shown as the record has it when a script %s after it was written', async (_, script, html) => {
  mockEditors.length = 0
  const fields = [field('a'), field('text', { datatype: 'text_editor' })]
  await open(fields, { eventexpressionstring: `[a].change(){ ${script} }` })
  await act(() => forms.change('a', '2'))
  await waitFor(() => expect(mockEditors).toHaveLength(1))
  const { onChange, times } = mockEditors[0]
  await act(() => onChange('<p>Hello</p>'))
  for (const value of ['1', '2']) await act(() => forms.change('a', value))
  const shown = mockEditors.at(-1)!
  expect([shown.html, mockEditors.length > 1 || shown.times > times]).toEqual([html, true])
  expect(globValue.data.text).toBe(html)
})

test('what a handler hides in a row leaves alone what is being typed beside it', async () => {
  const slots = [1, 2, 3].map((position) => ({ position, datatype: 'input', rowItemCount: 3 }))
  const widgetconfig = JSON.stringify({ type: 'list', showFields: slots })
  const cells = ['a', 'b', 'c'].map((name, at) => field(`lines.${name}`, { themepositionno: `${at + 1}` }))
  await open(
    [rowsGroup('lines', { widgetconfig }), ...cells, field('x')],
    { eventexpressionstring: '[x].change(){ [lines.a].hide(); [lines.b].hide(); }' },
    { lines: [{ id: '1' }] },
  )
  await type('lines.0.c', 'half a wo')
  await act(() => forms.change('x', '1'))
  expect(screen.queryByTestId('lines.0.a')).toBeNull()
  expect(screen.getByTestId('lines.0.c')).toHaveDisplayValue('half a wo')
})

test('what scripts call and how they mark fields shows at once, also in rows', async () => {
  const fields = [field('a', { labelname: 'A' }), rowsGroup('lines'), field('lines.qty', { labelname: 'Quantity' })]
  const eventexpressionstring = `[a].change(){
    changeLabelName('a', 'Name'); changeLabelName('lines.qty', 'Pieces'); [lines.qty].control('color:red;') }`
  await open(fields, { eventexpressionstring }, { lines: { 0: { qty: '5' } } })
  expect(screen.getByText('Quantity')).toBeTruthy()
  await act(() => forms.change('a', '1'))
  expect([screen.queryByText('A'), screen.queryByText('Quantity')]).toEqual([null, null])
  expect(screen.getAllByText(/^(Name|Pieces)$/)).toHaveLength(2)
  expect(screen.getByText('5')).toHaveStyle({ color: 'red' })
})

test('choices that were loaded are there at once when a script shows their field again', async () => {
  const choice = field('a', { datatype: 'radio', lookupmetadataid: 'list', valuefield: 'ID', displayfield: 'NAME' })
  await open([choice, field('b')], { eventexpressionstring: "[b].change(){ [b] == '1' ? [a].hide() : [a].show() }" })
  const choices = () => screen.queryAllByRole('radio')
  await waitFor(() => expect(choices()).toHaveLength(3))
  await act(() => forms.change('b', '1'))
  expect(choices()).toEqual([])
  await act(() => forms.change('b', ''))
  expect(choices()).toHaveLength(3)
  expect(forms.sent()).toHaveLength(1)
})

test('choices that stand on a form are asked for once more when the user comes back: a new one may have been added', async () => {
  const list = { datatype: 'radio', lookupmetadataid: 'list', valuefield: 'ID', displayfield: 'NAME' }
  await open([field('a', list), field('b'), field('c', list)], {
    eventexpressionstring: "[b].change(){ [b] == '1' ? [a].hide() : [a].show() }",
  })
  const choices = () => screen.queryAllByRole('radio')
  const comeBack = async (answer: Dict) => {
    await screen.unmount()
    newScreenTicket()
    forms.server.answers.PL_MDVIEW_004 = answer
    await show(<FormScreen config={globValue.mainConfig!} />)
  }
  await waitFor(() => expect(choices()).toHaveLength(6))
  await comeBack(success({ ...['A', 'B', 'C', 'D'].map((name, at) => ({ id: String(at), name })) }))
  expect(choices()).toHaveLength(6)
  await waitFor(() => expect(choices()).toHaveLength(8))
  for (const value of ['1', '']) await act(() => forms.change('b', value))
  await act(settled)
  expect([choices().length, forms.sent().length]).toEqual([8, 2])

  // Those that are there do.
  await comeBack(refusal('Busy'))
  await waitFor(() => expect(forms.sent()).toHaveLength(3))
  await act(settled)
  expect([choices().length, screen.queryByText('Busy')]).toEqual([8, null])
})

test('choices are those of what they follow, also when their field was locked, hidden and shown meanwhile', async () => {
  const choice = field('a', { datatype: 'radio', lookupmetadataid: 'list', valuefield: 'ID', displayfield: 'NAME' })
  forms.server.answers.PL_MDVIEW_004 = ({ parameters }) => {
    const id = parameters.criteria.owner?.[0].operand || 'nobody'
    return success({ 0: { id, name: `of ${id}` } })
  }
  await open([choice, field('b'), field('c')], {
    lookupparamconfig: { 0: { fieldpath: 'a', parampath: 'c', parammetadatacode: 'owner' } },
    loadexpressionstring: '[a].disable()',
    eventexpressionstring: "[b].change(){ [b] == '1' ? [a].hide() : [a].show() } [c].change(){ [a].enable() }",
  })
  await act(() => forms.change('c', 'Bat'))
  expect(await screen.findByRole('radio', { name: 'of Bat' })).toBeTruthy()
  await act(() => forms.change('b', '1'))
  await act(() => forms.change('c', ''))
  await act(() => forms.change('b', ''))
  expect(await screen.findByRole('radio', { name: 'of nobody' })).toBeTruthy()
})

test('choices that stand on the form are asked for anew with what narrows them; one that fits no more goes', async () => {
  const sizes = { 1: ['small', 'large'], 2: ['small', 'huge'] } as Dict<string[]>
  forms.server.answers.PL_MDVIEW_004 = ({ parameters: { criteria } }) => {
    const ofKind = sizes[criteria.kind?.[0].operand] ?? ['small', 'large', 'huge']
    const id = criteria.ID?.[0].operand
    return success({ ...ofKind.filter((name) => !id || name === id).map((name) => ({ id: name, name })) })
  }
  const size = { datatype: 'radio', lookupmetadataid: 'sizes', valuefield: 'ID', displayfield: 'NAME' }
  await open(
    [field('kind'), field('size', size)],
    {
      lookupparamconfig: { 0: { fieldpath: 'size', parampath: 'kind', parammetadatacode: 'kind' } },
    },
    { kind: '1', size: 'large' },
  )
  const offered = () => screen.getAllByRole('radio').map(({ props }) => props.accessibilityLabel ?? props['aria-label'])
  await waitFor(() => expect(offered()).toEqual(['small', 'large']))
  expect(screen.getByRole('radio', { name: 'large' })).toBeChecked()
  await act(() => forms.change('kind', '2'))
  await waitFor(() => expect(offered()).toEqual(['small', 'huge']))
  expect(globValue.data.size).toBe('')
})

test('what servers write in the place of a name is no title of a group', async () => {
  const names = [true, {}, { mn: 'Мөрүүд' }, 'Rows']
  await open(names.map((labelname, at) => rowsGroup(`g${at}`, { labelname: labelname as string })))
  expect(screen.getAllByRole('heading').map(({ props }) => props.children)).toEqual(['Rows'])
})

test('a choice with rows of its own offers these, also where it names a list as well', async () => {
  forms.server.answers.PL_MDVIEW_004 = success({ 0: { id: '1', name: 'of the list' } })
  const data = { 0: { id: '1', name: 'of its own' } }
  await open([
    field('a', { datatype: 'radio', lookupmetadataid: 'list', valuefield: 'ID', displayfield: 'NAME', data }),
  ])
  expect(await screen.findByRole('radio', { name: 'of its own' })).toBeTruthy()
  expect(forms.server.commands()).not.toContain('PL_MDVIEW_004')
})

test('a choice that fits no more is gone from the screen, too, in the form and in its rows', async () => {
  forms.server.answers.PL_MDVIEW_004 = ({ parameters: { criteria } }) =>
    success(criteria.kind?.[0].operand === '2' ? {} : { 0: { id: 'large', name: 'Large' } })
  const follows = (fieldpath: string) => ({ fieldpath, parampath: 'kind', parammetadatacode: 'kind' })
  await open(
    [field('kind'), lookup('size'), rowsGroup('dtl'), lookup('dtl.size')],
    { lookupparamconfig: { 0: follows('size'), 1: follows('dtl.size') } },
    { kind: '1', size: 'large', dtl: { 0: { size: 'large' } } },
  )
  expect(await screen.findAllByText('Large')).toHaveLength(2)
  await act(() => forms.change('kind', '2'))
  expect(screen.queryAllByText('Large')).toEqual([])
})

test('rows of a group that a script has locked cannot be deleted', async () => {
  await open(
    [rowsGroup('papers', { isshowdelete: '1' }), field('papers.name'), field('ready')],
    {
      eventexpressionstring: '[ready].change(){ [papers].disable() }',
    },
    { papers: { 0: { name: 'Plan' } } },
  )
  expect(screen.getAllByRole('button', { name: translate('rowActions') })).toHaveLength(1)
  await act(() => forms.change('ready', '1'))
  expect(screen.queryAllByRole('button', { name: translate('rowActions') })).toEqual([])
})

test('whoever deletes a row is asked by its name, and by its number as long as it has none', async () => {
  const product = field('lines.product', { datatype: 'combo', lookuptype: 'combo', lookupmetadataid: 'products' })
  const rows = {
    0: { sum: '900', product: '7', productcombo: { id: '7', name: 'Lamp', rowdata: {} } },
    1: { sum: '', product: '' },
  }
  const fields = [rowsGroup('lines', { labelname: 'Goods' }), field('lines.sum', { datatype: 'bigdecimal' }), product]
  await forms.open(fields, {}, { lines: rows })
  for (const index of [0, 1]) askDeleteRow(screenForm(), index, forms.fieldAt('lines'))
  expect(forms.told().map(([name]) => name)).toEqual(['Lamp', 'Goods 2'])
})

test('a field for several files shows the one that it holds where the record keeps none of its own', async () => {
  const docs = field('docs', { datatype: 'multi_file' })
  await open([docs], {}, { docs: 'storage/a.pdf' })
  expect(screen.getByText('a.pdf')).toBeTruthy()
  await screen.unmount()
  const widgetconfig = "{showFields: [{position: '1', rendertype: 'editImage'}]}"
  await open([docs], { widgetconfig }, { docs: 'storage/a.png' })
  expect(screen.queryByText('a.png')).toBeNull()
})

test('an open question counts as answered once something was typed, also when that was taken back', async () => {
  const question = { examquestionid: '1', questionname: 'Why?', isdescription: '1' }
  const eventexpressionstring = '[end].change(){ [answers].disable() }'
  await forms.open([rowsGroup('answers'), field('end')], { eventexpressionstring }, { answers: { 0: question } })
  const form = screenForm()
  const place = formPlace(form)
  await show(
    <PlaceContext.Provider value={place}>
      <SlideRows group={forms.fieldAt('answers')} />
    </PlaceContext.Provider>,
  )
  const box = screen.getByPlaceholderText('Хариулт')
  const questions = questionsOf(rowsOf(form.data.answers))
  for (const texts of [[], ['So', '']]) {
    await fireEvent(box, 'focus')
    for (const text of texts) await fireEvent.changeText(box, text)
    await fireEvent(box, 'blur')
    expect(isFinished(form, questions)).toBe(texts.length > 0)
  }
  // The time is up.
  await act(() => forms.change('end', '1'))
  expect(box).toHaveProp('editable', false)
})

test('codes whose prices did not come, without a network, are asked for again when they are typed once more; then no more', async () => {
  const columns = ['code', 'price'].map((name, at) => field(`rows.${name}`, { themepositionno: String(at + 1) }))
  const widgetconfig = "{type:'list',showFields:[{position:'1',datatype:'input'},{position:'2',datatype:'text'}]}"
  await open(
    [field('code'), field('price'), rowsGroup('rows', { widgetconfig }), ...columns],
    {
      eventexpressionstring: `[code].change() { [price] = runprocessvalue('PRICE', 'code@code', 'price') }
        [rows.code].change() { [rows.price] = runprocessvalue('PRICE', 'rows.code@code', 'price') }`,
    },
    { rows: { 0: { id: '1' }, 1: { id: '2' } } },
  )
  const prices = []
  for (const isConnected of [false, true, true]) {
    forms.server.answers.PRICE = () => (isConnected ? success({ price: '1200' }) : undefined)
    for (const box of ['code', 'rows.0.code', 'rows.1.code']) {
      await type(box, '12')
      await fireEvent(screen.getByTestId(box), 'blur')
      await act(settled)
    }
    prices.push([globValue.data, ...rowsOf(globValue.data.rows)].map(({ price }) => price).join())
  }
  expect(prices).toEqual([',,', '1200,1200,1200', '1200,1200,1200'])
  expect(forms.sent().filter(([command]) => command === 'PRICE')).toHaveLength(6)
})

test('rows that a template would show are listed where there is none', async () => {
  const fields = [rowsGroup('kpidmdtl'), field('kpidmdtl.amount')]
  await open(fields, { actiontype: 'view' }, { kpidmdtl: { 0: { amount: 'Twelve' } } })
  expect(screen.getByText('Twelve')).toBeTruthy()
})

test.each([
  ['', true],
  ['1', false],
])('titles within the rows of a form fold these only where that is wanted (%j)', async (collapsible, stays) => {
  const lines = rowsGroup('lines', { collapsible, jsonconfig: '{"config":{"groupField":"Kind"}}' })
  await open(
    [lines, field('lines.kind'), field('lines.name')],
    { actiontype: 'view' },
    { lines: { 0: { kind: 'Fruit', name: 'Apple' } } },
  )
  await fireEvent.press(screen.getAllByText('Fruit')[0])
  expect(!!screen.queryByText('Apple')).toBe(stays)
})

test('rows that are parted by what they have chosen stand under its name', async () => {
  const lines = rowsGroup('lines', { jsonconfig: '{"config":{"groupField":"kind"}}' })
  const row = { kind: '2', name: 'Apple' }
  await open([lines, lookup('lines.kind'), field('lines.name')], { actiontype: 'view' }, { lines: { 0: row } })
  expect([screen.getByText('Apple'), screen.queryByText('2')]).toEqual([expect.anything(), null])
})

test('another first choice takes the second one back that was made within the one before', async () => {
  const first = lookup('city', { lookuptype: 'label', rendertype: 'doublecombo', lookupchildposition: '2' })
  await open([first, lookup('street', { themepositionno: '2' })], {}, { city: '1', street: '3' })
  await fireEvent.press(await screen.findByText('B'))
  await act(() => settled())
  expect(globValue.data).toMatchObject({ city: '2', street: '', streetcombo: '' })
})

test.each([
  ['A', undefined],
  ['B', '2'],
])('the first of two choices is kept by the phone, once it is another one: %s', async (name, kept) => {
  const first = lookup('city', { lookuptype: 'label', rendertype: 'doublecombo', lookupchildposition: '2' })
  await open(
    [field('id'), first, lookup('street', { themepositionno: '2' })],
    { actiontype: 'update' },
    { id: '9', city: '1' },
  )
  await fireEvent.press(await screen.findByText(name))
  Object.assign(AppState, { currentState: 'background' })
  keepForRest()
  expect(getLocalStorage('basketForms')?.[0].remains.data.city).toBe(kept)
  Object.assign(AppState, { currentState: 'active' })
  keepForRest()
})

/** A list with a box right in each row. */
const widgetconfig = "{type: 'list', showFields: [{position: '1', datatype: 'input', rendertype: 'input'}]}"
test('rows stand apart from each other, unless their template says how', () => {
  expect(groupTemplate(rowsGroup('lines', { widgetconfig })).itemStyle?.marginBottom).toBeGreaterThan(0)
  const own = rowsGroup('lines', { widgetconfig: '{itemStyle: {padding: 3}}' })
  expect(groupTemplate(own).itemStyle).toEqual({ padding: 3 })
})

test('a row that a script has added to be filled in can be, also when it is emptied again; who only looks sees none', async () => {
  const fields = [rowsGroup('lines', { widgetconfig }), field('lines.code', { themepositionno: '1' })]
  const loadexpressionstring = "fillGroupByData([].concat({ code: '' }), 'lines', '', '', 'empty');"
  await open(fields, { loadexpressionstring, actiontype: 'view' })
  expect(screen.queryByTestId('lines.0.code')).toBeNull()
  await open(fields, { loadexpressionstring })
  for (const code of ['A1', '']) {
    await type('lines.0.code', code)
    await fireEvent(screen.getByTestId('lines.0.code'), 'blur')
  }
  expect(screen.getByTestId('lines.0.code')).toHaveDisplayValue('')
})

test('a place for a column that is not shown offers no box: what is typed there would be lost', async () => {
  const widgetconfig =
    "{type: 'list', showFields: [{position: '1', datatype: 'input'}, {position: '2', datatype: 'input'}]}"
  const columns = [
    field('lines.kg', { themepositionno: '1' }),
    field('lines.id', { themepositionno: '2', isshow: '0' }),
  ]
  await open([rowsGroup('lines', { widgetconfig }), ...columns], {}, { lines: [{ kg: '5', id: '7' }] })
  expect(screen.getAllByDisplayValue(/^/)).toHaveLength(1)
})

test('amounts are saved as they were meant, and nothing is while one cannot be read', async () => {
  const amount = field('amount', { datatype: 'bigdecimal' })
  await open(
    [amount, rowsGroup('lines', { widgetconfig }), field('lines.litres', { datatype: 'decimal' })],
    {},
    {
      lines: { 0: { litres: '3' } },
    },
  )
  const write = async (box: string, text: string) => {
    await type(box, text)
    await fireEvent(screen.getByTestId(box), 'blur')
  }
  await write('amount', '12\u00a0000,5 or 6')
  await write('lines.0.litres', '7,5')
  await act(() => saveButton(screenForm()))
  expect([forms.sent(), forms.told()]).toEqual([
    [],
    [['error', expect.stringContaining('amount: “12\u00a0000,5 or 6”')]],
  ])
  await write('amount', '12\u00a0000,5')
  await act(() => saveButton(screenForm()))
  expect(forms.sent()).toEqual([['SAVE_001', { amount: '12000.5', lines: { 0: { litres: '7.5' } } }]])
})

test('a number that could not be read keeps nobody from saving once its box has gone: with its tab it is told, with its row forgotten', async () => {
  const tab = (name: string) => field(name, { datatype: 'group', recordtype: 'row', tabname: name.toUpperCase() })
  const pieces = { datatype: 'integer' }
  await open([tab('a'), field('a.pieces', pieces), tab('b'), rowsGroup('dtl'), field('dtl.pieces', pieces)])
  await type('a.pieces', '2.5')
  await act(() => new Promise((done) => setTimeout(done, 500)))
  await fireEvent.press(screen.getByText('B'))
  await act(settled)
  const save = () => act(() => saveButton(screenForm()))
  await save()
  expect([forms.sent(), forms.told()]).toEqual([[], [['error', expect.stringContaining('a.pieces: “2.5”')]]])
  await act(() => openNewRow(screenForm(), forms.fieldAt('dtl')))
  await showOpenRow()
  await type('dtl.0.pieces', '2.5')
  await act(() => addRow(screenForm()))
  expect(editedRow(screenForm())).toBeTruthy()
  await act(() => giveUpRow(screenForm()))
  await screen.unmount()
  await settled()
  await saveButton(screenForm())
  expect(forms.sent()).toHaveLength(1)
})

test('a number that could not be read, and has left its box with another tab, is told to who saves after the way back', async () => {
  const tab = (name: string) => field(name, { datatype: 'group', recordtype: 'row', tabname: name.toUpperCase() })
  await open([tab('a'), field('a.hours', { datatype: 'integer' }), tab('b'), field('b.note')])
  await type('a.hours', '2.5')
  await act(() => new Promise((done) => setTimeout(done, 500)))
  for (const name of ['B', 'A']) {
    await fireEvent.press(screen.getByText(name))
    await act(settled)
  }
  const save = () => act(() => saveButton(screenForm()))
  await save()
  expect([forms.sent(), forms.told()]).toEqual([[], [['error', expect.stringContaining('“2.5”')]]])
  await save()
  expect(forms.sent()).toHaveLength(1)
})

test('a number that could not be read in a row is told before the save that would leave it out, also behind another tab', async () => {
  const lines = rowsGroup('dtl', { tabname: 'A', widgetconfig })
  const pieces = field('dtl.pieces', { datatype: 'integer', themepositionno: '1' })
  const other = field('b', { datatype: 'group', recordtype: 'row', tabname: 'B' })
  await open([lines, pieces, other, field('b.note')], {}, { dtl: [{ pieces: '1' }] })
  await type('dtl.0.pieces', '2.5')
  await act(() => new Promise((done) => setTimeout(done, 500)))
  await fireEvent.press(screen.getByText('B'))
  await act(settled)
  expect(screen.queryByTestId('dtl.0.pieces')).toBeNull()
  await act(() => saveButton(screenForm()))
  expect([forms.sent(), forms.told()]).toEqual([[], [['error', expect.stringContaining('“2.5”')]]])
})

test("a number that could not be read is in nobody's way any more when a script locks its field", async () => {
  const eventexpressionstring = "[kind].change() { [pieces] = '1'; [pieces].disable() }"
  await open([field('kind'), field('pieces', { datatype: 'integer' })], { eventexpressionstring })
  await type('pieces', '2.5')
  await fireEvent(screen.getByTestId('pieces'), 'blur')
  await act(() => forms.change('kind', 'x'))
  expect(screen.getByTestId('pieces')).toHaveDisplayValue('1')
  await act(() => saveButton(screenForm()))
  expect(forms.sent()).toEqual([['SAVE_001', { kind: 'x', pieces: '1' }]])
})

test('a form that stays after its save shows what a script has written then', async () => {
  await open([field('number'), field('name')], {
    saveexpressionstring: 'startAfterSave [number] = responseData.result.id endAfterSave',
  })
  await act(() => forms.change('name', 'A'))
  await act(() => saveButton(screenForm()))
  expect(screen.getByTestId('number')).toHaveDisplayValue('100')
})

test('a refused save marks what is missing, also in rows behind another tab, until it is there', async () => {
  const fields = [
    field('name', { labelname: 'Name', isrequired: '1' }),
    rowsGroup('notes', { tabname: 'Notes' }),
    field('notes.text'),
    rowsGroup('lines', { tabname: 'Lines' }),
    field('lines.qty', { labelname: 'Quantity', isrequired: '1' }),
  ]
  await open(fields, {}, { name: 'A', lines: { 0: { qty: '1' }, 1: { qty: '' } } })
  expect(screen.getByRole('tab', { name: 'Notes' })).toBeSelected()
  await act(() => forms.change('name', ''))
  const save = async () => {
    await fireEvent.press(screen.getByRole('button', { name: /Хадгалах|save/i }))
    await act(async () => {
      while (!forms.shown.mock.calls.length) await new Promise((done) => setTimeout(done, 5))
      forms.confirm()
      await new Promise((done) => setTimeout(done, 5))
    })
  }
  await save()
  expect(screen.getByRole('alert')).toHaveTextContent('Name талбарын утга хоосон байна')
  expect(screen.getByTestId('name').parent).toHaveStyle({ borderBottomColor: palette.danger })
  // Nothing is called empty while it is being filled in.
  for (const [text, complaints] of [
    ['B', 0],
    ['', 1],
  ] as const) {
    await type('name', text)
    expect(screen.queryAllByRole('alert')).toHaveLength(complaints)
  }
  await fireEvent(screen.getByTestId('name'), 'blur')
  await act(() => forms.change('name', 'B'))
  expect(screen.queryByRole('alert')).toBeNull()
  forms.shown.mockClear()
  await save()
  expect(screen.getByRole('tab', { name: /^Lines/ })).toBeSelected()
  expect(screen.getByRole('alert')).toHaveTextContent('2. Quantity талбарын утга хоосон байна')
})

test('a file that did not arrive can be given up where a script has hidden its field since', async () => {
  await open([field('kind'), field('photo', { datatype: 'file' })], {
    eventexpressionstring: '[kind].change() { [photo].hide() }',
  })
  const form = screenForm()
  await act(() => transfersOf(form).add({ name: 'p.jpg', at: () => 'photo' }, () => Promise.reject(new Error())))
  await act(() => forms.change('kind', 'cash'))
  await act(() => saveButton(form))
  forms.confirm()
  await waitFor(() => expect(forms.told().at(-1)).toEqual(['p.jpg', 'fileNotSent']))
  await act(() => forms.confirm())
  await act(() => saveButton(form))
  expect(forms.sent().map(([command]) => command)).toContain('SAVE_001')
})

test('files that did not arrive stay in sight when a script locks their group, and go only after a question', async () => {
  const fields = [field('kind'), rowsGroup('docs_multiFile', { isshowadd: '1' }), field('docs_multiFile.filename')]
  await open(fields, { eventexpressionstring: '[kind].change() { [docs_multiFile].disable() }' })
  const file = { name: 'p.jpg', at: () => 'docs_multifile' }
  await act(() => transfersOf(screenForm()).add(file, () => Promise.reject(new Error())))
  await act(() => forms.change('kind', 'done'))
  await fireEvent.press(screen.getByRole('button', { name: /^Устгах: p.jpg/ }))
  expect(transfersOf(screenForm()).now()).toHaveLength(1)
  await act(() => forms.confirm())
  expect(transfersOf(screenForm()).now()).toEqual([])
})

test('a complaint moves the fields in its own line, and those of no other', async () => {
  const half = (name: string, more: FieldMeta = {}) => field(name, { columnwidth: '50', ...more })
  await open([half('a'), half('b'), half('c', { isrequired: '1' }), half('d')])
  await act(() => showMissing(screenForm()))
  const alignment = (id: string) => {
    let cell = screen.getByTestId(id)
    while (StyleSheet.flatten(cell.props.style)?.width !== '50%') cell = cell.parent!
    return StyleSheet.flatten(cell.props.style).alignSelf
  }
  expect(['a', 'b', 'c', 'd'].map(alignment)).toEqual([undefined, undefined, 'flex-start', 'flex-start'])
})

test.each([
  ['', 1],
  [', also behind a tab', 2],
])('a refused save leads to the reasons below long rows, not to their beginning%s', async (_, steps) => {
  const notes = [rowsGroup('notes', { tabname: 'A' }), field('notes.a')]
  const points = [rowsGroup('points', { tabname: 'B' }), field('points.what', { labelname: 'What', isrequired: '1' })]
  const fields = [...(steps > 1 ? notes : []), ...points]
  await open(fields, {}, { points: { 0: { what: 'a' }, 1: { what: '' } } })
  jest.mocked(scrollToView).mockClear()
  await act(async () => showMissing(screenForm()))
  await waitFor(() => expect(scrollToView).toHaveBeenCalledTimes(steps))
  const [shown] = jest.mocked(scrollToView).mock.lastCall! as unknown as [{ props: { children: React.ReactNode } }]
  await show(<View>{shown.props.children}</View>)
  expect(screen.getByRole('alert')).toHaveTextContent(/^2. What/)
  expect(screen.queryByTestId('points.0.what')).toBeNull()
})

test.each<[string, () => unknown]>([
  [
    'what is being spoken',
    async () => {
      const { result } = await renderHook(() => useUnread(rowEditorPlace(screenForm())))
      result.current('Note: still recording', 'Note')
    },
  ],
  [
    'a photo on its way',
    () => {
      const { row } = editedRow(screenForm())!.ref
      void transfersOf(screenForm()).add({ name: 'a.jpg', at: () => '', row }, () => new Promise(() => {}))
    },
  ],
])('whoever goes back from a row is asked first while something in it is in no record: %s', async (_, begin) => {
  await forms.open([rowsGroup('points'), field('points.note')])
  openNewRow(screenForm(), forms.fieldAt('points'))
  await begin()
  await showOpenRow()
  await fireEvent.press(screen.getByRole('button', { name: 'Буцах' }))
  expect([forms.told().length, editedRow(screenForm())]).toEqual([1, expect.anything()])
})

test('a refused save leads to the page of a carousel on which something is missing', async () => {
  const part = (path: string) => field(path, { datatype: 'group', recordtype: 'row' })
  const fields = [part('one'), field('one.a'), part('two'), field('two.b', { labelname: 'B', isrequired: '1' })]
  await open(fields, { widgetconfig: "{isRowsSlide: '1'}" }, { one: { a: '1' } })
  expect(screen.queryByTestId('two.b')).toBeNull()
  await act(async () => showMissing(screenForm()))
  expect(await screen.findByTestId('two.b')).toBeTruthy()
  expect(screen.getByRole('alert')).toHaveTextContent('B талбарын утга хоосон байна')
})

test('a carousel has a page for each group that is shown, and stays with the open one', async () => {
  const part = (path: string) => field(path, { datatype: 'group', recordtype: 'row' })
  const fields = ['one', 'two', 'three', 'four'].flatMap((name) => [part(name), field(`${name}.a`)])
  await open(fields, {
    widgetconfig: "{isRowsSlide: '1'}",
    loadexpressionstring: '[two].hide()',
    eventexpressionstring: '[three.a].change(){ [one].hide() } [four.a].change(){ [one].show(); [two].show() }',
  })
  const seen = () => [screen.getByText(/^\d\/\d$/).props.children, screen.getByTestId(/\.a$/).props.testID]
  const next = () => fireEvent.press(screen.getByRole('button', { name: 'Дараах' }))
  expect(seen()).toEqual(['1/3', 'one.a'])
  await next()
  expect(seen()).toEqual(['2/3', 'three.a'])
  await act(() => forms.change('three.a', 'x'))
  expect(seen()).toEqual(['1/2', 'three.a'])
  await next()
  await act(() => forms.change('four.a', 'x'))
  expect(seen()).toEqual(['4/4', 'four.a'])
  await screen.unmount()
  await open(fields, {
    widgetconfig: "{isRowsSlide: '1'}",
    loadexpressionstring: '[one].hide()',
    eventexpressionstring: '[two.a].change(){ [one].show() }',
  })
  await act(() => forms.change('two.a', 'x'))
  expect(seen()).toEqual(['2/4', 'two.a'])
})

test('rows without a template name all their values and files, and their buttons can be pressed', async () => {
  const names = Array.from({ length: 12 }, (_, at) => `c${at + 1}`)
  const kinds: Dict = { c2: { datatype: 'boolean' }, c3: { datatype: 'button' }, c4: { datatype: 'file' } }
  const columns = names.map((name) => field(`lines.${name}`, { labelname: name, ...kinds[name] }))
  await open(
    [field('a'), rowsGroup('lines'), ...columns],
    { eventexpressionstring: '[lines.c3].change(){ [a] = [lines.c12] }' },
    { lines: { 0: { ...Object.fromEntries(names.map((name) => [name, `of ${name}`])), c2: '1', c4: 'a/scan.pdf' } } },
  )
  for (const name of names) expect(screen.getByText(name)).toBeTruthy()
  expect(screen.getAllByText(/^(Тийм|scan.pdf)$/)).toHaveLength(2)
  await fireEvent.press(screen.getByRole('button', { name: 'c3' }))
  expect(await screen.findByDisplayValue('of c12')).toBeTruthy()
})

test.each(['file', 'image', 'base64'])(
  'rows without a template show a picture of type %s, not where it lies',
  async (datatype) => {
    const photo = field('lines.photo', { datatype, labelname: 'Photo' })
    const lines = [{ name: 'Page 1', photo: 'storage/uploads/bold.png' }]
    await open([rowsGroup('lines'), photo, field('lines.name')], {}, { lines })
    expect(screen.getByText('Page 1')).toBeTruthy()
    expect(screen.queryByText(/storage/)).toBeNull()
  },
)

const picturesAt: [slot: number, themes: number[]][] = [
  [1, [130, 52, 58, 68, 93, 36, 72, 73, 95, 96, 121, 122]],
  [2, [129]],
  [5, [40]],
]
const withPictures = picturesAt.flatMap(([slot, themes]) => themes.map((theme): [number, number] => [theme, slot]))
test.each(withPictures)('the rows of a form show their pictures where template %i has one', async (theme, slot) => {
  const columns = [1, 2, 3, 4, 5].map((at) =>
    field(`lines.c${at}`, { themepositionno: String(at), ...(at === slot && { datatype: 'file' }) }),
  )
  const lines = [
    { c1: 'one', c2: 'two', c3: 'three', c4: 'four', c5: 'five', [`c${slot}`]: 'storage/uploads/bold.png' },
  ]
  await open([rowsGroup('lines', { dtlthemecode: `DV_theme${theme}` }), ...columns], {}, { lines })
  const pictures = () => screen.root!.queryAll(({ type, props }) => type === 'Image' && /bold/.test(props.source?.uri))
  // Rows that scroll sideways are measured first.
  await waitFor(() => expect(pictures()).toHaveLength(1))
  expect([screen.queryByText('Засах'), screen.queryByText('bold.png')]).toEqual([null, null])
})

test('rows that stand in one block have their name on a tab above it', async () => {
  await open([rowsGroup('lines', { dtlthemecode: 'DV_theme130', labelname: 'Goods' }), field('lines.name')])
  expect(screen.getByText('Goods')).toHaveStyle({ textAlign: 'center', color: textOn(Colors.DEFAULT_COLOR) })
})

test('where the server has no record a form for viewing shows what it was opened with', async () => {
  const read = { 0: { metadatacode: 'GET_004', parampath: 'id', fieldpath: 'id' } }
  const view = { actiontype: 'view', getdataprocesscode: 'GET_004', get_bp_code2: read }
  forms.server.answers.GET_004 = success(undefined)
  await open([field('name'), field('user', { defaultvalue: '7' })], view, { id: '5', name: 'Bat' })
  expect(screen.getByTestId('name')).toHaveDisplayValue('Bat')
  expect(screen.getByTestId('user')).toHaveDisplayValue('7')
  expect(screen.queryByText('Бичлэгийг бүрэн уншиж чадсангүй')).toBeNull()
})

test('a button for new rows opens one where there is no list to pick from, and the other ways to rows stay', async () => {
  const fields = [
    rowsGroup('lines', { isshowadd: '1' }),
    field('lines.qty'),
    field('plus', { datatype: 'button', buttontype: 'addrow' }),
  ]
  await open(fields)
  await act(() => formPlace(screenForm()).press!(forms.fieldAt('plus')))
  expect(editedRow(screenForm())?.isNew).toBe(true)
  await act(async () => closeLayer(screenForm()))
  expect(screen.getByText('Мөр нэмэх')).toBeTruthy()
  await screen.unmount()
  await open(fields, { loadexpressionstring: '[lines].disable()' })
  await act(() => formPlace(screenForm()).press!(forms.fieldAt('plus')))
  expect(editedRow(screenForm())).toBeUndefined()
  await screen.unmount()
  await open([rowsGroup('lines', { isshowadd: '0', isshowmultiple: '1' }), field('lines.qty')])
  expect(screen.queryByText('Мөр нэмэх')).toBeNull()
})

test('who only looks at a form can still choose days and press what looks something up', async () => {
  const fields = [
    field('day', { datatype: 'date', rendertype: 'weekCalendarList' }),
    field('photo', { datatype: 'image', rendertype: 'image' }),
    field('a'),
  ]
  const eventexpressionstring = "[day].change(){ [a] = [a] + 'd' } [photo].change(){ [a] = [a] + 'p' }"
  await open(fields, { actiontype: 'view', eventexpressionstring }, { day: '2026-01-07', photo: 'x/1.jpg' })
  await fireEvent.press(within(screen.getByTestId('day')).getAllByRole('tab')[0])
  await fireEvent.press(within(screen.getByTestId('photo')).getAllByRole(/button|imagebutton/ as never)[0])
  expect(await screen.findByDisplayValue('dp')).toBeTruthy()
  expect(globValue.data.day).toMatch(/^2026-01-05/)
})

test('a field can float over the form: a press runs its script', async () => {
  await open([field('a'), field('plus', { datatype: 'button', rendertype: 'float' })], {
    eventexpressionstring: "[plus].click() { [a] = 'pressed' }",
  })
  await fireEvent.press(screen.getByTestId('float-button'))
  expect(await screen.findByDisplayValue('pressed')).toBeTruthy()
})

test('the way to a new row stands below the statuses, not over them, also where a script hides the save button', async () => {
  const loadexpressionstring = "hideButton('save')"
  const statuses = { 0: { wfmstatusname: 'Батлах', wfmstatuscolor: 'null' } }
  await forms.open([rowsGroup('lines', { isshowadd: '1', tabname: 'Lines' })], { loadexpressionstring })
  globValue.mainConfig!.workFlowBtns = statuses
  await show(<FormScreen config={globValue.mainConfig!} />)
  // Its light letters stand on a colour, also where the server names none.
  expect(StyleSheet.flatten(screen.getByText('Батлах').parent!.props.style).backgroundColor).toBe(palette.soft)
  const around = []
  for (let view = screen.getByTestId('float-button').parent; view; view = view.parent) around.push(view.props.style)
  expect(around.filter((style) => StyleSheet.flatten(style)?.position === 'absolute')).toEqual([])
})

test('after a lost session, a status is still that of the record, and not that of the row that was pressed last', async () => {
  globValue.selectDataViewItemValue = { id: '7' }
  await forms.open([field('a')])
  globValue.mainConfig!.workFlowBtns = { 0: { wfmstatusid: '2', wfmstatusname: 'Approve' } }
  await show(<FormScreen config={globValue.mainConfig!} />)
  // No list is below it any more.
  globValue.selectDataViewItemValue = { id: '91' }
  forms.server.answers.SET_ROW_WFM_STATUS = success()
  await fireEvent.press(screen.getByText('Approve'))
  forms.confirm()
  await waitFor(() => expect(forms.sent().at(-1)).toMatchObject(['SET_ROW_WFM_STATUS', { id: '7' }]))
})

test('typed rows follow each other without a way back to the form, however their list shows them', async () => {
  const widgetconfig = "{type: 'list', showFields: [{position: '1', datatype: 'text', rendertype: 'text'}]}"
  const lines = rowsGroup('lines', { isshowadd: '1', tabname: 'Lines', widgetconfig })
  await forms.open([lines, field('lines.text', { themepositionno: '1' })])
  const form = await show(<FormScreen config={globValue.mainConfig!} />)
  await fireEvent.press(screen.getByTestId('float-button'))
  await form.unmount()
  await showOpenRow()
  await type('lines.0.text', 'one')
  await fireEvent(screen.getByTestId('lines.0.text'), 'submitEditing')
  await type('lines.1.text', 'two')
  await fireEvent.press(screen.getByText('Дараагийн мөр'))
  expect(screen.getByTestId('lines.2.text')).toHaveDisplayValue('')
  await fireEvent.press(screen.getByRole('button', { name: /Хадгалах|save/i }))
  expect(rowsOf(globValue.data.lines).map(({ text }) => text)).toEqual(['one', 'two'])
})

test('a code that is scanned twice counts twice, also while the server is still asked about the first', async () => {
  let answer = () => {}
  const isAnswered = new Promise<void>((done) => {
    answer = done
  })
  forms.server.answers.GOOD = () => isAnswered.then(() => success({ name: 'A' }))
  const eventexpressionstring =
    "[code].change(){ [all] = [all] + runprocessvalue('GOOD', 'code@code', 'name'); [code] = '' }"
  await open([field('code'), field('all')], { eventexpressionstring })
  for (const code of ['A', 'A']) {
    await type('code', code)
    await fireEvent(screen.getByTestId('code'), 'submitEditing')
  }
  answer()
  await act(() => screenForm().work.ended())
  expect(globValue.data).toEqual({ code: '', all: 'AA' })
})

test('a code that a script has found wrong is typed again once its message is read, though Enter has led on', async () => {
  forms.server.answers.GOOD = ({ parameters }) => success({ name: parameters.code === 'A' ? 'Cup' : '' })
  const eventexpressionstring =
    "[code].change(){ if (runprocessvalue('GOOD', 'code@code', 'name') == '') { alert('Unknown'); [code] = '' } }"
  await open([field('code'), field('note')], { eventexpressionstring })
  let close = () => {}
  const isBusy = jest.spyOn(CustomAlert, 'isBusy').mockImplementation(() => forms.told().length > 0)
  const seen = jest.spyOn(CustomAlert, 'seen').mockReturnValue(new Promise<void>((done) => (close = done)))
  const visited: string[] = []
  for (const name of ['code', 'note']) onFocusAsked(name, () => visited.push(name))
  for (const code of ['A', 'B']) {
    await type('code', code)
    await fireEvent(screen.getByTestId('code'), 'submitEditing')
    await act(() => screenForm().work.ended())
    await act(settled)
  }
  visited.push('read')
  close()
  await act(settled)
  for (const spy of [isBusy, seen]) spy.mockRestore()
  expect(visited).toEqual(['note', 'note', 'read', 'code'])
})

test.each([
  ['', () => {}, '2027-01-01'],
  [
    ', unless a photo for it is still on its way',
    () => void transfersOf(screenForm()).add({ name: 'a.jpg', at: () => 'photo' }, () => new Promise(() => {})),
    '2026-12-31',
  ],
])('who comes back on another day to a new form sees the date with which it will be saved%s', async (_, begin, day) => {
  const doNotFake = ['setImmediate', 'setTimeout', 'nextTick', 'queueMicrotask'] as const
  jest.useFakeTimers({ now: new Date(2026, 11, 31, 18), doNotFake: [...doNotFake] })
  const rests = jest.spyOn(AppState, 'addEventListener')
  try {
    await open([field('day', { datatype: 'date', lookuptype: '', defaultvalue: 'sysdate' })])
    await act(begin)
    jest.setSystemTime(new Date(2027, 0, 1, 8))
    await act(async () => {
      for (const [, change] of rests.mock.calls) change('active' as never)
      await settled()
    })
    expect(within(screen.getByTestId('day')).getByText(day)).toBeTruthy()
  } finally {
    jest.useRealTimers()
    rests.mockRestore()
  }
})

test('who leaves the app in the middle of a word goes on with it: the phone keeps it, and no script hears of it', async () => {
  await open([field('code'), field('all')], { eventexpressionstring: '[code].change(){ [all] = [all] + [code] }' })
  await type('code', 'A1')
  const be = (currentState: string) => {
    Object.assign(AppState, { currentState })
    keepForRest()
  }
  be('background')
  expect(getLocalStorage('basketForms')[0].remains.data).toEqual({ code: 'A1', all: '' })
  be('active')
  expect(globValue.data).toEqual({ code: '', all: '' })
  expect(screen.getByTestId('code')).toHaveDisplayValue('A1')
  await fireEvent.changeText(screen.getByTestId('code'), 'A12')
  await fireEvent(screen.getByTestId('code'), 'blur')
  await act(() => screenForm().work.ended())
  expect(globValue.data).toEqual({ code: 'A12', all: 'A12' })
})

test.each([
  ['a field', false],
  ['an open row', true],
])(
  'when the phone has ended the app in the middle of a word of %s, scripts hear of that word afterwards',
  async (_, isRow) => {
    const script = (path: string) => `[${path}qty].change(){ [${path}total] = [${path}qty] * [price] }`
    const eventexpressionstring = script('') + script('lines.')
    const fields = [rowsGroup('lines'), field('lines.qty'), field('lines.total')]
    await open([field('price'), field('qty'), field('total'), ...fields], { eventexpressionstring })
    await forms.change('price', '10')
    if (isRow) {
      openNewRow(screenForm(), forms.fieldAt('lines'))
      await showOpenRow()
    }
    await type(isRow ? 'lines.0.qty' : 'qty', '50')
    forms.endApp()
    await act(() => forms.signIn())
    const record = () => (isRow ? editedRow(screenForm())!.ref.draft.record : globValue.data)
    await waitFor(() => expect(record()).toMatchObject({ qty: '50', total: 500 }))
  },
)

test.each([
  ['half a code is still in its box', "[all] = [all] + [code]; [code] = ''", 'A1', { code: 'A1', all: '' }],
  ['a text that is as it was counts once', '[all] = [all] + [code]', '5', { code: '5', all: '5' }],
])('when the phone has ended the app, %s', async (_, script, text, expected) => {
  await open([field('code'), field('all')], { eventexpressionstring: `[code].change(){ ${script} }` })
  if (text === '5') await forms.change('code', text)
  await type('code', `${text}6`)
  await fireEvent.changeText(screen.getByTestId('code'), text)
  forms.endApp()
  await act(() => forms.signIn())
  await act(() => new Promise((done) => setTimeout(done, 10)))
  await act(() => screenForm().work.ended())
  expect(globValue.data).toEqual(expected)
})

test('Enter, and text that is typed on a locked box, lead to the next box of a list of rows that can be typed in', async () => {
  const widgetconfig =
    "{type: 'list', showFields: [{position: '1', datatype: 'input'}, {position: '2', datatype: 'input'}]}"
  const lines = rowsGroup('lines', { widgetconfig })
  const boxes = ['kg', 'note'].map((name, at) => field(`lines.${name}`, { themepositionno: `${at + 1}` }))
  const loadexpressionstring =
    "function lock() { if ([lines.kg] == '0') { [lines.kg].disable() } } repeatFunction('lines', 'lock')"
  await open([lines, ...boxes], { loadexpressionstring }, { lines: [{ kg: '5' }, { kg: '0' }, { kg: '7' }] })
  const visited: string[] = []
  const names = screen.getAllByTestId(/^lines\./).map(({ props }) => props.testID as string)
  for (const name of names.filter((name) => name !== 'lines.1.kg')) onFocusAsked(name, () => visited.push(name))
  for (const name of names) await fireEvent(screen.getByTestId(name), 'submitEditing')
  expect(visited).toEqual(['lines.0.note', 'lines.1.note', 'lines.2.kg', 'lines.2.note'])
  const press = (name: string, nativeEvent: Dict) => screen.getByTestId(name).props.onKeyPress?.({ nativeEvent })
  press('lines.0.kg', { key: '5' })
  for (const command of [{ key: 'Tab' }, { key: ' ' }, { key: 'c', ctrlKey: true }]) press('lines.1.kg', command)
  expect(visited).toHaveLength(4)
  press('lines.1.kg', { key: '5' })
  expect(visited.slice(4)).toEqual(['lines.1.note'])
})

test('a row that a script adds to a long list, and leads to, is drawn at once', async () => {
  const lines = rowsGroup('lines', { widgetconfig })
  const eventexpressionstring = "[code].change(){ fillGroupByData({ 0: { n: 60 } }, 'lines'); focusMobile('lines.kg') }"
  const rows = Array.from({ length: 60 }, (_, n) => ({ n }))
  await open(
    [lines, field('lines.kg', { themepositionno: '1' }), field('code')],
    { eventexpressionstring },
    { lines: rows },
  )
  const isDrawn = (at: number) => !!screen.queryByTestId(`lines.${at}.kg`)
  expect([0, 45, 60].map(isDrawn)).toEqual([true, false, false])
  await act(() => forms.change('code', 'A'))
  expect([0, 25, 60].map(isDrawn)).toEqual([true, false, true])
})

test('Enter leads on down the rows of an open row, also when a script has followed the one before', async () => {
  const ports = rowsGroup('boxes.ports', { widgetconfig })
  const fields = [rowsGroup('boxes'), field('boxes.name'), ports, field('boxes.ports.code', { themepositionno: '1' })]
  await forms.open(
    [...fields, field('a')],
    { eventexpressionstring: "[boxes.ports.code].change(){ [a] = 'x'; }" },
    { boxes: { 0: { name: 'A', ports: { 0: { id: '1' }, 1: { id: '2' }, 2: { id: '3' } } } } },
  )
  openRow(screenForm(), fields[0], 0)
  await showOpenRow()
  const names = screen.getAllByTestId(/ports\.\d\.code$/).map(({ props }) => props.testID as string)
  const visited: string[] = []
  for (const name of names) onFocusAsked(name, () => visited.push(name))
  for (const name of names.slice(0, 2)) {
    await type(name, 'C')
    await fireEvent(screen.getByTestId(name), 'submitEditing')
    await act(settled)
  }
  expect(visited).toEqual(names.slice(1))
})

test('what a script hides in one of the rows within an open row is gone there alone', async () => {
  const template = {
    widgetconfig: "{type:'list',showFields:[{position:'1',datatype:'input'},{position:'2',datatype:'input'}]}",
  }
  const fields = [
    rowsGroup('boxes'),
    field('boxes.name'),
    rowsGroup('boxes.parts', template),
    field('boxes.parts.left', { themepositionno: '1' }),
    field('boxes.parts.why', { themepositionno: '2' }),
  ]
  const eventexpressionstring =
    "[boxes.parts.left].change(){ if ([boxes.parts.left] != '0') { [boxes.parts.why].hide() } }"
  await open(
    fields,
    { eventexpressionstring },
    { boxes: { 0: { name: 'A', parts: { 0: { id: '1' }, 1: { id: '2' } } } } },
  )
  openRow(screenForm(), fields[0], 0)
  await showOpenRow()
  const [first, second] = screen.getAllByTestId(/why$/).map(({ props }) => props.testID as string)
  await type(String(screen.getAllByTestId(/left$/)[0].props.testID), '5')
  await fireEvent(screen.getAllByTestId(/left$/)[0], 'blur')
  await act(settled)
  expect([screen.queryByTestId(first), !!screen.queryByTestId(second)]).toEqual([null, true])
})

test.each([
  ['what is typed next goes into the one behind it', '', ['value']],
  ['the rest of a word goes nowhere else', 'half a wo', []],
])('a script hides the box that has the focus: %s', async (_, text, expected) => {
  const names = ['kind', 'why', 'more', 'value']
  const fields = names.map((name) => field(name))
  await open(fields, { eventexpressionstring: '[kind].change() { [why].hide(); [more].hide() }' })
  const visited: string[] = []
  for (const name of names) onFocusAsked(name, () => visited.push(name))
  const boxes = TextInput.prototype as unknown as TextInputInstance
  const isFocused = jest.spyOn(boxes, 'isFocused').mockImplementation(function (this: any) {
    return this.props.testID === 'why'
  })
  const why = screen.getByTestId('why')
  await fireEvent(why, 'focus')
  if (text) await fireEvent.changeText(why, text)
  await act(() => forms.change('kind', 'b'))
  await act(() => new Promise((done) => setTimeout(done, 20)))
  await waitFor(() => expect(visited).toEqual(expected))
  isFocused.mockRestore()
})

test.each([
  ['opens another tab', 'activeTab(1)', 'half a word'],
  ['takes the tab away', 'hideTab(0)', ''],
])('a script %s in which somebody writes', async (_, script, kept) => {
  const tab = (name: string) => field(name, { datatype: 'group', recordtype: 'row', tabname: name.toUpperCase() })
  await open([field('kind'), tab('a'), field('a.why'), tab('b'), field('b.more')], {
    eventexpressionstring: `[kind].change() { ${script} }`,
  })
  await type('a.why', 'half a wo')
  await act(() => forms.change('kind', 'b'))
  if (kept) await fireEvent.changeText(screen.getByTestId('a.why'), kept)
  await waitFor(() => expect(screen.getByTestId('b.more')).toBeTruthy())
  await act(settled)
  expect(globValue.data.a.why).toBe(kept)
})

test('a script opens another tab while somebody chooses a day: that waits for the choice', async () => {
  const tab = (name: string) => field(name, { datatype: 'group', recordtype: 'row', tabname: name.toUpperCase() })
  await open([field('kind'), tab('a'), field('a.day', { datatype: 'date' }), tab('b'), field('b.more')], {
    eventexpressionstring: '[kind].change() { activeTab(1) }',
  })
  await fireEvent.press(screen.getByTestId('a.day'))
  const [day] = await screen.findAllByTestId(/^day-.*-15$/)
  await act(() => forms.change('kind', 'b'))
  expect(screen.queryByTestId('b.more')).toBeNull()
  await fireEvent.press(day)
  await waitFor(() => expect(screen.getByTestId('b.more')).toBeTruthy())
  expect(globValue.data.a.day).toMatch(/-15/)
})

test('a script that has hidden a box and still waits for the server does not lead away whoever types in it', async () => {
  await open([field('why'), field('more')])
  const visited = jest.fn()
  onFocusAsked('more', visited)
  const boxes = TextInput.prototype as unknown as TextInputInstance
  const isFocused = jest.spyOn(boxes, 'isFocused').mockReturnValue(true)
  const why = screen.getByTestId('why')
  await fireEvent(why, 'focus')
  Object.assign(globValue.expression!, { whyhideShow: 'hide' })
  await fireEvent.changeText(why, '5')
  await act(() => new Promise((done) => setTimeout(done, 20)))
  expect(visited).not.toHaveBeenCalled()
  expect(why).toHaveDisplayValue('5')
  isFocused.mockRestore()
})

test('rows under titles, in an order of their own, are still themselves', async () => {
  const fields = [rowsGroup('lines', { jsonconfig: "{config: {groupField: 'kind'}}" }), field('lines.text')]
  const lines = [
    { kind: 'b', text: 'first', ordernumber: 2 },
    { kind: 'a', text: 'second' },
    { kind: 'b', text: 'third', ordernumber: 1 },
  ]
  await open(fields, {}, { lines })
  expect(screen.getAllByTestId(/^lines\.\d\.text$/).map(({ props }) => props.testID)).toEqual(
    [2, 0, 1].map((index) => `lines.${index}.text`),
  )
  expect(screen.getByTestId('lines.2.text')).toHaveTextContent(/third$/)
})

test.each<[string, ScreenConfig, Dict | undefined]>([
  ['as the form names it', {}, { labelname: 'save' }],
  [
    'as its own options want it',
    { widget: { saveButtonStyle: {} }, jsonConfig: { saveButtonStyle: { labelname: 'own' } } },
    { labelname: 'own' },
  ],
  [
    'the template has the last word',
    { widget: { saveButtonStyle: { labelname: 'Search' } }, jsonConfig: { saveButtonStyle: { labelname: 'own' } } },
    { labelname: 'Search' },
  ],
  [
    'that of an indicator method too',
    { widget: {}, methodWidget: { saveButtonStyle: { rendertype: 'slide' } } },
    { rendertype: 'slide' },
  ],
])('the save button: %s', (_, config, expected) => {
  const save = field('savebutton_sys', { datatype: 'button', labelname: 'save' })
  const parts = formParts({ ...config, showFields: [field('a'), field('dtl.b'), save] })
  expect(parts.save).toMatchObject(expected!)
  expect(parts.fields.map(({ paramrealpath }) => paramrealpath)).toEqual(['a'])
})

test('groups share one tab bar; each stands in its place without one, or in the way of the whole form', () => {
  const groups = ['a', 'b', 'c', 'd'].map((path) =>
    rowsGroup(path, path > 'a' ? { tabname: path < 'd' ? path : 'c' } : {}),
  )
  const shownAs = (widget: Dict, state?: Dict) =>
    groups.map((group) => presenterOf(group, { groupNames: groups, widget }, state))
  expect(shownAs({})).toEqual(['place', 'tabs', undefined, undefined])
  expect(shownAs({}, { bhideShow: 'hide' })).toEqual(['place', undefined, 'tabs', undefined])
  expect(shownAs({ isRowsSlide: '1', sliderRows: '1' })).toEqual(['carousel', undefined, undefined, undefined])
  expect(shownAs({ dtlType: 'onePage' })).toEqual(['page', undefined, undefined, undefined])
})

const dressed = async (code: string, fields: FieldMeta[], data: Dict = {}, more: Dict = {}) => {
  await forms.open(fields, more, data)
  const config = { ...globValue.mainConfig!, widget: getWidgets(code) }
  await show(<FormScreen config={config} />)
}
const at = (position: number, more: FieldMeta = {}) =>
  field(`at${position}`, { themepositionno: String(position), ...more })

test.each([
  // With a cover that leads back, with a title of their own, and with neither.
  ['BP_theme23', [at(2)]],
  ['BP_theme44', [at(3), at(4)]],
  ['BP_theme72', [at(4)]],
  ['BP_theme20', [at(2)]],
  ['BP_theme61', [at(2)]],
])('%s hides the title bar: there is a way out, whichever of its fields the form has', async (code, fields) => {
  forms.navigator.screenBelow.mockReturnValue({})
  await dressed(code, fields)
  await fireEvent.press(screen.getByLabelText(/^(Буцах|back)$/i))
  expect(forms.navigator.back).toHaveBeenCalled()
  forms.navigator.screenBelow.mockReset()
})

test('where a form lacks a field that shares its line, the others stay where they are', async () => {
  const line = { showFields: ['1', '2', '3'].map((position) => ({ position, columnwidth: '33.3' as const })) }
  const fields = ['1', '3'].map((position) => ({ ...field(position), position }))
  const blocks = blocksOf(fields, line, false)
  expect(blocks.flatMap(({ fields }) => fields.map(({ id }) => id))).toEqual(['1', 'place 2', '3'])
})

test('lines beside a portrait keep their room for it when the form has none of them', () => {
  const portrait = { position: '1', columnwidth: '16' as const, viewStyle: { height: 0 } }
  const lines = ['2', '3'].map((position) => ({ position, viewStyle: { minHeight: 24 } }))
  const heights = (position: string) =>
    blocksOf([{ ...field('own'), position }], { showFields: [portrait, ...lines] }, false).flatMap(({ fields }) =>
      fields.map(({ id, viewStyle }) => [id, viewStyle?.minHeight]),
    )
  expect(heights('1')).toEqual([
    ['own', undefined],
    ['place 2', 24],
    ['place 3', 24],
  ])
  expect(heights('3').map(([id]) => id)).toEqual(['place 1', 'own'])
})

test('a band begins behind the title of its form only where it stands below that, and not below rows', async () => {
  await dressed('BP_theme29', [at(3), rowsGroup('lines', { isshowadd: '1', themepositionno: '4' }), at(5)])
  const reaching = screen.container.queryAll(({ props }) => Number(StyleSheet.flatten(props.style)?.top) < 0)
  expect(reaching).toHaveLength(1)
})

test('on the band at the head of a form it can be read what is to be chosen, what a script has locked, and what is missing', async () => {
  globValue.themeStyle = Theme2
  const ink = { color: textOn(Colors.DEFAULT_GRADIENT_COLORS.at(-1)!) }
  const choice: FieldMeta = { lookuptype: 'combo', lookupmetadataid: 'list', isrequired: '1' }
  await dressed('BP_theme4', [at(2, { isrequired: '1' }), at(3, choice)])
  expect(within(screen.getByTestId('at3')).getByText(/Сонгох|choose/i)).toHaveStyle(ink)
  await act(async () => showMissing(screenForm()))
  // On a light ground of its own.
  for (const complaint of screen.getAllByRole('alert')) expect(complaint).toHaveStyle({ color: palette.danger })
  await dressed('BP_theme92', [at(3)], { at3: 'Bat' }, { loadexpressionstring: '[at3].disable();' })
  expect(screen.getByTestId('at3')).toHaveStyle(ink)
})

test.each<[string, string, FieldMeta, unknown, RegExp]>([
  ['the name of a tick', 'BP_theme61', { datatype: 'checkbox' }, '1', /^paid$/],
  ['a file', 'BP_theme61', { datatype: 'file' }, 'storage/contract.pdf', /^contract.pdf$/],
])('%s can be read on the band at the head of a form', async (_, template, more, value, text) => {
  globValue.themeStyle = Theme2
  await dressed(template, [at(2, { labelname: 'paid', ...more })], { at2: value })
  expect(screen.getByText(text)).toHaveStyle({ color: textOn(Colors.DEFAULT_GRADIENT_COLORS.at(-1)!) })
})

test('a number that stands alone is named', async () => {
  await dressed('BP_theme28', [at(8, { datatype: 'text', labelname: 'Counted' })], { at8: '12' })
  expect(screen.getByTestId('at8')).toHaveTextContent('Counted12')
})

test('a template that a company writes may number its slots', async () => {
  await forms.open([at(1)])
  const widget = getWidgets('', { widgetconfig: "{showFields: {'0': {position: '1'}}}" })
  Object.assign(globValue.mainConfig!, { widget })
  await show(<FormScreen config={globValue.mainConfig!} />)
  await fireEvent.changeText(screen.getByTestId('at1'), 'Bat')
  expect(screenForm().hasUnsaved()).toBe(true)
})

test.each([
  ['a picture is the first place', 'BP_theme3', [field('who'), field('head', { datatype: 'text' }), at(3)]],
  ['nothing has a place', 'BP_theme3', [field('who')]],
  ['only what has a place is drawn', 'BP_theme116', [at(3, { datatype: 'text' }), field('who')]],
])('a field can be filled in where %s', (_, code, showFields) => {
  const config = { widget: getWidgets(code), showFields, actiontype: 'update' }
  const who = formParts(config).fields.find(({ id }) => id === 'who')
  expect(who && switchItems(who, config)).toBe('RenderInput')
})

test('the sum and the buttons of a basket stay in reach below its rows', () => {
  const lines = rowsGroup('lines')
  const parts = formParts({
    widget: getWidgets('BP_theme13'),
    showFields: [field('note'), lines, field('lines.qty'), at(3), at(4)],
  })
  expect([parts.fields, parts.atFoot].map((fields) => fields.map(({ id }) => id))).toEqual([
    ['note', 'lines'],
    ['at3', 'at4'],
  ])
})

test('the filters of a list to pick from are within reach, also where it has them in a panel', async () => {
  const filter = column('code', { labelname: 'Code', iscriteria: '1', isadvanced: '1' })
  forms.server.answers.META_DATA_MOBILE_004 = success(listMetadata([column('name'), filter]))
  await forms.open([rowsGroup('lines'), lookup('lines.item')])
  await showRowsModelPopup(screenForm(), forms.fieldAt('lines'))
  const { group, list } = offeredRows(screenForm())!
  await show(<AddRow route={{ params: { form: screenForm(), fieldConfig: group, rowsconfigData: list as never } }} />)
  await fireEvent.press(screen.getByLabelText(translate('filter')))
  expect(screen.getByPlaceholderText('Code')).toBeTruthy()
})

test('a list to pick from counts the rows that have something of it, and none in which nothing is chosen', async () => {
  forms.server.answers.META_DATA_MOBILE_004 = success(listMetadata([column('name')]))
  await forms.open([rowsGroup('lines'), lookup('lines.item')], {}, { lines: [{ item: '3' }, { item: '' }] })
  await showRowsModelPopup(screenForm(), forms.fieldAt('lines'))
  const { group, list } = offeredRows(screenForm())!
  await show(<ProcessDtlAddRows dtlConfig={group} configAndData={list as never} />)
  screen.getByText('Сонгосон: 1')
  await act(() => comboCheckItemProcess(screenForm(), { ...(list.data as Dict[])[0], checkType: true }, group))
  screen.getByText('Сонгосон: 2')
})

test('a list to pick from writes its values as its own columns say, whatever the form calls by the same names', async () => {
  forms.server.answers.META_DATA_MOBILE_004 = success(
    listMetadata([column('price', { datatype: 'bigdecimal' }), column('sold', { datatype: 'date' })]),
  )
  forms.server.answers.PL_MDVIEW_004 = success({ 0: { id: '1', price: 1200, sold: '2026-12-24 00:00:00' } })
  await forms.open([field('sold'), rowsGroup('lines'), lookup('lines.item')])
  await showRowsModelPopup(screenForm(), forms.fieldAt('lines'))
  const { group, list } = offeredRows(screenForm())!
  await show(<ProcessDtlAddRows dtlConfig={group} configAndData={list as never} />)
  await act(() => settled())
  expect([screen.queryByText('1,200.00'), screen.queryByText('2026-12-24')]).not.toContain(null)
})
