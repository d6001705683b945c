import { useMemo, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Fonts } from '@/core/config'
import { monthNames } from '@/core/dates'
import { translate, useLanguage } from '@/core/language'
import { lazyPart, palette, space, Txt } from '@/core/ui'
import { escaped } from '@/core/values'

interface Props {
  /** An ECharts option as the server sends it. */
  option: unknown
  height: number
  /** What it shows, for those who cannot see it. */
  label?: string
}

const load = () => import('./ChartPage')
const ChartPage = lazyPart(load)

/** Begins to load what draws charts: a screen that will need it still waits for its data. */
export const prepareCharts = () => {
  load().catch(() => {})
}

/** What a chart says beside its option: months along an axis, and the tools that the option may offer. */
const chartWords = () => {
  const month = monthNames.map(translate)
  const tool = (name: string) => translate(`chart.${name}`)
  const tools = (...names: string[]) => ({ title: Object.fromEntries(names.map((name) => [name, tool(name)])) })
  return {
    time: { month, monthAbbr: month.map((name) => (/^\d/.test(name) ? name : name.slice(0, 3))) },
    toolbox: {
      saveAsImage: { title: tool('save') },
      restore: { title: tool('restore') },
      // The library puts these into the page as markup, and companies have dictionaries of their own.
      dataView: { title: tool('data'), lang: [tool('data'), translate('close'), translate('refresh')].map(escaped) },
      dataZoom: tools('zoom', 'back'),
      magicType: tools('line', 'bar', 'stack', 'tiled'),
    },
  }
}

/** A chart as the server describes it. One that cannot be drawn says so in its own place. */
export const EChart = ({ option, height, label }: Props) => {
  const language = useLanguage()
  const words = useMemo(chartWords, [language])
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
          words={words}
          onFailure={async () => setFailed(text)}
          // Android's page would keep every touch from the one around it.
          dom={{ scrollEnabled: false, nestedScrollEnabled: false, style: { height } }}
        />
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  failure: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: space.l },
  text: { color: palette.soft, textAlign: 'center' },
})
