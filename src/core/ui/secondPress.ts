/** As long as two presses can be meant as one; browsers know that themselves. */
const pause = 300
/** In points. */
const sameSpot = 12

interface Pressed {
  currentTarget?: unknown
  /** `detail`: how many clicks a browser has counted in a row; 0 for a key. */
  nativeEvent?: { pageX?: number; pageY?: number; detail?: number }
}

let last = { at: 0, x: 0, y: 0, target: undefined as unknown }

/**
 * Who presses twice means one thing. When the first press has changed the screen, the second meets whatever has come
 * under the finger: it would close what has just opened, or save a form after taking over its row.
 */
export const isSecondPress = ({ currentTarget: target, nativeEvent = {} }: Pressed = {}): boolean => {
  const { pageX: x = 0, pageY: y = 0, detail } = nativeEvent
  const at = performance.now()
  // Screen readers press no spot.
  const isNear = (x || y) && at - last.at < pause && Math.hypot(x - last.x, y - last.y) < sameSpot
  const isRepeated = detail === undefined ? isNear : detail > 1
  if (isRepeated && target !== last.target) return true
  last = { at, x, y, target }
  return false
}

/** For what lies beside a window and closes it. */
export const unlessSecond = (press: (() => unknown) | undefined) => (event: Pressed) => {
  if (!isSecondPress(event)) press?.()
}
