import { isText } from './textKey'

const isOnScreen = (element: Element | null) => !!document.getElementById('root')?.contains(element)

const named = (attribute: string, element: Element | null | undefined) => {
  const name = element?.getAttribute(attribute)
  return name ? `[${attribute}="${CSS.escape(name)}"]` : undefined
}

const rows = '[data-testid^="row-"]'
/** A row's buttons stand beside it. */
const rowBeside = (element: Element | undefined) => {
  const beside = element?.parentElement?.querySelectorAll(rows)
  return beside?.length === 1 ? beside[0] : undefined
}
const rowOf = (element: Element | undefined) => named('data-testid', element?.closest(rows) ?? rowBeside(element))

/** In milliseconds: nobody reads what has come between two keys so fast. */
const pauseInWord = 400
let typed: { on: EventTarget | null; at: number } | undefined
const noteText = (event: KeyboardEvent) => {
  // Keypads take what is typed on their buttons.
  if (isText(event) && !event.defaultPrevented) typed = { on: event.target, at: event.timeStamp }
}
/**
 * Text is meant for a field. When a message has come over that, or its Enter has led to a button, neither a blank nor the
 * Enter behind it press what has the focus now. The next one does.
 */
const keepTextFromButtons = (event: KeyboardEvent) => {
  const { key, target, timeStamp } = event
  const isOfText = typed && (typed.on === target || timeStamp - typed.at < pauseInWord)
  if (!isText(event)) typed = undefined
  if (!isOfText || (key !== 'Enter' && key !== ' ') || !(target as Element).matches('button, [role="button"]')) return
  event.preventDefault()
  event.stopPropagation()
}
document.addEventListener('keydown', keepTextFromButtons, true)
document.addEventListener('keydown', noteText)
/** Whether the keys that lead from field to field have led to where it is, and no press. */
let isByKeys = true
document.addEventListener('keydown', ({ key }) => void (isByKeys ||= key === 'Tab' || key === 'Enter'), true)
document.addEventListener(
  'pointerdown',
  () => {
    isByKeys = false
    // What comes of a press is awaited.
    typed = undefined
  },
  true,
)
export const isLedByKeys = () => isByKeys

/** Screen readers tell their users to go through these with the arrow keys. The space key chooses, and Tab leads on as well. */
const besides: Record<string, number> = { ArrowLeft: -1, ArrowUp: -1, ArrowRight: 1, ArrowDown: 1 }
document.addEventListener('keydown', (event) => {
  const { key, altKey, ctrlKey, metaKey, shiftKey } = event
  const from = event.target as HTMLElement
  const role = from.getAttribute?.('role')
  // Up and down go on scrolling the page below its tabs.
  const isAlong = key === 'ArrowLeft' || key === 'ArrowRight'
  const group = role === 'radio' ? 'radiogroup' : role === 'tab' && isAlong ? 'tablist' : undefined
  if (!besides[key] || !group || altKey || ctrlKey || metaKey || shiftKey || event.defaultPrevented) return
  const each = `[role="${role}"]:not([aria-disabled="true"])`
  const all = [...(from.closest(`[role="${group}"]`)?.querySelectorAll<HTMLElement>(each) ?? [])]
  event.preventDefault()
  all[all.indexOf(from) + besides[key]]?.focus()
})

/** Below the sign of the focus they could not be read. */
const hasLettersAtEdge = (button: Element) => {
  const { left, right } = button.getBoundingClientRect()
  const letters = document.createRange()
  return [...button.querySelectorAll('[dir]')].some((text) => {
    letters.selectNodeContents(text)
    // What does not fit into its box is not seen.
    const [all, box] = [letters.getBoundingClientRect(), text.getBoundingClientRect()]
    return all.width > 0 && (Math.max(all.left, box.left) < left + 4 || Math.min(all.right, box.right) > right - 4)
  })
}
document.addEventListener('focusin', ({ target }) => {
  const button = target as Element
  if (button.matches('[role="button"]:focus-visible, [role="tab"]:focus-visible'))
    button.toggleAttribute('data-flat', hasLettersAtEdge(button))
})

/** Windows over the app take the focus for a while; what counts is where it was on the screen itself. */
let last: Element | undefined
/** In which row that was: lists draw other rows with the elements of those that have gone. */
let lastRow: string | undefined
/** And in which list of a page: these have rows of the same name. What a script has taken away since is in none. */
let lastSection: string | undefined
document.addEventListener('focusin', ({ target }) => {
  if (!isOnScreen(target as Element)) return
  last = target as Element
  lastRow = rowOf(last)
  lastSection = named('aria-label', last.closest('[role="region"]'))
})

let marks = 0
/** For elements without a name. It lasts as long as they do. */
const marked = (element: Element | undefined) => {
  element?.setAttribute('data-focused', String(++marks))
  return named('data-focused', element)
}

/** Rows have elements of the same name. */
const lastName = () => {
  const name = named('data-testid', last)
  if (last?.matches(rows)) return lastRow
  return name && last?.closest(rows) ? `${lastRow} ${name}` : name
}

const inSection = (name: string | undefined) => (lastSection && name ? `${lastSection} ${name}` : name)

/** As a selector. */
export const focusedPlace = (): string | undefined =>
  inSection(lastName() ?? (rowBeside(last) && lastRow) ?? named('aria-label', last)) ?? marked(last)

const isOfScreen = (element: Element) => {
  const { left, right } = element.getBoundingClientRect()
  return right > 0 && left < innerWidth && element.checkVisibility()
}

