import '@/controls'
import type { Dict, FieldMeta, ScreenLoad } from '@/core/types'
import { CriteriaChange, refreshList, SelectDataViewItemBtn, selectDataViewItemList, sessionOf } from '@/dataview'
import { refusal, settled, success } from '@/session/testServer'
import { checkRelationCriteria, getIndicatorParamMap, relatedItem, runGlossary, setMapDetailConfig } from '.'
import { indicatorField, type TestIndicators, testIndicators } from './testIndicators'
import type { IndicatorConfig } from './types'

let app: TestIndicators
beforeAll(async () => {
  app = await testIndicators()
})
afterAll(() => app.server.close())
beforeEach(() => app.reset())

const method = (typecode: string, more: Dict = {}) => ({
  id: `m-${typecode}`,
  parentid: '5',
  srcindicatorid: '5',
  typecode,
  semantictypename: 'method',
  ...more,
})
const main = { jsonconfig: "{isMain: '1'}" }

/** Opens an indicator's list over a server with so many rows, known by their code. */
const open = async (count: number, relations: Dict[] = [], fields: FieldMeta[] = [], item: Dict = {}) => {
  const rows = Array.from({ length: count }, (_, at) => ({ code: `${at + 1}`, name: 'same' }))
  app.server.answers.getChecklistInfo_004 = success({
    id: '5',
    crudid: '6',
    jsonconfig: '{"id": "5"}',
    detailmethodinfo: [
      indicatorField('CODE', { inputname: 'META_VALUE_ID' }),
      indicatorField('NAME', { isfilter: 1 }),
      ...fields,
    ],
    relationdtl: relations,
  })
  app.server.answers.kpiIndicatorDataList = ({ parameters: { paging = { offset: 1, pageSize: 1 } } }) => {
    const page = rows.slice((paging.offset - 1) * paging.pageSize, paging.offset * paging.pageSize)
    return success({ rows: { ...page }, aggregatecolumns: { total: `${count}` }, paging: {} })
  }
  const load = (await runGlossary({ actionmetadataid: '5', ...item }, {})) as ScreenLoad
  const config = load.config as IndicatorConfig
  return { load, config, session: sessionOf(config)! }
}
const asked = () => app.sent('kpiIndicatorDataList').map(({ paging, criteria }) => [paging?.offset, criteria])

test('an indicator’s list comes in pages, is filtered and refreshed like any other, and has sums', async () => {
  const { config, session, load } = await open(120)
  await session.loadNext()
  await session.loadNext()
  expect([session.state.rows.length, load.data.length, session.state.aggregate]).toEqual([120, 50, { total: '120' }])
  app.server.sent.length = 0
  session.place.last = 10
  await refreshList(config)
  expect([asked(), session.state.rows.length]).toEqual([[[1, {}]], 50])
  app.server.sent.length = 0
  await CriteriaChange('a', config.Criteria[0], config)
  await session.loadNext()
  const criteria = { name: { 0: { operator: 'LIKE', operand: '%a%' } } }
  expect(asked()).toEqual([
    [1, criteria],
    [2, criteria],
  ])
})

test.each([3, 560])('the sums below an indicator’s list of %d rows follow a deletion at its end', async (count) => {
  const { session } = await open(count)
  while (session.state.hasMore) await session.loadNext()
  session.place.last = count - 1
  const answer = app.server.answers.kpiIndicatorDataList as (request: Dict) => Dict
  app.server.answers.kpiIndicatorDataList = (request) => {
    const { result } = answer(request)
    return success({ ...result, aggregatecolumns: { total: '2' } })
  }
  session.removeRows([session.state.rows[count - 1]])
  await settled()
  expect(session.state.aggregate).toEqual({ total: '2' })
})

