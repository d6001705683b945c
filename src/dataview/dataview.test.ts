import { CustomAlert } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { newScreenTicket } from '@/core/screenTicket'
import type { Dict, FieldMeta } from '@/core/types'
import { refusal, success } from '@/session/commandServer'
import {
  addBasketItem,
  CriteriaChange,
  getWorkFlow,
  installIndicatorEngine,
  nextStatuses,
  onRefreshDataViewData,
  refreshList,
  removeBasketItem,
  SelectDataViewItemBtn,
  selectDataViewItemList,
  setDefaultValueLookUp,
  wfmStatusSetModel,
} from '.'
import { chooseRange } from './openDataView'
import { column, filter, settled, type TestLists, testLists } from './testLists'

let lists: TestLists
beforeAll(async () => {
  lists = await testLists()
})
afterAll(() => lists.server.close())
beforeEach(() => lists.reset())

/** The criteria by page and for the sums, which are asked for at the same time. */
const narrowedTo = async () => {
  await settled()
  return Object.fromEntries(lists.asked())
}

const ids = (rows: Dict[]) => rows.map(({ id }) => id)

describe('what a list is narrowed to', () => {
  test.each<[string, FieldMeta, Dict]>([
    ['a default text is searched for', filter('Name', { defaultvalue: 'abc' }), { name: 'LIKE %abc%' }],
    ['other kinds are compared', filter('No', { datatype: 'long', defaultvalue: '5' }), { no: '= 5' }],
    ['a filter without a value asks for nothing', filter('name'), {}],
    ['what should be a column and is none neither', null as never, {}],
    ['an empty lookup neither', filter('kind', { lookuptype: 'label', valuefield: 'id' }), {}],
    [
      'a name for the server wins',
      filter('name', { trgaliasname: 'Partner', defaultvalue: 'a' }),
      { partner: 'LIKE %a%' },
    ],
    [
      'a filter of the panel wants its exact value',
      filter('name', { isadvanced: '1', defaultvalue: 'a' }),
      { name: '= a' },
    ],
    ['mandatory alone makes no panel filter', filter('a', { isadvanced: '1', iscriteria: '0', defaultvalue: 'a' }), {}],
  ])('%s', async (_, field, criteria) => {
    await lists.open([column('id'), field])
    expect(await narrowedTo()).toEqual({ sums: criteria, 1: criteria })
  })

  test('a chosen row counts by its id, and what the user chooses more than what the list was opened with', async () => {
    const kind = filter('kind', { lookuptype: 'combo', valuefield: 'id' })
    const state = { kind: { 0: { operator: '=', operand: '1' } }, dept: { 0: { operator: '=', operand: '7' } } }
    const { config } = await lists.open([column('id'), kind], {}, { stateCriteria: state }, { Status: 'new' })
    expect((await narrowedTo())[1]).toEqual({ kind: '= 1', dept: '= 7', status: '= new' })
    const [own] = config.Criteria!
    await CriteriaChange({ id: '2', name: 'B' }, own, config)
    expect((await narrowedTo())[1]).toEqual({ kind: '= 2', dept: '= 7', status: '= new' })
    await CriteriaChange('clearButtonPressed11', own, config)
    expect((await narrowedTo())[1]).toMatchObject({ kind: '= 1' })
  })

  test('a default of a column fills rows without a value, whatever the user filters by', async () => {
    lists.serve([{ id: '1' }, { id: '2', unit: 'kg' }, { id: '3', unit: 0 }])
    const unit = column('Unit', { iscriteria: '1', defaultvalue: 'pc' })
    const { config, session } = await lists.open([column('id'), unit])
    await CriteriaChange('kg', config.Criteria![0], config)
    expect(session.state.rows.map((row) => row.unit)).toEqual(['pc', 'kg', 0])
  })
})

