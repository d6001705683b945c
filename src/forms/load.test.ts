import { fieldState, switchItems } from '@/controls/field'
import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { globValue } from '@/core/globValue'
import { newScreenTicket } from '@/core/screenTicket'
import type { Dict, FieldMeta } from '@/core/types'
import { equals } from '@/core/values'
import { type DataViewConfig, openListSession, selectDataViewItemList } from '@/dataview'
import { refusal, success, until } from '@/session/testServer'
import {
  addRow,
  formOf,
  openNewRow,
  openRow,
  refreshForm,
  rowEditorPlace,
  rowPlace,
  rowsOf,
  runProcess,
  saveForm,
  screenForm,
} from '.'
import { completeForm } from './refresh'
import { field, lookup, rowsGroup, type TestForms, testForms } from './testForms'

let forms: TestForms
beforeAll(async () => {
  forms = await testForms()
})
afterAll(() => forms.server.close())
beforeEach(() => forms.reset())

const paths = (fields: FieldMeta[]) => fields.map(({ paramrealpath }) => paramrealpath)

test('the metadata becomes the lists that screens and scripts read', async () => {
  const load = await forms.open(
    [
      field('Late', { ordernumber: '9', jsonconfig: '{style: {color: &quot;red&quot;}}' }),
      rowsGroup('dtl', { tabname: 'Rows' }),
      field('dtl.qty', { isshow: '0' }),
      rowsGroup('hidden', { isshow: '0' }),
      field('first', { ordernumber: '1' }),
      field('again', { ordernumber: '1' }),
      field('plus', { datatype: 'button', rendertype: 'float' }),
      lookup('who'),
    ],
    { templatemetadataid: '5', metabplayoutparam: { 0: { paramrealpath: 'LATE', displayorder: '3' } } },
  )
  const config = load!.config
  expect(paths(config.attrLink)).toEqual(['first', 'again', 'dtl', 'dtl.qty', 'hidden', 'plus', 'who', 'late'])
  expect(paths(config.showFields)).toEqual([
    'first',
    'again',
    'dtl',
    'who',
    'late',
    'savebutton_sys',
    'savebutton_sys2',
  ])
  expect([paths(config.groupTabs), paths(config.floatFields), paths(config.comboFields)]).toEqual([
    ['dtl'],
    ['plus'],
    ['who'],
  ])
  expect(config.attrLink.at(-1)).toMatchObject({ themepositionno: '3', jsonConfig: { style: { color: 'red' } } })
  const view = await forms.open([field('a')], { actiontype: 'VIEW', templatemetadataid: '5' })
  expect(paths(view!.config.showFields)).toEqual(['a', 'savebutton_sys2'])
  // One entry that is no field does not take the others with it.
  const damaged = await forms.open([], { meta_process_param_attr_link_mobile: { 0: null, 1: field('a') } })
  expect(paths(damaged!.config.attrLink)).toEqual(['a'])
})

test('ids may come as numbers, and what is empty may be missing', async () => {
  const date = field('day', { datatype: 'date' })
  const { lookuptype: _, ...lean } = date
  const load = await forms.open([date, lean, { ...date, lookuptype: null as never }], { templatemetadataid: 5 })
  expect(load!.config.attrLink.map((one: FieldMeta) => switchItems(one))).toEqual(Array(3).fill('RenderDatePicker'))
  expect(paths(load!.config.showFields).at(-1)).toBe('savebutton_sys2')
})

test.each<[string, FieldMeta[], Dict, Dict, Dict]>([
  [
    'every field has a place',
    [field('a'), field('g', { datatype: 'group' }), field('g.b')],
    {},
    {},
    { a: '', g: { b: '' } },
  ],
  [
    'values given at opening stay',
    [field('g', { datatype: 'group' }), field('g.b')],
    {},
    { g: { b: 'x' } },
    { g: { b: 'x' } },
  ],
  ['a default fills what is empty', [field('a', { defaultvalue: 'x' })], {}, { a: 'y' }, { a: 'y' }],
  ['a default leaves a number alone', [field('a', { defaultvalue: 'x' })], {}, { a: 5 }, { a: 5 }],
  ['"null" is no default', [field('a', { defaultvalue: 'null' })], {}, {}, { a: '' }],
  ['a new record has no id', [field('a')], {}, { id: '5', a: 'x' }, { a: 'x' }],
  ['one to edit has', [field('a')], { actiontype: 'update' }, { id: '5', a: 'x' }, { id: '5', a: 'x' }],
  [
    'the record is the one that the link names, and not the one whose row was pressed',
    [field('a')],
    { actiontype: 'update' },
    { id: '2', customerid: '4', stateCriteria: { id: equals('4'), orderid: equals('2') } },
    { id: '4', customerid: '4', orderid: '2', a: '' },
  ],
  ['a default of a lookup needs its row', [lookup('who', { defaultvalue: '9' })], {}, {}, { who: '' }],
  [
    'the rows of a group close up',
    [rowsGroup('dtl'), field('dtl.a')],
    {},
    { dtl: { 0: { a: 'x' }, 3: { a: 'y' }, own: 'z' } },
    { dtl: { 0: { a: 'x', rowsIndex: 0 }, 1: { a: 'y', rowsIndex: 1 }, own: 'z' } },
  ],
])('%s', async (_, fields, more, json, data) => {
  const before = JSON.stringify(json)
  expect((await forms.open(fields, more, json))!.data).toEqual(data)
  expect(JSON.stringify(json)).toBe(before)
})

