import { useState } from 'react'
import { StyleSheet, useWindowDimensions, View, type ViewStyle } from 'react-native'
import Svg, { Circle, G, Line, Path, Rect, Text as SvgText } from 'react-native-svg'
import { fieldLabel } from '@/controls/field'
import { Colors, Fonts, Sizes } from '@/core/config'
import { setWidth } from '@/core/sizes'
import type { Dict, FieldMeta } from '@/core/types'
import { Press, palette, radius, shadow, space, Txt } from '@/core/ui'
import type { ChartProps } from './progress'
import { daysOf, type Point, percentOf, pointsOf, scaleOf, slicesOf } from './series'

const height = 220
const colours = ['#377CD6', '#36C09A', '#FDC144', '#F4586D', '#7C5CC4', '#4CD0FF', '#E08A1E', '#8FA3BA']
const text = { fontFamily: Fonts.nunito, fontSize: 10, fill: palette.soft }

/** Draws in the width that its place leaves. */
const Wide = ({ draw }: { draw: (width: number) => React.ReactNode }) => {
  const wanted = Math.min(setWidth(90), useWindowDimensions().width - 2 * space.l)
  const [room, setRoom] = useState(wanted)
  return (
    <View style={styles.wide} onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout.width)}>
      {draw(Math.min(wanted, room))}
    </View>
  )
}

/** What the chart shows, for who does not see it. */
const spoken = (points: Point[]) => points.map(({ label, value }) => `${label}: ${value}`).join(', ')

interface AxisProps {
  points: Point[]
  /** What stands around the figures of the axis. */
  signs?: [before: string, after: string]
  draw: (place: { x: (index: number) => number; y: (value: number) => number; step: number }) => React.ReactNode
}

/** The frame of line and bar charts: figures at the left, labels below as far as there is room for them. */
const AxesIn = ({ points, width, signs = ['', ''], draw }: AxisProps & { width: number }) => {
  const [left, bottom, top] = [44, 24, 10]
  const scale = scaleOf(Math.max(...points.map(({ value }) => value)))
  const highest = scale.at(-1)!
  const step = (width - left - 8) / Math.max(1, points.length)
  const x = (index: number) => left + step * (index + 0.5)
  const y = (value: number) => top + (height - top - bottom) * (1 - Math.max(0, value) / highest)
  const every = Math.ceil(54 / step)
  const figure = (value: number) => signs[0] + value.toLocaleString('en-US') + signs[1]
  return (
    <Svg width={width} height={height} role="img" aria-label={spoken(points)}>
      {scale.map((value) => (
        <G key={value}>
          <Line x1={left} x2={width} y1={y(value)} y2={y(value)} stroke={palette.line} strokeWidth={1} />
          <SvgText {...text} x={left - 6} y={y(value) + 3} textAnchor="end">
            {figure(value)}
          </SvgText>
        </G>
      ))}
      {points.map(({ label }, index) =>
        index % every ? null : (
          <SvgText key={index} {...text} x={x(index)} y={height - 8} textAnchor="middle">
            {label.slice(0, 10)}
          </SvgText>
        ),
      )}
      {draw({ x, y, step })}
    </Svg>
  )
}

const Axes = (props: AxisProps) => <Wide draw={(width) => <AxesIn {...props} width={width} />} />

const amounts: [string, string] = ['$', 'k']

const lineChart =
  (isCurved: boolean) =>
  ({ item, value }: ChartProps) => {
    const points = pointsOf(value, item)
    if (!points.length) return null
    const accent = Colors.DEFAULT_COLOR
    return (
      <View style={isCurved ? styles.curved : undefined}>
        <Axes
          points={points}
          signs={isCurved ? amounts : undefined}
          draw={({ x, y, step }) => {
            const places = points.map(({ value }, index) => [x(index), y(value)])
            const path = places.map(([px, py], index) => {
              if (!index) return `M${px},${py}`
              const [bx, by] = places[index - 1]
              return isCurved ? `C${bx + step / 2},${by} ${px - step / 2},${py} ${px},${py}` : `L${px},${py}`
            })
            return (
              <>
                <Path d={path.join('')} stroke={accent} strokeWidth={2.5} fill="none" />
                {places.map(([cx, cy], index) => (
                  <Circle key={index} cx={cx} cy={cy} r={5} fill={accent} stroke="#fff" strokeWidth={2} />
                ))}
              </>
            )
          }}
        />
      </View>
    )
  }
export const LineChart = lineChart(false)
export const BezierLineChart = lineChart(true)

