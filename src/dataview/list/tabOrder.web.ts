import type { ViewProps } from 'react-native'
import { enterBox } from '@/core/ui/enterBox'
import { isLedByKeys } from '@/platform/focus'
import { isText } from '@/platform/textKey'
import { holdKeys } from '@/platform/typeAhead'
import type { ListHost } from './host'

const stops = () =>
  [...document.querySelectorAll<HTMLElement>('button, input, textarea, a[href], [tabindex]')].filter(
    // What a script has locked under the cursor is where Tab goes on from.
    (element) =>
      element === document.activeElement ||
      (element.tabIndex >= 0 && !element.matches(':disabled, [inert] *') && element.checkVisibility()),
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

/** As they are seen: recycled rows stand in another order in the page. */
const stopsIn = (list: HTMLElement, all = stops()) => all.filter((element) => list.contains(element)).sort(inSight)

/** Which way the Tab key leads, while it is pressed, and which way it has led. */
let way = 0
let lastWay = 1
/** Something has been pressed since then, as the "+" beside a count. */
let hasPressed = false
const follow = (event: Event) => {
  const { type, key, shiftKey } = event as KeyboardEvent
  way = type !== 'keydown' || key !== 'Tab' ? 0 : shiftKey ? -1 : 1
  lastWay = way || lastWay
  if (type === 'keydown') hasPressed = !way && (hasPressed || key === 'Enter' || key === ' ')
}
// Where it leads out of the page, nobody hears that it is let go.
for (const type of ['keydown', 'keyup', 'pointerdown']) document.addEventListener(type, follow, true)

const texts = 'input, textarea'
const ticks = ['switch', 'checkbox', 'radio'].map((role) => `[role="${role}"]`).join()
/** What is filled in: switches are ticked on the way. */
const isBox = (element: Element) => element.matches(`${texts}, ${ticks}`)
const row = '[data-testid^="row-"]'
/** The button that opens a row, and what stands beside it. */
const isOfRow = (element: HTMLElement) => !element.closest(row) || !!element.parentElement?.matches(row)

/** Somebody has typed in the list since the Tab key led him into it. */
let hasTyped = false

/**
 * Whoever types down a list comes from the last box of a row to the first one of the next: what he types on a row's button
 * would be lost, and all that follows in the wrong box. Back he comes by as many steps. Who only looks finds these buttons
 * on the way back.
 */
const nextBox = (from: HTMLElement, following: HTMLElement[]) => {
  const next = isOfRow(from) ? undefined : following.find((element) => !isOfRow(element))
  return next && (hasTyped || (isBox(from) && isBox(next))) ? next : undefined
}

/** The box behind which the next row is still to come. */
let lastBox: HTMLElement | undefined

/** What was typed last may call for a new row, which is drawn a moment later. Whoever has gone on himself is left alone. */
const awaitNextBox = async (list: HTMLElement, from: HTMLElement, scriptsEnded: ListHost['scriptsEnded']) => {
  const left = document.activeElement
  lastBox = from
  const release = holdKeys()
  let box: HTMLElement | undefined
  let isEnded = false
  void scriptsEnded?.().then(() => (isEnded = true))
  for (let tries = 6; tries && !box && document.activeElement === left && from.isConnected; ) {
    await new Promise((done) => setTimeout(done, 50))
    if (isEnded || !scriptsEnded) tries--
    const rows = stopsIn(list)
    box = nextBox(from, rows.slice(rows.indexOf(from) + 1))
  }
  const isWanted = !!box && document.activeElement === left && from.isConnected
  lastBox = undefined
  // Tab may still be down: this is no way into the list from outside.
  if (isWanted) way = 0
  if (isWanted) enterBox(box)
  release(isWanted)
}

/** The box to which the way leads on from between two stops. */
const enterBoxFrom = (before: HTMLElement[], behind: HTMLElement[], isOnward: boolean) => {
  const box = (isOnward ? behind : before.reverse()).find((element) => !isOfRow(element))
  const isThere = !!box && isBox(box)
  if (isThere) enterBox(box)
  return isThere
}

/** Text is not meant for it, but for a box. Who has pressed a button within a row is not done with that row. */
const leadsOn = (target: HTMLElement) =>
  target.matches(ticks) || (target.matches('button') && (isOfRow(target) || !hasPressed))

/** Who comes to a button or a switch and types means the text box behind it: there the key arrives. */
const typeIntoBox = (list: HTMLElement, from: HTMLElement) => {
  const rows = stopsIn(list)
  const at = rows.indexOf(from)
  const onward = lastWay > 0 ? rows.slice(at + 1) : rows.slice(0, at).reverse()
  enterBox(onward.find((element) => element.matches(texts) && !isOfRow(element)))
}

const nameOfRow = (element: HTMLElement) => element.closest<HTMLElement>(row)?.dataset.testid

/** Where somebody types. When a script takes the row out, the one below it gets its name. */
let typing: { list: HTMLElement; box: HTMLElement; name: string } | undefined
const noteTyping = (list: HTMLElement, box: HTMLElement) => {
  const name = nameOfRow(box)
  typing = isBox(box) && name ? { list, box, name } : undefined
}

const isGone = () => !!typing && !typing.box.isConnected

/** The page would begin again with the first row, and what is typed for one would be another's. */
const goOnFromGone = (event: KeyboardEvent) => {
  if (!typing || !isGone() || document.activeElement !== document.body) return
  if (event.key !== 'Tab' && event.key !== 'Enter') return
  const { list, name } = typing
  const rows = stopsIn(list)
  const below = rows.findIndex((element) => nameOfRow(element) === name)
  const at = below < 0 ? rows.length : below
  if (enterBoxFrom(rows.slice(0, at), rows.slice(at), !event.shiftKey)) event.preventDefault()
}
document.addEventListener('keydown', goOnFromGone, true)
document.addEventListener('pointerdown', () => void (typing = undefined), true)

/** Tab goes through a list, and comes into it, by what is seen. */
export const tabOrder = ({ scriptsEnded }: Pick<ListHost, 'scriptsEnded'>): ViewProps => ({
  // Text boxes keep their keys to themselves.
  onKeyDownCapture: (event) => {
    const pressed = event.nativeEvent as unknown as KeyboardEvent
    const { key, target } = pressed
    const list = event.currentTarget as unknown as HTMLElement
    noteTyping(list, target as HTMLElement)
    hasTyped ||= isText(pressed)
    if (key !== 'Tab') return
    const all = stops()
    const rows = stopsIn(list, all)
    all.splice(
      all.findIndex((element) => list.contains(element)),
      rows.length,
      ...rows,
    )
    const from = target as HTMLElement
    const [before, behind] = [rows.slice(0, rows.indexOf(from)), rows.slice(rows.indexOf(from) + 1)]
    const box = way > 0 ? nextBox(from, behind) : hasTyped && nextBox(from, before.reverse())
    const next = box || all[all.indexOf(from) + way]
    if (!next) return
    event.preventDefault()
    enterBox(next)
    const isLast = !isOfRow(from) && behind.every(isOfRow)
    if (way > 0 && isLast && (isBox(from) || hasTyped)) void awaitNextBox(list, from, scriptsEnded)
  },
  // Keypads within a row have taken what is theirs.
  onKeyDown: ({ nativeEvent, currentTarget }) => {
    const pressed = nativeEvent as unknown as KeyboardEvent
    const target = pressed.target as HTMLElement
    if (isText(pressed) && !pressed.defaultPrevented && isLedByKeys() && leadsOn(target))
      typeIntoBox(currentTarget as unknown as HTMLElement, target)
  },
  onFocus: (event) => {
    const { relatedTarget } = event.nativeEvent as unknown as FocusEvent
    const list = event.currentTarget as unknown as HTMLElement
    const isInside = list.contains(relatedTarget as Node | null) || (typing?.list === list && isGone())
    if (way && !isInside) {
      const left = way < 0 && lastBox && list.contains(lastBox) ? lastBox : undefined
      hasTyped = !!left
      enterBox(left ?? stopsIn(list).at(way > 0 ? 0 : -1))
    }
    noteTyping(list, document.activeElement as HTMLElement)
  },
})