test('lookups know the rows behind their ids before the scripts run, and equal questions are asked once', async () => {
  const load = await forms.open(
    [
      lookup('who', { defaultvalue: '2' }),
      lookup('same'),
      lookup('several', { choosetype: 'multi' }),
      lookup('kind', { lookuptype: 'radio' }),
      lookup('kind2', { lookuptype: 'label' }),
      rowsGroup('dtl'),
      lookup('dtl.item'),
      field('seen'),
    ],
    { loadexpressionstring: "[seen] = getLookupFieldValue('who', 'price')" },
    { same: '2', several: '3,1', kind: '1', dtl: [{ item: '2' }, { item: '7' }] },
  )
  const names = (choice: Dict | Dict[]) => [choice].flat().map((one) => one.name)
  const { data, config } = load!
  expect([data.whocombo, data.samecombo, data.severalcombo, data.kindcombo, data.dtl[0].itemcombo].map(names)).toEqual([
    ['B'],
    ['B'],
    ['C', 'A'],
    ['A'],
    ['B'],
  ])
  expect(data).toMatchObject({ who: '2', seen: '20', dtl: { 1: { item: '7' } } })
  expect(config.attrLink[3].lookupdata).toHaveLength(3)
  const asked = forms.sent().map(([, { criteria }]) => criteria.ID?.[0].operand)
  expect(asked.sort()).toEqual(['1', '2', '3', '7', undefined])
})

test.each<[answers: string, brought: (wanted: Dict[]) => Dict[] | undefined, asked: number[]]>([
  ['to several values, by few questions', (wanted) => wanted, [3, 3]],
  ['to the first of several values', (wanted) => wanted.slice(0, 1), [60, 60]],
  [
    'to several values without their names',
    (wanted) => (wanted.length > 1 ? wanted.map(({ id }) => ({ id })) : wanted),
    [62, 60],
  ],
  ['to one value only', (wanted) => (wanted.length > 1 ? undefined : wanted), [62, 60]],
])('rows get the names of what they have chosen from a list that answers %s', async (list, brought, asked) => {
  const goods = Array.from({ length: 59 }, (_, at) => ({ id: `${at}`, name: `Good ${at}` }))
  forms.server.answers.PL_MDVIEW_004 = ({ parameters: { criteria } }) => {
    const ids = Object.values<Dict>(criteria.ID).map(({ operand }) => operand)
    const rows = brought(goods.filter(({ id }) => ids.includes(id)))
    return rows ? success({ ...rows }) : refusal('What?')
  }
  const fields = [rowsGroup('dtl'), lookup('dtl.item', { lookupmetadataid: list })]
  const dtl = [...goods, { id: 'gone', name: undefined }]
  for (const questions of asked) {
    forms.server.sent.length = 0
    const { data, config } = (await forms.open(fields, {}, { dtl: dtl.map(({ id }) => ({ item: id })) }))!
    expect(rowsOf(data.dtl).map(({ itemcombo }) => itemcombo?.name)).toEqual(dtl.map(({ name }) => name))
    expect([forms.sent().length, formOf(config).isNameless]).toEqual([questions, false])
  }
})

test('neither a broken connection nor a row without a name makes each value a question of its own from then on', async () => {
  const goods = Array.from({ length: 9 }, (_, at) => ({ id: `${at}`, name: at ? `Good ${at}` : '' }))
  let isBroken = true
  forms.server.answers.PL_MDVIEW_004 = ({ parameters: { criteria } }) => {
    const ids = Object.values<Dict>(criteria.ID).map(({ operand }) => operand)
    return isBroken && ids.length > 1 ? undefined : success({ ...goods.filter(({ id }) => ids.includes(id)) })
  }
  const open = () =>
    forms.open(
      [rowsGroup('dtl'), lookup('dtl.item', { lookupmetadataid: 'weak' })],
      {},
      {
        dtl: goods.map(({ id }) => ({ item: id })),
      },
    )
  await open()
  isBroken = false
  for (const _ of ['again', 'and again']) {
    forms.server.sent.length = 0
    const { data } = (await open())!
    expect(rowsOf(data.dtl)[8].itemcombo.name).toBe('Good 8')
    expect(forms.sent()).toHaveLength(2)
  }
})

test('of the names that a row has for the same column the first field has its there, whichever list answers first', async () => {
  forms.server.answers.PL_MDVIEW_004 = async ({ parameters }) => {
    if (parameters.systemmetagroupid === 'goods') await new Promise((done) => setTimeout(done, 100))
    return success({ 0: { id: '1', name: parameters.systemmetagroupid } })
  }
  const fields = ['goods', 'units'].map((list) => lookup(`dtl.${list}`, { lookupmetadataid: list }))
  const { data } = (await forms.open([rowsGroup('dtl'), ...fields], {}, { dtl: [{ goods: '1', units: '1' }] }))!
  expect(rowsOf(data.dtl)[0]).toMatchObject({ name: 'goods', unitscombo: { name: 'units' } })
})

