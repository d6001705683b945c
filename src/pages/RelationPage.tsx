import { useEffect } from 'react'
import { StyleSheet, View } from 'react-native'
import { type BodyProps, loadScreen } from '@/core/screens'
import type { Dict, ScreenConfig } from '@/core/types'
import { AboveKeyboard, KeptScroll, pageWidth, palette, space } from '@/core/ui'
import { isOn } from '@/core/values'
import { DataViewScreen, refreshList } from '@/dataview'
import { FormScreen, formOf, refreshForm } from '@/forms'
import { type IndicatorConfig, type IndicatorRelation, relatedItem } from '@/indicators'
import { OpenSections, relatedSections, type SectionState } from './openSections'
import { PageSection } from './PageSection'
import { dressed, readSection } from './sections'
import { usePageTabs } from './usePageTabs'

const byNumber = (one: Dict, other: Dict) => (Number(one.ordernumber) || 0) - (Number(other.ordernumber) || 0)

const sectionOf = (record: IndicatorRelation): SectionState => ({
  ...readSection(record),
  reloads: true,
  phase: 'waiting',
})

const openRelations = (config: IndicatorConfig) => {
  const sections = [...config.rowsRelationPage].sort(byNumber).map(sectionOf)
  return new OpenSections({ phase: 'shown', sections }, async (section) => {
    const item = relatedItem(section.record, config, formOf(config).data)
    return dressed(await loadScreen({ item, from: 'layoutPage', criteriaDefault: item.defaultData }), section)
  })
}

/** The sections as the user has left them, to come back to the same place. */
const sectionsOf = (config: IndicatorConfig) => {
  const page = relatedSections.get(config) ?? openRelations(config)
  relatedSections.set(config, page)
  return page
}

/** The screen is a page of sections alone. */
const isPage = ({ kpitypeid }: ScreenConfig) => String(kpitypeid) === '2020'
/** Nothing belongs to a record that is not there yet: its sections would show what belongs to all others. */
const hasNone = (config: ScreenConfig) => !isOn(config.isDataView) && !isPage(config) && formOf(config).isNew

/** Brings what is shown anew, each section in its place. */
export const refreshRelations = async (config: ScreenConfig) => {
  const own = isOn(config.isDataView) ? refreshList(config) : refreshForm(config)
  await Promise.all([own, !hasNone(config) && relatedSections.get(config)?.refresh()])
}

/** An indicator's own list or form, and below it the records that are related to it, each relation a section. */
export const RelationPage = (props: BodyProps) => {
  const config = props.config as IndicatorConfig
  const page = sectionsOf(config)
  const { sections } = page.useState()
  const isAlone = hasNone(config)
  useEffect(() => {
    if (!isAlone) void page.open()
  }, [page, isAlone])
  const { shown, bar } = usePageTabs(page, sections)
  const Own = isOn(config.isDataView) ? DataViewScreen : FormScreen
  if (isAlone) return <FormScreen {...props} />
  return (
    <AboveKeyboard>
      <KeptScroll style={styles.screen} contentContainerStyle={styles.sections}>
        {isPage(config) ? null : (
          <View style={Own === FormScreen && styles.form}>
            <Own {...props} height="auto" />
          </View>
        )}
        {bar}
        {shown.map((section) => {
          const index = sections.indexOf(section)
          return (
            <View key={section.record.id ?? index}>
              <PageSection page={page} index={index} section={section} />
            </View>
          )
        })}
      </KeptScroll>
    </AboveKeyboard>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: palette.ground },
  form: { backgroundColor: palette.card },
  sections: { width: '100%', maxWidth: pageWidth, alignSelf: 'center', gap: space.m, paddingBottom: space.xxl },
})
