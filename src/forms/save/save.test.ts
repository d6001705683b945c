import * as network from 'expo-network'
import { onFocusAsked } from '@/controls/field'
import { chosenValues } from '@/controls/input'
import { addBasketItem } from '@/core/basket'
import { CustomAlert } from '@/core/dialogs'
import { globValue, setGlobValue } from '@/core/globValue'
import { setOpening } from '@/core/opening'
import { serverData } from '@/core/request'
import { loginUserInfo, setLoginUserInfo } from '@/core/sessionUser'
import { AppStore, setHeaderTitleAction } from '@/core/store'
import type { Dict, FieldMeta, MenuItem } from '@/core/types'
import { equals, stopInterval } from '@/core/values'
import { endSession } from '@/session'
import { refusal, success, until } from '@/session/testServer'
import {
  addRow,
  comboCheckItemProcess,
  formPlace,
  giveUpForms,
  openNewRow,
  refreshForm,
  resumeForm,
  rowEditorPlace,
  rowPlace,
  runProcess,
  saveButton,
  saveForm,
  screenForm,
  showRowsModelPopup,
} from '..'
import { rowComplaints } from '../missing'
import { pressInForm } from '../press'
import { rowsOf } from '../rowGroup'
import { groupNow } from '../rows/openGroups'
import { openRow } from '../rows/rowEditor'
import { field, lookup, rowsGroup, type TestForms, testForms } from '../testForms'

let forms: TestForms
beforeAll(async () => {
  forms = await testForms()
})
afterAll(() => forms.server.close())
beforeEach(() => forms.reset())

/** Takes its time: it asks the server before it computes. */
const slowDouble = "[a].change(){ getcombovalue(1, {lookupmetadataid: 'list', valuefield: 'ID'}); [sum] = [a] * 2 }"
const later = (milliseconds: number) => new Promise((done) => setTimeout(done, milliseconds))
const saved = () => forms.sent().filter(([command]) => command === 'SAVE_001')
const succeeded = ['success', 'success']
const lost = ['error', 'saveAnswerLost']

test('a form is saved once, whole and after what is under way, and then left', async () => {
  const fields = [field('a'), field('at', { datatype: 'time' }), rowsGroup('dtl'), field('dtl.q'), field('sum')]
  await forms.open(fields, { eventexpressionstring: slowDouble }, { dtl: [{ q: '1' }, { q: '' }] })
  await forms.change('at', '09:30')
  void forms.change('a', '4')
  await Promise.all([saveButton(screenForm()), saveButton(screenForm())])
  expect(saved()).toEqual([
    ['SAVE_001', { a: '4', at: '1999-01-01 09:30:00', dtl: { 0: { q: '1' }, 1: {} }, sum: '8' }],
  ])
  expect([forms.told(), forms.navigator.back.mock.calls]).toEqual([[succeeded], [[{ refresh: true }]]])
})

test('a button whose script is at work sends nothing twice; after that it can be pressed again', async () => {
  await forms.open([field('a'), field('pay', { datatype: 'button' })], {
    eventexpressionstring: "[pay].change(){ runprocessvalue('PAY', 'a@a', 'id') }",
  })
  await forms.change('a', '5')
  forms.server.answers.PAY = success({ id: '1' })
  const press = () => formPlace(screenForm()).press!(forms.fieldAt('pay'))
  const paid = () => forms.sent().filter(([command]) => command === 'PAY')
  await Promise.all([press(), press()])
  expect(paid()).toEqual([['PAY', { a: '5' }]])
  await press()
  expect(paid()).toHaveLength(2)
  // Nor does a save ask for another press when the answer was lost.
  delete forms.server.answers.PAY
  await press()
  await saveButton(screenForm())
  expect([saved().length, forms.told().at(-1)]).toEqual([1, succeeded])
})

test('a save waits for what scripts call for last, and for totals after a row was added', async () => {
  const fields = [field('a'), field('b'), field('total'), rowsGroup('dtl'), field('dtl.q')]
  await forms.open(fields, {
    eventexpressionstring: "[a].change(){ [b] = [a]; changeTrigger('b') } [b].change(){ [b] = [b] + '!' }",
    loadexpressionstring:
      "for (var i = 0; i < 9; i++) { getcombovalue(1, {lookupmetadataid: 'list', valuefield: 'ID'}) } [total] = sum([dtl.q])",
  })
  openNewRow(screenForm(), forms.fieldAt('dtl'))
  const place = rowEditorPlace(screenForm())
  await place.commit(forms.fieldAt('dtl.q'), { q: '7' })
  void addRow(screenForm())
  void forms.change('a', 'x')
  await later(5)
  await saveButton(screenForm())
  expect(saved()[0][1]).toEqual({ a: 'x', b: 'x!', total: '7', dtl: { 0: { q: '7' } } })
})

test.each([
  ['that has taken the rows of the basket empties it', "getbasketdata('dtl')", 0],
  ['of another kind leaves the basket to the user', '', 1],
])('a saved form %s', async (_, loadexpressionstring, left) => {
  globValue.useLocalStorage = '1'
  addBasketItem({ id: '9', q: '2' })
  const fields = [field('a'), rowsGroup('dtl'), field('dtl.q')]
  // Another number: metadata are kept on the device too.
  await forms.open(fields, { loadexpressionstring }, {}, { actionmetadataid: `basket${left}` })
  await forms.change('a', '1')
  await saveButton(screenForm())
  expect(saved()[0][1]).toEqual({ a: '1', ...(!left && { dtl: { 0: { q: '2' } } }) })
  expect([globValue.basketItems.length, AppStore.getState().mainReducer.basketCount]).toEqual([left, left])
})

test.each<[what: string, texts: string, saved: Dict, told: unknown[]]>([
  [
    'settle are waited for',
    "[a].change(){ [a] = [a] + 1; if ([a] < 90) [a].trigger('change') }",
    { a: '90' },
    succeeded,
  ],
  [
    'never settle come to an end',
    "[a].change(){ [b] = [a] + 1; changeTrigger('b'); changeTrigger('b') } [b].change(){ [a] = [b] + 1; changeTrigger('a') }",
    { a: expect.anything(), b: expect.anything() },
    // On a slow machine their time is over before their number is.
    ['scriptBroken', expect.stringMatching(/endlessChanges|ran too long/)],
  ],
])('changes that call for each other and %s', async (_, eventexpressionstring, input, told) => {
  await forms.open([field('a'), field('b')], { eventexpressionstring })
  void forms.change('a', 1)
  await saveButton(screenForm())
  expect([saved().map(([, values]) => values), forms.told()[0]]).toEqual([[input], told])
})

test('an amount of 0 that a script has worked out is saved like one that was typed', async () => {
  const fields = [
    field('a'),
    field('due', { isrequired: '1', datatype: 'number' }),
    rowsGroup('dtl'),
    field('dtl.left'),
  ]
  await forms.open(
    fields,
    {
      eventexpressionstring: "[a].change(){ [due] = 5 - [a]; repeatFunction('dtl', 'count') }",
      varfncexpressionstring: 'function count(){ [dtl.left] = 0 }',
    },
    { due: '5', dtl: [{ left: '3' }] },
  )
  await forms.change('a', '5')
  await saveButton(screenForm())
  expect(saved()[0][1]).toEqual({ a: '5', due: '0', dtl: { 0: { left: '0' } } })
})

test('a box that a script has ticked, or that comes ticked, is saved like one that the user has ticked', async () => {
  forms.server.answers.GET_004 = success({ read: true, off: false, dtl: { 0: { on: true } } })
  const box = (path: string) => field(path, { datatype: 'boolean' })
  const fields = [box('read'), box('off'), box('worked'), field('text'), rowsGroup('dtl'), box('dtl.on')]
  const loadexpressionstring = '[worked] = 2 > 1; [text] = 2 > 1'
  await forms.open(fields, { actiontype: 'update', getdataprocesscode: 'GET_004', loadexpressionstring })
  await saveButton(screenForm())
  expect(saved()[0][1]).toEqual({ read: '1', worked: '1', text: 'true', dtl: { 0: { on: '1' } } })
})

test('what a server leaves out is empty for scripts, in records within the form and in rows as well', async () => {
  forms.server.answers.GET_004 = success({ place: { street: 'A' }, lines: { 0: { qty: '2' } } })
  forms.server.answers.PRICE = ({ parameters }) => success({ sum: JSON.stringify(parameters) })
  await forms.open(
    [
      field('note'),
      field('full'),
      field('place', { datatype: 'group', recordtype: 'row' }),
      ...['place.street', 'place.plan', 'gone.x'].map((path) => field(path)),
      rowsGroup('lines'),
      ...['lines.qty', 'lines.discount', 'lines.sum'].map((path) => field(path)),
    ],
    {
      actiontype: 'update',
      getdataprocesscode: 'GET_004',
      loadexpressionstring:
        "[full] = [place.street] + '|' + [place.plan] + '|' + [note] + '|' + ([place.plan].val() == ''); repeatFunction('lines', 'work')",
      varfncexpressionstring:
        "function work(){ [lines.sum] = runprocessvalue('PRICE', 'lines.qty@qty|lines.discount@discount|new@status', 'sum') }",
    },
  )
  expect(globValue.data.full).toBe('A|||true')
  expect(JSON.parse(globValue.data.lines[0].sum)).toEqual({ qty: '2', discount: '', status: 'new' })
})

