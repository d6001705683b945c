import type { ViewProps } from 'react-native'
import { enterBox } from '@/core/ui/enterBox'
import { isLedByKeys } from '@/platform/focus'
import { isText } from '@/platform/textKey'
import { awaitBox } from '@/platform/typeAhead'
import type { ListHost } from './host'
import { inSight } from './inSight'

const stops = () =>
  [...document.querySelectorAll<HTMLElement>('button, input, textarea, a[href], [tabindex]')].filter(
    (element) => element.tabIndex >= 0 && !element.matches(':disabled, [inert] *') && element.checkVisibility(),
  )

/** As they are seen. */
const stopsIn = (list: HTMLElement, all = stops()) => all.filter((element) => list.contains(element)).sort(inSight)

const texts = 'input, textarea'
const ticks = ['switch', 'checkbox', 'radio'].map((role) => `[role="${role}"]`).join()
/** What is filled in: switches are ticked on the way. */
const isBox = (element: Element) => element.matches(`${texts}, ${ticks}`)
const row = '[data-testid^="row-"]'
/** What is filled in and pressed within a row; not the button that opens it, nor what stands beside it. */
const isInRow = (element: HTMLElement) => !!element.closest(row) && !element.parentElement?.matches(row)

/** Where somebody is in a list. Once a script has taken that away, or locked it, what stood before it tells the place. */
interface Spot {
  list: HTMLElement
  host: Pick<ListHost, 'scriptsEnded'>
  element: HTMLElement
  isInRow: boolean
  before: HTMLElement[]
  /** Some text has been typed there. */
  hasText?: boolean
  /** No box has come behind it. */
  isLast?: boolean
  /** Somebody has gone elsewhere since. */
  isLeft?: boolean
}
let spot: Spot | undefined

/** What comes before the spot, the nearest first, and what comes behind it. */
const around = ({ list, element, before }: Spot, all?: HTMLElement[]) => {
  const rows = stopsIn(list, all)
  const at = rows.indexOf(element)
  const gap = rows.findLastIndex((each) => before.includes(each)) + 1
  return { before: rows.slice(0, at < 0 ? gap : at).reverse(), behind: rows.slice(at < 0 ? gap : at + 1) }
}

/** Which way the Tab key leads, while the browser follows it, and which way it has led. */
let way = 0
let lastWay = 1
/** Something has been pressed since then, as the "+" beside a count. */
let hasPressed = false
/** Somebody has typed in the list since the Tab key led there. */
let hasTyped = false
/** The box behind which the next row is still to come. */
let lastBox: HTMLElement | undefined

const enter = (element: HTMLElement | undefined) => {
  if (!element) return false
  way = 0
  enterBox(element)
  return true
}

/**
 * Typing down a list leads from the last box of a row to the first one of the next: what is typed on a row's button
 * would be lost, and all that follows in the wrong box. The way back has as many steps. Without typing, the key finds these
 * buttons on the way back.
 */
const nextBox = (from: Spot, following: HTMLElement[]) => {
  const next = from.isInRow ? following.find(isInRow) : undefined
  return next && (hasTyped || (isBox(from.element) && isBox(next))) ? next : undefined
}

/** What was typed last may call for a new row, and what is typed from the `first` key on may be for that. */
const awaitNextBox = async (from: Spot, find: () => HTMLElement | undefined, first?: KeyboardEvent) => {
  const { scriptsEnded = async () => {} } = from.host
  lastBox = from.element
  await awaitBox(scriptsEnded, () => enter(find()), first)
  lastBox = undefined
}

const goOn = (event: KeyboardEvent, from: Spot) => {
  const all = stops()
  const { before, behind } = around(from, all)
  const isBehind = (element: HTMLElement) =>
    !!(from.list.compareDocumentPosition(element) & Node.DOCUMENT_POSITION_FOLLOWING)
  const outside = all.filter((element) => !from.list.contains(element))
  const next =
    way > 0
      ? (nextBox(from, behind) ?? behind[0] ?? outside.find(isBehind))
      : (hasTyped && nextBox(from, before)) || before[0] || outside.findLast((element) => !isBehind(element))
  if (!next) return
  const isLast = way > 0 && from.isInRow && !behind.some(isInRow)
  event.preventDefault()
  enter(next)
  if (isLast && (hasTyped || isBox(from.element))) void awaitNextBox(from, () => nextBox(from, around(from).behind))
}