describe('an open list', () => {
  const name = filter('name')

  test('brings further pages with the same criteria, one at a time, and goes on after rows were deleted', async () => {
    lists.serve(130)
    const { config, session } = await lists.open([column('id'), name])
    await CriteriaChange('a', config.Criteria![0], config)
    lists.asked()
    await Promise.all([session.loadNext(), session.loadNext()])
    expect([lists.asked(), session.state.rows.length]).toEqual([[[2, { name: 'LIKE %a%' }]], 100])
    expect(globValue.data).toBe(session.state.rows)

    session.removeRows([session.state.rows[0]])
    lists.serve(Array.from({ length: 129 }, (_, at) => ({ id: `${at + 2}` })))
    await session.loadNext()
    await session.loadNext()
    expect(ids(session.state.rows)).toEqual(Array.from({ length: 129 }, (_, at) => `${at + 2}`))
  })

  test('never shows the sums of other rows than its own', async () => {
    lists.serve(3)
    const { config, session } = await lists.open([column('id'), name])
    await settled()
    const answer = lists.server.answers.PL_MDVIEW_004 as (request: Dict) => Dict
    const failing = (paging: string) => (request: Dict) =>
      request.parameters.pagingWithoutAggregate === paging ? refusal('No') : answer(request)
    lists.serve(2)
    lists.server.answers.PL_MDVIEW_004 = failing('1')
    await CriteriaChange('a', config.Criteria![0], config)
    await settled()
    expect([session.state.rows.length, session.state.aggregate]).toEqual([3, { total: '3' }])
    lists.server.answers.PL_MDVIEW_004 = failing('2')
    await CriteriaChange('b', config.Criteria![0], config)
    await settled()
    expect([session.state.rows.length, session.state.aggregate]).toEqual([2, undefined])
    expect(lists.told()).toEqual(['No'])
  })

  test('asks for the same rows again when they did not come', async () => {
    lists.serve(130)
    const { session } = await lists.open([column('id')])
    const answer = lists.server.answers.PL_MDVIEW_004
    lists.server.answers.PL_MDVIEW_004 = refusal('No')
    await session.loadNext()
    expect([session.state.rows.length, session.state.endsEarly]).toEqual([50, true])
    lists.server.answers.PL_MDVIEW_004 = answer
    await session.loadNext()
    expect([session.state.rows.length, session.state.rows[50].id, session.state.endsEarly]).toEqual([100, '51', false])
  })

  test('asks for no more when its first page was not full', async () => {
    lists.serve(49)
    const { session } = await lists.open([column('id')])
    lists.asked()
    await session.loadNext()
    expect(lists.asked()).toEqual([])
  })

  test('shows only the answer to the last of several questions', async () => {
    const { config, session } = await lists.open([column('id'), name])
    lists.server.answers.PL_MDVIEW_004 = ({ parameters: { criteria } }) =>
      success({ 0: { id: criteria.name[0].operand } })
    const shown: unknown[] = []
    session.subscribe(() => shown.push(...ids(session.state.rows)))
    const [own] = config.Criteria!
    const type = () => Promise.all(['a', 'b', 'c'].map((text) => CriteriaChange(text, own, config)))
    await type()
    expect(new Set(shown)).toEqual(new Set(['%c%']))
    // That the others have failed is nobody's business.
    lists.server.answers.PL_MDVIEW_004 = ({ parameters: { criteria } }) =>
      criteria.name[0].operand === '%c%' ? success({ 0: { id: 'c' } }) : refusal('Завгүй')
    await type()
    expect([ids(session.state.rows), lists.told()]).toEqual([['c'], []])
  })

  test('writes nothing once the user has left, and asks again when he is back', async () => {
    lists.serve(2)
    const { config, session } = await lists.open([column('id'), name])
    const change = CriteriaChange('a', config.Criteria![0], config)
    newScreenTicket()
    globValue.mainConfig = { title: 'a form' }
    globValue.data = { amount: '5' }
    await change
    expect(globValue.data).toEqual({ amount: '5' })
    globValue.mainConfig = config
    lists.serve(1)
    session.resume()
    await settled()
    expect([session.state.loading, ids(globValue.data)]).toEqual([undefined, ['1']])
  })

  test('is refreshed as far down as the user has come; a refusal leaves its rows', async () => {
    lists.serve(200)
    const { config, session } = await lists.open([column('id')])
    await session.loadNext()
    await session.loadNext()
    session.place.last = 70
    lists.asked()
    lists.serve([{ id: 'new' }, ...Array.from({ length: 200 }, (_, at) => ({ id: `${at + 1}` }))])
    await refreshList(config)
    expect(lists.asked().map(([page]) => page)).toEqual(['sums', 1, 2])
    expect([session.state.rows.length, session.state.rows[0].id]).toEqual([100, 'new'])

    lists.server.answers.PL_MDVIEW_004 = refusal('No')
    await session.load()
    expect([session.state.rows.length, session.state.failed, lists.told()]).toEqual([100, true, ['No']])
  })

  test.each<[string, (lists: TestLists) => unknown]>([
    ['is still to come', () => undefined],
    [
      'did not come',
      async ({ server }) => {
        const answer = server.answers.PL_MDVIEW_004
        server.answers.PL_MDVIEW_004 = refusal('No')
        await settled()
        server.answers.PL_MDVIEW_004 = answer
      },
    ],
  ])('never mixes its rows with those of a filter whose answer %s', async (_, happens) => {
    lists.serve(600)
    const { config, session } = await lists.open([column('id'), name])
    while (session.state.rows.length < 600) await session.loadNext()
    session.place.last = 590
    void CriteriaChange('a', config.Criteria![0], config)
    await happens(lists)
    lists.serve(2)
    await session.loadNext()
    expect(session.state.rows).toHaveLength(600)
    await refreshList(config)
    expect(ids(session.state.rows)).toEqual(['1', '2'])
  })

  test('asks again for the next rows that did not come', async () => {
    lists.serve(70)
    const { session } = await lists.open([column('id')])
    const answer = lists.server.answers.PL_MDVIEW_004
    lists.server.answers.PL_MDVIEW_004 = refusal('No')
    await session.loadNext()
    expect([session.state.rows.length, session.state.endsEarly]).toEqual([50, true])
    lists.server.answers.PL_MDVIEW_004 = answer
    await session.loadNext()
    expect([session.state.rows.length, session.state.endsEarly]).toEqual([70, false])
  })

  test('is narrowed to days in place of the filter that offers them, until one of the two is changed', async () => {
    const days = filter('days', { lookuptype: 'button', defaultvalue: '7' })
    const { config } = await lists.open([column('id'), name, days])
    const own = config.Criteria!.find(({ fieldpath }) => fieldpath === 'days')!
    const criteria = () => lists.asked().find(([page]) => page === 1)?.[1]
    expect(criteria()).toEqual({ days: '= 7' })
    const range = { filterStartDate: '= 2024-05-01', filterEndDate: '= 2024-05-03' }
    await chooseRange(config, own, '2024-05-01', '2024-05-03')
    expect(criteria()).toEqual(range)
    await CriteriaChange('a', config.Criteria!.find(({ fieldpath }) => fieldpath === 'name')!, config)
    expect(criteria()).toEqual({ name: 'LIKE %a%', ...range })
    await chooseRange(config, own, '', '')
    expect(criteria()).toEqual({ name: 'LIKE %a%', days: '= 7' })
    await chooseRange(config, own, '2024-05-01', '2024-05-03')
    lists.asked()
    await CriteriaChange('30', own, config)
    expect(criteria()).toEqual({ name: 'LIKE %a%', days: '= 30' })
  })

  test('under titles is refreshed as far as it was loaded', async () => {
    lists.serve(70)
    const { session } = await lists.open([column('id')], { options: { groupfield: 'Kind' } })
    await session.loadNext()
    await session.refresh()
    expect(session.state.rows).toHaveLength(70)
  })

  test('loaded again after a failure it also offers what its filters lacked', async () => {
    const served = lists.server.answers.PL_MDVIEW_004
    lists.server.answers.PL_MDVIEW_004 = refusal('No')
    const { config, session } = await lists.open([filter('typeid', { lookuptype: 'button', lookupmetadataid: '8' })])
    expect([session.state.failed, config.Criteria![0].lookupdata]).toEqual([true, {}])
    lists.server.answers.PL_MDVIEW_004 = served
    lists.serve(2)
    await onRefreshDataViewData(config)
    expect([ids(session.state.rows), ids(config.Criteria![0].lookupdata)]).toEqual([
      ['1', '2'],
      ['1', '2'],
    ])
  })
})

