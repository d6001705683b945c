import { ACTION_TYPE_ID as TYPE } from '@/core/actionTypes'
import { url } from '@/core/config'
import { CustomAlert } from '@/core/dialogs'
import { type GlobValue, globValue, setGlobValue } from '@/core/globValue'
import { installEffects, RequestRef } from '@/core/request'
import { loadScreen, type ScreenOpening, screenKindFor, screenKindOf } from '@/core/screens'
import { newScreenTicket } from '@/core/screenTicket'
import { setLoginUserInfo } from '@/core/sessionUser'
import type { Dict, MenuItem, ScreenLoad } from '@/core/types'
import { noteChange, openListSession, sessionOf } from '@/dataview/listSession'
import { formOf, openFormSession } from '@/forms/session'
import { requestEffects } from '@/session/end'
import { commandServer, refusal, settled, success, until } from '@/session/testServer'
import { getWidgetMenu } from '@/themes'
import { OpenPage } from '.'
import { chartRows, runLayout } from './layout'
import { runWorkspace, withNewCounts, workSpaceConfigTransform } from './workspace'

/** Screens that load when the test lets them, or fail. */
const held = new Map<string, () => void>()
const opened: string[] = []
const openings: ScreenOpening[] = []
const refreshed: string[] = []
const nameOf = ({ title, name }: MenuItem) => title || name
jest.spyOn(CustomAlert, 'show').mockReturnValue({ cancel() {} })

Object.assign(screenKindOf(TYPE.DATAVIEW)!, {
  load: async (opening: ScreenOpening) => {
    const name = nameOf(opening.item)!
    opened.push(name)
    openings.push(opening)
    if (name.startsWith('slow')) await new Promise<void>((go) => held.set(name, go))
    if (name.startsWith('broken')) throw new Error('nonsense')
    if (name.startsWith('refused')) return undefined
    const ShowColumn = [{ paramrealpath: 'name' }]
    const config = { title: name, ShowColumn, isDataView: '1' as const, rowsRelationPage: [{}] }
    openListSession(config, {}, { keyOf: () => undefined, page: async () => [] })
    return { config, data: [] }
  },
  refresh: async ({ title }: Dict) => void refreshed.push(title),
})

Object.assign(screenKindOf(TYPE.PROCESS)!, {
  load: async ({ item }: ScreenOpening) => {
    opened.push(nameOf(item)!)
    return { config: { title: item.title, actiontype: item.title === 'customer' ? 'update' : 'insert' }, data: {} }
  },
  refresh: async ({ title }: Dict) => void refreshed.push(title),
})

let server: Awaited<ReturnType<typeof commandServer>>
beforeAll(async () => {
  server = await commandServer()
  url.serverUrl = `${server.origin}/runJsonz`
  installEffects(requestEffects)
  jest.spyOn(console, 'error').mockImplementation(() => {})
})
afterAll(() => server.close())
beforeEach(() => {
  setGlobValue({} as GlobValue)
  Object.assign(globValue, { useLocalStorage: '0', layoutConfig: {} })
  setLoginUserInfo({ sessionid: 's', id: '7' })
  newScreenTicket()
  for (const log of [opened, openings, refreshed]) log.length = 0
  held.clear()
  server.answers.child_menus = success(null)
  server.sent.length = 0
})

const section = (code: string, title: string, more: Dict = {}) => ({
  id: title,
  code,
  title,
  metatypeid: TYPE.DATAVIEW,
  metadataid: `id ${title}`,
  ...more,
})
const pageOf = async (...sections: Dict[]) => {
  server.answers.layoutHdr_004 = success({ metadataid: 'p', meta_bp_layout_section: { ...sections } })
  const page = new OpenPage({ metadataid: 'p', actionmetadataid: 'p' }, () => {})
  // The page itself does not wait for what takes longer than usual.
  const done = page.open().then(() => settled())
  const shown = () => page.now().sections.map(({ title, phase }) => `${title}: ${phase}`)
  return { page, done, shown }
}

