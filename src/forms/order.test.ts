import { OpenCamera } from '@/core/files'
import { globValue } from '@/core/globValue'
import { serverData } from '@/core/request'
import { setLoginUserInfo } from '@/core/sessionUser'
import type { Dict } from '@/core/types'
import { Budget } from '@/expressions/interpreter/run'
import { waitingNames } from '@/expressions/library'
import { openLink } from '@/platform/links'
import { findPosition } from '@/platform/position'
import * as typeAhead from '@/platform/typeAhead'
import { endSession } from '@/session'
import { refusal, success } from '@/session/testServer'
import {
  addRow,
  deleteRowsColumn,
  formPlace,
  openNewRow,
  openRow,
  refreshForm,
  resumeForm,
  rowEditorPlace,
  rowPlace,
  rowsOf,
  runProcess,
  saveButton,
  saveForm,
  screenForm,
} from '.'
import { field, lookup, rowsGroup, type TestForms, testForms } from './testForms'
import { testTime } from './testTime'
import { withNext } from './views/nextField'

jest.mock('@/platform/position', () => ({ ...jest.requireActual('@/platform/position'), findPosition: jest.fn() }))
jest.mock('@/platform/links', () => ({ ...jest.requireActual('@/platform/links'), openLink: jest.fn() }))
jest.mock('@/core/files', () => ({ ...jest.requireActual('@/core/files'), OpenCamera: jest.fn() }))

let forms: TestForms
let time: ReturnType<typeof testTime>
beforeAll(async () => {
  forms = await testForms()
  time = testTime(forms)
})
afterAll(() => forms.server.close())
const asked = [
  'A',
  'B',
  'getConfigValueMobile',
  'kpiIndicatorDataList',
  'kpiIndicatorGetData',
  'mobKpiTemplateGetDV_004',
]
beforeEach(async () => {
  time.slow(() => 0)
  await forms.reset()
  // Without an answer, who saves would be told of that first.
  for (const command of asked) forms.server.answers[command] = success('')
})

const never = new Promise<never>(() => {})

/** Opens a form in which "go" does something that takes long, and "other" works out what it was given. */
const open = async (script: string, functions = '') => {
  for (const asked of [findPosition, openLink, OpenCamera]) jest.mocked(asked as () => unknown).mockReturnValue(never)
  forms.server.answers.PL_MDVIEW_004 = success({ 0: { id: '1', name: 'A' } })
  const fields = [...['go', 'other', 'seen', 'done'].map((name) => field(name)), lookup('item')]
  await time.ended(
    forms.open(
      [...fields, rowsGroup('dtl', { lookupmetadataid: 'list' }), field('dtl.qty'), lookup('dtl.item')],
      {
        varfncexpressionstring: functions,
        eventexpressionstring: `[go].change(){ ${script}; [done] = 'yes' } [other].change(){ [seen] = [other] }`,
      },
      { item: '2', dtl: { 0: { qty: '1', item: '2' } } },
    ),
  )
}

const user = "new Promise(function(done){ showConfirm('warning', '?', '?', function(){ done('yes') }) })"
const waitsForUser = `async function ask(){ await ${user} }`

describe('while a script waits, other changes of the form are worked out, unless it waits for the server; and a save ends', () => {
  const byServer: Dict<string> = {
    runprocessvalue: "runprocessvalue('A', 'go@go', 'a')",
    execProcess: "execProcess('A', 'go@go')",
    getprocessparam: "getprocessparam('A', 'go@go')",
    getdataviewparam: "getdataviewparam('A', 'go@go')",
    getIndicatorParam: "getIndicatorParam('1', 'go@go')",
    getConfigValue: "getConfigValue('A')",
    getLookupFieldValue: "delete [itemcombo]; getLookupFieldValue('item', 'name')",
    getLookupRowIndex: "getLookupRowIndex('item', 0)",
    getcombovalue: "getcombovalue('2', { valuefield: 'id', lookupmetadataid: 'list' })",
    callHdrDtlRelation: "callHdrDtlRelation('dtl')",
    showKpi: "[kpitemplateid] = '1'; showKpi('1')",
    fillGroupByDv: "fillGroupByDv('A', 'dtl', 'go@go', '', 'empty')",
    fillGroupByIndicator: "fillGroupByIndicator('1', 'dtl', 'go@go', '', 'empty')",
    transferSplitValueToHdrFunction: "transferSplitValueToHdrFunction('dtl.item', 'dtl', 'item')",
    'a text that asks it': "runexp(\"runprocessvalue('A', 'go@go', 'a')\")",
    'a lookup field that is written': "[item] = '3'",
    setDefaultValueLookUp:
      "await setDefaultValueLookUp({ paramrealpath: 'item', lookupmetadataid: 'l' }, 0, { item: '3' })",
  }
  const byOthers: Dict<string> = {
    repeatFunction: "repeatFunction('dtl', 'ask')",
    runExpressionLocalFunction: "runExpressionLocalFunction('ask')",
    getuserlocationrealtime: 'getuserlocationrealtime()',
    getlocationname: "getlocationname('47,106')",
    checkUserLocationInPosition: 'checkUserLocationInPosition()',
    openUrl: "openUrl('https://example.com')",
    getIp: 'getIp()',
    getImei: 'getImei()',
    'a question': `await ${user}`,
    'a function that asks': 'ask()',
    'a timer': 'await new Promise(function(done){ setTimeout(done, 5000) })',
    'a camera': "await HelperFunctions.OpenCamera('photo')",
    detailRowRemove: "detailRowRemove(globValue, 0, 'dtl')",
    'a text that is run': `runexp("await ${user.replaceAll('"', "'")}")`,
  }
  test('each function that scripts wait for is here', () => {
    expect(waitingNames.filter((name) => !(name in byServer) && !(name in byOthers))).toEqual([])
  })

  test.each([
    ...Object.entries(byServer).map(([name, script]) => [name, script, '']),
    ...Object.entries(byOthers).map(([name, script]) => [name, script, '1']),
  ])('%s', async (_, script, seen) => {
    await open(script!, waitsForUser)
    time.slow(() => 1000)
    void forms.change('go', '1')
    await time.pass(50)
    void forms.change('other', '1')
    await time.pass(50)
    expect(globValue.data).toMatchObject({ other: '1' })
    expect(globValue.data.seen).toBe(seen)
    await time.ended(saveButton(screenForm()))
    expect(forms.sent().at(-1)).toMatchObject(['SAVE_001', { seen: '1' }])
  })
})