test('rows that the script before a save removes are gone for what follows in it, and for the save', async () => {
  forms.server.answers.GET_004 = success({ dtl: { 0: { id: '7' }, 1: { id: '8' }, 2: { id: '9', q: '1' } } })
  await forms.open([field('left'), field('gone'), rowsGroup('dtl'), field('dtl.id'), field('dtl.q')], {
    actiontype: 'update',
    getdataprocesscode: 'GET_004',
    eventexpressionstring: '[dtl].remove(){ [gone] = [gone] + [dtl.id] }',
    saveexpressionstring: `while (getDetailRowCount('dtl') && !getRowsIndexValue('dtl', 0).q) { detailRowRemove('', 0, 'dtl') }
        [left] = getDetailRowCount('dtl')`,
  })
  await saveButton(screenForm())
  const [[, { left, gone, dtl }]] = saved()
  expect([left, gone]).toEqual(['1', '78'])
  expect(Object.values<Dict>(dtl).map(({ id, rowstate }) => [id, rowstate])).toEqual([
    ['9', undefined],
    ['7', 'removed'],
    ['8', 'removed'],
  ])
})

test('what a script requires in one row is asked for in that row', async () => {
  await forms.open(
    [rowsGroup('dtl'), field('dtl.kind'), field('dtl.why')],
    {
      eventexpressionstring:
        "[dtl.kind].change(){ if ([dtl.kind] == 'other') { [dtl.why].required() } else { [dtl.why].nonrequired() } }",
    },
    { dtl: [{ kind: 'a' }, { kind: 'b' }] },
  )
  const choose = (kind: string) =>
    rowPlace(screenForm(), forms.fieldAt('dtl'), globValue.data.dtl[1]).commit(forms.fieldAt('dtl.kind'), { kind })
  await choose('other')
  await saveButton(screenForm())
  expect([saved(), forms.told()]).toEqual([[], [['error', expect.stringContaining('dtl.why')]]])
  expect(rowComplaints(screenForm(), forms.fieldAt('dtl'))).toEqual([])
  await forms.confirm()
  expect(rowComplaints(screenForm(), forms.fieldAt('dtl')).map(({ index }) => index)).toEqual([1])
  await choose('b')
  await saveButton(screenForm())
  expect(saved()).toHaveLength(1)
})

test.each([
  ['that the server knows', { id: '1' }],
  ['that is new', {}],
])('what a script requires in one row of a row %s is asked for there, and in the open row', async (_, known) => {
  const eventexpressionstring =
    "[dtl.sub.kind].change(){ if ([dtl.sub.kind] == 'other') { [dtl.sub.why].required() } else { [dtl.sub.why].nonrequired() } }"
  const fields = [
    rowsGroup('dtl'),
    field('dtl.name'),
    rowsGroup('dtl.sub'),
    field('dtl.sub.kind'),
    field('dtl.sub.why'),
  ]
  const parts = () => ({ 0: { ...known, kind: 'a' }, 1: { kind: 'b' } })
  await forms.open(
    fields,
    { eventexpressionstring },
    {
      dtl: [
        { id: '1', sub: parts() },
        { id: '2', sub: parts() },
      ],
    },
  )
  const [dtl, sub] = ['dtl', 'dtl.sub'].map(forms.fieldAt)
  const choose = async (kind: string) => {
    openRow(screenForm(), dtl, 1)
    const row = rowsOf(groupNow(screenForm(), sub))[0]
    await rowPlace(screenForm(), sub, row).commit(forms.fieldAt('dtl.sub.kind'), { kind })
    await addRow(screenForm())
  }
  const complaints = (group: FieldMeta) => rowComplaints(screenForm(), group).map(({ index }) => index)
  await choose('other')
  await saveButton(screenForm())
  expect([saved(), forms.told()]).toEqual([[], [['error', expect.stringContaining('dtl.sub.why')]]])
  await forms.confirm()
  expect(complaints(dtl)).toEqual([1])
  openRow(screenForm(), dtl, 1)
  expect(complaints(sub)).toEqual([0])
  await addRow(screenForm())
  await choose('b')
  await saveButton(screenForm())
  expect(saved()).toHaveLength(1)
})

test('a row of a row is sent with the name of what it has chosen last, or with that which it has itself', async () => {
  const fields = [rowsGroup('dtl'), rowsGroup('dtl.sub'), lookup('dtl.sub.item')]
  const stored = { item: '1', name: 'A', itemcombo: { id: '1', name: 'A' } }
  const whole = { item: { id: '1', name: 'A' }, name: 'A' }
  const parts = [{ item: '1' }, stored, whole, { item: '2' }, { item: '2', name: 'own' }]
  await forms.open(fields, {}, { dtl: [{ id: '1', sub: { ...parts } }] })
  const [dtl, sub] = ['dtl', 'dtl.sub'].map(forms.fieldAt)
  openRow(screenForm(), dtl, 0)
  const item = forms.fieldAt('dtl.sub.item')
  for (const at of [0, 1, 2]) {
    const place = rowPlace(screenForm(), sub, rowsOf(groupNow(screenForm(), sub))[at])
    await place.commit(item, chosenValues(place, item, [{ id: '3', name: 'C' }]))
  }
  await addRow(screenForm())
  await saveButton(screenForm())
  const sent = Object.values<Dict>(saved()[0][1].dtl[0].sub)
  expect(sent.map(({ item, name }) => [item, name])).toEqual([
    ['3', 'C'],
    ['3', 'C'],
    ['3', 'C'],
    ['2', 'B'],
    ['2', 'own'],
  ])
})

test('a row of a row that is given its first choice again has the name of that', async () => {
  const parts = [{ item: '1' }, { item: '2', name: '' }]
  await forms.open(
    [rowsGroup('dtl'), rowsGroup('dtl.sub'), lookup('dtl.sub.item')],
    {},
    { dtl: [{ sub: { ...parts } }] },
  )
  const [dtl, sub, item] = ['dtl', 'dtl.sub', 'dtl.sub.item'].map(forms.fieldAt)
  for (const [id, name] of ['3C', '1A']) {
    openRow(screenForm(), dtl, 0)
    const place = rowPlace(screenForm(), sub, rowsOf(groupNow(screenForm(), sub))[0])
    await place.commit(item, chosenValues(place, item, [{ id, name }]))
    await addRow(screenForm())
    forms.server.answers.SAVE_001 = refusal('Завгүй')
    await saveForm(screenForm())
    const sent = Object.values<Dict>(saved().at(-1)![1].dtl[0].sub)
    expect(sent.map((part) => part.name)).toEqual([name, 'B'])
  }
})

test.each(['[dtl].hide()', 'hideTab(0)'])('a group that a script has hidden wants no row: %s', async (script) => {
  const fields = [field('note'), rowsGroup('dtl'), field('dtl.why', { isrequired: '1' })]
  await forms.open(fields, { loadexpressionstring: script }, { note: 'a' })
  await saveButton(screenForm())
  expect(saved()).toHaveLength(1)
})

test('a form that is filled in step by step is not saved without what an earlier step lacks', async () => {
  const step = (path: string) => field(path, { datatype: 'group', recordtype: 'row' })
  const fields = [step('one'), field('one.name', { isrequired: '1' }), step('two'), field('two.city')]
  await forms.open(fields, { loadexpressionstring: '[one].hide()' }, { two: { city: 'a' } })
  await saveButton(screenForm())
  expect([saved(), forms.told().at(-1)]).toEqual([[], ['error', expect.stringContaining('one.name')]])
})

test('what a script has hidden in a row, with all that is in it, is not asked for there', async () => {
  const required: FieldMeta = { isrequired: '1' }
  await forms.open(
    [
      rowsGroup('dtl'),
      field('dtl.kind'),
      field('dtl.why', required),
      rowsGroup('dtl.sub', required),
      field('dtl.sub.serial', required),
    ],
    {
      eventexpressionstring: "[dtl.kind].change(){ if ([dtl.kind] == 'none') { [dtl.why].hide(); [dtl.sub].hide() } }",
    },
    {
      dtl: [
        { kind: 'a', why: '1', sub: { 0: { serial: '5' } } },
        { id: '2', why: '1' },
        { id: '3', sub: { 0: { serial: '' } } },
      ],
    },
  )
  const choose = (index: number, kind: string) =>
    rowPlace(screenForm(), forms.fieldAt('dtl'), globValue.data.dtl[index]).commit(forms.fieldAt('dtl.kind'), { kind })
  await choose(2, 'none')
  await saveButton(screenForm())
  expect([saved(), forms.told()]).toEqual([[], [['error', expect.stringContaining('dtl.sub')]]])
  await forms.confirm()
  const lacking = { index: 1, text: expect.stringContaining('dtl.sub') }
  expect(rowComplaints(screenForm(), forms.fieldAt('dtl'))).toEqual([lacking])
  await choose(1, 'none')
  await saveButton(screenForm())
  expect(saved()).toHaveLength(1)
})

