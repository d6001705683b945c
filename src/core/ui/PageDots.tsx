import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { Colors } from '../config'
import { touch } from './look'
import { Press } from './Press'
import { Txt } from './Txt'

interface Props {
  count: number
  active: number
  /** What there is room for; many pages share it. */
  width: number
  /** Without this, the dots only say where one is. */
  onPress?: (index: number) => void
  style?: StyleProp<ViewStyle>
  dotStyle?: StyleProp<ViewStyle>
}

const narrowest = 20
/** Nobody counts three lines of dots: then a number stands in their place. */
export const areCounted = (count: number, width: number) => count * narrowest > 2 * width

/** One dot for each page, in a place as large as a finger. */
export const PageDots = ({ count, active, width, onPress, style, dotStyle }: Props) => {
  if (areCounted(count, width)) {
    return (
      <View style={[styles.dots, style]}>
        <Txt kind="label">{`${active + 1}/${count}`}</Txt>
      </View>
    )
  }
  const place = [styles.place, { width: Math.min(touch, Math.max(narrowest, width / count)) }]
  const dot = (isActive: boolean) => (
    <View style={[styles.dot, { backgroundColor: Colors.DEFAULT_COLOR, opacity: isActive ? 1 : 0.4 }, dotStyle]} />
  )
  return (
    <View style={[styles.dots, style]}>
      {Array.from({ length: count }, (_, index) =>
        onPress ? (
          <Press
            key={index}
            label={`${index + 1}/${count}`}
            aria-current={index === active ? 'page' : undefined}
            style={place}
            onPress={() => onPress(index)}
          >
            {dot(index === active)}
          </Press>
        ) : (
          <View key={index} style={styles.read}>
            {dot(index === active)}
          </View>
        ),
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  dots: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center' },
  place: { height: touch, alignItems: 'center', justifyContent: 'center' },
  read: { padding: 5 },
  dot: { width: 9, height: 9, borderRadius: 5 },
})
