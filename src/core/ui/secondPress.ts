/** As long as two presses can be meant as one. */
const pause = 300
/** In points. */
const sameSpot = 12

interface Pressed {
  currentTarget?: unknown
  nativeEvent?: { pageX?: number; pageY?: number }
}

let last = { at: 0, x: 0, y: 0, target: undefined as unknown }

/**
 * Who presses twice means one thing. When the first press has changed the screen, the second meets whatever has come
 * under the finger: it would close what has just opened, or save a form after taking over its row.
 */
export const isSecondPress = ({ currentTarget: target, nativeEvent }: Pressed = {}): boolean => {
  const { pageX: x = 0, pageY: y = 0 } = nativeEvent ?? {}
  // Keys and screen readers press no spot.
  if (!x && !y) return false
  const at = Date.now()
  const isNear = at - last.at < pause && Math.hypot(x - last.x, y - last.y) < sameSpot
  if (isNear && target !== last.target) return true
  last = { at, x, y, target }
  return false
}

/** For what lies beside a window and closes it. */
export const unlessSecond = (press: (() => unknown) | undefined) => (event: Pressed) => {
  if (!isSecondPress(event)) press?.()
}
