/** In a browser, what holds a row of a list that draws only those in sight. */
export const rowHolder = '[style*="position: absolute"]'

/** It stands at its place; the list's head comes before. */
const placeOf = (element: HTMLElement) => {
  const { top, left } = element.closest<HTMLElement>(rowHolder)?.style ?? {}
  return [top, left].map((side) => Number.parseFloat(side || '-1'))
}
/** Recycled rows stand in another order in the page than on the screen. */
export const inSight = (one: HTMLElement, other: HTMLElement) => {
  const [[top, left], [otherTop, otherLeft]] = [placeOf(one), placeOf(other)]
  return top - otherTop || left - otherLeft
}
