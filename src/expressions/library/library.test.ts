import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { WidgetModal } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import type { Dict, ScreenConfig } from '@/core/types'
import { noteKey, startTyping } from '@/core/ui'
import { copyOfRow, stopInterval, stopScreenTimer } from '@/core/values'
import { pushChannel } from '@/session'
import { refusal, success, until } from '@/session/testServer'
import { rerunLoad, runAfterSave, runHandler } from '..'
import { refAt, scriptForms } from '../testForm'

let forms: Awaited<ReturnType<typeof scriptForms>>
beforeAll(async () => {
  forms = await scriptForms()
})
afterAll(() => forms.server.close())

const later = (milliseconds: number) => new Promise((done) => setTimeout(done, milliseconds))

const viewRows: Dict = { 0: { id: 'r1', name: 'Нэг', code: 'A' }, 1: { id: 'r2', name: 'Хоёр', code: 'B' }, paging: {} }
/** Codes lead to ids; every other list has two rows, or the one that is asked for. */
const views = ({ parameters }: Dict) => {
  const { systemmetagroupid, metaDataCode, criteria } = parameters
  if (metaDataCode)
    return metaDataCode === 'none' ? success({ paging: {} }) : success({ 0: { id: `id-${metaDataCode}` } })
  if (systemmetagroupid === 'id-broken') return refusal('Алдаа')
  const id = criteria?.id?.[0]?.operand
  return success(id ? { 0: { id, name: `Нэр ${id}`, code: `C${id}` } } : viewRows)
}

const config: ScreenConfig = {
  metadataid: 'form',
  comboFields: [{ paramrealpath: 'customer', valuefield: 'id', displayfield: 'NAME', lookupmetadataid: '9' }],
  attrLink: [
    { paramrealpath: 'customer', lookuptype: 'combo' },
    { paramrealpath: 'rows', parampath: 'rows', lookupmetadataid: '9', dtlthemecode: 'DV_theme1' },
    { paramrealpath: 'rows.qty', parampath: 'rows.qty' },
  ],
  groupNames: [{ paramrealpath: 'rows', recordtype: 'rows' }],
}

beforeEach(() => {
  forms.reset()
  forms.server.answers = Object.assign(forms.server.answers, {
    PL_MDVIEW_004: views,
    ask: ({ parameters }: Dict) => success({ sent: parameters, zero: 0, days: [null, { from: '09:00' }] }),
  })
})

const run = (loadexpressionstring: string, data: Dict = {}, more: ScreenConfig = {}) =>
  forms.open({ ...config, attrLink: [...config.attrLink!], ...more, loadexpressionstring }, data)
const message = () => forms.shown.mock.calls.map(([{ messageTitle, message }]) => [messageTitle, message])

const rows = () => ({ 0: { qty: 10, id: 'a' }, 1: { qty: '5', id: 'b' }, total: '15' })
const held = { id: 'x', name: 'X', rowdata: { id: 'x', code: 'CX', customer: '7', name: 'Болд' } }

