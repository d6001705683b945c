import type { GestureResponderEvent, PanResponderGestureState } from 'react-native'

type Axis = 'x' | 'y'
const start = { x: 0, y: 0, time: 0 }

/** For `onStartShouldSetPanResponderCapture`: notes where the finger comes down, and claims nothing. */
export const fingerDown = ({ nativeEvent }: GestureResponderEvent) => {
  Object.assign(start, { x: nativeEvent.pageX, y: nativeEvent.pageY, time: performance.now() })
  return false
}

/**
 * How far the finger is from there. A quick one is far away before its first move is reported, and browsers deliver some
 * moves late, which the sum of all moves would count.
 */
export const movedBy = ({ moveX, moveY }: PanResponderGestureState, axis: Axis = 'x') =>
  axis === 'x' ? moveX - start.x : moveY - start.y

/** How far it would have got if it had not been lifted. A busy phone reports a whole swipe at once, without a speed. */
export const aimedBy = (gesture: PanResponderGestureState, axis: Axis = 'x') => {
  const moved = movedBy(gesture, axis)
  const speed = gesture[`d${axis}`] ? gesture[`v${axis}`] : moved / Math.max(1, performance.now() - start.time)
  return moved + speed * 100
}
