import { useEffect, useState } from 'react'
import { ActivityIndicator, type StyleProp, View, type ViewStyle } from 'react-native'
import { Colors } from '../config'
import { translate } from '../language'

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
  /** What a screen reader says; the empty text where something around it says so already. */
  label?: string
}

export const Spinner = ({ size = 'large', color, delay, style, label = translate('wait') }: Props) => {
  const late = useLate(delay)
  return (
    <View style={[{ alignItems: 'center', justifyContent: 'center', minHeight: size === 'large' ? 36 : 20 }, style]}>
      {late ? (
        <ActivityIndicator aria-hidden={!label} aria-label={label} size={size} color={color ?? Colors.DEFAULT_COLOR} />
      ) : null}
    </View>
  )
}
