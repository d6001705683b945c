import '@/controls'
import { LoaderModal } from '@/core/dialogs'
import { AppStore, setConfigExpression, setMainData } from '@/core/store'
import type { Dict, ScreenLoad } from '@/core/types'
import { type DataViewConfig, refreshList, selectDataViewItemList, sessionOf } from '@/dataview'
import { formOf, saveForm } from '@/forms'
import { success, until } from '@/session/testServer'
import '.'
import { globValue } from '@/core/globValue'
import { loadScreen } from '@/core/screens'
import { openFirstSteps } from './checklist'
import { indicatorField, type TestIndicators, testIndicators } from './testIndicators'
import type { IndicatorConfig } from './types'

let app: TestIndicators
beforeAll(async () => {
  app = await testIndicators()
})
afterAll(() => app.server.close())
beforeEach(() => app.reset())

const step = (id: string, more: Dict = {}) => ({ id, isnormalrelation: '1', name: id, tabname: 'Steps', ...more })
const item = { actionmetatypeid: 44, actionmetadataid: '6', config: { indicatorid: '5' }, getdataid: '15' }

/** Opens a request as the screen; gives its second tab as an item. */
const openRequest = async (steps: Dict[], record: Dict, done: string[] = []) => {
  app.server.answers.getChecklistInfo_004 = success({
    id: '5',
    crudid: '6',
    jsonconfig: JSON.stringify({ id: '5' }),
    detailmethodinfo: [indicatorField('STATE'), indicatorField('NOTE')],
    relationdtl: steps,
  })
  app.server.answers.kpiIndicatorGetData = success({ id: '15', ...record })
  log(done)
  const load = (await loadScreen({ item: { ...item, methodname: 'update', srcindicatorid: '5' } })) as ScreenLoad
  AppStore.dispatch(setConfigExpression({ config: load.config, expression: load.expression }))
  AppStore.dispatch(setMainData('', load.data))
  return load.menus!.menus[1]
}
const log = (done: string[]) => {
  const logdetail = Object.fromEntries(done.map((stepindicatorid, at) => [at, { stepindicatorid }]))
  const entry = { id: '88', logdetail }
  // The one record that was asked for can come in a list.
  app.server.answers.getEnd2EndLogInfo_004 = success(done.length ? [entry] : entry)
}
const listOf = async (tab: Dict) => (await loadScreen({ item: tab })) as ScreenLoad

test('steps are ticked by the log of their request, also when one has been done meanwhile', async () => {
  const steps = [step('a', { lookupmetadataid: '31' }), step('b', { kpitypeid: 32 }), step('c')]
  const { config } = await listOf(await openRequest(steps, {}, ['32']))
  expect(app.sent('getEnd2EndLogInfo_004')).toEqual([{ filterId: '15', filterdatasetid: '5' }])
  const ticks = () => sessionOf(config)!.state.rows.map(({ checktype }) => checktype)
  expect(ticks()).toEqual(['0', '1', '0'])
  log(['31', '32'])
  await refreshList(config)
  expect(ticks()).toEqual(['1', '1', '0'])
})

test.each([
  [{ state: 'New', note: 'x' }, ['free', 'new']],
  [{ state: 'new', note: 'x' }, ['free']],
  [{ state: 'New', note: null }, ['free']],
])('for the request %j the steps are %j', async (record, expected) => {
  const steps = [step('free'), step('new', { criteria: "STATE == 'New'#Not yet" }), step('odd', { criteria: 'a ==' })]
  const { data } = await listOf(await openRequest(steps, record))
  expect(data.map(({ name }: Dict) => name)).toEqual(expected)
})

test('steps that name no tab are reached after the save', async () => {
  await openRequest([step('a', { tabname: '' })], {})
  openFirstSteps(globValue.mainConfig as IndicatorConfig)
  const { data } = await listOf(app.navigator.open.mock.lastCall![0])
  expect(data.map(({ name }: Dict) => name)).toEqual(['a'])
})

