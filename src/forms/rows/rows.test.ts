import { showToast } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { translateWith } from '@/core/language'
import { serverData } from '@/core/request'
import { isRequired } from '@/core/save'
import { screenKindFor } from '@/core/screens'
import { setLoginUserInfo } from '@/core/sessionUser'
import type { Dict, FieldMeta } from '@/core/types'
import { checkDisabled, checkIsShow } from '@/expressions'
import { refusal, success, until } from '@/session/testServer'
import {
  addRow,
  comboCheckItemProcess,
  deleteRowsColumn,
  editedRow,
  isHalfFilled,
  leaveAddRows,
  openNewRow,
  openRow,
  ownRowFor,
  pickPlace,
  resumeForm,
  resumeRows,
  rowEditorPlace,
  rowPlace,
  rowsOf,
  runProcess,
  saveButton,
  saveForm,
  screenForm,
  selectDataViewItemProcess,
  showRowsModelPopup,
} from '..'
import { onPublished } from '../publish'
import { completeForm } from '../refresh'
import { appended } from '../rowGroup'
import { field, lookup, rowsGroup, type TestForms, testForms } from '../testForms'
import { isTyped, layersOf } from './layers'
import { groupNow, isGroupLocked, putGroup } from './openGroups'

jest.mock('@/core/dialogs', () => ({ ...jest.requireActual('@/core/dialogs'), showToast: jest.fn() }))

let forms: TestForms
beforeAll(async () => {
  forms = await testForms()
})
afterAll(() => forms.server.close())
beforeEach(() => forms.reset())

const fields = [
  field('total'),
  rowsGroup('dtl'),
  lookup('dtl.item'),
  field('dtl.qty'),
  field('dtl.price'),
  field('dtl.sum'),
]
const scripts = {
  varfncexpressionstring: 'function count(){ [dtl.sum] = [dtl.qty] * [dtl.price] }',
  loadexpressionstring: '[total] = sum([dtl.sum])',
  eventexpressionstring: '[dtl.qty].change(){ count(); [total] = sum([dtl.sum]) }',
}
const rows = () => globValue.data.dtl as Dict<Dict>
const column = (name: string) => Object.values(rows()).map((row) => row[name])
const group = () => forms.fieldAt('dtl')
const changeIn = (index: number, path: string, value: unknown) =>
  rowPlace(screenForm(), group(), rows()[index]).commit(forms.fieldAt(path), { [path.split('.')[1]]: value })

test('a change in a row works out that row, whatever row was changed before', async () => {
  const given = [1, 2, 3].map((price) => ({ qty: '1', price: String(price), sum: price }))
  await forms.open(fields, scripts, { dtl: given })
  await changeIn(2, 'dtl.qty', '10')
  await changeIn(0, 'dtl.qty', '5')
  expect([column('sum'), globValue.data.total]).toEqual([[5, 2, 30], 37])
})

test('fields of rows may be called like what lists have themselves', async () => {
  const eventexpressionstring = '[dtl.length].change(){ [dtl.at] = [dtl.length] * 2 }'
  const named = [rowsGroup('dtl'), field('dtl.length'), field('dtl.at')]
  await forms.open(named, { eventexpressionstring }, { dtl: [{ length: '1' }, { length: '2' }] })
  await changeIn(1, 'dtl.length', '5')
  expect([column('length'), column('at')]).toEqual([
    ['1', '5'],
    [undefined, 10],
  ])
})

/** The names come from the server. */
const untilNamed = async (row: number) => {
  for (let turn = 0; turn < 200 && !rows()[row]?.itemcombo; turn++) await new Promise((done) => setTimeout(done, 10))
}

test('rows that scripts fill with ids show what these stand for, at the opening and later', async () => {
  const add = (id: string) => `addrowmobile('dtl', '${id}@dtl.item');`
  await forms.open(fields, {
    loadexpressionstring: add('2'),
    eventexpressionstring: `[total].change(){ ${add('3')} }`,
  })
  expect(rows()[0].itemcombo).toMatchObject({ id: '2', name: 'B' })
  await forms.change('total', '1')
  await untilNamed(1)
  expect(rows()[1].itemcombo).toMatchObject({ id: '3', name: 'C' })
})

test('the same value in many rows is looked up once; of several values each gets its name', async () => {
  const chosen = lookup('chosen', { choosetype: 'multi' })
  await forms.open(
    [...fields, chosen],
    {
      varfncexpressionstring: "function choose(){ [dtl.item] = '2' }",
      eventexpressionstring: "[total].change(){ repeatFunction('dtl', 'choose'); [chosen] = '1,3' }",
    },
    { dtl: Object.fromEntries(Array.from({ length: 35 }, (_, at) => [at, { qty: String(at) }])) },
  )
  forms.server.sent.length = 0
  await forms.change('total', '1')
  expect(Object.values(rows()).map(({ itemcombo }) => itemcombo.name)).toEqual(Array(35).fill('B'))
  expect(globValue.data.chosencombo.map(({ name }: Dict) => name)).toEqual(['A', 'C'])
  expect(forms.sent()).toHaveLength(3)
})

test('the same when a timer or an answer fills them in', async () => {
  const eventexpressionstring = `[total].change(){ setTimeout(() => {
    fillGroupByData([{ item: '2', qty: '5' }], 'dtl', '', '', 'empty');
    addrowmobile('dtl', '3@dtl.item');
  }, 5) }`
  await forms.open(fields, { eventexpressionstring }, { dtl: [{ item: '1' }] })
  await forms.change('total', '1')
  await untilNamed(1)
  const names = Object.values(rows()).map(({ rowsIndex, itemcombo }) => [rowsIndex, itemcombo.name])
  expect(names).toEqual([
    [0, 'B'],
    [1, 'C'],
  ])
})