test.each<[text: string, data: Dict, after: Dict]>([
  // numbers, texts and dates
  [
    "[x] = [getStringToNumber('MNT 1,200.50'), t2number('1,200.50'), round(2.5), t2number('')].join()",
    {},
    { x: '1200.5,1200.5,3,0' },
  ],
  ["[x] = getStringToNumber('1.2345678E7') + t2number('1.2345678E7')", {}, { x: 24691356 }],
  [
    "[x] = dateModify('2024-03-31', '+1 day') + dateModify('2024-03-05', '-1 month') + datemodify('2024-01-01', '+0.5 year')",
    {},
    { x: '2024-04-012024-02-052024-07-01' },
  ],
  ["[x] = dateModify([day], '+1 day') + dateModify('soon', '+1 day')", { day: '2024.03.31' }, { x: '2024-04-01' }],
  [
    "[x] = checkEqualValMultiLookup('ids', '22') + '' + checkEqualValMultiLookup('ids', '2')",
    { ids: '1,22,3' },
    { x: 'truefalse' },
  ],
  [
    "[x] = checkEqualValMultiLookup('ids', '22') + '' + checkEqualValMultiLookup('ids', '2')",
    { ids: 22 },
    { x: 'truefalse' },
  ],
  [
    "[x] = isEmpty(5) && isEmpty({}) && !isEmpty('0'); [y] = getCallerType() + typeof getImei()",
    {},
    { x: true, y: 'mobilestring' },
  ],
  // A server may write amounts as numbers.
  [
    '[sum] = [qty] * 2; [x] = [isEmpty([qty]), isemptyexp([qty].val()), isEmpty([sum]), isEmpty([zero])].join()',
    { qty: 5, zero: 0 },
    { sum: 10, x: 'false,false,true,true' },
  ],
  [
    "function own(){ [rows.x] = isEmpty([rows.qty]) } repeatFunction('rows', 'own')",
    { rows: { 0: { qty: 5 }, 1: { qty: '' } } },
    { rows: { 0: { qty: 5, x: false }, 1: { qty: '', x: true } } },
  ],
  [
    "function own(){ [rows.x] = [rows.qty] } repeatFunction('rows', 'own')",
    { rows: { 0: { qty: 0 }, 1: { qty: '' }, qty: '1' } },
    { rows: { 0: { qty: 0, x: 0 }, 1: { qty: '1', x: '1' }, qty: '1' } },
  ],
  ["[x] = userlocationdistance('47.9,106.9', '47.9|106.901', 100)", {}, { x: true }],
  ["function f(a, b){ return a + b } [x] = runExpressionLocalFunction('f', 1, 2)", {}, { x: 3 }],
  // rows
  [
    "[n] = getDetailRowCount('Rows'); [x] = getRowsIndexValue('rows', 1).qty; [y] = getRowsIndexValue('rows', 5)",
    { rows: rows() },
    { n: 2, x: '5', y: '' },
  ],
  [
    '[x] = sum([rows.qty]); [y] = avg([rows.qty]); [z] = sum([none.qty])',
    { rows: { ...rows(), 2: { qty: '20%' } } },
    { x: 15, y: 35 / 3, z: 0 },
  ],
  [
    "function own(){ [rows.sum] = sum([rows.parts.n]) } [all] = sum([rows.parts.n]); repeatFunction('rows', 'own')",
    { rows: [{ parts: [{ n: 1 }, { n: '2' }] }, { parts: { 0: { n: 4 } } }, { id: 'c' }] },
    {
      all: 7,
      rows: [
        { parts: [{ n: 1 }, { n: '2' }], sum: 3 },
        { parts: { 0: { n: 4 } }, sum: 4 },
        { id: 'c', sum: 0 },
      ],
    },
  ],
  [
    "addrowmobile('lines', 'price@lines.price|new@lines.status')",
    { price: 12, lines: { 0: {}, 3: {}, rate: 2 } },
    { lines: { 0: {}, 3: {}, 4: { price: 12, status: 'new' }, rate: 2 } },
  ],
  ["addrowmobile('lines', 'a.b@x')", {}, {}],
  ["addrowmobile('lines', '1.5@lines.rate')", {}, { lines: { 0: { rate: '1.5' } } }],
  [
    "removeDuplicateRows('rows', 'k')",
    { rows: { 0: { k: 1 }, 1: { k: '1' }, 2: { k: 2 } } },
    { rows: [{ k: 1 }, { k: 2 }] },
  ],
  [
    "removeDuplicateRows('rows', 'ItemId')",
    { rows: [{ itemid: 1 }, { itemid: 2 }] },
    { rows: [{ itemid: 1 }, { itemid: 2 }] },
  ],
  [
    "transferSplitValueToDtlFunction('ids', 'rows', 'qty')",
    { ids: '5, 7', rows: rows() },
    {
      rows: [
        { qty: '5', id: 'b', total: '15' },
        { qty: '7', total: '15' },
        { qty: 10, id: 'a', rowstate: 'removed' },
      ],
    },
  ],
  [
    "transferSplitValueToDtlFunction('ids', 'rows', 'qty')",
    { ids: '', rows: [{ qty: '5', id: 'b' }, { qty: '6' }] },
    { rows: [{ qty: '5', id: 'b', rowstate: 'removed' }] },
  ],
  ["transferSplitValueToHdrFunction('rows.id', 'rows', 'ids')", { rows: rows() }, { ids: 'a,b' }],
  [
    "transferSplitValueToHdrFunction('rows.id', 'rows', 'ids')",
    { rows: [{ id: '4' }, { id: '5', rowstate: 'removed' }, { id: '6' }] },
    { ids: '4,6' },
  ],
  [
    "transferSplitValueToHdrFunction('rows.id', 'rows', 'customer')",
    { rows: [{ id: '4' }, { id: '4' }, { id: '5' }] },
    {
      customer: '4,5',
      customercombo: [
        { id: '4', name: 'Нэр 4', rowdata: { id: '4', name: 'Нэр 4', code: 'C4' } },
        { id: '5', name: 'Нэр 5', rowdata: { id: '5', name: 'Нэр 5', code: 'C5' } },
      ],
    },
  ],
  [
    "repeatFunction('rows', 'price'); [after] = [rows][0].price; function price(){ [rows.price] = runprocessvalue('ask', 'rows.qty@q', 'sent').q * 2; [order] = [order] + [rows.id] }",
    { order: '', rows: rows() },
    {
      after: 20,
      order: 'ba',
      rows: {
        0: { qty: 10, id: 'a', price: 20, total: '15' },
        1: { qty: '5', id: 'b', price: 10, total: '15' },
        total: '15',
      },
    },
  ],
  // A script is written as if it worked alone: others add to the same total while it asks the server.
  [
    "function add(){ [total] = Number([total]) + 2 * runprocessvalue('ask', 'rows.qty@q', 'sent').q } repeatFunction('rows', 'add')",
    { total: '1', rows: rows() },
    { total: 31, rows: { 0: { ...rows()[0], total: '15' }, 1: { ...rows()[1], total: '15' }, total: '15' } },
  ],
  [
    "function add(){ [all] = ([all] == '' ? 0 : [all]) + 2 * runprocessvalue('ask', 'rows.qty@q', 'sent').q } repeatFunction('rows', 'add')",
    { all: '', rows: { 0: { qty: 1 }, 1: { qty: 2 } } },
    { all: 6 },
  ],
  [
    "function most(){ [top] = [top] > runprocessvalue('ask', 'rows.qty@q', 'sent').q * 1 ? [top] : [rows.qty] } repeatFunction('rows', 'most')",
    { top: 0, rows: { 0: { qty: 1 }, 1: { qty: 5 }, 2: { qty: 2 } } },
    { top: 5 },
  ],
  [
    "function asked(){ [total] = 5; return runprocessvalue('ask', '1@q', 'sent').q } function add(){ [total] = Number([total]) + Number(asked()) } repeatFunction('rows', 'add')",
    { total: '3', rows: { 0: { qty: 1 } } },
    { total: 4 },
  ],
  // fillers
  [
    "fillGroupByDv('list', 'rows', '', 'code@rows.codename|1@qty', 'empty')",
    { rows: rows() },
    {
      rows: {
        0: { ...viewRows[0], codename: 'A', qty: '1' },
        1: { ...viewRows[1], codename: 'B', qty: '1' },
        total: '15',
      },
    },
  ],
  [
    "fillGroupByDv('list', 'rows', 'a@id', '')",
    { a: 'z', rows: rows() },
    { rows: { ...rows(), 2: { id: 'z', name: 'Нэр z', code: 'Cz', realindex: 2 } } },
  ],
  [
    "fillGroupByDv('broken', 'rows', '', '', 'empty'); fillGroupByDv('5', 'other')",
    { rows: rows() },
    { rows: { total: '15' } },
  ],
  ["fillGroupByData([rows], 'copy')", { rows: [{ a: 1 }] }, { copy: { 0: { a: 1, realindex: 0 } } }],
  [
    // The evening's cans are not the morning's.
    "fillGroupByData([rows], 'copy', '', '', 'empty'); [copy][0].cans[0].litres = ''",
    { rows: { 0: { cans: { 0: { litres: '5' } } } } },
    { copy: { 0: { cans: { 0: { litres: '' } } } } },
  ],
  // lookups
  ["[x] = getLookupFieldValue('Customer', 'CODE')", { customer: 'x', customercombo: held }, { x: 'CX' }],
  [
    "[x] = getLookupFieldValue('customer', 'code')",
    { customer: 'x', customercombo: { ...held, rowdata: JSON.stringify(held.rowdata) } },
    { x: 'CX' },
  ],
  [
    // The row has a column that is called like a field of the form: to look at it changes nothing there.
    "[x] = getLookupFieldValue('customer', 'customer')",
    { customer: 'x', customercombo: held },
    { x: '7' },
  ],
  [
    "[x] = getLookupFieldValue('customer', 'code')",
    { customer: '3' },
    { x: 'C3', customercombo: { id: '3', name: 'Name 3', rowdata: { id: '3', code: 'C3' } } },
  ],
  ["[x] = getLookupFieldValue('customer', 'code')", {}, { x: 0 }],
  [
    "[x] = getLookupFieldMultiValue('customer', 'code', ', ') + getLookupFieldMultiValue('other', 'code')",
    { customercombo: [held, held] },
    { x: 'CX, CX,' },
  ],
  [
    "[x] = getLookupFieldMultiValue('customer', 'code')",
    { customercombo: [held, { ...held, rowdata: JSON.stringify(held.rowdata) }] },
    { x: 'CX,CX' },
  ],
  ["callHdrDtlRelation('rows')", {}, { rows: { 0: viewRows[0], 1: viewRows[1] } }],
  // commands
  [
    "[x] = runprocessvalue('ask', 'Amount@amount|5@count|Note@header.note', 'sent')",
    { amount: 12 },
    { x: { amount: '12', count: '5', header: { note: 'note' } } },
  ],
  ["[x] = runprocessvalue('ask', '1@a', 'Sent').a", {}, { x: '1' }],
  ["[x] = new Date(2026, 11, 24); [x] = runprocessvalue('ask', 'x@a', 'sent').a", {}, { x: '2026-12-24 00:00:00' }],
  [
    "[x] = getprocessparam('ask', 'Amount@amount|5@count|Note@header.note').sent",
    { amount: 0.1 + 0.2 },
    { x: { amount: '0.3', count: '5' } },
  ],
  [
    "[x] = runprocessvalue('ask', 'a@a', 'sent') + runprocessvalue('ask', '1@a', 'zero') + runprocessvalue('none', '1@a', 'b')",
    { a: null },
    { x: '' },
  ],
  // Loops name their rows by number.
  [
    "for (var i = 0; i < 2; i++) [x] += runprocessvalue('ask', 'Rows[' + i + '].qty@q', 'sent').q + ';'",
    { x: '', rows: rows() },
    { x: '10;5;' },
  ],
  [
    "[x] = getDetailRowCount('rows[1].parts') + '' + checkEqualValMultiLookup('rows[1].ids', 7)",
    { rows: [{}, { ids: '6,7', parts: [{ n: 1 }] }] },
    { x: '1true' },
  ],
  ["[x] = execProcess('ask', '1@a').status", {}, { x: 'success' }],
  ["[x] = runprocessvalue('ask', '1@a', 'days')[1].from", {}, { x: '09:00' }],
  [
    "[x] = runprocessvalue('ask', 'customer@customer', 'sent').customer",
    { customer: 'old', customercombo: { id: '77' } },
    { customer: '77', x: '77' },
  ],
  [
    "[x] = runprocessvalue('ask', 'customer@customer', 'sent').customer",
    { customer: '7,8', customercombo: [{ id: '7' }, { id: '8' }] },
    { customer: '7,8', x: '7,8' },
  ],
  [
    "[x] = runprocessvalue('ask', 'rows.qty@customer', 'sent').customer",
    { rows: { qty: '5' }, customer: '' },
    { x: '5' },
  ],
  ["[x] = getdataviewparam('list', 'row.customerid@id').code", {}, { x: 'Ccustomerid' }],
  ["[x] = getdataviewparam('list', '1.5@id').code", {}, { x: 'C1.5' }],
  ["[x] = getConfigValue('rate')", {}, { x: 'yes' }],
  ["[x] = getConfigValue('vat') + '%'; [y] = getConfigValue('none')", {}, { x: '10%', y: '' }],
  ["[x] = getIndicatorParam('5', 'a@a').a", { a: 1 }, { x: '1' }],
])('%s', async (text, data, after) => {
  Object.assign(forms.server.answers, {
    getConfigValueMobile: ({ parameters: { code } }: Dict) =>
      success({ config_value: { rate: 'Yes', vat: 10, none: null }[String(code)] }),
    kpiIndicatorGetData: ({ parameters }: Dict) => success(parameters),
    none: refusal('no'),
  })
  await run(text, structuredClone(data))
  expect(message()).toEqual([])
  expect(globValue.data).toEqual({ ...data, ...after })
})

