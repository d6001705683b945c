import { url } from '@/core/config'
import { CustomAlert } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { getLanguageJson } from '@/core/language'
import { setLoginUserInfo } from '@/core/sessionUser'
import { clearCache } from '@/core/storage'
import type { Dict } from '@/core/types'
import {
  endViewTime,
  getBigMenu,
  getChildMenu,
  getDataViewConfig,
  getDataViewData,
  getEmployee,
  getFunctionMetaDataId,
  getLayoutPage,
  getLookUpData,
  getProcessConfig,
  getWorkSpaceMenuConfig,
  prepareClient,
  startViewTime,
  writeViewTimeLog,
} from '.'
import { commandServer, refusal, settled, success } from './testServer'

let server: Awaited<ReturnType<typeof commandServer>>
const shown = jest.spyOn(CustomAlert, 'show')

beforeAll(async () => {
  server = await commandServer()
  url.serverUrl = `${server.origin}/runJsonz`
  await prepareClient()
})
afterAll(() => server.close())

beforeEach(async () => {
  jest.clearAllMocks()
  await clearCache(true)
  server.sent.length = 0
  setLoginUserInfo({ sessionid: 's1', id: '7', userkeys: [{ id: '71' }] })
})

const last = () => server.sent.at(-1)?.parameters

test('metadata is asked for once for each user, language and place', async () => {
  const config = { name: 'Захиалга', fields: [1] }
  server.answers.META_BUSINESS_PROCESS_LINK_BP_GET_004 = success(config)
  server.answers.META_BUSINESS_PROCESS_LINK_WS_MOBILE_004 = success({ name: 'Ажлын талбарт' })
  const first = await getProcessConfig('12', { semantictypeid: '231' })
  expect(first).toEqual({ ...config, taskflow: { semantictypeid: '231' } })
  first!.fields.push(2)
  expect(await getProcessConfig('12')).toEqual(config)
  expect(server.sent).toHaveLength(1)

  const item = { actionmetadataidws: '5' }
  expect([await getProcessConfig('12', item), await getProcessConfig('12', item)][1]).toEqual({ name: 'Ажлын талбарт' })
  expect(last()).toEqual({ workspacemetaid: '5', metaDataId: '12', type: '' })
  setLoginUserInfo({ sessionid: 's2', id: '8' })
  await getProcessConfig('12')
  server.answers.HRMEMPLOYEE_GET_004_ws_mobile_1 = success([{ gender: 'Эрэгтэй' }])
  for (let times = 0; times < 2; times++) expect(await getEmployee()).toEqual({ gender: 'Эрэгтэй' })
  expect(server.sent).toHaveLength(4)

  server.answers.getlanguage = refusal('')
  await getLanguageJson('en')
  await getProcessConfig('12')
  await getEmployee()
  expect(server.sent).toHaveLength(7)
})

test('the only entry of a menu is found in a list, also where the server sends it alone', async () => {
  const menu = { id: '3', child: { id: '5', name: 'Захиалга' } }
  server.answers.child_menus = success(menu)
  server.answers.one_level_menu = success([menu])
  expect([(await getChildMenu('3'))?.child, (await getBigMenu())?.[0].child]).toEqual([[menu.child], [menu.child]])
})

test('what the server has not given is asked for again', async () => {
  server.answers.META_DATA_MOBILE_004 = refusal('Эрхгүй')
  server.answers.one_level_menu = success([null])
  server.answers.child_menus = success({ 0: null })
  for (const _ of [1, 2]) {
    await expect(getDataViewConfig({ metadataid: '5' })).rejects.toMatchObject({ kind: 'refused' })
    expect(await getBigMenu()).toBeUndefined()
    expect(await getChildMenu('9')).toBeUndefined()
  }
  expect(server.sent).toHaveLength(6)
  server.answers.META_BUSINESS_PROCESS_LINK_BP_GET_004 = success('ok')
  await expect(getProcessConfig('12')).rejects.toMatchObject({ kind: 'unreadable' })
  const told = shown.mock.calls.map(([alert]) => alert.message)
  expect([...told.slice(0, 3), told.at(-1)]).toEqual(['Эрхгүй', 'noMenus', 'noPermission', 'answerUnreadable'])

  server.answers.one_level_menu = success({ 0: { name: 'Борлуулалт' } })
  server.answers.child_menus = success([{ name: 'Борлуулалт', child: [{ name: 'Захиалга' }] }])
  expect(await getBigMenu()).toEqual({ 0: { name: 'Борлуулалт', selectType: 'menu' } })
  expect((await getChildMenu('9'))?.child).toHaveLength(1)
  expect(last()).toEqual({ menuId: '9', userId: '71' })
})

