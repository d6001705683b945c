import { useMemo, useState } from 'react'
import { ScrollView, View } from 'react-native'
import '@/controls'
import { recordPlace } from '@/controls/field'
import { Colors } from '@/core/config'
import { palette } from '@/core/ui'
import { DataViewConfigTransform, DataViewScreen, type ListHost, type RowAction } from '@/dataview'
import { allTemplates, type WidgetTemplate } from '@/themes'
import { CaseTitle, TemplateChoice } from './parts'
import { casesOf, columnsOf, type RowCase } from './rowCases'

const templates = allTemplates().filter(([, { type, showFields }]) => type && showFields?.length)

const action = (label: string, icon: string, color: string): RowAction => ({ label, icon, color, run: () => {} })
const actions = [
  action('Засах', 'pencil', Colors.DEFAULT_COLOR),
  action('Устгах', 'trash', palette.danger),
  action('Төлөв', 'exchange-alt', palette.success),
]

const Rows = ({ widget, sample }: { widget: WidgetTemplate; sample: RowCase }) => {
  const { config, host } = useMemo(() => {
    const config = DataViewConfigTransform({
      meta_group_grid_options_mobile: {},
      meta_group_link_mobile: {},
      meta_group_config_mobile: columnsOf(widget, sample.columns),
    })!
    const host: ListHost = {
      placeOf: (row) => recordPlace(row, { kind: 'listRow', config: () => config }),
      press: () => {},
      actions: actions.slice(0, sample.actions ?? 0),
      ...(sample.ticks && { tick: () => {} }),
    }
    return { config: { ...config, widget }, host }
  }, [widget, sample])
  return <DataViewScreen config={config} value={sample.rows} host={host} height="auto" />
}

/** Every template of a list with all that a server may send: nothing at all, far too much, pictures that are gone. */
export const RowsPage = () => {
  const [name, setName] = useState(() => window.location.hash.split('/')[2] || templates[0][0])
  const widget = templates.find(([each]) => each === name)?.[1] ?? templates[0][1]
  const cases = useMemo(() => casesOf(widget), [widget])
  return (
    <ScrollView style={{ backgroundColor: widget.bodyStyle?.backgroundColor ?? palette.ground }}>
      <TemplateChoice names={templates.map(([each]) => each)} chosen={name} onChoose={setName} />
      {cases.map((sample) => (
        <View key={`${name} ${sample.name}`} testID={`case-${sample.name}`}>
          <CaseTitle text={sample.name} />
          <Rows widget={widget} sample={sample} />
        </View>
      ))}
    </ScrollView>
  )
}
