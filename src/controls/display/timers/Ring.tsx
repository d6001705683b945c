import Svg, { Circle } from 'react-native-svg'

interface Props {
  size: number
  /** What is left, from 0 to 1. */
  part: number
  color: string
  trail: string
  thickness: number
  trailThickness: number
}

/** A ring that empties counter-clockwise. */
const Ring = ({ size, part, color, trail, thickness, trailThickness }: Props) => {
  const middle = size / 2
  const radius = (size - trailThickness) / 2
  const around = 2 * Math.PI * radius
  return (
    <Svg width={size} height={size}>
      <Circle cx={middle} cy={middle} r={radius} fill="none" stroke={trail} strokeWidth={trailThickness} />
      {part > 0 ? (
        <Circle
          cx={middle}
          cy={middle}
          r={radius}
          fill="none"
          stroke={color}
          strokeWidth={thickness}
          strokeLinecap="round"
          strokeDasharray={[around * part, around]}
          transform={`rotate(-90 ${middle} ${middle})`}
        />
      ) : null}
    </Svg>
  )
}
export default Ring
