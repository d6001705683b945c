import { getComboValue } from '@/controls/input'
import { chooseRow } from '@/controls/input/lookup/choice'
import { url } from '@/core/config'
import { globValue } from '@/core/globValue'
import type { Dict } from '@/core/types'
import { refusal, success, until } from '@/session/testServer'
import {
  addRow,
  editedRow,
  formPlace,
  leaveAddRows,
  openNewRow,
  openRow,
  refreshForm,
  rowEditorPlace,
  rowPlace,
  saveButton,
  screenForm,
} from '..'
import { field, lookup, rowsGroup, type TestForms, testForms } from '../testForms'

let forms: TestForms
beforeAll(async () => {
  forms = await testForms()
  url.kpiServerUrl = ''
})
afterAll(() => forms.server.close())

/** Each store has its own price for the same item. */
const stock = [
  { id: '5', name: 'Milk', store: '1', price: '100', customer: '7' },
  { id: '5', name: 'Milk', store: '2', price: '250', customer: '8' },
  { id: '6', name: 'Bread', store: '2', price: '30', customer: '8' },
]
beforeEach(async () => {
  await forms.reset()
  forms.server.answers.PL_MDVIEW_004 = ({ parameters }) => {
    const wanted = Object.entries<Dict>(parameters.criteria ?? {})
    return success({
      ...stock.filter((row: Dict) =>
        wanted.every(
          ([
            name,
            {
              0: { operand },
            },
          ]) => row[name.toLowerCase()] === operand,
        ),
      ),
    })
  }
})
const follows = (fieldpath: string) => ({ fieldpath, parampath: 'store', parammetadatacode: 'store' })
const lookupparamconfig = { 0: follows('item'), 1: follows('dtl.item') }
const fields = [
  field('store'),
  lookup('item'),
  field('price'),
  lookup('customer'),
  field('total'),
  rowsGroup('dtl'),
  lookup('dtl.item'),
  field('dtl.qty'),
  field('dtl.sum'),
]

test('scripts get the row that the user could have chosen, and none that the list does not offer', async () => {
  await forms.open(fields, {
    lookupparamconfig,
    eventexpressionstring: `[store].change(){ [item] = '5'; [price] = getLookupFieldValue('item', 'price') }
      [total].change(){ [item] = '6'; [price] = getLookupFieldValue('item', 'price') }`,
  })
  await forms.change('store', '2')
  expect(globValue.data).toMatchObject({ item: '5', price: '250' })
  await forms.change('store', '1')
  expect(globValue.data.price).toBe('100')
  await forms.change('total', '1')
  expect(globValue.data).toMatchObject({ item: '6', price: 0 })
})

test.each([
  ['a field', [lookup('item', { defaultvalue: '6' }), field('store', { defaultvalue: '1' })]],
  ['another default', [lookup('store', { defaultvalue: '1' }), lookup('item', { defaultvalue: '6' })]],
])('a default has to fit what its list follows: %s', async (_, [one, other]) => {
  stock.push({ id: '1', name: 'Shop', store: '', price: '', customer: '' })
  await forms.open([one, other], { lookupparamconfig })
  stock.pop()
  expect(globValue.data).toMatchObject({ store: '1', item: '' })
})

test('the first row of a group has the defaults of all its lookups, for which the server is asked at the same time', async () => {
  const answer = forms.server.answers.PL_MDVIEW_004 as (request: Dict) => Dict
  let asked = 0
  forms.server.answers.PL_MDVIEW_004 = async (request) => {
    asked++
    await until(() => asked >= 2)
    return answer(request)
  }
  const lookups = [lookup('dtl.item', { defaultvalue: '6' }), lookup('dtl.customer', { defaultvalue: '5' })]
  await forms.open([field('store', { defaultvalue: '2' }), rowsGroup('dtl'), ...lookups], {
    lookupparamconfig: { 0: follows('dtl.item'), 1: follows('dtl.customer') },
  })
  expect(globValue.data.dtl[0]).toMatchObject({ item: '6', customer: '5' })
})

