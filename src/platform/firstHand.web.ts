/** Nobody who is at work leaves mouse and keys alone for so long. */
const rest = 30 * 60_000

let last = Date.now()
const waiting = new Set<() => void>()
const note = () => {
  const isBack = Date.now() - last > rest
  last = Date.now()
  if (isBack) for (const back of waiting) back()
}
for (const name of ['pointermove', 'pointerdown', 'keydown']) document.addEventListener(name, note, true)

/** At a desk a page can stay in sight all night: only the first move of the mouse tells that somebody is back. */
export const onFirstHand = (back: () => void) => {
  waiting.add(back)
  return () => void waiting.delete(back)
}