describe('the row editor', () => {
  const edit = (path: string, value: unknown) => {
    const place = rowEditorPlace(screenForm())
    return place.commit(forms.fieldAt(path), { [place.pathOf(forms.fieldAt(path))]: value })
  }

  test.each([
    ['one of the group', () => openRow(screenForm(), group(), 0), [10, 7]],
    ['a new one', () => openNewRow(screenForm(), group()), [5, 7, 10]],
  ])('what a script works out for all rows, it works out for the one that is typed: %s', async (_, open, sums) => {
    const given = [5, 7].map((price) => ({ qty: '1', price: String(price), sum: price }))
    const eventexpressionstring = "[dtl.qty].change(){ [dtl.price] = 5; repeatFunction('dtl', 'count') }"
    await forms.open(fields, { ...scripts, eventexpressionstring }, { dtl: given })
    open()
    await edit('dtl.qty', '2')
    await addRow(screenForm())
    expect(column('sum')).toEqual(sums)
  })

  test.each([
    ['the script of another field', '[dtl.qty].change(){ line() }', () => forms.change('note', '1')],
    ['what its own script calls for', "[dtl.qty].change(){ [note] = 1; [note].trigger('change') }", async () => {}],
  ])('%s works the typed row out with all others, and as it was once it is given up', async (_, own, change) => {
    const varfncexpressionstring = 'function line(){ [dtl.sum] = [dtl.qty] * [dtl.price] - [note] }'
    const eventexpressionstring = `[note].change(){ repeatFunction('dtl', 'line') } ${own}`
    await forms.open([...fields, field('note')], { varfncexpressionstring, eventexpressionstring }, { note: '0' })
    globValue.data.dtl = [5, 7].map((price) => ({ qty: '1', price: String(price), sum: price }))
    const type = async () => {
      openRow(screenForm(), group(), 0)
      await edit('dtl.qty', '20')
      await change()
      await screenForm().work.ended()
      expect(rowEditorPlace(screenForm()).record().sum).toBe(99)
    }
    await type()
    await leaveAddRows(screenForm(), group())
    const isOwn = own.includes('trigger')
    await until(() => column('sum')[0] === (isOwn ? 5 : 4))
    expect(column('sum')).toEqual(isOwn ? [5, 7] : [4, 6])
    await type()
    await addRow(screenForm())
    expect(column('sum')).toEqual([99, 6])
  })

  const asked = [
    "let all = 0; for (let i = 0; i < getDetailRowCount('dtl'); i++) all += Number(globValue.data.dtl[i].qty); return all",
    'let all = 0; for (const i in globValue.data.dtl) all += Number(globValue.data.dtl[i].qty || 0); return all',
    'let all = 0; Object.values(globValue.data.dtl).forEach(row => { all += Number(row.qty || 0) }); return all',
    "let all = 0; for (let i = 0; i < getDetailRowCount('dtl'); i++) all += Number(getRowsIndexValue('dtl', i).qty); return all",
    'let all = 0; const { dtl } = globValue.data; for (const i in dtl) all += Number(dtl[i].qty || 0); return all',
    'const data = globValue.data; data.price = 1; globValue.data = data; return Object.values(data.dtl).reduce((all, row) => all + Number(row.qty || 0), 0)',
    'return sum([dtl.qty])',
  ]
  test.each(asked)(
    'a total counts the row that is typed, whatever way a script goes through the rows: %s',
    async (way) => {
      const eventexpressionstring = `[dtl.qty].change(){ [total] = (() => { ${way} })() }
      [note].change(){ [other] = (() => { ${way} })() }`
      await forms.open(
        [...fields, field('note'), field('other')],
        { eventexpressionstring },
        { dtl: [{ qty: '1' }, { qty: '2' }, { qty: '4' }] },
      )
      openRow(screenForm(), group(), 1)
      await edit('dtl.qty', '20')
      await forms.change('note', 'a')
      expect([globValue.data.total, globValue.data.other, column('qty')]).toEqual([25, 25, ['1', '2', '4']])
      await addRow(screenForm())
      openNewRow(screenForm(), group())
      await edit('dtl.qty', '10')
      expect([globValue.data.total, column('qty')]).toEqual([35, ['1', '20', '4']])
      await addRow(screenForm())
      expect(column('qty')).toEqual(['1', '20', '4', '10'])
    },
  )

  test.each(["getDetailRowCount('dtl')", 'Object.keys([dtl]).length'])(
    'scripts can go through 1,500 rows while one is typed, and count them at every step: %s',
    async (count) => {
      const eventexpressionstring = `[dtl.qty].change(){
        let all = 0; for (let i = 0; i < ${count}; i++) all += Number(getRowsIndexValue('dtl', i).qty); [total] = all }`
      await forms.open(fields, { eventexpressionstring }, { dtl: Array.from({ length: 1500 }, () => ({ qty: '1' })) })
      openRow(screenForm(), group(), 5)
      await edit('dtl.qty', '3')
      expect([forms.told(), globValue.data.total]).toEqual([[], 1502])
      await addRow(screenForm())
      openNewRow(screenForm(), group())
      await edit('dtl.qty', '4')
      expect([forms.told(), globValue.data.total]).toEqual([[], 1506])
    },
  )

  test.each([
    ['its own script', 'dtl.qty'],
    ['the script of another field', 'note'],
  ])('%s goes through all rows and gives them anew: the one that is typed stays in the editor', async (_, changed) => {
    const eventexpressionstring = `[${changed}].change(){
      Object.values(globValue.data.dtl).forEach(row => { row.price = '5' })
      [dtl] = Object.values(globValue.data.dtl).filter(row => row.qty != '4')
    }`
    const given = [{ qty: '1' }, { qty: '2' }, { qty: '4' }]
    await forms.open([...fields, field('note')], { eventexpressionstring }, { dtl: given })
    const type = async () => {
      await edit('dtl.qty', '20')
      if (changed === 'note') await forms.change('note', String(Math.random()))
    }
    openRow(screenForm(), group(), 1)
    await type()
    await leaveAddRows(screenForm(), group())
    const isOwn = changed !== 'note'
    expect([column('qty'), column('price')]).toEqual(
      isOwn
        ? [
            ['1', '2', '4'],
            [undefined, undefined, undefined],
          ]
        : [
            ['1', '2'],
            ['5', '5'],
          ],
    )
    openNewRow(screenForm(), group())
    await type()
    await addRow(screenForm())
    expect([column('qty'), column('price')]).toEqual([
      ['1', '2', '20'],
      ['5', '5', '5'],
    ])
  })

  test.each([
    "const all = globValue.data.dtl; all[Object.keys(all).length] = { qty: '9' }",
    "globValue.data.dtl = Object.values(globValue.data.dtl); globValue.data.dtl.push({ qty: '9' })",
    "const all = Object.values(globValue.data.dtl); all.push({ qty: '9' }); globValue.data.dtl = all",
    "globValue.data.dtl = []; [{ qty: '1' }, { qty: '9' }].forEach(row => globValue.data.dtl.push(row))",
    "Object.assign(globValue.data.dtl, { 5: { qty: '9' } })",
    "globValue.data.dtl[getDetailRowCount('dtl')] = { qty: '9' }",
  ])('a row that a script adds while another is typed is there beside that: %s', async (script) => {
    await forms.open(fields, { eventexpressionstring: `[dtl.qty].change(){ ${script} }` }, { dtl: [{ qty: '1' }] })
    openNewRow(screenForm(), group())
    await edit('dtl.qty', '20')
    await addRow(screenForm())
    expect(column('qty').sort()).toEqual(['1', '20', '9'])
  })

  test('adds a row when it is saved, with what its scripts have worked out', async () => {
    await forms.open(fields, scripts, { dtl: [{ qty: '1', price: '7', sum: 7 }] })
    openNewRow(screenForm(), group())
    expect(rowEditorPlace(screenForm()).record()).toEqual({ item: '', qty: '', price: '', sum: '', rowsIndex: 1 })
    await edit('dtl.price', '4')
    // Not awaited: who presses "save" does not wait for scripts either.
    void edit('dtl.qty', '2')
    expect(column('qty')).toEqual(['1'])
    await Promise.all([addRow(screenForm()), addRow(screenForm())])
    expect([column('sum'), globValue.data.total, editedRow(screenForm())]).toEqual([[7, 8], 15, undefined])
  })

  test('changes the row that was pressed, and only when it is saved', async () => {
    await forms.open(fields, scripts, { dtl: [{ qty: '1' }, { qty: '2', price: '1' }, { qty: '3' }] })
    await selectDataViewItemProcess(screenForm(), rows()[1], group())
    await edit('dtl.qty', '20')
    await leaveAddRows(screenForm(), group())
    expect(column('qty')).toEqual(['1', '2', '3'])
    await selectDataViewItemProcess(screenForm(), rows()[1], group())
    await edit('dtl.qty', '20')
    await addRow(screenForm())
    expect(column('qty')).toEqual(['1', '20', '3'])
  })

  test('leaves the other rows as they are filled in, where the load text asks for all of them again', async () => {
    const loadexpressionstring = "fillGroupByDv('list', 'dtl', '', 'id@dtl.item', 'empty'); [total] = sum([dtl.qty])"
    await forms.open(fields, { loadexpressionstring })
    await changeIn(0, 'dtl.qty', '5')
    await selectDataViewItemProcess(screenForm(), rows()[1], group())
    await edit('dtl.qty', '20')
    await addRow(screenForm())
    expect([column('qty').slice(0, 2), globValue.data.total]).toEqual([['5', '20'], 25])
  })

  test('brings the rows that the load text has not got when the form opened, and leaves those that were added', async () => {
    let rowsNow: Dict | undefined
    forms.server.answers.PL_MDVIEW_004 = ({ parameters }) =>
      parameters.metaDataCode ? success({ 0: { id: '77' } }) : rowsNow
    await forms.open(fields, { loadexpressionstring: "fillGroupByDv('list', 'dtl', '', '', 'empty')" })
    const add = async (qty: string) => {
      openNewRow(screenForm(), group())
      await edit('dtl.qty', qty)
      await addRow(screenForm())
    }
    await add('3')
    rowsNow = success({ 0: { id: '1', qty: '1' } })
    await add('4')
    expect(column('qty')).toEqual(['1', '3', '4'])
  })

  test.each(['execProcess', 'runprocessvalue'])(
    'shows what the server has by now, where a script stores each row at once by %s',
    async (name) => {
      const stored: Dict[] = [{ id: '1', qty: '1' }]
      forms.server.answers.PL_MDVIEW_004 = () => success({ ...stored })
      forms.server.answers.STORE_001 = ({ parameters }) => success(stored[stored.push({ ...parameters, id: '2' }) - 1])
      await forms.open(fields, {
        loadexpressionstring: "fillGroupByDv('list', 'dtl', '', '', 'empty')",
        eventexpressionstring: `[dtl.qty].change(){ ${name}('STORE_001', 'dtl.qty@qty') }`,
      })
      openNewRow(screenForm(), group())
      await edit('dtl.qty', '5')
      await addRow(screenForm())
      expect(Object.values(rows())).toMatchObject(stored)
    },
  )

  test.each(['empty', ''])('leaves the rows alone, where a script stores something else (%j)', async (kind) => {
    forms.server.answers.PL_MDVIEW_004 = () => success({ 0: { id: '1', qty: '1' } })
    forms.server.answers.LOG_001 = success({ id: '7' })
    await forms.open(fields, {
      loadexpressionstring: `fillGroupByDv('list', 'dtl', '', '', '${kind}')`,
      eventexpressionstring: "[dtl.qty].change(){ runprocessvalue('LOG_001', 'dtl.qty@qty') }",
    })
    await changeIn(0, 'dtl.qty', '5')
    openNewRow(screenForm(), group())
    await edit('dtl.qty', '7')
    await addRow(screenForm())
    expect(column('qty')).toEqual(['5', '7'])
  })

  test.each([
    ['with its id', (id: string) => ({ id })],
    ['without it', () => ({})],
  ])('has a row once that a script has stored %s, also after a look at another screen', async (_, answer) => {
    const stored: Dict[] = [{ id: '1', qty: '1' }]
    forms.server.answers.PL_MDVIEW_004 = () => success({ ...stored })
    forms.server.answers.GET_004 = success({ id: '9' })
    forms.server.answers.STORE_001 = ({ parameters }) => {
      stored.push({ ...parameters, id: '2' })
      return success(answer('2'))
    }
    const texts = {
      loadexpressionstring: "fillGroupByDv('list', 'dtl', '', '', 'empty')",
      eventexpressionstring: "[dtl.qty].change(){ runprocessvalue('STORE_001', 'dtl.qty@qty') }",
    }
    await forms.open([field('id'), ...fields], { actiontype: 'update', getdataprocesscode: 'GET_004', ...texts })
    openNewRow(screenForm(), group())
    for (const name of ['qty', 'price']) await edit(`dtl.${name}`, '5')
    await addRow(screenForm())
    await screenKindFor(globValue.mainConfig!)!.refresh!(globValue.mainConfig!)
    expect(column('qty')).toEqual(['1', '5'])
  })

  test('takes nothing away that its user has typed, nor the id of another row, where a script stores new rows at once', async () => {
    const stored: Dict[] = ['1', '2'].map((id) => ({ id, qty: id }))
    forms.server.answers.PL_MDVIEW_004 = () => success({ ...stored })
    await forms.open([...fields, field('dtl.id')], {
      loadexpressionstring: "fillGroupByDv('list', 'dtl', '', '', 'empty')",
      eventexpressionstring:
        "[dtl.qty].change(){ if ([dtl.id] == '') { runprocessvalue('STORE_001', 'dtl.qty@qty') } }",
    })
    const add = async (qty: string) => {
      openNewRow(screenForm(), group())
      await edit('dtl.qty', qty)
      await addRow(screenForm())
    }
    await changeIn(0, 'dtl.qty', '4')
    await deleteRowsColumn(screenForm(), 1, group())
    forms.server.answers.STORE_001 = refusal('Завгүй')
    await add('2')
    // Somebody else adds the same.
    stored.push({ id: '3', qty: '7' })
    forms.server.answers.STORE_001 = ({ parameters }) => success(stored[stored.push({ ...parameters, id: '4' }) - 1])
    await add('7')
    expect([column('qty'), column('id')]).toEqual([
      ['4', '2', '7'],
      ['1', '', '4'],
    ])
  })

  test('keeps what was typed in rows of two lists, which the load text fills in one after the other', async () => {
    const lists: Dict = { a: { 0: { id: '1', qty: '1' } }, b: { 0: { id: '2', qty: '2' } } }
    forms.server.answers.PL_MDVIEW_004 = ({ parameters: { metaDataCode: id, systemmetagroupid: list } }) =>
      success(id ? { 0: { id } } : lists[list])
    forms.server.answers.GET_004 = success({ id: '9' })
    const loadexpressionstring = "fillGroupByDv('a', 'dtl', '', '', 'empty'); fillGroupByDv('b', 'dtl', '', '', '')"
    const read = { actiontype: 'update', getdataprocesscode: 'GET_004', loadexpressionstring }
    await forms.open([field('id'), ...fields], read, { id: '9' })
    await changeIn(1, 'dtl.qty', '5')
    await screenKindFor(globValue.mainConfig!)!.refresh!(globValue.mainConfig!)
    expect(column('qty')).toEqual(['1', '5'])
  })

  test('has no row any more that was paid with the form, where that stays open and the load text brings what is unpaid', async () => {
    let unpaid: Dict[] = [{ id: '1' }, { id: '2' }]
    forms.server.answers.PL_MDVIEW_004 = () => success({ ...unpaid })
    await forms.open([field('id'), ...fields], {
      actiontype: 'update',
      loadexpressionstring: "fillGroupByDv('list', 'dtl', '', '', 'empty')",
    })
    await changeIn(0, 'dtl.qty', '10')
    await saveForm(screenForm())
    unpaid = [{ id: '2' }]
    await selectDataViewItemProcess(screenForm(), rows()[1], group())
    await edit('dtl.qty', '20')
    await addRow(screenForm())
    expect(column('id')).toEqual(['2'])
  })

  test('has no row any more that its user has taken out, also where a save reads the ids of others first', async () => {
    forms.server.answers.PL_MDVIEW_004 = success({ 0: { id: '1', qty: '1' }, 1: { id: '2', qty: '2' } })
    forms.server.answers.GET_004 = success({ id: '9', notes: { 0: { id: '71', text: 'x' } } })
    const more = {
      actiontype: 'update',
      getdataprocesscode: 'GET_004',
      loadexpressionstring: "fillGroupByDv('list', 'dtl', '', '', 'empty')",
    }
    await forms.open([field('id'), ...fields, rowsGroup('notes'), field('notes.text')], more, { id: '9' })
    const addNote = async (text: string) => {
      openNewRow(screenForm(), forms.fieldAt('notes'))
      await edit('notes.text', text)
      await addRow(screenForm())
    }
    await addNote('x')
    await saveForm(screenForm())
    await addNote('y')
    await deleteRowsColumn(screenForm(), 1, group())
    await saveButton(screenForm())
    const saves = forms.sent().filter(([command]) => command === 'SAVE_001')
    expect(saves.map(([, { dtl }]) => rowsOf(dtl).map(({ qty }) => qty))).toEqual([['1', '2'], ['1']])
  })

  test('has each row once, where the record behind them could be read only later', async () => {
    forms.server.answers.PL_MDVIEW_004 = success({ 0: { id: '1', qty: '1' }, 1: { id: '2', qty: '2' } })
    forms.server.answers.GET_004 = refusal('Завгүй')
    const loadexpressionstring = "fillGroupByDv('list', 'dtl', '', '', 'empty')"
    const read = { actiontype: 'update', getdataprocesscode: 'GET_004', loadexpressionstring }
    await forms.open([field('id'), ...fields], read, { id: '9' })
    await changeIn(0, 'dtl.qty', '5')
    forms.server.answers.GET_004 = success({ id: '9', dtl: { 0: { id: '1', qty: '1' }, 1: { id: '2', qty: '2' } } })
    await completeForm(screenForm())
    expect(column('qty')).toEqual(['5', '2'])
  })

  test('does not save away unasked what its server has not given once more, also where its user has added a row', async () => {
    let given = success({ 0: { id: '1', qty: '1' }, 1: { id: '2', qty: '2' } })
    forms.server.answers.PL_MDVIEW_004 = ({ parameters }) =>
      parameters.metaDataCode ? success({ 0: { id: '77' } }) : given
    forms.server.answers.GET_004 = success({ id: '9' })
    const loadexpressionstring = "fillGroupByDv('list', 'dtl', '', '', 'empty')"
    const read = { actiontype: 'update', getdataprocesscode: 'GET_004', loadexpressionstring }
    await forms.open([field('id'), ...fields], read, { id: '9' })
    openNewRow(screenForm(), group())
    await edit('dtl.qty', '7')
    await addRow(screenForm())
    given = refusal('Busy')
    await screenKindFor(globValue.mainConfig!)!.refresh!(globValue.mainConfig!)
    await saveButton(screenForm())
    const saves = forms.sent().filter(([command]) => command === 'SAVE_001')
    expect([column('qty'), saves, forms.told().at(-1)?.[1]]).toEqual([['7'], [], expect.stringContaining('dtl')])
  })

  test('shows rows that were added on another screen, where the load text fills them in', async () => {
    const stored: Dict[] = [{ id: '1', qty: '1' }]
    forms.server.answers.PL_MDVIEW_004 = () => success({ ...stored })
    forms.server.answers.GET_004 = success({ id: '9' })
    const loadexpressionstring = "fillGroupByDv('list', 'dtl', '', '', 'empty'); [total] = sum([dtl.qty])"
    await forms.open([field('id'), ...fields], {
      actiontype: 'update',
      getdataprocesscode: 'GET_004',
      loadexpressionstring,
    })
    await changeIn(0, 'dtl.qty', '5')
    // Those that the user has added stay.
    openNewRow(screenForm(), group())
    await edit('dtl.qty', '7')
    await addRow(screenForm())
    const refresh = (isBeside?: boolean) =>
      screenKindFor(globValue.mainConfig!)!.refresh!(globValue.mainConfig!, isBeside)
    for (const isBeside of [false, true]) {
      stored.push({ id: '2', qty: '2' })
      await refresh(isBeside)
      expect([column('qty'), globValue.data.total]).toEqual([['5', '2', '7'], 14])
    }
  })

  test('leaves nothing behind of a row that is given up, in totals neither', async () => {
    const handlers = "[dtl.qty].change(){ [total] = sum([dtl.qty]); [note] = 'changed' }"
    await forms.open(fields, { eventexpressionstring: handlers }, { dtl: [{ qty: '1' }, { qty: '2' }], note: 'mine' })
    openNewRow(screenForm(), group())
    await edit('dtl.qty', '20')
    expect(globValue.data.note).toBe('changed')
    await leaveAddRows(screenForm(), group())
    expect([globValue.data.total, globValue.data.note]).toEqual(['', 'mine'])
  })

  test('works a row out as it opens, where the form wants that', async () => {
    const load = { loadexpressionstring: "if ([dtl.qty] == '') [dtl.qty] = 1" }
    await forms.open(fields, { ...load, jsonconfig: "{runLoadExpression: '1'}" })
    openNewRow(screenForm(), group())
    while (rowEditorPlace(screenForm()).record().qty !== 1) await new Promise(setImmediate)
    await new Promise(setImmediate)
    expect(isHalfFilled()).toBe(false)
    await addRow(screenForm())
    expect(column('qty')).toEqual([1])
  })

  describe('after the last row, a next one is open', () => {
    const openOrder = async (more = '') => {
      const texts = {
        loadexpressionstring: `if ([dtl.qty] == '') { [dtl.qty] = 1; ${more} }`,
        eventexpressionstring: '[dtl.weigh].click(){ [dtl.kg] = 12 } [dtl.qty].change(){ [total] = sum([dtl.qty]) }',
        jsonconfig: "{runLoadExpression: '1'}",
      }
      const item = field('dtl.item', { isrequired: '1' })
      const others = ['qty', 'price', 'kg', 'sub.n'].map((name) => field(`dtl.${name}`))
      const weigh = field('dtl.weigh', { datatype: 'button' })
      const store = field('dtl.store', { isrequired: '1', isshow: '0' })
      const seats = [rowsGroup('seats'), field('seats.note')]
      const order = [rowsGroup('dtl'), item, weigh, store, rowsGroup('dtl.sub'), ...others, field('total')]
      await forms.open([...order, ...seats], texts)
      openNewRow(screenForm(), group())
      await edit('dtl.item', 'a')
    }
    const done = () => addRow(screenForm())
    const addPart = async () => {
      openNewRow(screenForm(), forms.fieldAt('dtl.sub'))
      await edit('dtl.sub.n', '5')
      await done()
    }

    test.each<[string, number, (() => unknown)?, string?]>([
      ['that has what the form gives to each', 1],
      ['about which the form still asks its server', 1, undefined, "[dtl.price] = getprocessparam('P_004', 'a@a')"],
      ['that lacks only what a script fills in before the save', 2, undefined, "[dtl.item] = 'a'"],
      ['that lacks what the row before has got', 1, () => changeIn(0, 'dtl.store', '9'), "[dtl.item] = 'a'"],
      ['that lacks what was typed in the row before', 1, () => changeIn(0, 'dtl.price', '5'), "[dtl.item] = 'a'"],
      ['in which something was typed', 2, () => edit('dtl.qty', '5')],
      ['in which the same was typed', 2, () => edit('dtl.qty', '1')],
      ['into which a button has written', 2, () => rowEditorPlace(screenForm()).press!(forms.fieldAt('dtl.weigh'))],
      ['that has got a part', 2, addPart],
      ['and another was opened on purpose', 2, () => done().then(() => openNewRow(screenForm(), group()))],
    ])('%s: the order has %i', async (_, count, work = () => {}, more = '') => {
      forms.server.answers.P_004 = success('7')
      await openOrder(more)
      await addRow(screenForm(), true)
      await work()
      await done()
      expect(rowsOf(rows())).toHaveLength(count)
    })

    test.each([
      ['does not count it where it is left out', false, 1],
      ['counts it where its user has gone on to another: it stays', true, 2],
    ])('a total that it had changed %s', async (_, another, count) => {
      await openOrder("[dtl.qty].trigger('change')")
      await addRow(screenForm(), true)
      await addRow(screenForm(), another)
      if (another) await done()
      expect([rowsOf(rows()).length, globValue.data.total]).toEqual([count, count])
    })

    const noteSeat = () => {
      const seats = forms.fieldAt('seats')
      const [seat] = rowsOf(groupNow(screenForm(), seats))
      return rowPlace(screenForm(), seats, seat).commit(forms.fieldAt('seats.note'), { note: 'window' })
    }
    test.each([
      ['typed in where it stands', 2, () => changeIn(1, 'dtl.qty', '1'), undefined],
      ['opened again', 2, () => openRow(screenForm(), group(), 1), undefined],
      ['followed by a word in another group, which would go with it', 2, noteSeat, 'window'],
      ['followed by another word in the row before', 1, () => changeIn(0, 'dtl.item', 'b'), undefined],
    ])('and taken over, and %s, before its server has answered: the order has %i', async (_, count, work, note) => {
      forms.server.answers.P_004 = success('7')
      await openOrder("fillGroupByDv('list', 'seats', '', '', 'empty'); [dtl.price] = getprocessparam('P_004', 'a@a')")
      let goOn: (() => void) | undefined
      forms.server.answers.P_004 = () => new Promise<void>((then) => (goOn = then)).then(() => success('7'))
      void addRow(screenForm(), true)
      void done()
      await until(() => goOn)
      void work()
      goOn!()
      await screenForm().work.ended()
      expect([rowsOf(rows()).length, rowsOf(globValue.data.seats)[0].note]).toEqual([count, note])
    })
  })

  test('leaves the row before counted when the next one is given up, also where each is worked out as it opens', async () => {
    const loadexpressionstring = "[total] = getDetailRowCount('dtl')"
    await forms.open(fields, { loadexpressionstring, jsonconfig: "{runLoadExpression: '1'}" })
    openNewRow(screenForm(), group())
    await edit('dtl.qty', '2')
    await addRow(screenForm(), true)
    expect(globValue.data.total).toBe(1)
    await leaveAddRows(screenForm(), group())
    expect(globValue.data.total).toBe(1)
  })

  test('takes a row over that holds only a number or a truth value', async () => {
    await forms.open(fields)
    for (const value of [true, 5, false, 0]) {
      openNewRow(screenForm(), group())
      await edit('dtl.qty', value)
      await addRow(screenForm())
    }
    expect(column('qty')).toEqual([true, 5])
  })

  test('finds its row again when others have gone meanwhile, and ends with its form', async () => {
    const given = [{ qty: '1' }, { qty: '1' }, { qty: '2' }]
    await forms.open(
      fields,
      { eventexpressionstring: "[total].change(){ removeDuplicateRows('dtl', 'qty') }" },
      { dtl: given },
    )
    void forms.change('total', '5')
    await selectDataViewItemProcess(screenForm(), rows()[2], group())
    await edit('dtl.qty', '20')
    await addRow(screenForm())
    expect(column('qty')).toEqual(['1', '20'])

    openNewRow(screenForm(), group())
    // A notice leads to another screen.
    await forms.open(fields)
    expect(editedRow(screenForm())).toBeUndefined()
  })

  test('leaves the form open when the scripts for its new row fail', async () => {
    await forms.open(fields, { loadexpressionstring: "if (getDetailRowCount('dtl') > 0) { nonsense() }" })
    await forms.change('total', '5')
    openNewRow(screenForm(), group())
    await edit('dtl.qty', '2')
    await addRow(screenForm())
    expect(forms.told()).toEqual([['scriptBroken', translateWith('scriptFailed', 'nonsense is not defined')]])
    expect([forms.navigator.back.mock.calls, globValue.data.total, column('qty')]).toEqual([[], '5', ['2']])
  })

  test('edits the rows of a row; they come and go with it', async () => {
    const read = { actiontype: 'update', getdataprocesscode: 'GET_004' }
    const inner = [
      rowsGroup('dtl.sub'),
      lookup('dtl.sub.item'),
      field('dtl.sub.n', { isrequired: '1' }),
      field('dtl.sub.m'),
    ]
    const script = '[dtl.sub.n].change(){ [dtl.sub.m] = [dtl.sub.n] * 2; [dtl.price] = 9 }'
    forms.server.answers.GET_004 = success({
      dtl: { 0: { qty: '1', sub: { 0: { item: '2', n: '1' }, 4: { n: '2' } } } },
    })
    await forms.open([rowsGroup('dtl'), field('dtl.qty'), field('dtl.price'), ...inner], {
      ...read,
      eventexpressionstring: script,
    })
    const sub = forms.fieldAt('dtl.sub')
    expect(rows()[0].sub[0].itemcombo.name).toBe('B')

    openRow(screenForm(), group(), 0)
    openNewRow(screenForm(), sub)
    await edit('dtl.sub.n', '5')
    await addRow(screenForm())
    openRow(screenForm(), sub, 1)
    await edit('dtl.sub.n', '70')
    await leaveAddRows(screenForm(), sub)
    await deleteRowsColumn(screenForm(), 0, sub)
    expect(rows()[0].sub[2]).toBeUndefined()
    await addRow(screenForm())
    await saveButton(screenForm())
    const [, { dtl }] = forms.sent().at(-1)!
    expect(dtl[0]).toMatchObject({ qty: '1', price: '9' })
    expect(Object.values<Dict>(dtl[0].sub).map(({ n, m, rowstate }) => [n, m, rowstate])).toEqual([
      ['2', undefined, undefined],
      ['5', '10', undefined],
      ['1', undefined, 'removed'],
    ])
  })

  test('rows that a script gives to the row in it are numbered, without gaps, and show what their ids stand for', async () => {
    const eventexpressionstring = "[dtl.qty].change(){ [dtl.sub] = { 0: { item: '2' }, 3: { item: '3' } } }"
    await forms.open([rowsGroup('dtl'), field('dtl.qty'), rowsGroup('dtl.sub'), lookup('dtl.sub.item')], {
      eventexpressionstring,
    })
    openNewRow(screenForm(), group())
    await edit('dtl.qty', '1')
    const parts = () => rowEditorPlace(screenForm()).record().sub
    for (let turn = 0; turn < 200 && !parts()[1]?.itemcombo; turn++) await new Promise((done) => setTimeout(done, 10))
    expect(rowsOf(parts()).map(({ rowsIndex, itemcombo }) => [rowsIndex, itemcombo?.name])).toEqual([
      [0, 'B'],
      [1, 'C'],
    ])
  })

  test('stays closed where a script says in a record what a press does; what it says of other fields stands there, too', async () => {
    const eventexpressionstring = `expression.dtl = { buttonfunction: function(){ [total] = 'pressed' } }
      expression.note = 5; [total].change(){ [note] = expression.note }`
    await forms.open([...fields, field('note')], { eventexpressionstring }, { dtl: [{ qty: '5' }] })
    await selectDataViewItemProcess(screenForm(), rows()[0], group())
    expect([globValue.data.total, editedRow(screenForm())]).toEqual(['pressed', undefined])
    await forms.change('total', '1')
    expect(globValue.data.note).toBe(5)
  })

  test('stays closed where scripts lock the group or have a press of their own', async () => {
    await forms.open(
      fields,
      { eventexpressionstring: '[dtl].click(){ [total] = [dtl.qty] }' },
      { dtl: [{}, { qty: '5' }] },
    )
    await selectDataViewItemProcess(screenForm(), rows()[1] ?? rows()[0], group())
    expect([globValue.data.total, editedRow(screenForm())]).toEqual(['5', undefined])
    await forms.open(fields, { loadexpressionstring: '[dtl].disable()' }, { dtl: [{ qty: '5' }] })
    await selectDataViewItemProcess(screenForm(), rows()[0], group())
    expect(editedRow(screenForm())).toBeUndefined()
  })
})