test('a form asks once for the id of a list, and not with each code that is scanned', async () => {
  const text = "getdataviewparam('list', 'a@code')"
  await run(`${text}; [x] = ${text}.code; fillGroupByDv('list', 'rows', '', '', 'add')`, { a: 'ST-0417' })
  const asked = forms.server.sent.map(({ parameters }) => parameters.metaDataCode ?? parameters.systemmetagroupid)
  expect([globValue.data.x, asked]).toEqual(['A', ['list', 'id-list', 'id-list', 'id-list']])
})

test('names that every record has are no names of members', async () => {
  await run(
    `var O = getRowsIndexValue('rows', 'constructor') || runprocessvalue('ask', '1@a', 'constructor')
      || getLookupFieldValue('customer', 'constructor');
    fillGroupByDv('list', 'rows', '', 'constructor@o|__proto__@p', 'empty');
    addrowmobile('__proto__', 'a@polluted');
    [x] = typeof O + typeof [rows][0].o + typeof [rows][0].p`,
    { rows: rows(), customer: 'x', customercombo: held },
  )
  expect(globValue.data.x).toBe('stringundefinedundefined')
  expect(({} as Dict)[0]).toBeUndefined()
})

test('what scripts decide about buttons, tabs and fields', async () => {
  const showFields = [{ paramrealpath: 'Rows.Qty', labelname: 'old' }]
  await run(
    "hideButton('print'); renameButton('save', 'Илгээх'); activeTab('1'); showTab(0); hideTab(7); focusMobile('rows.QTY'); changeLabelName('rows[2].qty', 'Тоо'); setlookupcriteria('customer', 'a@type|b@none'); ignoreHdrDtlAutoChange('rows, x')",
    { a: 3 },
    { showFields },
  )
  expect(globValue.expression).toEqual({
    saveBtnName: 'Илгээх',
    rowshideShow: 'show',
    rows: { qty: { focus: true } },
    customerlookupCriteria: { type: '3' },
  })
  expect(globValue.processSelectedTab).toBe(1)
  expect(showFields[0].labelname).toBe('Тоо')
  expect(globValue.ignoreRelationDtlPaths).toEqual([config.attrLink![1]])
})

