import { useEffect } from 'react'
import { useKept } from '@/core/ui'
import { drawForm } from '@/forms'
import { getWidgetMenu } from '@/themes'
import { formsIn, type OpenSections, type SectionState } from './openSections'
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
export const usePageTabs = (page: OpenSections, sections: readonly SectionState[]) => {
  const [chosen, choose] = useKept(page, 'tab', 0)
  const tabbed = sections.filter(({ tab }) => tab !== undefined)
  const behind = tabbed.filter((_, index) => index !== chosen).flatMap(formsIn)
  // Leaving the page also leaves a form behind another tab.
  useEffect(() => {
    const ends = behind.map(drawForm)
    return () => {
      for (const end of ends) end()
    }
  }, [chosen, behind.length])
  return {
    shown: tabbed.length ? [tabbed[chosen]] : sections,
    bar: (
      <WorkspaceTabBar
        tabs={tabsOf(tabbed.map(({ tab }) => tab!))}
        active={chosen}
        onPress={(_, index) => {
          choose(index)
          page.turnTo(sections.indexOf(tabbed[index]))
        }}
      />
    ),
  }
}
