const isOnScreen = (element: Element | null) => !!document.getElementById('root')?.contains(element)

/** Windows over the app take the focus for a while; what counts is where it was on the screen itself. */
let last: Element | undefined
document.addEventListener('focusin', ({ target }) => {
  if (isOnScreen(target as Element)) last = target as Element
})

const named = (attribute: string, element: Element | null | undefined) => {
  const name = element?.getAttribute(attribute)
  return name ? `[${attribute}="${CSS.escape(name)}"]` : undefined
}

/** As a selector. */
export const focusedPlace = (): string | undefined =>
  named('data-testid', last) ??
  // A row's buttons stand beside it.
  named('data-testid', last?.parentElement?.querySelector('[data-testid^="row-"]')) ??
  named('aria-label', last)

const isSeen = (element: Element) => {
  const { left, right, top, bottom } = element.getBoundingClientRect()
  return right > 0 && left < innerWidth && bottom > 0 && top < innerHeight
}

/** Waits for the element to be there, and for a message over it to be read. Whoever has gone on himself is left alone. */
const find = (wanted: string, tries = 20) => {
  const { activeElement, body } = document
  if (!tries || isOnScreen(activeElement)) return
  const found = activeElement === body && [...document.querySelectorAll<HTMLElement>(wanted)].find(isSeen)
  if (found) found.focus({ preventScroll: true })
  else setTimeout(() => find(wanted, activeElement === body ? tries - 1 : tries), 100)
}

export const returnFocus = (wanted: string | undefined): void => {
  // When the screen that is left has gone.
  if (wanted) setTimeout(() => find(wanted), 100)
}