test.each<[taken: string, text: string, state: Dict]>([
  ['quick', "focusMobile('quick')", { focus: true }],
  ['rows', "focusMobile('rows.qty')", { qty: { focus: true } }],
  [
    'rows',
    '[rows.qty].disable(); [rows.qty].change() {}',
    { qtydisable: 'disable', qtyfunction: expect.any(Function) },
  ],
])(
  'a function with the name of a field or group, "%s", stands beside what scripts decide there: %s',
  async (name, text, state) => {
    const attrLink = [...config.attrLink!, { paramrealpath: 'quick' }]
    const varfncexpression = `function ${name}() { [n] = Number([n]) + 1 }`
    await run(
      `${name}(); ${text}; ${name}(); repeatFunction('rows', '${name}')`,
      { n: 0, rows: { 0: { qty: 1 } } },
      { attrLink, varfncexpression },
    )
    expect([globValue.data.n, globValue.expression![name], message()]).toEqual([3, state, []])
  },
)

test('what scripts have decided about a field can be read by its name', async () => {
  await run("focusMobile('customer'); var decided = expression.customer; [seen] = decided.focus", {})
  expect(globValue.data).toMatchObject({ seen: true })
})

describe('opening other screens', () => {
  const opened = () => forms.navigator.open.mock.calls as unknown as any[][]

  test.each<[text: string, item: Dict, ...given: unknown[]]>([
    [
      "callProcess('p', \"id@id|5@count|'q'@text|row.name@a.b|row.none@c|empty@d\")",
      { actionmetadataid: 'id-p', actionmetatypeid: '200101010000011', metadataid: 'form' },
      { id: 12, count: 5, text: 'q', a: { b: 'Мөр' } },
      '',
      { id: 12, count: 5, text: 'q', a: { b: 'Мөр' } },
    ],
    ["callProcess('p', '')", { actionmetadataid: 'id-p' }, undefined, '', {}],
    ["callProcessDefaultGet('p', 'id@a|empty@b')", { actionmetadataid: 'id-p' }, { a: '12' }, '', { a: '12' }],
    ["callProcess('p', '1.5@rate')", { actionmetadataid: 'id-p' }, { rate: 1.5 }, '', { rate: 1.5 }],
    [
      // The field there says whether it is a day or a time.
      "[at] = new Date(2026, 11, 24, 10); callProcess('p', 'at@day')",
      { actionmetadataid: 'id-p' },
      { day: new Date(2026, 11, 24, 10) },
      '',
      { day: '2026-12-24 10:00:00' },
    ],
    [
      "callworkspace('w', '3@a|id@b|none@c|@d')",
      { actionmetadataid: 'id-w', json: { a: '3', b: '12', d: '0' } },
      { a: '3', b: '12', d: '0' },
    ],
    ["callPage('page')", { actionmetadataid: 'id-page', metadataid: 'id-page', code: 'page' }],
    [
      "callIndicator('88', 'id@a|row.name@b|text@c|empty@d')",
      { srcindicatorid: '88', actionmetatypeid: '123456' },
      {},
      '',
      { a: '12', c: 'text' },
    ],
  ])('%s', async (text, item, ...given) => {
    globValue.selectDataViewItemValue = { name: 'Мөр' }
    // Some servers write null for what is empty.
    await run(text, { id: 12, empty: null })
    await until(() => opened().length)
    expect(opened()).toEqual([[expect.objectContaining(item), ...given]])
  })

  test('another screen waits for the end of the word that is being typed', async () => {
    const stopTyping = startTyping(() => {})
    noteKey()
    await run("callProcess('p', '')")
    await later(150)
    expect(opened()).toEqual([])
    stopTyping()
    await until(() => opened().length)
  })

  test('a list opens after half a second, unless the user has left by then', async () => {
    await run("callDataView('list', 'id@id|5@five|none@x')", { id: 12, 5: 'five' })
    expect(opened()).toEqual([])
    await until(() => opened().length)
    const stateCriteria = { id: { 0: { operator: '=', operand: '12' } }, five: { 0: { operator: '=', operand: 5 } } }
    expect(opened()).toEqual([[expect.objectContaining({ actionmetadataid: 'id-list' }), { stateCriteria }]])
    await run("callDataView('list')")
    await forms.open({}, {})
    await later(550)
    expect(opened()).toHaveLength(1)
  })

  test('a code that leads nowhere is shown; a save learns at once that its form is left', async () => {
    await run("callProcess('none', '')")
    await until(() => message().length)
    expect(opened()).toEqual([])
    expect(message()).toEqual([['error', 'metaDataID олдсонгүй']])
    globValue.mainConfig!.saveexpressionstring = "startAfterSave callDataView('list') endAfterSave"
    await runAfterSave(globValue.mainConfig!)
    expect(globValue).toMatchObject({ afterSaveNavigated: true, afterSaveExpressionWorking: false })
  })

  test('the way back', async () => {
    forms.history.push({ mainConfig: { mainMetaDataCode: 'orders' } })
    await run(
      "backScreenMobile(); [x] = getOpenParam('code'); [y] = getOpenParam('Code'); [z] = getOpenParam('IsWorkflow')",
      { setrowwfmstatus: { a: 1 } },
    )
    expect(forms.navigator.back).not.toHaveBeenCalled()
    expect(globValue.data).toMatchObject({ x: 'orders', y: '', z: true })
  })
})