describe('a removed row', () => {
  const known = [{ id: '1' }, { id: '2' }, { id: '3' }].map((row) => ({ ...row, qty: row.id, sum: Number(row.id) }))
  const read = { actiontype: 'update', getdataprocesscode: 'GET_004' }
  const more = [field('dtl.id', { isshow: '0' })]
  const opened = async (expression: Dict = scripts) => {
    forms.server.answers.GET_004 = success({ dtl: { ...known } })
    await forms.open([...fields, ...more], { ...read, ...expression })
  }

  test('leaves the others in their places, and the server is told at the save', async () => {
    await opened({
      ...scripts,
      loadexpressionstring: `${scripts.loadexpressionstring}; expression.dtl = {2: {qtydisable: 'disable'}}`,
    })
    await deleteRowsColumn(screenForm(), 1, group())
    expect([column('id'), column('rowsIndex'), globValue.data.total]).toEqual([['1', '3'], [0, 1], 4])
    await saveButton(screenForm())
    const [, input] = forms.sent().at(-1)!
    expect(Object.keys(input.dtl)).toEqual(['0', '1', '2'])
    expect(input.dtl[2]).toMatchObject({ id: '2', rowstate: 'removed', rowspath: 'dtl' })
  })

  test('takes what scripts have decided about it along', async () => {
    await opened({})
    globValue.expression = { dtl: { qtydisable: 'x', 1: { a: 1 }, 2: { a: 2 } } }
    await deleteRowsColumn(screenForm(), 1, group())
    expect(globValue.expression!.dtl).toEqual({ qtydisable: 'x', 1: { a: 2 } })
  })

  test('was typed here: the server hears nothing of it', async () => {
    await forms.open(fields, {}, { total: '1', dtl: [{ qty: '1' }] })
    await deleteRowsColumn(screenForm(), 0, group())
    await saveButton(screenForm())
    expect(forms.sent().at(-1)![1]).toEqual({ total: '1' })
  })

  test('belongs to the record that a new one was filled from: that keeps it', async () => {
    const script = "[total].change(){ transferSplitValueToDtlFunction('total', 'dtl', 'qty') }"
    await opened({ actiontype: 'insert', eventexpressionstring: script })
    await deleteRowsColumn(screenForm(), 1, group())
    await forms.change('total', '1')
    await saveButton(screenForm())
    expect(Object.values<Dict>(forms.sent().at(-1)![1].dtl).map(({ qty }) => qty)).toEqual(['1'])
  })

  test.each([
    ['with its id', '', 'dtl'],
    ['without an id', "var copy = getRowsIndexValue('dtl', 3); copy.id = ''", 'dtl'],
    ['into another group', '', 'other'],
  ])('was copied by a script %s: the server keeps the one that it has', async (_, script, into) => {
    const copy = `fillGroupByData({ 0: getRowsIndexValue('dtl', 0) }, '${into}', '', '', 'add'); ${script}`
    forms.server.answers.GET_004 = success({ id: '9', dtl: { ...known } })
    const other = [rowsGroup('other'), field('other.qty')]
    await forms.open([...fields, ...more, ...other], { ...read, eventexpressionstring: `[total].change(){ ${copy} }` })
    await forms.change('total', '1')
    const copies = rowsOf(globValue.data[into])
    await deleteRowsColumn(screenForm(), copies.length - 1, forms.fieldAt(into))
    await saveButton(screenForm())
    const [, input] = forms.sent().at(-1)!
    expect([Object.values<Dict>(input.dtl).map(({ id }) => id), input.other]).toEqual([['1', '2', '3'], undefined])
  })

  test('can have the id of another one, where that is what both are about', async () => {
    forms.server.answers.GET_004 = success({ dtl: { 0: { id: '5', qty: '1' }, 1: { id: '5', qty: '2' } } })
    await forms.open([...fields, ...more], read)
    await deleteRowsColumn(screenForm(), 0, group())
    await saveButton(screenForm())
    const { dtl } = forms.sent().at(-1)![1]
    expect(Object.values<Dict>(dtl).map(({ qty, rowstate }) => [qty, rowstate])).toEqual([
      ['2', undefined],
      ['1', 'removed'],
    ])
  })

  test('belongs to the stored record that a script makes a new one of: that keeps it', async () => {
    forms.server.answers.GET_004 = success({ id: '9', dtl: { ...known } })
    await forms.open([field('id'), ...fields], { ...read, eventexpressionstring: "[total].change(){ [id] = '' }" })
    await deleteRowsColumn(screenForm(), 1, group())
    await forms.change('total', '1')
    await saveButton(screenForm())
    expect(Object.values<Dict>(forms.sent().at(-1)![1].dtl).map(({ qty }) => qty)).toEqual(['1', '3'])
  })

  test('of a record whose id the server does not tell is told to it', async () => {
    forms.server.answers.GET_004 = success({ dtl: { ...known } })
    const question = { 0: { code: 'GET_004', fieldpath: 'id', parampath: 'id' } }
    await forms.open([field('id'), ...fields, ...more], { ...read, meta_process_default_get: question })
    await deleteRowsColumn(screenForm(), 1, group())
    await saveButton(screenForm())
    expect(forms.sent().at(-1)![1].dtl[2]).toMatchObject({ id: '2', rowstate: 'removed' })
  })

  test('can be all that there is to save', async () => {
    forms.server.answers.GET_004 = success({ dtl: { 0: { qty: '1' } } })
    await forms.open([fields[1], fields[3]], read)
    await deleteRowsColumn(screenForm(), 0, group())
    await saveButton(screenForm())
    expect(forms.sent().at(-1)![1].dtl[0]).toMatchObject({ qty: '1', rowstate: 'removed' })
    await saveButton(screenForm())
    expect(forms.told().at(-1)).toEqual(['error', 'nothingToSave'])
  })

  test('stays when its script fails', async () => {
    await opened({ eventexpressionstring: '[dtl].remove(){ [total] = 99; nonsense() }' })
    await deleteRowsColumn(screenForm(), 1, group())
    expect([column('id'), globValue.data.total, globValue.deleteRowsArray]).toEqual([['1', '2', '3'], '', []])
  })

  const slow = "await runprocessvalue('WAIT', 'total@total', 'id');"
  const isAtWork = () => until(() => forms.sent().some(([command]) => command === 'WAIT'))

  test('stays on the screen until its script has ended, and when that fails', async () => {
    const answer = heldAnswers('WAIT', () => ({ id: '1' }))
    await opened({ eventexpressionstring: `[dtl].remove(){ [dtl.price] = 9; ${slow} nonsense() }` })
    const seen: unknown[] = []
    const end = onPublished(() => seen.push(column('price').join()))
    const deleting = deleteRowsColumn(screenForm(), 1, group())
    await isAtWork()
    void forms.change('total', '5')
    await until(() => seen.at(-1) === ',9,')
    await answer(0)
    await deleting
    await until(() => seen.at(-1) === ',,')
    end()
  })

  test('is known to what its script does later', async () => {
    await opened({ eventexpressionstring: '[dtl].remove(){ setTimeout(function(){ [total] = 10 - [dtl.qty] }, 5) }' })
    await deleteRowsColumn(screenForm(), 1, group())
    await until(() => globValue.data.total !== '')
    expect([column('id'), globValue.data.total]).toEqual([['1', '3'], 8])
  })

  test('is told to the server once, also when the session ends while its script is at work', async () => {
    const answer = heldAnswers('WAIT', () => ({ id: '1' }))
    await opened({ eventexpressionstring: `[dtl].remove(){ ${slow} }` })
    await forms.change('total', '5')
    const form = screenForm()
    const deleting = deleteRowsColumn(form, 1, group())
    await isAtWork()
    forms.server.answers.ANY = refusal('', 'session_unregistred')
    await serverData('ANY').catch(() => {})
    await answer(0)
    await deleting
    setLoginUserInfo({ sessionid: 's2', id: '7' })
    resumeForm()
    const [item, json] = forms.navigator.open.mock.calls[0]
    await forms.show(await runProcess(item, json))
    await answer(1)
    await screenForm().work.ended()
    expect([column('id'), globValue.deleteRowsArray!.map(({ id }: Dict) => id)]).toEqual([['1', '3'], ['2']])
  })

  test.each([
    ['is still there for its script', '[dtl.qty]', '2'],
    ['is in the total from which its script takes it off', 'sum([dtl.qty]) - [dtl.qty]', 4],
    ['is counted by its script', "getDetailRowCount('dtl') - 1", 2],
    ['is among the rows that its script goes through', 'Object.values([dtl]).map(row => row.qty).join()', '1,2,3'],
    ['is in no total that follows', "0; changeTrigger('total') } [total].change(){ [total] = sum([dtl.qty])", 4],
  ])('%s', async (_, script, total) => {
    await opened({ eventexpressionstring: `[dtl].remove(){ [total] = ${script} }` })
    await deleteRowsColumn(screenForm(), 1, group())
    await screenForm().work.ended()
    expect([column('id'), globValue.data.total]).toEqual([['1', '3'], total])
  })

  test('stays away when its script fills the group anew with what the server has', async () => {
    const anew = "fillGroupByData([{ id: '1' }, { id: '2' }, { id: '3' }], 'dtl', '', '', 'empty')"
    await opened({ eventexpressionstring: `[dtl].remove(){ ${anew} }` })
    await deleteRowsColumn(screenForm(), 1, group())
    expect([column('id'), globValue.deleteRowsArray!.map(({ id }: Dict) => id)]).toEqual([['1', '3'], ['2']])
  })

  test('within an open row is in the total of that from which its script takes it off', async () => {
    const parts = [rowsGroup('dtl.parts'), field('dtl.parts.n'), field('dtl.all')]
    await forms.open(
      [...fields, ...parts],
      {
        eventexpressionstring:
          '[dtl.parts].remove(){ let all = 0; Object.values([dtl.parts]).forEach(part => { all += Number(part.n) }); [dtl.all] = all - [dtl.parts.n] }',
      },
      { dtl: [{ qty: '1', parts: [{ n: '1' }, { n: '2' }, { n: '4' }] }] },
    )
    openRow(screenForm(), group(), 0)
    await deleteRowsColumn(screenForm(), 1, forms.fieldAt('dtl.parts'))
    await addRow(screenForm())
    expect([column('all'), rows()[0].parts].map((each) => JSON.stringify(each))).toEqual([
      '[5]',
      expect.not.stringContaining('2'),
    ])
  })

  test('within an open row is in no total of the load text, which follows', async () => {
    const parts = [rowsGroup('dtl.parts'), field('dtl.parts.n'), field('dtl.all')]
    const add = 'let all = 0; Object.values([dtl.parts]).forEach(part => { all += Number(part.n) }); [dtl.all] = all'
    const scripts = {
      varfncexpressionstring: `function add(){ ${add} }`,
      loadexpressionstring: "repeatFunction('dtl', 'add')",
      eventexpressionstring: '[dtl.parts].remove(){ add() }',
    }
    await forms.open([...fields, ...parts], scripts, {
      dtl: [{ qty: '1', parts: [{ n: '1' }, { n: '2' }, { n: '4' }] }],
    })
    openRow(screenForm(), group(), 0)
    await deleteRowsColumn(screenForm(), 1, forms.fieldAt('dtl.parts'))
    expect(editedRow(screenForm())!.ref.draft.record.all).toBe(5)
  })
})