const isSeen = (element: Element) => {
  const { top, bottom } = element.getBoundingClientRect()
  return bottom > 0 && top < innerHeight && isOfScreen(element)
}

/** Something of it shows, and is not covered by a bar or a window. */
const isUncovered = (element: Element) => {
  const { left, right, top, bottom } = element.getBoundingClientRect()
  const x = (Math.max(0, left) + Math.min(innerWidth, right)) / 2
  return [top + 2, (top + bottom) / 2, bottom - 2].some((y) => element.contains(document.elementFromPoint(x, y)))
}

const heading = 'h1'
let searching: ReturnType<typeof setTimeout> | undefined
let isGoingBack = false

/** As long as nobody has gone on, for ten seconds at most. */
const stayWith = (element: Element, onGone: () => void, tries = 200) => {
  if (!element.isConnected) onGone()
  else if (tries && document.activeElement === element) setTimeout(stayWith, 50, element, onGone, tries - 1)
}

/** Waits for the element to be there, and for a message over it to be read. A user who has gone on by then is left alone. */
const search = (wanted: string, left: Element | null, tries = 20) => {
  const isFree = () => document.activeElement === document.body || document.activeElement === left
  const look = () => {
    searching = undefined
    if (isOnScreen(document.activeElement) && !isFree()) return
    // A screen that still loads can have a heading without words, of which nothing would be read out.
    const isReady = (element: Element) => isSeen(element) && (wanted !== heading || tries < 2 || !!element.textContent)
    const found = isFree() && [...document.querySelectorAll<HTMLElement>(wanted)].find(isReady)
    if (found && wanted === heading) {
      // Read out, but nothing to press.
      found.tabIndex = -1
      found.style.outline = 'none'
    }
    if (found) found.focus({ preventScroll: true })
    if (found && document.activeElement === found) {
      // What has come above it meanwhile may have moved it away.
      if (wanted !== heading && !isUncovered(found)) found.scrollIntoView({ block: 'nearest' })
      // A form can bring a title bar of its own, in the place of the one that was there while it loaded.
      if (wanted === heading) stayWith(found, () => searching || search(heading, null))
      return
    }
    if (isFree()) tries--
    if (tries) searching = setTimeout(look, 100)
    else if (wanted !== heading) search(heading, left, 1)
  }
  clearTimeout(searching)
  searching = setTimeout(look, 100)
  isGoingBack = false
}

/** After a press the user goes on from there: rows of the next screen have the names of those that were looked for. */
document.addEventListener(
  'pointerdown',
  () => {
    clearTimeout(searching)
    searching = undefined
  },
  true,
)

/** Back to where the focus was, when the screen that is left has gone. */
export const returnFocus = (wanted: string | undefined): void => {
  search(wanted ?? heading, document.activeElement)
  isGoingBack = true
}

/** A press will put another element of the same name into the place of the pressed one: on a busy device only after a while. */
export const keepFocus = (): void => {
  const pressed = document.activeElement
  // Not every browser gives the focus to what a finger presses.
  if (!pressed || pressed !== last) return
  const place = focusedPlace() ?? heading
  stayWith(pressed, () => search(place, null))
}

/** A new screen is read from its heading on, unless it names another place, and the Tab key goes on from there. */
export const startFocus = (wanted = heading): void => {
  if (isGoingBack && searching) return
  const { activeElement } = document
  // A field of the new screen may have asked for it.
  search(wanted, activeElement?.matches('input, textarea, [role="combobox"]') ? null : activeElement)
}

/** The focus goes on to the next such element of the page; false when there is none. */
export const focusNext = (wanted: string, isThere = isSeen): boolean => {
  const from = document.activeElement!
  const isBehind = (element: Element) =>
    !!(from.compareDocumentPosition(element) & Node.DOCUMENT_POSITION_FOLLOWING) && isThere(element)
  const next = [...document.querySelectorAll<HTMLElement>(wanted)].find(isBehind)
  next?.focus()
  return !!next
}

const rowBoxes = `${rows} :is(input:not([readonly], [type="checkbox"]), textarea:not([readonly]))`
/** The same for a box within a row, if only after scrolling: what is typed next replaces the text there. */
export const focusNextRow = (): boolean => {
  const hasMoved = focusNext(rowBoxes, isOfScreen)
  if (hasMoved) (document.activeElement as HTMLInputElement).select()
  return hasMoved
}

/** A field that was to have the focus while a window had it. */
let waiting: HTMLElement | undefined

export const takeFocus = (element: { focus(): void } | null): void => {
  const field = element as HTMLElement | null
  field?.focus()
  waiting = field && document.activeElement !== field ? field : undefined
}

let isComingBack = false
/** The focus comes from a window that was over the page: typing below it goes on where it was. */
export const isBackFromWindow = () => isComingBack

/** For a window that takes the focus: the answer gives it back. */
export const borrowFocus = (): (() => void) => {
  const before = document.activeElement as HTMLElement | null
  const place = focusedPlace()
  return () => {
    const next = waiting?.isConnected ? waiting : before
    waiting = undefined
    // The page would move to the row that it shows by now.
    const isElsewhere = next === last && rowOf(last) !== lastRow
    isComingBack = true
    if (!isElsewhere) next?.focus?.()
    isComingBack = false
    // It may have been drawn anew, or cannot be pressed for a moment.
    if ((isElsewhere || document.activeElement === document.body) && !searching) search(place ?? heading, null)
  }
}

export const setReachable = (element: unknown, isReachable: boolean): void => {
  ;(element as HTMLElement | null)?.toggleAttribute('inert', !isReachable)
}
