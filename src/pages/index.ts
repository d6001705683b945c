import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { registerScreens } from '@/core/screens'
import { isBlank, isOn } from '@/core/values'
import { LayoutChart } from './LayoutChart'
import { runLayout } from './layout'
import { RelationPage, refreshRelations } from './RelationPage'
import { runWorkspace } from './workspace'

registerScreens(
  {
    name: 'relationPage',
    fits: ({ rowsRelationPage }) => !isBlank(rowsRelationPage),
    Body: RelationPage,
    refresh: refreshRelations,
  },
  { name: 'workspace', opens: [ACTION_TYPE_ID.WORKSPACE], load: runWorkspace },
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
export type { TabItem, TabSet } from './tabs'
export { WorkspaceTabs } from './WorkspaceTabs'