describe('the command that reads the record', () => {
  const get = (entry: Dict) => ({ 0: { code: 'GET_004', metadatacode: 'GET_004', ...entry } })
  const equal = (...operands: unknown[]) => ({ ...operands.map((operand) => ({ operator: '=', operand })) })

  test.each<[string, Dict, Dict, Dict, Dict]>([
    [
      'default entries in lower case',
      { getdataprocesscode: 'GET_004', meta_process_default_get: get({ fieldpath: 'Id', parampath: 'RecordId' }) },
      { id: '5' },
      {},
      { recordid: equal('5') },
    ],
    [
      'the second kind as written',
      { get_bp_code2: get({ fieldpath: 'Id', parampath: 'RecordId' }) },
      { id: '5' },
      {},
      { RecordId: equal('5') },
    ],
    [
      'what a single entry wants, for a single field, which both come without a list',
      {
        get_bp_code2: get({ fieldpath: 'id', parampath: 'id' })[0],
        meta_process_param_attr_link_mobile: field('a'),
      },
      { id: '5' },
      {},
      { id: equal('5') },
    ],
    [
      'what the user is',
      { get_bp_code2: get({ fieldpath: 'sessionUserId', parampath: 'u' }) },
      {},
      {},
      { u: equal('7') },
    ],
    [
      'the selected rows',
      { get_bp_code_multi: get({ mainmetadataid: '33', inputparampath: 'id', viewfieldpath: 'id' }) },
      [{ id: '5' }, { id: '6' }],
      { mainmetadataid: '33' },
      { id: equal('5', '6') },
    ],
    [
      'the selected rows, and once for the user',
      {
        getdataprocesscode: 'GET_004',
        meta_process_default_get: {
          ...get({ fieldpath: 'id', parampath: 'id' }),
          1: get({ fieldpath: 'sessionuserid', parampath: 'u' })[0],
        },
      },
      [{ id: '5' }, { id: '6' }, { id: 0 }],
      {},
      { id: equal('5', '6', 0), u: equal('7') },
    ],
    [
      'a member of the record before the entry',
      { get_bp_code2: get({ fieldpath: 'other', parampath: 'a' }) },
      { a: 'own', other: 'x' },
      {},
      { a: equal('own') },
    ],
    [
      'such a member also where it is the number 0',
      { get_bp_code2: get({ fieldpath: 'other', parampath: 'a' }) },
      { a: 0, other: 'x' },
      {},
      { a: equal(0) },
    ],
    [
      'the record of a checklist entry',
      { get_bp_code2: get({ fieldpath: 'id', parampath: 'id' }) },
      {},
      { checkListParams: { trgrecordid: '77' } },
      { id: equal('77') },
    ],
    [
      'the record of a checklist entry under the name that its metadata has for it',
      { get_bp_code2: get({ fieldpath: 'Id', parampath: 'Id' }) },
      {},
      { checkListParams: { trgrecordid: '77' } },
      { Id: equal('77') },
    ],
    [
      'such a member whatever the letter case',
      { get_bp_code2: get({ fieldpath: 'other', parampath: 'A' }) },
      { a: 'own', other: 'x' },
      {},
      { A: equal('own') },
    ],
    [
      'the record of a checklist entry alone',
      { getdataprocesscode: 'GET_004' },
      {},
      { checkListParams: { trgrecordid: '77' } },
      { id: equal('77') },
    ],
  ])('asks for %s', async (_, more, json, item, criteria) => {
    forms.server.answers.GET_004 = success({ a: 'server' })
    const load = await forms.open([field('a')], { actiontype: 'update', ...more }, json, item)
    expect(forms.sent()).toEqual([['GET_004', { processid: '1', criteria }]])
    expect(load!.data.a).toBe('server')
  })

  test('is asked by a link for one record, also where its metadata writes the id in capitals', async () => {
    forms.server.answers.GET_004 = success({ a: 'server' })
    await forms.open([field('a')], { get_bp_code2: get({ fieldpath: 'Id', parampath: 'Id' }) }, { id: '5' })
    await runProcess({ actionmetadataid: '1' }, { id: '5' }, '', { id: equals('5') })
    expect(forms.sent().at(-1)).toEqual(['GET_004', { processid: '1', criteria: { Id: equal('5') } }])
  })

  const read = { actiontype: 'update', get_bp_code2: get({ fieldpath: 'id', parampath: 'id' }) }

  test('is asked together with the choices and with the statuses of the pressed row', async () => {
    const { answers, commands } = forms.server
    const asked = ['GET_ROW_WFM_STATUS', 'PL_MDVIEW_004', 'GET_004']
    const statuses = [{ wfmstatusname: 'Батлах' }]
    // Nothing is answered before all is asked.
    for (const [at, answer] of [statuses, [{ id: '2', name: 'B' }], { id: '5', a: 'server' }].entries())
      answers[asked[at]] = () =>
        until(() => asked.every((each) => commands().includes(each))).then(() => success(answer))
    const link = { linkmetadataid: '1', metatypeid: ACTION_TYPE_ID.PROCESS, metadatacode: 'F' }
    const list = {
      metadataid: '33',
      GroupLink: { isusewfmconfig: '1' },
      Style: { meta_dm_process_dtl_mobile: { 0: { metadatacode: 'F', ismain: '1' } } },
      DrillDown: { 0: { ...link, trgparam: 'id', srcparam: 'id' } },
    } as unknown as DataViewConfig
    selectDataViewItemList({ id: '5', kind: '2' }, list)
    const [item, json] = forms.navigator.open.mock.lastCall!
    const load = await forms.open([field('id'), field('a'), lookup('kind')], read, json, item)
    expect(forms.sent()).toHaveLength(asked.length)
    const ofList = { systemmetagroupid: '33', showquery: '0', ignorepermission: '1' }
    expect(forms.sent()).toContainEqual(['GET_ROW_WFM_STATUS', { ...ofList, id: '5', kind: '2' }])
    expect(load).toMatchObject({ data: { a: 'server', kindcombo: { name: 'B' } }, config: { workFlowBtns: statuses } })
  })

  test('waits for a default by which the record is found', async () => {
    forms.server.answers.GET_004 = success({ a: 'server' })
    const more = { ...read, get_bp_code2: get({ fieldpath: 'kind', parampath: 'type' }) }
    await forms.open([field('a'), lookup('kind', { defaultvalue: '2' })], more)
    const asked = forms.sent().filter(([command]) => command === 'GET_004')
    expect(asked.map(([, { criteria }]) => criteria)).toEqual([{ type: equal('2') }])
  })

  test.each<[what: string, more: Dict, answer: Dict, json: Dict, data: Dict, isUnread: boolean]>([
    [
      'a new record is not the one it is filled from',
      { actiontype: 'insert' },
      success({ id: '5', a: 's' }),
      { id: '5' },
      { a: 's' },
      false,
    ],
    ['nothing to look at yet', { actiontype: 'view' }, success(null), { id: '5', a: 'x' }, { id: '5', a: 'x' }, false],
    [
      'a refusal, where a save can empty something',
      { actiontype: '' },
      refusal('No'),
      { id: '5' },
      { id: '5', a: '' },
      true,
    ],
    ['a refusal, where it cannot', { actiontype: '' }, refusal('No'), {}, { a: '' }, false],
  ])('gives %s', async (_, more, answer, json, data, isUnread) => {
    forms.server.answers.GET_004 = answer
    const load = await forms.open([field('a')], { ...read, ...more }, json)
    expect([load!.data, formOf(load!.config).isUnread]).toEqual([data, isUnread])
    await refreshForm(load!.config)
    expect(globValue.data).toEqual(data)
  })

  test.each([
    ['an order that follows another one', '3', 'sourceid', 'id', 'id', 'insert', '5'],
    ['the order itself', '2', 'filterid', 'id', 'filterid', 'update', '5'],
    ['nobody else, such as a bill that is found by it', '3', 'filterid', 'id', 'filterid', 'update', ''],
    ['nobody else, such as a bill that names it', '2', 'orderid', 'id', 'orderid', 'update', ''],
    ['what is added to the order, and has no id', '', 'orderid', 'id', 'orderid', 'update', '5'],
    ['a new bill, filled from no other', '3', 'orderid', 'id', 'orderid', 'insert', '5'],
    ['nobody else, such as its customer', '3', 'id', 'customerid', 'id', 'update', ''],
    ['nobody else, such as its customer by another name', '3', 'filterid', 'customerid', 'id', 'update', ''],
    ['nobody else, such as what its customer has', '', 'customerid', 'customerid', 'customerid', 'update', ''],
    ['nobody else, whatever its customer is asked for by', '3', 'customerid', 'customerid', 'customerid', '', ''],
  ])('leaves the branch of the row to %s', async (_, id, trgparam, srcparam, parampath, actiontype, branch) => {
    forms.server.answers.GET_004 = success({ id, a: 'server' })
    const question = get({ fieldpath: trgparam, parampath })
    const more = { actiontype, getdataprocesscode: 'GET_004', meta_process_default_get: question }
    const row: Dict = { id: '2', customerid: '3', branch: '5' }
    const stateCriteria = { [trgparam]: equals(row[srcparam]) }
    const fields = [field('id'), field('orderid'), field('a'), field('branch', { isshow: '0' })]
    await forms.open(fields, more, { ...row, stateCriteria }, { trgparam, srcparam })
    expect(screenForm().data).toMatchObject({ a: 'server', branch })
  })

  test.each([
    ['names nothing', [field('id')], {}],
    ['opens an approval, which has no id', [], { trgparam: 'orderid', srcparam: 'id' }],
  ])('leaves the branch of the row to the record where a link %s', async (_, own, item) => {
    forms.server.answers.GET_004 = success({ id: '3', a: 'server' })
    const question = get({ fieldpath: 'id', parampath: 'orderid' })
    const more = { actiontype: 'update', getdataprocesscode: 'GET_004', meta_process_default_get: question }
    await forms.open([...own, field('a'), field('branch')], more, { id: '2', branch: '5' }, item)
    expect(screenForm().data).toMatchObject({ a: 'server', branch: '5' })
  })

  test.each([
    ['customerid', 'customerid'],
    ['orderid', 'id'],
  ])('gives nothing yet for %s: a new record does not take the id of the row', async (trgparam, srcparam) => {
    forms.server.answers.GET_004 = success(null)
    const question = get({ fieldpath: trgparam, parampath: trgparam })
    const more = { actiontype: '', getdataprocesscode: 'GET_004', meta_process_default_get: question }
    await forms.open(
      [field('id'), field('a')],
      more,
      { id: '2', customerid: '3', orderid: '2' },
      { trgparam, srcparam },
    )
    expect(screenForm().data.id).toBe('')
  })

  test('can be answered with a list of that one', async () => {
    forms.server.answers.GET_004 = success([{ id: '5', a: 'stored' }])
    await forms.open([field('a')], { actiontype: 'update', getdataprocesscode: 'GET_004' }, { id: '5' })
    expect(screenForm().data).toMatchObject({ id: '5', a: 'stored' })
  })

  test('is asked for what the workspace around the form maps', async () => {
    forms.server.answers.GET_004 = success({ a: 'server' })
    forms.server.answers.META_BUSINESS_PROCESS_LINK_WS_MOBILE_004 = () =>
      forms.server.answers.META_BUSINESS_PROCESS_LINK_BP_GET_004
    const entry = (targetmetaid: string, fieldpath: string) => ({ targetmetaid, parampath: 'Id', fieldpath })
    const wsConfig = { conf: { meta_workspace_param_map_mobile: [entry('1', 'EmployeeId'), entry('2', 'other')] } }
    const selectedItem = { id: '9', employeeid: '77', other: '8' }
    const item = { actionmetadataidws: 'ws', wsConfig, selectedItem }
    const load = await forms.open([field('a')], read, selectedItem, item)
    expect(forms.sent().at(-1)).toEqual(['GET_004', { processid: '1', criteria: { id: equal('77') } }])
    expect(load!.data.id).toBe('77')
  })

  test('marks the rows that the server knows, and gives each what belongs to all', async () => {
    forms.server.answers.GET_004 = success({ dtl: { 0: { a: '1' }, 5: { a: '2' }, unit: 'kg' } })
    const { data } = (await forms.open([rowsGroup('dtl'), field('dtl.a')], read))!
    expect(data.dtl).toMatchObject({
      0: { a: '1', unit: 'kg', rowstatemobile: 'true' },
      1: { a: '2', unit: 'kg', rowsIndex: 1 },
    })
  })

  test('leaves rows that the form was opened with as they are, but for defaults that they lack', async () => {
    forms.server.answers.GET_004 = success({ a: 'x' })
    const fields = [field('a'), rowsGroup('dtl'), field('dtl.q'), field('dtl.p', { defaultvalue: '7' })]
    const { data } = (await forms.open(fields, read, { dtl: { 0: { q: '5', p: '3' }, 1: { q: '6' } } }))!
    expect(data.dtl).toMatchObject({ 0: { q: '5', p: '3' }, 1: { q: '6', p: '7' } })
  })

  test.each([
    [refusal('Эрхгүй'), [['error', 'Эрхгүй']]],
    [success('ok'), [['error', 'answerUnreadable']]],
    [success([null]), [['error', 'answerUnreadable']]],
    [success(null), []],
  ])('can fail: the form opens with what it was given (%j)', async (answer, told) => {
    forms.server.answers.GET_004 = answer
    expect((await forms.open([field('a')], read, { a: 'x' }))!.data).toEqual({ a: 'x' })
    expect(forms.told()).toEqual(told)
  })

  test('can be refused as the record is gone: then it leaves the list below, and no tick does', async () => {
    let rows: Dict[] = [{ id: '1' }, { id: '2' }, { id: '3' }]
    const config: DataViewConfig = { isDataView: '1', ShowColumn: [] }
    const list = openListSession(config, { item: {} }, { keyOf: ({ id }) => id, page: async () => rows })
    await list.load()
    list.replaceRow(rows[0], { checkType: true })
    forms.navigator.screenBelow.mockReturnValue({ mainConfig: config })
    rows = [{ id: '1' }, { id: '3' }]
    forms.server.answers.GET_004 = refusal('Алга')
    await forms.open([field('a')], read, { id: '2' })
    forms.navigator.screenBelow.mockReset()
    expect(list.state.rows).toEqual([{ id: '1', checkType: true }, { id: '3' }])
  })

  test('runs again after a step back, and leaves what the user has filled in', async () => {
    forms.server.answers.GET_004 = success({ a: '1', b: '1', dtl: { 0: { q: '1' } } })
    const fields = [field('a'), field('b'), rowsGroup('dtl'), field('dtl.q'), field('sum')]
    const script = { loadexpressionstring: '[sum] = sum([dtl.q])' }
    const load = await forms.open(fields, { ...read, ...script }, { workFlowBtns: { 0: { wfmstatusname: 'Батлах' } } })
    const next = { 0: { wfmstatusname: 'Хаах' } }
    forms.server.answers.GET_ROW_WFM_STATUS = success(next)
    await forms.change('b', 'typed')
    forms.server.answers.GET_004 = success({ a: '2', b: '2', dtl: { 0: { q: '2' }, 1: { q: '3' } } })
    await refreshForm(load!.config)
    expect(globValue.data).toMatchObject({ a: '2', b: 'typed', sum: 5 })
    expect(load!.config.workFlowBtns).toEqual([next[0]])
    forms.server.answers.GET_004 = success({ a: '3', b: '3', dtl: {} })
    await refreshForm(load!.config)
    expect(globValue.data).toMatchObject({ a: '3', b: 'typed', sum: 0 })
  })

  test('asked twice, the later question counts, also when the earlier one is answered last', async () => {
    forms.server.answers.GET_004 = success({ a: '1' })
    const { config } = (await forms.open([field('a')], read))!
    let answerFirst = (_: Dict) => {}
    const first = new Promise<Dict>((done) => (answerFirst = done))
    const answers = [first, Promise.resolve(success({ a: '2' }))]
    forms.server.answers.GET_004 = () => answers.shift() ?? success({ a: '2' })
    const reading = refreshForm(config)
    await until(() => answers.length === 1)
    await refreshForm(config)
    answerFirst(success({ a: '1' }))
    await reading
    expect(globValue.data.a).toBe('2')
  })

  test('of another record fills a new one: what scripts have made of it stays after a step back, what is news comes', async () => {
    const yesterday = { day: 'Monday', note: 'Old', price: '5', dtl: { 0: { eggs: '70', house: 'A' } } }
    forms.server.answers.GET_004 = success(yesterday)
    const fields = ['day', 'note', 'price', 'dtl.eggs', 'dtl.house'].map((path) => field(path))
    const { config } = (await forms.open([rowsGroup('dtl'), ...fields], {
      ...{ ...read, actiontype: 'insert', varfncexpressionstring: "var begun = ''" },
      loadexpressionstring: `if (begun == '') {
        begun = '1'; [day] = 'Tuesday'; [note] = ''; var row = getRowsIndexValue('dtl', 0); row.eggs = '' }`,
    }))!
    forms.server.answers.GET_004 = success({ ...yesterday, price: '6' })
    await refreshForm(config)
    expect(globValue.data).toMatchObject({ day: 'Tuesday', note: '', price: '6', dtl: { 0: { eggs: '', house: 'A' } } })
    expect(formOf(config).hasUnsaved()).toBe(false)
  })

  test('is not read again where a script has made a new record of it', async () => {
    forms.server.answers.GET_004 = success({ id: '5', a: 'old' })
    const script = { eventexpressionstring: "[copy].change(){ [id] = ''; [a] = 'new' }" }
    const { config } = (await forms.open([field('id'), field('a'), field('copy')], { ...read, ...script }))!
    await forms.change('copy', '1')
    formOf(config).noteLoaded(globValue.data)
    await refreshForm(config)
    expect(globValue.data).toMatchObject({ id: '', a: 'new' })
  })

  test('takes nothing for read that the user typed while its scripts were at work', async () => {
    Object.assign(forms.server.answers, { GET_004: success({ a: '1', b: '1' }), SUM_004: success('4') })
    const script = { loadexpressionstring: "[sum] = getprocessparam('SUM_004', 'a@a')" }
    const { config } = (await forms.open([field('a'), field('b'), field('sum')], { ...read, ...script }))!
    forms.server.answers.SUM_004 = () => {
      void forms.change('b', 'typed')
      return success('5')
    }
    await refreshForm(config)
    expect(globValue.data).toMatchObject({ a: '1', b: 'typed', sum: '5' })
    expect(formOf(config).hasUnsaved()).toBe(true)
    forms.server.answers.SUM_004 = success('6')
    await refreshForm(config)
    expect(globValue.data).toMatchObject({ b: 'typed', sum: '6' })
  })
})

