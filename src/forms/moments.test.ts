import { fieldState } from '@/controls/field'
import { url } from '@/core/config'
import { globValue } from '@/core/globValue'
import { setOpening } from '@/core/opening'
import type { Dict } from '@/core/types'
import { success } from '@/session/testServer'
import {
  addRow,
  leaveAddRows,
  openNewRow,
  openRow,
  rowEditorPlace,
  rowPlace,
  rowsOf,
  saveButton,
  saveForm,
  screenForm,
} from '.'
import { field, rowsGroup, type TestForms, testForms } from './testForms'
import { testTime } from './testTime'

// The author of a row's script does not know where the user will type: in the list, in the row editor, in a new row.

let forms: TestForms
let time: ReturnType<typeof testTime>
beforeAll(async () => {
  forms = await testForms()
  url.kpiServerUrl = url.serverUrl
  time = testTime(forms)
})
afterAll(() => forms.server.close())

const group = () => forms.fieldAt('dtl')
const type = (name: string, value: string) =>
  rowEditorPlace(screenForm()).commit(forms.fieldAt(`dtl.${name}`), { [name]: value })
const inList = () =>
  rowPlace(screenForm(), group(), rowsOf(globValue.data.dtl)[2]).commit(forms.fieldAt('dtl.go'), { go: '1' })

/** The user changes the third row, or has just typed it. */
const moments: Dict<{ isNew?: boolean; change: () => Promise<unknown> }> = {
  'in the list': { change: inList },
  'by a function for all rows': { change: () => forms.change('go', '1') },
  'in the row editor': {
    change: async () => {
      openRow(screenForm(), group(), 2)
      await type('go', '1')
      await addRow(screenForm())
    },
  },
  'in the row editor, which is closed before the script has ended': {
    change: async () => {
      openRow(screenForm(), group(), 2)
      void type('go', '1')
      await addRow(screenForm())
    },
  },
  'in a new row': {
    isNew: true,
    change: async () => {
      openNewRow(screenForm(), group())
      await type('qty', '300')
      await type('go', '1')
      await addRow(screenForm())
    },
  },
}

const parts = "[dtl.parts] = [{ n: '1' }, { n: '2' }];"
test.each([
  ['[dtl.qty] = 5', '1 20 5 = 26'],
  ['for (var i = 0; i < 2; i++) { [dtl][i].qty = 7 }', '7 7 300 = 314'],
  ["detailRowRemove('', 0, 'dtl')", '20 300 = 320'],
  ['detailRowRemove(element)', '1 20 = 21'],
  ["[dtl.qty] = getIndicatorParam('5', 'dtl.qty@n', globValue.data).n / 3", '1 20 100 = 121'],
  ["[dtl.qty] = getprocessparam('ASK', 'dtl[2].qty@n').n / 3", '1 20 100 = 121'],
  ["addrowmobile('dtl.parts', '5@dtl.parts.n')", '1 20 300(5) = 321'],
  [`${parts} addrowmobile('dtl.parts', '5@dtl.parts.n')`, '1 20 300(1 2 5) = 321'],
  [`${parts} fillGroupByData([{ n: '3' }], 'dtl.parts', '', '', '')`, '1 20 300(1 2 3) = 321'],
  [`${parts} detailRowRemove('', 0, 'dtl.parts')`, '1 20 300(2) = 321'],
  [`${parts} detailRowsRemove('dtl.parts')`, '1 20 300 = 321'],
  [`${parts} removeDuplicateRows('dtl.parts', 'none')`, '1 20 300(1) = 321'],
  [`${parts} repeatFunction('dtl.parts', 'twice')`, '1 20 300(2 4) = 321'],
])('%s: the same wherever the user changes the row', async (script, expected) => {
  const results: Dict<string> = {}
  for (const [moment, { isNew, change }] of Object.entries(moments)) {
    await forms.reset()
    const stored = ['1', '20', '300'].map((qty, at) => ({ id: `k${at}`, qty })).slice(0, isNew ? 2 : 3)
    const echo = ({ parameters }: Dict) => success(parameters)
    Object.assign(forms.server.answers, {
      GET_004: success({ dtl: { ...stored } }),
      ASK: echo,
      kpiIndicatorGetData: echo,
    })
    const fields = ['dtl.id', 'dtl.go', 'dtl.qty', 'dtl.parts.n', 'go', 'total'].map((path) => field(path))
    await time.ended(
      forms.open([...fields, rowsGroup('dtl'), rowsGroup('dtl.parts')], {
        ...{ actiontype: 'update', getdataprocesscode: 'GET_004' },
        varfncexpressionstring: `function twice(){ [dtl.parts.n] = [dtl.parts.n] * 2 }
          function work(){ ${script}; [total] = sum([dtl.qty]) }
          function third(){ if ([dtl.qty] == '300') { work() } }`,
        eventexpressionstring: "[dtl.go].change(){ work() } [go].change(){ repeatFunction('dtl', 'third') }",
      }),
    )
    await time.ended(change())
    await time.ended(saveForm(screenForm()))
    const [, { dtl, total }] = forms.sent().at(-1)!
    const rows = (given: unknown) => rowsOf(given).filter(({ rowstate }) => rowstate !== 'removed')
    const text = ({ qty, parts: own }: Dict) =>
      qty +
      (rows(own).length
        ? `(${rows(own)
            .map(({ n }) => n)
            .join(' ')})`
        : '')
    results[moment] = `${rows(dtl).map(text).join(' ')} = ${total}`
  }
  expect(results).toEqual(Object.fromEntries(Object.keys(moments).map((moment) => [moment, expected])))
})

