/*
 * Shows one chosen template with a set of cases. The address hash gives the first choice and the
 * way of showing; after that the chosen name lives in state, while the way is read from the hash
 * at each render. Name leads to template, template and way lead to cases, which go below each
 * other, or the first alone fills the window.
 */
import { useMemo, useState } from 'react'
import { ScrollView, View } from 'react-native'
import '@/dataview'
import { palette } from '@/core/ui'
import { asList } from '@/core/values'
import { type HardCase, hardCases } from './hardCases'
import { CaseTitle, TemplateChoice } from './parts'
import { SampleView } from './SampleView'
import type { Sample } from './sample'
import { samplesOf, shownTemplates } from './samples'

/** As many rows as wanted, in place of the few of a sample. */
const withRows = (sample: Sample, count: number): Sample => {
  // Rows repeat in turn with new ids: three rows and a count of 5 give rows 0, 1, 2, 0, 1 with ids
  // 0 to 4, so no id occurs twice. A count of 0 returns the sample itself.
  const rows = asList(sample.data)
  const data = Array.from({ length: count }, (_, index) => ({ ...rows[index % rows.length], id: `${index}` }))
  return count ? { ...sample, data } : sample
}

/**
 * Every template with believable records, without any, and with very long ones. "…/NAME/hard" tries everything else,
 * "…/NAME/screen" fills the window, "…/NAME/screen/10000" with so many rows.
 */
export const TemplatesPage = () => {
  const templates = useMemo(shownTemplates, [])
  // Splits '#/page/NAME/screen/10000' at its slashes and passes over the first two parts. Without
  // a hash the rest is undefined and the first template is taken.
  const [, , wanted, way, count] = (globalThis.location?.hash ?? '').split('/')
  const [name, choose] = useState(wanted || templates[0].name)
  const shown = templates.find((each) => each.name === name) ?? templates[0]
  const cases = useMemo(
    (): HardCase[] => (way === 'hard' ? hardCases(shown) : samplesOf(shown).map((sample) => ({ sample }))),
    [shown, way],
  )
  // A count that is no number becomes 0, which keeps the sample's own rows.
  const screen = useMemo(() => withRows(cases[0].sample, Number(count) || 0), [cases, count])
  const { backgroundColor = 'transparent' } = shown.template.bodyStyle ?? {}
  const page = backgroundColor !== 'transparent' ? backgroundColor : shown.isList ? palette.ground : palette.card
  if (way === 'screen') {
    return (
      <View style={{ flex: 1, backgroundColor: page }}>
        <SampleView isScreen sample={screen} />
      </View>
    )
  }
  return (
    <ScrollView style={{ backgroundColor: page }}>
      <TemplateChoice names={templates.map((each) => each.name)} chosen={shown.name} onChoose={choose} />
      {cases.map(({ sample, offers }) => (
        <View key={`${shown.name} ${sample.name}`} testID={`case-${sample.name}`}>
          <CaseTitle text={sample.name} />
          <SampleView sample={sample} offers={offers} />
        </View>
      ))}
    </ScrollView>
  )
}