test.each(['GET_004', 'GET_ROW_WFM_STATUS'])(
  'what a record can become next is there once the user has tried again (not read: %s)',
  async (lost) => {
    const { answers } = forms.server
    const read = { actiontype: 'update', getdataprocesscode: 'GET_004' }
    Object.assign(answers, { GET_004: success({ a: '1' }), GET_ROW_WFM_STATUS: refusal('Завгүй') })
    const whole = answers.GET_004
    answers[lost] = refusal('Завгүй')
    const { config } = (await forms.open([field('a')], read, { id: '5' }, { metadataid: '33', showsStatuses: true }))!
    expect([formOf(config).lacksStatuses, config.workFlowBtns]).toEqual([true, undefined])
    await completeForm(formOf(config))
    expect(formOf(config).lacksStatuses).toBe(true)
    Object.assign(answers, { GET_004: whole, GET_ROW_WFM_STATUS: success({ 0: { wfmstatusname: 'Батлах' } }) })
    await completeForm(formOf(config))
    expect([formOf(config).lacksStatuses, config.workFlowBtns]).toEqual([false, [{ wfmstatusname: 'Батлах' }]])
    expect(globValue.data).toMatchObject({ a: '1' })
  },
)

test('names of lookup rows that could not be read are asked for again, and are no change of the user', async () => {
  const names = forms.server.answers.PL_MDVIEW_004
  forms.server.answers.PL_MDVIEW_004 = refusal('Завгүй')
  const { config } = (await forms.open([lookup('who')], { actiontype: 'update' }, { who: '2' }))!
  expect([formOf(config).isNameless, globValue.data.whocombo]).toEqual([true, undefined])
  forms.server.answers.PL_MDVIEW_004 = names
  await completeForm(formOf(config))
  expect([formOf(config).isNameless, globValue.data.whocombo.name]).toEqual([false, 'B'])
  expect(formOf(config).hasUnsaved()).toBe(false)
})