test.each([
  ['that its user may not see says so', () => refusal('No right'), 'No right'],
  ['that does not come can be asked for again', () => undefined, undefined],
])('a page %s', async (_, answer, reason) => {
  const { page, done } = await pageOf()
  await done
  server.answers.layoutHdr_004 = answer
  const other = new OpenPage(page.menu)
  await other.open()
  expect(other.now()).toMatchObject({ phase: 'failed', reason })
})

test('sections stand in the order of their numbers, and none waits for one that is slow or failed', async () => {
  const { page, done, shown } = await pageOf(
    section('10', 'last'),
    section('2', 'slow'),
    section('1', 'broken'),
    section('3', 'refused'),
    section('4', 'odd', { otherattr: '{"config": nonsense' }),
    section('5', 'nothing to show', { metadataid: null }),
    section('6', 'plain', { otherattr: 'null' }),
  )
  await done
  expect(shown()).toEqual([
    'broken: failed',
    'slow: loading',
    'refused: failed',
    'odd: shown',
    'plain: shown',
    'last: shown',
  ])
  held.get('slow')!()
  await new Promise((resolve) => setTimeout(resolve))
  expect(shown()[1]).toBe('slow: shown')
  opened.length = 0
  page.retry(0)
  expect(opened).toEqual(['broken'])
})

test('a list on a page goes on with its refresh when the tab that was pressed beside the page cannot be loaded', async () => {
  const { page, done } = await pageOf(section('1', 'tasks'))
  await done
  const session = sessionOf(page.now().sections[0].load!.config)!
  const refresh = session.refresh()
  newScreenTicket()
  await refresh
  expect(session.state.loading).toBe('again')
  await page.open()
  await settled()
  expect(session.state.loading).toBeUndefined()
})

test('who leaves stops the sections that are to come, and finds them asked for when he is back', async () => {
  const { page, done, shown } = await pageOf(section('1', 'slow'), section('2', 'next'))
  while (!held.size) await new Promise((resolve) => setTimeout(resolve, 5))
  newScreenTicket()
  held.get('slow')!()
  await done
  expect([shown(), opened]).toEqual([['slow: loading', 'next: waiting'], ['slow']])
  const back = page.open()
  while (opened.length < 2) await new Promise((resolve) => setTimeout(resolve, 5))
  held.get('slow')!()
  await back
  expect(shown()).toEqual(['slow: shown', 'next: shown'])
})

test('after a change only the sections that ask for it, and the one that led there, bring new data', async () => {
  const { page, done } = await pageOf(
    section('1', 'tasks', { otherattr: '{"config": {"isReload": "1"}}' }),
    section('2', 'news'),
    section('3', 'orders'),
  )
  await done
  await page.refresh(true)
  expect(refreshed).toEqual(['tasks'])
  page.use(2)
  await page.refresh(true)
  expect(refreshed).toEqual(['tasks', 'tasks', 'orders'])
  await page.refresh()
  expect(refreshed.slice(3)).toEqual(['tasks', 'news', 'orders'])
})

test('a form on the page gets what has been changed in its record elsewhere, and does not undo it with its next save', async () => {
  const { page, done } = await pageOf(
    section('1', 'customer', { metatypeid: TYPE.PROCESS }),
    section('2', 'visit', { metatypeid: TYPE.PROCESS }),
  )
  await done
  await page.refresh(true)
  expect(refreshed).toEqual(['customer'])
})

test('after a form on the page is saved it begins anew, and the sections that ask for it bring new data', async () => {
  const { page, done } = await pageOf(
    section('1', 'visit', { metatypeid: TYPE.PROCESS }),
    section('2', 'tasks', { otherattr: '{"config": {"isReload": "1"}}' }),
    section('3', 'news'),
  )
  await done
  opened.length = 0
  formOf(page.now().sections[0].load!.config).values.leave({ refresh: true })
  await settled()
  expect([opened, refreshed]).toEqual([['visit'], ['tasks']])
  // So they do after a deletion in a list.
  noteChange(page.now().sections[2].load!.config)
  expect(refreshed).toEqual(['tasks', 'tasks'])
})

