import { useEffect, useMemo } from 'react'
import { StyleSheet, View } from 'react-native'
import type { BodyProps } from '@/core/screens'
import {
  AboveKeyboard,
  EmptyState,
  ErrorState,
  isWide,
  KeptScroll,
  LoadingState,
  pageWidth,
  palette,
  Refresh,
  space,
  useRoom,
  wideWidth,
} from '@/core/ui'
import { ListWidthProvider } from '@/dataview'
import { BesideContext } from '@/forms'
import type { OpenPage } from './openPage'
import { PageSection } from './PageSection'
import { usePageTabs } from './usePageTabs'

interface Props {
  page: OpenPage
  /** It stands in another page, which scrolls. */
  isPart?: boolean
}

/** Sections one under the other, or one at a time where the page has tabs. */
export const LayoutPage = ({ page, isPart }: Props) => {
  const { phase, reason, sections, style, isRefreshing } = page.useState()
  const { width } = useRoom()
  const { shown, bar } = usePageTabs(page, sections)
  const isParted = isWide(width) && shown.length > 2
  const columnWidth = isParted ? Math.min(wideWidth, width) / 2 : pageWidth
  const listWidth = useMemo(() => ({ width: columnWidth, columns: 1 }), [columnWidth])
  if (phase === 'loading') return <LoadingState />
  // A user who may not see it would only be told so again.
  if (phase === 'failed') return <ErrorState text={reason} onRetry={reason ? undefined : page.open} />
  // In the same two parts also where they stand one below the other: in another part, a section would lose what is open
  // in it when a tablet is turned.
  const half = shown.length > 2 ? Math.ceil(shown.length / 2) : shown.length
  const parts = [shown.slice(0, half), shown.slice(half)].filter(({ length }) => length)
  // A section that stands in for the header begins where the header would.
  const hasBand = String(shown[0]?.load?.config.widget?.headerShow) === '0'
  const beside = hasBand && !isParted ? Math.max(0, (width - pageWidth) / 2) : 0
  const content = (
    <>
      <BesideContext.Provider value={beside}>
        <ListWidthProvider value={listWidth}>
          {parts.map((part, place) => (
            <View key={place} style={[styles.part, isParted && styles.column, { maxWidth: columnWidth }]}>
              {part.map((section) => {
                const index = sections.indexOf(section)
                return (
                  <PageSection
                    key={`${section.record.id ?? ''} ${index}`}
                    page={page}
                    index={index}
                    section={section}
                    background={style}
                  />
                )
              })}
            </View>
          ))}
        </ListWidthProvider>
      </BesideContext.Provider>
      {sections.length ? null : <EmptyState />}
    </>
  )
  const inside = [styles.sections, isParted && styles.columns, hasBand && styles.fromTop]
  return (
    <View style={!isPart && styles.screen}>
      {bar}
      {isPart ? (
        <View style={[style, inside]}>{content}</View>
      ) : (
        <AboveKeyboard>
          <KeptScroll
            // There may be nothing but charts in it.
            tabIndex={0}
            bounces
            style={[styles.screen, style]}
            contentContainerStyle={inside}
            refreshControl={<Refresh refreshing={!!isRefreshing} onRefresh={() => void page.refresh()} />}
          >
            {content}
          </KeptScroll>
        </AboveKeyboard>
      )}
    </View>
  )
}

/** A workspace without anything in it. */
export const NoTabs = () => <EmptyState />

/** What would hold itself. */
export const LeftOut = () => <EmptyState icon="clone" text="holdsItself" />

/** A page that is the content of a tab. */
export const TabPage = ({ config: { openPage }, height }: BodyProps) => {
  useEffect(() => void openPage.open(), [openPage])
  return <LayoutPage page={openPage} isPart={height === 'auto'} />
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: palette.ground },
  sections: { alignItems: 'center', gap: space.s, paddingTop: space.s, paddingBottom: space.xxl },
  columns: { flexDirection: 'row', alignItems: 'stretch', justifyContent: 'center', gap: 0 },
  fromTop: { paddingTop: 0 },
  part: { width: '100%', gap: space.s },
  column: { flex: 1 },
})