test.each(['loadexpressionstring', 'eventexpressionstring'])(
  'names of rows that a script has filled in (%s) can be asked for again, too',
  async (text) => {
    const names = forms.server.answers.PL_MDVIEW_004
    const fill = "fillGroupByData([{ who: '2' }], 'dtl', '', '', 'empty')"
    const script = text === 'loadexpressionstring' ? fill : `[kind].change(){ ${fill} }`
    forms.server.answers.PL_MDVIEW_004 = refusal('Завгүй')
    const { config } = (await forms.open([field('kind'), rowsGroup('dtl'), lookup('dtl.who')], { [text]: script }))!
    await forms.change('kind', 'x')
    await until(() => formOf(config).isNameless)
    forms.server.answers.PL_MDVIEW_004 = names
    await completeForm(formOf(config))
    expect([formOf(config).isNameless, rowsOf(globValue.data.dtl)[0].whocombo?.name]).toEqual([false, 'B'])
  },
)

test('a price behind a choice that could not be read is there when the user tries again, also after the way back', async () => {
  const names = forms.server.answers.PL_MDVIEW_004
  const loadexpressionstring = "[price] = getLookupFieldValue('who', 'price')"
  const more = { actiontype: 'update', getdataprocesscode: 'GET_004', loadexpressionstring }
  forms.server.answers.GET_004 = success({ who: '2', price: '20' })
  forms.server.answers.PL_MDVIEW_004 = refusal('Завгүй')
  const { config } = (await forms.open([lookup('who'), field('price')], more))!
  const tryAgain = async () => {
    expect([formOf(config).isNameless, globValue.data.price]).toEqual([true, 0])
    forms.server.answers.PL_MDVIEW_004 = names
    await completeForm(formOf(config))
    expect([formOf(config).isNameless, globValue.data.price]).toEqual([false, '20'])
  }
  await tryAgain()
  forms.server.answers.PL_MDVIEW_004 = refusal('Завгүй')
  await refreshForm(config)
  await tryAgain()
})