test('a save waits for no script that waits for somebody, also when its server was slow before', async () => {
  await open("runprocessvalue('A', 'go@go', 'a'); await new Promise(function(){})")
  time.slow(() => 12_000)
  void forms.change('go', '1')
  await time.pass(12_500)
  time.slow(() => 0)
  await time.ended(saveButton(screenForm()))
  expect(forms.sent().at(-1)).toMatchObject(['SAVE_001', { go: '1' }])
})

test('a script that has waited for somebody has the form to itself again while its server works', async () => {
  await open("await new Promise(function(done){ setTimeout(done, 100) }); runprocessvalue('A', 'go@go', 'a')")
  time.slow(() => 1000)
  void forms.change('go', '1')
  await time.pass(300)
  void forms.change('other', '1')
  await time.pass(300)
  expect(globValue.data).toMatchObject({ seen: '', done: '' })
  await time.pass(1000)
  expect(globValue.data).toMatchObject({ seen: '1', done: 'yes' })
})

test('a script that begins after another had waited has the newest values, and may write over them', async () => {
  await time.ended(
    forms.open(
      ['go', 'qty', 'total'].map((name) => field(name)),
      {
        eventexpressionstring: `
          [go].change(){ await new Promise(function(done){ setTimeout(done, 100) }); [qty].trigger('change') }
          [qty].change(){ [total] = 0; [total] = Number([total]) + Number([qty]) }`,
      },
    ),
  )
  void forms.change('go', '1')
  await time.pass(20)
  void forms.change('qty', '5')
  await time.pass(20)
  expect(globValue.data.total).toBe(5)
  await time.pass(200)
  expect(globValue.data.total).toBe(5)
})

test('a save waits for a script that goes on as soon as a slower one lets it', async () => {
  await time.ended(
    forms.open(
      ['go', 'other', 'done'].map((name) => field(name)),
      {
        eventexpressionstring: `
          [go].change(){ await new Promise(function(done){ setTimeout(done, 100) }); [done] = 'yes' }
          [other].change(){ runprocessvalue('A', 'go@go', 'a'); runprocessvalue('B', 'go@go', 'a') }`,
      },
    ),
  )
  time.slow((question) => (question < 2 ? 9000 : 0))
  void forms.change('go', '1')
  await time.pass(50)
  void forms.change('other', '1')
  await time.ended(saveButton(screenForm()))
  expect(forms.sent().at(-1)).toMatchObject(['SAVE_001', { done: 'yes' }])
})

const signInAgain = async () => {
  forms.server.answers.A = refusal('', 'session_unregistred')
  await expect(time.ended(serverData('A'))).rejects.toThrow()
  // The user takes some time.
  await time.pass(15_000)
  setLoginUserInfo({ sessionid: 'new', id: '7' })
  resumeForm()
  const [item, json] = forms.navigator.open.mock.calls[0]
  await time.ended(runProcess(item, json).then(forms.show))
  await time.pass(50)
}

test('a form that comes back after a lost session can be saved while its script waits for somebody again', async () => {
  await open('[seen] = [go] * 2; await new Promise(function(){})')
  void forms.change('go', '3')
  await time.pass(50)
  await signInAgain()
  await time.ended(saveButton(screenForm()))
  expect(forms.sent().at(-1)).toMatchObject(['SAVE_001', { go: '3', seen: '6' }])
})

test('each row whose choice has gone is worked out, also when the session ends before that', async () => {
  const follows = { fieldpath: 'dtl.item', parampath: 'store', parammetadatacode: 'store' }
  const list = forms.server.answers.PL_MDVIEW_004 as (request: Dict) => Dict
  forms.server.answers.PL_MDVIEW_004 = (request) => (request.parameters.criteria.store ? success({}) : list(request))
  forms.server.answers.PRICE = success({})
  await time.ended(
    forms.open(
      [field('store'), rowsGroup('dtl'), lookup('dtl.item'), field('dtl.price')],
      {
        lookupparamconfig: { 0: follows },
        eventexpressionstring: "[dtl.item].change(){ [dtl.price] = runprocessvalue('PRICE', 'dtl.item@of', 'price') }",
      },
      { dtl: ['1', '2', '3'].map((item) => ({ item, price: `${item}0` })) },
    ),
  )
  time.slow(() => 300)
  void forms.change('store', '2')
  await time.pass(800)
  expect(rowsOf(globValue.data.dtl).map(({ item, price }) => item + price)).toEqual(['', '20', '30'])
  await signInAgain()
  await time.ended(saveButton(screenForm()))
  expect(forms.sent().at(-1)).toEqual(['SAVE_001', { store: '2', dtl: { 0: {}, 1: {}, 2: {} } }])
})

