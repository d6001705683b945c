// The browser's back button and the Escape key. One spare history entry lies on top of the page's own: going back
// takes it, the handlers are asked, and it is laid there again.
const handlers: (() => boolean)[] = []
const spare = { spare: true }

const ask = () => handlers.findLast((handler) => handler())

const isTyping = (target: EventTarget | null) =>
  target instanceof HTMLElement && (target.isContentEditable || /^(INPUT|TEXTAREA|SELECT)$/.test(target.tagName))

const listen = () => {
  history.pushState(spare, '')
  window.addEventListener('popstate', () => {
    if (history.state?.spare) return
    history.pushState(spare, '')
    ask()
  })
  window.addEventListener('keydown', (event) => {
    if (event.key === 'Escape' && !event.defaultPrevented && !isTyping(event.target)) ask()
  })
}

let listening = false

export const onBackPress = (handler: () => boolean): (() => void) => {
  if (!listening) listen()
  listening = true
  handlers.push(handler)
  return () => {
    const index = handlers.lastIndexOf(handler)
    if (index >= 0) handlers.splice(index, 1)
  }
}

/** Back to where the user came from; a page cannot close itself. */
export const exitApp = () => history.go(-2)