test('a record that could not be read is not saved before it is there', async () => {
  forms.server.answers.GET_004 = refusal('Завгүй')
  const fields = [field('a'), field('b'), rowsGroup('dtl'), field('dtl.q')]
  await forms.open(fields, { actiontype: 'update', getdataprocesscode: 'GET_004' }, { a: 'old' })
  await forms.change('a', 'typed')
  openNewRow(screenForm(), forms.fieldAt('dtl'))
  await rowEditorPlace(screenForm()).commit(forms.fieldAt('dtl.q'), { q: '2' })
  await addRow(screenForm())
  await saveButton(screenForm())
  forms.server.answers.GET_004 = success({ a: 'old', b: 'kept', dtl: { 0: { q: '1' } } })
  await saveButton(screenForm())
  expect(saved()).toEqual([])
  expect(forms.told().slice(-2)).toEqual([
    ['error', 'recordNotRead'],
    ['error', 'recordReadNow'],
  ])
  await saveButton(screenForm())
  expect(saved()[0][1]).toEqual({ a: 'typed', b: 'kept', dtl: { 0: { q: '1' }, 1: { q: '2' } } })
})

const none = refusal('Байхгүй')
const unreachable = () => undefined
test.each<[string, Dict, Dict | (() => undefined), Dict | (() => undefined), Dict[], string]>([
  ['is saved without them when the server has none', {}, none, none, [{ reason: 'typed' }], 'success'],
  ['is saved without them from a row, too', { id: '7' }, none, none, [{ reason: 'typed' }], 'success'],
  ['waits for them while the server cannot be reached', {}, unreachable, unreachable, [], 'recordNotRead'],
  [
    'waits where it had only failed',
    {},
    none,
    success({ post: '5' }),
    [{ reason: 'typed', post: '5' }],
    'recordReadNow',
  ],
])('a request that begins with the data of its user %s', async (_, row, first, later, expected, told) => {
  forms.server.answers.GET_004 = first
  const question = { 0: { code: 'GET_004', fieldpath: 'sessionuserid', parampath: 'userid' } }
  const more = { actiontype: '', getdataprocesscode: 'GET_004', meta_process_default_get: question }
  await forms.open([field('reason'), field('post', { isshow: '0' })], more, row)
  await forms.change('reason', 'typed')
  forms.server.answers.GET_004 = later
  await saveButton(screenForm())
  expect(forms.told().at(-1)?.[1]).toBe(told)
  if (!saved().length) await saveForm(screenForm())
  expect(saved().map(([, input]) => input)).toEqual(expected)
})

test.each<[string, string, Dict]>([
  ['ticked rows', 'id', { 0: { id: '5' }, 1: { id: '6' } }],
  ['the row of a list', 'orderid', { id: '5', stateCriteria: { customerid: equals('3') } }],
])('a form for %s is not saved while the server refuses to give that', async (_, parampath, json) => {
  forms.server.answers.GET_004 = refusal('Түгжигдсэн')
  const question = { 0: { code: 'GET_004', fieldpath: 'id', parampath } }
  const more = { actiontype: '', getdataprocesscode: 'GET_004', meta_process_default_get: question }
  await forms.open([field('note')], more, json, { trgparam: 'customerid', srcparam: 'customerid' })
  await forms.change('note', 'typed')
  for (const _ of 'ab') await saveForm(screenForm())
  expect(saved()).toEqual([])
})

test.each(['1', 1, true])('a form that wants it asks first: %p', async (isconfirm) => {
  await forms.open([field('a')], { isconfirm }, { a: '1' })
  await saveButton(screenForm())
  expect([saved(), forms.told()]).toEqual([[], [['хадгалах үйлдлийг хийх үү', 'warning']]])
  forms.confirm()
  await until(() => forms.navigator.back.mock.calls.length)
  expect(saved()).toHaveLength(1)
})

const required: FieldMeta = { isrequired: '1' } as const
test.each<[string, Dict, (() => unknown) | undefined, number, unknown[]]>([
  ['a required value is missing', {}, undefined, 0, ['error', 'b талбарын утга хоосон байна']],
  ['the script objects', { saveexpressionstring: '[b] = 1; return false' }, undefined, 0, []],
  [
    'the server refuses',
    { b: '1' },
    () => (forms.server.answers.SAVE_001 = refusal('Давхардсан')),
    1,
    ['error', 'Давхардсан'],
  ],
  [
    'it refuses without a reason',
    { b: '1' },
    () => (forms.server.answers.SAVE_001 = refusal('')),
    1,
    ['error', 'requestError'],
  ],
  [
    'there is no connection',
    { b: '1' },
    () => jest.spyOn(network, 'getNetworkStateAsync').mockResolvedValueOnce({ isConnected: false }),
    0,
    ['error', 'notSavedOffline'],
  ],
  ['the answer says neither', { b: '1' }, () => (forms.server.answers.SAVE_001 = { result: {} }), 1, lost],
  ['no answer comes', { b: '1' }, () => delete forms.server.answers.SAVE_001, 1, lost],
])('nothing is called a success and the form stays when %s', async (_, given, prepare, count, told) => {
  const { b, ...more } = given
  await forms.open([field('a'), field('b', required)], more, { a: 'typed', b })
  prepare?.()
  await saveButton(screenForm())
  await later(30)
  expect(saved()).toHaveLength(count)
  expect(forms.told().flat()).toEqual(told)
  expect([globValue.data.a, forms.navigator.back.mock.calls]).toEqual(['typed', []])

  forms.server.answers.SAVE_001 = success({ id: '1' })
  if (!b) return
  await saveButton(screenForm())
  if (told === lost) {
    // It may be saved: only who says so saves it again.
    expect([saved().length, forms.told().at(-1)?.[1]]).toEqual([1, 'savedPerhaps'])
    forms.confirm()
    await until(() => forms.told().length > 2)
  }
  expect(forms.told().at(-1)).toEqual(succeeded)
})

test('what was chosen without a network is not saved with the price of the choice before, unless the user says so', async () => {
  const price = ({ parameters }: Dict) => success(`${parameters.product}0`)
  forms.server.answers.PRICE_004 = price
  const eventexpressionstring = "[product].change(){ [price] = getprocessparam('PRICE_004', 'product@product') }"
  await forms.open([field('product'), field('price')], { eventexpressionstring })
  await forms.change('product', '1')
  delete forms.server.answers.PRICE_004
  await forms.change('product', '5')
  await saveButton(screenForm())
  expect([saved(), forms.told().at(-1)]).toEqual([[], [expect.anything(), expect.stringContaining('product')]])
  // Lost as well: the next question is about both. Who types the same once more still wants the price.
  const answer = forms.server.answers.SAVE_001
  delete forms.server.answers.SAVE_001
  forms.confirm()
  await until(() => screenForm().isInDoubt)
  expect(formPlace(screenForm()).countsTyping!(forms.fieldAt('product'))).toBe(true)
  // A page of a server on the way is no answer either.
  forms.server.answers.PRICE_004 = '<html><h1>502 Bad Gateway</h1></html>' as never
  await forms.change('product', '6')
  await saveButton(screenForm())
  expect(forms.told().at(-1)?.[1]).toMatch(/\n\n.*product/)
  Object.assign(forms.server.answers, { PRICE_004: price, SAVE_001: answer })
  await forms.change('product', '5')
  await saveButton(screenForm())
  expect(forms.told().at(-1)?.[1]).toBe('savedPerhaps')
  forms.confirm()
  await until(() => saved().length === 2)
  expect(saved()[1][1]).toEqual({ product: '5', price: '50' })
})

test.each([
  ['a server that is not reached', 'fillGroupByDv', undefined],
  ['one that refuses', 'fillGroupByDv', refusal('Busy')],
  ['an indicator that is refused', 'fillGroupByIndicator', refusal('Busy')],
])('rows that a script has given up for those of %s are not saved away without a question', async (_, fill, answer) => {
  const { answers } = forms.server
  const view = answers.PL_MDVIEW_004 as (asked: Dict) => Dict
  const eventexpressionstring = `[log].click(){ execProcess('LOG', 'copy@copy') }
    [copy].click(){ ${fill}('list', 'dtl', '', 'id@dtl.q', 'empty') }`
  const buttons = ['copy', 'log'].map((name) => field(name, { datatype: 'button' }))
  const fields = [...buttons, rowsGroup('dtl', { labelname: 'Pupils' }), field('dtl.q')]
  await forms.open(fields, { eventexpressionstring }, { dtl: { 0: { q: '1' }, 1: { q: '2' } } })
  answers.PL_MDVIEW_004 = (asked: Dict) => (asked.parameters.metaDataCode ? view(asked) : answer)
  answers.kpiIndicatorDataList = () => answer
  answers.LOG = success({})
  for (const name of ['copy', 'copy', 'log']) await forms.change(name, '1')
  await saveButton(screenForm())
  expect([saved(), forms.told().at(-1)]).toEqual([[], [expect.anything(), expect.stringContaining('Pupils')]])
  answers.PL_MDVIEW_004 = answers.kpiIndicatorDataList = view
  await forms.change('copy', '1')
  await saveButton(screenForm())
  expect(saved().map(([, { dtl }]) => Object.values<Dict>(dtl).map(({ q }) => q))).toEqual([['1', '2', '3']])
})

test('nor are those that the server refuses only when its user has said yes to the save', async () => {
  const { answers } = forms.server
  const view = answers.PL_MDVIEW_004 as (asked: Dict) => Dict
  const eventexpressionstring = "[class].change(){ fillGroupByDv('list', 'dtl', '', 'id@dtl.q', 'empty') }"
  const fields = [field('class'), rowsGroup('dtl', { labelname: 'Pupils' }), field('dtl.q')]
  await forms.open(fields, { eventexpressionstring, isconfirm: '1' }, { dtl: { 0: { q: '1' } } })
  let refuse = () => {}
  const answer = new Promise<Dict>((done) => (refuse = () => done(refusal('Busy'))))
  answers.PL_MDVIEW_004 = (asked: Dict) => (asked.parameters.metaDataCode ? view(asked) : answer)
  void forms.change('class', '2')
  await until(() => !rowsOf(globValue.data.dtl).length)
  void saveButton(screenForm())
  forms.confirm()
  refuse()
  await until(() => forms.told().length > 1)
  expect([saved(), forms.told().at(-1)]).toEqual([[], [expect.anything(), expect.stringContaining('Pupils')]])
})

