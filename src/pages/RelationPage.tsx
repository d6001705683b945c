import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { type BodyProps, loadScreen, screenKindFor } from '@/core/screens'
import type { Dict, ScreenConfig } from '@/core/types'
import { KeptScroll, pageWidth, palette, space } from '@/core/ui'
import { isOn } from '@/core/values'
import { DataViewScreen, refreshList } from '@/dataview'
import { FormScreen, refreshForm } from '@/forms'
import { type IndicatorConfig, type IndicatorRelation, relatedItem } from '@/indicators'
import type { SectionState } from './openPage'
import { PageSection } from './PageSection'
import { dressed, readSection } from './sections'
import { usePageTabs } from './usePageTabs'

const byNumber = (one: Dict, other: Dict) => (Number(one.ordernumber) || 0) - (Number(other.ordernumber) || 0)

const sectionOf = (record: IndicatorRelation): SectionState => ({
  ...readSection(record),
  reloads: true,
  phase: 'loading',
})

/** The sections as the user has left them: he comes back to the same place. */
const kept = new WeakMap<ScreenConfig, SectionState[]>()

/** Brings what is shown anew, each section in its place. */
export const refreshRelations = async (config: ScreenConfig) => {
  const own = isOn(config.isDataView) ? refreshList(config) : refreshForm(config)
  const related = (kept.get(config) ?? []).map(({ load }) => load && screenKindFor(load.config)?.refresh?.(load.config))
  await Promise.all([own, ...related])
}

/** An indicator's own list or form, and below it the records that are related to it, each relation a section. */
export const RelationPage = (props: BodyProps) => {
  const config = props.config as IndicatorConfig
  const [sections, setSections] = useState(
    () => kept.get(config) ?? [...config.rowsRelationPage].sort(byNumber).map(sectionOf),
  )
  const change = (index: number, more: Partial<SectionState>) =>
    setSections((now) => {
      const next = now.map((section, at) => (at === index ? { ...section, ...more } : section))
      kept.set(config, next)
      return next
    })
  const load = async (index: number) => {
    change(index, { phase: 'loading' })
    const item = relatedItem(sections[index].record, config, props.value)
    const opening = { item, from: 'layoutPage', criteriaDefault: item.defaultData }
    const loaded = dressed(await loadScreen(opening).catch(() => undefined), sections[index])
    change(index, loaded ? { phase: 'shown', load: loaded } : { phase: 'failed' })
  }
  useEffect(() => {
    for (const [index, { phase }] of sections.entries()) if (phase !== 'shown') void load(index)
  }, [])
  const { shown, bar } = usePageTabs(config, sections)
  const Own = isOn(config.isDataView) ? DataViewScreen : FormScreen
  return (
    <KeptScroll style={styles.screen} contentContainerStyle={styles.sections}>
      {String(config.kpitypeid) === '2020' ? null : (
        <View style={Own === FormScreen && styles.form}>
          <Own {...props} height="auto" />
        </View>
      )}
      {bar}
      {shown.map((section) => {
        const index = sections.indexOf(section)
        return (
          <View key={section.record.id ?? index}>
            <PageSection
              section={section}
              onRetry={() => void load(index)}
              onLoad={(replaced) => change(index, { load: replaced })}
            />
          </View>
        )
      })}
    </KeptScroll>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: palette.ground },
  form: { backgroundColor: palette.card },
  sections: { width: '100%', maxWidth: pageWidth, alignSelf: 'center', gap: space.m, paddingBottom: space.xxl },
})
