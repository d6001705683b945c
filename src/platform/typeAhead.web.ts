import { isText } from './textKey'

const isBox = (element: EventTarget | null) => !!(element as Element | null)?.matches?.('input, textarea')
const edits = ['Enter', 'Tab', 'Backspace']

/** What is typed while somebody waits, key by key. */
let held: string[] | undefined
let waits = 0
/** What has the focus until the box comes. */
let from: Element | null = null
let isGiving = false
let isPressing = false

/** Whoever has gone on himself, or is asked something, types there. A loader gives the focus back. */
const isWaiting = (target: EventTarget | null) =>
  target === from || !!(target as Element | null)?.matches?.('body, [role="progressbar"]')

const hold = (event: KeyboardEvent) => {
  const { key, target, ctrlKey, metaKey, altKey } = event
  if (!held || isPressing || ctrlKey || metaKey || altKey || !(isGiving || isWaiting(target))) return
  // Without a text before it, such a key is for the button that has the focus.
  if (!isText(event) && !((held.length || isGiving) && (key === ' ' || edits.includes(key)))) return
  held.push(key)
  event.preventDefault()
  event.stopImmediatePropagation()
}
document.addEventListener('keydown', hold, true)

const press = (key: string) => {
  if (key.length === 1) document.execCommand('insertText', false, key)
  else if (key === 'Backspace') document.execCommand('delete')
  else
    for (const type of ['keydown', 'keyup'])
      document.activeElement!.dispatchEvent(new KeyboardEvent(type, { key, bubbles: true, cancelable: true }))
}

/** In turn with what is typed meanwhile. A box that leads on to another one that is still to come keeps the rest waiting. */
const give = async () => {
  isGiving = true
  while (held?.length && isBox(document.activeElement)) {
    isPressing = true
    press(held.shift()!)
    isPressing = false
    await new Promise((done) => setTimeout(done))
  }
  isGiving = false
  if (!waits) held = undefined
}

export const holdKeys = () => {
  waits++
  from = document.activeElement
  held ??= []
  return (isThere: boolean) => {
    waits--
    if (isGiving) return
    if (isThere) void give()
    else if (!waits) held = undefined
  }
}