test('what is left of a debt stays as the typed payment has left it when names are asked for again', async () => {
  const names = forms.server.answers.PL_MDVIEW_004
  forms.server.answers.GET_004 = success({ who: '2', balance: '100' })
  forms.server.answers.PL_MDVIEW_004 = refusal('Завгүй')
  const fields = [lookup('who'), ...['balance', 'pay', 'debt'].map((path) => field(path))]
  const { config } = (await forms.open(fields, {
    actiontype: 'update',
    getdataprocesscode: 'GET_004',
    loadexpressionstring: '[pay] = [balance]; [debt] = 0',
    eventexpressionstring: '[pay].change(){ [debt] = [balance] - [pay] }',
  }))!
  await forms.change('pay', '30')
  forms.server.answers.PL_MDVIEW_004 = names
  await completeForm(formOf(config))
  expect(globValue.data).toMatchObject({ whocombo: { name: 'B' }, pay: '30', debt: 70 })
})

test('a default whose row could not be read comes when the user tries again, and scripts begin with it', async () => {
  const names = forms.server.answers.PL_MDVIEW_004
  forms.server.answers.PL_MDVIEW_004 = refusal('Завгүй')
  const more = { actiontype: 'insert', loadexpressionstring: '[seen] = [who].val()' }
  const fields = [lookup('who', { defaultvalue: '2' }), field('seen'), field('note')]
  const { config } = (await forms.open(fields, more))!
  expect([formOf(config).isNameless, globValue.data.who]).toEqual([true, ''])
  await forms.change('note', 'typed')
  await completeForm(formOf(config))
  expect([formOf(config).isNameless, globValue.data.who]).toEqual([true, ''])
  forms.server.answers.PL_MDVIEW_004 = names
  await completeForm(formOf(config))
  expect(formOf(config).isNameless).toBe(false)
  expect(globValue.data).toMatchObject({ who: '2', whocombo: { name: 'B' }, seen: '2', note: 'typed' })
})