test('a section that is still loading when a form on the page is saved shows what was saved', async () => {
  const { page, done, shown } = await pageOf(
    section('1', 'visit', { metatypeid: TYPE.PROCESS }),
    section('2', 'slow tasks', { otherattr: '{"config": {"isReload": "1"}}' }),
  )
  await until(() => held.size)
  const before = held.get('slow tasks')!
  held.clear()
  formOf(page.now().sections[0].load!.config).values.leave({ refresh: true })
  await settled()
  before()
  await done
  expect(shown()[1]).toBe('slow tasks: loading')
  held.get('slow tasks')!()
  await settled()
  expect(shown()[1]).toBe('slow tasks: shown')
})

test('what stands behind another tab brings new data when the user turns to it after a change, and only then', async () => {
  const { page, done } = await pageOf(
    section('1', 'orders', { tabname: 'One' }),
    section('2', 'debts', { tabname: 'Other' }),
  )
  await done
  page.turnTo(1)
  page.use(0)
  await page.refresh(true)
  expect(refreshed).toEqual(['orders'])
  page.turnTo(1)
  page.turnTo(1)
  expect(refreshed).toEqual(['orders', 'debts'])
})

test('a section has the title, the look and the places that its page gives it', async () => {
  const otherattr =
    '{"style": {"height": "heightPixel(100)", "color": "rgba(0, 0, 9, 0.5)", "width": "200", "top": "5%", "shadowOffset": {"height": "2"}}, "config": {"dataLimit": "3"}}'
  const jsonConfig = { rightTitleButton: { label: 'All' } }
  const bpsectiondtl = [{ fieldpath: 'NAME', positionname: '4' }]
  const { page, done } = await pageOf(
    section('1', 'a', { labelname: 'Latest', otherattr, jsonConfig, bpsectiondtl }),
    section('2', 'b', { jsonConfig: { ...jsonConfig, titleShow: '0' } }),
    section('3', 'c', { labelname: 'Hidden', jsonConfig: { titleShow: false } }),
  )
  await done
  const [one, other, untitled] = page.now().sections
  const { config } = one.load as ScreenLoad
  // What is related to its records stands below them on a screen of their own.
  expect(screenKindFor(config)?.name).toBe('list')
  // What stands in the text replaces the other button, also by none.
  expect([one.title, one.button, config.layoutConfig.dataLimit]).toEqual(['Latest', undefined, '3'])
  expect([one.attributes.style, config.ShowColumn[0].themepositionno]).toEqual([
    { height: expect.any(Number), color: 'rgba(0, 0, 9, 0.5)', width: 200, top: '5%', shadowOffset: { height: 2 } },
    '4',
  ])
  expect([other.title, untitled.title, other.button]).toEqual(['', '', { label: 'All' }])
})

const tabs = ['one', 'two', 'three'].map((name) => ({
  metadataid: name,
  name,
  actionmetadataid: `id ${name}`,
  actionmetatypeid: TYPE.DATAVIEW,
}))

test('a workspace opens the tab that its group names, else the one of the server, else the first', async () => {
  server.answers.workspace_child_menus = success({ 0: { child: { ...tabs } } })
  const first = async (conf: Dict) => (await workSpaceConfigTransform({ pkid: '1', ...conf })).conf.defualtMenuIndex
  expect(await first({ defaultmenuid: 'two' })).toBe(1)
  expect(await first({ defaultmenuid: 'gone' })).toBe(0)
  server.answers.PL_MDVIEW_004 = success({ 0: { workspacedefaultmenuid: 'three' } })
  expect(await first({ defaultmenuid: 'two', groupmetadataid: '9' })).toBe(2)
})

test('how much waits in a tab stays there when it cannot be counted again', async () => {
  server.answers.workspace_child_menus = success({
    0: { child: { ...tabs.map((tab) => ({ ...tab, countmetadataid: '9' })) } },
  })
  server.answers.PL_MDVIEW_004 = success({ 0: { count: '5' } })
  const menus: MenuItem[] = (await workSpaceConfigTransform({ pkid: '1' })).childMenus
  const counts = async () =>
    (await withNewCounts({ menus, menuWidget: getWidgetMenu() })).menus.map(({ count }) => count)
  server.answers.PL_MDVIEW_004 = refusal('busy')
  expect(await counts()).toEqual(['5', '5', '5'])
  server.answers.PL_MDVIEW_004 = success({ 0: { count: '6' } })
  expect(await counts()).toEqual(['6', '6', '6'])
})

