import { useRef, useState } from 'react'
import { Animated, PanResponder, useWindowDimensions, type ViewStyle } from 'react-native'
import { aimedBy, fingerDown, movedBy } from './finger'

/** So far a window has to be pulled, unless the finger is quick. */
const far = 100
/** Tells browsers, which would scroll. */
export const pullIsOurs = { touchAction: 'none' } as ViewStyle
const glide = (offset: Animated.Value, toValue: number, then?: () => void) =>
  Animated.timing(offset, { toValue, duration: 160, useNativeDriver: false }).start(then)

/** Lets a finger pull a window down, to close it. `offset`: how far the window is moved. */
export const usePull = (onClose: () => void) => {
  const { height } = useWindowDimensions()
  const [offset] = useState(() => new Animated.Value(0))
  const latest = useRef({ onClose, height })
  latest.current = { onClose, height }
  const [{ panHandlers }] = useState(() =>
    PanResponder.create({
      onStartShouldSetPanResponderCapture: fingerDown,
      onMoveShouldSetPanResponderCapture: (_, { dx, dy }) => dy > 8 && dy > Math.abs(dx),
      onPanResponderTerminationRequest: () => false,
      onPanResponderMove: (_, gesture) => offset.setValue(Math.max(0, movedBy(gesture, 'y'))),
      onPanResponderTerminate: () => glide(offset, 0),
      onPanResponderRelease: (_, gesture) => {
        if (aimedBy(gesture, 'y') < far) return glide(offset, 0)
        glide(offset, latest.current.height, () => {
          latest.current.onClose()
          // One that asks first may stay.
          glide(offset, 0)
        })
      },
    }),
  )
  return { offset, panHandlers }
}