test.each<[string, Dict, string, Dict?]>([
  ['where the server has none', success(), "fillGroupByDv('list', 'dtl', '', '', 'empty')"],
  ['where it says so by an empty list', success([]), "fillGroupByDv('list', 'dtl', '', '', 'empty')"],
  ['where there were none', refusal('Busy'), "fillGroupByDv('list', 'dtl', '', '', 'empty')", {}],
  ['that the form does not send', refusal('Busy'), "fillGroupByDv('list', 'seen', '', '', 'empty')"],
  [
    'where others have come another way',
    refusal('Busy'),
    "fillGroupByDv('list', 'dtl', '', '', 'empty'); addrowmobile('dtl', '5@q')",
  ],
])('nobody is asked about rows %s', async (_, answer, script, dtl = { 0: { q: '1' } }) => {
  const view = forms.server.answers.PL_MDVIEW_004 as (asked: Dict) => Dict
  forms.server.answers.PL_MDVIEW_004 = (asked: Dict) => (asked.parameters.metaDataCode ? view(asked) : answer)
  const fields = [field('copy', { datatype: 'button' }), rowsGroup('dtl'), field('dtl.q')]
  await forms.open(fields, { eventexpressionstring: `[copy].click(){ ${script} }` }, { dtl, seen: [{ q: '1' }] })
  await forms.change('copy', '1')
  await saveButton(screenForm())
  expect(saved()).toHaveLength(1)
})

test.each([
  ['nothing but questions', "runprocessvalue('WHO_004', 'a@a', 'id')", true],
  ['a payment', "runprocessvalue('PAY', 'a@a', 'id')", false],
  [
    'a question behind a payment',
    "runprocessvalue('PAID', 'a@a', 'id'); runprocessvalue('WHO_004', 'a@a', 'id')",
    false,
  ],
  [
    'a question about a row that has been added',
    "addrowmobile('rows', 'a@name'); runprocessvalue('WHO_004', 'a@a', 'id')",
    false,
  ],
])('Enter asks again where no answer has come, but pays and adds nothing twice: %s', async (_, script, canAsk) => {
  forms.server.answers.PAID = success({ id: '1' })
  await forms.open([field('a'), rowsGroup('rows'), field('rows.name')], {
    eventexpressionstring: `[a].change(){ ${script} }`,
  })
  await forms.change('a', '5')
  const { canAskAgain, countsTyping } = formPlace(screenForm())
  expect([canAskAgain!(forms.fieldAt('a')), countsTyping!(forms.fieldAt('a'))]).toEqual([canAsk, true])
})

test('what a form shows is saved, also where the text that it began with has got no answer', async () => {
  const loadexpressionstring = "[discount] = 0; runprocessvalue('OPENED', 'who@who', 'id')"
  const eventexpressionstring = '[who].change(){ [discount] = 10 }'
  await forms.open([field('who'), field('discount')], { loadexpressionstring, eventexpressionstring })
  await forms.change('who', '5')
  await saveButton(screenForm())
  expect(saved()).toEqual([['SAVE_001', { who: '5', discount: '10' }]])
})

test('who saves at once, while a script still waits for the price, is told first that it has not come', async () => {
  const eventexpressionstring = "[product].change(){ [price] = getprocessparam('PRICE_004', 'product@product') }"
  await forms.open([field('product'), field('price')], { eventexpressionstring }, { price: '10' })
  void forms.change('product', '5')
  await saveButton(screenForm())
  expect([saved(), forms.told().at(-1)]).toEqual([[], ['error', expect.stringMatching(/^Хадгалаагүй.*product/)]])
  await saveButton(screenForm())
  expect(saved()).toHaveLength(1)
})

describe('what a script warns of', () => {
  const pressSave = () => {
    const form = screenForm()
    return pressInForm(form, formPlace(form), { ...field('save'), defaultSave: '1' })
  }
  const warning = "alert('Much less than before', 'warning')"

  test.each([
    ['is read before the record goes: the next press saves', warning, [[], ['44']]],
    [
      'does not stop the save that the script itself asks for',
      `${warning}; clickButton('save'); await new Promise(function (done) { setTimeout(done, 50) })`,
      [['44'], ['44']],
    ],
    ['is no warning where the script does not call it that', "alert('Much less than before')", [['44'], ['44']]],
  ])('as the last box is left by the press on "Save" %s', async (_, script, expected) => {
    await forms.open([field('kg')], { eventexpressionstring: `[kg].change(){ ${script} }` })
    // The message stands there from then on, and is closed before the second press.
    const isBusy = jest.spyOn(CustomAlert, 'isBusy').mockReturnValue(true)
    void forms.change('kg', '44')
    const sent = []
    for (const _ of expected) {
      await pressSave()
      sent.push(saved().map(([, { kg }]) => kg))
      isBusy.mockRestore()
    }
    expect(sent).toEqual(expected)
  })

  test('and was read holds no save up, whatever the next change shows', async () => {
    const eventexpressionstring = `[kg].change(){ ${warning} } [note].change(){ blockMessageStart('Wait') }`
    await forms.open([field('kg'), field('note')], { eventexpressionstring })
    await forms.change('kg', '44')
    await forms.change('note', 'thin')
    const isBusy = jest.spyOn(CustomAlert, 'isBusy').mockReturnValue(true)
    await pressSave()
    isBusy.mockRestore()
    expect(saved()).toHaveLength(1)
  })

  test('whenever it works the form out does not hold up every save while a service is down', async () => {
    const loadexpressionstring = `${warning}; runprocessvalue('DOWN', 'note@note', 'id')`
    await forms.open([rowsGroup('dtl'), field('dtl.q'), field('note')], { loadexpressionstring }, { note: 'x' })
    openNewRow(screenForm(), forms.fieldAt('dtl'))
    await rowEditorPlace(screenForm()).commit(forms.fieldAt('dtl.q'), { q: '3' })
    await addRow(screenForm())
    await pressSave()
    expect(saved()).toHaveLength(1)
  })
})

test('nobody is asked about a sum for which the server is not needed, whatever else got no answer meanwhile', async () => {
  const eventexpressionstring =
    '[qty].change(){ await new Promise(function(done){ setTimeout(done, 500) }); [sum] = [qty] * 2 }'
  await forms.open([field('qty'), field('sum')], { eventexpressionstring })
  const change = forms.change('qty', '3')
  await expect(serverData('LIST', {}, '', { quiet: true })).rejects.toThrow()
  await change
  await saveButton(screenForm())
  expect(saved()).toEqual([['SAVE_001', { qty: '3', sum: '6' }]])
})

test('a total that was to be worked out without a network is worked out, and seen, before it is saved', async () => {
  const rate = success('2')
  forms.server.answers.RATE_004 = rate
  const loadexpressionstring = "[rate] = getprocessparam('RATE_004', 'note@note'); [total] = sum([dtl.q]) * [rate]"
  const fields = [rowsGroup('dtl'), ...['dtl.q', 'note', 'rate', 'total'].map((path) => field(path))]
  await forms.open(fields, { loadexpressionstring }, { note: 'x', dtl: { 0: { q: '1' } } })
  delete forms.server.answers.RATE_004
  openNewRow(screenForm(), forms.fieldAt('dtl'))
  await rowEditorPlace(screenForm()).commit(forms.fieldAt('dtl.q'), { q: '3' })
  await addRow(screenForm())
  forms.server.answers.RATE_004 = rate
  await saveButton(screenForm())
  expect([saved(), forms.told().at(-1)?.[1], globValue.data.total]).toEqual([[], 'workedOutNow', 8])
  await saveButton(screenForm())
  expect(saved()[0][1]).toMatchObject({ total: '8' })
})

test('what follows from a typed amount is saved as it was seen, also where a service that the load text asks is down', async () => {
  const loadexpressionstring = "runprocessvalue('DOWN', 'note@note', 'id'); [debt] = 0"
  const eventexpressionstring = '[pay].change(){ [debt] = 100 - [pay] }'
  const fields = [rowsGroup('dtl'), ...['dtl.q', 'note', 'pay', 'debt'].map((path) => field(path))]
  await forms.open(fields, { loadexpressionstring, eventexpressionstring }, { note: 'x' })
  openNewRow(screenForm(), forms.fieldAt('dtl'))
  await rowEditorPlace(screenForm()).commit(forms.fieldAt('dtl.q'), { q: '3' })
  await addRow(screenForm())
  await forms.change('pay', '30')
  await saveButton(screenForm())
  expect(saved().map(([, sent]) => sent)).toMatchObject([{ pay: '30', debt: '70' }])
})

