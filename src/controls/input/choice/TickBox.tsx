import { StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native'
import { Colors } from '@/core/config'
import { Icon, OnItsOwn, palette, textOn } from '@/core/ui'

interface TrackProps {
  on: boolean
  locked?: boolean
  colors?: { on?: string; off?: string; thumb?: string }
  style?: ViewStyle
}

export const SwitchTrack = ({ on, locked, colors = {}, style }: TrackProps) => (
  <View
    style={[
      styles.track,
      { backgroundColor: on ? colors.on || Colors.DEFAULT_COLOR : colors.off || palette.edge },
      on && styles.trackOn,
      locked && styles.locked,
      style,
    ]}
  >
    <View style={[styles.thumb, !!colors.thumb && { backgroundColor: colors.thumb }]} />
  </View>
)

interface BoxProps {
  on: boolean
  locked?: boolean
  round?: boolean
  style?: unknown
}

export const TickBox = ({ on, locked, round, style }: BoxProps) => {
  const accent = Colors.DEFAULT_COLOR
  return (
    <View
      style={[
        styles.box,
        round && styles.round,
        on && { borderColor: accent, backgroundColor: round ? palette.card : accent },
        locked && styles.locked,
        style as TextStyle,
      ]}
    >
      {on ? (
        round ? (
          <View style={[styles.dot, { backgroundColor: accent }]} />
        ) : (
          <OnItsOwn>
            <Icon name="check" size={13} color={textOn(accent)} />
          </OnItsOwn>
        )
      ) : null}
    </View>
  )
}

const styles = StyleSheet.create({
  track: { width: 46, height: 28, borderRadius: 14, padding: 3, flexDirection: 'row', justifyContent: 'flex-start' },
  locked: { opacity: 0.5 },
  trackOn: { justifyContent: 'flex-end' },
  thumb: {
    width: 22,
    height: 22,
    borderRadius: 11,
    backgroundColor: palette.card,
    boxShadow: '0 1px 2px rgba(0,0,0,0.3)',
  },
  box: {
    width: 24,
    height: 24,
    borderWidth: 2,
    borderColor: '#8593A1',
    borderRadius: 7,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: palette.card,
  },
  round: { borderRadius: 12 },
  dot: { width: 12, height: 12, borderRadius: 6 },
})
