import { useKept } from '@/core/ui'
import { getWidgetMenu } from '@/themes'
import type { SectionState } from './openPage'
import { WorkspaceTabBar } from './TabBar'
import type { TabSet } from './tabs'

/** Tabs of a page always lie on the company's colours. */
const tabsOf = (names: string[]): TabSet => {
  const menuWidget = getWidgetMenu('')
  return {
    menuWidget,
    menus: names.map((translatedname, index) => ({ translatedname, isGradient: 1, ...menuWidget, index })),
  }
}

/** Where some sections of a page name a tab, only one of these is shown at a time. */
export const usePageTabs = (page: object, sections: readonly SectionState[]) => {
  const [chosen, choose] = useKept(page, 'tab', 0)
  const tabbed = sections.filter(({ tab }) => tab !== undefined)
  return {
    shown: tabbed.length ? [tabbed[chosen]] : sections,
    bar: (
      <WorkspaceTabBar
        tabs={tabsOf(tabbed.map(({ tab }) => tab!))}
        active={chosen}
        onPress={(_, index) => choose(index)}
      />
    ),
  }
}
