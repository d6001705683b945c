import { View } from 'react-native'
import Svg, { Circle } from 'react-native-svg'
import type { Point } from './DetailDonutChart'

interface Props {
  points: Point[]
  size: number
  /** Outer and inner edge, in per cent of half the size. */
  radius?: readonly string[]
}

/** Between two parts, which may have one colour. */
const gap = 2

/** The parts of a whole, each an arc of the ring. */
const Ring = ({ points, size, radius = [] }: Props) => {
  const [one = 100, other = 80] = radius.map((edge) => Number.parseFloat(edge)).filter((edge) => edge > 0)
  const outer = (Math.max(one, other) / 200) * size
  const thickness = outer - (Math.min(one, other) / 200) * size
  const middle = outer - thickness / 2
  const length = 2 * Math.PI * middle
  const whole = points.reduce((sum, { value }) => sum + value, 0)
  let start = 0
  return (
    <View style={{ alignItems: 'center' }}>
      <Svg width={size} height={size}>
        {points.map(({ value, color }, index) => {
          const part = whole ? (value / whole) * length : 0
          const drawn = points.length > 1 ? Math.max(0, part - gap) : part
          const offset = -start
          start += part
          return (
            <Circle
              key={index}
              cx={size / 2}
              cy={size / 2}
              r={middle}
              fill="none"
              stroke={color}
              strokeWidth={thickness}
              strokeDasharray={[drawn, length - drawn]}
              strokeDashoffset={offset}
              rotation={-90}
              origin={[size / 2, size / 2]}
            />
          )
        })}
      </Svg>
    </View>
  )
}
export default Ring