describe('a press on a row', () => {
  const link = (linkmetadataid: string, more: Dict = {}) => ({
    linkmetadataid,
    metatypeid: '200101010000011',
    srcparam: 'Id',
    trgparam: 'orderId',
    ...more,
  })
  const tree = [
    column('id', { inputname: 'META_VALUE_ID' }),
    column('parentid', { inputname: 'PARENT_ID' }),
    column('name', { inputname: 'META_VALUE_NAME' }),
  ]
  const conditions = [
    link('a', { criteria: "Status=='New'" }),
    link('b', { criteria: "status=='New' && amount &gt; 100#No" }),
  ]
  const byColumn = [link('a'), link('b', { maingrouplinkparam: 'NAME' })]
  const own = { metadataid: '9', metatypeid: '200101010000016', listmetadatacriteria: 'a=1&b=x%20y' }

  test.each<[string, Dict[], Dict, string | undefined, string | undefined]>([
    ['the last link that holds', conditions, { status: 'New', amount: '150' }, undefined, 'b'],
    ['the only one that holds', conditions, { status: 'New', amount: '50' }, undefined, 'a'],
    ['none that holds', conditions, { status: 'new' }, undefined, undefined],
    ['the first without conditions', byColumn, {}, undefined, 'a'],
    ['the one of the pressed column', byColumn, {}, 'name', 'b'],
    ['a link, if it has no children', byColumn, { childrecordcount: '0' }, undefined, 'a'],
    ['its children before any link', byColumn, { childrecordcount: '3' }, undefined, '5'],
    ['its own link', [], own, undefined, '9'],
    ['nothing when it only fills the list', byColumn, { fillEmptyData: '1' }, undefined, undefined],
  ])('follows %s', async (_, links, row, pressed, target) => {
    const { config } = await lists.open(tree, { options: { meta_dm_drilldown_dtl_mobile: { ...links } } })
    selectDataViewItemList({ id: '3', ...row }, config, pressed ? { paramrealpath: pressed } : undefined)
    expect(lists.navigator.open.mock.calls.map(([item]) => item.actionmetadataid)).toEqual(target ? [target] : [])
  })

  test('hands its parameters to what it opens, and keeps none', async () => {
    const { config } = await lists.open([column('id')], { options: { meta_dm_drilldown_dtl_mobile: [link('a')] } })
    const row = { id: '3' }
    selectDataViewItemList(row, config)
    const parameters = { orderid: { 0: { operator: '=', operand: '3' } } }
    const [, json, , criteria] = lists.navigator.open.mock.calls[0]
    expect([json, criteria, row]).toEqual([{ id: '3', stateCriteria: parameters }, parameters, { id: '3' }])
  })

  test('opens all its children below it, without a word to the list', async () => {
    lists.serve([{ id: '1', childrecordcount: '60' }])
    const { config, session } = await lists.open(tree)
    config.widget = { subWidget: 'DV_theme143' }
    lists.serve(60)
    lists.asked()
    const opened = selectDataViewItemList(session.state.rows[0], config)
    const left = session.state.rows
    await opened
    expect(lists.asked()).toEqual([1, 2].map((page) => [page, { parentid: '= 1' }]))
    // The history brings back what was there when the user left.
    session.adopt(left)
    expect([left[0].isLoading, session.state.rows[0].subData.length]).toEqual([true, 60])
    expect(globValue.data).toBe(session.state.rows)
    await session.load()
    expect((await narrowedTo())[1]).toEqual({ parentid: 'IS NULL ' })
  })

  test('opens them whatever else is asked meanwhile, but for a new filter', async () => {
    lists.serve([{ id: '1', childrecordcount: '1' }])
    const { config, session } = await lists.open(tree)
    config.widget = { subWidget: 'DV_theme143' }
    await Promise.all([selectDataViewItemList(session.state.rows[0], config), session.refresh()])
    expect(session.state.rows[0].subData).toMatchObject([{ id: '1' }])
    await selectDataViewItemList(session.state.rows[0], config)
    await Promise.all([selectDataViewItemList(session.state.rows[0], config), session.load()])
    await session.refresh()
    expect(session.state.rows[0].subData).toBeUndefined()
  })

  test('keeps them when the list is read again, and gives them up at the next press', async () => {
    lists.serve([{ id: '1', childrecordcount: '1' }])
    const { config, session } = await lists.open(tree)
    config.widget = { subWidget: 'DV_theme143' }
    // Wrong data: the row is its own child.
    await selectDataViewItemList(session.state.rows[0], config)
    await session.refresh()
    const [{ subData }] = session.state.rows
    expect(subData).toMatchObject([{ id: '1' }])
    session.replaceRow(subData[0], { name: 'new' })
    expect(session.state.rows[0].subData[0].name).toBe('new')
    session.removeRows(session.state.rows[0].subData)
    expect(session.state.rows[0].subData).toEqual([])
    await selectDataViewItemList(session.state.rows[0], config)
    await session.refresh()
    expect(session.state.rows[0].subData).toBeUndefined()
  })

  test('keeps them and all else when it cannot be read again, of which only who asked for it is told', async () => {
    lists.serve([{ id: '1', childrecordcount: '1' }])
    const { config, session } = await lists.open(tree)
    config.widget = { subWidget: 'DV_theme143' }
    await selectDataViewItemList(session.state.rows[0], config)
    await settled()
    const before = session.state
    const answer = lists.server.answers.PL_MDVIEW_004 as (request: Dict) => Dict
    lists.server.answers.PL_MDVIEW_004 = refusal('No')
    await session.refresh(false, true)
    await settled()
    expect([lists.told(), session.state]).toEqual([[], { ...before, failed: true }])
    lists.server.answers.PL_MDVIEW_004 = (request) =>
      request.parameters.criteria.parentid[0].operator === '=' ? refusal('No') : answer(request)
    await session.refresh()
    expect([lists.told(), session.state.rows]).toEqual([['No'], before.rows])
  })
})