test.each([
  ['a new one', () => ({}), { x: 22, y: 0, z: 22 / 3 }],
  ['one that the form has, once', () => copyOfRow(globValue.data.rows[1]), { x: 17, y: 0, z: 8.5 }],
])('a row that is being typed counts in totals: %s', async (_, edited, totals) => {
  await run('[x] = sum([rows.qty]); [y] = sum([none.qty]); [z] = avg([rows.qty])', { rows: rows() })
  globValue.modalData = { rows: Object.assign(edited(), { qty: 7 }) }
  await rerunLoad(globValue.mainConfig!)
  expect(globValue.data).toMatchObject(totals)
})

test('tenths add up to tenths', async () => {
  await run('[x] = 0.6 - sum([rows.n])', { rows: [0.1, 0.2, '0.3'].map((n) => ({ n })) })
  expect(globValue.data.x).toBe(0)
})

test('rows in the slide-up list', async () => {
  const shown = jest.spyOn(WidgetModal, 'show').mockReturnValue(undefined)
  await run("showRowsPopup('rows', '', 'single')", { rows: rows() })
  const [list, kind, { configAndData }] = shown.mock.calls[0] as any[]
  const { config: shownConfig, data } = configAndData
  expect([list, kind, data]).toEqual([[rows()[0], rows()[1]], 'single', list])
  expect(shownConfig.ShowColumn).toEqual([config.attrLink![2]])
  await run("showRowsPopup('rows', '', 'single')")
  expect(message()).toEqual([['noData', 'warning']])
  expect(shown).toHaveBeenCalledTimes(1)
  await run("showRowsPopup('rows', '', 'popup')", { rows: rows() })
  const [{ configAndData: onScreen }] = (shown.mock.lastCall as any[]).slice(2)
  expect(onScreen.config.ShowColumn).toEqual([{ paramrealpath: 'qty', parampath: 'qty' }])
})

