import { addBasketItem, removeBasketItem } from '@/core/basket'
import { globValue } from '@/core/globValue'
import { scanQrCode } from '@/core/scanCode'
import { newScreenTicket } from '@/core/screenTicket'
import { AppStore } from '@/core/store'
import type { Dict, FieldMeta, Flag } from '@/core/types'
import { equals } from '@/core/values'
import { refusal, success, until } from '@/session/testServer'
import { getWidgetDV, getWidgets } from '@/themes'
import { CriteriaChange, codeScanner, onRefreshDataViewData, refreshList, runDataView, setDefaultValueLookUp } from '.'
import { listCriteria, operandsOf } from './criteria'
import { dataViewHost } from './list/dataViewHost'
import type { ListSession } from './listSession'
import { chooseRange } from './openDataView'
import { tickedAmong } from './rowTrees'
import { column, filter, ids, listMetadata, settled, type TestLists, testLists } from './testLists'
import type { DataViewConfig } from './types'

jest.mock('@/core/scanCode', () => ({ scanQrCode: jest.fn() }))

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

test('a chosen row counts also where its id is the number 0', () => {
  expect(operandsOf([{ id: 0 }, { id: 1 }, { id: '' }])).toEqual(['0', '1'])
})

test('the scanner in a form’s header reads into no field that a script has locked or hidden', () => {
  const names = ['locked', 'hidden', 'open']
  const showFields = names.map((name) => ({ paramrealpath: name, parampath: name, datatype: 'barcode' }))
  Object.assign(globValue, { data: {}, expression: { lockeddisable: 'disable', hiddenhideShow: 'hide' } })
  codeScanner({ showFields })!()
  codeScanner({ showFields: showFields.slice(0, 2) })!()
  // A script can look up for readers what they scan.
  codeScanner({ showFields, actiontype: 'view' })!()
  expect(jest.mocked(scanQrCode).mock.calls).toEqual([[showFields[2]], [showFields[2]]])
})

