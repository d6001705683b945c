import { JSDOM } from 'jsdom'
import { leaveApp, onBackPress } from './backButton.web'

const { window: page } = new JSDOM('<input>', { url: 'https://erp.mn/' })
const { document, history } = page
const userActivation = { isActive: true }
Object.defineProperty(globalThis, 'navigator', { value: { userActivation } })
Object.assign(globalThis, {
  ...{ history, HTMLElement: page.HTMLElement },
  addEventListener: page.addEventListener.bind(page),
})

const asked: unknown[] = []
const handler = (name: string, deals: boolean) => (byKey?: boolean) => {
  asked.push([name, byKey])
  return deals
}
const askedBy = async (happens: () => unknown) => {
  asked.length = 0
  happens()
  // The page's history moves in turns of its own, however long these take.
  for (let turn = 0; turn < 20; turn++) await new Promise((done) => setTimeout(done, 1))
  return [...asked]
}
const press = (key: string, target: EventTarget = document.body) => {
  const options = { key, bubbles: true, cancelable: true }
  for (const kind of ['keydown', 'keyup']) target.dispatchEvent(new page.KeyboardEvent(kind, options))
}

test('back and Escape ask the newest handler first, and nothing else does', async () => {
  const stop = [handler('screen', true), handler('list', false), handler('window', false)].map(onBackPress)
  // What a page adds to its history without a gesture of its user is passed by on the way back.
  userActivation.isActive = false
  press('Tab')
  expect(history.length).toBe(1)
  userActivation.isActive = true
  press('Tab')
  expect(await askedBy(() => history.back())).toEqual([
    ['window', false],
    ['list', false],
    ['screen', false],
  ])
  expect(await askedBy(() => history.forward())).toEqual([])

  stop[2]()
  expect(await askedBy(() => press('Escape'))).toEqual([
    ['list', true],
    ['screen', true],
  ])
  // There it is the field's own, or that of a list which has closed with it.
  expect(await askedBy(() => press('Escape', document.querySelector('input')!))).toEqual([])
  document.body.addEventListener('keydown', (event) => event.preventDefault(), { once: true })
  expect(await askedBy(() => press('Escape'))).toEqual([])
})

test('who leaves the app comes to the page before it', async () => {
  document.body.click()
  await askedBy(() => history.back())
  const went = jest.spyOn(history, 'go')
  leaveApp()
  // All but one of its own steps are left.
  expect(went).toHaveBeenCalledWith(-40)
})