test('the same in rows, which stay those that they are', async () => {
  const script = {
    varfncexpressionstring: 'function all(){ [dtl.debt] = 0 }',
    loadexpressionstring: "runprocessvalue('DOWN', 'note@note', 'id'); repeatFunction('dtl', 'all')",
    eventexpressionstring: '[dtl.pay].change(){ [dtl.debt] = 100 - [dtl.pay] }',
  }
  const fields = [rowsGroup('dtl'), ...['dtl.pay', 'dtl.debt', 'note'].map((path) => field(path))]
  await forms.open(fields, script, { note: 'x', dtl: { 0: { pay: '1' } } })
  openNewRow(screenForm(), forms.fieldAt('dtl'))
  await addRow(screenForm())
  const row = rowPlace(screenForm(), forms.fieldAt('dtl'), globValue.data.dtl[0])
  await row.commit(forms.fieldAt('dtl.pay'), { pay: '30' })
  const answer = forms.server.answers.SAVE_001
  forms.server.answers.SAVE_001 = refusal('Буруу')
  await saveButton(screenForm())
  expect(saved().map(([, sent]) => sent.dtl[0])).toEqual([{ pay: '30', debt: '70' }])
  await row.commit(forms.fieldAt('dtl.pay'), { pay: '40' })
  forms.server.answers.SAVE_001 = answer
  await saveButton(screenForm())
  expect(saved()[1][1].dtl[0]).toEqual({ pay: '40', debt: '60' })
})

test('a save waits for the record that the form is reading again, and does not undo what was changed elsewhere', async () => {
  forms.server.answers.GET_004 = success({ phone: 'old', note: '' })
  const fields = [field('phone'), field('note')]
  await forms.open(fields, { actiontype: 'update', getdataprocesscode: 'GET_004' }, { phone: 'old' })
  forms.server.answers.GET_004 = async () => {
    await later(100)
    return success({ phone: 'new', note: '' })
  }
  const reading = refreshForm(screenForm().config)
  await forms.change('note', 'typed')
  await saveButton(screenForm())
  expect(saved().map(([, sent]) => sent)).toEqual([{ phone: 'new', note: 'typed' }])
  await reading
})

test('when a colleague has deleted the record meanwhile, the list below looks again', async () => {
  await forms.open([field('id'), field('a')], { actiontype: 'update' }, { id: '9', a: 'typed' })
  forms.server.answers.SAVE_001 = refusal('Олдсонгүй')
  await saveButton(screenForm())
  expect(globValue.refreshwillback).toBe('1')
})

test('a record may have fields called like what answers have', async () => {
  await forms.open([field('error'), field('msg')], {}, { error: 'true', msg: 'The saw has stopped' })
  await saveButton(screenForm())
  expect(saved()).toMatchObject([['SAVE_001', { error: 'true', msg: 'The saw has stopped' }]])
})

test('who pays again after a lost answer sees first what the server has, and pays what was typed', async () => {
  const read = { 0: { metadatacode: 'GET_004', parampath: 'id', fieldpath: 'id' } }
  const bill = (balance: string) => success({ balance, dtl: { 0: { id: '1' } } })
  forms.server.answers.GET_004 = bill('100')
  const script = {
    varfncexpressionstring: 'function all(){ [dtl.pay] = [balance] }',
    loadexpressionstring:
      "[pay] = [balance]; [by.card] = [balance]; repeatFunction('dtl', 'all'); [rest] = [balance] - [pay]",
  }
  const fields = ['balance', 'pay', 'rest', 'by.card', 'dtl.pay'].map((path) => field(path))
  const groups = [field('by', { datatype: 'group', recordtype: 'row' }), rowsGroup('dtl')]
  await forms.open([...groups, ...fields], { actiontype: 'update', get_bp_code2: read, ...script }, { id: '5' })
  await forms.change('pay', '30')
  await forms.change('by.card', '20')
  const row = rowPlace(screenForm(), forms.fieldAt('dtl'), globValue.data.dtl[0])
  await row.commit(forms.fieldAt('dtl.pay'), { pay: '10' })
  delete forms.server.answers.SAVE_001
  await saveButton(screenForm())
  forms.server.answers.GET_004 = bill('70')
  await saveButton(screenForm())
  expect([saved().length, forms.told().at(-1)?.[1]]).toEqual([1, 'savedPerhaps'])
  const typed = { pay: '30', by: { card: '20' }, dtl: { 0: { pay: '10' } } }
  expect(globValue.data).toMatchObject({ balance: '70', rest: 40, ...typed })
})

test.each([
  ['has not arrived, its bills stay as they were filled in', [{ id: '1', pay: '50' }, { id: '2' }]],
  ['has arrived, the paid bill is gone', [{ id: '2' }]],
])('rows that were added stay, and when a payment whose answer was lost %s', async (_, left) => {
  let unpaid: Dict[] = [{ id: '1' }, { id: '2' }]
  forms.server.answers.PL_MDVIEW_004 = ({ parameters }) =>
    success(parameters.metaDataCode ? { 0: { id: '77' } } : { ...unpaid })
  forms.server.answers.GET_004 = success({ note: 'x' })
  const loadexpressionstring = "fillGroupByDv('bills', 'dtl', '', '', 'empty')"
  const fields = [field('note'), rowsGroup('dtl'), field('dtl.id'), field('dtl.pay')]
  const more = { actiontype: 'update', getdataprocesscode: 'GET_004', loadexpressionstring }
  await forms.open(fields, more, { id: '9' })
  const bill = rowPlace(screenForm(), forms.fieldAt('dtl'), globValue.data.dtl[0])
  await bill.commit(forms.fieldAt('dtl.pay'), { pay: '50' })
  openNewRow(screenForm(), forms.fieldAt('dtl'))
  await rowEditorPlace(screenForm()).commit(forms.fieldAt('dtl.pay'), { pay: '7' })
  await addRow(screenForm())
  delete forms.server.answers.SAVE_001
  await saveButton(screenForm())
  unpaid = unpaid.slice(-left.length)
  await saveButton(screenForm())
  expect(forms.told().at(-1)?.[1]).toBe('savedPerhaps')
  expect(rowsOf(globValue.data.dtl)).toMatchObject([...left, { pay: '7' }])
})

test('what follows from the amount is as typed, too, when a lost payment is made once more', async () => {
  const read = { 0: { metadatacode: 'GET_004', parampath: 'id', fieldpath: 'id' } }
  forms.server.answers.GET_004 = success({ balance: '100' })
  const script = {
    loadexpressionstring: '[pay] = [balance]; [debt] = 0',
    eventexpressionstring: '[pay].change(){ [debt] = [balance] - [pay] }',
  }
  const fields = ['balance', 'pay', 'debt'].map((path) => field(path))
  await forms.open(fields, { actiontype: 'update', get_bp_code2: read, ...script }, { id: '5' })
  await forms.change('pay', '30')
  const answer = forms.server.answers.SAVE_001
  delete forms.server.answers.SAVE_001
  await saveButton(screenForm())
  forms.server.answers.SAVE_001 = answer
  await saveButton(screenForm())
  forms.confirm()
  await until(() => saved().length === 2)
  expect(saved()[1]).toEqual(saved()[0])
})

test('a debt that the load text has begun anew, as the record was changed elsewhere, is not saved unseen', async () => {
  forms.server.answers.GET_004 = success({ balance: '100', phone: '1' })
  const script = {
    loadexpressionstring: '[pay] = [balance]; [debt] = 0',
    eventexpressionstring: '[pay].change(){ [debt] = [balance] - [pay] }',
  }
  const fields = ['balance', 'phone', 'pay', 'debt'].map((path) => field(path))
  await forms.open(fields, { actiontype: 'update', getdataprocesscode: 'GET_004', ...script }, { id: '5' })
  await forms.change('pay', '30')
  forms.server.answers.GET_004 = success({ balance: '100', phone: '2' })
  await refreshForm(screenForm().config)
  await saveButton(screenForm())
  expect([saved(), forms.told().at(-1)]).toEqual([[], ['error', 'recordReadNow']])
  await forms.change('debt', '70')
  await saveButton(screenForm())
  expect(saved()[0][1]).toMatchObject({ phone: '2', pay: '30', debt: '70' })
})

describe('a debt that the load text empties whenever the record is read', () => {
  const script = {
    loadexpressionstring: "runprocessvalue('RATE', 'balance@balance', 'id'); [debt] = 0",
    eventexpressionstring: '[pay].change(){ [debt] = [balance] - [pay] }',
  }
  const fields = [...['balance', 'pay', 'debt', 'dtl.q'].map((path) => field(path)), rowsGroup('dtl')]
  const open = () => forms.open(fields, { actiontype: 'update', getdataprocesscode: 'GET_004', ...script }, { id: '5' })
  const addPiece = async (q: string) => {
    openNewRow(screenForm(), forms.fieldAt('dtl'))
    await rowEditorPlace(screenForm()).commit(forms.fieldAt('dtl.q'), { q })
    await addRow(screenForm())
  }
  /** Its script works the debt out. */
  const payAnew = async () => {
    await forms.change('pay', '')
    await forms.change('pay', '30')
  }
  beforeEach(() => {
    forms.server.answers.RATE = success({ id: '1' })
    forms.server.answers.GET_004 = success({ balance: '100' })
  })

  test('can be worked out again, and saved, after a lost answer', async () => {
    await open()
    await forms.change('pay', '30')
    const answer = forms.server.answers.SAVE_001
    delete forms.server.answers.SAVE_001
    await saveButton(screenForm())
    forms.server.answers.SAVE_001 = answer
    await saveButton(screenForm())
    forms.confirm()
    await until(() => forms.told().at(-1)?.[1] === 'recordReadNow')
    await payAnew()
    await saveButton(screenForm())
    expect(forms.told().at(-1)?.[1]).toBe('savedPerhaps')
    forms.confirm()
    await until(() => saved().length === 2)
    expect(saved()[1][1]).toMatchObject({ pay: '30', debt: '70' })
  })

  test('can be worked out again, and saved, where the server never tells the ids of new rows', async () => {
    await open()
    await addPiece('3')
    await saveForm(screenForm())
    await addPiece('4')
    await forms.change('pay', '30')
    await saveButton(screenForm())
    expect([saved().length, forms.told().at(-1)?.[1]]).toEqual([1, 'recordReadNow'])
    await payAnew()
    await saveButton(screenForm())
    expect(saved()[1][1]).toMatchObject({ pay: '30', debt: '70' })
  })

  test('is saved at once where it was worked out again already', async () => {
    await open()
    await forms.change('pay', '30')
    await refreshForm(screenForm().config)
    expect(globValue.data.debt).toBe(0)
    await payAnew()
    await saveButton(screenForm())
    expect(saved()).toMatchObject([['SAVE_001', { pay: '30', debt: '70' }]])
  })

  test('has to be looked at once, where the record could not be read before', async () => {
    forms.server.answers.GET_004 = refusal('Завгүй')
    await open()
    await forms.change('pay', '30')
    forms.server.answers.GET_004 = success({ balance: '100' })
    await saveButton(screenForm())
    expect([saved(), forms.told().at(-1)?.[1]]).toEqual([[], 'recordReadNow'])
    await saveButton(screenForm())
    expect(saved()).toHaveLength(1)
  })
})