test('a total has what its script has just written into the row that is open', async () => {
  const rows = ['1', '20', '300'].map((qty) => ({ qty }))
  const every = 'for (var i in [dtl]) { [dtl][i].qty = 7 }'
  const eventexpressionstring = `[dtl.go].change(){ ${every} [total] = sum([dtl.qty]) }`
  const fields = [rowsGroup('dtl'), field('dtl.go'), field('dtl.qty'), field('total')]
  await time.ended(forms.open(fields, { eventexpressionstring }, { dtl: rows }))
  openRow(screenForm(), group(), 2)
  await time.ended(type('go', '1'))
  expect(globValue.data.total).toBe(21)
})

test('who gives a row up has the others as they were, also when its script has chosen among them', async () => {
  forms.server.answers.GET_004 = success({ dtl: { 0: { id: 'k1', qty: '1' }, 1: { id: 'k2', qty: '20' } } })
  const script = "[dtl.go].change(){ [kinds] = '20'; transferSplitValueToDtlFunction('kinds', 'dtl', 'qty') }"
  await time.ended(
    forms.open([...['kinds', 'dtl.id', 'dtl.go', 'dtl.qty'].map((path) => field(path)), rowsGroup('dtl')], {
      actiontype: 'update',
      getdataprocesscode: 'GET_004',
      eventexpressionstring: script,
    }),
  )
  openNewRow(screenForm(), group())
  await time.ended(type('go', '1'))
  await time.ended(leaveAddRows(screenForm(), group()))
  await time.ended(saveForm(screenForm()))
  expect(rowsOf(forms.sent().at(-1)![1].dtl).map(({ id, rowstate }) => [id, rowstate])).toEqual([
    ['k1', undefined],
    ['k2', undefined],
  ])
})

test('what a script has locked in a row is free again when that is given up, also when it has taken out another', async () => {
  const eventexpressionstring = "[dtl.go].change(){ [dtl.qty].disable(); detailRowRemove('', 0, 'dtl') }"
  const fields = [rowsGroup('dtl'), field('dtl.go'), field('dtl.qty')]
  await time.ended(forms.open(fields, { eventexpressionstring }, { dtl: { 0: { qty: '1' }, 1: { qty: '20' } } }))
  openRow(screenForm(), group(), 1)
  await time.ended(type('go', '1'))
  await time.ended(leaveAddRows(screenForm(), group()))
  const isLocked = (row: Dict) => fieldState(rowPlace(screenForm(), group(), row), forms.fieldAt('dtl.qty')).locked
  expect(rowsOf(globValue.data.dtl).map((row) => [row.qty, isLocked(row)])).toEqual([
    ['1', false],
    ['20', false],
  ])
})

test('the next row, which is still empty, counts in no average, and in no list of what the rows hold', async () => {
  const script =
    "[dtl.qty].change(){ runprocessvalue('A', 'dtl.qty@a', 'a'); [mean] = avg([dtl.qty]); transferSplitValueToHdrFunction('dtl.qty', 'dtl', 'all') }"
  const fields = [rowsGroup('dtl'), ...['dtl.qty', 'mean', 'all'].map((path) => field(path))]
  await time.ended(forms.open(fields, { eventexpressionstring: script }, { dtl: { 0: { qty: '10' } } }))
  openNewRow(screenForm(), group())
  void type('qty', '30')
  await time.ended(addRow(screenForm(), true))
  expect(globValue.data).toMatchObject({ mean: 20, all: '10,30' })
})

test('a script saves all that there is, also from within a row, and as its form opens', async () => {
  const open = async (texts: Dict) => {
    await forms.reset()
    const fields = [rowsGroup('dtl'), field('dtl.go'), field('dtl.qty')]
    await time.ended(forms.open(fields, texts, { dtl: { 0: { qty: '1' } } }))
  }
  const saved = () => forms.sent().map(([, { dtl }]) => rowsOf(dtl).map(({ qty }) => qty))
  for (const [row, expected] of [
    [() => openRow(screenForm(), group(), 0), ['9']],
    [() => openNewRow(screenForm(), group()), ['1', '9']],
  ] as const) {
    await open({ eventexpressionstring: "[dtl.go].change(){ clickButton('save') }" })
    row()
    await type('qty', '9')
    await time.ended(type('go', '1'))
    expect(saved()).toEqual([expected])
  }
  setOpening(true)
  await open({ loadexpressionstring: "clickButton('save')" })
  expect(saved()).toEqual([])
  setOpening(false)
  await time.ended(Promise.resolve())
  expect(saved()).toEqual([['1']])
})