test('of several rows with the same id the chosen one stays, when the list brings them all again', async () => {
  await forms.open(fields, {
    lookupparamconfig,
    eventexpressionstring: "[store].change(){ [price] = getLookupFieldValue('item', 'price') }",
  })
  await forms.change('store', '2')
  const [, chosen] = stock
  await formPlace(screenForm()).commit(forms.fieldAt('item'), {
    item: '5',
    itemcombo: getComboValue(chosen, forms.fieldAt('item')),
  })
  await forms.change('store', '')
  expect(globValue.data).toMatchObject({ item: '5', price: '250', itemcombo: { rowdata: chosen } })
})

test('what was chosen in another list is asked for anew, also for the script of the change itself', async () => {
  await forms.open(
    fields,
    {
      lookupparamconfig,
      varfncexpressionstring: "function line(){ [dtl.sum] = [dtl.qty] * getLookupFieldValue('dtl.item', 'price') }",
      eventexpressionstring:
        "[store].change(){ repeatFunction('dtl', 'line') } [total].change(){ repeatFunction('dtl', 'line') }",
    },
    { store: '1', dtl: [{ item: '5', qty: '2' }] },
  )
  await forms.change('total', '1')
  expect(globValue.data.dtl[0].sum).toBe(200)
  await forms.change('store', '2')
  expect(globValue.data.dtl[0]).toMatchObject({ item: '5', sum: 500, itemcombo: { rowdata: { price: '250' } } })
})

test('the same where a script changes the list: each customer has the prices of his store, and no goods that it lacks', async () => {
  const goods = [
    { id: '5', qty: '2' },
    { id: '6', qty: '1' },
  ]
  await forms.open(
    fields,
    {
      lookupparamconfig,
      varfncexpressionstring: "function line(){ [dtl.sum] = [dtl.qty] * getLookupFieldValue('dtl.item', 'price') }",
      eventexpressionstring: "[total].change(){ [store] = [total]; repeatFunction('dtl', 'line') }",
    },
    { store: '2', dtl: goods.map(({ id, qty }) => ({ item: id, qty })) },
  )
  const lines = () => Object.values<Dict>(globValue.data.dtl).map(({ item, sum }) => [item, sum])
  await forms.change('total', '1')
  expect(lines()).toEqual([
    ['5', 200],
    ['', 0],
  ])
  await forms.change('total', '2')
  expect(lines()[0]).toEqual(['5', 500])
})

test('a choice that a colleague has changed comes with its name, also where the user has changed what it follows', async () => {
  forms.server.answers.GET_004 = success({ store: '1', item: '5' })
  await forms.open(fields, { lookupparamconfig, actiontype: 'update', getdataprocesscode: 'GET_004' })
  await forms.change('store', '2')
  expect(globValue.data.itemcombo.rowdata.price).toBe('250')
  await refreshForm(screenForm().config)
  expect(globValue.data.itemcombo.rowdata.price).toBe('250')
  forms.server.answers.GET_004 = success({ store: '2', item: '6' })
  await refreshForm(screenForm().config)
  expect(globValue.data).toMatchObject({ store: '2', item: '6', itemcombo: { id: '6', name: 'Bread' } })
})

test('the same for a row that is being edited', async () => {
  const rows = (item: string) => success({ dtl: { 0: { id: '1', store: '1', item } } })
  forms.server.answers.GET_004 = rows('5')
  await forms.open([rowsGroup('dtl'), field('dtl.id'), field('dtl.store'), lookup('dtl.item')], {
    ...{ actiontype: 'update', getdataprocesscode: 'GET_004' },
    lookupparamconfig: { 0: { fieldpath: 'dtl.item', parampath: 'dtl.store', parammetadatacode: 'store' } },
  })
  openRow(screenForm(), forms.fieldAt('dtl'), 0)
  await rowEditorPlace(screenForm()).commit(forms.fieldAt('dtl.store'), { store: '2' })
  forms.server.answers.GET_004 = rows('6')
  await refreshForm(screenForm().config)
  await addRow(screenForm())
  expect(globValue.data.dtl[0]).toMatchObject({ store: '2', item: '6', itemcombo: { id: '6' } })
})