test('a filter that begins with a choice shows its name, from whichever list it is', async () => {
  const named = success({ 0: { id: '7', name: 'Darkhan' } })
  app.server.answers.PL_MDVIEW_004 = named
  const begins: FieldMeta = { isfilter: 1, showtype: 'combo', defaultvalue: '7' }
  const filters = [
    indicatorField('BRANCH', { ...begins, lookupmetadataid: '9' }),
    indicatorField('SKILL', { ...begins, lookupindicatorid: '8' }),
  ]
  const { config } = await open(1, [], filters)
  expect(config.Criteria.slice(1).map(({ defaultvalue }) => defaultvalue)).toMatchObject([
    { id: '7', name: 'Darkhan' },
    { id: '7', name: 'same' },
  ])
  expect(asked()).toContainEqual([
    1,
    { branch: { 0: { operator: '=', operand: '7' } }, skill: { 0: { operator: '=', operand: '7' } } },
  ])
})

test('a refused question is no empty list', async () => {
  const { config, session } = await open(3)
  app.server.answers.kpiIndicatorDataList = refusal('No')
  await CriteriaChange('a', config.Criteria[0], config)
  expect([session.state.failed, session.state.rows.length, app.told()]).toEqual([true, 3, 'No'])
})

const opened = () => app.navigator.open.mock.calls.at(-1)?.[0]

test.each<[string, Dict[], Dict | undefined]>([
  ['the main method', [method('update', main), method('update', { id: 'other' })], { actionmetadataid: 'm-update' }],
  [
    'a method whose settings say that it reads no status',
    [method('update', { jsonconfig: "{isMain: '1', isWorkflowGet: '0'}" })],
    { actionmetadataid: 'm-update' },
  ],
  ['no method that is not marked', [method('update'), method('create')], undefined],
  ['no method that is hidden', [method('update', { ...main, ishidelist: '1' })], undefined],
  [
    'the form of a record that a relation gives, where no method is marked',
    [method('update'), { ...method('update'), id: 'r', semantictypename: 'relation', ishidelist: '1' }],
    { actionmetadataid: 'r' },
  ],
  [
    'a method with the record that a relation gives',
    [
      method('update', main),
      { ...method('update', main), id: 'r', semantictypename: 'Relation', indicatormetainfo: { getindicatorid: '9' } },
    ],
    { actionmetadataid: 'm-update', getIndicatorId: '9' },
  ],
])('a press on a row opens %s', async (_, relations, expected) => {
  const { config, session } = await open(2, relations)
  selectDataViewItemList(session.state.rows[1], config as never)
  const target = { actionmetatypeid: 'dataStandartUpdate', methodname: 'update', getdataid: '2', srcindicatorid: '5' }
  if (expected) expect(opened()).toMatchObject({ ...target, config: { indicatorid: '5' }, ...expected })
  else expect(opened()).toBeUndefined()
})

test('a method runs for the rows whose condition it names', async () => {
  const approve = method('update', { criteria: "criteria == 'Approved'" })
  const { config } = await open(1, [approve])
  SelectDataViewItemBtn(approve, { code: '1', criteria: 'new' }, config)
  expect([opened(), app.told()]).toEqual([undefined, 'rowDoesNotFit'])
  SelectDataViewItemBtn(approve, { code: '1', criteria: 'APPROVED' }, config)
  expect(opened()).toMatchObject({ actionmetadataid: 'm-update', getdataid: '1' })
})

test('the status of a row is changed as in other lists: no method of the indicator does that', async () => {
  const { config, session } = await open(1, [method('update', main)])
  app.server.answers.GET_ROW_WFM_STATUS = success({})
  SelectDataViewItemBtn({ clicktype: 'workflow' }, session.state.rows[0], config)
  await settled()
  expect([app.sent('GET_ROW_WFM_STATUS').length, opened()]).toEqual([1, undefined])
})

test('a column’s link opens with the members of the row that it names', async () => {
  const link = {
    linkindicatorid: '8',
    mainindicatorid: '5',
    drilldownparammap: [{ srcparam: 'NAME', trgparam: 'Who' }],
  }
  const { config, session } = await open(1, [], [indicatorField('X', { drilldowndtl: [link] })])
  selectDataViewItemList(session.state.rows[0], config as never)
  expect(app.navigator.open).toHaveBeenCalledWith(
    expect.objectContaining({ actionmetadataid: '8', defaultData: { who: 'same' } }),
    undefined,
    '',
    { who: 'same' },
  )
})

