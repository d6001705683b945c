import { useRef, useState } from 'react'
import '@/platform/touches'
import {
  type GestureResponderHandlers,
  PanResponder,
  type PanResponderGestureState,
  type ViewStyle,
} from 'react-native'
import { aimedBy, fingerDown } from './finger'

/** A finger that moves so wants what lies beside, not what lies below. */
export const isSideways = ({ dx, dy }: PanResponderGestureState) =>
  Math.abs(dx) > 10 && Math.abs(dx) > 1.2 * Math.abs(dy)

/** Tells browsers, which would scroll, or go back to the page before. */
export const sidewaysIsOurs = { touchAction: 'pan-y' } as ViewStyle

/** So far a finger goes for the next page, unless it is quick. */
const far = 60

/** A swipe to the left turns to what comes next, one to the right to what was before. */
export const useTurning = (turn: (by: 1 | -1) => void): GestureResponderHandlers => {
  const latest = useRef(turn)
  latest.current = turn
  const [{ panHandlers }] = useState(() =>
    PanResponder.create({
      onStartShouldSetPanResponderCapture: fingerDown,
      onMoveShouldSetPanResponderCapture: (_, gesture) => isSideways(gesture),
      onPanResponderTerminationRequest: () => false,
      onPanResponderRelease: (_, gesture) => {
        const way = aimedBy(gesture)
        if (Math.abs(way) > far) latest.current(way < 0 ? 1 : -1)
      },
    }),
  )
  return panHandlers
}