test('rows within a row are those of the row pressed in the form, not of one in the list below', async () => {
  const shown = jest.spyOn(WidgetModal, 'show').mockReturnValue(undefined)
  const listRow = { rowsIndex: 0 }
  forms.history.push({ selectDataViewItemValue: listRow })
  globValue.selectDataViewItemValue = listRow
  const attrLink = [...config.attrLink!, { paramrealpath: 'rows.parts', parampath: 'rows.parts' }]
  await run("showRowsPopup('rows.parts', '', 'single')", { rows: { 0: { parts: { 0: { id: '5' } } } } }, { attrLink })
  expect([message(), shown.mock.calls]).toEqual([[['noData', 'warning']], []])
  globValue.selectDataViewItemValue = { rowsIndex: 0 }
  await rerunLoad(globValue.mainConfig!)
  expect(shown.mock.calls[0][0]).toEqual([{ id: '5' }])
  forms.history.pop()
})

test('a row is removed by its number, or as the row of the script', async () => {
  const eventexpressionstring = '[rows.qty].change(){ detailRowRemove(element) }'
  await run("detailRowRemove('', 1, 'Rows')", { rows: rows() }, { eventexpressionstring })
  expect(forms.formHost.removeRow).toHaveBeenLastCalledWith(rows()[1], config.groupNames![0], globValue.mainConfig)
  await runHandler(globValue.mainConfig!, globValue.expression!.rows.qtyfunction, refAt('rows', 0))
  expect(forms.formHost.removeRow).toHaveBeenLastCalledWith(rows()[0], config.groupNames![0], globValue.mainConfig)

  // Its script can name another.
  await run(
    "[a] = 1; detailRowRemove('', 0, 'Rows')",
    { rows: rows(), people: [{ id: 'p' }] },
    {
      eventexpressionstring: "[people.id].change(){ detailRowRemove(element, 1, 'Rows') }",
    },
  )
  await runHandler(globValue.mainConfig!, globValue.expression!.people.idfunction, refAt('people', 0))
  expect(forms.formHost.removeRow).toHaveBeenLastCalledWith(rows()[1], config.groupNames![0], globValue.mainConfig)
})