test.each<[meant: string, texts: Dict, change: () => Promise<unknown>, index: number]>([
  [
    'the first one, where nothing has happened in a row',
    { eventexpressionstring: "[go].change(){ focusMobile('dtl.qty') }" },
    () => forms.change('go', '1'),
    0,
  ],
  ['the row that was typed in', { eventexpressionstring: "[dtl.go].change(){ focusMobile('dtl.qty') }" }, inList, 2],
  [
    'the row that it names by number',
    { eventexpressionstring: "[dtl.go].change(){ focusMobile('dtl[1].qty') }" },
    inList,
    1,
  ],
  [
    'the row that the script has added, also for one that was typed in',
    { eventexpressionstring: "[dtl.go].change(){ fillGroupByData({ 0: { n: 4 } }, 'dtl'); focusMobile('dtl.qty') }" },
    inList,
    3,
  ],
  [
    'a row that was added by a mapping',
    { eventexpressionstring: "[go].change(){ addrowmobile('dtl', 'go@dtl.n'); focusMobile('dtl.qty') }" },
    () => forms.change('go', '1'),
    3,
  ],
  [
    'the first of those that are filled in anew',
    {
      eventexpressionstring:
        "[dtl.go].change(){ fillGroupByData({ 0: { n: 4 }, 1: { n: 5 } }, 'dtl', '', '', 'empty'); focusMobile('dtl.qty') }",
    },
    inList,
    0,
  ],
])('a script that leads to a column means one box of it: %s', async (_, texts, change, index) => {
  await forms.reset()
  const fields = [rowsGroup('dtl'), ...['go', 'dtl.n', 'dtl.go', 'dtl.qty'].map((path) => field(path))]
  await time.ended(forms.open(fields, texts, { dtl: { 0: { n: '1' }, 1: { n: '2' }, 2: { n: '3' } } }))
  await time.ended(change())
  const isWanted = (row: Dict) => fieldState(rowPlace(screenForm(), group(), row), forms.fieldAt('dtl.qty')).focus
  expect(rowsOf(globValue.data.dtl).map(isWanted)).toEqual(rowsOf(globValue.data.dtl).map((_row, at) => at === index))
})

test('a total that comes back with a row given up is known as worked out', async () => {
  const eventexpressionstring =
    '[dtl.qty].change(){ [total] = sum([dtl.qty]) } [ask].change(){ [ask] = isEmpty([total]) }'
  const fields = [rowsGroup('dtl'), ...['dtl.qty', 'total', 'ask'].map((path) => field(path))]
  await time.ended(forms.open(fields, { eventexpressionstring }, { dtl: [{ qty: '1' }] }))
  const typeQty = (qty: string) => {
    openRow(screenForm(), group(), 0)
    return time.ended(type('qty', qty))
  }
  await typeQty('5')
  await time.ended(addRow(screenForm()))
  await typeQty('9')
  await time.ended(leaveAddRows(screenForm(), group()))
  await time.ended(forms.change('ask', '?'))
  expect([globValue.data.total, globValue.data.ask]).toEqual([5, true])
})

test('a new form that was left open overnight, and is first filled in then, has the dates of the new day', async () => {
  jest.useFakeTimers({ now: new Date(2026, 11, 31, 18), doNotFake: ['nextTick', 'setImmediate', 'setTimeout'] })
  try {
    const dates = ['day', 'due', 'given', 'hdr.day'].map((path) =>
      field(path, { datatype: 'date', defaultvalue: 'sysdate' }),
    )
    const loadexpressionstring = "[pay] = dateModify([day], '+14 day')"
    const header = field('hdr', { datatype: 'group', recordtype: 'row' })
    await forms.open([header, ...dates, field('pay'), field('note')], { loadexpressionstring }, { given: '2026-12-31' })
    jest.setSystemTime(new Date(2027, 0, 1, 8))
    screenForm().followDay()
    // Nobody who goes back from it is asked whether to leave.
    const { day, given } = globValue.data
    expect([day, given, screenForm().hasUnsaved()]).toEqual(['2027-01-01', '2026-12-31', false])
    await screenForm().work.ended()
    expect([globValue.data.pay, screenForm().hasUnsaved()]).toEqual(['2027-01-15', false])
    jest.setSystemTime(new Date(2027, 0, 2, 8))
    await forms.change('due', '2026-12-31')
    await forms.change('note', 'x')
    await saveButton(screenForm())
    const saved = {
      day: '2027-01-02',
      due: '2026-12-31',
      given: '2026-12-31',
      pay: '2027-01-16',
      hdr: { day: '2027-01-02' },
    }
    expect(forms.sent()).toContainEqual(['SAVE_001', expect.objectContaining(saved)])
  } finally {
    jest.useRealTimers()
  }
})