test('what is still being worked out while the record is read again stays, however often that is done', async () => {
  const work = "[grade].change(){ [price] = runprocessvalue('PRICE', 'grade@of', 'price') }"
  const read = { actiontype: 'update', getdataprocesscode: 'GET_004', eventexpressionstring: work }
  forms.server.answers.GET_004 = success({ grade: 'A', price: '10' })
  forms.server.answers.PRICE = success({ price: '20' })
  await time.ended(forms.open([field('grade'), field('price')], read))
  time.slow(() => 300)
  void forms.change('grade', 'B')
  await time.ended(refreshForm(screenForm().config))
  await time.ended(refreshForm(screenForm().config))
  expect(globValue.data).toMatchObject({ grade: 'B', price: '20' })
})

/** A form whose button adds a row, and a server that gives ids to rows that it does not know. */
const addsRows = async () => {
  const rows: Dict[] = []
  Object.assign(forms.server.answers, {
    // The server writes amounts in its own way.
    GET_004: () => success({ dtl: { ...rows.map((row) => ({ ...row, qty: Number(row.qty).toFixed(2) })) } }),
    SAVE_001: ({ parameters: { dtl } }: Dict) => {
      for (const row of rowsOf(dtl)) {
        const at = row.id ? rows.findIndex(({ id }) => id === row.id) : rows.length
        if (row.rowstate === 'removed') rows.splice(at, 1)
        else rows[at] = { ...row, id: row.id || `k${at}` }
      }
      return success({ id: '9' })
    },
  })
  const fields = [
    field('add', { datatype: 'button' }),
    field('double', { datatype: 'button' }),
    field('one'),
    field('dtl.id'),
    lookup('dtl.item'),
    field('dtl.qty'),
  ]
  const eventexpressionstring = `
    [add].click(){ [one] = '1'; addrowmobile('dtl', 'one@dtl.item|one@dtl.qty') }
    [double].click(){
      fillGroupByData({ 0: getRowsIndexValue('dtl', 0) }, 'dtl', '', '', 'add');
      var last = getRowsIndexValue('dtl', 1); last.id = '' }
    [one].change(){ transferSplitValueToDtlFunction('one', 'dtl', 'item') }`
  const read = { actiontype: 'update', getdataprocesscode: 'GET_004', eventexpressionstring }
  await time.ended(forms.open([rowsGroup('dtl'), ...fields], read))
  return rows
}

test('what a new row’s id stands for can come after a save: the row is not added twice', async () => {
  const rows = await addsRows()
  time.slow((question) => (question ? 0 : 500))
  await time.ended(Promise.resolve(formPlace(screenForm()).press!(forms.fieldAt('add'))))
  await time.ended(saveForm(screenForm()))
  await time.pass(500)
  expect([globValue.data.dtl[0].name, screenForm().hasUnsaved()]).toEqual(['A', false])
  await time.ended(refreshForm(screenForm().config))
  await time.ended(saveForm(screenForm()))
  expect(rows).toEqual([{ id: 'k0', item: '1', qty: '1.00' }])
})

const typeQty = (value: string, at = 0) => {
  const place = rowPlace(screenForm(), forms.fieldAt('dtl'), rowsOf(globValue.data.dtl)[at])
  return place.commit(forms.fieldAt('dtl.qty'), { qty: value })
}

test.each<[when: string, type: (wait: () => Promise<unknown>) => Promise<unknown>]>([
  [
    'while the saved record is read again',
    async (read) => {
      time.slow(() => 300)
      const reading = read()
      await typeQty('5')
      await reading
    },
  ],
  [
    'after it could not be read',
    async (read) => {
      forms.server.answers.GET_004 = refusal('No')
      await read()
      await typeQty('5')
    },
  ],
])('a new row that is changed %s is not added twice', async (_, type) => {
  const rows = await addsRows()
  const read = forms.server.answers.GET_004
  await time.ended(Promise.resolve(formPlace(screenForm()).press!(forms.fieldAt('add'))))
  await time.ended(saveForm(screenForm()))
  await type(() => time.ended(refreshForm(screenForm().config)))
  forms.server.answers.GET_004 = read
  await time.ended(saveForm(screenForm()))
  expect(rows).toEqual([{ id: 'k0', item: '1', qty: '5' }])
})

test('a new row is not added twice when the answer to its save was lost', async () => {
  const rows = await addsRows()
  const save = forms.server.answers.SAVE_001 as (request: Dict) => Dict
  forms.server.answers.SAVE_001 = (request) => void save(request)
  await time.ended(Promise.resolve(formPlace(screenForm()).press!(forms.fieldAt('add'))))
  await time.ended(saveForm(screenForm()))
  forms.server.answers.SAVE_001 = save
  await time.ended(saveForm(screenForm()))
  expect(rows).toEqual([{ id: 'k0', item: '1', qty: '1' }])
})