export const BarCharts = ({ item, value }: ChartProps) => {
  const points = pointsOf(value, item)
  if (!points.length) return null
  return (
    <Axes
      points={points}
      signs={amounts}
      draw={({ x, y, step }) => {
        const bar = Math.min(32, step * 0.6)
        return points.map(({ value }, index) => (
          <Rect
            key={index}
            x={x(index) - bar / 2}
            y={y(value)}
            width={bar}
            height={y(0) - y(value)}
            rx={3}
            fill={Colors.DEFAULT_COLOR}
          />
        ))
      }}
    />
  )
}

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
  const whole = points.reduce((sum, { value }) => sum + value, 0)
  let start = 0
  return (
    <Svg width={size} height={size} role="img" aria-label={spoken(points)}>
      {points.map(({ value, color }, index) => {
        const part = whole ? (value / whole) * length : 0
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
            stroke={color ?? colours[index % colours.length]}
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
          <View style={[styles.dot, { backgroundColor: color ?? colours[index % colours.length] }]} />
          <Txt kind="small" style={{ color: index === chosen ? palette.ink : palette.soft }}>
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

export const PieCharts = ({ value }: ChartProps) => {
  const points = slicesOf(value)
  return (
    <View style={styles.pie}>
      <Arcs points={points} size={180} thickness={90} />
      <Legend points={points} />
    </View>
  )
}

/** A ring with the chosen part's name in it. */
export const PiechartNew = ({ value }: ChartProps) => {
  const [chosen, choose] = useState<number>()
  const points = slicesOf(value)
  const part = chosen === undefined ? undefined : points[chosen]
  return (
    <View style={styles.ring}>
      <Legend points={points} chosen={chosen} choose={choose} />
      <View>
        <Arcs points={points} size={180} thickness={20} onPress={choose} />
        {part ? (
          <View pointerEvents="none" style={styles.inside}>
            <Txt kind="title">{part.value.toLocaleString('en-US')}</Txt>
            <Txt kind="label">{part.label}</Txt>
          </View>
        ) : null}
      </View>
    </View>
  )
}

/** How much there was on each of the last 105 days: a column for a week. */
export const ContriButrionGraphs = ({ value }: ChartProps) => {
  const days = daysOf(value, 105)
  const most = Math.max(1, ...days.map(({ count }) => count))
  const drawIn = (size: number) => (
    <Svg width={size * 15} height={size * 7}>
      {days.map(({ date, count }, index) => (
        <Rect
          key={date}
          x={Math.floor(index / 7) * size}
          y={(index % 7) * size}
          width={size - 3}
          height={size - 3}
          rx={3}
          fill={`rgba(105, 155, 247, ${count ? 0.3 + (0.7 * count) / most : 0.12})`}
        />
      ))}
    </Svg>
  )
  return <Wide draw={(width) => drawIn(Math.floor(width / 15))} />
}

const colourOf = ({ rowcolor }: Dict, otherwise: string): string => {
  const colour = typeof rowcolor === 'object' ? rowcolor?.backgroundColor : rowcolor
  return /^#[0-9a-f]{6}$/i.test(colour) ? colour : otherwise
}

interface GaugeProps {
  item: FieldMeta
  percent: number
  color: string
  width: number
  height: number
}

const Gauge = ({ item, percent, color, width, height }: GaugeProps) => {
  const stroke = Number(item.strokeWidth) || 5
  const round = Math.min(Number(item.radius) || setWidth(10.26), (Math.min(width, height) - stroke) / 2)
  const length = 2 * Math.PI * round
  const circle = { cx: width / 2, cy: height / 2, r: round, fill: 'none', stroke: color, strokeWidth: stroke }
  return (
    <Svg width={width} height={height} role="progressbar" aria-label={fieldLabel(item)} aria-valuenow={percent}>
      <Circle {...circle} strokeOpacity={0.2} />
      <Circle
        {...circle}
        strokeLinecap="round"
        strokeDasharray={[(Math.min(100, Math.max(0, percent)) / 100) * length, length]}
        rotation={-90}
        origin={[width / 2, height / 2]}
      />
    </Svg>
  )
}

export const CircleChartInsideValue = ({ item, value, record }: ChartProps) => {
  const width = Number(item.width) || setWidth(25)
  const height = Number(item.height) || Sizes[95]
  const shown = `${value || 0}${String(item.showPercent) === '0' ? '' : '%'}`
  return (
    <View style={item.containerStyles}>
      <View style={[{ width, height }, item.chartContainerStyle]}>
        <Gauge
          item={item}
          percent={percentOf(value, 1)}
          color={colourOf(record, Colors.DEFAULT_COLOR)}
          width={width}
          height={height}
        />
        <View pointerEvents="none" style={styles.inside}>
          <Txt kind="heading" style={item.valueStyle}>
            {shown}
          </Txt>
          {String(item.labelShow) === '0' ? null : (
            <Txt kind="small" numberOfLines={1}>
              {fieldLabel(item)}
            </Txt>
          )}
        </View>
      </View>
    </View>
  )
}

export const CircleChartBottomValue = ({ item, value, record }: ChartProps) => {
  const width = Number(item.width) || setWidth(24)
  const height = Number(item.height) || Sizes[95]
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
          <Txt kind="heading">{`${value ?? 0}%`}</Txt>
        </View>
      </View>
      <Txt kind="small">{fieldLabel(item)}</Txt>
    </View>
  )
}

const styles = StyleSheet.create({
  wide: { alignSelf: 'stretch' },
  curved: { marginTop: 20, borderRadius: 16, overflow: 'hidden' },
  pie: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'center', gap: space.l },
  ring: { minHeight: 250, alignItems: 'center', justifyContent: 'center', gap: space.m, backgroundColor: '#fff' },
  legend: { flexDirection: 'row', flexWrap: 'wrap', flexShrink: 1, justifyContent: 'center', gap: space.s },
  entry: { flexDirection: 'row', alignItems: 'center', gap: space.xs, paddingVertical: space.xs },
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
