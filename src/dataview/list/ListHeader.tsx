import { ScrollView, StyleSheet, View } from 'react-native'
import { fieldLabel } from '@/controls/field'
import { heightPixel, setWidth } from '@/core/sizes'
import { Txt } from '@/core/ui'
import { isOn } from '@/core/values'
import type { SharedByRows } from './sharedByRows'

/** Themes whose rows are lines of a table: their templates say how the columns' names look above them. */
const tables = ['DV_theme1', 'DV_theme8']

/** What stands above the rows and scrolls with them: the names of their columns, or a title. */
export const ListHeader = ({ list }: { list: SharedByRows }) => {
  const { mainConfig, widget, config: columns } = list
  if (!isOn(mainConfig.isDataView)) return null
  if (tables.includes(mainConfig.Style?.mobiletheme)) {
    if (!widget.titleStyle) return null
    const cell = columns.length > 4 ? { width: setWidth(25) } : styles.cell
    return (
      <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.names}>
        {columns.map((column, index) => (
          <View key={index} style={cell}>
            <Txt kind="label" style={[styles.name, widget.titleStyle]}>
              {fieldLabel(column)}
            </Txt>
          </View>
        ))}
      </ScrollView>
    )
  }
  const { showTitleOnList, listTitle = '' } = mainConfig.jsonConfig ?? {}
  if (!isOn(showTitleOnList)) return null
  return (
    <Txt kind="heading" role="heading" style={styles.title}>
      {listTitle}
    </Txt>
  )
}

const styles = StyleSheet.create({
  names: { flexGrow: 1 },
  cell: { flex: 1 },
  name: { textAlign: 'center' },
  title: { fontSize: 18, marginTop: heightPixel(20), marginBottom: heightPixel(10) },
})