test('nor is a copy of a stored one', async () => {
  const rows = await addsRows()
  const form = screenForm()
  const press = (name: string) => time.ended(Promise.resolve(formPlace(form).press!(forms.fieldAt(name))))
  await press('add')
  await time.ended(saveForm(form))
  await time.ended(refreshForm(form.config))
  await press('double')
  const save = forms.server.answers.SAVE_001 as (request: Dict) => Dict
  forms.server.answers.SAVE_001 = (request) => void save(request)
  await time.ended(saveForm(form))
  forms.server.answers.SAVE_001 = save
  await time.ended(saveForm(form))
  expect(rows.map(({ id }) => id)).toEqual(['k0', 'k1'])
})

test.each([0, 1, 2])(
  'a new row that is deleted right after its save is gone on the server, and %i like it are not',
  async (others) => {
    const rows = await addsRows()
    const form = screenForm()
    const add = () => time.ended(Promise.resolve(formPlace(form).press!(forms.fieldAt('add'))))
    await add()
    await time.ended(saveForm(form))
    await time.ended(deleteRowsColumn(form, 0, forms.fieldAt('dtl')))
    for (let added = 0; added < others; added++) await add()
    await time.ended(saveForm(form))
    expect(rows).toHaveLength(others)
  },
)

test.each(['stored', 'new'])(
  'a %s row that is deleted while the record is on its way is taken out with the next save',
  async (kind) => {
    const rows = await addsRows()
    const form = screenForm()
    await time.ended(Promise.resolve(formPlace(form).press!(forms.fieldAt('add'))))
    if (kind === 'stored') {
      await time.ended(saveForm(form))
      await time.ended(refreshForm(form.config))
    }
    time.slow(() => 300)
    const saving = saveForm(form)
    await time.pass(100)
    await time.ended(deleteRowsColumn(form, 0, forms.fieldAt('dtl')))
    await time.ended(saving)
    await time.ended(saveForm(form))
    expect(rows).toEqual([])
  },
)

test('a row that a press has added while the record was on its way is kept when the record is read again', async () => {
  const rows = await addsRows()
  const form = screenForm()
  await time.ended(forms.change('one', '2'))
  time.slow(() => 300)
  const saving = saveForm(form)
  await time.pass(100)
  await time.ended(Promise.resolve(formPlace(form).press!(forms.fieldAt('add'))))
  await time.ended(saving)
  await time.ended(refreshForm(form.config))
  await time.ended(saveForm(form))
  expect(rows.map(({ item }) => item)).toEqual(['2', '1'])
})

test('a row whose choice is taken back right after its save is taken out with the next one', async () => {
  const rows = await addsRows()
  for (const chosen of ['1', '2']) {
    await time.ended(forms.change('one', chosen))
    await time.ended(saveForm(screenForm()))
  }
  expect(rows).toEqual([{ id: 'k1', item: '2' }])
})

test('what was read before a save does not bring back what that has taken out', async () => {
  const rows = await addsRows()
  const form = screenForm()
  await time.ended(Promise.resolve(formPlace(form).press!(forms.fieldAt('add'))))
  await time.ended(saveForm(form))
  await time.ended(refreshForm(form.config))
  time.slow((question) => (question ? 0 : 500))
  const reading = refreshForm(form.config)
  await time.pass(5)
  void deleteRowsColumn(form, 0, forms.fieldAt('dtl'))
  await time.ended(saveForm(form))
  await time.ended(reading)
  expect([rows, rowsOf(form.data.dtl)]).toEqual([[], []])
})

test('a new row that is open stays the same while the record is read again, also when an older answer comes last', async () => {
  const rows = await addsRows()
  const form = screenForm()
  for (const qty of ['3', '4']) {
    await time.ended(Promise.resolve(formPlace(form).press!(forms.fieldAt('add'))))
    await time.ended(typeQty(qty, rows.length))
    if (qty === '3') await time.ended(saveForm(form).then(() => refreshForm(form.config)))
  }
  time.slow((question) => (question ? 0 : 500))
  const reading = refreshForm(form.config)
  await time.pass(5)
  await time.ended(saveForm(form))
  openRow(form, forms.fieldAt('dtl'), 1)
  await time.ended(reading)
  await time.ended(rowEditorPlace(form).commit(forms.fieldAt('dtl.qty'), { qty: '7' }))
  await time.ended(addRow(form))
  await time.ended(saveForm(form))
  expect(rows.map(({ id, qty }) => [id, Number(qty)])).toEqual([
    ['k0', 3],
    ['k1', 7],
  ])
})

test('a save whose script waits for somebody for long can be asked for again, and comes once, with his answer', async () => {
  const saveexpressionstring = "[b] = [b] + '!'; await new Promise(function(done){ setTimeout(done, 30000) })"
  const saved = () => forms.sent().flatMap(([command, { b }]) => (command === 'SAVE_001' ? b : []))
  for (const [presses, expected] of [
    [[0], ['!']],
    [[0, 5000, 15_000], ['!!']],
  ]) {
    forms.server.sent.length = 0
    await time.ended(forms.open([field('b')], { saveexpressionstring }))
    let last = 0
    for (const at of presses as number[]) {
      await time.pass(at - last)
      last = at
      void saveButton(screenForm())
    }
    await time.pass(29_000 - last)
    expect(saved()).toEqual([])
    await time.pass(20_000)
    expect(saved()).toEqual(expected)
  }
})

