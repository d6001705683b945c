import { CustomAlert } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { newScreenTicket } from '@/core/screenTicket'
import type { Dict } from '@/core/types'
import { equals } from '@/core/values'
import { refusal, success, until } from '@/session/testServer'
import { refreshList, SelectDataViewItemBtn } from '.'
import { nameOf } from './buttons'
import { dataViewHost } from './list/dataViewHost'
import { selectDataViewItemList } from './rowPress'
import { tickedAmong } from './rowTrees'
import { column, ids, settled, type TestLists, testLists } from './testLists'

let lists: TestLists
beforeAll(async () => {
  lists = await testLists()
})
afterAll(() => lists.server.close())
beforeEach(() => lists.reset())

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
    expect(lists.shown.mock.lastCall?.[0].messageTitle).toBe('3')
    config.Style!.singleSelect = '1'
    SelectDataViewItemBtn(button())
    expect(lists.navigator.open.mock.calls[1][1]).toEqual({})
    config.Style!.singleSelect = 'false'
    SelectDataViewItemBtn(button())
    expect(ids(lists.navigator.open.mock.calls[2][1])).toEqual(['1', '2', '3'])
  })

  test('after an objection the list shows what a colleague has changed, and the next press is right', async () => {
    lists.serve([{ id: '1', status: 'New' }])
    const { config, session } = await lists.open([column('id')])
    lists.serve([{ id: '1', status: 'Agreed' }])
    const press = () => SelectDataViewItemBtn(button({ criteria: "status=='Agreed'" }), session.state.rows[0], config)
    press()
    await settled()
    press()
    expect([lists.told(), lists.navigator.open.mock.calls.length]).toEqual([[refused], 1])
  })

  test('who leaves to put right what a button objects to finds what was counted when he is back', async () => {
    lists.serve(2)
    const { config, session } = await lists.open([column('id'), column('qty', { rendertype: 'counterButton' })])
    session.enter(session.state.rows[0], { qty: 3 })
    SelectDataViewItemBtn(button({ criteria: "status=='Agreed'" }), session.state.rows[1], config)
    newScreenTicket()
    await settled()
    session.resume()
    await settled()
    expect(session.state).toMatchObject({ loading: undefined, rows: [{ qty: 3 }, {}] })
  })

  test('a new record belongs to what the workspace around the list is about, also while rows are ticked', async () => {
    lists.serve(1)
    const { config, session } = await lists.open([column('id')])
    const mapping = { targetmetaid: '20', parampath: 'customerid', fieldpath: 'id' }
    const wsConfig = { conf: { meta_workspace_param_map_mobile: [mapping] } }
    Object.assign(session.opening, { item: { actionmetadataidws: 'w', wsConfig }, row: { id: '5' } })
    const add = button({ actiontype: 'insert', meta_dm_transfer_process_mobile: null })
    SelectDataViewItemBtn(add, undefined, config)
    session.replaceRow(session.state.rows[0], { checkType: true })
    SelectDataViewItemBtn(add, undefined, config)
    for (const [, json] of lists.navigator.open.mock.calls) expect(json).toMatchObject({ customerid: '5' })
  })

  test('a single link and button, with a single value to hand over, can come without a list', async () => {
    const { config } = await lists.open([column('id')], {
      options: {
        meta_dm_drilldown_dtl_mobile: { linkmetadataid: '7', metatypeid: '200101010000011' },
        meta_dm_process_dtl_mobile: button({ meta_dm_transfer_process_mobile: transfers[0] }),
      },
    })
    selectDataViewItemList({ id: '3' }, config)
    SelectDataViewItemBtn(config.ProcessDtlBtns![0], { id: '3' }, config)
    const opened = lists.navigator.open.mock.calls.map(([item, json]) => [item.actionmetadataid, json.orderid])
    expect(opened).toEqual([
      ['7', undefined],
      ['20', '3'],
    ])
  })

  test('hands the row over under the names that its form has for it, and narrows a list by them', async () => {
    const { config } = await lists.open([column('id')])
    const give = {
      0: { id: '1', inputparampath: 'LoanId', viewfieldpath: 'ID' },
      1: { id: '2', inputparampath: 'id', viewfieldpath: 'none' },
    }
    const row = { id: '1', amount: '5' }
    SelectDataViewItemBtn(button({ meta_dm_transfer_process_mobile: give }), row, config)
    expect(lists.navigator.open.mock.calls[0][1]).toEqual({ id: '1', amount: '5', loanid: '1' })
    expect(row).toEqual({ id: '1', amount: '5' })
    const payments = { metatypeid: '200101010000016', meta_dm_transfer_process_mobile: give }
    SelectDataViewItemBtn(button(payments), row, config)
    const criteria = lists.navigator.open.mock.calls.map(([, , , criteria]) => criteria)
    expect(criteria).toEqual([undefined, { loanid: { 0: { operator: '=', operand: '1' } } }])
  })

  test.each(['', '0', '1'])('ticked rows are deleted, whatever forms take of them: %p', async (singleSelect) => {
    lists.serve(3)
    lists.server.answers.DELETE_1 = () => {
      lists.serve([{ id: '3' }])
      return success({})
    }
    const { config, session } = await lists.open([column('id')], { options: { singleSelect } })
    const remove = button({ actiontype: 'delete', metadatacode: 'DELETE_1' })
    SelectDataViewItemBtn(remove, null, config)
    expect(lists.told()).toEqual(['conditionNotMet'])
    globValue.hasChanges = undefined
    for (const row of session.state.rows.slice(0, 2)) session.replaceRow(row, { checkType: true })
    SelectDataViewItemBtn(remove, null, config)
    await until(() => session.state.rows.length === 1)
    expect(lists.server.commands().filter((command) => command === 'DELETE_1')).toHaveLength(2)
    // Screens below can show them, too.
    expect(globValue.hasChanges).toBe(true)
  })

  test('a row that has come anew while the question was open goes, too', async () => {
    lists.serve(3)
    const { config, session } = await lists.open([column('id')])
    lists.server.answers.ORDER_005 = () => {
      // Each row counts them all.
      lists.serve([
        { id: '1', all: '2' },
        { id: '3', all: '2' },
      ])
      return success()
    }
    SelectDataViewItemBtn(button({ actiontype: 'delete', isconfirm: '1' }), session.state.rows[1], config)
    await session.refresh()
    lists.asked()
    lists.confirm()
    await settled()
    expect(session.state.rows.map(({ id, all }) => [id, all])).toEqual([
      ['1', '2'],
      ['3', '2'],
    ])
    expect(lists.asked().map(([what]) => what)).toEqual(['sums', 1])
  })

  test('a row that is deleted stays away, also where the list of the server still has it', async () => {
    lists.serve(3)
    const { config, session } = await lists.open([column('id')])
    lists.server.answers.ORDER_005 = success()
    SelectDataViewItemBtn(button({ actiontype: 'delete' }), session.state.rows[1], config)
    await settled()
    expect(ids(session.state.rows)).toEqual(['1', '3'])
  })

  test.each([
    ['', {}],
    [', also where all rows begin ticked', { defaultselect: '1' }],
  ])('a row for which something else was done stays, without its tick%s', async (_, options) => {
    lists.serve(3)
    const { config, session } = await lists.open([column('id')], { options })
    for (const [at, row] of session.state.rows.entries()) session.replaceRow(row, { checkType: at < 2 })
    lists.server.answers.REMIND = ({ parameters }) => (parameters.orderid === '2' ? refusal('Paid') : success())
    const remind = button({ actiontype: 'delete', isconfirm: '1', metadatacode: 'REMIND', processname: 'Remind' })
    SelectDataViewItemBtn(remind, null, config)
    lists.confirm()
    await settled()
    expect(session.state.rows.map(({ id, checkType }) => [id, !!checkType])).toEqual([
      ['1', false],
      ['2', true],
      ['3', false],
    ])
    expect(lists.told().at(-1)).toBe('Paid\n\nХийсэн: 1\nХийгээгүй: 2')
    // The first one is refused again: the other was not even tried.
    session.replaceRow(session.state.rows[2], { checkType: true })
    SelectDataViewItemBtn(remind, null, config)
    lists.confirm()
    await settled()
    expect(lists.told().at(-1)).toBe('Paid\n\nХийгээгүй: 2, 3')
  })

  test('a row that an approval takes out of its list stays until the server has said so, and the list shows that it asks', async () => {
    lists.serve(3)
    const { config, session } = await lists.open([column('id')])
    lists.server.answers.APPROVE = () => {
      lists.serve([{ id: '1' }, { id: '3' }])
      return success()
    }
    const { answers } = lists.server
    const answer = answers.PL_MDVIEW_004 as (request: Dict) => Dict
    let arrive = () => {}
    const late = new Promise<void>((done) => {
      arrive = done
    })
    answers.PL_MDVIEW_004 = (request) => late.then(() => answer(request))
    const approve = () =>
      SelectDataViewItemBtn(button({ actiontype: 'delete', metadatacode: 'APPROVE' }), session.state.rows[1], config)
    approve()
    await until(() => lists.told().includes('success'))
    expect([ids(session.state.rows), session.state.loading]).toEqual([['1', '2', '3'], 'again'])
    // Until then nobody can do it once more.
    approve()
    arrive()
    await settled()
    expect([ids(session.state.rows), session.state.loading]).toEqual([['1', '3'], undefined])
    expect(lists.sent()).toEqual([['APPROVE', { orderid: '2' }]])
  })

  test('where the list gets no answer after something was done for a row, nobody finds it there to do it again', async () => {
    lists.serve(3)
    const { config, session } = await lists.open([column('id')])
    const { answers } = lists.server
    const answer = answers.PL_MDVIEW_004
    Object.assign(answers, { PAY: success(), PL_MDVIEW_004: refusal('No') })
    const counted = session.enter(session.state.rows[1], { qty: 3 })
    SelectDataViewItemBtn(button({ actiontype: 'delete', metadatacode: 'PAY' }), counted, config)
    await settled()
    expect([ids(session.state.rows), lists.told()]).toEqual([['1', '3'], ['success']])
    answers.PL_MDVIEW_004 = answer
    await session.refresh()
    // The server was not told the count.
    expect(session.state.rows).toMatchObject([{ id: '1' }, { id: '2', qty: 3 }, { id: '3' }])
    // The server has said what has become of it: it stays, whatever the next question gets.
    answers.PL_MDVIEW_004 = refusal('No')
    await session.refresh()
    expect(ids(session.state.rows)).toEqual(['1', '2', '3'])
  })

  test('nor is it ticked again when it comes back where all rows begin ticked', async () => {
    lists.serve(2)
    const { config, session } = await lists.open([column('id')], { options: { defaultselect: '1' } })
    const { answers } = lists.server
    const answer = answers.PL_MDVIEW_004
    const pay = ({ parameters }: Dict) => (parameters.orderid === '2' ? refusal('Blocked') : success())
    Object.assign(answers, { PAY: pay, PL_MDVIEW_004: refusal('No') })
    SelectDataViewItemBtn(button({ actiontype: 'delete', metadatacode: 'PAY' }), undefined, config)
    await settled()
    // What others write is only what is in sight.
    session.adopt([...session.state.rows])
    answers.PL_MDVIEW_004 = answer
    await session.refresh()
    expect(ids(tickedAmong(session.state.rows))).toEqual(['2'])
  })

  test('nor any other for which something was done while the list was still being asked', async () => {
    lists.serve(3)
    const { config, session } = await lists.open([column('id')])
    const late = () => new Promise<Dict>((answer) => setTimeout(answer, 100, refusal('No')))
    Object.assign(lists.server.answers, { PAY: success(), PL_MDVIEW_004: late })
    for (const row of session.state.rows.slice(0, 2)) {
      const before = lists.told().length
      SelectDataViewItemBtn(button({ actiontype: 'delete', metadatacode: 'PAY' }), row, config)
      await until(() => lists.told().length > before)
    }
    await until(() => session.state.failed)
    expect(ids(session.state.rows)).toEqual(['3'])
  })

  test('nor is a record that stands in several rows paid by another of these while the list is being asked', async () => {
    lists.serve(['a', 'b'].map((line) => ({ id: '1', line })))
    const { config, session } = await lists.open([column('id'), column('line')])
    let answer = () => {}
    const asked = new Promise<Dict>((done) => (answer = () => done(refusal('No'))))
    Object.assign(lists.server.answers, { PAY: success(), PL_MDVIEW_004: () => asked })
    const pay = button({ actiontype: 'delete', metadatacode: 'PAY' })
    SelectDataViewItemBtn(pay, session.state.rows[0], config)
    await until(() => lists.told().length)
    SelectDataViewItemBtn(pay, session.state.rows[1], config)
    answer()
    await settled()
    expect(lists.sent()).toHaveLength(1)
  })

  test('nor a row below another one, where only the rows above have come again', async () => {
    lists.serve(1)
    const { config, session } = await lists.open([column('id')])
    const { answers } = lists.server
    const above = answers.PL_MDVIEW_004 as (request: Dict) => Dict
    let below = success({ 0: { id: '11' }, 1: { id: '12' } })
    answers.PL_MDVIEW_004 = (request) => (request.parameters.criteria.parent ? below : above(request))
    await session.toggleChildren(session.state.rows[0], { parent: equals('1') })
    Object.assign(answers, { PAY: success() })
    below = refusal('No')
    SelectDataViewItemBtn(
      button({ actiontype: 'delete', metadatacode: 'PAY' }),
      session.state.rows[0].subData[0],
      config,
    )
    await settled()
    expect([ids(session.state.rows), ids(session.state.rows[0].subData)]).toEqual([['1'], ['12']])
  })

  test('a row that is deleted does not come back with an answer from before', async () => {
    lists.serve(3)
    const { config, session } = await lists.open([column('id')])
    const { answers } = lists.server
    const answer = answers.PL_MDVIEW_004 as (request: Dict) => Dict
    const held: (() => void)[] = []
    answers.PL_MDVIEW_004 = (request) => {
      const before = answer(request)
      return new Promise((done) => held.push(() => done(before)))
    }
    void session.refresh(false, true)
    await until(() => held.length === 2)
    answers.PL_MDVIEW_004 = answer
    answers.ORDER_005 = () => {
      lists.serve([{ id: '1' }, { id: '3' }])
      return success()
    }
    SelectDataViewItemBtn(button({ actiontype: 'delete' }), session.state.rows[1], config)
    await until(() => session.state.rows.length < 3)
    for (const arrive of held) arrive()
    await settled()
    expect(ids(session.state.rows)).toEqual(['1', '3'])
  })

  test.each(['0', 0, false])('of a batch the first runs whose condition holds: %p', async (isdropdown) => {
    const batch = [1, 2, 3].map((at) =>
      button({ processmetadataid: `${at}`, batchnumber: '4', criteria: `level >= ${4 - at}#Not ${at}`, ordernum: at }),
    )
    // Its own condition does not make it one of those that it stands for.
    const header = button({
      batchnumber: '4',
      isdropdown: isdropdown as never,
      metadatacode: undefined,
      criteria: 'level >= 0',
    })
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

  test('a deletion leaves what was counted in the other rows, until that has been used', async () => {
    // Some lists have a record in several rows.
    lists.serve([{ id: '1' }, { id: '2' }, ...['A', 'B'].map((shop) => ({ id: '3', shop }))])
    const qty = column('qty', { rendertype: 'counterButton' })
    const { config, session } = await lists.open([column('id'), qty])
    for (const at of [0, 2]) {
      await dataViewHost(config).placeOf(session.state.rows[at], at).commit(qty, { qty: 3, checkType: true })
    }
    lists.server.answers.ORDER_005 = success()
    SelectDataViewItemBtn(button({ actiontype: 'delete' }), session.state.rows[1], config)
    await settled()
    expect(session.state.rows[0]).toMatchObject({ id: '1', qty: 3, checkType: true })
    expect(session.state.rows.at(-1)).toMatchObject({ shop: 'B' })
    expect(session.state.rows.at(-1)!.qty).toBeUndefined()
    await refreshList(config)
    expect(session.state.rows[0]).toMatchObject({ id: '1', checkType: false })
    expect(session.state.rows[0].qty).toBeUndefined()
  })

  test.each([
    ['is used up once it was booked, also where the row stays', 3, 'qty', [undefined, false]],
    ['is still to be used when the server was asked for something else, as a reminder', 3, 'id', [3, true]],
    ['and taken back keeps no tick for the next press', 0, 'id', [undefined, false]],
  ])('what was counted in a row %s', async (_, first, sent, left) => {
    lists.serve(3)
    const qty = column('qty', { rendertype: 'counterButton' })
    const { config, session } = await lists.open([column('id'), qty])
    for (const [at, count] of [first, 3].entries())
      await dataViewHost(config)
        .placeOf(session.state.rows[at], at)
        .commit(qty, { qty: count, checkType: count > 0 })
    session.replaceRow(session.state.rows[0], { checkType: true })
    lists.server.answers.BOOK = success()
    const parameters = { 0: { id: '1', inputparampath: sent, viewfieldpath: sent } }
    const pressed = { actiontype: 'delete', metadatacode: 'BOOK', meta_dm_transfer_process_mobile: parameters }
    SelectDataViewItemBtn(button(pressed), session.state.rows[0], config)
    await settled()
    expect(session.state.rows.map(({ qty, checkType }) => [qty, !!checkType])).toEqual([
      left,
      [3, true],
      [undefined, false],
    ])
  })

  test.each([
    ['what is left', '7'],
    ['no word of that', '10'],
  ])('what was written off is not there to be written off once more, where the row stays with %s', async (_, left) => {
    lists.serve([{ id: '1', left: '10' }])
    const { config, session } = await lists.open([column('id'), column('qty', { rendertype: 'counterButton' })])
    session.enter(session.state.rows[0], { qty: 3, checkType: true })
    lists.server.answers.ORDER_005 = () => {
      lists.serve([{ id: '1', left }])
      return success()
    }
    SelectDataViewItemBtn(button({ actiontype: 'delete' }), undefined, config)
    await settled()
    const [row] = session.state.rows
    expect([row.left, row.qty, !!row.checkType]).toEqual([left, undefined, false])
  })

  test('what was counted is there to be put right when the server refuses the first row', async () => {
    lists.serve(2)
    const { config, session } = await lists.open([column('id'), column('qty', { rendertype: 'counterButton' })])
    for (const row of session.state.rows) session.enter(row, { qty: 60, checkType: true })
    lists.server.answers.BOOK = refusal('Not so many')
    SelectDataViewItemBtn(button({ actiontype: 'delete', metadatacode: 'BOOK' }), undefined, config)
    await settled()
    expect(session.state.rows).toMatchObject([
      { qty: 60, checkType: true },
      { qty: 60, checkType: true },
    ])
  })

  test.each(['1', '2'])('when the answer for row %s is lost, the next press is for the others', async (lost) => {
    lists.serve(3)
    const { config, session } = await lists.open([column('id'), column('qty', { rendertype: 'counterButton' })])
    for (const row of session.state.rows) session.enter(row, { qty: 60, checkType: true })
    lists.server.answers.BOOK = ({ parameters }) => (parameters.orderid === lost ? undefined : success())
    const given = { ...transfers, 1: { id: '2', inputparampath: 'qty', viewfieldpath: 'qty' } }
    const book = { actiontype: 'delete', metadatacode: 'BOOK', meta_dm_transfer_process_mobile: given }
    SelectDataViewItemBtn(button(book), undefined, config)
    await settled()
    expect(tickedAmong(session.state.rows)).toMatchObject(
      ['1', '2', '3'].filter((id) => id > lost).map((id) => ({ id, qty: 60 })),
    )
  })

  const asDeletion = { no: 'keep', yes: 'delete' }
  test.each([
    ['Устгах', 'REQUEST_END', '', asDeletion],
    ['Захиалга устгах', 'REQUEST_END', '', asDeletion],
    ['Remove', 'REQUEST_END', '', asDeletion],
    ['Хүсэлт', 'request_delete', '', asDeletion],
    ['Удалить', 'REQUEST_END', 'fa-trash-alt', asDeletion],
    ['Батлах', 'REQUEST_END', 'fa-check', undefined],
    // It is there afterwards. "Cancel" among the answers would leave it as it is.
    ['Цуцлах', 'REQUEST_CANCEL', 'fa-times', undefined],
  ])(
    'the question before "%s" (%s, %s) has the answers that fit it',
    async (processname, metadatacode, iconname, answers) => {
      lists.serve(1)
      const { config, session } = await lists.open([column('id')])
      const pressed = button({ actiontype: 'delete', isconfirm: '1', metadatacode, processname, iconname })
      SelectDataViewItemBtn(pressed, session.state.rows[0], config)
      expect(lists.shown.mock.lastCall?.[0].answers).toEqual(answers)
    },
  )

  test('deletes row by row after a question, up to a refusal', async () => {
    lists.serve(5)
    const { config, session } = await lists.open([column('id')])
    for (const row of session.state.rows) session.replaceRow(row, { checkType: true })
    // A colleague has deleted the second one before.
    lists.server.answers.ORDER_005 = ({ parameters }) => {
      lists.serve([{ id: '3' }, { id: '4' }, { id: '5' }])
      return parameters.orderid === '2' ? refusal('Not found') : success()
    }
    SelectDataViewItemBtn(button({ actiontype: 'delete', isconfirm: '1' }), undefined, config)
    expect([lists.told(), lists.sent()]).toEqual([['Cancel үйлдлийг хийх үү?'], []])
    expect(lists.shown.mock.lastCall?.[0].messageTitle).toBe('1\n2\n3\n+ 2')
    const closed = jest.spyOn(CustomAlert, 'hide')
    lists.confirm()
    expect(closed).toHaveBeenCalled()
    await settled()
    const message = 'Not found\n\nУстгасан: 1\nУстгаагүй: 2, 3, 4, 5'
    expect([ids(session.state.rows), lists.told().at(-1)]).toEqual([['3', '4', '5'], message])
  })

  test.each([
    ['1', '\n\nУстгаагүй: 2, 3'],
    ['2', '\n\nУстгасан: 1\nУстгаагүй: 3'],
  ])('of a deletion whose answer is lost, the screens below hear: that of row %s', async (lost, known) => {
    lists.serve(3)
    const { config, session } = await lists.open([column('id')])
    for (const row of session.state.rows) session.replaceRow(row, { checkType: true })
    lists.server.answers.ORDER_005 = ({ parameters }) => {
      if (lost === '1') lists.serve([{ id: '2' }, { id: '3' }])
      return parameters.orderid === lost ? undefined : success()
    }
    globValue.hasChanges = undefined
    SelectDataViewItemBtn(button({ actiontype: 'delete' }), undefined, config)
    await settled()
    // What is known to be gone stays away, also where the list of the server still has it.
    expect([ids(session.state.rows), globValue.hasChanges]).toEqual([['2', '3'], true])
    expect(lists.told().at(-1)).toMatch(new RegExp(`${known}$`))
  })

  test.each<[string, Dict[], Dict, string]>([
    ['its kind and its name', [{ paramrealpath: 'kind' }, { paramrealpath: 'name' }], {}, 'Shop · Altan'],
    ['its name alone', [{ paramrealpath: 'sum', datatype: 'bigdecimal' }, { paramrealpath: 'name' }], {}, 'Altan'],
    [
      'its name, not by a tick',
      [{ paramrealpath: 'paid', datatype: 'boolean' }, { paramrealpath: 'name' }],
      {},
      'Altan',
    ],
    ['what else it shows', [{ paramrealpath: 'sum', datatype: 'bigdecimal' }], {}, '5.00'],
    [
      'what can be read, not by its signature',
      [{ paramrealpath: 'sign', datatype: 'signature' }, { paramrealpath: 'name' }],
      { sign: 'data:image/png;base64,iVBORw0KGgo=' },
      'Altan',
    ],
    ['its id', [{ paramrealpath: 'name' }], { name: '' }, '7'],
  ])('a row is called by %s', (_, ShowColumn, row, name) => {
    expect(nameOf({ id: 7, kind: 'Shop', name: 'Altan', sum: '5', paid: '1', ...row }, { ShowColumn })).toBe(name)
  })

  test('a column that its template draws as a picture is no name', () => {
    const ShowColumn = [
      { paramrealpath: 'photo', datatype: 'text', themepositionno: '1' },
      { paramrealpath: 'name', datatype: 'text', themepositionno: '2' },
    ]
    const widget = {
      showFields: [
        { position: '1', datatype: 'image' },
        { position: '2', datatype: 'text' },
      ],
    }
    expect(nameOf({ photo: 'goods/lamp-29.png', name: 'Lamp' }, { isDataView: '1', ShowColumn, widget })).toBe('Lamp')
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
