import { JSDOM } from 'jsdom'

const { window: page } = new JSDOM('<button id="search"></button><div id="list"></div>')
const { document } = page
Object.assign(globalThis, { document })
Object.assign(page.HTMLElement.prototype, { checkVisibility: () => true })

const { tabOrder } = jest.requireActual<typeof import('./tabOrder.web')>('./tabOrder.web')

const list = document.querySelector('#list')!
list.addEventListener('focusin', (nativeEvent) => tabOrder.onFocus!({ nativeEvent, currentTarget: list } as never))
// Recycled rows stand in another order in the page than on the screen.
list.innerHTML = [40, 0, 80]
  .map((top) => `<div style="position: absolute; top: ${top}px; left: 0px"><button id="at${top}"></button></div>`)
  .join('')

const send = (type: string, key?: string) =>
  document.dispatchEvent(Object.assign(new page.Event(type, { bubbles: true }), { key }))
const goTo = (id: string) => {
  document.querySelector<HTMLElement>(`#${id}`)!.focus()
  return document.activeElement!.id
}

test('Tab comes into a list at the row on top; whoever presses a row stays there, also when Tab was let go outside of the page', () => {
  send('keydown', 'Tab')
  expect(goTo('at40')).toBe('at0')
  goTo('search')
  send('pointerdown')
  expect(goTo('at80')).toBe('at80')
})
