import { ACTION_TYPE_ID as TYPE } from '@/core/actionTypes'
import { globValue } from '@/core/globValue'
import { RequestFailure } from '@/core/request'
import { loadScreen, screenKindOf } from '@/core/screens'
import { newScreenTicket } from '@/core/screenTicket'
import { AppStore, setConfigExpression } from '@/core/store'
import { installShell } from './install'
import { callData } from './loadScreen'
import { screenPhase, setScreenPhase } from './screenPhase'

const held = new Map<string, () => void>()
const page = { title: 'The page', metadataid: 'page' }
beforeAll(() => {
  installShell()
  screenKindOf(TYPE.DATAVIEW)!.load = async ({ item }) => {
    if (item.name === 'failing') throw new RequestFailure('timeout')
    if (item.name?.startsWith('slow')) await new Promise<void>((go) => held.set(item.name!, go))
    return { config: { title: item.name, isDataView: '1' }, data: [{ id: '1' }], expression: {} }
  }
})
beforeEach(() => {
  newScreenTicket()
  AppStore.dispatch(setConfigExpression({ config: page }))
  globValue.actionmetatypeid = TYPE.PAGE
})

test('a section of menus leaves the page on the screen', async () => {
  const menu = { name: 'Links', actionmetatypeid: TYPE.MENU, metadataid: 'm', child: [{ name: 'a' }] }
  await loadScreen({ item: menu, from: 'layoutPage' })
  expect(globValue.mainConfig?.title).toBe('The page')
})

test('a calendar among the sections does not make the page one', async () => {
  const item = { name: 'Days', actionmetatypeid: TYPE.CALENDAR, actionmetadataid: '7' }
  expect(await loadScreen({ item, from: 'layoutPage' })).toMatchObject({ config: { title: 'Days' } })
  expect(globValue.actionmetatypeid).toBe(TYPE.PAGE)
})

test.each([
  ['leaves the screen as it is', 'shown', 'shown'],
  ['says so where nothing is shown yet', 'loading', 'failed'],
] as const)('a tab that cannot be loaded %s', async (_, before, after) => {
  setScreenPhase(before)
  const item = { name: 'failing', actionmetatypeid: TYPE.DATAVIEW, actionmetadataid: '1' }
  expect(await callData(item, {}, 'tab')).toBeUndefined()
  expect([screenPhase(), globValue.mainConfig?.title]).toEqual([after, 'The page'])
})

test('of two tabs pressed one after the other the last one is shown', async () => {
  const list = { actionmetatypeid: TYPE.DATAVIEW, actionmetadataid: '1' }
  const first = callData({ ...list, name: 'slow' }, {}, 'tab')
  await callData({ ...list, name: 'last' }, {}, 'tab')
  held.get('slow')!()
  await first
  expect(globValue.mainConfig?.title).toBe('last')
})
