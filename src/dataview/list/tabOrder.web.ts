import type { ViewProps } from 'react-native'

const stops = () =>
  [...document.querySelectorAll<HTMLElement>('button, input, textarea, a[href], [tabindex="0"]')].filter(
    (element) => element.tabIndex >= 0 && !element.matches(':disabled, [inert] *') && element.checkVisibility(),
  )

/** What holds a row stands at its place; the list's head comes before. */
const placeOf = (element: HTMLElement) => {
  const { top, left } = element.closest<HTMLElement>('[style*="position: absolute"]')?.style ?? {}
  return [top, left].map((side) => Number.parseFloat(side || '-1'))
}
const inSight = (one: HTMLElement, other: HTMLElement) => {
  const [[top, left], [otherTop, otherLeft]] = [placeOf(one), placeOf(other)]
  return top - otherTop || left - otherLeft
}

/** Rows are recycled: in the page they stand in another order than on the screen. Tab goes by what is seen. */
export const tabOrder: ViewProps = {
  onKeyDown: (event) => {
    const { key, shiftKey, target } = event.nativeEvent as unknown as KeyboardEvent
    if (key !== 'Tab') return
    const list = event.currentTarget as unknown as HTMLElement
    const all = stops()
    const first = all.findIndex((element) => list.contains(element))
    const rows = all.filter((element) => list.contains(element))
    all.splice(first, rows.length, ...rows.sort(inSight))
    const next = all[all.indexOf(target as HTMLElement) + (shiftKey ? -1 : 1)]
    if (!next) return
    event.preventDefault()
    next.focus()
  },
}
