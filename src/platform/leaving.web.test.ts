import { JSDOM } from 'jsdom'

const { window: page } = new JSDOM('')
Object.assign(globalThis, { window: page })
const { askBeforeLeaving, noteStaying } = require('./leaving.web') as typeof import('./leaving.web')

test('who calls somebody out of a half-filled form is not asked whether to leave the page', () => {
  jest.useFakeTimers()
  askBeforeLeaving(() => true)
  const isAsked = () => !page.dispatchEvent(new page.Event('beforeunload', { cancelable: true }))
  expect(isAsked()).toBe(true)
  noteStaying()
  expect(isAsked()).toBe(false)
  jest.advanceTimersByTime(2000)
  expect(isAsked()).toBe(true)
})
