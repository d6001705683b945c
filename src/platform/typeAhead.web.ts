import { focusedPlace, focusNext } from './focus'
import { isText } from './textKey'

const isBox = (element: EventTarget | null) => !!(element as Element | null)?.matches?.('input, textarea')
const stops = 'input, textarea, button:not(:disabled), [tabindex="0"]'
const edits = ['Tab', 'Backspace']

/** What is typed while somebody waits, key by key. */
const held: Pick<KeyboardEvent, 'key' | 'shiftKey'>[] = []
let waits = 0
/** What has the focus until the box comes. */
let from: Element | null = null
let isGiving = false
let isPressing = false
/** What is held is not for the box that has the focus, whatever is pressed meanwhile. */
let isForOther = false

/** What a press on something that a loader covers gives the focus to. */
const isShade = (element: Element | null) =>
  !!element?.matches?.('[aria-hidden]') && !!element.nextElementSibling?.matches('[role="progressbar"]')

/**
 * A user who has gone on, or is asked something, types there. A loader gives the focus back. In the box that has just come,
 * what is held stands before the next key.
 */
const isWaiting = (target: EventTarget | null) =>
  target === from ||
  (isForOther && isBox(target)) ||
  !!(target as Element | null)?.matches?.('body, [role="progressbar"]') ||
  // While a number is stored, that can be a press to put it right.
  (!isBox(from) && isShade(target as Element | null))

const hold = (event: KeyboardEvent) => {
  const { key, shiftKey, target, ctrlKey, metaKey, altKey, repeat } = event
  if (isPressing || ctrlKey || metaKey || altKey || !(isGiving || (waits && isWaiting(target)))) return
  // Tab and Enter lead on from what is still to come, and a blank can be meant for a switch there.
  const isOnward = (key === 'Tab' && !shiftKey) || key === ' ' || key === 'Enter'
  if (!isText(event) && !isOnward && !((held.length || isGiving) && edits.includes(key))) return
  // Who presses Enter once more, as on a message that has just gone, or Tab in the number that is still being stored, does not
  // pass over the box that comes.
  const isStray = isForOther && !held.length && !isText(event) && (key !== 'Tab' || isBox(from))
  if (!isStray && (!repeat || (key !== ' ' && key !== 'Enter'))) held.push({ key, shiftKey })
  event.preventDefault()
  event.stopImmediatePropagation()
}
document.addEventListener('keydown', hold, true)

const send = (type: string, init: KeyboardEventInit) =>
  document.activeElement!.dispatchEvent(new KeyboardEvent(type, { ...init, bubbles: true, cancelable: true }))

const press = ({ key, shiftKey }: KeyboardEventInit & { key: string }) => {
  if ((key === ' ' || key === 'Enter') && !isBox(document.activeElement))
    return (document.activeElement as HTMLElement).click()
  const isTyped = key.length === 1
  // A button, a switch or a locked box leads text on to the box behind it.
  if (isTyped && (!isBox(document.activeElement) || (document.activeElement as HTMLInputElement).readOnly))
    send('keydown', { key })
  if (isTyped) return isBox(document.activeElement) && document.execCommand('insertText', false, key)
  if (key === 'Backspace') return document.execCommand('delete')
  // The browser itself follows only keys that are really pressed.
  const isFree = send('keydown', { key, shiftKey })
  if (isFree && key === 'Tab' && !shiftKey && focusNext(stops)) (document.activeElement as HTMLInputElement).select?.()
  return send('keyup', { key, shiftKey })
}

/** In turn with what is typed meanwhile. A box that leads on to another one that is still to come keeps the rest waiting. */
const give = async () => {
  isGiving = true
  let last = ''
  // The Enter behind a text presses no button.
  const isOfText = () => held[0].key === 'Enter' && isText({ key: last }) && !isBox(document.activeElement)
  while (held.length && !waits && !isOfText()) {
    last = held[0].key
    isPressing = true
    press(held.shift()!)
    isPressing = false
    await new Promise((done) => setTimeout(done))
  }
  isGiving = false
  if (!waits) held.length = 0
}

/** A press, as on the button that saves, ends the text: what is held of it is written first. */
const giveAtOnce = ({ target }: Event) => {
  // Who presses the same box once more, and has typed nothing since, goes on there.
  if (target === from && isBox(target) && !held.length) isForOther = false
  if (isForOther || document.activeElement !== from) return
  isPressing = true
  while (held.length && isBox(document.activeElement)) press(held.shift()!)
  isPressing = false
}
document.addEventListener('pointerdown', giveAtOnce, true)

/**
 * Fast typing does not wait for a box that is still to come: what is typed until then is for it. Ends by whether the
 * box has come, and has the focus.
 */
export const holdKeys = () => {
  waits++
  from = document.activeElement
  return (isThere: boolean) => {
    waits--
    if (waits || isGiving) return
    // Where none comes, it was meant for what has the focus.
    if (isThere || document.activeElement === from) void give()
    else held.length = 0
  }
}

export const awaitBox = async (ended: () => Promise<unknown>, enter: () => boolean, first?: KeyboardEvent) => {
  const place = focusedPlace()
  const release = holdKeys()
  if (first) held.unshift(first)
  first?.preventDefault()
  const left = document.activeElement
  let isEnded = false
  void ended().then(() => (isEnded = true))
  let isThere = false
  for (let tries = 6; tries && !isThere && focusedPlace() === place; ) {
    await new Promise((done) => setTimeout(done, 50))
    // A loader or a message gives the focus back.
    if (document.activeElement !== left && document.activeElement !== document.body) continue
    if (isEnded) tries--
    isThere = focusedPlace() === place && enter()
  }
  release(isThere)
}

export const holdTyping = async (ended: () => Promise<unknown>, isWanted: () => boolean) => {
  const release = holdKeys()
  const left = document.activeElement
  const isThere = () => isBox(document.activeElement) && document.activeElement !== left
  isForOther = true
  let isEnded = false
  void ended().then(() => (isEnded = true))
  // The other box has the focus as soon as it is drawn anew. Nothing is cut in two while it is typed.
  for (let [tries, typed] = [10, 0]; tries && isForOther && isWanted() && !isThere(); ) {
    await new Promise((done) => setTimeout(done, 20))
    if (isEnded) tries--
    if (held.length > typed) [tries, typed] = [20, held.length]
  }
  // Where a refusal has kept the user at the number, the next code must not be stored as one.
  if (!isWanted() || (isForOther && !isThere())) held.length = 0
  isForOther = false
  release(isThere())
}
