import { useMemo, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Fonts } from '@/core/config'
import { translate } from '@/core/language'
import { later, palette, space, Txt } from '@/core/ui'

interface Props {
  /** An ECharts option as the server sends it. */
  option: unknown
  height: number
  /** What it shows, for those who cannot see it. */
  label?: string
}

const load = () => import('./ChartPage')
const ChartPage = later(load)

/** Begins to load what draws charts: a screen that will need it still waits for its data. */
export const prepareCharts = () => {
  load().catch(() => {})
}

/** A chart as the server describes it. One that cannot be drawn says so in its own place. */
export const EChart = ({ option, height, label }: Props) => {
  const text = useMemo(() => JSON.stringify(option) ?? '', [option])
  const [failed, setFailed] = useState<string>()
  return (
    <View role="img" aria-label={label} style={{ height }}>
      {failed === text ? (
        <View style={styles.failure}>
          <Txt style={styles.text}>{translate('chartBroken')}</Txt>
        </View>
      ) : (
        <ChartPage
          option={text}
          height={height}
          font={Fonts.nunito}
          onFailure={async () => setFailed(text)}
          dom={{ scrollEnabled: false, style: { height } }}
        />
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  failure: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: space.l },
  text: { color: palette.soft, textAlign: 'center' },
})