test('a company can have a single menu, and a server send it alone', async () => {
  server.answers.one_level_menu = success({ name: 'Борлуулалт' })
  expect(await getBigMenu()).toEqual({ 0: { name: 'Борлуулалт', selectType: 'menu' } })
})

test.each([
  ['alone', (record: Dict) => record],
  ['in a list', (record: Dict) => [record]],
])('what describes one thing can come %s', async (_, written) => {
  const record = { id: '3', child: [{ name: 'Захиалга' }] }
  for (const command of ['layoutHdr_004', 'META_DATA_MOBILE_004', 'workspace_child_menus', 'child_menus'])
    server.answers[command] = success(written(record))
  const found = [
    getLayoutPage('3'),
    getDataViewConfig({ metadataid: '3' }),
    getWorkSpaceMenuConfig('3'),
    getChildMenu('3'),
  ]
  expect(await Promise.all(found)).toEqual(Array(4).fill(record))
})

test('a page of a list', async () => {
  const rows = { 0: { id: '1', fileextension: 'pdf', recordid: '8', filesize: '10' }, 1: { id: '2' } }
  server.answers.PL_MDVIEW_004 = success({ ...rows, aggregatecolumns: {}, paging: {}, footer: { total: '9' } })
  const criteria: Dict = { name: [{ operator: 'LIKE', operand: '%%' }], code: [{ operator: '=', operand: '5' }] }
  const tree = {
    isDataView: 1,
    treeGrid: 1,
    gridMetaParentId: { fieldpath: 'ParentId' },
    Style: { defaultselect: '1' },
  } as const
  const page = await getDataViewData('44', criteria, {
    page: 2,
    sortColumn: 'name',
    sortType: 'desc',
    config: tree,
    ignorePermission: true,
  })
  expect(page).toEqual([
    { ...rows[0], rowsIndex: 0, checkedType: 'true' },
    { ...rows[1], rowsIndex: 1, checkedType: 'true' },
  ])
  expect(last()).toEqual({
    systemmetagroupid: '44',
    criteria: { code: [{ operator: '=', operand: '5' }], parentid: { 0: { operator: 'IS NULL', operand: '' } } },
    paging: { sortcolumnnames: { name: { sorttype: 'desc' } }, offset: 2, pageSize: 50 },
    pagingWithoutAggregate: '1',
    treegrid: '1',
    ignorePermission: '1',
  })
  expect(globValue).toMatchObject({ writeLog: '1', ecmContent: '1', ecmContentRecordId: '8' })

  await getLookUpData('44', null as never)
  expect(last()).toMatchObject({ ignorePermission: '1', paging: { sortcolumnnames: {}, pageSize: 300, offset: 1 } })
  server.answers.PL_MDVIEW_004 = success([null, { id: '1' }, 'x'])
  expect(await getLookUpData('44')).toEqual([{ id: '1' }])
  server.answers.PL_MDVIEW_004 = refusal('Алдаа гарлаа')
  expect(await getDataViewData('44')).toEqual({ Service_Status: 'error' })
  server.answers.PL_MDVIEW_004 = success('амжилттай')
  expect(await getDataViewData('44')).toEqual({ Service_Status: 'error' })
  expect(await getLookUpData('44')).toBeUndefined()
  expect(shown.mock.lastCall![0].message).toBe('answerUnreadable')
  expect(await getFunctionMetaDataId('order')).toBe('metaDataID олдсонгүй')
  server.answers.PL_MDVIEW_004 = success([{ id: 44 }])
  expect(await getFunctionMetaDataId('order')).toBe('44')
})

test('the time spent on a document is reported once', async () => {
  server.answers.docDocumentMobileList03_001 = success()
  globValue.viewTimeLogStartTime = '2024-05-01 10:00:00'
  await writeViewTimeLog()
  await writeViewTimeLog()
  expect(server.sent).toHaveLength(1)
  expect(last()).toMatchObject({
    tablename: 'ECM_CONTENT',
    recordid: '8',
    userid: '71',
    starttime: '2024-05-01 10:00:00',
  })
  expect(last()?.readsecond).toBeGreaterThan(0)
})

test('the reading of each document of a list is reported, whatever its viewer tells', async () => {
  server.answers.docDocumentMobileList03_001 = success()
  const start = (recordid: string) => startViewTime(globValue, { fileextension: 'pdf', filesize: '1', recordid })
  Object.assign(globValue, { writeLog: null, viewTimeLogStartTime: null })
  // The app comes back, and nothing was open.
  endViewTime()
  start('1')
  start('2')
  endViewTime()
  endViewTime()
  await settled()
  start('3')
  endViewTime()
  await settled()
  const reported = server.sent.map(({ parameters }) => `${parameters.tablename} ${parameters.recordid}`)
  expect(reported).toEqual(['ECM_CONTENT 1', 'ECM_CONTENT 2', 'ECM_CONTENT 3'])
})
