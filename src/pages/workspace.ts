import { CustomAlert, isLocked, unlocked } from '@/core/dialogs'
import { failureKind, type RequestOptions } from '@/core/request'
import { type Loaded, loadScreen, type ScreenOpening } from '@/core/screens'
import type { Dict, MenuItem, ScreenLoad } from '@/core/types'
import { asList, isEmpty } from '@/core/values'
import { getLookUpData, getWorkSpaceConfig, getWorkSpaceMenuConfig } from '@/session'
import { getWidgetMenu } from '@/themes'
import type { TabItem, TabSet } from './tabs'

export interface WorkSpaceConfig {
  template: []
  /** The server's record, with the tab that opens first. */
  conf: Dict
  childMenus: MenuItem[]
}

const firstRow = async (viewId: unknown, options: RequestOptions = { screenRead: true }): Promise<Dict | undefined> => {
  if (isEmpty(viewId)) return undefined
  const rows = await getLookUpData(String(viewId), {}, { size: 1, quiet: true, ...options }).catch(() => undefined)
  return asList<Dict>(rows)[0]
}

/** Who opens a row before they have come finds them on the way back; the form there does not miss them. */
const countsOf = (tabs: MenuItem[]) =>
  Promise.all(tabs.map(async ({ countmetadataid }) => (await firstRow(countmetadataid, { isTry: true }))?.count))

/** The same tabs, with what waits in them by now. */
export const withNewCounts = async (tabs: TabSet): Promise<TabSet> => {
  const counts = await countsOf(tabs.menus)
  const menus = tabs.menus.map((tab, index) => ({ ...tab, count: counts[index] ?? tab.count }))
  return { ...tabs, menus, counting: undefined }
}

/** A workspace's tabs, which of them opens first, and how much waits in each. */
export const workSpaceConfigTransform = async (workspace: Dict, count = countsOf): Promise<WorkSpaceConfig> => {
  const [menu, group] = await Promise.all([getWorkSpaceMenuConfig(workspace.pkid), firstRow(workspace.groupmetadataid)])
  const children = asList<MenuItem>(menu?.child)
  const counts = await count(children)
  const childMenus = children.map((child, index) => ({
    ...child,
    actionmetadataidws: workspace.id,
    ...(counts[index] !== undefined && { count: counts[index] }),
  }))
  const defaultmenuid = group?.workspacedefaultmenuid || workspace.defaultmenuid
  const chosen = childMenus.findLastIndex(({ metadataid }) => String(metadataid) === String(defaultmenuid))
  const defualtMenuIndex = Math.max(0, chosen)
  const conf = { ...workspace, defaultmenuid, defualtMenuIndex, defaultMenu: childMenus[defualtMenuIndex] }
  return { template: [], conf, childMenus }
}

/** In the place of a tab that could not be loaded: the others stay within reach. */
const failedTab = (tab: TabItem): ScreenLoad => ({
  config: {
    isFailedTab: true,
    failedText: isLocked(tab) ? 'enterKeyPassword' : undefined,
    title: tab.translatedname || tab.name,
  },
  data: {},
})

/**
 * Where all tabs are locked, the first asks for its password; nothing when that was not given. On a page, which nobody has
 * opened for this, it waits for a press.
 */
const loadUnlocked = async (tab: TabItem, load: () => Promise<Loaded>, from?: string): Promise<Loaded> => {
  if (!isLocked(tab)) return load()
  if (from === 'layoutPage') return undefined
  return new Promise((resolve) => {
    unlocked(tab, () => resolve(load()))
    void CustomAlert.seen().then(() => setTimeout(resolve))
  })
}

/** Loads a workspace: its tabs, and the screen behind the one that opens first. */
export const runWorkspace = async ({ item, json, from, criteriaDefault, within }: ScreenOpening): Promise<Loaded> => {
  const answer: Dict | undefined = await getWorkSpaceConfig(String(item.actionmetadataid), from === 'layoutPage')
  if (!answer) return undefined
  // The numbers are asked for beside the content of the first tab.
  const wsConfig = await workSpaceConfigTransform(answer, async () => [])
  const { conf, childMenus } = wsConfig
  const menuWidget = getWidgetMenu(String(conf.themecode ?? ''))
  const menus: TabItem[] = childMenus.map((child) => ({ ...child, selectedItem: json ?? {}, wsConfig, ...menuWidget }))
  const chosen: number = conf.defualtMenuIndex
  // A locked tab keeps the way to the others free.
  const free = menus.findIndex((tab) => !isLocked(tab))
  const active = free >= 0 && isLocked(menus[chosen]) ? free : chosen
  const tabs: TabSet = { menus, menuWidget, active, wsConfig }
  const first = menus[active]
  if (!first) return { config: { hasNoTabs: true, title: item.translatedname || item.name }, data: {}, menus: tabs }
  const load = () => loadScreen({ item: first, json, from, criteriaDefault, within })
  const counting = withNewCounts(tabs)
  const content = await loadUnlocked(first, load, from).catch((error) => {
    if (!failureKind(error)) console.error(error)
    return undefined
  })
  // Numbers that take longer than that come when the tabs are there.
  const counted = await Promise.race([counting, undefined])
  return { ...(content || failedTab(first)), menus: counted ?? { ...tabs, counting } }
}
