import { StyleSheet, View, type ViewStyle } from 'react-native'
import { fieldLabel } from '@/controls/field'
import { Colors } from '@/core/config'
import { translate } from '@/core/language'
import { heightPixel } from '@/core/sizes'
import type { Dict, FieldMeta } from '@/core/types'
import { palette, Txt } from '@/core/ui'
import { colourIn } from '@/core/values'
import { percentOf, shareOf } from './series'

export interface ChartProps {
  item: FieldMeta
  /** The value at the field's path, and the record around it. */
  value: unknown
  record: Dict
}

interface BarProps {
  item: FieldMeta
  percent: number
  color?: string
  track?: ViewStyle
  bar?: ViewStyle
}

const Bar = ({ item, percent, color, track, bar }: BarProps) => (
  <View
    role="progressbar"
    aria-label={fieldLabel(item) || translate('progress')}
    aria-valuenow={Math.round(percent)}
    aria-valuemin={0}
    aria-valuemax={100}
    style={[styles.track, track]}
  >
    <View
      style={[
        styles.bar,
        { width: `${Math.max(0, percent)}%`, backgroundColor: colourIn(color) ?? Colors.DEFAULT_COLOR },
        bar,
      ]}
    />
  </View>
)

export const ProgressLine = ({ item, value, record }: ChartProps) => (
  <Bar item={item} percent={percentOf(value)} color={record.lineColor} />
)

/** "3/4": so many of so many. */
export const ProgressLine2 = ({ item, value, record }: ChartProps) => (
  <View style={[{ marginTop: heightPixel(40) }, item.mainStyle]}>
    <View style={styles.ends}>
      <Txt kind="label" style={[styles.name, item.labelStyle]}>
        {fieldLabel(item)}
      </Txt>
      <Txt kind="label" style={[styles.shown, item.valueStyle]}>
        {String(value ?? '')}
      </Txt>
    </View>
    <Bar
      item={item}
      percent={shareOf(value)}
      color={record.lineColor}
      track={item.lineContainerStyle}
      bar={item.lineStyle}
    />
  </View>
)

export const ProgressLine3 = ({ item, value, record }: ChartProps) => (
  <View style={[styles.beside, item.containerStyle]}>
    <View style={styles.grow}>
      <Bar item={item} percent={percentOf(value)} color={record.wfmstatuscolor} />
    </View>
    <Txt kind="label" style={[{ color: palette.ink }, item.valueStyle]}>
      {String(value ?? '')}
    </Txt>
  </View>
)

const styles = StyleSheet.create({
  track: {
    alignSelf: 'stretch',
    height: heightPixel(10),
    marginVertical: 10,
    borderRadius: 10,
    overflow: 'hidden',
    backgroundColor: '#E6EAEF',
  },
  bar: { height: '100%', borderRadius: 10 },
  ends: { flexDirection: 'row', justifyContent: 'space-between', gap: 10 },
  name: { flexShrink: 0, maxWidth: '60%' },
  shown: { flexShrink: 1, textAlign: 'right' },
  beside: { marginTop: heightPixel(10), flexDirection: 'row', alignItems: 'center', gap: 10 },
  grow: { flex: 1 },
})
