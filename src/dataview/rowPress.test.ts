import { ImageViewer } from '@/controls/display'
import { globValue } from '@/core/globValue'
import type { Dict } from '@/core/types'
import { equals } from '@/core/values'
import { refusal, success, until } from '@/session/testServer'
import { SelectDataViewItemBtn, selectDataViewItemList } from '.'
import { linkedRow } from './criteria'
import { opensSomething } from './rowPress'
import { column, filter, settled, type TestLists, testLists } from './testLists'

let lists: TestLists
beforeAll(async () => {
  lists = await testLists()
})
afterAll(() => lists.server.close())
beforeEach(() => lists.reset())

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
    ['one for what the server has left out', [link('a', { criteria: "parentid == ''" })], {}, undefined, 'a'],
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

  test('opens nothing in a list that is only there to be read', async () => {
    const { config } = await lists.open(tree, { options: { meta_dm_drilldown_dtl_mobile: { ...byColumn } } })
    config.list_id = '1'
    selectDataViewItemList({ id: '3', childrecordcount: '2' }, config)
    expect([opensSomething({ id: '3' }, config), lists.navigator.open.mock.calls]).toEqual([false, []])
  })

  test('opens the document that it stands for, and its reading is reported', async () => {
    const document = { fileextension: 'png', filesize: '3', doc: 'storage/a.png' }
    lists.serve(['11', '12'].map((recordid) => ({ id: recordid, recordid, ...document })))
    const { config, session } = await lists.open([column('name'), column('doc', { datatype: 'file' })])
    lists.server.answers.docDocumentMobileList03_001 = success()
    selectDataViewItemList(session.state.rows[1], config)
    ImageViewer.hide()
    await settled()
    expect(lists.sent()).toMatchObject([['docDocumentMobileList03_001', { tablename: 'ECM_CONTENT', recordid: '12' }]])
  })

  test('hands its parameters to what it opens, and keeps none', async () => {
    const { config } = await lists.open([column('id')], { options: { meta_dm_drilldown_dtl_mobile: [link('a')] } })
    const row = { id: '3' }
    selectDataViewItemList(row, config)
    const parameters = { orderid: { 0: { operator: '=', operand: '3' } } }
    const [, json, , criteria] = lists.navigator.open.mock.calls[0]
    expect([json, criteria, row]).toEqual([{ id: '3', stateCriteria: parameters }, parameters, { id: '3' }])
    for (const id of [0, true]) {
      selectDataViewItemList({ id }, config)
      const expected = { orderid: { 0: { operator: '=', operand: String(id) } } }
      expect(lists.navigator.open.mock.calls.at(-1)![3]).toEqual(expected)
    }
  })

  test.each<[string, stateCriteria: Dict, operand: string]>([
    ['what its filter begins with', {}, '9'],
    ['what it was opened for instead', { dept: equals('3') }, '3'],
  ])('hands on, where the row does not say it, what the list is narrowed to: %s', async (_, stateCriteria, operand) => {
    const links = [link('a', { srcparam: 'Dept', trgparam: 'dept' })]
    const dept = filter('dept', { datatype: 'long', defaultvalue: '9' })
    const options = { meta_dm_drilldown_dtl_mobile: links }
    const { config } = await lists.open([column('id'), dept], { options }, { stateCriteria })
    selectDataViewItemList({ id: '1' }, config)
    expect(lists.navigator.open.mock.calls[0][3]).toEqual({ dept: equals(operand) })
  })

  test('leads from an order without a customer to none, by a link as by a button', async () => {
    const options = { meta_dm_drilldown_dtl_mobile: [link('a', { srcparam: 'customerid', trgparam: 'id' })] }
    const { config } = await lists.open([column('id'), column('customerid')], { options })
    selectDataViewItemList({ id: '2' }, config)
    const give = { 0: { id: '1', inputparampath: 'id', viewfieldpath: 'customerid' } }
    SelectDataViewItemBtn({ metadatacode: 'A', meta_dm_transfer_process_mobile: give }, { id: '2' }, config)
    expect(lists.navigator.open.mock.calls.map(([, json]) => linkedRow(json).id)).toEqual(['', ''])
  })

  test.each([
    ['a form gets the values of its own link', '200101010000011', undefined],
    ['a list is narrowed to them', '200101010000016', { b: '2', a: '1' }],
    ['an indicator’s list, too', '123456', { b: '2', a: '1' }],
  ])('%s', async (_, metatypeid, narrowed) => {
    const { config } = await lists.open([column('id')])
    selectDataViewItemList({ metadataid: '9', metatypeid, listmetadatacriteria: 'A=1&b=2' }, config)
    const [, json, , criteria] = lists.navigator.open.mock.calls[0]
    expect(json).toEqual({ a: '1', b: '2' })
    expect(
      criteria && Object.fromEntries(Object.entries(criteria).map(([name, at]: any) => [name, at[0].operand])),
    ).toEqual(narrowed)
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
    await settled()
    expect(Object.fromEntries(lists.asked())[1]).toEqual({ parentid: 'IS NULL ' })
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

  test('keeps them also where one has the key of the row above it, which has changed', async () => {
    lists.serve([{ id: '1', childrecordcount: '1', left: 5 }])
    const { config, session } = await lists.open(tree)
    config.widget = { subWidget: 'DV_theme143' }
    await selectDataViewItemList(session.state.rows[0], config)
    lists.serve([{ id: '1', childrecordcount: '1', left: 4 }])
    await session.refresh()
    expect(session.state.rows).toMatchObject([{ left: 4, subData: [{ id: '1' }] }])
  })

  test('never takes a new row for a ticked one that stands below another with the same key', async () => {
    lists.serve([{ id: '1', childrecordcount: '1' }])
    const { config, session } = await lists.open(tree)
    config.widget = { subWidget: 'DV_theme143' }
    lists.serve([{ id: '2' }])
    await selectDataViewItemList(session.state.rows[0], config)
    session.enter(session.state.rows[0].subData[0], { qty: 3, checkType: true })
    lists.serve([{ id: '2' }, { id: '1', childrecordcount: '1' }])
    await session.refresh()
    const [added, { subData }] = session.state.rows
    expect([added.qty, added.checkType, subData[0]]).toMatchObject([undefined, undefined, { qty: 3, checkType: true }])
  })

  test('keeps what is ticked among them before their own answer, where they have come with the list', async () => {
    lists.serve([{ id: '1', childrecordcount: '1' }])
    const { config, session } = await lists.open(tree)
    config.widget = { subWidget: 'DV_theme143' }
    const { answers } = lists.server
    const answer = answers.PL_MDVIEW_004 as (request: Dict) => Dict
    let arrive: (() => void) | undefined
    answers.PL_MDVIEW_004 = (request: Dict) =>
      arrive ? answer(request) : new Promise<Dict>((done) => (arrive = () => done(answer(request))))
    const opened = selectDataViewItemList(session.state.rows[0], config)
    await until(() => arrive)
    await session.refresh()
    session.replaceRow(session.state.rows[0].subData[0], { checkType: true })
    arrive!()
    await opened
    expect(session.state.rows[0].subData).toMatchObject([{ checkType: true }])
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
    // Also where they were asked for once more just before.
    const answered = session.refresh()
    await selectDataViewItemList(session.state.rows[0], config)
    await answered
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