test('a choice in a row that is open follows what is chosen there, also when the record has been read again', async () => {
  forms.server.answers.GET_004 = success({ dtl: { 0: { id: '1', store: '1', item: '5' } } })
  await forms.open([rowsGroup('dtl'), field('dtl.id'), field('dtl.store'), lookup('dtl.item')], {
    ...{ actiontype: 'update', getdataprocesscode: 'GET_004' },
    lookupparamconfig: { 0: { fieldpath: 'dtl.item', parampath: 'dtl.store', parammetadatacode: 'store' } },
  })
  openRow(screenForm(), forms.fieldAt('dtl'), 0)
  const { commit, record } = rowEditorPlace(screenForm())
  for (const [store, price] of [
    ['2', '250'],
    ['1', '100'],
  ]) {
    await commit(forms.fieldAt('dtl.store'), { store })
    expect(record().itemcombo.rowdata.price).toBe(price)
    await refreshForm(screenForm().config)
  }
})

describe('who looks at a list and presses what is chosen', () => {
  const texts = {
    lookupparamconfig: { 0: follows('item') },
    eventexpressionstring: `
      [item].change(){ [price] = getprocessparam('PRICE_004', 'item@item') }
      [dtl.item].change(){ [dtl.sum] = getprocessparam('PRICE_004', 'dtl.item@item') }
      [total].change(){ [item] = '6'; [price] = '' }`,
  }
  const list = (price: string) => {
    forms.server.answers.PRICE_004 = success(price)
  }
  const [milk, , bread] = stock
  const priceAfter = async (row: Dict) => {
    await chooseRow(formPlace(screenForm()), forms.fieldAt('item'), row)
    return globValue.data.price
  }

  test('keeps what was typed since, unless the script is wanted once more', async () => {
    // It came with the form: nobody has chosen it.
    await forms.open(fields, texts, { item: '5' })
    await forms.change('price', '90')
    list('100')
    expect(await priceAfter(milk)).toBe('100')
    list('110')
    expect(await priceAfter(milk)).toBe('110')
    await forms.change('price', '90')
    expect(await priceAfter(milk)).toBe('90')
    // The row says something else, or has come from another list.
    const dearer = { ...milk, price: '110' }
    expect(await priceAfter(dearer)).toBe('110')
    await forms.change('price', '90')
    await forms.change('store', '1')
    expect(await priceAfter(dearer)).toBe('110')
    // A script has chosen another one.
    await forms.change('total', '1')
    expect(await priceAfter(dearer)).toBe('110')
    // The price had not come.
    delete forms.server.answers.PRICE_004
    await priceAfter(bread)
    await forms.change('price', '7')
    list('30')
    expect(await priceAfter(bread)).toBe('30')
  })

  test('does so in a stored record, too; other rows get the price of today', async () => {
    const line = (id: string) => ({ id, item: '6', sum: '25' })
    forms.server.answers.GET_004 = success({ id: '1', item: '6', price: '25', dtl: { 0: line('1'), 1: line('2') } })
    await forms.open([field('id'), ...fields, field('dtl.id')], {
      ...texts,
      actiontype: 'update',
      getdataprocesscode: 'GET_004',
    })
    list('30')
    await forms.change('price', '28')
    expect(await priceAfter(bread)).toBe('28')
    const place = (at: number) => rowPlace(screenForm(), forms.fieldAt('dtl'), globValue.data.dtl[at])
    await place(0).commit(forms.fieldAt('dtl.sum'), { sum: '28' })
    for (const at of [0, 1]) await chooseRow(place(at), forms.fieldAt('dtl.item'), bread)
    expect([place(0).record().sum, place(1).record().sum]).toEqual(['28', '30'])
  })

  test('does so after a look at another screen, too', async () => {
    forms.server.answers.GET_004 = success({ id: '1' })
    const read = { actiontype: 'update', getdataprocesscode: 'GET_004' }
    await forms.open([field('id'), field('price'), lookup('item'), field('total')], { ...texts, ...read })
    list('30')
    await priceAfter(bread)
    await forms.change('price', '28')
    await refreshForm(screenForm().config)
    expect(await priceAfter(bread)).toBe('28')
  })
})