describe('what a list is narrowed to', () => {
  test('in a workspace is what that maps for it, and what the link asks for that led there, as far as it has the columns', () => {
    const mappings = ['Id', 'Missing'].map((fieldpath) => ({
      targetmetaid: 'orders',
      parampath: fieldpath === 'Id' ? 'CustomerId' : 'Shop',
      fieldpath,
    }))
    const wsConfig = { conf: { meta_workspace_param_map_mobile: mappings } }
    const item = { actionmetadataidws: 'w', wsConfig }
    const row = { id: '7', stateCriteria: { shop: equals('8'), id: equals('7') } }
    const of = (metadataid: string, ...columns: string[]) => {
      const fullConfig = { meta_group_config_mobile: columns.map((fieldpath) => ({ fieldpath })) }
      const config: DataViewConfig = { metadataid, isDataView: 1, ShowColumn: [], fullConfig }
      // A section of a page in a tab is opened without a row.
      const [own, section] = [{ item, row }, { item: { ...item, selectedItem: row } }].map((opening) =>
        listCriteria(config, opening, new Set()),
      )
      expect(section).toEqual(own)
      return own
    }
    expect([of('orders'), of('orders', 'Id', 'Shop'), of('visits', 'Shop'), of('news', 'title')]).toEqual([
      { customerid: equals('7') },
      { customerid: equals('7'), shop: equals('8') },
      { shop: equals('8') },
      {},
    ])
  })

  test.each<[string, FieldMeta, Dict]>([
    ['a default text is searched for', filter('Name', { defaultvalue: 'abc' }), { name: 'LIKE %abc%' }],
    ['without blanks around it', filter('Name', { defaultvalue: ' Abc Ltd ' }), { name: 'LIKE %Abc Ltd%' }],
    ['other kinds are compared', filter('No', { datatype: 'long', defaultvalue: '5' }), { no: '= 5' }],
    ['a truth value, too', filter('Done', { datatype: 'boolean', defaultvalue: true as never }), { done: '= true' }],
    ['a number 0 asks for nothing', filter('No', { datatype: 'long', defaultvalue: 0 as never }), {}],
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
      filter('name', { isadvanced: '1', defaultvalue: 'a ' }),
      { name: '= a' },
    ],
    ['mandatory alone makes no panel filter', filter('a', { isadvanced: '1', iscriteria: '0', defaultvalue: 'a' }), {}],
  ])('%s', async (_, field, criteria) => {
    await lists.open([column('id'), field])
    expect(await narrowedTo()).toEqual({ sums: criteria, 1: criteria })
  })

  test('a filter for the day of the week narrows the list on Sundays, too', async () => {
    const today = jest.spyOn(Date.prototype, 'getDay').mockReturnValue(0)
    await lists.open([column('id'), filter('day', { datatype: 'long', defaultvalue: 'sysday' })])
    today.mockRestore()
    expect(await narrowedTo()).toMatchObject({ 1: { day: '= 0' } })
  })

  test.each(['0', 0])('a 0 in the row of a workspace is asked for, as a text or a number: %p', (state) => {
    const mapping = { targetmetaid: 'orders', parampath: 'state', fieldpath: 'state' }
    const item = { actionmetadataidws: 'w', wsConfig: { conf: { meta_workspace_param_map_mobile: [mapping] } } }
    const config: DataViewConfig = { metadataid: 'orders', isDataView: 1, ShowColumn: [] }
    expect(listCriteria(config, { item, row: { state } }, new Set())).toEqual({ state: equals('0') })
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

  test.each<[string, Dict, shown: string, asked: Dict]>([
    ['nothing', {}, '9', { dept: '= 9' }],
    ['the same', { dept: equals('9') }, '9', { dept: '= 9' }],
    ['something else', { Dept: equals('3') }, '', { dept: '= 3' }],
    ['another column', { kind: equals('3') }, '9', { dept: '= 9', kind: '= 3' }],
  ])(
    'a filter shows what it begins with only where that counts: opened for %s',
    async (_, stateCriteria, shown, asked) => {
      for (const place of [{}, { isadvanced: '1' }] as FieldMeta[]) {
        const dept = filter('dept', { ...place, datatype: 'long', defaultvalue: '9' })
        const { config } = await lists.open([column('id'), dept], {}, { stateCriteria })
        expect((await narrowedTo())[1]).toEqual(asked)
        const [own] = [...config.Criteria!, ...config.CriteriaAdvanced!]
        expect(own.defaultvalue).toBe(shown)
      }
    },
  )

  test('a default of a column fills rows without a value, whatever the user filters by', async () => {
    lists.serve([{ id: '1' }, { id: '2', unit: 'kg' }, { id: '3', unit: 0 }])
    const unit = column('Unit', { defaultvalue: 'pc' })
    const due = column('Due', { iscriteria: '1', defaultvalue: '2024-05-01' })
    const count = column('Count', { defaultvalue: 0 as never })
    const done = column('Done', { defaultvalue: true as never })
    const { config, session } = await lists.open([column('id'), unit, due, count, done])
    await CriteriaChange('2024-05-02', config.Criteria![0], config)
    expect(session.state.rows.map((row) => row.unit)).toEqual(['pc', 'kg', 0])
    expect(session.state.rows.map((row) => [row.count, row.done])).toEqual(Array(3).fill([0, true]))
    // What a filter begins with is no value of the rows.
    expect(session.state.rows.map((row) => row.due)).toEqual([undefined, undefined, undefined])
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
    await settled()
    await session.loadNext()
    await session.loadNext()
    expect(ids(session.state.rows)).toEqual(Array.from({ length: 129 }, (_, at) => `${at + 2}`))
  })

  test.each([2, 70])('has each row once, also when %s others come above them while the user scrolls', async (count) => {
    const old = Array.from({ length: 230 }, (_, at) => ({ id: `${at + 1}` }))
    lists.serve(old)
    const { session } = await lists.open([column('id')])
    await session.loadNext()
    lists.serve([...Array.from({ length: count }, (_, at) => ({ id: `new ${at}` })), ...old])
    while (session.state.hasMore) await session.loadNext()
    const shown = ids(session.state.rows)
    expect(new Set(shown).size).toBe(shown.length)
    expect(shown).toEqual(expect.arrayContaining(ids(old)))
  })

  test('goes on where the next page has nothing but rows that others have moved down', async () => {
    const old = Array.from({ length: 150 }, (_, at) => ({ id: `${at + 1}` }))
    lists.serve(old)
    const { session } = await lists.open([column('id')])
    await session.loadNext()
    lists.serve([...Array.from({ length: 100 }, (_, at) => ({ id: `new ${at}` })), ...old])
    await session.loadNext()
    expect(ids(session.state.rows)).toEqual(ids(old))
  })

  test('still has further pages after it was refreshed', async () => {
    lists.serve(120)
    const { session } = await lists.open([column('id')])
    await session.refresh()
    expect(session.state.hasMore).toBe(true)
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

  test.each([
    ['the next rows came first', (session: ListSession) => session.loadNext()],
    [
      'the user was elsewhere meanwhile',
      async (session: ListSession) => {
        newScreenTicket()
        session.resume()
      },
    ],
  ])('has its sums, however late they come: %s', async (_, meanwhile) => {
    lists.serve(130)
    const answer = lists.server.answers.PL_MDVIEW_004 as (request: Dict) => Dict
    const { config, session } = await lists.open([column('id'), name])
    await settled()
    let release = () => {}
    const late = new Promise<void>((done) => {
      release = done
    })
    lists.server.answers.PL_MDVIEW_004 = async (request) => {
      if (request.parameters.pagingWithoutAggregate === '2') await late
      return answer(request)
    }
    await session.load()
    expect(session.state.aggregate).toEqual({ total: '130' })
    lists.serve(120)
    await CriteriaChange('a', config.Criteria![0], config)
    expect(session.state.aggregate).toBeUndefined()
    await meanwhile(session)
    release()
    await settled()
    expect(session.state.aggregate).toEqual({ total: '120' })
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

  test.each([49, 120])('of %s rows asks for no more when a page was not full', async (count) => {
    lists.serve(count)
    const { session } = await lists.open([column('id')])
    while (session.state.rows.length < count) await session.loadNext()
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

  test.each(['loadNext', 'refresh'] as const)(
    'that is asked anew drops what still comes of the question before: %s',
    async (asks) => {
      lists.serve(130)
      const { config, session } = await lists.open([column('id'), name])
      const before = session[asks]()
      const anew = CriteriaChange('a', config.Criteria![0], config)
      await before
      expect(session.state).toMatchObject({ loading: 'new', failed: false, endsEarly: false })
      await anew
      expect(session.state).toMatchObject({ loading: undefined, hasMore: true })
      expect(session.state.rows).toHaveLength(50)
    },
  )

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
    // What was saved before is missing in these rows.
    for (const again of [() => refreshList(config), session.load]) {
      await again()
      expect([session.state.rows.length, session.state.failed]).toEqual([100, true])
    }
    expect(new Set(lists.told())).toEqual(new Set(['No']))
  })

  test.each([
    [undefined, [false, false, undefined]],
    ['1', [true, false, true]],
  ])('has no ticks after a save, unless its rows begin ticked: %s', async (defaultselect, expected) => {
    lists.serve(2)
    const { config, session } = await lists.open([column('id')], { options: { defaultselect } })
    const [one, other] = session.state.rows
    session.replaceRow(one, { checkType: true })
    session.replaceRow(other, { checkType: false })
    lists.serve(3)
    await refreshList(config)
    expect(session.state.rows.map(({ checkType }) => checkType)).toEqual(expected)
  })

  test('with a record in several rows keeps each tick to its row, and loses the row that is deleted', async () => {
    const serve = (...lines: string[]) => lists.serve(lines.map((line) => ({ id: line === 'x' ? '8' : '7', line })))
    const lines = () => session.state.rows.map(({ line, checkType }) => (checkType ? `${line} ticked` : line))
    serve('a', 'x')
    const { session } = await lists.open([column('line')])
    session.replaceRow(session.state.rows[0], { checkType: true })
    serve('new', 'a', 'b', 'x')
    await session.refresh()
    expect(lines()).toEqual(['new', 'a ticked', 'b', 'x'])
    const [, , b] = session.state.rows
    await session.refresh()
    session.removeRows([b])
    expect(lines()).toEqual(['new', 'a ticked', 'x'])
    // The server has said so already in the list that came meanwhile.
    session.removeRows([b])
    expect(lines()).toEqual(['new', 'a ticked', 'x'])
  })

  test('asked again by itself, it forgets what was counted in a row that has gone, and gives it to no other', async () => {
    const shops = ['A', 'B'].map((shop) => ({ id: '3', shop }))
    lists.serve([{ id: '1' }, { id: '2' }, ...shops])
    const { session } = await lists.open([column('id')])
    const [, , gone] = [0, 1, 2].map((at) => session.enter(session.state.rows[at], { qty: 3, checkType: true }))
    for (const first of [[], [{ id: '1' }]]) {
      lists.serve([...first, { id: '2' }, shops[1]])
      await session.refresh(false, true)
      if (!first.length) expect(session.asNow(gone)).toBeUndefined()
    }
    expect(session.state.rows.map(({ qty, checkType }) => [qty, !!checkType])).toEqual([
      [undefined, false],
      [3, true],
      [undefined, false],
    ])
  })

  test.each<[string, Flag]>([
    ['', '0'],
    [' from the basket', '1'],
  ])(
    'a counted row that others have moved down to the next page is there once, with its count%s',
    async (_, usebasket) => {
      const rows = Array.from({ length: 70 }, (_, at) => ({ id: `${at + 1}` }))
      lists.serve(rows)
      const qty = column('qty', { usebasket })
      const { config, session } = await lists.open([column('id'), qty], { link: { usebasket } })
      const [counted, count] = [session.state.rows[49], { qty: 3, checkType: true }]
      if (usebasket === '1') addBasketItem({ ...counted, ...count })
      await dataViewHost(config).placeOf(counted, 49).commit(qty, count)
      lists.serve([{ id: 'new' }, ...rows])
      await session.loadNext()
      const there = () => session.state.rows.filter(({ id }) => id === '50')
      const once = there()
      await session.refresh(false, true)
      expect([once, there()]).toMatchObject([[count], [count]])
    },
  )

  test('what others write into its rows, and into those below, stands there; a row that they double is two', async () => {
    lists.serve(2)
    const { session } = await lists.open([column('id')])
    session.enter(session.state.rows[1], { qty: 3 })
    session.adopt(session.state.rows.map((row) => ({ ...row })))
    await session.refresh()
    expect(session.state.rows[1].qty).toBe(3)
    await session.toggleChildren(session.state.rows[0], {})
    const [first, second] = session.state.rows
    const subData = first.subData.map((row: Dict) => ({ ...row, checkType: true }))
    session.adopt([{ ...first, subData }, second, { ...second }])
    session.replaceRow(session.state.rows[2], { checkType: true })
    expect(tickedAmong(session.state.rows)).toEqual([...subData, session.state.rows[2]])
  })

  test('what has not changed in it is not drawn again', async () => {
    lists.serve(120)
    const { session } = await lists.open([column('id')])
    await session.toggleChildren(session.state.rows[0], {})
    const [opened] = session.state.rows
    await session.loadNext()
    session.replaceRow(session.state.rows[1], { checkType: true })
    const { rows } = session.state
    lists.server.answers.PL_MDVIEW_004 = refusal('No')
    await session.refresh(false, true)
    expect([session.state.failed, session.state.rows === rows, rows[0] === opened]).toEqual([true, true, true])
  })

  test('a count that comes from a row as it was drawn before leaves its tick', async () => {
    lists.serve(1)
    const { session } = await lists.open([column('id')])
    const [row] = session.state.rows
    session.replaceRow(row, { checkType: true })
    session.enter(row, { qty: 3 })
    expect(session.state.rows).toMatchObject([{ checkType: true, qty: 3 }])
  })

  test('what is counted while it asks for other rows is not counted in these', async () => {
    lists.serve([{ id: '1', shelf: 'A' }])
    const { session } = await lists.open([column('id')])
    lists.serve([{ id: '1', shelf: 'B' }])
    const coming = session.load()
    session.enter(session.state.rows[0], { qty: 3, checkType: true })
    await coming
    await session.refresh(false, true)
    expect([session.state.rows[0].shelf, session.state.rows[0].qty]).toEqual(['B', undefined])
  })

  test('loaded anew while the user scrolls on, it does not throw him back', async () => {
    lists.serve(600)
    const { session } = await lists.open([column('id')])
    while (session.state.rows.length < 600) await session.loadNext()
    for (const [from, to, rows] of [
      [10, 120, 150],
      [120, 140, 150],
      [140, 20, 150],
    ]) {
      session.place.last = from
      const refreshed = session.refresh(false, true)
      session.place.last = to
      await refreshed
      expect(session.state.rows).toHaveLength(rows)
    }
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

  test.each([
    ['alone', (record: Dict) => record],
    ['in a list', (record: Dict) => [record]],
  ])('opens for a calendar whose settings come %s', async (_, written) => {
    const { meta_group_grid_options_mobile: options, meta_group_link_mobile: link } = listMetadata([])
    lists.server.answers.META_CALENDAR_LINK_GET_004 = success({
      trgmetadataid: '5',
      meta_group_grid_options_mobile: written({ ...options, meta_group_config_mobile: [column('id')] }),
      meta_group_link_mobile: written(link),
    })
    lists.serve(2)
    const load = await runDataView({ actionmetadataid: '6' }, {}, 'calendar')
    expect([load!.config.title, ids(load!.data)]).toEqual(['List', ['1', '2']])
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

  test('is narrowed to chosen days alone, whatever name the server has for the filter or days it began with', async () => {
    const days = filter('days', { lookuptype: 'button', defaultvalue: '7', trgaliasname: 'Period' })
    const start = filter('filterStartDate', { datatype: 'date', defaultvalue: '2024-04-01' })
    const { config } = await lists.open([column('id'), days, start])
    await settled()
    expect(Object.fromEntries(lists.asked())[1]).toEqual({ period: '= 7', filterstartdate: '= 2024-04-01' })
    await chooseRange(config, config.Criteria![0], '2024-05-01', '2024-05-03')
    const range = { filterStartDate: '= 2024-05-01', filterEndDate: '= 2024-05-03' }
    expect(Object.fromEntries(lists.asked())[1]).toEqual(range)
  })

  test('left open overnight, is about the new day where it began with "today", unless the user or its opening says otherwise', async () => {
    const names = ['due', 'since', 'of']
    const fields = names.map((name) => filter(name, { datatype: 'date', defaultvalue: 'sysdate' }))
    jest.useFakeTimers({ now: new Date(2026, 11, 31, 23, 50), doNotFake: ['setImmediate', 'setTimeout', 'nextTick'] })
    try {
      const { config, session } = await lists.open([column('id'), ...fields], {}, {}, { of: '2026-12-31' })
      const shown = () => config.Criteria!.map(({ defaultvalue }) => defaultvalue)
      await CriteriaChange('2026-12-01', config.Criteria![1], config)
      expect((await narrowedTo())[1]).toEqual({ due: '= 2026-12-31', since: '= 2026-12-01', of: '= 2026-12-31' })
      jest.setSystemTime(new Date(2027, 0, 1, 8))
      await session.refresh()
      expect((await narrowedTo())[1]).toEqual({ due: '= 2027-01-01', since: '= 2026-12-01', of: '= 2026-12-31' })
      expect(shown()).toEqual(['2027-01-01', '2026-12-01', '2026-12-31'])
    } finally {
      jest.useRealTimers()
    }
  })

  const today = filter('due', { datatype: 'date', defaultvalue: 'sysdate' })
  const counts = column('qty', { usebasket: '1' })
  test.each<[string, FieldMeta[], Dict, (session: ListSession) => unknown, string]>([
    ['there is a new day where it began with "today"', [today], {}, () => {}, '1'],
    ['there are new rows where the server alone knows the day', [], {}, () => {}, '1'],
    [
      'what is ticked there stays until that is done',
      [today],
      {},
      (session) => session.replaceRow(session.state.rows[0], { checkType: true }),
      '31',
    ],
    [
      'what is counted there stays, too, beside a count that was taken back',
      [today],
      {},
      (session) => session.enter(session.state.rows[0], { adults: 2, children: 0, checkType: false }),
      '31',
    ],
    [
      'but not a count that was taken back',
      [today],
      {},
      (session) => session.enter(session.state.rows[0], { qty: 0, checkType: false }),
      '1',
    ],
    [
      'a basket keeps its rows whatever the list shows',
      [today, counts],
      { usebasket: '1' },
      (session) => {
        addBasketItem({ id: '31', qty: 2 })
        session.replaceRow(session.state.rows[0], { qty: 2, checkType: true })
      },
      '1',
    ],
  ])('who comes back to it on another day finds the rows of that day: %s', async (_, fields, link, work, expected) => {
    jest.useFakeTimers({ now: new Date(2026, 11, 31, 18), doNotFake: ['setImmediate', 'setTimeout', 'nextTick'] })
    try {
      lists.serve([{ id: '31' }])
      const { session } = await lists.open([column('id'), ...fields], { link })
      work(session)
      lists.serve([{ id: '1' }])
      session.resume()
      await settled()
      expect(ids(session.state.rows)).toEqual(['31'])
      jest.setSystemTime(new Date(2027, 0, 1, 8))
      session.resume()
      expect(['new', 'again'].includes(session.state.loading!)).toBe(expected === '1')
      await settled()
      expect(ids(session.state.rows)).toEqual([expected])
      await session.refresh(true)
      expect(ids(session.state.rows)).toEqual(['1'])
    } finally {
      jest.useRealTimers()
    }
  })

  test('a press on a row that has come anew, and is still to be drawn again, counts', async () => {
    lists.serve([{ id: '1' }, { id: '2' }])
    const { session } = await lists.open([column('id')])
    const [ticked, counted] = session.state.rows
    await session.refresh()
    session.replaceRow(ticked, { checkType: true })
    session.enter(counted, { qty: 3 })
    expect(session.state.rows).toMatchObject([{ checkType: true }, { qty: 3 }])
  })

  test('a counted row that is away, as the list got no answer, does not keep it on the day before', async () => {
    jest.useFakeTimers({ now: new Date(2026, 11, 31, 18), doNotFake: ['setImmediate', 'setTimeout', 'nextTick'] })
    try {
      lists.serve(1)
      const { session } = await lists.open([column('id'), today])
      const { answers } = lists.server
      const answer = answers.PL_MDVIEW_004
      answers.PL_MDVIEW_004 = refusal('No')
      session.noteDone([session.enter(session.state.rows[0], { qty: 3 })], [], false)
      await settled()
      answers.PL_MDVIEW_004 = answer
      jest.setSystemTime(new Date(2027, 0, 1, 8))
      session.resume()
      await settled()
      expect(ids(session.state.rows)).toEqual(['1'])
    } finally {
      jest.useRealTimers()
    }
  })

  test('where all rows begin ticked, those that were left out are so on another day, too, until the others are done', async () => {
    jest.useFakeTimers({ now: new Date(2026, 11, 30, 18), doNotFake: ['setImmediate', 'setTimeout', 'nextTick'] })
    try {
      lists.serve(2)
      const { session } = await lists.open([column('id'), today], { options: { defaultselect: '1' } })
      const leaveOut = () => session.replaceRow(session.state.rows[0], { checkType: false })
      const comeBack = async (day: number) => {
        jest.setSystemTime(new Date(2026, 11, day, 8))
        session.resume()
        await settled()
        return session.state.rows.map(({ checkType }) => checkType)
      }
      leaveOut()
      await session.refresh(true)
      expect(await comeBack(31)).toEqual([true, true])
      leaveOut()
      expect(await comeBack(32)).toEqual([false, true])
      session.noteDone([session.state.rows[1]], [], false)
      await settled()
      expect(await comeBack(33)).toEqual([true, true])
      // One of them was refused.
      session.noteDone([session.state.rows[0]], [], true)
      await settled()
      expect(await comeBack(34)).toEqual([false, true])
      // Nothing is left to be done.
      session.replaceRow(session.state.rows[1], { checkType: false })
      expect(await comeBack(35)).toEqual([true, true])
    } finally {
      jest.useRealTimers()
    }
  })

  test.each([
    ['under titles', 'Kind', false],
    ['on a calendar', '', true],
  ])(
    '%s is refreshed as a whole, however long it is: what was saved can be anywhere in it',
    async (_, groupfield, comesWhole) => {
      const rows = Array.from({ length: 560 }, (_, at) => ({ id: `${at}`, name: 'old' }))
      lists.serve(rows)
      const { session } = await lists.open([column('name')], { options: { groupfield } })
      session.comesWhole = comesWhole
      while (session.state.hasMore) await session.loadNext()
      lists.serve([{ id: '0', name: 'new' }, ...rows.slice(1)])
      await session.refresh()
      expect([session.state.rows.length, session.state.rows[0].name]).toEqual([560, 'new'])
    },
  )

  test('shows what the server has after a refresh far down, too: others have added and deleted rows above', async () => {
    const rows = Array.from({ length: 700 }, (_, at) => ({ id: `${at}` }))
    lists.serve(rows)
    const { session } = await lists.open([column('id')])
    while (session.state.hasMore) await session.loadNext()
    session.place.last = 620
    const now = [{ id: 'new' }, ...rows.filter(({ id }) => !['100', '101'].includes(id))]
    lists.serve(now)
    await session.refresh()
    expect(session.state.rows.map(({ id }) => id)).toEqual(now.slice(0, 650).map(({ id }) => id))
  })

  test('under titles is refreshed as far as it was loaded', async () => {
    lists.serve(70)
    const { session } = await lists.open([column('id')], { options: { groupfield: 'Kind' } })
    await session.loadNext()
    await session.refresh()
    expect(session.state.rows).toHaveLength(70)
  })

  test('counts the records of each status anew when it is refreshed, where a filter shows that', async () => {
    lists.serve([{ id: '1', attcnt: '3' }])
    const more = { lookuptype: 'button', lookupmetadataid: '8', jsonconfig: "{type: 'status'}" }
    const { config, session } = await lists.open([filter('stateid', more)])
    lists.serve([{ id: '1', attcnt: '2' }])
    await session.refresh()
    await settled()
    expect(config.Criteria![0].lookupdata).toEqual([{ id: '1', attcnt: '2' }])
  })

  test('asks at once for its rows, for what its filters offer, and for the name of what one of them begins with', async () => {
    const waiting: (() => void)[] = []
    lists.server.answers.PL_MDVIEW_004 = () =>
      new Promise((answer) => waiting.push(() => answer(success({ 0: { id: '3', name: 'Bold' } }))))
    const choice = { lookupmetadataid: '8', valuefield: 'id', displayfield: 'name' }
    const opening = lists.open([
      filter('stateid', { ...choice, lookuptype: 'button' }),
      filter('managerid', { ...choice, lookuptype: 'popup', defaultvalue: '3' }),
    ])
    // The sums, too.
    await until(() => waiting.length === 4)
    for (const answer of waiting) answer()
    const { config } = await opening
    expect(config.Criteria![1].defaultvalue).toMatchObject({ id: '3', name: 'Bold' })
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

test('rows that another screen has in its basket do not come into that of a list', async () => {
  globValue.useLocalStorage = '1'
  globValue.basketItems = [{ id: '1', part: 'wheel' }]
  lists.serve([{ id: '1', qty: '0' }])
  const { session } = await lists.open([column('id'), column('qty', { usebasket: '1' })], { link: { usebasket: '1' } })
  expect([session.state.rows[0].part, globValue.basketItems]).toEqual([undefined, []])
})

test('a basket keeps the rows of all pages, and their counts cover the server’s', async () => {
  globValue.useLocalStorage = '1'
  const count = column('qty', { usebasket: '1' })
  addBasketItem({ id: '900', qty: 4 })
  addBasketItem({ id: '2', qty: 1 })
  addBasketItem({ id: '2', qty: 3, price: '100' })
  lists.serve([
    { id: '1', qty: '0' },
    { id: '2', qty: '0', price: '120' },
  ])
  const { session } = await lists.open([column('id'), count], { link: { usebasket: '1' } })
  expect(session.state.rows.map(({ qty }) => qty)).toEqual(['0', 3])
  // What has become dearer is dearer in the basket.
  expect([session.state.rows[1].price, globValue.basketItems[1].price]).toEqual(['120', '120'])
  const field = { paramrealpath: 'qty' }
  removeBasketItem({ id: '2', qty: 2 }, field)
  expect(globValue.basketItems).toEqual([
    { id: '900', qty: 4 },
    { id: '2', qty: 2 },
  ])
  removeBasketItem({ id: '2', qty: 0 }, field)
  const left = [{ id: '900', qty: 4 }]
  expect(globValue.basketItems).toEqual(left)
  // Buttons of rows show whether theirs is among them.
  expect(AppStore.getState().mainReducer).toMatchObject({ basketCount: 1, basketShow: left })
})

test('a counted row stays ticked when its list is opened again, until it leaves the basket', async () => {
  globValue.useLocalStorage = '1'
  for (const id of ['1', '2']) addBasketItem({ id, qty: 1, checkType: true })
  removeBasketItem({ id: '1', qty: 0 }, { paramrealpath: 'qty' })
  lists.serve([{ id: '1' }, { id: '2', qty: '0' }, { id: '3' }])
  const columns = [column('id'), column('qty', { usebasket: '1' })]
  const { session } = await lists.open(columns, { link: { usebasket: '1' } })
  const ticked = () => ids(session.state.rows.filter(({ checkType }) => checkType))
  expect(ticked()).toEqual(['2'])
  for (const row of session.state.rows) session.replaceRow(row, { checkType: true })
  removeBasketItem({ id: '2', qty: 0 }, { paramrealpath: 'qty' })
  session.resume()
  // What was ticked without being counted stays so.
  expect(ticked()).toEqual(['1', '3'])
})

test('a list that counts in another column leaves the counts of the basket as they are', async () => {
  addBasketItem({ id: '2', qty: 3 })
  lists.serve([{ id: '2', pieces: '0', price: '120' }])
  const { session } = await lists.open([column('id'), column('pieces', { usebasket: '1' })], {
    link: { usebasket: '1' },
  })
  expect(session.state.rows[0].pieces).toBe('0')
  expect(globValue.basketItems.at(-1)).toMatchObject({ id: '2', qty: 3, pieces: '0', price: '120' })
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

test('a template can be named by a number', async () => {
  const jsonconfig = '{ subConfig: { widget: 12 } }'
  const { config } = await lists.open([column('id')], { options: { mobiletheme: 40, mobiletheme2: 1, jsonconfig } })
  expect(config.widget).toBe(getWidgetDV('40'))
  expect([config.widget2, config.subConfig!.widget]).toEqual([getWidgets('1'), getWidgetDV('12')])
})