test('a workspace loads its first tab with the record, and keeps the others within reach when that fails', async () => {
  server.answers.workspace_child_menus = success({ 0: { child: { ...tabs } } })
  server.answers.META_WORKSPACE_LINK_MOBILE_004 = success({ id: 'w', pkid: '1', themecode: 'theme5' })
  const open = () => runWorkspace({ item: { actionmetadataid: 'w' }, json: { id: '5' } }) as Promise<ScreenLoad>
  const load = await open()
  expect([openings[0].json, load.config.title]).toEqual([{ id: '5' }, 'one'])
  expect(load.menus).toMatchObject({ active: 0, menus: [{ selectedItem: { id: '5' }, isGradient: '1' }, {}, {}] })
  // Nothing of it is on the screen before somebody shows it.
  expect(globValue.workspaceMenus).toBeUndefined()

  server.answers.workspace_child_menus = success({ 0: { child: [{ ...tabs[0], name: 'broken' }, tabs[1]] } })
  const failed = await open()
  expect([failed.config.isFailedTab, failed.menus!.menus.length]).toEqual([true, 2])
})

test('the first tab of a workspace does not wait for the numbers of all tabs, which come also when a row is opened meanwhile', async () => {
  server.answers.workspace_child_menus = success({ 0: { child: [{ ...tabs[0], countmetadataid: '9' }, tabs[1]] } })
  server.answers.META_WORKSPACE_LINK_MOBILE_004 = success({ id: 'w', pkid: '1' })
  let answer = (_: Dict) => {}
  server.answers.PL_MDVIEW_004 = () => new Promise((done) => (answer = done))
  const { config, menus } = (await runWorkspace({ item: { actionmetadataid: 'w' }, json: {} })) as ScreenLoad
  const numbers = (tabs: Dict) => tabs.menus.map(({ count }: MenuItem) => count)
  expect([config.title, numbers(menus!)]).toEqual(['one', [undefined, undefined]])
  await until(() => server.commands().includes('PL_MDVIEW_004'))
  RequestRef.cancel()
  answer(success({ 0: { count: '5' } }))
  expect(numbers(await menus!.counting)).toEqual(['5', undefined])
})

test('a locked tab opens with its password alone', async () => {
  const [one, two] = tabs.map((tab) => ({ ...tab, islocked: 'true' }))
  server.answers.workspace_child_menus = success({ 0: { child: [one, tabs[1]] } })
  server.answers.META_WORKSPACE_LINK_MOBILE_004 = success({ id: 'w', pkid: '1' })
  const staff = section('1', 'staff', { metatypeid: TYPE.WORKSPACE, metadataid: 'w' })
  const { page, done } = await pageOf(staff)
  await done
  page.openTab(0, 0)
  expect(opened).toEqual(['two'])
  const [{ type, handler }] = jest.mocked(CustomAlert.show).mock.lastCall!
  handler!()
  expect([type, opened]).toEqual(['passwordDialog', ['two', 'one']])

  // Where all are locked, the page asks nothing by itself, and neither a refresh nor another try opens one.
  server.answers.workspace_child_menus = success({ 0: { child: [one, two] } })
  const asked = jest.mocked(CustomAlert.show).mock.calls
  const before = asked.length
  const locked = await pageOf(staff)
  await locked.done
  await locked.page.refresh()
  expect(asked).toHaveLength(before)
  locked.page.retry(0)
  await settled()
  expect(asked).toHaveLength(before + 1)
  expect([locked.shown(), opened]).toEqual([['staff: shown'], ['two', 'one']])
})