test('a step opens with what links it to its request', async () => {
  app.server.answers.Get_MDRM_velmorant_004 = success([{ trgrecordid: '77' }])
  const steps = [
    step('form', { lookupmetadataid: '31', metatypeid: '200' }),
    step('method', { kpitypeid: '32', typecode: 'Update', parentid: '9' }),
  ]
  const { config, data } = await listOf(await openRequest(steps, {}))
  const link = { logId: '88', srcRecordId: '15', srcRefStructureId: '5' }
  for (const row of data) await selectDataViewItemList(row, config as DataViewConfig)
  expect(app.navigator.open.mock.calls).toEqual([
    [
      {
        actionmetatypeid: '200',
        actionmetadataid: '31',
        checkListParams: { ...link, trgRefStructureId: '31', trgrecordid: '77' },
      },
    ],
    [
      {
        actionmetatypeid: '32',
        actionmetadataid: 'method',
        config: { indicatorid: '9' },
        methodname: 'Update',
        checkListParams: { ...link, trgRefStructureId: '32' },
      },
    ],
  ])

  // Whether the step has been done is not known then: it must not be done twice.
  delete app.server.answers.Get_MDRM_velmorant_004
  await selectDataViewItemList(data[0], config as DataViewConfig)
  expect(app.navigator.open).toHaveBeenCalledTimes(2)
})

test('a step that takes long to open shows that it loads, and stays away from who has had enough of waiting', async () => {
  const waits = jest.spyOn(LoaderModal, 'show')
  const { config, data } = await listOf(await openRequest([step('a', { lookupmetadataid: '31' })], {}))
  waits.mockClear()
  let arrive = () => {}
  app.server.answers.Get_MDRM_velmorant_004 = () => new Promise((done) => (arrive = () => done(success(null))))
  const opening = selectDataViewItemList(data[0], config as DataViewConfig)
  await until(() => app.server.commands().includes('Get_MDRM_velmorant_004'))
  expect(waits).toHaveBeenCalledTimes(1)
  // The user has had enough of waiting.
  waits.mock.lastCall![0]!()
  arrive()
  await opening
  expect(app.navigator.open).not.toHaveBeenCalled()
})

test.each([
  ['changes what it has made', ['a'], { id: '77', what: 'found' }],
  ['makes another record where a second step could have made that one', ['a', 'b'], { id: '' }],
])('a step with a form of an indicator that is done again %s', async (_, names, expected) => {
  const { answers } = app.server
  answers.Get_MDRM_velmorant_004 = success({ trgrecordid: '77' })
  answers.Create_MDRM_velmorant_001 = success()
  answers.mobileMethodInfo_004 = success({ id: '9', crudid: 'a', detailmethodinfo: [indicatorField('WHAT')] })
  answers.kpiIndicatorDataSave = success({ id: '77' })
  const steps = names.map((name) => step(name, { kpitypeid: '2008', typecode: 'create', parentid: '9' }))
  const { config, data } = await listOf(await openRequest(steps, {}, ['2008']))
  answers.kpiIndicatorGetData = success({ id: '77', what: 'found' })
  await selectDataViewItemList(data[0], config as DataViewConfig)
  const load = await listOf(app.navigator.open.mock.lastCall![0])
  AppStore.dispatch(setConfigExpression({ config: load.config, expression: load.expression }))
  AppStore.dispatch(setMainData('', load.data))
  const form = formOf(load.config)
  form.data.what ||= 'new'
  await saveForm(form)
  expect(app.sent('kpiIndicatorDataSave')).toMatchObject([expected])
})

test('a request that a menu opens by its method alone has its steps, too', async () => {
  app.server.answers.mobileMethodInfo_004 = success({
    id: '6',
    crudid: '6',
    jsonconfig: JSON.stringify({ id: '5' }),
    detailmethodinfo: [indicatorField('STATE')],
    relationdtl: [step('a', { lookupmetadataid: '31' })],
  })
  app.server.answers.kpiIndicatorGetData = success({ id: '15' })
  log([])
  const alone = { config: { indicatorid: 'crud' }, methodname: 'process', getdataid: '15' }
  const opened = { actionmetatypeid: 'dataStandartProcess', actionmetadataid: '6', ...alone }
  const { menus } = (await loadScreen({ item: opened })) as ScreenLoad
  const { config } = await listOf(menus!.menus[1])
  expect(config.checkListParams).toEqual({ logId: '88', srcRecordId: '15', srcRefStructureId: '5' })
})

test('a record of a task flow offers the ways to begin it, and each opens its form', async () => {
  const button = { id: '61', processmetadataid: '61', semantictypeid: '231', metatypeid: '200', processname: 'Begin' }
  const flow = { isIndicator: '1', isDataView: '1', isTaskFlow: 1, ProcessHeaderBtn: [button] }
  await selectDataViewItemList({ id: '9' }, flow as unknown as DataViewConfig)
  const [opened] = app.navigator.open.mock.lastCall!
  const { config, data } = (await loadScreen({ item: opened })) as ScreenLoad
  expect(data).toMatchObject([button])
  await selectDataViewItemList(data[0], config as DataViewConfig)
  expect(app.navigator.open.mock.lastCall![0]).toMatchObject({ actionmetatypeid: '200', actionmetadataid: '61' })
})