describe('the list to pick rows from', () => {
  const offer = async (given: FieldMeta, data: Dict = {}, more: Dict = {}) => {
    forms.server.answers.META_DATA_MOBILE_004 = success({
      meta_group_grid_options_mobile: {},
      meta_group_link_mobile: { metadataid: 'list' },
      meta_group_config_mobile: {},
    })
    const map = { meta_process_lookup_map: { 0: { paramfieldpath: 'Price', lookupfieldpath: 'PRICE' } } }
    await forms.open([fields[0], given, ...fields.slice(2)], { ...map, ...more }, data)
    await showRowsModelPopup(screenForm(), group())
    return globValue.rowsconfigData?.data as Dict[]
  }
  const tick = (row: Dict, checkType: boolean) => comboCheckItemProcess(screenForm(), { ...row, checkType }, group())

  test('is gone when the user comes back from another screen, and the form shows that', async () => {
    await offer(rowsGroup('dtl'))
    const layers = layersOf(screenForm())
    const seen: number[] = []
    const end = onPublished(() => seen.push(layersOf(screenForm()).length))
    resumeRows([screenForm()])
    await until(() => layersOf(screenForm()) !== layers)
    await new Promise(setImmediate)
    end()
    expect([seen.at(-1), globValue.addRowsModal]).toEqual([0, null])
  })

  test('fills the group as the user ticks', async () => {
    const list = await offer(rowsGroup('dtl'), { dtl: [{ item: '9', price: '5' }] })
    for (const row of [list[0], list[2], list[0]]) await tick(row, true)
    expect([column('item'), column('price')]).toEqual([
      ['9', '1', '3'],
      ['5', '10', '30'],
    ])
    expect(rows()[2].itemcombo).toMatchObject({ id: '3', name: 'C' })
    expect(list.map((row) => !!ownRowFor(screenForm(), row, group()))).toEqual([true, false, true])
    await tick(list[0], false)
    expect([column('item'), column('rowsIndex')]).toEqual([
      ['9', '3'],
      [0, 1],
    ])
  })

  test('offers 0 like other ids of a server that writes numbers, and leaves a count of 0 to its row', async () => {
    forms.server.answers.PL_MDVIEW_004 = success({ 0: { id: 0, name: 'None', qty: 0 } })
    // New rows begin with that.
    const [none] = await offer(rowsGroup('dtl'), { dtl: { qty: '1' } })
    await tick(none, true)
    expect([column('item'), column('qty'), !!ownRowFor(screenForm(), none, group())]).toEqual([['0'], [0], true])
    // A script writes a number.
    putGroup(screenForm(), group(), appended(undefined, { item: 0 }))
    expect(ownRowFor(screenForm(), none, group())).toBe(rows()[0])
  })

  test('shows what the form has already, wherever that comes from; what is stored is deleted like in the form', async () => {
    const stored = {
      0: { id: 'r1', item: '1', qty: '5', price: 0 },
      1: { id: 'r2', item: '3' },
      2: { id: 'r3', item: '3' },
    }
    forms.server.answers.GET_004 = success({ dtl: stored })
    const more = { actiontype: 'update', getdataprocesscode: 'GET_004' }
    const list = await offer(rowsGroup('dtl', { isshowdelete: '1' }), {}, more)
    const ticked = () => list.map((row) => !!ownRowFor(screenForm(), row, group()))
    expect(ticked()).toEqual([true, false, true])
    putGroup(screenForm(), group(), appended(globValue.data.dtl, { item: '2' }))
    expect(ticked()).toEqual([true, true, true])

    const place = pickPlace(screenForm(), group(), list[0])
    expect(place.record()).toMatchObject({ id: '1', name: 'A', qty: '5', price: 0 })
    await place.commit(forms.fieldAt('dtl.qty'), { qty: 0, checkType: false })
    expect(rows()[0]).toMatchObject({ id: 'r1', qty: 0 })
    await place.openRow!()
    expect(column('item')).toEqual(['1', '3', '3', '2'])
    await forms.confirm()
    // Which of the two is meant, only the form can tell.
    await pickPlace(screenForm(), group(), list[2]).openRow!()
    expect([ticked(), column('item')]).toEqual([
      [false, true, true],
      ['3', '3', '2'],
    ])
    expect(globValue.deleteRowsArray).toEqual([expect.objectContaining({ id: 'r1', rowstate: 'removed' })])
  })

  test('keeps what is typed within it, also after the row was ticked', async () => {
    const [, row] = await offer(rowsGroup('dtl'))
    const type = (name: string, value: string) =>
      pickPlace(screenForm(), group(), row).commit(forms.fieldAt(`dtl.${name}`), { [name]: value })
    await type('qty', '4')
    await tick(row, true)
    await type('price', '5')
    expect([column('qty'), column('price')]).toEqual([['4'], ['5']])
  })

  test('tells ids in capitals apart and together', async () => {
    const list = await offer(rowsGroup('dtl'))
    for (const id of ['ab', 'AB']) await tick({ ...list[0], id, checkid: undefined }, true)
    await tick({ ...list[0], id: 'AB', checkid: undefined }, false)
    expect(column('item')).toEqual(['ab'])
  })

  test.each(['0', 0, false])(
    'holds one row where the group has only one (%p); the server is told of the one that goes',
    async (isshowmultiple) => {
      forms.server.answers.GET_004 = success({ dtl: { 0: { item: '9' } } })
      const more = { actiontype: 'update', getdataprocesscode: 'GET_004' }
      const list = await offer(rowsGroup('dtl', { isshowmultiple: isshowmultiple as never }), {}, more)
      await tick(list[0], true)
      await tick(list[1], true)
      expect([column('item'), globValue.deleteRowsArray]).toEqual([
        ['2'],
        [expect.objectContaining({ item: '9', rowstate: 'removed' })],
      ])
    },
  )

  test('takes no typed row away, and in an indicator, whose groups all have only one, none that is stored', async () => {
    forms.server.answers.GET_004 = success({ dtl: { 0: { item: '9' } } })
    const more = { actiontype: 'update', getdataprocesscode: 'GET_004' }
    for (const [isIndicator, left] of [
      ['0', ['7', '2']],
      ['1', ['9', '7', '2']],
    ] as const) {
      const list = await offer(rowsGroup('dtl', { isshowmultiple: '0' }), {}, more)
      screenForm().config.isIndicator = isIndicator
      putGroup(screenForm(), group(), appended(globValue.data.dtl, { item: '7' }))
      for (const row of list) await tick(row, true)
      await tick(list[1], true)
      expect(column('item')).toEqual(left)
    }
  })

  test('knows a picked row by what the user has chosen in it since', async () => {
    const list = await offer(rowsGroup('dtl'))
    await tick(list[0], true)
    Object.assign(globValue.data.dtl[0], { item: '2' })
    expect(list.map((row) => !!ownRowFor(screenForm(), row, group()))).toEqual([false, true, false])
  })

  test('offers what the lookup itself would: the rows that fit the form, and what scripts have asked for', async () => {
    const follows = { fieldpath: 'dtl.item', parampath: 'total', parammetadatacode: 'Kind' }
    const loadexpressionstring = "setlookupcriteria('dtl.item', '7@shelf')"
    await offer(rowsGroup('dtl'), { total: '5' }, { lookupparamconfig: { 0: follows }, loadexpressionstring })
    const asked = forms.server.sent.findLast(({ command }) => command === 'PL_MDVIEW_004')
    const is = (operand: string) => ({ 0: { operator: '=', operand } })
    expect(asked?.parameters.criteria).toEqual({ kind: is('5'), shelf: is('7') })
  })

  test('works out totals anew when it is left', async () => {
    const script = { loadexpressionstring: '[total] = sum([dtl.price])' }
    const list = await offer(rowsGroup('dtl'), {}, script)
    await tick(list[1], true)
    await leaveAddRows(screenForm(), group())
    expect(globValue.data.total).toBe(20)
  })

  test('does not open without rows to show, or when scripts have locked the lookup', async () => {
    forms.server.answers.PL_MDVIEW_004 = refusal('Эрхгүй')
    expect(await offer(rowsGroup('dtl'))).toBeUndefined()
    expect(forms.told()).toContainEqual(['error', 'Эрхгүй'])
    expect(await offer(rowsGroup('dtl'), {}, { loadexpressionstring: '[dtl.item].disable()' })).toBeUndefined()
  })
})

