import { useEffect, useState } from 'react'
import { ActivityIndicator, type StyleProp, View, type ViewStyle } from 'react-native'
import { Colors } from '../config'

/** False at first, true once something has taken long enough to be worth a sign. */
export const useLate = (delay = 250) => {
  const [late, setLate] = useState(delay === 0)
  useEffect(() => {
    const timer = setTimeout(() => setLate(true), delay)
    return () => clearTimeout(timer)
  }, [delay])
  return late
}

interface Props {
  size?: 'small' | 'large'
  color?: string
  /** Milliseconds before it shows: what is quick does not flicker. */
  delay?: number
  style?: StyleProp<ViewStyle>
  label?: string
}

export const Spinner = ({ size = 'large', color, delay, style, label }: Props) => {
  const late = useLate(delay)
  return (
    <View style={[{ alignItems: 'center', justifyContent: 'center', minHeight: size === 'large' ? 36 : 20 }, style]}>
      {late ? <ActivityIndicator aria-label={label} size={size} color={color ?? Colors.DEFAULT_COLOR} /> : null}
    </View>
  )
}
