import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import Svg, { Circle, G, Line, Path, Rect, Text as SvgText } from 'react-native-svg'
import { Colors, Fonts } from '@/core/config'
import { setWidth } from '@/core/sizes'
import { palette, space, useRoom } from '@/core/ui'
import type { ChartProps } from './progress'
import { daysOf, type Point, pointsOf, scaleOf, spokenChart } from './series'

const height = 220
const text = { fontFamily: Fonts.nunito, fontSize: 10, fill: palette.soft }

/** Draws in the width that its place leaves. */
const Wide = ({ draw }: { draw: (width: number) => React.ReactNode }) => {
  const wanted = Math.min(setWidth(90), useRoom().width - 2 * space.l)
  const [room, setRoom] = useState(wanted)
  return (
    <View style={styles.wide} onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout.width)}>
      {draw(Math.min(wanted, room))}
    </View>
  )
}

interface AxisProps {
  points: Point[]
  /** What stands around the figures of the axis. */
  signs?: [before: string, after: string]
  draw: (place: { x: (index: number) => number; y: (value: number) => number; step: number }) => React.ReactNode
}

/** The frame of line and bar charts: figures at the left, labels below as far as there is room for them. */
const AxesIn = ({ points, width, signs = ['', ''], draw }: AxisProps & { width: number }) => {
  const scale = scaleOf(points.map(({ value }) => value))
  const figure = (value: number) => {
    // With the usual three places 0.0005 would be 0.001.
    const written = Math.abs(value) < 1 ? Number(value.toPrecision(12)) : value.toLocaleString('en-US')
    return signs[0] + written + signs[1]
  }
  const left = Math.max(44, 12 + 5.6 * Math.max(...scale.map((value) => figure(value).length)))
  const [lowest, highest] = [scale[0], scale.at(-1)!]
  const step = (width - left - 8) / Math.max(1, points.length)
  const isNumbered = points.every(({ label }) => /\d/.test(label))
  const longest = Math.max(...points.map(({ label }) => label.length))
  // Days are told apart by the last of their ten letters, which need 60 points.
  const every = Math.ceil((isNumbered && longest > 9 ? 61 : 54) / step)
  // Numbered ones go on between two that are written. Nobody can guess a name: where there is no room, all stand upright.
  const isUpright = every > 1 && step >= 12 && !isNumbered
  // The others have the room up to the next one that is written.
  const letters = isUpright ? 13 : Math.max(4, Math.floor((every * step) / 6))
  // Capitals are wider.
  const letter = points.some(({ label }) => /\p{Lu}{3}/u.test(label)) ? 7.5 : 6
  const [bottom, top] = [isUpright ? 10 + letter * Math.min(letters, longest) : 24, 10]
  const x = (index: number) => left + step * (index + 0.5)
  const y = (value: number) => top + (height - top - bottom) * ((highest - value) / (highest - lowest))
  return (
    <Svg width={width} height={height} role="img" aria-label={spokenChart(points)}>
      {scale.map((value) => (
        <G key={value}>
          <Line x1={left} x2={width} y1={y(value)} y2={y(value)} stroke={palette.line} strokeWidth={1} />
          <SvgText {...text} x={left - 6} y={y(value) + 3} textAnchor="end">
            {figure(value)}
          </SvgText>
        </G>
      ))}
      {points.map(({ label }, index) => {
        const written = label.length > letters ? `${label.slice(0, letters - 1)}…` : label
        // Without its last digit, a day would be another one: at the edge it moves inwards, as far as the one before lets it.
        const half = 2.7 * written.length
        const whole = Math.min(x(index), width - half)
        const isTight = whole - half < x(index - every) + half + 4
        if ((index % every || isTight) && !isUpright) return null
        const [px, py] = isUpright ? [x(index) + 3, height - bottom + 6] : [whole, height - 8]
        return (
          <SvgText
            key={index}
            {...text}
            x={px}
            y={py}
            textAnchor={isUpright ? 'end' : 'middle'}
            {...(isUpright && { rotation: -90, origin: [px, py] })}
          >
            {written}
          </SvgText>
        )
      })}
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
            const isKnown = (index: number) => points[index]?.isMissing === false
            const path = places.map(([px, py], index) => {
              if (!isKnown(index)) return ''
              // One that stands alone has no line: it shows as the end of one.
              if (!isKnown(index - 1)) return `M${px},${py}h0`
              const [bx, by] = places[index - 1]
              return isCurved ? `C${bx + step / 2},${by} ${px - step / 2},${py} ${px},${py}` : `L${px},${py}`
            })
            return (
              <>
                <Path d={path.join('')} stroke={accent} strokeWidth={2.5} strokeLinecap="round" fill="none" />
                {places.map(([cx, cy], index) =>
                  // Closer together, their white rims would cover the line.
                  step < 6 || !isKnown(index) ? null : (
                    <Circle key={index} cx={cx} cy={cy} r={5} fill={accent} stroke="#fff" strokeWidth={2} />
                  ),
                )}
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
            y={y(Math.max(0, value))}
            width={bar}
            height={Math.abs(y(0) - y(value))}
            rx={3}
            fill={Colors.DEFAULT_COLOR}
          />
        ))
      }}
    />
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

const styles = StyleSheet.create({
  wide: { alignSelf: 'stretch' },
  curved: { marginTop: 20, borderRadius: 16, overflow: 'hidden' },
})