test.each([
  ['a stored record, as long as nobody can see what the server has', 'update'],
  ['a new one, when the next press has not reached the server', 'insert'],
])('after a lost answer nothing is saved unasked: %s', async (_, actiontype) => {
  const { answers } = forms.server
  const get_bp_code2 = actiontype === 'update' && { 0: { metadatacode: 'GET_004', parampath: 'id', fieldpath: 'id' } }
  answers.GET_004 = success({ balance: '100' })
  await forms.open([field('balance'), field('pay')], { actiontype, get_bp_code2 }, get_bp_code2 ? { id: '5' } : {})
  await forms.change('pay', '30')
  const answer = answers.SAVE_001
  delete answers.SAVE_001
  await saveButton(screenForm())
  // The connection is still away.
  delete answers.GET_004
  await saveButton(screenForm())
  expect(forms.told().at(-1)?.[1] === 'savedPerhaps').toBe(!get_bp_code2)
  if (!get_bp_code2) {
    jest.spyOn(network, 'getNetworkStateAsync').mockResolvedValueOnce({ isConnected: false })
    forms.confirm()
    await until(() => forms.told().at(-1)?.[1] === 'notSavedOffline')
    await later(30)
  }
  const before = forms.told().length
  Object.assign(answers, { GET_004: success({ balance: '70' }), SAVE_001: answer })
  await saveButton(screenForm())
  expect([saved().length, forms.told().slice(before)]).toEqual([1, [[expect.anything(), 'savedPerhaps']]])
})

test('a save that was answered is in doubt no longer', async () => {
  await forms.open([field('a')], { actiontype: 'update' }, { a: '1' })
  const answer = forms.server.answers.SAVE_001
  delete forms.server.answers.SAVE_001
  await saveButton(screenForm())
  forms.server.answers.SAVE_001 = answer
  // On the way to a record that hangs on this one.
  expect(await saveForm(screenForm())).toBe(true)
  await saveButton(screenForm())
  expect([saved().length, forms.told()]).toEqual([3, [lost, succeeded]])
})

test('a new record is not added a second time unasked on the way to something else', async () => {
  await forms.open([field('id'), field('a')], { actiontype: 'insert' }, { a: '1' })
  const answer = forms.server.answers.SAVE_001
  delete forms.server.answers.SAVE_001
  expect(await saveForm(screenForm())).toBe(false)
  forms.server.answers.SAVE_001 = answer
  await saveForm(screenForm())
  expect([saved().length, forms.told().at(-1)?.[1]]).toEqual([1, 'savedPerhaps'])
  forms.confirm()
  await until(() => saved().length > 1)
})

test('who needs a form saved while it is being saved hears how that has ended', async () => {
  const answer = forms.server.answers.SAVE_001
  for (const [given, isSaved] of [
    [answer, true],
    [refusal('Давхардсан'), false],
  ] as const) {
    await forms.open([field('a')], {}, { a: '1' })
    forms.server.answers.SAVE_001 = given
    void saveButton(screenForm())
    expect(await saveForm(screenForm())).toBe(isSaved)
  }
  expect(saved()).toHaveLength(2)
})

test('what is typed while the form is on its way is not saved with it', async () => {
  await forms.open([field('a'), field('b')], { actiontype: 'update' }, { a: '1' })
  forms.server.answers.SAVE_001 = () => {
    void forms.change('b', 'late')
    return success({ id: '1' })
  }
  await saveForm(screenForm())
  expect(screenForm().hasUnsaved()).toBe(true)
  forms.server.answers.SAVE_001 = success({ id: '1' })
  await saveForm(screenForm())
  expect([saved().map(([, { b }]) => b), screenForm().hasUnsaved()]).toEqual([[undefined, 'late'], false])
})

test('what a form lacks is not looked for on the next screen', async () => {
  await forms.open([field('b', required)])
  await saveButton(screenForm())
  globValue.mainConfig = undefined
  expect(() => forms.confirm()).not.toThrow()
})

test.each([
  ['', { id: '100' }],
  [' that comes in a list', [{ id: '100' }]],
])(
  'files and the checklist are linked to the record%s; what fails is said and tried again when asked',
  async (_, saved) => {
    forms.server.answers.SAVE_001 = success(saved)
    const files = { refmetagroupid: '9', isaddonfile: '1' }
    await forms.open([field('a')], files, { a: '1' }, { checkListParams: { logId: '3' } })
    globValue.uploadedfiles = [{ id: '51' }, { id: '52' }]
    forms.server.answers.ecmContentMapHdr_001 = refusal('')
    forms.server.answers.Create_MDRM_velmorant_001 = success({})
    await saveButton(screenForm())
    const entry = (contentId: string) => ({ contentId, refStructureId: '9', recordId: '100' })
    const link = ['ecmContentMapHdr_001', { ecmContentMapDtl: [entry('51'), entry('52')] }]
    expect(forms.sent()).toEqual([
      ['SAVE_001', { a: '1' }],
      link,
      ['Create_MDRM_velmorant_001', { logId: '3', trgrecordid: '100' }],
    ])
    expect(forms.told()).toEqual([['warning', 'linksNotSaved']])

    forms.server.answers.ecmContentMapHdr_001 = success({})
    await forms.confirm()
    expect([forms.sent().slice(3), forms.told().at(-1)]).toEqual([[link], succeeded])
  },
)

test.each<[string, Dict, string | undefined]>([
  ['a record that had one is linked by that', { id: '5', a: '1' }, '5'],
  ['the files of a new one are not said to be saved', { a: '1' }, undefined],
])('a server that gives no id of what it has saved: %s', async (_, data, recordId) => {
  const noted = jest.spyOn(console, 'warn').mockImplementation()
  const { SAVE_001 } = forms.server.answers
  Object.assign(forms.server.answers, { SAVE_001: success({}), ecmContentMapHdr_001: success({}) })
  await forms.open([field('id'), field('a')], { refmetagroupid: '9', actiontype: 'update' }, data)
  globValue.uploadedfiles = [{ id: '51', isNew: true }]
  await saveButton(screenForm())
  const links = forms
    .sent()
    .flatMap(([command, { ecmContentMapDtl }]) => (command === 'ecmContentMapHdr_001' ? ecmContentMapDtl : []))
  expect(links.map((link: Dict) => link.recordId)).toEqual(recordId ? [recordId] : [])
  expect([forms.told()[0], noted.mock.calls.length]).toEqual(
    recordId ? [succeeded, 0] : [['warning', 'linksNotSaved'], 1],
  )
  forms.server.answers.SAVE_001 = SAVE_001
  noted.mockRestore()
})

test('files that were linked at the second try are not linked again by the next save', async () => {
  await forms.open([field('a')], { refmetagroupid: '9', actiontype: 'update' }, { a: '1' })
  globValue.uploadedfiles = [{ id: '51', isNew: true }]
  forms.server.answers.ecmContentMapHdr_001 = refusal('')
  await saveButton(screenForm())
  forms.server.answers.ecmContentMapHdr_001 = success({})
  await forms.confirm()
  const links = () => forms.sent().filter(([command]) => command === 'ecmContentMapHdr_001').length
  expect(links()).toBe(2)
  globValue.data.a = '2'
  await saveButton(screenForm())
  expect([forms.sent().at(-1)![0], links()]).toEqual(['SAVE_001', 2])
})