test('the look of a workspace’s tabs can be named by a number', async () => {
  server.answers.workspace_child_menus = success({ 0: { child: { ...tabs } } })
  server.answers.META_WORKSPACE_LINK_MOBILE_004 = success({ id: 'w', pkid: '1', themecode: 3 })
  const { menus } = (await runWorkspace({ item: { actionmetadataid: 'w' }, json: {} })) as ScreenLoad
  expect(menus!.menuWidget).toBe(getWidgetMenu('3'))
})

test('a page in a tab, and every list on it, belongs to the workspace', async () => {
  const page = { metadataid: 'p', name: 'board', actionmetadataid: 'p', actionmetatypeid: TYPE.PAGE }
  server.answers.workspace_child_menus = success({ 0: { child: [page, tabs[0]] } })
  server.answers.META_WORKSPACE_LINK_MOBILE_004 = success({ id: 'w', pkid: '1' })
  server.answers.layoutHdr_004 = success({ meta_bp_layout_section: [section('1', 'orders')] })
  const json = { id: '5', stateCriteria: { shop: '5' } }
  const load = (await runWorkspace({ item: { actionmetadataid: 'w' }, json })) as ScreenLoad
  await load.config.openPage.open()
  expect(openings[0].item).toMatchObject({ actionmetadataidws: 'w', selectedItem: json, title: 'orders' })
  // It is a part of the screen: the menus beside it are those of the workspace.
  expect(globValue.layoutId).toBeUndefined()
})

test.each<[what: string, holds: Dict<string>]>([
  ['a workspace whose first tab is itself', { w: 'w' }],
  ['workspaces that hold each other', { w: 'v', v: 'w' }],
  ['a page that is a section of itself', { p: 'p' }],
  ['a page in a workspace that stands on it', { p: 'w', w: 'p' }],
])('%s ends where it would begin anew, and says so', async (_, holds) => {
  const typeOf = (id: string) => (id === 'p' ? TYPE.PAGE : TYPE.WORKSPACE)
  server.answers.META_WORKSPACE_LINK_MOBILE_004 = ({ parameters }) =>
    success({ id: parameters.id, pkid: parameters.id })
  server.answers.workspace_child_menus = ({ parameters }) => {
    const id = holds[parameters.id]
    return success([{ child: [{ name: id, actionmetadataid: id, actionmetatypeid: typeOf(id) }, tabs[1]] }])
  }
  server.answers.layoutHdr_004 = success({
    meta_bp_layout_section: [section('1', 'inner', { metatypeid: typeOf(holds.p), metadataid: holds.p })],
  })
  const [id] = Object.keys(holds)
  let load = (await loadScreen({ item: { actionmetadataid: id, actionmetatypeid: typeOf(id) } })) as ScreenLoad
  for (let depth = 0; load.config.openPage; depth++) {
    expect(depth).toBeLessThan(3)
    const page: OpenPage = load.config.openPage
    await page.open()
    await settled()
    load = page.now().sections[0].load!
  }
  expect(screenKindFor(load.config)?.name).toBe('leftOut')
  // The others are within reach.
  if (id === 'w') expect(load.menus!.menus).toHaveLength(2)
})

test('a workspace on a page stays at the chosen tab when the page brings new data', async () => {
  const workspace = { metatypeid: TYPE.WORKSPACE, metadataid: 'w' }
  server.answers.workspace_child_menus = success({ 0: { child: { ...tabs } } })
  server.answers.META_WORKSPACE_LINK_MOBILE_004 = success({ id: 'w', pkid: '1' })
  const { page, done } = await pageOf(section('1', 'sales', workspace))
  await done
  const tab = async (index: number) => {
    page.openTab(0, index)
    while (page.now().sections[0].phase !== 'shown') await new Promise((resolve) => setTimeout(resolve, 5))
    return page.now().sections[0].load!.config.title
  }
  expect([await tab(1), await tab(1)]).toEqual(['two', 'two'])
  page.retry(0)
  while (page.now().sections[0].phase !== 'shown') await new Promise((resolve) => setTimeout(resolve, 5))
  expect(opened).toEqual(['one', 'two', 'two'])

  // With a half-filled form in a tab, the user is asked before another takes its place.
  const { config } = page.now().sections[0].load!
  Object.assign(config, { isDataView: undefined })
  openFormSession(config, { data: {} }).now.data = { purpose: 'half' }
  page.openTab(0, 0)
  expect([opened.length, jest.mocked(CustomAlert.show).mock.lastCall![0].message]).toEqual([3, 'leaveUnsaved'])
})

