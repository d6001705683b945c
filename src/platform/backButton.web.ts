// The browser's back button and the Escape key. Spare history entries lie on top of the page's own: going back takes
// one, and the handlers are asked. New ones are laid when the user does something in the page: browsers pass by what a
// page has added on its own, and would leave the app with the next step back.
const handlers: ((byKey?: boolean) => boolean)[] = []
// Nobody goes back further without touching the page. Browsers keep fifty entries, those of the pages before it among them.
const spares = 40
const atSpare = (): number => history.state?.spare ?? 0
let place = 0
const laySpares = () => {
  // The Escape key, for one, does not count as a gesture.
  if (navigator.userActivation?.isActive === false) return
  while (atSpare() < spares) history.pushState({ spare: atSpare() + 1 }, '')
  place = spares
}

const ask = (byKey = false) => handlers.findLast((handler) => handler(byKey))

const isTyping = (target: EventTarget | null) =>
  target instanceof HTMLElement && (target.isContentEditable || /^(INPUT|TEXTAREA|SELECT)$/.test(target.tagName))

const listen = () => {
  place = atSpare()
  for (const gesture of ['click', 'keyup']) window.addEventListener(gesture, laySpares, true)
  window.addEventListener('popstate', () => {
    const isBack = atSpare() < place
    place = atSpare()
    if (isBack) ask()
  })
  window.addEventListener('keydown', (event) => {
    if (event.key === 'Escape' && !event.defaultPrevented && !isTyping(event.target)) ask(true)
  })
}

let listening = false

export const onBackPress = (handler: (byKey?: boolean) => boolean): (() => void) => {
  if (!listening) listen()
  listening = true
  handlers.push(handler)
  return () => {
    const index = handlers.lastIndexOf(handler)
    if (index >= 0) handlers.splice(index, 1)
  }
}

/** Back to where the user came from; a page cannot close itself. */
export const leaveApp = () => history.go(-atSpare() - 1)
