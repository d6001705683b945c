import { useState } from 'react'
import { StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native'
import Svg, { Circle } from 'react-native-svg'
import { fieldLabel } from '@/controls/field'
import { Colors, FontSize, Sizes } from '@/core/config'
import { setWidth } from '@/core/sizes'
import type { Dict, FieldMeta } from '@/core/types'
import { onTint, Press, palette, radius, shadow, space, Txt, useInk } from '@/core/ui'
import { colourIn } from '@/core/values'
import type { ChartProps } from './progress'
import { type Point, percentOf, slicesOf, spokenChart, withPercent } from './series'

const colours = ['#377CD6', '#36C09A', '#FDC144', '#F4586D', '#7C5CC4', '#4CD0FF', '#E08A1E', '#8FA3BA']
/** Further parts are dark, each far from its neighbours: no colour means two things. */
const colourAt = (index: number) => colours[index] ?? `hsl(${Math.round(index * 137.5) % 360}, 60%, 32%)`

interface ArcsProps {
  points: Point[]
  size: number
  thickness: number
  onPress?: (index: number) => void
}

/** The parts of a whole as arcs; as thick as half its size it is a pie. */
export const Arcs = ({ points, size, thickness, onPress }: ArcsProps) => {
  const middle = (size - thickness) / 2
  const length = 2 * Math.PI * middle
  // A loss is no part of a whole: it would make the others larger than they are. Where all are losses, they are the whole.
  const sign = points.some(({ value }) => value > 0) ? 1 : -1
  const parts = points.map(({ value }) => Math.max(0, sign * value))
  const whole = parts.reduce((sum, part) => sum + part, 0)
  let start = 0
  return (
    <Svg
      width={size}
      height={size}
      {...(points.length ? { role: 'img', 'aria-label': spokenChart(points) } : { 'aria-hidden': true })}
    >
      {points.map(({ color }, index) => {
        const part = whole ? (parts[index] / whole) * length : 0
        // Neighbours may have one colour.
        const drawn = points.length > 1 ? Math.max(0, part - 2) : part
        const offset = -start
        start += part
        return (
          <Circle
            key={index}
            cx={size / 2}
            cy={size / 2}
            r={middle}
            fill="none"
            stroke={color ?? colourAt(index)}
            strokeWidth={thickness}
            strokeDasharray={[drawn, length - drawn]}
            strokeDashoffset={offset}
            rotation={-90}
            origin={[size / 2, size / 2]}
            onPress={onPress && (() => onPress(index))}
          />
        )
      })}
    </Svg>
  )
}

const Legend = ({ points, chosen, choose }: { points: Point[]; chosen?: number; choose?: (index: number) => void }) => (
  <View style={styles.legend}>
    {points.map(({ label, value, color }, index) => {
      const entry = (
        <>
          <View style={[styles.dot, { backgroundColor: color ?? colourAt(index) }]} />
          <Txt kind="small" style={[styles.name, { color: index === chosen ? palette.ink : palette.soft }]}>
            {choose ? label : `${value.toLocaleString('en-US')} ${label}`}
          </Txt>
        </>
      )
      return choose ? (
        <Press key={index} style={styles.entry} onPress={() => choose(index)}>
          {entry}
        </Press>
      ) : (
        <View key={index} style={styles.entry}>
          {entry}
        </View>
      )
    })}
  </View>
)

export const PieCharts = ({ item, value }: ChartProps) => {
  const points = slicesOf(value, item)
  return (
    <View style={styles.pie}>
      <Arcs points={points} size={180} thickness={90} />
      <Legend points={points} />
    </View>
  )
}

/** A ring with the chosen part's name in it. */
export const PiechartNew = ({ item, value }: ChartProps) => {
  const [chosen, choose] = useState<number>()
  const points = slicesOf(value, item)
  const part = chosen === undefined ? undefined : points[chosen]
  const amount = part?.value.toLocaleString('en-US') ?? ''
  return (
    <View style={styles.ring}>
      <Legend points={points} chosen={chosen} choose={choose} />
      <View>
        <Arcs points={points} size={180} thickness={20} onPress={choose} />
        {part ? (
          <View pointerEvents="none" style={styles.inside}>
            <Txt kind="title" style={inRing(amount, 128, { fontSize: FontSize[22] })}>
              {amount}
            </Txt>
            <Txt kind="label">{part.label}</Txt>
          </View>
        ) : null}
      </View>
    </View>
  )
}

/** The row's own, as dark as its texts are in it: as a ground it may be too light for a line. */
const colourOf = ({ rowcolor }: Dict, otherwise: string): string => {
  const colour = colourIn(typeof rowcolor === 'object' ? rowcolor?.backgroundColor : rowcolor)
  return colour ? onTint(colour) : otherwise
}

interface GaugeProps {
  item: FieldMeta
  percent: number
  color: string
  width: number
  height: number
}

const roundOf = ({ radius, strokeWidth }: FieldMeta, width: number, height: number) =>
  Math.min(Number(radius) || setWidth(10.26), (Math.min(width, height) - (Number(strokeWidth) || 5)) / 2)

const Gauge = ({ item, percent, color, width, height }: GaugeProps) => {
  const stroke = Number(item.strokeWidth) || 5
  const round = roundOf(item, width, height)
  const length = 2 * Math.PI * round
  const drawn = useInk({ color })?.color ?? color
  const circle = { cx: width / 2, cy: height / 2, r: round, fill: 'none', stroke: drawn, strokeWidth: stroke }
  return (
    <Svg width={width} height={height} role="progressbar" aria-label={fieldLabel(item)} aria-valuenow={percent}>
      <Circle {...circle} strokeOpacity={0.2} />
      {percent > 0 ? (
        <Circle
          {...circle}
          strokeLinecap="round"
          strokeDasharray={[(Math.min(100, percent) / 100) * length, length]}
          rotation={-90}
          origin={[width / 2, height / 2]}
        />
      ) : null}
    </Svg>
  )
}

/** What stands in a ring stays in it: a long text is written smaller. */
const inRing = (text: string, room: number, own: TextStyle): TextStyle => {
  const { fontSize = 16 } = own
  const size = Math.max(8, Math.min(fontSize, room / (text.length * 0.62)))
  return {
    ...own,
    maxWidth: room,
    textAlign: 'center',
    ...(size < fontSize && { fontSize: size, lineHeight: size * 1.2 }),
  }
}

export const CircleChartInsideValue = ({ item, value, record }: ChartProps) => {
  const width = Number(item.width) || setWidth(25)
  const height = Number(item.height) || Sizes[95]
  const shown = String(item.showPercent) === '0' ? String(value || 0) : withPercent(value)
  const label = String(item.labelShow) === '0' ? '' : fieldLabel(item)
  const room = roundOf(item, width, height) * 2 - (Number(item.strokeWidth) || 5) - space.s
  return (
    <View style={item.containerStyles}>
      <View style={[{ width, height }, item.chartContainerStyle]}>
        <Gauge
          item={item}
          percent={percentOf(value || 0, 1)}
          color={colourOf(record, Colors.DEFAULT_COLOR)}
          width={width}
          height={height}
        />
        <View pointerEvents="none" style={styles.inside}>
          <Txt kind="heading" style={inRing(shown, room, item.valueStyle ?? {})}>
            {shown}
          </Txt>
          {label ? (
            <Txt kind="small" numberOfLines={1} style={inRing(label, room * 0.9, { fontSize: FontSize[12] })}>
              {label}
            </Txt>
          ) : null}
        </View>
      </View>
    </View>
  )
}

export const CircleChartBottomValue = ({ item, value, record }: ChartProps) => {
  const width = Number(item.width) || setWidth(24)
  const height = Number(item.height) || Sizes[95]
  const shown = withPercent(value)
  return (
    <View style={[styles.card, item.containerStyles as ViewStyle]}>
      <View style={{ width, height }}>
        <Gauge
          item={item}
          percent={percentOf(value)}
          color={colourOf(record, Colors.DEFAULT_COLOR)}
          width={width}
          height={height}
        />
        <View pointerEvents="none" style={styles.inside}>
          <Txt kind="heading" style={inRing(shown, 2 * roundOf(item, width, height) - space.m, {})}>
            {shown}
          </Txt>
        </View>
      </View>
      <Txt kind="small">{fieldLabel(item)}</Txt>
    </View>
  )
}

const styles = StyleSheet.create({
  pie: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'center', gap: space.l },
  ring: { minHeight: 250, alignItems: 'center', justifyContent: 'center', gap: space.m, backgroundColor: '#fff' },
  legend: { flexDirection: 'row', flexWrap: 'wrap', flexShrink: 1, justifyContent: 'center', gap: space.s },
  entry: { maxWidth: '100%', flexDirection: 'row', alignItems: 'center', gap: space.xs, paddingVertical: space.xs },
  name: { flexShrink: 1 },
  dot: { width: 10, height: 10, borderRadius: 5 },
  inside: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', padding: space.s },
  card: {
    width: '33%',
    alignItems: 'center',
    padding: Sizes[10],
    marginTop: Sizes[30],
    borderRadius: radius.m,
    backgroundColor: palette.card,
    ...shadow.card,
  },
})