test('what is on its way is not asked for again, and of several tabs the last one pressed comes', async () => {
  const workspace = { metatypeid: TYPE.WORKSPACE, metadataid: 'w' }
  const child = ['one', 'slow two', 'three'].map((name) => ({ ...tabs[0], metadataid: name, name }))
  server.answers.workspace_child_menus = success({ 0: { child } })
  server.answers.META_WORKSPACE_LINK_MOBILE_004 = success({ id: 'w', pkid: '1' })
  const { page, done, shown } = await pageOf(section('1', 'slow'), section('2', 'sales', workspace))
  void page.refresh()
  void page.open()
  while (!held.size) await new Promise((resolve) => setTimeout(resolve, 5))
  void page.refresh()
  held.get('slow')!()
  await done
  expect([shown(), opened]).toEqual([
    ['slow: shown', 'sales: shown'],
    ['slow', 'one'],
  ])
  page.openTab(1, 1)
  page.openTab(1, 2)
  while (page.now().sections[1].phase !== 'shown') await new Promise((resolve) => setTimeout(resolve, 5))
  held.get('slow two')!()
  await new Promise((resolve) => setTimeout(resolve, 5))
  expect(page.now().sections[1].load!.config.title).toBe('three')
  expect(server.commands().filter((command) => command === 'layoutHdr_004')).toHaveLength(1)
})

test('a layout draws its charts by their numbers; one without rows shows zero, one that is refused is left out', async () => {
  const link = (id: string) => ({ processmetadataid: id, xaxis: 'x', yaxis: 'y' })
  const chart = (ordernum: string, id: string) => ({
    ordernum,
    // One record stands in a list, or alone.
    meta_dashboard_link_mobile_dv: id === 'full' ? link(id) : [link(id)],
  })
  const card = { ordernum: '3', meta_card_mobile_dv: [{}], meta_dashboard_link_mobile_dv: [link('full')] }
  server.answers.META_LAYOUT_LINK_MOBILE_DV_004 = success({
    meta_layout_param_map_mobile_dv: { 0: chart('10', 'full'), 1: chart('2', 'empty'), 2: card, 3: chart('1', 'none') },
  })
  server.answers.PL_MDVIEW_004 = ({ parameters }) =>
    success(
      { full: { 0: { x: 'May', y: '3' }, paging: {} }, empty: { paging: {} } }[
        parameters.systemmetagroupid as string
      ] ?? null,
    )
  const { config } = (await runLayout({ item: { actionmetadataid: 'l' }, json: {} })) as ScreenLoad
  expect(config.charts.map(({ rows }: Dict) => rows)).toEqual([[{ x: 0, y: 0 }], [{ x: 'May', y: '3' }]])

  const answer = server.answers.PL_MDVIEW_004 as (request: Dict) => Dict
  server.answers.PL_MDVIEW_004 = (request) =>
    request.parameters.systemmetagroupid === 'full' ? undefined : answer(request)
  // It could not be asked for, and has a way to try again.
  const load = (await runLayout({ item: { actionmetadataid: 'l' }, json: {} })) as ScreenLoad
  expect(load.config.charts.map(({ rows }: Dict) => rows)).toEqual([[{ x: 0, y: 0 }], undefined])

  // That there are no data would be untrue.
  server.answers.PL_MDVIEW_004 = refusal('busy')
  expect(await runLayout({ item: { actionmetadataid: 'l' }, json: {} })).toBeUndefined()
})

test('a chart shows a year by day whole', async () => {
  const days = Array.from({ length: 366 }, (_, index) => ({ day: String(index), sold: '1' }))
  server.answers.PL_MDVIEW_004 = ({ parameters }) => success({ ...days.slice(0, parameters.paging.pageSize) })
  expect(await chartRows({ processmetadataid: 'days', xaxis: 'day', yaxis: 'sold' })).toEqual(days)
})