describe('buttons', () => {
  const transfers = { 0: { id: '1', inputparampath: 'orderid', viewfieldpath: 'ID' } }
  const button = (more: Dict = {}) => ({
    processmetadataid: '20',
    metadatacode: 'ORDER_005',
    processname: 'Cancel',
    actiontype: 'update',
    meta_dm_transfer_process_mobile: transfers,
    ...more,
  })
  const refused = '(Cancel) энэ үйлдлийг ажиллуулах эрхгүй байна.'
  const objects = "if (status == 'Done') { return 'Too late'; }"

  test.each<[string, Dict, unknown]>([
    ['runs without a condition', {}, undefined],
    [
      'runs when it holds, and nothing else is asked',
      { criteria: "Status=='Done'", advancedcriteria: objects },
      undefined,
    ],
    ['says why not', { criteria: "status=='New'#Only new ones # 1" }, 'Only new ones # 1'],
    ['has a text for that', { criteria: "status=='New'" }, refused],
    ['does not run on what cannot be read', { criteria: 'status ==' }, refused],
    ['can object by a script', { advancedcriteria: objects }, 'Too late'],
    ['is not stopped by a broken script', { advancedcriteria: 'return item.a.b' }, undefined],
  ])('a button %s', async (_, more, message) => {
    const { config } = await lists.open([column('id')])
    SelectDataViewItemBtn(button(more), { id: '1', status: 'Done' }, config)
    expect([lists.told(), lists.navigator.open.mock.calls.length]).toEqual(message ? [[message], 0] : [[], 1])
  })

  test('on ticked rows it runs for all of them or for none', async () => {
    lists.serve([
      { id: '1', status: 'New' },
      { id: '2', status: 'New' },
      { id: '3', status: 'Done' },
    ])
    const { config, session } = await lists.open([column('id')])
    const onlyNew = button({ criteria: "status=='New'#Only new ones" })
    for (const row of session.state.rows.slice(0, 2)) session.replaceRow(row, { checkType: true })
    SelectDataViewItemBtn(onlyNew)
    expect(ids(lists.navigator.open.mock.calls[0][1])).toEqual(['1', '2'])
    session.replaceRow(session.state.rows[2], { checkType: true })
    SelectDataViewItemBtn(onlyNew)
    expect([lists.told(), lists.navigator.open.mock.calls.length]).toEqual([['Only new ones'], 1])
    config.Style!.singleSelect = '1'
    SelectDataViewItemBtn(button())
    expect(lists.navigator.open.mock.calls[1][1]).toEqual({})
  })

  test('of a batch the first runs whose condition holds', async () => {
    const batch = [1, 2, 3].map((at) =>
      button({ processmetadataid: `${at}`, batchnumber: '4', criteria: `level >= ${4 - at}#Not ${at}`, ordernum: at }),
    )
    const header = button({ batchnumber: '4', isdropdown: '0', metadatacode: undefined })
    const options = { meta_dm_process_dtl_mobile: { ...[header, ...batch] } }
    lists.serve(2)
    const { config, session } = await lists.open([column('id')], { options })
    SelectDataViewItemBtn(header, { level: '2' }, config)
    SelectDataViewItemBtn(header, { level: '0' }, config)
    // For several rows it has to hold for each.
    for (const [at, level] of ['3', '1'].entries())
      session.replaceRow(session.state.rows[at], { checkType: true, level })
    SelectDataViewItemBtn(header, undefined, config)
    expect([lists.navigator.open.mock.calls.map(([item]) => item.actionmetadataid), lists.told()]).toEqual([
      ['2', '3'],
      ['Not 3'],
    ])
  })

  test('deletes row by row after a question, up to a refusal', async () => {
    lists.serve(3)
    const { config, session } = await lists.open([column('id')])
    for (const row of session.state.rows) session.replaceRow(row, { checkType: true })
    lists.server.answers.ORDER_005 = ({ parameters }) => (parameters.orderid === '2' ? refusal('In use') : success())
    SelectDataViewItemBtn(button({ actiontype: 'delete', isconfirm: '1' }), undefined, config)
    expect([lists.told(), lists.sent()]).toEqual([['Cancel үйлдлийг хийх үү?'], []])
    const closed = jest.spyOn(CustomAlert, 'hide')
    lists.confirm()
    expect(closed).toHaveBeenCalled()
    await settled()
    const message = 'In use\n\nУстгасан: 1\nУстгаагүй: 2, 3'
    expect([ids(session.state.rows), lists.told().at(-1)]).toEqual([['2', '3'], message])
  })

  test('metadata says which stand in rows, which over the list, and which nowhere', async () => {
    const buttons = [
      button({ processname: 'row', ordernum: '2' }),
      button({ processname: 'first row', ordernum: '1' }),
      button({ processname: 'insert with row', actiontype: 'insert' }),
      button({ processname: 'new', actiontype: 'insert', meta_dm_transfer_process_mobile: null }),
      button({ processname: 'update without row', meta_dm_transfer_process_mobile: null }),
      button({ processname: 'workflow', isworkflow: '1' }),
      button({ processname: 'nothing', processmetadataid: null }),
    ]
    const { config } = await lists.open([column('id')], { options: { meta_dm_process_dtl_mobile: { ...buttons } } })
    const names = (list: Dict[] = []) => list.map(({ processname }) => processname)
    expect([names(config.ProcessDtlBtns), names(config.ProcessHeaderBtn)]).toEqual([['first row', 'row'], ['new']])
  })
})