test('a row is deleted once the user has said so, and stays when the server refuses', async () => {
  const remove = method('delete')
  const { config, session } = await open(2, [remove])
  const [row] = session.state.rows
  app.server.answers.kpiIndicatorRemoveData = refusal('In use')
  SelectDataViewItemBtn(remove, row, config)
  expect(app.server.commands()).not.toContain('kpiIndicatorRemoveData')
  app.confirm()
  await settled()
  expect([session.state.rows.length, app.told()]).toEqual([2, 'In use'])

  app.server.answers.kpiIndicatorRemoveData = success()
  SelectDataViewItemBtn(remove, row, config)
  app.confirm()
  await settled()
  const [, parameters] = app.sent('kpiIndicatorRemoveData')
  expect(parameters).toMatchObject({ indicatorId: '5', crudIndicatorId: 'm-delete', listIndicatorId: '5' })
  expect(parameters.selectedRows.code).toBe('1')
  // It stays away, also where the list of the server still has it.
  expect(session.state.rows.map(({ code }) => code)).toEqual(['2'])
})

test('methods run for ticked rows: all of them are deleted, and a form opens for one alone', async () => {
  const methods = ['update', 'delete', 'create'].map((code) => method(code))
  const { config, session } = await open(3, methods)
  const run = (at: number) => SelectDataViewItemBtn(methods[at], undefined, config)
  app.server.answers.kpiIndicatorRemoveData = success()
  session.replaceRow(session.state.rows[0], { checkType: true })
  run(0)
  expect(opened()).toMatchObject({ actionmetadataid: 'm-update', getdataid: '1' })
  SelectDataViewItemBtn(config.ProcessHeaderBtn[0], undefined, config)
  expect(opened()).toMatchObject({ actionmetadataid: 'm-create', getdataid: undefined })
  session.replaceRow(session.state.rows[1], { checkType: true })
  run(0)
  expect([app.navigator.open.mock.calls.length, app.told()]).toEqual([2, 'oneRowOnly'])
  run(2)
  expect(opened()).toMatchObject({ actionmetadataid: 'm-create', getdataid: undefined })
  run(1)
  app.confirm()
  await settled()
  expect(app.sent('kpiIndicatorRemoveData').map(({ selectedRows }) => selectedRows.code)).toEqual(['1', '2'])
})

test.each<[string, Dict, Dict, Dict]>([
  ['a member of the record', { srcindicatorpath: 'A', trgindicatorpath: 'B' }, { a: '1' }, { b: '1' }],
  [
    'a 0 as well, be it a number',
    { srcindicatorpath: 'A', trgindicatorpath: 'B', defaultvalue: 'x' },
    { a: 0 },
    { b: 0 },
  ],
  ['a default where it has none', { trgindicatorpath: 'B', defaultvalue: 'x' }, {}, { b: 'x' }],
  ['nothing for the path of detail rows', { semantictypeid: '2024', trgindicatorpath: 'rows' }, {}, {}],
  ['nothing that reaches out of a record', { trgindicatorpath: '__proto__', defaultvalue: 'x' }, {}, {}],
])('a related record gets %s', (_, mapping, data, expected) => {
  expect(setMapDetailConfig([mapping], data)).toEqual(expected)
})

test('a record is asked by members of another one, under the names of the one that answers', () => {
  const RELATION_DTL = [
    { SRC: 'Dept.ID', TRG: 'DepartmentId' },
    { SRC: 'none', TRG: 'Year', DEFAULT_VALUE: 'sysyear' },
    { TRG: 'Five', DEFAULT_VALUE: '5' },
    { TRG: 'None', DEFAULT_VALUE: 0 as never },
    { SRC: 'kind', TRG: 'Kind', DEFAULT_VALUE: '1' },
  ]
  const relation = { indicatormetainfo: { mapdata: { RELATION_DTL } } }
  expect(getIndicatorParamMap(relation, { dept: { id: '3' }, kind: 0 })).toEqual({
    DepartmentId: '3',
    Year: new Date().getFullYear(),
    Five: '5',
    None: 0,
    Kind: 0,
  })
})