test('scripts find an empty text where a record has no value: in the id of a new one, and in a stored row', async () => {
  const more = {
    varfncexpressionstring: "function look(){ [dtl.seen] = [dtl.note] + '' }",
    loadexpressionstring: "[seen] = [id] + ''; repeatFunction('dtl', 'look')",
  }
  const fields = [field('seen'), rowsGroup('dtl'), field('dtl.note'), field('dtl.seen')]
  await forms.open(fields, more, { id: '5', dtl: [{ id: '1' }] })
  expect(globValue.data).toMatchObject({ seen: '', dtl: { 0: { seen: '' } } })
  expect(globValue.data).not.toHaveProperty('id')
})

test('a form brings the title along that its load text gives it', async () => {
  const load = await forms.open([field('a')], { loadexpressionstring: "setHeaderTitle('Mine')" })
  expect([load!.config.title, !!globValue.headerTitleExpressionSet]).toEqual(['Mine', false])
})

test('what a script copies from where nothing is, is empty like what was never there', async () => {
  const more = {
    varfncexpressionstring: "function look(){ [dtl.seen] = ([dtl.note] == '') + '|' + [dtl.note] }",
    loadexpressionstring:
      "var good = {}; fillGroupByData([].concat({ name: 'a', note: good.note }), 'dtl', '', '', 'empty'); repeatFunction('dtl', 'look')",
  }
  await forms.open([rowsGroup('dtl'), field('dtl.name'), field('dtl.note'), field('dtl.seen')], more)
  expect(globValue.data.dtl[0].seen).toBe('true|')
})

