/** Windows over the app take the focus for a while; what counts is where it was on the screen itself. */
let last: Element | undefined
document.addEventListener('focusin', ({ target }) => {
  if (document.getElementById('root')?.contains(target as Element)) last = target as Element
})

const place = (element: Element | null | undefined) => element?.getAttribute('data-testid') ?? undefined

export const focusedPlace = (): string | undefined =>
  // A row's buttons stand beside it.
  place(last) ?? place(last?.parentElement?.querySelector('[data-testid^="row-"]'))

const isSeen = (element: Element) => {
  const { left, right, top, bottom } = element.getBoundingClientRect()
  return right > 0 && left < innerWidth && bottom > 0 && top < innerHeight
}

/** Waits for the element to be there. Whoever has gone on by himself meanwhile is left alone. */
export const returnFocus = (wanted: string | undefined, until = Date.now() + 2000): void => {
  if (!wanted || document.activeElement !== document.body || Date.now() > until) return
  const found = [...document.querySelectorAll<HTMLElement>(`[data-testid="${CSS.escape(wanted)}"]`)].find(isSeen)
  if (found) found.focus({ preventScroll: true })
  else setTimeout(() => returnFocus(wanted, until), 50)
}
