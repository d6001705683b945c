import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { registerScreens } from '@/core/screens'
import { isBlank, isOn } from '@/core/values'
import { LayoutChart } from './LayoutChart'
import { LeftOut, NoTabs, TabPage } from './LayoutPage'
import { runLayout } from './layout'
import { OpenPage } from './openPage'
import { RelationPage, refreshRelations } from './RelationPage'
import { runWorkspace } from './workspace'

registerScreens(
  { name: 'leftOut', fits: ({ isLeftOut }) => !!isLeftOut, Body: LeftOut },
  {
    name: 'relationPage',
    fits: ({ rowsRelationPage }) => !isBlank(rowsRelationPage),
    Body: RelationPage,
    refresh: refreshRelations,
  },
  {
    // Opened from a menu it is a screen of its own. This is one in a tab.
    name: 'page',
    opens: [ACTION_TYPE_ID.PAGE],
    load: async ({ item, json, within }) => ({
      config: {
        openPage: new OpenPage({ selectedItem: json, ...item }, undefined, within),
        title: item.translatedname || item.name,
      },
      data: {},
    }),
    fits: ({ openPage }) => openPage instanceof OpenPage,
    Body: TabPage,
    refresh: ({ openPage }) => openPage.refresh(true),
  },
  {
    name: 'workspace',
    opens: [ACTION_TYPE_ID.WORKSPACE],
    load: runWorkspace,
    // All others are what their open tab is.
    fits: ({ hasNoTabs }) => !!hasNoTabs,
    Body: NoTabs,
  },
  {
    name: 'layout',
    opens: [ACTION_TYPE_ID.LAYOUT],
    load: runLayout,
    fits: ({ islayoutChart }) => isOn(islayoutChart),
    Body: LayoutChart,
  },
)

export { LayoutPage } from './LayoutPage'
export { leftPage, OpenPage } from './openPage'
export { WorkspaceTabBar } from './TabBar'
export type { TabItem } from './tabs'
export { WorkspaceTabs } from './WorkspaceTabs'