test.each([
  ["[Status].val() == 'NEW'#Too late", { success: true, message: 'Too late' }],
  ["[status] == 'old'", { success: false, message: 'Нөхцөл тохирсонгүй' }],
  ['[status] ==', { success: false, message: 'Нөхцөл тохирсонгүй' }],
])('whether rows can be added: %s', (criteria, expected) => {
  for (const status of ['new', 'New']) expect(checkRelationCriteria({ criteria }, { status })).toEqual(expected)
})

test('what belongs to a record is opened with its values: a list narrowed to them, or a record asked by them', async () => {
  const rows = { stname: 'Rows', srcindicatorid: '5', trgindicatorid: '8' }
  const RELATION_DTL = [{ SRC: 'ID', TRG: 'recordId' }]
  const source = { stname: 'default get', trgindicatorid: '8', indicatormetainfo: { getindicatorid: '9' } }
  const { config } = await open(0, [
    { ...rows, mapdetailconfig: [{ srcindicatorpath: 'ID', trgindicatorpath: 'OWNER' }] },
    { ...source, indicatormetainfo: { getindicatorid: '9', mapdata: JSON.stringify({ RELATION_DTL }) } },
  ])
  const [relation] = config.rowsRelationPage
  expect(relatedItem(relation, { relationdtl: [] } as never, { id: '3' })).toMatchObject({
    actionmetadataid: '8',
    defaultData: { owner: '3' },
    getdataid: undefined,
  })
  expect(relatedItem({ ...relation, typecode: 'Read' }, config, { id: '3' })).toMatchObject({
    methodname: 'read',
    config: { indicatorid: 'crud' },
    getIndicatorId: '9',
    getdataid: '3',
  })
})

test('a menu with one entry is that entry: its record comes from where the entry says, and can be saved', async () => {
  const RELATION_DTL = [{ TRG: 'Owner', DEFAULT_VALUE: 'sessionuserid' }]
  const indicatormetainfo = { getindicatorid: '9', mapdata: JSON.stringify({ RELATION_DTL }) }
  const entry = { ...method('process'), semantictypename: 'Relation', indicatormetainfo }
  app.server.answers.getChecklistInfo_004 = ({ parameters: { filtermainid } }) =>
    filtermainid === '1'
      ? success({ id: '1', jsonconfig: '{"id": "1", "kpitypeid": "6"}', relationdtl: [entry] })
      : success({ id: '5', jsonconfig: '{"id": "5"}', detailmethodinfo: [indicatorField('NAME')] })
  app.server.answers.kpiIndicatorGetData = success({ id: '3', name: 'Mine' })
  const { config, data } = (await runGlossary({ actionmetadataid: '1' }, {})) as ScreenLoad
  expect(app.sent('kpiIndicatorGetData')).toMatchObject([{ indicatorId: '9', Owner: '7' }])
  expect(data.name).toBe('Mine')
  expect(config.showFields.map(({ paramrealpath }: FieldMeta) => paramrealpath)).toEqual(['name', 'savebutton_sys'])
})

test('a record added to those of another one belongs to it; one added elsewhere to nobody', async () => {
  const create = method('create')
  const defaultData = { owner: '3' }
  const below = await open(1, [create], [], { pageRows: true, defaultData })
  SelectDataViewItemBtn(create, {}, below.config)
  expect(opened()).toMatchObject({ actionmetadataid: 'm-create', defaultData })
  // A link's values may be the id of the row that it was followed from.
  const linked = await open(1, [create], [], { defaultData })
  SelectDataViewItemBtn(create, {}, linked.config)
  expect(opened().defaultData).toBeUndefined()
})
