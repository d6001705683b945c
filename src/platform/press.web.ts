/** While the mouse button is down: what is to be done when it comes up. */
let waiting: (() => void)[] | undefined

const release = () => {
  const all = waiting ?? []
  waiting = undefined
  for (const goOn of all) goOn()
}
document.addEventListener(
  'pointerdown',
  ({ button }) => {
    release()
    if (button === 0) waiting = []
  },
  true,
)
// A menu of the browser or a drag takes the pointer away, and a scroll bar does not tell of its end: the next key does.
for (const end of ['pointerup', 'pointercancel', 'contextmenu', 'keydown'])
  document.addEventListener(end, release, true)

/** A browser drops a press when something else has come under the pointer by its end. What moves the page waits for that. */
export const afterPress = (goOn: () => void): void => {
  if (waiting) waiting.push(goOn)
  else goOn()
}

/**
 * A phone's keyboard holds the last word until the focus leaves its box, and the browser shows that box once more then. Who has
 * scrolled on to a button would press what comes under the finger instead.
 */
document.addEventListener(
  'mousedown',
  () => {
    const places: [Element, number][] = []
    for (let one = document.activeElement; one; one = one.parentElement) places.push([one, one.scrollTop])
    const stay = () => {
      for (const [one, top] of places) one.scrollTop = top
    }
    document.addEventListener('blur', stay, { capture: true, once: true })
    setTimeout(() => document.removeEventListener('blur', stay, true))
  },
  true,
)

/**
 * Two quick presses mark a word where they meet a text. When the first has brought another screen, the second meets whatever
 * has come under the pointer, and would mark all of that.
 */
let pressed: EventTarget | null = null
document.addEventListener(
  'mousedown',
  (event) => {
    if (event.detail > 1 && event.target !== pressed) event.preventDefault()
    else pressed = event.target
  },
  true,
)
