import { useRef, useState } from 'react'
import { Animated, PanResponder, useWindowDimensions, type ViewStyle } from 'react-native'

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
      onMoveShouldSetPanResponderCapture: (_, { dx, dy }) => dy > 8 && dy > Math.abs(dx),
      onPanResponderTerminationRequest: () => false,
      onPanResponderMove: (_, { moveY, y0 }) => offset.setValue(Math.max(0, moveY - y0)),
      onPanResponderTerminate: () => glide(offset, 0),
      onPanResponderRelease: (_, { moveY, y0, vy }) => {
        if (moveY - y0 + vy * 100 < far) return glide(offset, 0)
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