test('a loop sets off the change of each row by its number', async () => {
  await run("for (var i = 0; i <= 2; i++) changeTrigger('Rows[' + i + '].qty')", { rows: rows() })
  const called = forms.formHost.changeField.mock.calls as unknown[][]
  expect(called.map(([, row]) => row)).toEqual([rows()[0], rows()[1]])
})

test('a frame on the push channel', async () => {
  const send = jest.fn()
  pushChannel.socket = { send }
  await run("sendSocket('a', 'b', 'abc@x'); sendSocket('a', 'b', '')")
  expect(send.mock.calls).toEqual([[JSON.stringify({ type: 'a', data: { type: 'b', data: { x: 'abc' } } })]])
  pushChannel.socket = undefined
  await run("sendSocket('a', 'b', 'abc@x')")
  expect(message()).toEqual([['scriptBroken', 'The push channel is not open']])
})

test('an interval runs while its screen is shown', async () => {
  await run("setIntervalFunction('tick', 0.05)", { n: 0 }, { varfncexpression: 'function tick(){ [n]++ }' })
  const before = globValue.data
  await until(() => globValue.data.n > 1)
  expect(globValue.data).not.toBe(before)
  for (const timer of globValue.internalFunctions!) stopScreenTimer(timer)
  expect(globValue.internalFunctions).toEqual([])
  const { n } = globValue.data
  globValue.intervalExpression!()
  await until(() => globValue.data.n > n)
  stopInterval()
})

