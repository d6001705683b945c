import { useMemo } from 'react'
import { StyleSheet, View } from 'react-native'
import { PlaceContext, usePlace, useWatched } from '@/controls/field'
import { translate, useLanguage } from '@/core/language'
import { palette, space, Txt } from '@/core/ui'
import { checkTypeAndTranslate, isEmpty } from '@/core/values'
import {
  cellName,
  factsOf,
  indicatorsOf,
  type KpiFact,
  type KpiIndicator,
  type KpiPage,
  type KpiTemplateConfig,
  pagesOf,
} from '../../kpi/template'
import { kpiPlace } from '../../places'
import { type FormSession, formOf } from '../../session'
import { FieldCell } from '../FieldCell'
import { pageGutter } from '../FormPage'

/** Long answers want a line of their own. */
const isWide = ({ showtype }: KpiFact) => /^(description|text_editor|calendar|chart)/.test(String(showtype))

const Cell = ({ form, fact, name }: { form: FormSession; fact: KpiFact; name: string }) => {
  const place = useMemo(() => kpiPlace(form, fact, name), [form, fact, name])
  // What a script does to its look is laid over it.
  const field = useMemo(() => ({ ...fact, style: undefined }), [fact])
  return (
    <PlaceContext.Provider value={place}>
      <View style={[styles.cell, isWide(fact) && styles.wide]}>
        <FieldCell field={field} spaced={false} />
      </View>
    </PlaceContext.Provider>
  )
}

/** A page of the grid: each indicator with its cells side by side. */
export const KpiPageView = ({ form, page }: { form: FormSession; page: KpiPage }) => {
  useLanguage()
  const isRefused = useWatched(() => form.isRefused)
  // High cells, and those with a complaint below them, stand beside others from their tops on.
  const lineOf = (indicator: KpiIndicator) => ({
    alignItems: isRefused || factsOf(indicator).some(isWide) ? ('flex-start' as const) : ('flex-end' as const),
  })
  return (
    <View style={styles.page}>
      {isEmpty(page.name) ? null : (
        <Txt kind="heading" role="heading">
          {checkTypeAndTranslate(page.name, translate)}
        </Txt>
      )}
      {indicatorsOf(page).map((indicator, index) => (
        <View
          key={index}
          role="group"
          aria-label={String(checkTypeAndTranslate(indicator.indicatorname, translate))}
          style={[styles.indicator, index > 0 && styles.apart]}
        >
          <Txt>{checkTypeAndTranslate(indicator.indicatorname, translate)}</Txt>
          <View style={[styles.cells, lineOf(indicator)]}>
            {factsOf(indicator).map((fact, at) => (
              <Cell key={fact.id ?? at} form={form} fact={fact} name={cellName(indicator, fact)} />
            ))}
          </View>
        </View>
      ))}
    </View>
  )
}

/** The form's own grid, in the place of the group that keeps its answers. */
export const KpiGroup = () => {
  const form = formOf(usePlace().config())
  const template = useWatched((): KpiTemplateConfig | undefined => form.now.KpiConfig)
  return (
    <View key={template?.id} style={styles.pages}>
      {pagesOf(template).map((page, index) => (
        <KpiPageView key={index} form={form} page={page} />
      ))}
    </View>
  )
}

const styles = StyleSheet.create({
  pages: { gap: space.xl, paddingVertical: space.s },
  page: { paddingHorizontal: pageGutter },
  indicator: { gap: space.m, paddingVertical: space.l },
  apart: { borderTopWidth: StyleSheet.hairlineWidth, borderColor: palette.line },
  cells: { flexDirection: 'row', flexWrap: 'wrap', gap: space.l },
  cell: { flexGrow: 1, flexBasis: 0, minWidth: 96 },
  wide: { minWidth: 220 },
})
