// After a quick swipe, Chrome takes the next tap as a hand on something that still glides, even where it was told not to
// scroll: the tap would do nothing. So it is also told of each movement that is none of its own.

type Axis = 'x' | 'y'

const scrolls = (element: Element, axis: Axis) =>
  axis === 'x' ? element.scrollWidth > element.clientWidth : element.scrollHeight > element.clientHeight

/** Somebody has taken movements in this direction from the browser, by the style `touchAction`. */
const isTaken = (target: EventTarget | null, axis: Axis) => {
  for (let at = target as Element | null; at; at = at.parentElement) {
    const { touchAction, overflowX, overflowY } = getComputedStyle(at)
    if (!/auto|manipulation/.test(touchAction) && !touchAction.includes(`pan-${axis}`)) return true
    if (/auto|scroll/.test(axis === 'x' ? overflowX : overflowY) && scrolls(at, axis)) return false
  }
  return false
}

let from: Touch | undefined
let isOurs: boolean | undefined

document.addEventListener(
  'touchstart',
  ({ touches }) => {
    from = touches[0]
    isOurs = touches.length > 1 ? isOurs : undefined
  },
  { passive: true, capture: true },
)
document.addEventListener(
  'touchmove',
  (event) => {
    const [{ clientX, clientY }] = event.touches
    if (!from) return
    isOurs ??= isTaken(event.target, Math.abs(clientX - from.clientX) > Math.abs(clientY - from.clientY) ? 'x' : 'y')
    if (isOurs && event.cancelable) event.preventDefault()
  },
  { passive: false, capture: true },
)