test('the save button can be pressed again, also when its script waits for what never comes', async () => {
  const saveexpressionstring = 'if ([b] == "") { [b] = "2"; await new Promise(function(){}) }'
  await time.ended(forms.open([field('b')], { saveexpressionstring }))
  const presses = [await time.ended(saveForm(screenForm())), await time.ended(saveForm(screenForm()))]
  expect([presses, forms.sent().map(([command]) => command)]).toEqual([[false, true], ['SAVE_001']])
})

test('a save that is on its way comes once, also when something that its script has set off waits for somebody', async () => {
  const saveexpressionstring = "changeTrigger('go'); runprocessvalue('A', 'b@b', 'a')"
  const eventexpressionstring = '[go].change(){ await new Promise(function(){}) }'
  await time.ended(forms.open([field('b'), field('go')], { saveexpressionstring, eventexpressionstring }, { b: '1' }))
  forms.server.answers.A = success({ a: '1' })
  time.slow((question) => (question ? 25_000 : 1000))
  void saveButton(screenForm())
  await time.pass(20_000)
  void saveButton(screenForm())
  await time.pass(40_000)
  expect(forms.sent().map(([command]) => command)).toEqual(['A', 'SAVE_001'])
})

test('what the user types while his record is on its way is unsaved, whatever is worked out after the save', async () => {
  const saveexpressionstring = "startAfterSave [sum] = '5' endAfterSave"
  await time.ended(forms.open([field('a'), field('b'), field('sum')], { actiontype: 'update', saveexpressionstring }))
  await time.ended(forms.change('a', '1'))
  const form = screenForm()
  for (const [typed, isUnsaved] of [
    ['', false],
    ['2', true],
  ]) {
    time.slow(() => 1000)
    const saving = saveForm(form)
    await time.pass(500)
    if (typed) void forms.change('b', typed)
    await time.ended(saving)
    expect([form.data.sum, form.hasUnsaved()]).toEqual(['5', isUnsaved])
  }
})

test.each([
  ['is worked out for a change while the script before a save is at work', 100, '3'],
  ['is worked out for a change while the record is on its way', 400, '3'],
  ['is worked out for a change right before the answer to a save', 1000, '3'],
  ['is typed back after the answer to a save was lost', 2000, '1'],
])('what %s is saved, also when the record is read again before', async (_, after, a) => {
  let record: Dict = { a: '1', twice: '2' }
  const save = ({ parameters }: Dict) => success((record = parameters))
  const lose = (request: Dict) => void save(request)
  const answers = { GET_004: () => success(record), SAVE_001: a === '1' ? lose : save, ASK: success('') }
  Object.assign(forms.server.answers, answers)
  const read = {
    ...{ actiontype: 'update', getdataprocesscode: 'GET_004' },
    eventexpressionstring: "[a].change(){ runprocessvalue('ASK', 'a@a', 'a'); [twice] = [a] * 2 }",
    saveexpressionstring: "runprocessvalue('ASK', 'a@a', 'a'); startAfterSave var isSaved = 'yes'; endAfterSave",
  }
  await time.ended(forms.open([field('a'), field('twice')], read))
  await time.ended(forms.change('a', '2'))
  // The second question is the save.
  time.slow((question) => (question === 1 ? 800 : 300))
  const saving = saveForm(screenForm())
  await time.pass(after)
  await time.ended(forms.change('a', a))
  await time.ended(saving)
  forms.server.answers.SAVE_001 = save
  await time.ended(refreshForm(screenForm().config))
  await time.ended(saveForm(screenForm()))
  expect(record).toEqual({ a, twice: String(Number(a) * 2) })
})

test('a save waits no longer for a record that is read again than for a script', async () => {
  forms.server.answers.GET_004 = success({ phone: '1' })
  const read = { actiontype: 'update', getdataprocesscode: 'GET_004' }
  await time.ended(forms.open([field('phone'), field('note')], read))
  await time.ended(forms.change('note', 'x'))
  // The connection has gone without a word, and the next one is there.
  time.slow((question) => (question ? 0 : 60_000))
  void refreshForm(screenForm().config)
  void saveButton(screenForm())
  await time.pass(11_000)
  expect(forms.sent().at(-1)).toEqual(['SAVE_001', { phone: '1', note: 'x' }])
})

test('who comes back to a form whose save was waiting when his session ended saves it himself', async () => {
  forms.server.answers.NEXT = success({})
  const slow = "[a].change(){ getprocessparam('NEXT', 'a@a'); [sum] = [a] * 2 }"
  await time.ended(forms.open([field('a'), field('b'), field('sum')], { eventexpressionstring: slow }))
  time.slow(() => 3000)
  void forms.change('a', '3')
  await time.pass(50)
  void saveButton(screenForm())
  await time.pass(500)
  endSession('lost')
  setLoginUserInfo({ sessionid: 'new', id: '7' })
  resumeForm()
  const [item, json] = forms.navigator.open.mock.calls[0]
  await time.ended(forms.show(await runProcess(item, json)))
  void forms.change('b', 'half')
  await time.pass(15_000)
  expect([forms.sent().filter(([command]) => command === 'SAVE_001'), forms.told()]).toEqual([[], []])
  await time.ended(saveButton(screenForm()))
  expect(forms.sent().at(-1)).toEqual(['SAVE_001', { a: '3', b: 'half', sum: '6' }])
})