test('a choice whose list cannot be read keeps its name', async () => {
  forms.server.answers.PL_MDVIEW_004 = refusal('no right')
  const chosen = { item: '5', item_desc: 'E' }
  await forms.open(fields, { lookupparamconfig }, { store: '1', ...chosen })
  await forms.change('store', '2')
  expect(globValue.data).toMatchObject(chosen)
  expect(globValue.data.itemcombo).toBeUndefined()
})

test('a choice that could not be looked for when its list changed is looked for before it is saved', async () => {
  const answer = forms.server.answers.PL_MDVIEW_004
  forms.server.answers.GET_004 = success({ store: '2', item: '6' })
  await forms.open(fields, { lookupparamconfig, actiontype: 'update', getdataprocesscode: 'GET_004' })
  forms.server.answers.PL_MDVIEW_004 = refusal('down')
  await forms.change('store', '1')
  expect(globValue.data.item).toBe('6')
  forms.server.answers.PL_MDVIEW_004 = answer
  // The user has looked something up meanwhile.
  await refreshForm(screenForm().config)
  await saveButton(screenForm())
  expect(globValue.data.item).toBe('')
  expect(forms.sent().map(([command]) => command)).not.toContain('SAVE_001')
})

test('a script that looks at a column leaves the field of that name alone', async () => {
  await forms.open(
    fields,
    {
      eventexpressionstring:
        "[total].change(){ if (getLookupFieldValue('item', 'customer') != [customer].val()) [price] = 1 }",
    },
    { item: '6', customer: '5' },
  )
  await forms.change('total', '1')
  expect(globValue.data).toMatchObject({ customer: '5', customercombo: { id: '5', name: 'Milk' }, price: 1 })
})

test('each row counts with its own lookup, also while the next one is being typed', async () => {
  await forms.open(
    fields,
    {
      lookupparamconfig,
      varfncexpressionstring: "function line(){ [dtl.sum] = getLookupFieldValue('dtl.item', 'price') * [dtl.qty] }",
      loadexpressionstring: "repeatFunction('dtl', 'line'); [total] = sum([dtl.sum])",
    },
    { store: '2' },
  )
  const group = forms.fieldAt('dtl')
  openNewRow(screenForm(), group)
  for (const [item, qty] of [
    ['5', '2'],
    ['6', '3'],
  ]) {
    const place = rowEditorPlace(screenForm(), editedRow(screenForm()))
    await place.commit(forms.fieldAt('dtl.qty'), { qty })
    await place.commit(forms.fieldAt('dtl.item'), { item })
    await addRow(screenForm(), true)
  }
  await leaveAddRows(screenForm(), group)
  await saveButton(screenForm())
  const [, sent] = forms.sent().findLast(([command]) => command === 'SAVE_001')!
  expect([sent.total, Object.values<Dict>(sent.dtl).map(({ sum }) => sum)]).toEqual(['590', ['500', '90']])
})

test('a value that a script gives to a lookup stays itself where the list always comes whole', async () => {
  forms.server.answers.kpiIndicatorDataList = success({
    rows: { 0: { id: '1', code: 'A', name: 'Ton' }, 1: { id: '2', code: 'B', name: 'Kilo' } },
  })
  const unit = lookup('unit', { lookupmetadataid: '', filterindicatorid: '9', valuefield: 'CODE' })
  await forms.open([unit, field('to')], { eventexpressionstring: '[to].change(){ [unit] = [to] }' }, { unit: 'B' })
  expect(globValue.data.unitcombo.name).toBe('Kilo')
  for (const [code, name] of [
    ['A', 'Ton'],
    ['X', undefined],
  ]) {
    await forms.change('to', code)
    expect([globValue.data.unit, globValue.data.unitcombo?.name]).toEqual([code, name])
  }
})

