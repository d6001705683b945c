import { type Loaded, loadScreen } from '@/core/screens'
import type { CriteriaMap, Dict, MenuItem } from '@/core/types'
import type { TabTemplate } from '@/themes'

/** One tab: what it opens, under the look of its bar. */
export interface TabItem extends MenuItem {
  /** The record that the tabs were opened from. */
  selectedItem?: Dict
  criteriaDefault?: CriteriaMap | Dict
  /** How much waits there. */
  count?: string | number
}

/** The tabs of a screen or of a section. */
export interface TabSet {
  menus: TabItem[]
  menuWidget: Readonly<TabTemplate>
  /** The tab whose content is shown. */
  active?: number
  /** The tab whose screen stays below the others: they are opened over it, and lead back to it as it was left. */
  base?: number
  /** The workspace that they belong to. */
  wsConfig?: Dict
  /** The same tabs with the numbers on them, as long as these are on their way. */
  counting?: Promise<TabSet>
}

/** Loads what one of the tabs shows, and the tabs with it. */
export const loadTab = async (tabs: TabSet, active = tabs.active ?? 0): Promise<Loaded> => {
  const item = tabs.menus[active]
  const load = await loadScreen({ item, json: item.selectedItem, from: 'tab' })
  return load && { ...load, menus: { ...tabs, active } }
}