test('a button can be pressed again when its script still waits for somebody who will never answer', async () => {
  await time.ended(
    forms.open([field('a'), field('pay', { datatype: 'button' })], {
      eventexpressionstring: "[pay].change(){ runprocessvalue('PAY', 'a@a', 'id'); await new Promise(function(){}) }",
    }),
  )
  const press = () => void formPlace(screenForm()).press!(forms.fieldAt('pay'))
  const paid = () => forms.sent().filter(([command]) => command === 'PAY').length
  press()
  await time.pass(1000)
  press()
  await time.pass(1000)
  expect(paid()).toBe(1)
  await time.pass(10_000)
  press()
  await time.pass(1000)
  expect(paid()).toBe(2)
})

test('a change is worked out to its end when its server takes longer than others wait for it', async () => {
  const relation = { parampath: 'go', fieldpath: 'dtl', lookupmetadataid: 'list' }
  const script = "runprocessvalue('A', 'go@go', 'a'); [other] = 'x'; changeTrigger('other')"
  await time.ended(
    forms.open(
      [...['go', 'other', 'seen'].map((name) => field(name)), rowsGroup('dtl', { lookupmetadataid: 'list' })],
      {
        lookupparamconfig: { 0: relation },
        eventexpressionstring: `[go].change(){ ${script} } [other].change(){ [seen] = [other] }`,
      },
    ),
  )
  time.slow(() => 11_000)
  await time.ended(forms.change('go', '1'))
  await time.ended(screenForm().work.ended())
  expect(globValue.data).toMatchObject({ seen: 'x', dtl: { 0: { name: 'A' } } })
})

test('a code that is scanned behind a number waits for the script that stores this, however late its answer', async () => {
  const script = "[qty].change(){ runprocessvalue('A', 'qty@qty', 'a'); [qty] = ''; focusMobile('code') }"
  await time.ended(forms.open([field('code'), field('qty')], { eventexpressionstring: script }))
  const hold = jest.spyOn(typeAhead, 'holdTyping')
  time.slow(() => 14_000)
  void forms.change('qty', '3')
  withNext(formPlace(screenForm()), [forms.fieldAt('qty')]).next!(forms.fieldAt('qty'))
  const ended = jest.fn()
  void hold.mock.calls[0][0]().then(ended)
  await time.pass(13_000)
  expect(ended).not.toHaveBeenCalled()
  await time.pass(2000)
  expect(ended).toHaveBeenCalled()
})

test('scripts are written as if each were alone, and a hurried user has what a patient one gets', async () => {
  const names = ['grade', 'litres', 'price', 'amount', 'first', 'second', 'due', 'asked', 'last']
  await time.ended(
    forms.open(
      [
        ...[...names, 'pay.due', 'cans.grade', 'cans.price'].map((name) => field(name)),
        rowsGroup('pay'),
        rowsGroup('cans'),
      ],
      {
        varfncexpressionstring: `
          function pay(sum){ [due] = sum; if (Number([due])) { addrowmobile('pay', 'due@pay.due') } }
          function winners(){ detailRowsRemove('pay'); pay([first]); pay([second]) }`,
        eventexpressionstring: `
          [grade].change(){
            [price] = runprocessvalue('PRICE', 'grade@of', 'price');
            var q = Number([litres]); var p = Number([price]); [amount] = q * p
          }
          [litres].change(){ var q = Number([litres]); var p = Number([price]); [amount] = q * p }
          [first].change(){ [first] = runprocessvalue('PRICE', 'first@of', 'price'); winners() }
          [second].change(){ [second] = runprocessvalue('PRICE', 'second@of', 'price'); winners() }
          [cans.grade].change(){
            [asked] = [cans.grade].val(); [last] = runprocessvalue('PRICE', 'asked@of', 'price');
            [cans.price] = runprocessvalue('PRICE', 'asked@of', 'price')
          }`,
      },
      { cans: [{ grade: 'B' }, { grade: 'B' }] },
    ),
  )
  forms.server.answers.PRICE = ({ parameters }) => success({ price: { A: '1800', C: '900' }[String(parameters.of)] })
  time.slow((question) => (question % 2 ? 300 : 2000))
  for (const [path, value] of Object.entries({ grade: 'A', litres: '12.5', first: 'A', second: 'C' }))
    void forms.change(path, value)
  for (const [at, grade] of ['A', 'C'].entries()) {
    const place = rowPlace(screenForm(), forms.fieldAt('cans'), rowsOf(globValue.data.cans)[at])
    void place.commit(forms.fieldAt('cans.grade'), { grade })
  }
  expect(globValue.data).toMatchObject({ litres: '12.5', cans: { 0: { grade: 'A' }, 1: { grade: 'C' } } })
  await time.ended(saveButton(screenForm()))
  expect(forms.sent().at(-1)![1]).toMatchObject({
    amount: '22500',
    pay: { 0: { due: '1800' }, 1: { due: '900' } },
    cans: { 0: { price: '1800' }, 1: { price: '900' } },
  })
})