test('what follows a save', async () => {
  const parts = [rowsGroup('dtl'), rowsGroup('dtl.parts'), field('dtl.parts.q', { isrequired: '1' })]
  const open = (saveexpressionstring: string, more: Dict = {}) =>
    forms.open(
      [field('a'), field('id'), ...parts],
      { saveexpressionstring, ...more },
      { a: '1', dtl: { 0: { id: '1' } } },
    )
  await open('startAfterSave [a] = responseData.result.id endAfterSave', { successmessage: 'Болсон' })
  await saveButton(screenForm())
  expect([globValue.data.a, forms.told()]).toEqual(['100', [['success', 'Болсон']]])
  expect(screenForm().hasUnsaved()).toBe(false)

  forms.navigator.back.mockClear()
  await open('startAfterSave disableBackRefreshAfterSave() endAfterSave')
  await saveButton(screenForm())
  expect([forms.told().length, forms.navigator.back.mock.calls]).toEqual([1, [[]]])

  forms.navigator.back.mockClear()
  await open("startAfterSave callIndicator('5') endAfterSave")
  await saveButton(screenForm())
  expect([forms.told().length, forms.navigator.back.mock.calls]).toEqual([1, []])
  // Back from there: the same record is not made again without a question.
  await saveButton(screenForm())
  expect([saved().length, forms.told().at(-1)]).toEqual([3, ['хадгалах үйлдлийг хийх үү', 'savedAlready']])

  await open('startAfterSave nonsense() endAfterSave')
  await saveButton(screenForm())
  expect(forms.told().at(-1)).toEqual(['warning', 'savedNotFinished'])
})

test.each([
  ['that names itself', '1'],
  ['whose description has no id', undefined],
])('the next record starts empty, and is another one: a form %s', async (_, metadataid) => {
  const more = {
    metadataid,
    runmode: 'saveadd',
    getdataprocesscode: 'GET_004',
    get_bp_code2: { 0: { metadatacode: 'GET_004', parampath: 'id', fieldpath: 'id' } },
  }
  forms.server.answers.Create_MDRM_velmorant_001 = success({})
  forms.server.answers.GET_004 = ({ parameters }) =>
    success(parameters.criteria.id[0].operand === '100' ? { a: 'old' } : undefined)
  await forms.open([field('a')], more, {}, { checkListParams: { logId: '3' } })
  await forms.change('a', '1')
  const first = globValue.mainConfig
  // A script has named the first one.
  globValue.headerTitleExpressionSet = true
  AppStore.dispatch(setHeaderTitleAction('Number 1'))
  await saveButton(screenForm())
  expect([globValue.headerTitle, forms.navigator.back.mock.calls]).toEqual(['Form', []])
  expect([globValue.data, globValue.mainConfig === first]).toEqual([{ a: '' }, false])
  await forms.change('a', '2')
  await saveButton(screenForm())
  expect(saved().map(([, input]) => input)).toEqual([{ a: '1' }, { a: '2' }])
  expect(forms.told()).toEqual([succeeded, succeeded])
  expect(globValue.refreshwillback).toBe('1')
})

test('what a script does every so often ends with its record, and begins again with the next one', async () => {
  await forms.open([field('a')], {
    runmode: 'saveadd',
    varfncexpressionstring: 'function tick(){}',
    loadexpressionstring: "setIntervalFunction('tick', 0.1)",
  })
  await until(() => globValue.internalFunctions?.length === 1)
  await forms.change('a', '1')
  await saveButton(screenForm())
  await until(() => globValue.internalFunctions?.length === 0)
  await until(() => globValue.internalFunctions?.length === 1)
  stopInterval()
})

const given = {
  linkmetadataid: '1',
  meta_dm_transfer_process_mobile: [{ id: '1', inputparampath: 'shopid', viewfieldpath: 'shop' }],
}
const mapped = { meta_workspace_param_map_mobile: [{ targetmetaid: '1', parampath: 'shopid', fieldpath: 'shop' }] }
test.each<[by: string, item: MenuItem, json: Dict]>([
  ['a button', given, { id: '5', a: 'old', shop: '7', shopid: '7' }],
  ['a workspace', { actionmetadataidws: 'ws', wsConfig: { conf: mapped } }, { id: '5', a: 'old', shop: '7' }],
  ['a script', {}, { id: '5', shopid: '7' }],
])(
  'the records that follow a corrected one begin with what %s has named, and not with its row',
  async (_, item, json) => {
    await forms.open([field('a'), field('shopid')], { runmode: 'saveadd', actiontype: 'update', metadataid: '1' })
    forms.server.answers.META_BUSINESS_PROCESS_LINK_WS_MOBILE_004 = () =>
      forms.server.answers.META_BUSINESS_PROCESS_LINK_BP_GET_004
    await forms.show(await runProcess({ actionmetadataid: '1', ...item }, json))
    for (const a of ['corrected', 'new']) {
      await forms.change('a', a)
      await saveButton(screenForm())
      const { id = '', ...values } = globValue.data
      expect([id, values]).toEqual(['', { a: '', shopid: '7' }])
    }
  },
)

test.each([
  ['insert', ''],
  ['', ''],
  ['insert', "startAfterSave [sum] = '' endAfterSave"],
])('the records of a series that began with a row begin with it each time (%s, %s)', async (actiontype, script) => {
  const more = { actiontype, runmode: 'saveadd', metadataid: '1', saveexpressionstring: script }
  const fields = [field('customerid'), field('sum', { isrequired: '1' })]
  await forms.open(fields, more, { id: '2', customerid: '3' }, { linkmetadataid: '1' })
  for (const sum of ['1', '2', '3']) {
    await forms.change('sum', sum)
    await saveButton(screenForm())
  }
  expect(saved().map(([, input]) => input)).toEqual(['1', '2', '3'].map((sum) => ({ customerid: '3', sum })))
})

test('an update form that the server fills for a new record asks before it makes that once more', async () => {
  forms.server.answers.GET_004 = success({ a: '1' })
  const question = { 0: { code: 'GET_004', fieldpath: 'id', parampath: 'id' } }
  const more = { actiontype: 'update', getdataprocesscode: 'GET_004', meta_process_default_get: question }
  await forms.open([field('id'), field('a')], more)
  await saveForm(screenForm())
  await saveButton(screenForm())
  expect([saved().length, forms.told()[0]?.[1]]).toEqual([1, 'savedAlready'])
})

test('a form for the record of its user goes on with that one', async () => {
  forms.server.answers.GET_004 = success({ id: '5', a: 'old' })
  const question = { 0: { code: 'GET_004', fieldpath: 'sessionuserid', parampath: 'userid' } }
  const more = { getdataprocesscode: 'GET_004', meta_process_default_get: question }
  await forms.open([field('id'), field('a')], { runmode: 'saveadd', actiontype: 'update', ...more })
  for (const a of ['1', '2', '3']) {
    await forms.change('a', a)
    await saveButton(screenForm())
  }
  expect(saved().map(([, input]) => input)).toEqual(['1', '2', '3'].map((a) => ({ id: '5', a })))
})

test.each([
  ['with the first box', '', ['branch'], undefined],
  ['with what is still asked for where that has its text', '', ['a'], undefined, { branch: '3' }],
  ['with the next box where that has its text, and none must have one', '', ['a'], undefined, { branch: '3' }, {}],
  ['where a script has said', "focusMobile('a')", [], true],
  [
    'with the rows that stand there before the next box',
    "addrowmobile('seats', 'A1@name')",
    [],
    undefined,
    { branch: '3' },
  ],
  [
    'with the box for codes also behind rows',
    "addrowmobile('seats', 'A1@name')",
    ['a'],
    undefined,
    { branch: '3' },
    { datatype: 'barcode' },
  ],
  [
    'with the box into which a script has one code read after the other, also behind rows',
    "addrowmobile('seats', 'A1@name')",
    ['a'],
    undefined,
    { branch: '3' },
    {},
    "[a].change(){ [a] = '' }",
  ],
  [
    'with the next box where a script has hidden the rows before it',
    "addrowmobile('seats', 'A1@name'); [seats].hide()",
    ['a'],
    undefined,
    { branch: '3' },
  ],
])(
  'who adds one record after the other begins each of them %s, once he has seen that the one before is saved',
  async (_, loadexpressionstring, entered, asked, given: Dict = {}, more: FieldMeta = {
    isrequired: '1',
  }, event = '') => {
    const visited: string[] = []
    const stops = ['branch', 'a'].map((name) => onFocusAsked(name, () => visited.push(name)))
    let close = () => {}
    const seen = jest.spyOn(CustomAlert, 'seen').mockReturnValue(new Promise<void>((done) => (close = done)))
    const fields = [field('branch'), rowsGroup('seats'), field('seats.name'), field('a', more)]
    const texts = { loadexpressionstring, eventexpressionstring: event }
    await forms.open(fields, { runmode: 'saveadd', ...texts }, given, { linkmetadataid: '1' })
    await forms.change('a', '1')
    globValue.listScrollPositionHome = 900
    await saveButton(screenForm())
    const isAsked = () => screenForm().expression?.a?.focus
    expect([visited, !!isAsked()]).toEqual([[], false])
    close()
    await later(50)
    for (const stop of stops) stop()
    seen.mockRestore()
    // The box that a script has named takes the focus itself.
    expect([visited, isAsked(), globValue.listScrollPositionHome]).toEqual([entered, asked, 0])
  },
)

test('a record that follows one with a bill is no second copy where a script has emptied the form', async () => {
  forms.server.answers.getReportTemplate = success('bill')
  for (const [text, asked] of [
    ['', 1],
    ["startAfterSave [a] = '' endAfterSave", 0],
  ]) {
    await forms.reset()
    const more = { templatemetadataid: '55', runmode: 'saveadd', saveexpressionstring: text }
    await forms.open([field('a', { isrequired: '1' })], more, { a: '1' })
    await saveButton(screenForm(), true)
    await forms.change('a', '2')
    await saveButton(screenForm(), true)
    const questions = forms.told().filter(([, message]) => message === 'savedAlready')
    expect([questions.length, saved().length]).toEqual([asked, 2 - Number(asked)])
  }
})