test('rows that a script takes over from another group are rows of their own', async () => {
  const eventexpressionstring = "[total].change(){ [copy] = [dtl]; for (var i = 0; i < 2; i++) { [copy][i].qty = '' } }"
  const groups = [rowsGroup('copy'), field('copy.qty')]
  await forms.open([...fields, ...groups], { eventexpressionstring }, { dtl: { 0: { qty: '1' }, 1: { qty: '2' } } })
  await forms.change('total', '1')
  expect([column('qty'), rowsOf(globValue.data.copy).map(({ qty }) => qty)]).toEqual([
    ['1', '2'],
    ['', ''],
  ])
})

describe('what scripts have decided about a row', () => {
  const locks = {
    varfncexpressionstring: "function lock(){ if ([dtl.price] == '0') { [dtl.qty].disable() } }",
    loadexpressionstring: "repeatFunction('dtl', 'lock')",
  }
  const row = (item: string, price: string) => ({ item, price, qty: item })
  const given = [row('1', '5'), row('2', '0'), row('3', '5'), row('3', '5'), row('4', '0')]
  const locked = () =>
    Object.values(rows()).flatMap((each) =>
      checkDisabled(forms.fieldAt('dtl.qty'), globValue.expression, each) ? [] : [each.item],
    )

  test.each([
    ['a script takes others out', "removeDuplicateRows('dtl', 'item')", ['2', '4']],
    ['a script gives the rows in another order', '[dtl] = Object.values([dtl]).reverse()', ['4', '2']],
    ['a script puts one before them', "[dtl] = [{ item: '9', price: '5' }].concat(Object.values([dtl]))", ['2', '4']],
    ['there are other rows, a script may lock one of them', "[dtl] = [{ item: '7' }, { item: '8' }]", []],
  ])('stays with it when %s', async (_, script, expected) => {
    await forms.open(fields, { ...locks, eventexpressionstring: `[total].change(){ ${script} }` }, { dtl: given })
    expect(locked()).toEqual(['2', '4'])
    await forms.change('total', '1')
    expect(locked()).toEqual(expected)
  })

  test('stays with a typed row when it is taken over and others follow', async () => {
    const eventexpressionstring =
      "[dtl.price].change(){ if ([dtl.price] == '9') { [dtl.qty].required() } else { [dtl.qty].nonrequired() } }"
    await forms.open(fields, { eventexpressionstring })
    for (const price of ['9', '1', '2']) {
      openNewRow(screenForm(), forms.fieldAt('dtl'))
      await rowEditorPlace(screenForm()).commit(forms.fieldAt('dtl.price'), { price })
      await addRow(screenForm(), true)
    }
    const wanted = Object.values(rows()).map((row) => isRequired(forms.fieldAt('dtl.qty'), globValue.expression, row))
    expect(wanted).toEqual([true, false, false])
  })

  test('goes with the rows of a list that follows another field', async () => {
    const parameters = { parampath: 'total', fieldpath: 'dtl', parammetadatacode: 'room', lookupmetadataid: 'list' }
    const rowsOfRoom: Dict = { 201: [row('1', '5'), row('2', '0')], 202: [row('5', '0'), row('6', '5')] }
    forms.server.answers.PL_MDVIEW_004 = ({ parameters: { criteria } }) =>
      success({ ...rowsOfRoom[criteria.room?.[0].operand] })
    const list = rowsGroup('dtl', { lookupmetadataid: 'list' })
    await forms.open([fields[0], list, field('dtl.item'), ...fields.slice(3)], {
      ...locks,
      lookupparamconfig: [parameters],
    })
    for (const [room, expected] of [
      ['201', ['2']],
      ['202', ['5']],
    ] as const) {
      await forms.change('total', room)
      expect(locked()).toEqual(expected)
    }
  })
})