test('a long script that lets the app draw in between is not interrupted by the next change', async () => {
  const drawing = jest.spyOn(Budget.prototype, 'needsTurn').mockReturnValue(true)
  await time.ended(
    forms.open(
      [field('steps'), field('other'), rowsGroup('dtl'), field('dtl.qty')],
      {
        varfncexpressionstring: `function step(){ [steps] = [steps] + [dtl.qty] }
          async function work(){ [steps] = [steps] + '<'; await 0; repeatFunction('dtl', 'step'); [steps] = [steps] + '>' }`,
        eventexpressionstring: '[dtl.qty].change(){ work() } [other].change(){ work() }',
      },
      { dtl: { 0: { qty: '1' }, 1: { qty: '2' } } },
    ),
  )
  void typeQty('5')
  void forms.change('other', 'x')
  await time.ended(screenForm().work.ended())
  drawing.mockRestore()
  expect(globValue.data.steps).toBe('<25><25>')
})

test('three rows typed one after the other are worked out as quickly as the server answers three questions', async () => {
  await time.ended(
    forms.open([field('total'), rowsGroup('dtl'), ...['good', 'price'].map((name) => field(`dtl.${name}`))], {
      loadexpressionstring: '[total] = sum([dtl.price])',
      eventexpressionstring: "[dtl.good].change(){ [dtl.price] = runprocessvalue('PRICE', 'dtl.good@good', 'price') }",
    }),
  )
  forms.server.answers.PRICE = ({ parameters }) => success({ price: parameters.good })
  time.slow(() => 400)
  openNewRow(screenForm(), forms.fieldAt('dtl'))
  for (const good of ['1', '20', '300']) {
    void rowEditorPlace(screenForm()).commit(forms.fieldAt('dtl.good'), { good })
    void addRow(screenForm(), good !== '300')
  }
  expect(rowsOf(globValue.data.dtl).map(({ good }) => good)).toEqual(['1', '20', '300'])
  await time.pass(1300)
  expect(globValue.data).toMatchObject({ total: 321 })
})

test('what the scripts of many rows ask alike is asked once, unless it could change something', async () => {
  const ask = (command: string) => `runprocessvalue('${command}', 'dtl.grade@of', 'price')`
  await time.ended(
    forms.open(
      [field('go'), rowsGroup('dtl'), ...['grade', 'one', 'two'].map((name) => field(`dtl.${name}`))],
      {
        varfncexpressionstring: `async function line(){ [dtl.one] = ${ask('PRICE_004')}; [dtl.two] = ${ask('PRICE_001')} }`,
        eventexpressionstring: "[go].change(){ repeatFunction('dtl', 'line') }",
      },
      { dtl: ['A', 'B', 'A', 'A'].map((grade) => ({ grade })) },
    ),
  )
  const answer = (request: Dict) => success({ price: request.parameters.of })
  Object.assign(forms.server.answers, { PRICE_004: answer, PRICE_001: answer })
  await time.ended(forms.change('go', '1'))
  expect(rowsOf(globValue.data.dtl).map(({ one, two }) => one + two)).toEqual(['AA', 'BB', 'AA', 'AA'])
  const count = (wanted: string) => forms.sent().filter(([command]) => command === wanted).length
  expect([count('PRICE_004'), count('PRICE_001')]).toEqual([2, 4])
})

test.each([
  ['texts', String],
  ['numbers', Number],
])(
  'what the script of a row writes down while it works is its own, and its sums are everybody’s: %s',
  async (_, write) => {
    const price = "runprocessvalue('PRICE', 'asked@of', 'price')"
    await time.ended(
      forms.open(
        [
          ...['go', 'asked', 'total'].map((name) => field(name)),
          lookup('item'),
          rowsGroup('dtl'),
          ...['good', 'one', 'two', 'name', 'last'].map((name) => field(`dtl.${name}`)),
        ],
        {
          varfncexpressionstring: `async function line(){
          [asked] = [dtl.good].val(); [item] = [dtl.good]; good = [dtl.good].val();
          [dtl.one] = ${price}; [dtl.two] = ${price};
          [dtl.name] = getLookupFieldValue('item', 'name'); [dtl.last] = good;
          [total] = Number([total]) + Number([dtl.one])
        }`,
          eventexpressionstring: "[go].change(){ repeatFunction('dtl', 'line') }",
        },
        { total: '0', dtl: ['1', '2', '3'].map((good) => ({ good: write(good) })) },
      ),
    )
    forms.server.answers.PRICE = ({ parameters }) => success({ price: parameters.of })
    time.slow(() => 400)
    void forms.change('go', '1')
    // As long as one row takes.
    await time.pass(1300)
    expect(rowsOf(globValue.data.dtl).map(({ one, two, name, last }) => [one, two, name, last].join())).toEqual([
      '1,1,A,1',
      '2,2,B,2',
      '3,3,C,3',
    ])
    expect(globValue.data).toMatchObject({ total: 6, item: '1', itemcombo: { id: '1', name: 'A' } })
  },
)

test('a row’s script has what it adds up over other rows', async () => {
  await time.ended(
    forms.open(
      [
        ...['go', 'sum', 'all'].map((name) => field(name)),
        rowsGroup('dtl'),
        ...['share', 'due'].map((name) => field(`dtl.${name}`)),
        rowsGroup('bills'),
        field('bills.amount'),
      ],
      {
        varfncexpressionstring: `function add(){ [sum] = Number([sum]) + Number([bills.amount]) * part; [all] = Number([all]) + 1 }
          async function line(){
            [sum] = 0; part = Number([dtl.share].val()); getConfigValue('A');
            repeatFunction('bills', 'add'); getConfigValue('B'); [sum] = [sum] + 1; [dtl.due] = [sum]
          }`,
        eventexpressionstring: "[go].change(){ repeatFunction('dtl', 'line') }",
      },
      { all: '0', dtl: [{ share: '1' }, { share: '2' }], bills: [{ amount: '10' }, { amount: '30' }] },
    ),
  )
  forms.server.answers.getConfigValueMobile = success('1')
  await time.ended(forms.change('go', '1'))
  expect(rowsOf(globValue.data.dtl).map(({ due }) => due)).toEqual([41, 81])
  expect(globValue.data.all).toBe(4)
})

