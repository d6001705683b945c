import { useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { Fonts } from '@/core/config'
import { barInk, gutter, Header, Icon, lazyPart, Press, palette, Txt } from '@/core/ui'
import { closeRoute } from '@/shell/back'

const kinds = ['Line', 'Pie', 'Bar', 'Scatter', 'Radar', 'Graph', 'Tree', 'Sunburst', 'Parallel', 'Funnel', 'Gauge']
const SampleCharts = lazyPart(() => import('./charts/SampleCharts'))

/** What the chart view can draw: a list of kinds, and the samples of the one that was pressed. */
export const ChartExample = () => {
  const [kind, setKind] = useState<string>()
  return (
    <View role="main" style={styles.screen}>
      <Header
        title="Chart Example"
        renderLeft={() => <Icon name="arrow-left" color={barInk()} />}
        onPressLeft={() => (kind ? setKind(undefined) : closeRoute())}
      />
      {kind ? (
        <View style={styles.charts}>
          <SampleCharts kind={kind} dom={{ style: styles.charts }} />
        </View>
      ) : (
        <ScrollView>
          {kinds.map((name) => (
            <Press key={name} style={styles.kind} onPress={() => setKind(name)}>
              <Txt style={styles.name}>{name}</Txt>
            </Press>
          ))}
        </ScrollView>
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, paddingBottom: 40, backgroundColor: palette.card },
  charts: { flex: 1 },
  kind: { padding: gutter, borderBottomWidth: StyleSheet.hairlineWidth, borderColor: palette.soft },
  name: { fontFamily: Fonts.nunitoBold, color: palette.ink },
})