test('a change that the load text calls for finds its handler, although the text then waits', async () => {
  forms.server.answers.RATE = success({ rate: '5' })
  await forms.open([field('amount'), field('vat'), field('rate')], {
    loadexpressionstring: "[amount].trigger('change'); [rate] = runprocessvalue('RATE', '1@id', 'rate')",
    eventexpressionstring: '[amount].change(){ [vat] = [rate] * 2 }',
  })
  await screenForm().work.ended()
  expect(globValue.data).toMatchObject({ rate: '5', vat: 10 })
})

test('a form that was left before it had loaded changes nothing', async () => {
  Object.assign(globValue, { data: 'next', mainConfig: { title: 'next' } })
  const loading = forms.open([field('a')])
  newScreenTicket()
  expect(await loading).toBeUndefined()
  expect(globValue).toMatchObject({ data: 'next', mainConfig: { title: 'next' } })
})

test('statuses that come with the record become buttons; no form inherits from the one before', async () => {
  Object.assign(globValue, { uploadedfiles: [{ id: 1 }], deleteRowsArray: [{}], disableBackRefreshAfterSave: true })
  const statuses = { 0: { wfmstatusname: 'Батлах' } }
  const { config, data } = (await forms.open([field('a')], {}, { workFlowBtns: statuses }))!
  expect([config.workFlowBtns, data]).toEqual([statuses, { a: '' }])
  expect(globValue).toMatchObject({ uploadedfiles: [], deleteRowsArray: [], disableBackRefreshAfterSave: false })
})

test.each<[string, (rows: Dict[]) => unknown]>([
  ['lists', (rows) => rows],
  ['records', (rows) => ({ ...rows })],
])(
  'who has only looked at a row has changed nothing, and sees what a colleague has (rows come as %s)',
  async (_, give) => {
    const read = (qty: string) => success({ dtl: give([{ id: '1', qty, price: '3', sum: String(Number(qty) * 3) }]) })
    forms.server.answers.GET_004 = read('2')
    await forms.open(
      [rowsGroup('dtl'), ...['dtl.id', 'dtl.qty', 'dtl.price', 'dtl.sum', 'dtl.note'].map((path) => field(path))],
      {
        ...{ actiontype: 'update', getdataprocesscode: 'GET_004' },
        varfncexpressionstring: 'function line(){ [dtl.sum] = [dtl.qty] * [dtl.price] }',
        eventexpressionstring: "[dtl].change(){ repeatFunction('dtl', 'line') }",
      },
    )
    openRow(screenForm(), forms.fieldAt('dtl'), 0)
    await addRow(screenForm())
    expect([globValue.data.dtl[0].sum, screenForm().hasUnsaved()]).toEqual([6, false])
    forms.server.answers.GET_004 = read('5')
    await refreshForm(screenForm().config)
    expect(globValue.data.dtl[0]).toMatchObject({ qty: '5', sum: '15' })
  },
)

test('a typed row is the same when it comes back from the server with an id: what scripts have locked in it stays so', async () => {
  const read = { actiontype: 'update', getdataprocesscode: 'GET_004' }
  const eventexpressionstring = "[dtl.kind].change(){ if ([dtl.kind] == 'b') { [dtl.why].disable() } }"
  forms.server.answers.GET_004 = success({ dtl: { 0: { id: '1', kind: 'a' } } })
  const fields = [rowsGroup('dtl'), ...['dtl.id', 'dtl.kind', 'dtl.why'].map((path) => field(path))]
  await forms.open(fields, { ...read, eventexpressionstring })
  const form = screenForm()
  openNewRow(form, forms.fieldAt('dtl'))
  await rowEditorPlace(form).commit(forms.fieldAt('dtl.kind'), { kind: 'b' })
  await addRow(form)
  await saveForm(form)
  forms.server.answers.GET_004 = success({ dtl: { 0: { id: '1', kind: 'a' }, 1: { id: '2', kind: 'b' } } })
  await refreshForm(form.config)
  const isLocked = (row: Dict) => fieldState(rowPlace(form, forms.fieldAt('dtl'), row), forms.fieldAt('dtl.why')).locked
  expect(rowsOf(form.data.dtl).map((row) => [row.id, isLocked(row)])).toEqual([
    ['1', false],
    ['2', true],
  ])
})

test('what a template puts into empty fields is no change of the user', async () => {
  const { config } = (await forms.open([field('time'), field('note')], { actiontype: 'update' }, {}))!
  config.widget = { showFields: [{ position: '1', defaultdata: '--' }] }
  Object.assign(globValue.data, { time: '--' })
  expect(formOf(config).hasUnsaved()).toBe(false)
  Object.assign(globValue.data, { note: 'typed' })
  expect(formOf(config).hasUnsaved()).toBe(true)
})