test('rows that depend on a field follow it', async () => {
  const parameters = {
    0: { parampath: 'total', fieldpath: 'dtl', parammetadatacode: 'Kind', lookupmetadataid: 'list' },
  }
  const open = (lookupmetadataid?: string, isshow: '0' | '1' = '1') =>
    forms.open([fields[0], rowsGroup('dtl', { lookupmetadataid, isshow }), field('dtl.name')], {
      lookupparamconfig: parameters,
    })
  await open('list')
  await forms.change('total', '2')
  expect([column('name'), forms.sent().at(-1)![1].criteria]).toEqual([
    ['B'],
    { kind: { 0: { operator: '=', operand: '2' } } },
  ])
  await open()
  await forms.change('total', '2')
  expect(column('name')).toEqual([])
  // Scripts work with rows that nobody sees.
  await open(undefined, '0')
  await forms.change('total', '3')
  expect(column('name')).toEqual(['C'])
})

test('rows that follow a field count in totals, and show what their ids stand for', async () => {
  const relation = { parampath: 'truck', fieldpath: 'dtl', parammetadatacode: 'truck', lookupmetadataid: 'list' }
  const own = [field('truck'), field('total'), rowsGroup('dtl', { lookupmetadataid: 'list' }), ...fields.slice(2)]
  const more = { lookupparamconfig: { 0: relation }, loadexpressionstring: '[total] = sum([dtl.price])' }
  await forms.open(own, more, { dtl: [{ item: '1', price: '5' }] })
  const lists = forms.server.answers.PL_MDVIEW_004 as (request: Dict) => Dict
  forms.server.answers.PL_MDVIEW_004 = (request) =>
    request.parameters.criteria?.truck ? success({ 0: { item: '2', price: '70' } }) : lists(request)
  await forms.change('truck', '7')
  await untilNamed(0)
  expect([globValue.data.total, rows()[0].itemcombo.name]).toEqual([70, 'B'])
})

test('the rows of another choice are not saved unasked, where the server has refused those that follow', async () => {
  const relation = { parampath: 'truck', fieldpath: 'dtl', parammetadatacode: 'truck', lookupmetadataid: 'list' }
  const own = [field('truck'), rowsGroup('dtl', { lookupmetadataid: 'list' }), ...fields.slice(2)]
  await forms.open(own, { lookupparamconfig: { 0: relation } }, { truck: 'a', dtl: [{ price: '5' }] })
  forms.server.answers.PL_MDVIEW_004 = refusal('Busy')
  await forms.change('truck', 'b')
  await saveButton(screenForm())
  expect(forms.sent().filter(([command]) => command === 'SAVE_001')).toEqual([])
  expect(forms.told().at(-1)?.[1]).toContain('truck')
  forms.server.answers.PL_MDVIEW_004 = success({ 0: { price: '70' } })
  await forms.change('truck', 'b')
  expect(await savedRows()).toEqual([{ price: '70' }])
})

test('nobody is asked about rows that the server has refused where there were none before', async () => {
  const relation = { parampath: 'truck', fieldpath: 'dtl', parammetadatacode: 'truck', lookupmetadataid: 'list' }
  const own = [field('truck'), rowsGroup('dtl', { lookupmetadataid: 'list' }), ...fields.slice(2)]
  await forms.open(own, { lookupparamconfig: { 0: relation } })
  forms.server.answers.PL_MDVIEW_004 = refusal('Busy')
  await forms.change('truck', 'b')
  await saveButton(screenForm())
  expect(forms.sent()).toContainEqual(['SAVE_001', { truck: 'b' }])
})

test('a choice that is changed and changed back deletes none of its rows', async () => {
  const relation = { parampath: 'truck', fieldpath: 'dtl', parammetadatacode: 'truck', lookupmetadataid: 'list' }
  const rowsOfTruck = (truck: string) => ['1', '2'].map((place) => ({ id: `${truck}-${place}`, price: place }))
  forms.server.answers.GET_004 = success({ id: '9', truck: 'a', dtl: rowsOfTruck('a') })
  forms.server.answers.PL_MDVIEW_004 = ({ parameters: { criteria } }) =>
    success({ ...rowsOfTruck(criteria.truck[0].operand) })
  await forms.open(
    [field('id'), field('truck'), rowsGroup('dtl', { lookupmetadataid: 'list' }), field('dtl.id'), field('dtl.price')],
    { actiontype: 'update', getdataprocesscode: 'GET_004', lookupparamconfig: { 0: relation } },
  )
  await forms.change('truck', 'b')
  await forms.change('truck', 'a')
  expect(await savedRows()).toEqual(rowsOfTruck('a'))
})

test('rows that a field for several choices has lost count no more, and the server is told of them', async () => {
  const several = lookup('total', { choosetype: 'multi' })
  const count = "[sum] = sum([dtl.price]); [mean] = avg([dtl.price]); [count] = getDetailRowCount('dtl');"
  const split = `[total].change(){ transferSplitValueToDtlFunction('total', 'dtl', 'item'); ${count} }`
  await forms.open(
    [several, ...fields.slice(1), field('dtl.id'), ...['sum', 'mean', 'count'].map((name) => field(name))],
    { eventexpressionstring: split, actiontype: 'update' },
    { total: '1,2', dtl: ['1', '2'].map((item) => ({ id: `${item}0`, item, price: `${item}00` })) },
  )
  await forms.change('total', '2,3')
  expect(globValue.data).toMatchObject({ sum: 200, mean: 100, count: 2 })
  expect(await savedRows()).toEqual([
    expect.objectContaining({ id: '20', item: '2', price: '200' }),
    expect.objectContaining({ item: '3' }),
    expect.objectContaining({ id: '10', item: '1', rowstate: 'removed' }),
  ])
  await forms.change('total', '3,1')
  expect(globValue.data).toMatchObject({ sum: 100, mean: 50, count: 2 })
})

/** The server keeps its answers back until the test lets them go. */
const heldAnswers = (command: string, answer: (parameters: Dict) => Dict) => {
  const held: (() => void)[] = []
  forms.server.answers[command] = ({ parameters }) =>
    new Promise((resolve) => held.push(() => resolve(success(answer(parameters)))))
  return async (question: number) => {
    await until(() => held[question])
    held[question]()
  }
}
const savedRows = async () => {
  await saveButton(screenForm())
  const [, { dtl }] = forms.sent().findLast(([command]) => command === 'SAVE_001')!
  return Object.values<Dict>(dtl ?? {})
}