test('the bill of a saved record is shown in place of a message', async () => {
  forms.server.answers.getReportTemplate = refusal('')
  await forms.open([field('a')], { templatemetadataid: '55' }, { a: '1' })
  await formPlace(screenForm()).press!(globValue.mainConfig!.showFields.at(-1))
  const [command, { url, parameter }] = forms.sent().at(-1)!
  expect([command, url]).toEqual(['getReportTemplate', 'mdtemplate/printByProcess'])
  expect(parameter).toMatchObject({
    dataRow: { 0: { id: '100' } },
    metaDataId: '1',
    print_options: { templateIds: '55', pageSize: 'a5' },
  })
  expect([forms.told(), forms.navigator.back.mock.calls]).toEqual([
    [['savedWithoutBill', 'checkBillConfig']],
    [[{ refresh: true }]],
  ])

  // Only the bill is asked for again, of the same record, wherever the user is by then.
  forms.server.answers.getReportTemplate = refusal('Busy')
  await forms.confirm()
  expect(forms.told().at(-1)).toEqual(['savedWithoutBill', 'Busy'])
  delete forms.server.answers.getReportTemplate
  await forms.confirm()
  expect(forms.told().at(-1)).toEqual(['savedWithoutBill', 'serverUnreachable'])
  expect(forms.sent().at(-1)).toEqual([command, { url, parameter }])
  expect(saved()).toHaveLength(1)
})

describe('a session that ends over a half-filled form', () => {
  const ended = refusal('Дууссан', 'session_unregistred')
  const scripts = { varfncexpressionstring: 'var two = 2', eventexpressionstring: slowDouble.replace('* 2', '* two') }
  const open = () => forms.open([field('a'), field('sum')], scripts)
  const signIn = (id: string, branch?: string) => {
    setLoginUserInfo({ sessionid: 'new', id, userkeys: branch ? [{ id: branch }] : undefined })
    resumeForm()
    return forms.navigator.open.mock.calls[0] as [Dict, Dict] | undefined
  }

  test.each(['SAVE_001', 'PL_MDVIEW_004'])(
    'by %s gives the form back to its user, who can save it',
    async (command) => {
      await open()
      const answer = forms.server.answers[command]
      forms.server.answers[command] = ended
      await forms.change('a', '3')
      await saveButton(screenForm())
      expect([loginUserInfo, globValue.data]).toEqual([{}, undefined])

      forms.server.answers[command] = answer
      const [item, json] = signIn('7')!
      await forms.show(await runProcess(item, json))
      await saveButton(screenForm())
      expect(saved().at(-1)![1]).toEqual({ a: '3', sum: '6' })
      expect(forms.told().at(-1)).toEqual(succeeded)
    },
  )

  test('over another one gives back none in a branch to which the user has gone meanwhile', async () => {
    setLoginUserInfo({ sessionid: 's', id: '7', userkeys: [{ id: 'north' }] })
    await open()
    await forms.change('a', '3')
    const below = screenForm()
    const entry = { ...below.now, forms: [below] }
    await open()
    await forms.change('a', '4')
    forms.navigator.screenBelow.mockImplementation((steps = 1) => (steps === 1 ? entry : undefined))
    endSession('lost')
    forms.navigator.screenBelow.mockReset()
    forms.navigator.open.mockImplementationOnce(() => setOpening(true))
    signIn('7', 'north')
    setLoginUserInfo({ sessionid: 'newer', id: '7', userkeys: [{ id: 'south' }] })
    setOpening(false)
    await later(10)
    expect(forms.navigator.open).toHaveBeenCalledTimes(1)
    endSession()
  })

  test('gives the rows back that were being typed, each within its own', async () => {
    await forms.open([rowsGroup('dtl'), rowsGroup('dtl.sub'), field('dtl.sub.n'), field('dtl.sub.m')], {
      eventexpressionstring:
        "[dtl.sub.n].change(){ getprocessparam('NEXT', 'dtl.sub.n@a'); [dtl.sub.m] = [dtl.sub.n] * 2 }",
    })
    openNewRow(screenForm(), forms.fieldAt('dtl'))
    openNewRow(screenForm(), forms.fieldAt('dtl.sub'))
    forms.server.answers.NEXT = ended
    await rowEditorPlace(screenForm()).commit(forms.fieldAt('dtl.sub.n'), { n: '5' })
    forms.server.answers.NEXT = success({})
    const [item, json] = signIn('7')!
    await forms.show(await runProcess(item, json))
    await addRow(screenForm())
    await addRow(screenForm())
    await saveButton(screenForm())
    expect(saved()[0][1].dtl[0].sub[0]).toMatchObject({ n: '5', m: '10' })
  })

  test('gives the rows back that were being picked, with their total', async () => {
    forms.server.answers.META_DATA_MOBILE_004 = success({
      meta_group_grid_options_mobile: {},
      meta_group_link_mobile: { metadataid: 'list' },
      meta_group_config_mobile: {},
    })
    const fields = [rowsGroup('dtl'), lookup('dtl.item'), field('total')]
    await forms.open(fields, { loadexpressionstring: '[total] = sum([dtl.item])' })
    await showRowsModelPopup(screenForm(), forms.fieldAt('dtl'))
    for (const row of globValue.rowsconfigData!.data.slice(1)) {
      await comboCheckItemProcess(screenForm(), { ...row, checkType: true }, forms.fieldAt('dtl'))
    }
    forms.server.answers.NEXT = ended
    await serverData('NEXT').catch(() => {})
    const [item, json] = signIn('7')!
    await forms.show(await runProcess(item, json))
    await saveButton(screenForm())
    expect(saved().at(-1)![1]).toMatchObject({ dtl: { 0: { item: '2' }, 1: { item: '3' } }, total: '5' })
  })

  test('after the record was saved has nothing to give back', async () => {
    await forms.open([field('a')], {
      saveexpressionstring: "startAfterSave getprocessparam('NEXT', 'a@a') endAfterSave",
    })
    await forms.change('a', '3')
    forms.server.answers.NEXT = ended
    await saveButton(screenForm())
    expect([forms.told().at(-1), signIn('7')]).toEqual([['warning', 'savedNotFinished'], undefined])
  })

  test('while its save is under way gives it back only when that was not confirmed', async () => {
    for (const isConfirmed of [true, false]) {
      await forms.open([field('a')], { actiontype: 'update' })
      await forms.change('a', '3')
      forms.server.answers.SAVE_001 = () => {
        endSession('lost')
        return isConfirmed ? success({ id: '1' }) : undefined
      }
      await saveButton(screenForm())
      expect([isConfirmed, !!signIn('7')]).toEqual([isConfirmed, !isConfirmed])
      forms.navigator.open.mockClear()
    }
  })

  test('that nobody can save has nothing to give back', async () => {
    const load = { loadexpressionstring: "hideButton('save')" }
    const timer = { eventexpressionstring: "[minutes].change(){ showButton('save'); clickButton('save') }" }
    for (const [fields, texts, isKept] of [
      [[], {}, false],
      [[field('send', { datatype: 'button' })], {}, true],
      [[rowsGroup('answers')], {}, true],
      [[], timer, true],
    ] as const) {
      // What was kept before goes when somebody else comes.
      for (const id of ['8', '7']) signIn(id)
      await forms.open([field('day'), ...fields], { ...load, ...texts })
      await forms.change('day', '3')
      endSession('lost')
      expect(!!signIn('7')).toBe(isKept)
      forms.navigator.open.mockClear()
    }
  })

  test('of one database never gives it to another', async () => {
    globValue.unitName = 'trials'
    await open()
    await forms.change('a', '3')
    forms.server.answers.SAVE_001 = ended
    await saveButton(screenForm())
    // Coming back leads to the same one, unless another is chosen.
    expect(globValue.unitName).toBe('trials')
    globValue.unitName = 'main'
    expect(signIn('7')).toBeUndefined()
    globValue.unitName = undefined
  })

  test('of one branch does not give it to another: it waits there', async () => {
    setLoginUserInfo({ sessionid: 's', id: '7', userkeys: [{ id: 'north' }] })
    await open()
    await forms.change('a', '3')
    forms.server.answers.SAVE_001 = ended
    await saveButton(screenForm())
    expect(signIn('7', 'south')).toBeUndefined()
    endSession('branch')
    expect(signIn('7', 'north')).toBeTruthy()
  })

  test('keeps it from everybody else', async () => {
    await open()
    await forms.change('a', '3')
    forms.server.answers.SAVE_001 = ended
    await saveButton(screenForm())
    expect(signIn('8')).toBeUndefined()
    expect(signIn('7')).toBeUndefined()
  })

  test('finds it also below the screens that its user has opened since', async () => {
    await open()
    await forms.change('a', '3')
    const entry = { ...globValue, forms: [screenForm()] }
    setGlobValue({})
    forms.navigator.screenBelow.mockImplementation((steps = 1) => (steps === 2 ? entry : steps === 1 ? {} : undefined))
    endSession('lost')
    forms.navigator.screenBelow.mockReset()
    expect(signIn('7')).toBeTruthy()
    signIn('8')
  })

  test('gives nothing back that its user has just given up', async () => {
    await open()
    await forms.change('a', '3')
    giveUpForms()
    endSession('lost')
    expect(signIn('7')).toBeUndefined()
  })
})
