import { useState } from 'react'
import { StyleSheet, useWindowDimensions, View } from 'react-native'
import {
  EmptyState,
  ErrorState,
  isWide,
  KeptScroll,
  LoadingState,
  pageWidth,
  palette,
  Refresh,
  space,
  wideWidth,
} from '@/core/ui'
import { ListWidthProvider } from '@/dataview'
import { BesideContext } from '@/forms'
import { getWidgetMenu } from '@/themes'
import type { OpenPage } from './openPage'
import { PageSection } from './PageSection'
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

/** Sections one under the other, or one at a time where the page has tabs. */
export const LayoutPage = ({ page }: { page: OpenPage }) => {
  const { phase, sections, style, isRefreshing } = page.useState()
  const { width } = useWindowDimensions()
  const [chosen, setChosen] = useState(0)
  if (phase === 'loading') return <LoadingState />
  if (phase === 'failed') return <ErrorState onRetry={page.open} />
  const tabbed = sections.filter(({ tab }) => tab !== undefined)
  const shown = tabbed.length ? [tabbed[chosen]] : sections
  const half = isWide(width) && shown.length > 2 ? Math.ceil(shown.length / 2) : shown.length
  const columns = [shown.slice(0, half), shown.slice(half)].filter(({ length }) => length)
  // A section that stands in for the header begins where the header would.
  const hasBand = String(shown[0]?.load?.config.widget?.headerShow) === '0'
  const beside = hasBand && columns.length === 1 ? Math.max(0, (width - pageWidth) / 2) : 0
  const columnWidth = columns.length > 1 ? Math.min(wideWidth, width) / 2 : pageWidth
  return (
    <View style={styles.screen}>
      <WorkspaceTabBar
        tabs={tabsOf(tabbed.map(({ tab }) => tab!))}
        active={chosen}
        onPress={(_, at) => setChosen(at)}
      />
      <KeptScroll
        // There may be nothing but charts in it.
        tabIndex={0}
        bounces
        style={[styles.screen, style]}
        contentContainerStyle={[styles.sections, hasBand && styles.fromTop]}
        refreshControl={<Refresh refreshing={!!isRefreshing} onRefresh={page.refresh} />}
      >
        <BesideContext.Provider value={beside}>
          <ListWidthProvider value={{ width: columnWidth, columns: 1 }}>
            {columns.map((column, place) => (
              <View key={place} style={[styles.column, { maxWidth: columnWidth }]}>
                {column.map((section) => {
                  const index = sections.indexOf(section)
                  return (
                    <PageSection
                      key={`${section.record.id ?? ''} ${index}`}
                      section={section}
                      background={style}
                      onUse={() => page.use(index)}
                      onRetry={() => page.retry(index)}
                      onLoad={(load) => page.replace(index, load)}
                    />
                  )
                })}
              </View>
            ))}
          </ListWidthProvider>
        </BesideContext.Provider>
        {sections.length ? null : <EmptyState />}
      </KeptScroll>
    </View>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: palette.ground },
  sections: { flexDirection: 'row', justifyContent: 'center', paddingTop: space.s, paddingBottom: space.xxl },
  fromTop: { paddingTop: 0 },
  column: { flex: 1, gap: space.s },
})