/** Where the key is pressed: the page itself has the focus when a script has taken away what had it. */
const spotOf = ({ target }: KeyboardEvent) => {
  const isGone = target === document.body && !spot?.isLeft && spot?.list.checkVisibility()
  return target === spot?.element || isGone ? spot : undefined
}

// Text boxes keep their keys to themselves.
document.addEventListener(
  'keydown',
  (event) => {
    const { key, shiftKey } = event
    way = key !== 'Tab' ? 0 : shiftKey ? -1 : 1
    lastWay = way || lastWay
    hasPressed = !way && (hasPressed || key === 'Enter' || key === ' ')
    const from = spotOf(event)
    if (!from) return
    from.isLeft = false
    from.hasText ||= isText(event) && event.target === from.element
    hasTyped ||= isText(event)
    if (way) goOn(event, from)
  },
  true,
)
// Where it leads out of the page, nobody hears that it is let go.
for (const type of ['keyup', 'pointerdown']) document.addEventListener(type, () => void (way = 0), true)
const leave = ({ target }: Event) => {
  // A loader gives the focus back.
  if (spot && target !== spot.element) spot.isLeft ||= !(target as Element).matches?.('[role="progressbar"]')
}
for (const type of ['focusin', 'pointerdown']) document.addEventListener(type, leave, true)

/**
 * Text is not meant for a switch or a button, but for a box. Who has pressed a button within a row is not done with that row,
 * and half a text that a script has taken away with its box has no other half.
 */
const leadsOn = ({ element, isInRow, hasText }: Spot) =>
  element.matches(texts) ? !hasText : element.matches(ticks) || (element.matches('button') && !(isInRow && hasPressed))

// Keypads within a row have taken what is theirs.
document.addEventListener('keydown', (event) => {
  const from = event.defaultPrevented || !isLedByKeys() ? undefined : spotOf(event)
  if (!from) return
  const onward = () => (lastWay > 0 ? around(from).behind : around(from).before).filter(isInRow)
  const textBox = () => onward().find((each) => each.matches(texts))
  // There the key arrives.
  if (isText(event) && leadsOn(from) && !enter(textBox()) && lastWay > 0 && from.host.scriptsEnded && !from.isLast) {
    from.isLast = true
    void awaitNextBox(from, textBox, event)
  }
  if (event.target !== document.body) return
  const [next] = onward()
  if (event.key === 'Enter') enter(textBox())
  if (event.key !== ' ' || !next?.matches(ticks)) return
  event.preventDefault()
  enter(next)
  next.click()
})

/**
 * A user who knows the list types on without looking at what has gone. After a press there, they wait for what comes of it.
 */
const goOnFromGone = () => {
  if (!spot || spot.isLeft || spot.hasText || hasPressed || document.activeElement !== document.body) return
  const { before, behind } = around(spot)
  if (!stops().includes(spot.element)) enter(nextBox(spot, lastWay > 0 ? behind : before))
}
document.addEventListener('focusout', () => setTimeout(goOnFromGone), true)

/** Tab goes through a list, and comes into it, by what is seen. */
export const tabOrder = (host: Pick<ListHost, 'scriptsEnded'>): ViewProps => ({
  onFocus: ({ currentTarget, nativeEvent }) => {
    const list = currentTarget as unknown as HTMLElement
    const { target, relatedTarget } = nativeEvent as unknown as FocusEvent
    // Windows that a row has opened stand elsewhere in the page.
    if (!list.contains(target as Node)) return
    if (way && !list.contains(relatedTarget as Node | null)) {
      const left = way < 0 && lastBox && list.contains(lastBox) ? lastBox : undefined
      hasTyped = !!left
      enterBox(left ?? stopsIn(list).at(way > 0 ? 0 : -1))
    }
    const element = document.activeElement as HTMLElement
    const rows = stopsIn(list)
    // Lists of one group each stand in one of all groups: that comes last.
    spot = { list, host, element, isInRow: isInRow(element), before: rows.slice(0, rows.indexOf(element)) }
  },
})
