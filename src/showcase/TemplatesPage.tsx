import { useMemo, useState } from 'react'
import { ScrollView, View } from 'react-native'
import '@/dataview'
import { palette } from '@/core/ui'
import { DataViewConfigTransform } from '@/dataview'
import { CaseTitle, TemplateChoice } from './parts'
import { casesOf, columnsOf } from './rowCases'
import { SampleView } from './SampleView'
import type { Sample } from './sample'
import { type ShownTemplate, samplesOf, shownTemplates } from './templateSamples'

/** All that a server may send for the rows of a list: nothing at all, far too much, pictures that are gone. */
const hardCases = ({ template }: ShownTemplate) =>
  casesOf(template).map(({ name, rows, columns, ...offers }) => {
    const metadata = { meta_group_grid_options_mobile: {}, meta_group_link_mobile: {} }
    const meta_group_config_mobile = columnsOf(template, columns)
    const config = { ...DataViewConfigTransform({ ...metadata, meta_group_config_mobile })!, widget: template }
    return { sample: { name, config, data: rows } satisfies Sample, offers }
  })

/** Every template with believable records, without any, and with very long ones. "…/hard" tries everything else, "…/screen" fills the window. */
export const TemplatesPage = () => {
  const templates = useMemo(shownTemplates, [])
  const [, , wanted, hard] = (globalThis.location?.hash ?? '').split('/')
  const [name, choose] = useState(wanted || templates[0].name)
  const shown = templates.find((each) => each.name === name) ?? templates[0]
  const cases = useMemo(
    () =>
      hard === 'hard' && shown.isList
        ? hardCases(shown)
        : samplesOf(shown).map((sample) => ({ sample, offers: undefined })),
    [shown, hard],
  )
  const { backgroundColor = 'transparent' } = shown.template.bodyStyle ?? {}
  const page = backgroundColor !== 'transparent' ? backgroundColor : shown.isList ? palette.ground : palette.card
  if (hard === 'screen') {
    return (
      <View style={{ flex: 1, backgroundColor: page }}>
        <SampleView isScreen sample={cases[0].sample} />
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
