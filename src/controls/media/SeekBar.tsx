import { useState } from 'react'
import { type GestureResponderEvent, Platform, StyleSheet, View } from 'react-native'
import { Colors } from '@/core/config'
import { palette, readable, sidewaysIsOurs, touch } from '@/core/ui'

interface Props {
  /** From 0 to 1. */
  value: number
  label: string
  /** What a screen reader says of the place. */
  text?: string
  disabled?: boolean
  color?: string
  /** When the user has let the handle go. */
  onSeek: (part: number) => void
}

const within = (part: number) => Math.min(1, Math.max(0, part || 0))
const steps: Record<string, number> = { ArrowLeft: -0.05, ArrowDown: -0.05, ArrowRight: 0.05, ArrowUp: 0.05 }

/** How far something has played, with a handle to go elsewhere in it. */
export const SeekBar = ({ value, label, text, disabled, color, onSeek }: Props) => {
  const [width, setWidth] = useState(0)
  const [dragged, setDragged] = useState<number>()
  const shown = within(dragged ?? value)
  const partAt = ({ nativeEvent }: GestureResponderEvent) =>
    within((nativeEvent.locationX - handle / 2) / (width - handle))
  const drag = (event: GestureResponderEvent) => setDragged(partAt(event))
  const step = (by: number) => disabled || onSeek(within(shown + by))
  const accent = color ?? readable(Colors.DEFAULT_COLOR)
  return (
    <View
      role="slider"
      tabIndex={disabled ? -1 : 0}
      aria-label={label}
      aria-disabled={disabled || undefined}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(shown * 100)}
      aria-valuetext={text}
      accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
      onAccessibilityAction={({ nativeEvent }) => step(nativeEvent.actionName === 'increment' ? 0.05 : -0.05)}
      onStartShouldSetResponder={() => !disabled}
      onResponderTerminationRequest={() => false}
      onResponderGrant={drag}
      onResponderMove={drag}
      onResponderRelease={(event) => {
        setDragged(undefined)
        onSeek(partAt(event))
      }}
      onResponderTerminate={() => setDragged(undefined)}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      {...(Platform.OS === 'web' && {
        onKeyDown: (event: { nativeEvent: { key: string }; preventDefault(): void }) => {
          const by = steps[event.nativeEvent.key]
          if (!by) return
          event.preventDefault()
          step(by)
        },
      })}
      style={[styles.bar, sidewaysIsOurs]}
    >
      <View style={styles.track}>
        <View style={[styles.played, { width: `${shown * 100}%`, backgroundColor: accent }]} />
      </View>
      <View
        style={[
          styles.handle,
          { left: shown * Math.max(0, width - handle), backgroundColor: disabled ? palette.edge : accent },
        ]}
      />
    </View>
  )
}

const handle = 16
const styles = StyleSheet.create({
  bar: { flex: 1, minWidth: 60, height: touch, justifyContent: 'center', cursor: 'pointer' },
  // Touches are measured from the edge of what they meet, which has to be the bar itself.
  track: {
    height: 4,
    marginHorizontal: handle / 2,
    borderRadius: 2,
    overflow: 'hidden',
    backgroundColor: palette.edge,
    pointerEvents: 'none',
  },
  played: { height: 4 },
  handle: {
    position: 'absolute',
    width: handle,
    height: handle,
    borderRadius: handle / 2,
    pointerEvents: 'none',
  },
})
