import * as network from 'expo-network'
import { globValue } from '@/core/globValue'
import type { Dict } from '@/core/types'
import { refusal, success } from '@/session/testServer'
import { getWorkFlow, installIndicatorEngine, nextStatuses, SelectDataViewItemBtn, wfmStatusSetModel } from '.'
import { column, settled, type TestLists, testLists } from './testLists'
import { workflowButton } from './workflow'

let lists: TestLists
beforeAll(async () => {
  lists = await testLists()
})
afterAll(() => lists.server.close())
beforeEach(() => lists.reset())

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
    globValue.hasChanges = undefined
    wfmStatusSetModel(status)
    expect([row, lists.sent()]).toEqual([expect.not.objectContaining({ setrowwfmstatus: expect.anything() }), []])
    expect(lists.shown.mock.lastCall![0].answers!.yes).toBe(status.processname)
    lists.confirm()
    await settled()
    const change = { id: '1', systemmetagroupid: '5', newwfmstatusid: '8', newWfmStatusId: '8', newWfmDescription: '' }
    expect(lists.sent()).toEqual([['SET_ROW_WFM_STATUS', expect.objectContaining(change)]])
    expect(lists.shown.mock.calls.at(-1)![0].messageTitle).toBe('changeStatusSuccess')
    // Screens below can show the row, too.
    expect(globValue.hasChanges).toBe(true)
  })

  test.each<[what: string, answer: Dict | undefined, told: string, isRead: boolean]>([
    ['is refused', refusal('Too late'), 'Too late', true],
    ['was not sent', undefined, 'notSavedOffline', false],
    ['gets no answer', undefined, 'saveAnswerLost', true],
    ['gets one that says nothing', {}, 'saveAnswerLost', true],
  ])('that %s is no success; the list is read again when it may have changed', async (_, answer, told, isRead) => {
    const refresh = jest.spyOn((await open()).session, 'refresh')
    if (!isRead) jest.spyOn(network, 'getNetworkStateAsync').mockResolvedValueOnce({ isConnected: false })
    if (answer) lists.server.answers.SET_ROW_WFM_STATUS = answer
    else delete lists.server.answers.SET_ROW_WFM_STATUS
    wfmStatusSetModel(status)
    lists.confirm()
    await settled()
    expect([lists.told().slice(1), refresh.mock.calls.length > 0]).toEqual([[told], isRead])
  })

  test('that is refused leaves what was counted in the rows, with their ticks', async () => {
    const { session, row } = await open()
    session.enter(row, { qty: 3, checkType: true })
    lists.server.answers.SET_ROW_WFM_STATUS = refusal('Too late')
    wfmStatusSetModel(status)
    lists.confirm()
    await settled()
    expect(session.state).toMatchObject({ loading: undefined, rows: [{ qty: 3, checkType: true }] })
  })

  test('of a row on a page goes to the list that the row is in', async () => {
    const { config, session, row } = await open()
    const refresh = jest.spyOn(session, 'refresh')
    globValue.mainConfig = undefined
    lists.navigator.screenBelow.mockReturnValue({ mainConfig: { metadataid: 'another', isDataView: '1' } })
    lists.server.answers.GET_ROW_WFM_STATUS = success([status])
    await getWorkFlow(config, row)
    const choose = lists.choices.mock.lastCall![2]!.select!
    // Another record can have come meanwhile.
    globValue.selectDataViewItemValue = { id: '4711' }
    choose(status, 0, undefined)
    lists.confirm()
    await settled()
    const sent = lists.sent().filter(([command]) => command === 'SET_ROW_WFM_STATUS')
    expect(sent).toEqual([[expect.anything(), expect.objectContaining({ id: '1', systemmetagroupid: '5' })]])
    expect([refresh.mock.calls.length, lists.navigator.back.mock.calls]).toEqual([1, []])
  })

  test('is chosen under the name of its row, which the choices can cover', async () => {
    const { config, row } = await open()
    config.ShowColumn = [{ ...column('name'), paramrealpath: 'name' }]
    lists.server.answers.GET_ROW_WFM_STATUS = success([status])
    await SelectDataViewItemBtn(workflowButton, { ...row, name: '<b>A</b>' }, config)
    expect(lists.choices.mock.lastCall![2]!.title).toBe('A')
  })

  test('can have a form of an indicator, which opens with the row, whatever its id is called', async () => {
    const { config } = await open()
    for (const metaValueId of [undefined, 'code']) {
      Object.assign(config, { metaValueId })
      globValue.selectDataViewItemValue = { id: '1', code: 'K1' }
      wfmStatusSetModel({ wfmstatusid: '8', indicatorid: '77' })
      expect(lists.navigator.open.mock.lastCall![0].getdataid).toBe(metaValueId ? 'K1' : '1')
    }
  })

  test('is offered when it is one', async () => {
    for (const answer of [[null, 'x', status], status]) {
      lists.server.answers.GET_ROW_WFM_STATUS = success(answer)
      expect(await nextStatuses('5', {})).toEqual([status])
    }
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
      expect(lists.choices.mock.lastCall![2]!.configAndData).toMatchObject({ data: rows, config: { ShowColumn } })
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
    // Nor what nobody has sent yet: the end of the session takes the question away.
    for (const kept of ['', 'Half a']) {
      wfmStatusSetModel({ ...status, usedescriptionwindow: '1' })
      expect(lists.shown.mock.lastCall![0].config!.text).toBe(kept)
      lists.shown.mock.lastCall![0].onText!('Half a')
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

  test.each([
    [undefined, '1'],
    ['name', 'A'],
  ])('is left to an indicator’s form with the id of its record, from the column %s', async (metaValueId, id) => {
    const { config } = await open()
    config.metaValueId = metaValueId
    wfmStatusSetModel({ ...status, indicatorid: '50' })
    expect(lists.navigator.open.mock.lastCall![0]).toMatchObject({ actionmetadataid: '50', getdataid: id })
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

  test('chosen in a half-filled form is set only when the user gives up what he has typed', async () => {
    const { config } = await open()
    lists.navigator.screenBelow.mockReturnValue({ mainConfig: config })
    globValue.mainConfig = {}
    lists.formHost.isHalfFilled.mockReturnValueOnce(true)
    wfmStatusSetModel(status)
    expect(lists.told()).toEqual(['leaveUnsaved'])
    lists.confirm()
    expect([lists.told(), lists.sent()]).toEqual([['leaveUnsaved', 'sureChangeStatus'], []])
    lists.confirm()
    await settled()
    expect(lists.sent()).toHaveLength(1)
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