describe('a status', () => {
  const status = { wfmstatusid: '8', processname: '<b>Approve</b>' }
  const open = async () => {
    lists.serve([{ id: '1', name: 'A' }])
    const { config, session } = await lists.open([column('id')])
    globValue.selectDataViewItemValue = session.state.rows[0]
    lists.server.answers.SET_ROW_WFM_STATUS = success()
    return { config, session, row: session.state.rows[0] }
  }

  test('is set when the user has confirmed it, and leaves no trace when he has not', async () => {
    const { row } = await open()
    wfmStatusSetModel(status)
    expect([row, lists.sent()]).toEqual([expect.not.objectContaining({ setrowwfmstatus: expect.anything() }), []])
    lists.confirm()
    await settled()
    const change = { id: '1', systemmetagroupid: '5', newwfmstatusid: '8', newWfmStatusId: '8', newWfmDescription: '' }
    expect(lists.sent()).toEqual([['SET_ROW_WFM_STATUS', expect.objectContaining(change)]])
    expect(lists.shown.mock.calls.at(-1)![0].messageTitle).toBe('changeStatusSuccess')
  })

  test.each<[what: string, answer: Dict | undefined, told: string, isRead: boolean]>([
    ['is refused', refusal('Too late'), 'Too late', false],
    ['gets no answer', undefined, 'saveAnswerLost', true],
    ['gets one that says nothing', {}, 'saveAnswerLost', true],
  ])('that %s is no success; the list is read again when it may have changed', async (_, answer, told, isRead) => {
    const refresh = jest.spyOn((await open()).session, 'refresh')
    if (answer) lists.server.answers.SET_ROW_WFM_STATUS = answer
    else delete lists.server.answers.SET_ROW_WFM_STATUS
    wfmStatusSetModel(status)
    lists.confirm()
    await settled()
    expect([lists.told().slice(1), refresh.mock.calls.length > 0]).toEqual([[told], isRead])
  })

  test('of a row on a page goes to the list that the row is in', async () => {
    const { config, session, row } = await open()
    const refresh = jest.spyOn(session, 'refresh')
    globValue.mainConfig = undefined
    lists.navigator.screenBelow.mockReturnValue({ mainConfig: { metadataid: 'another', isDataView: '1' } })
    lists.server.answers.GET_ROW_WFM_STATUS = success([status])
    await getWorkFlow(config, row)
    const choose = lists.choices.mock.calls.at(-1)![7] as (status: Dict) => void
    choose(status)
    lists.confirm()
    await settled()
    const sent = lists.sent().filter(([command]) => command === 'SET_ROW_WFM_STATUS')
    expect(sent).toEqual([[expect.anything(), expect.objectContaining({ id: '1', systemmetagroupid: '5' })]])
    expect([refresh.mock.calls.length, lists.navigator.back.mock.calls]).toEqual([1, []])
  })

  test('is offered when it is one', async () => {
    lists.server.answers.GET_ROW_WFM_STATUS = success([null, 'x', status])
    expect(await nextStatuses('5', {})).toEqual([status])
    lists.server.answers.GET_ROW_WFM_STATUS = refusal('No')
    expect(await nextStatuses('5', {})).toBeUndefined()
    await getWorkFlow({ metadataid: '5' }, {})
    await getWorkFlow({ metadataid: '5', GroupLink: { isignorewfmhistory: '1' } }, {})
    const history = { wfmstatusid: 'history' }
    expect(lists.choices.mock.calls.map(([choices]) => choices)).toEqual([[expect.objectContaining(history)]])
    expect(lists.told()).toEqual(['No', 'No', 'No'])
  })

  test('has a history: who has set which, and who can set the next ones', async () => {
    await open()
    const next = {
      0: { username: 'Bold', rows: { 0: { wfmstatusname: 'Approved' }, 1: { wfmstatusname: 'Refused' } } },
    }
    const shown = { username: 'Bold', nextstatus: 'Approved, Refused' }
    for (const [log, rows] of [
      [{ 0: { username: 'Anu', wfmstatusname: 'Sent' } }, [{ username: 'Anu', wfmstatusname: 'Sent' }, shown]],
      [{}, [shown]],
    ]) {
      lists.server.answers.GET_ROW_WFM_STATUS_LOG = { status: 'success', wfm: { log, next } }
      wfmStatusSetModel({ wfmstatusid: 'history', metadataid: '5' })
      await settled()
      const ShowColumn = expect.arrayContaining([expect.objectContaining({ paramrealpath: 'nextstatus' })])
      expect(lists.choices.mock.lastCall![2]).toMatchObject({ data: rows, config: { ShowColumn } })
    }
  })

  test('can want a description; its own texts are no markup', async () => {
    await open()
    wfmStatusSetModel({ ...status, usedescriptionwindow: '1', wfmisdescrequired: '1' })
    expect(lists.shown.mock.calls[0][0].messageTitle).toContain('&#60;b&#62;Approve')
    lists.confirm(true, ' ')
    await settled()
    expect(lists.sent()).toEqual([])
    // What did not reach the server needs not be written again.
    for (const [answer, kept] of [
      [refusal('No'), ''],
      [success(), 'Because'],
      [success(), ''],
    ]) {
      lists.server.answers.SET_ROW_WFM_STATUS = answer as Dict
      wfmStatusSetModel({ ...status, usedescriptionwindow: '1' })
      expect(lists.shown.mock.lastCall![0].config!.text).toBe(kept)
      lists.confirm(true, 'Because')
      await settled()
      expect(lists.sent()[0][1]).toMatchObject({ newWfmDescription: 'Because' })
    }
  })

  test('is left to a form that makes the change, a mobile one before others', async () => {
    const { row } = await open()
    wfmStatusSetModel({ ...status, wfmstatusprocessid: '30', mobileprocessmetadataid: '31' })
    const [item, json] = lists.navigator.open.mock.calls[0]
    expect([item.actionmetadataid, json.setrowwfmstatus]).toEqual([
      '31',
      [expect.objectContaining({ newwfmstatusid: '8' })],
    ])
    expect(row).not.toHaveProperty('newwfmstatusid')
  })

  test('chosen in a form is that of its own record, also after one of its rows was looked at', async () => {
    const { config, row } = await open()
    lists.navigator.screenBelow.mockReturnValue({ mainConfig: config, selectDataViewItemValue: row })
    Object.assign(globValue, { mainConfig: {}, selectDataViewItemValue: { id: '4711' } })
    wfmStatusSetModel(status)
    lists.confirm()
    await settled()
    expect(lists.sent()).toMatchObject([['SET_ROW_WFM_STATUS', { id: row.id }]])
  })

  test('chosen in an indicator form is sent only after that was saved', async () => {
    const { config } = await open()
    lists.navigator.screenBelow.mockReturnValue({ mainConfig: config })
    globValue.mainConfig = { isIndicator: '1' }
    const save = jest.fn().mockResolvedValueOnce(false).mockResolvedValueOnce(true)
    installIndicatorEngine({ save })
    wfmStatusSetModel(status)
    lists.confirm()
    await settled()
    expect([lists.sent(), lists.navigator.back.mock.calls]).toEqual([[], []])
    lists.confirm()
    await settled()
    expect([lists.sent().length, lists.navigator.back.mock.calls]).toEqual([1, [[{ refresh: true }]]])
  })
})