test('an interval that a load text starts again with each row goes no faster, and all of them go on after the way back', async () => {
  const text = { varfncexpression: 'function tick(){ [n]++ } function tock(){ [m]++ }' }
  const starts = "setIntervalFunction('tick', 0.05);"
  await run(`${starts} ${starts} setIntervalFunction('tock', 0.05)`, { n: 0, m: 0 }, text)
  await until(() => globValue.data.n > 2)
  expect(globValue.internalFunctions).toHaveLength(2)
  stopInterval()
  const { n, m } = globValue.data
  globValue.intervalExpression!()
  await until(() => globValue.data.n > n && globValue.data.m > m)
  stopInterval()
})

test('timers of the app are none that a script can stop', async () => {
  const work = jest.fn()
  const timer = Number(setTimeout(work, 100))
  await run(`clearTimeout(${timer}); globValue.internalFunctions = [${timer}]; stopintervalfunction(${timer})`)
  await until(() => work.mock.calls.length > 0)
})

test('of the functions that answer later, scripts wait for all but these', () => {
  const code = readdirSync(__dirname).map((file) => readFileSync(join(__dirname, file), 'utf8'))
  const unmarked = code.flatMap((text) => [...text.matchAll(/^ {2}(\w+): async /gm)].map(([, name]) => name))
  expect(unmarked).toEqual(['printlabel'])
})
