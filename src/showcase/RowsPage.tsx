import { useMemo, useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import '@/controls'
import { recordPlace } from '@/controls/field'
import { Choice } from '@/controls/input'
import { Colors } from '@/core/config'
import { palette, radius, space, Txt, textOn } from '@/core/ui'
import { DataViewConfigTransform, DataViewScreen, type ListHost, type RowAction } from '@/dataview'
import { allTemplates, type WidgetTemplate } from '@/themes'
import { casesOf, columnsOf, type RowCase } from './rowCases'

const templates = allTemplates().filter(([name, { type, showFields }]) => showFields?.length && type && name)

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
      <View style={styles.names} role="radiogroup">
        {templates.map(([each]) => (
          <Choice
            key={each}
            role="radio"
            on={each === name}
            style={[styles.name, each === name && { backgroundColor: Colors.DEFAULT_COLOR }]}
            onPress={() => setName(each)}
          >
            <Txt kind="small" style={each === name && { color: textOn(Colors.DEFAULT_COLOR) }}>
              {each}
            </Txt>
          </Choice>
        ))}
      </View>
      {cases.map((sample) => (
        <View key={`${name} ${sample.name}`} testID={`case-${sample.name}`}>
          <Txt kind="small" style={styles.case}>
            {sample.name}
          </Txt>
          <Rows widget={widget} sample={sample} />
        </View>
      ))}
    </ScrollView>
  )
}

const styles = StyleSheet.create({
  names: { flexDirection: 'row', flexWrap: 'wrap', padding: space.s, backgroundColor: palette.card },
  name: { minHeight: 32, justifyContent: 'center', paddingHorizontal: space.s, borderRadius: radius.round },
  case: { paddingHorizontal: space.s, color: palette.danger },
})