test('a basket keeps the rows of all pages, and their counts cover the server’s', async () => {
  globValue.useLocalStorage = '1'
  const count = column('qty')
  addBasketItem({ id: '900', qty: 4 })
  addBasketItem({ id: '2', qty: 1 })
  addBasketItem({ id: '2', qty: 3 })
  lists.serve([
    { id: '1', qty: '0' },
    { id: '2', qty: '0' },
  ])
  const { session } = await lists.open([column('id'), count], { link: { usebasket: '1' } })
  expect(session.state.rows.map(({ qty }) => qty)).toEqual(['0', 3])
  const field = { paramrealpath: 'qty' }
  removeBasketItem({ id: '2', qty: 2 }, field)
  expect(globValue.basketItems).toEqual([
    { id: '900', qty: 4 },
    { id: '2', qty: 2 },
  ])
  removeBasketItem({ id: '2', qty: 0 }, field)
  expect(globValue.basketItems).toEqual([{ id: '900', qty: 4 }])
})

test('the default of a lookup in a row group fills its first row and keeps what else is there', async () => {
  lists.serve([{ id: '4', code: 'K', name: 'Kilo' }])
  globValue.mainConfig = { groupNames: [{ paramrealpath: 'Dtl', recordtype: 'rows' }] }
  const unit = { paramrealpath: 'dtl.unit', lookupmetadataid: '3', valuefield: 'CODE', displayfield: 'NAME' }
  const record: Dict = { dtl: { 0: { qty: '2' } } }
  await setDefaultValueLookUp({ ...unit, defaultvalue: 'K' }, 0, record)
  expect(record.dtl[0]).toMatchObject({ qty: '2', unit: 'K', unitcombo: { id: 'K', name: 'Kilo' } })
  const empty: Dict = { dtl: { 0: { qty: '2' } } }
  await setDefaultValueLookUp(unit, 0, empty)
  expect(empty.dtl[0]).toEqual({ qty: '2', unit: '', unitcombo: '' })
})