test('a row that a script has taken from its group gets the name and the columns of what it gives to it', async () => {
  await forms.open(
    fields,
    {
      eventexpressionstring: `[total].change(){ var row = getRowsIndexValue('dtl', 0); row.item = [total]; repeatFunction('dtl', 'line') }`,
      varfncexpressionstring: "function line(){ [dtl.sum] = getLookupFieldValue('dtl.item', 'customer') }",
    },
    { dtl: { 0: { item: '5' } } },
  )
  const row = () => globValue.data.dtl[0]
  for (const [item, name, customer] of [
    ['6', 'Bread', '8'],
    ['5', 'Milk', '7'],
    ['9', undefined, 0],
  ]) {
    await forms.change('total', String(item))
    // Names come when their list has answered.
    await until(() => row().itemcombo?.name === name)
    expect([row().item, row().sum]).toEqual([item, customer])
  }
})

test('where a server writes numbers, 0 is a choice that is named and saved like others', async () => {
  const kinds = [
    { id: 0, name: 'None' },
    { id: 1, name: 'Some' },
  ]
  forms.server.answers.PL_MDVIEW_004 = ({ parameters: { criteria } }) =>
    success({ ...kinds.filter(({ id }) => String(id) === criteria.ID?.[0].operand) })
  forms.server.answers.GET_004 = success({ kind: 0, icon: 0, dtl: { 0: { id: 7, kind: 0 } } })
  await forms.open(
    [
      lookup('kind', { isrequired: '1' }),
      lookup('icon', { lookuptype: 'icon' }),
      ...[rowsGroup('dtl'), field('dtl.id'), lookup('dtl.kind')],
    ],
    { actiontype: 'update', getdataprocesscode: 'GET_004' },
  )
  expect(globValue.data).toMatchObject({ kindcombo: { name: 'None' }, dtl: { 0: { kindcombo: { name: 'None' } } } })
  await saveButton(screenForm())
  expect(forms.sent().at(-1)).toMatchObject(['SAVE_001', { kind: '0', icon: '0', dtl: { 0: { id: '7', kind: '0' } } }])
  await forms.open([lookup('kind', { defaultvalue: 0 as never })])
  expect(globValue.data).toMatchObject({ kind: '0', kindcombo: { name: 'None' } })
  await forms.open([lookup('kind', { defaultvalue: '1' })], {}, { kind: 0 })
  expect(globValue.data).toMatchObject({ kind: '0', kindcombo: { name: 'None' } })
})

test.each([
  ['as a number', '0'],
  ['as a text', "'0'"],
  ['that the row of another choice names', "getLookupFieldValue('other', 'next')"],
])('where servers write numbers, a script can choose 0 %s and read its columns', async (_, zero) => {
  const kinds = [
    { id: 0, name: 'None', price: 7 },
    { id: 1, name: 'Some', price: 9, next: 0 },
  ]
  forms.server.answers.PL_MDVIEW_004 = ({ parameters: { criteria } }) =>
    success({ ...kinds.filter(({ id }) => String(id) === criteria.ID?.[0].operand) })
  await forms.open(
    [
      lookup('other'),
      lookup('kind'),
      field('price'),
      field('go'),
      rowsGroup('dtl'),
      lookup('dtl.kind'),
      field('dtl.price'),
    ],
    {
      varfncexpressionstring: "function line(){ [dtl.price] = getLookupFieldValue('dtl.kind', 'price') }",
      eventexpressionstring: `[go].change(){
      [other] = 1; [kind] = ${zero}; [price] = getLookupFieldValue('kind', 'price');
      fillGroupByData(new Array({ kind: ${zero} }), 'dtl', '', '', 'empty'); repeatFunction('dtl', 'line');
    }`,
    },
  )
  await forms.change('go', '1')
  expect(globValue.data).toMatchObject({ kind: '0', kindcombo: { name: 'None' }, price: 7 })
  expect(globValue.data.dtl[0]).toMatchObject({ kind: '0', kindcombo: { name: 'None' }, price: 7 })
})
