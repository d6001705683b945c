import { isCurrentTicket, screenTicket } from '../screenTicket'
import { hasClosedSince } from './opener'

/** As long as two presses can be meant as one; browsers know that themselves. */
const pause = 300
/** In points. */
const sameSpot = 12

interface Pressed {
  currentTarget?: unknown
  /** `detail`: how many clicks a browser has counted in a row; 0 for a key. */
  nativeEvent?: { pageX?: number; pageY?: number; detail?: number }
}

let last = { at: 0, x: 0, y: 0, target: undefined as unknown, screen: 0 }

let isCovered = () => false
/** While this holds, something is about to lie over the screen: what can still be pressed there was not meant. */
export const coverWhile = (holds: typeof isCovered) => {
  isCovered = holds
}

/**
 * Two quick presses mean one thing. When the first press has changed the screen, the second meets whatever has come
 * under the finger: it would close what has just opened, or save a form after taking over its row.
 */
export const isSecondPress = ({ currentTarget: target, nativeEvent = {} }: Pressed = {}): boolean => {
  if (isCovered()) return true
  const { pageX: x = 0, pageY: y = 0, detail } = nativeEvent
  const at = performance.now()
  // Screen readers press no spot.
  const isSoon = at - last.at < pause
  // The window or the loader that the finger has met has only just gone, however long ago it was pressed.
  const isUncovered = hasClosedSince(Math.max(last.at, at - pause))
  const isNear = !!(x || y) && Math.hypot(x - last.x, y - last.y) < sameSpot
  const isRepeated = (isNear && isUncovered) || (detail === undefined ? isNear && isSoon : detail > 1)
  // The way back is the same button on the next screen: pressed twice it leads one back, pressed on and on it goes on.
  const isOnNext = isSoon && !isCurrentTicket(last.screen)
  if (isRepeated && (target !== last.target || isOnNext)) return true
  last = { at, x, y, target, screen: screenTicket() }
  return false
}

/** For what lies beside a window and closes it. */
export const unlessSecond = (press: (() => unknown) | undefined) => (event: Pressed) => {
  if (!isSecondPress(event)) press?.()
}