describe('a server that does not answer holds the form up for ten seconds', () => {
  const hang = async (fields: string[], eventexpressionstring: string) => {
    await time.ended(
      forms.open(
        fields.map((name) => field(name)),
        { eventexpressionstring },
      ),
    )
    forms.server.answers.PRICE = ({ parameters }) => success({ price: parameters.qty === '12' ? '90' : '100' })
    time.slow((question) => (question ? 100 : 30_000))
    const changes = [forms.change('qty', '1')]
    await time.pass(10)
    changes.push(forms.change('qty', '12'))
    await time.pass(9000)
    return changes
  }
  const ask = "runprocessvalue('PRICE', 'qty@qty', 'price')"

  test.each([
    ['at once', `[price] = ${ask}; [amount] = [price] * [qty]`],
    ['from variables', `var p = ${ask}; [price] = p; var q = Number([qty]); var p = Number([price]); [amount] = p * q`],
  ])('and what comes later is written only where nothing newer stands: %s', async (_, script) => {
    const changes = await hang(['qty', 'price', 'amount'], `[qty].change(){ ${script} }`)
    expect(globValue.data).toMatchObject({ qty: '12', price: '' })
    await time.pass(2000)
    expect(globValue.data).toMatchObject({ price: '90', amount: 1080 })
    await time.ended(Promise.all(changes))
    expect(globValue.data).toMatchObject({ price: '90', amount: 1080 })
  })

  test('and a row that is deleted once more meanwhile is taken off the total once', async () => {
    const script = "[dtl].remove(){ runprocessvalue('PRICE', 'total@qty', 'price'); [total] = [total] - [dtl.qty] }"
    const rows = [{ qty: '1' }, { qty: '2' }, { qty: '3' }]
    const fields = [field('total'), rowsGroup('dtl'), field('dtl.qty')]
    await time.ended(forms.open(fields, { eventexpressionstring: script }, { total: '6', dtl: rows }))
    forms.server.answers.PRICE = success({ price: '1' })
    time.slow(() => 15_000)
    const deletions = [deleteRowsColumn(screenForm(), 1, forms.fieldAt('dtl'))]
    await time.pass(11_000)
    deletions.push(deleteRowsColumn(screenForm(), 1, forms.fieldAt('dtl')))
    await time.ended(Promise.all(deletions))
    expect([rowsOf(globValue.data.dtl).map(({ qty }) => qty), globValue.data.total]).toEqual([['1', '3'], 4])
  })

  test('and what it adds later to a sum is in it', async () => {
    const changes = await hang(['qty', 'sum'], `[qty].change(){ var p = ${ask}; [sum] = Number([sum]) + Number(p) }`)
    await time.ended(Promise.all(changes))
    expect(globValue.data).toMatchObject({ sum: 190 })
  })
})

const find = "getprocessparam('GOOD', 'code@code'); addrowmobile('dtl', 'code@dtl.code'); [code] = ''"
test.each([
  ['the server takes long to find them', 12_000, `[code].change(){ ${find} }`],
  ['another field’s script finds them', 100, `[code].change(){ changeTrigger('go') } [go].change(){ ${find} }`],
])('codes that are scanned one after the other all arrive, also where %s', async (_, milliseconds, script) => {
  const fields = [field('code'), field('go'), rowsGroup('dtl'), field('dtl.code')]
  await time.ended(forms.open(fields, { eventexpressionstring: script }))
  forms.server.answers.GOOD = success({ id: '1' })
  time.slow(() => milliseconds)
  for (const code of ['A', 'B', 'C']) void forms.change('code', code)
  await time.ended(screenForm().work.ended())
  expect(rowsOf(globValue.data.dtl).map(({ code }) => code)).toEqual(['A', 'B', 'C'])
})

test('a script that was slower than others wait for adds up all rows as the newest changes have left them', async () => {
  const total = '[total] = sum([dtl.qty])'
  await time.ended(
    forms.open(
      [field('total'), rowsGroup('dtl'), field('dtl.good'), field('dtl.qty')],
      {
        eventexpressionstring: `[dtl.good].change(){ [dtl.qty] = runprocessvalue('A', 'dtl.good@good', 'qty'); ${total} }
          [dtl.qty].change(){ ${total} }`,
      },
      { dtl: [{ qty: '1' }, { qty: '2' }] },
    ),
  )
  forms.server.answers.A = success({ qty: '5' })
  time.slow(() => 12_000)
  const type = (at: number, name: string, value: string) =>
    rowPlace(screenForm(), forms.fieldAt('dtl'), rowsOf(globValue.data.dtl)[at]).commit(forms.fieldAt(`dtl.${name}`), {
      [name]: value,
    })
  void type(0, 'good', '1')
  await time.pass(5000)
  void type(1, 'qty', '20')
  await time.ended(screenForm().work.ended())
  await time.pass(5000)
  expect(globValue.data.total).toBe(25)
})