describe('whoever works with a row for a while works with that row', () => {
  const pricing = {
    loadexpressionstring: '[total] = sum([dtl.sum])',
    eventexpressionstring:
      "[dtl.item].change(){ [dtl.price] = runprocessvalue('PRICE', 'dtl.item@item', 'price'); count() }" +
      ' [dtl.qty].change(){ count() }',
    varfncexpressionstring: 'function count(){ [dtl.sum] = [dtl.qty] * [dtl.price]; [total] = sum([dtl.sum]) }',
  }
  const type = (name: string, value: string) => {
    const place = rowEditorPlace(screenForm())
    void place.commit(forms.fieldAt(`dtl.${name}`), { [name]: value })
  }

  test('rows can be typed faster than their prices come', async () => {
    const answer = heldAnswers('PRICE', ({ item }) => ({ price: String(Number(item) * 10) }))
    await forms.open(
      fields.map((one) => (one.paramrealpath === 'dtl.item' ? field('dtl.item') : one)),
      pricing,
    )
    openNewRow(screenForm(), group())
    for (const [item, qty] of [
      ['1', '5'],
      ['2', '6'],
      ['3', '7'],
    ]) {
      type('item', item)
      type('qty', qty)
      void addRow(screenForm(), true)
    }
    expect(column('item')).toEqual(['1', '2', '3'])
    void addRow(screenForm())
    for (const question of [0, 1, 2]) await answer(question)
    expect((await savedRows()).map(({ item, qty, price, sum }) => [item, qty, price, sum])).toEqual([
      ['1', '5', '10', '50'],
      ['2', '6', '20', '120'],
      ['3', '7', '30', '210'],
    ])
    expect(globValue.data.total).toBe(380)
  })

  test('what comes for a row while it is edited is there when the editor is given up', async () => {
    const answer = heldAnswers('PRICE', ({ qty }) => ({ price: `price of ${qty}` }))
    const price = "{ [dtl.price] = runprocessvalue('PRICE', 'dtl.qty@qty', 'price') }"
    const scripts = { eventexpressionstring: `[dtl.qty].change()${price} [dtl.sum].change()${price}` }
    await forms.open(fields, scripts, { dtl: [{ qty: '1' }] })
    const change = changeIn(0, 'dtl.qty', '2')
    openRow(screenForm(), group(), 0)
    type('price', 'typed')
    type('qty', '3')
    type('sum', '4')
    await answer(0)
    await change
    await until(() => forms.sent().length === 2)
    const leaving = leaveAddRows(screenForm(), group())
    await answer(1)
    await leaving
    expect(column('price')).toEqual(['price of 2'])
  })

  test('parts that follow a field of the row come into that row, also when its user is at the next one', async () => {
    const answer = heldAnswers('PL_MDVIEW_004', ({ criteria }) => ({
      0: { name: `part of ${criteria.qty[0].operand}` },
    }))
    const follows = { parampath: 'dtl.qty', fieldpath: 'dtl.parts', parammetadatacode: 'qty', lookupmetadataid: 'list' }
    await forms.open(
      [
        rowsGroup('dtl'),
        field('dtl.qty'),
        rowsGroup('dtl.parts', { lookupmetadataid: 'list' }),
        field('dtl.parts.name'),
      ],
      { lookupparamconfig: { 0: follows } },
    )
    openNewRow(screenForm(), group())
    for (const qty of ['1', '2']) {
      type('qty', qty)
      void addRow(screenForm(), true)
    }
    await answer(0)
    await answer(1)
    await screenForm().work.ended()
    const edited = editedRow(screenForm())!.ref.draft.record
    const parts = [...rowsOf(globValue.data.dtl), edited].map((row) => rowsOf(row.parts).map(({ name }) => name))
    expect(parts).toEqual([['part of 1'], ['part of 2'], []])
  })

  test.each([
    ['before its row was opened again', 0, ['1', '30']],
    ['after that', 1, ['1', '3']],
  ])(
    'a part that was deleted %s does not come back with what slow scripts write, and that finds the others',
    async (_, opened, left) => {
      const answer = heldAnswers('NOTE', ({ n }) => ({ note: `note of ${n}` }))
      const paths = ['dtl', 'dtl.sub', 'dtl.sub.part']
      await forms.open([...paths.map((path) => rowsGroup(path)), field('dtl.sub.part.n'), field('dtl.sub.part.note')], {
        eventexpressionstring:
          "[dtl.sub.part.n].change(){ [dtl.sub.part.note] = runprocessvalue('NOTE', 'dtl.sub.part.n@n', 'note') }",
      })
      const [, sub, part] = paths.map(forms.fieldAt)
      const fill = (n: string) => {
        void rowEditorPlace(screenForm()).commit(forms.fieldAt('dtl.sub.part.n'), { n })
        void addRow(screenForm())
      }
      openNewRow(screenForm(), group())
      openNewRow(screenForm(), sub)
      for (const n of ['1', '2', '3']) {
        openNewRow(screenForm(), part)
        fill(n)
      }
      if (!opened) void deleteRowsColumn(screenForm(), 1, part)
      void addRow(screenForm())
      openRow(screenForm(), sub, 0)
      if (!opened) {
        openRow(screenForm(), part, 2)
        fill('30')
      }
      await answer(0)
      if (opened) {
        await until(() => rowEditorPlace(screenForm()).record().part[0].note)
        void deleteRowsColumn(screenForm(), 1, part)
      }
      for (const question of opened ? [1, 2] : [1, 2, 3]) await answer(question)
      await screenForm().work.ended()
      await addRow(screenForm())
      await addRow(screenForm())
      const noted = left.map((n) => [n, `note of ${n}`])
      expect(rowsOf(rows()[0].sub[0].part).map(({ n, note }) => [n, note])).toEqual(noted)
    },
  )

  test('a part that a slow script adds is in its row, also when that was opened again and has got another', async () => {
    const answer = heldAnswers('NOTE', () => ({ note: '9' }))
    const eventexpressionstring =
      "[dtl.qty].change(){ var n = runprocessvalue('NOTE', 'dtl.qty@qty', 'note'); addrowmobile('dtl.sub', '9@n') }"
    const parts = [rowsGroup('dtl.sub'), field('dtl.sub.n')]
    await forms.open([...fields, ...parts], { eventexpressionstring }, { dtl: [{ sub: [{ n: '1' }] }] })
    const commit = (name: string, value: string) =>
      void rowEditorPlace(screenForm()).commit(forms.fieldAt(`dtl.${name}`), { [name.split('.').at(-1)!]: value })
    openRow(screenForm(), group(), 0)
    commit('qty', '5')
    void addRow(screenForm())
    openRow(screenForm(), group(), 0)
    openNewRow(screenForm(), forms.fieldAt('dtl.sub'))
    commit('sub.n', '2')
    void addRow(screenForm())
    await answer(0)
    await screenForm().work.ended()
    await addRow(screenForm())
    expect(rowsOf(rows()[0].sub).map(({ n }) => n)).toEqual(['1', '2', '9'])
  })

  test('rows of a row that scripts have locked are so in that row alone', async () => {
    const eventexpressionstring = "[dtl.qty].change(){ if ([dtl.qty] == '0') { [dtl.sub].disable() } }"
    const given = [1, 2].map((price) => ({ price, sub: [{ n: '1' }, { n: '2' }] }))
    await forms.open([...fields, rowsGroup('dtl.sub'), field('dtl.sub.n')], { eventexpressionstring }, { dtl: given })
    const sub = forms.fieldAt('dtl.sub')
    const opens = async (index: number) => {
      await selectDataViewItemProcess(screenForm(), rowEditorPlace(screenForm()).record().sub[index], sub)
      const isOpen = editedRow(screenForm())!.group === sub
      if (isOpen) await leaveAddRows(screenForm(), sub)
      return isOpen
    }
    openRow(screenForm(), group(), 1)
    await rowEditorPlace(screenForm()).commit(forms.fieldAt('dtl.qty'), { qty: '0' })
    const locked = [isGroupLocked(screenForm(), sub), await opens(0), await opens(1)]
    await addRow(screenForm())
    openRow(screenForm(), group(), 0)
    const other = [isGroupLocked(screenForm(), sub), await opens(0), await opens(1)]
    expect([locked, other]).toEqual([
      [true, false, false],
      [false, true, true],
    ])
  })

  test('rows of a row are an empty value for scripts again, once its first one was given up', async () => {
    const eventexpressionstring = '[dtl.qty].change(){ [dtl.sum] = Object.values([dtl.sub]).length }'
    await forms.open(
      [...fields, rowsGroup('dtl.sub'), field('dtl.sub.n')],
      { eventexpressionstring },
      { dtl: [{ qty: '1' }] },
    )
    openRow(screenForm(), group(), 0)
    openNewRow(screenForm(), forms.fieldAt('dtl.sub'))
    await leaveAddRows(screenForm(), forms.fieldAt('dtl.sub'))
    await rowEditorPlace(screenForm()).commit(forms.fieldAt('dtl.qty'), { qty: '2' })
    expect([rowEditorPlace(screenForm()).record().sum, forms.told()]).toEqual([0, []])
  })

  test('a file that comes late goes into the row that it was taken for, or nowhere', async () => {
    await forms.open(fields, { loadexpressionstring: "[total] = getDetailRowCount('dtl')" })
    const places = ['20', '30', '40'].map((qty) => {
      openNewRow(screenForm(), group())
      const place = rowEditorPlace(screenForm())
      type('qty', qty)
      void (qty === '30' ? leaveAddRows(screenForm(), group()) : addRow(screenForm()))
      return place
    })
    await deleteRowsColumn(screenForm(), 0, group())
    for (const [at, place] of places.entries()) await place.commit(forms.fieldAt('dtl.price'), { price: `photo ${at}` })
    expect((await savedRows()).map(({ qty, price }) => [qty, price])).toEqual([['40', 'photo 2']])
    expect(globValue.data.total).toBe(1)
  })

  const jobs = (...ids: string[]) => ids.map((id) => ({ id, item: `job ${id}`, qty: '1', sum: `at ${ids.length}` }))
  test.each<[string, Dict[], unknown[]]>([
    [
      'is there again, with what is new in it',
      jobs('9', '2'),
      [
        ['9', '1', 'at 2'],
        ['2', '70', 'at 2'],
      ],
    ],
    [
      'stands elsewhere',
      jobs('2', '1', '3'),
      [
        ['2', '70', 'at 3'],
        ['1', '1', 'at 3'],
        ['3', '1', 'at 3'],
      ],
    ],
    ['is gone', jobs('1'), [['1', '1', 'at 1']]],
    [
      'has no id',
      [{ item: 'new' }, { item: 'job 2', qty: '1' }],
      [
        [undefined, undefined, undefined],
        [undefined, '70', undefined],
      ],
    ],
  ])('a row that is edited while its group is filled anew: %s', async (_, now, expected) => {
    const script = { eventexpressionstring: "[total].change(){ fillGroupByData([total], 'dtl', '', '', 'empty') }" }
    const before = now[0].id
      ? jobs('1', '2', '3', '4')
      : [
          { item: 'job 1', qty: '1' },
          { item: 'job 2', qty: '1' },
        ]
    await forms.open([...fields, field('dtl.id')], script, { dtl: before })
    openRow(screenForm(), group(), 1)
    type('qty', '70')
    globValue.data.dtl = {}
    await forms.change('total', now)
    await addRow(screenForm())
    expect(Object.values(rows()).map(({ id, qty, sum }) => [id, qty, sum])).toEqual(expected)
  })

  test('a row whose group stays empty is gone: the user is told, and its values come into no later row', async () => {
    const script = { eventexpressionstring: "[total].change(){ fillGroupByData([total], 'dtl', '', '', 'empty') }" }
    await forms.open([...fields, field('dtl.id')], script, { dtl: jobs('1') })
    openRow(screenForm(), group(), 0)
    type('qty', '70')
    globValue.data.dtl = {}
    await addRow(screenForm())
    expect(showToast).toHaveBeenCalledTimes(1)
    await forms.change('total', jobs('1'))
    expect(column('qty')).toEqual(['1'])
  })

  test.each([
    ['with all others', "detailRowsRemove('dtl')", []],
    ['by its own call', 'detailRowRemove(element)', ['1', '3']],
    ['with its choice', "[total] = '1,3'; transferSplitValueToDtlFunction('total', 'dtl', 'item')", ['1', '3']],
  ])('a row that its script has taken out %s does not come back with the editor', async (_, script, left) => {
    const given = ['1', '2', '3'].map((item) => ({ id: item, item }))
    await forms.open(
      [...fields, field('dtl.id')],
      { actiontype: 'update', eventexpressionstring: `[dtl.qty].change(){ ${script} }` },
      { dtl: given },
    )
    openRow(screenForm(), group(), 1)
    type('qty', '70')
    await screenForm().work.ended()
    await addRow(screenForm())
    const seen = Object.values<Dict>(globValue.data.dtl).filter(({ rowstate }) => rowstate !== 'removed')
    expect(seen.map(({ item }) => item)).toEqual(left)
    expect(showToast).toHaveBeenCalledTimes(1)
  })

  test('a row that is given up takes along what its scripts have written, and nothing else', async () => {
    const answer = heldAnswers('PAID', () => ({ paid: 'yes' }))
    const seats = [{ item: 'seat 1' }, { item: 'seat 2' }]
    await forms.open(
      [...fields, field('paid'), field('tax'), field('note'), rowsGroup('seats'), field('seats.item')],
      {
        eventexpressionstring:
          "[total].change(){ [paid] = runprocessvalue('PAID', 'total@total', 'paid'); removeDuplicateRows('seats', 'item') } " +
          "[dtl.qty].change(){ [note] = 'changed'; [total] = sum([dtl.qty]); [tax].trigger('change'); addrowmobile('seats', 'seat 3@seats.item') } " +
          '[tax].change(){ [tax] = [total] * 2 } ' +
          "[dtl.price].change(){ [note] = runprocessvalue('PAID', 'total@total', 'paid') }",
      },
      { note: 'mine', seats: [...seats, ...seats] },
    )
    const paying = forms.change('total', '5')
    openNewRow(screenForm(), group())
    const place = rowEditorPlace(screenForm())
    await place.commit(forms.fieldAt('dtl.qty'), { qty: '20' })
    expect(globValue.data).toMatchObject({ note: 'changed', total: 20 })
    await until(() => globValue.data.tax === 40)
    type('price', '7')
    await answer(0)
    await paying
    await until(() => forms.sent().filter(([command]) => command === 'PAID').length === 2)
    const leaving = leaveAddRows(screenForm(), group())
    await answer(1)
    await leaving
    await screenForm().work.ended()
    expect(globValue.data).toMatchObject({ note: 'mine', total: '5', tax: '', paid: 'yes' })
    expect(rowsOf(globValue.data.seats)).toMatchObject(seats)
    expect(rowsOf(globValue.data.seats)).toHaveLength(2)
  })

  test.each([
    [
      'puts records and lists in the place of others',
      "[note] = { a: 1 }; [tags] = [tags].concat('c'); [place] = { town: 'B' }",
    ],
    ['deletes', 'delete [note]; delete [place].town; delete [seats][0]'],
    ['adds a row and takes all away', "addrowmobile('seats', 'c@seats.item'); detailRowsRemove('seats')"],
    ['takes away what its server has given', "fillGroupByDv('list', 'seats'); [seats] = ''"],
    [
      'moves and adds with the methods of lists',
      "[tags].push('c'); [tags].shift(); [seats].shift(); [seats].push({ item: 'c' })",
    ],
    [
      'reaches through variables',
      "for (const seat of Object.values([seats])) seat.item = 'x'; const all = [place]; all.town = 'B'",
    ],
    [
      'writes when it has been given up',
      "const all = [place]; await runprocessvalue('WAIT', 'note@note', 'id'); all.town = 'B'",
    ],
  ])('nothing is left of a row whose script %s', async (_, script) => {
    const answer = heldAnswers('WAIT', () => ({ id: '1' }))
    const data = { note: 'mine', tags: ['a', 'b'], place: { town: 'A' }, seats: { 0: { item: 'a' }, 1: { item: 'b' } } }
    await forms.open(
      [...fields, ...['note', 'tags', 'place', 'seats.item'].map((path) => field(path)), rowsGroup('seats')],
      { eventexpressionstring: `[dtl.qty].change(){ ${script} }` },
      structuredClone(data),
    )
    openNewRow(screenForm(), group())
    const changing = rowEditorPlace(screenForm()).commit(forms.fieldAt('dtl.qty'), { qty: '20' })
    if (script.includes('WAIT')) await until(() => forms.sent().length)
    else await changing
    const { seats } = globValue.data
    // Another seat is no work of the row.
    globValue.data.seats = { ...rowsOf(seats), [rowsOf(seats).length]: { item: 'other' } }
    const leaving = leaveAddRows(screenForm(), group())
    if (script.includes('WAIT')) await answer(0)
    await Promise.all([leaving, changing])
    const { note, tags, place } = globValue.data
    expect({ note, tags, place }).toEqual({ note: data.note, tags: data.tags, place: data.place })
    expect(rowsOf(globValue.data.seats).map(({ item }) => item)).toEqual(['a', 'b', 'other'])
  })

  const parts = [rowsGroup('dtl.sub'), field('dtl.sub.n'), rowsGroup('seats'), field('seats.item')]

  test('a row that is given up takes along what its parts have removed, also after they were taken over', async () => {
    const answer = heldAnswers('WAIT', () => ({ id: '1' }))
    const eventexpressionstring = `[seats].remove(){ [total] = 'one has gone' }
      [dtl.sub.n].change(){ await runprocessvalue('WAIT', 'total@total', 'id'); detailRowRemove(element, 0, 'seats') }`
    const given = { total: '', dtl: [{ qty: '1' }], seats: [{ item: 'a' }, { item: 'b' }] }
    await forms.open([...fields, ...parts], { eventexpressionstring }, given)
    openRow(screenForm(), group(), 0)
    openNewRow(screenForm(), forms.fieldAt('dtl.sub'))
    type('sub.n', '5')
    void addRow(screenForm())
    await answer(0)
    await screenForm().work.ended()
    expect(globValue.data.total).toBe('one has gone')
    await leaveAddRows(screenForm(), group())
    expect([globValue.data.total, rowsOf(globValue.data.seats).length]).toEqual(['', 2])
  })

  const changePart = (open: (part: FieldMeta) => void, n?: string) => () => {
    open(forms.fieldAt('dtl.sub'))
    if (n) type('sub.n', n)
    return addRow(screenForm())
  }
  const partPlace = () => {
    const part = forms.fieldAt('dtl.sub')
    return rowPlace(screenForm(), part, rowsOf(groupNow(screenForm(), part))[0])
  }
  test.each<[string, boolean, () => unknown]>([
    ['added', true, changePart((part) => openNewRow(screenForm(), part), '5')],
    ['changed', true, changePart((part) => openRow(screenForm(), part, 0), '5')],
    ['changed where it stands', true, () => partPlace().commit(forms.fieldAt('dtl.sub.n'), { n: '5' })],
    ['deleted', true, () => deleteRowsColumn(screenForm(), 0, forms.fieldAt('dtl.sub'))],
    ['only looked at', false, changePart((part) => openRow(screenForm(), part, 0))],
  ])('whether there is something to lose with a row of which a part was %s: %s', async (_, isLost, work) => {
    await forms.open([...fields, ...parts], {}, { dtl: [{ qty: '1', sub: [{ n: '1' }] }] })
    openRow(screenForm(), group(), 0)
    await work()
    expect(isTyped(editedRow(screenForm())!)).toBe(isLost)
  })

  test('nothing is done any more for a part that was to be deleted from a row which is given up', async () => {
    const answer = heldAnswers('WAIT', () => ({ id: '1' }))
    const eventexpressionstring = `[dtl.qty].change(){ runprocessvalue('WAIT', 'total@total', 'id') }
      [dtl.sub].remove(){ runprocessvalue('GONE', 'total@total', 'id') }`
    await forms.open([...fields, ...parts], { eventexpressionstring }, { dtl: [{ qty: '1', sub: [{ n: '1' }] }] })
    openRow(screenForm(), group(), 0)
    type('qty', '2')
    await until(() => forms.sent().length)
    void deleteRowsColumn(screenForm(), 0, forms.fieldAt('dtl.sub'))
    const leaving = leaveAddRows(screenForm(), group())
    await answer(0)
    await leaving
    await screenForm().work.ended()
    expect(forms.sent().map(([command]) => command)).toEqual(['WAIT'])
  })

  test('a date that a row has written over is there again once the row is given up', async () => {
    const varfncexpressionstring = '[total] = new Date(0)'
    const eventexpressionstring = "[dtl.qty].change(){ [total] = '' }"
    await forms.open(fields, { varfncexpressionstring, eventexpressionstring })
    openNewRow(screenForm(), group())
    await rowEditorPlace(screenForm()).commit(forms.fieldAt('dtl.qty'), { qty: '2' })
    await leaveAddRows(screenForm(), group())
    expect(globValue.data.total).toEqual(new Date(0))
  })

  test('a column that is hidden in all rows is so again in one whose own settings are given up', async () => {
    const eventexpressionstring = '[dtl.qty].change(){ [dtl.sum].hide() }'
    await forms.open(
      fields,
      { varfncexpressionstring: '[dtl.price].hide()', eventexpressionstring },
      { dtl: [{ qty: '1' }] },
    )
    openRow(screenForm(), group(), 0)
    await rowEditorPlace(screenForm()).commit(forms.fieldAt('dtl.qty'), { qty: '2' })
    await leaveAddRows(screenForm(), group())
    expect(checkIsShow(forms.fieldAt('dtl.price'), globValue.expression, rows()[0])).toBe(false)
  })

  test('choices and rows that have gone because of a row are there again when that is given up', async () => {
    forms.server.answers.PL_MDVIEW_004 = success({})
    const follows = (fieldpath: string) => ({ parampath: 'customer', fieldpath, parammetadatacode: 'owner' })
    await forms.open(
      [
        ...fields,
        ...['customer', 'note', 'cars.name'].map((path) => field(path)),
        lookup('branch', { lookupmetadataid: 'branches' }),
        rowsGroup('cars', { lookupmetadataid: 'list' }),
      ],
      {
        lookupparamconfig: { 0: follows('branch'), 1: { ...follows('cars'), lookupmetadataid: 'list' } },
        eventexpressionstring:
          "[dtl.qty].change(){ [customer] = [dtl.qty]; [customer].trigger('change') } [branch].change(){ [note] = 'gone' }",
      },
      { customer: '1', branch: '70', note: 'mine', cars: { 0: { name: 'A' } } },
    )
    openNewRow(screenForm(), group())
    await rowEditorPlace(screenForm()).commit(forms.fieldAt('dtl.qty'), { qty: '3' })
    await until(() => globValue.data.note === 'gone' && !rowsOf(globValue.data.cars).length)
    expect(globValue.data).toMatchObject({ customer: '3', branch: '' })
    await leaveAddRows(screenForm(), group())
    expect(globValue.data).toMatchObject({ customer: '1', branch: '70', note: 'mine', cars: { 0: { name: 'A' } } })
  })

  test.each([
    ['has come', ['form', 'row', 'leave']],
    ['is on its way', ['form', 'leave', 'row']],
    ['is not asked for yet', ['leave', 'form']],
  ])('what a row has written over is there again once the row is given up: its answer %s', async (_, order) => {
    const answer = heldAnswers('NOTE', ({ text }) => ({ note: text }))
    const ask = (path: string) => `[${path}].change(){ [note] = runprocessvalue('NOTE', '${path}@text', 'note') }`
    await forms.open([...fields, field('note')], { eventexpressionstring: `${ask('total')} ${ask('dtl.qty')}` })
    const work = [forms.change('total', 'mine')]
    openNewRow(screenForm(), group())
    type('qty', 'of the row')
    for (const step of order) {
      if (step === 'leave') work.push(leaveAddRows(screenForm(), group()))
      else await answer(step === 'form' ? 0 : 1)
      if (step === 'row' && order.at(-1) === 'leave') await until(() => globValue.data.note === 'of the row')
      if (step === 'form') await until(() => globValue.data.note === 'mine')
      // Only then is it on its way.
      if (step === 'form' && order.includes('row')) await until(() => forms.sent().length === 2)
    }
    await Promise.all(work)
    expect([globValue.data.note, forms.sent().length]).toEqual(['mine', order.length - 1])
  })

  test('what a field of the form joins from all rows has the one that is being typed, until that is given up', async () => {
    await forms.open([rowsGroup('dtl'), field('dtl.item'), field('items')], {
      eventexpressionstring: "[dtl.item].change(){ transferSplitValueToHdrFunction('dtl.item', 'dtl', 'items') }",
    })
    for (const item of ['1', '2', 'not taken']) {
      openNewRow(screenForm(), group())
      await rowEditorPlace(screenForm()).commit(forms.fieldAt('dtl.item'), { item })
      await (item === 'not taken' ? leaveAddRows(screenForm(), group()) : addRow(screenForm()))
    }
    expect(globValue.data.items).toBe('1,2')
  })

  test('rows of a row are a list for scripts, also while one of them is open; removed ones are in it no more', async () => {
    const doses = [field('dtl.sub.n'), field('dtl.sub.id', { isshow: '0' })]
    const given = { 0: { id: '1', n: '2' }, 1: { id: '2', n: '1' }, 2: { id: '3', n: '0.5' } }
    forms.server.answers.GET_004 = success({ dtl: { 0: { id: '1', sub: given } } })
    const script =
      '[dtl.sub.n].change(){ var all = 0; for (var at in [dtl.sub]) all += Number([dtl.sub][at].n); [dtl.sum] = all; [total] = all }'
    await forms.open([...fields, field('dtl.id'), rowsGroup('dtl.sub'), ...doses], {
      ...{ actiontype: 'update', getdataprocesscode: 'GET_004', eventexpressionstring: script },
    })
    const sub = forms.fieldAt('dtl.sub')
    const change = (n: string) => rowEditorPlace(screenForm()).commit(forms.fieldAt('dtl.sub.n'), { n })
    openRow(screenForm(), group(), 0)
    const sum = () => rowEditorPlace(screenForm()).record().sum
    await deleteRowsColumn(screenForm(), 0, sub)
    openRow(screenForm(), sub, 0)
    await change('9')
    expect(globValue.data.total).toBe(9.5)
    await leaveAddRows(screenForm(), sub)
    expect([sum(), globValue.data.total]).toEqual([undefined, ''])
    openRow(screenForm(), sub, 0)
    void change('1.5')
    await addRow(screenForm())
    await addRow(screenForm())
    const [{ sub: sent, sum: saved }] = await savedRows()
    expect(saved).toBe('2')
    expect(Object.values<Dict>(sent).map(({ id, n, rowstate }) => [id, n, rowstate])).toEqual([
      ['2', '1.5', undefined],
      ['3', '0.5', undefined],
      ['1', '2', 'removed'],
    ])
  })
})
