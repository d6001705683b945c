import { JSDOM } from 'jsdom'

const { window: page } = new JSDOM('<div id="root"></div><div id="over"></div>')
const { document } = page
Object.assign(globalThis, {
  document,
  Node: page.Node,
  CSS: { escape: (name: string) => name },
  innerWidth: 390,
  innerHeight: 844,
})
// Nothing is laid out here: what has the class is out of sight.
const isHidden = (element: Element) => !!element.closest('.hidden')
Object.assign(page.HTMLElement.prototype, {
  checkVisibility() {
    return !isHidden(this as never)
  },
  getBoundingClientRect: () => ({ left: 0, right: 390, top: 0, bottom: 40 }),
  scrollIntoView() {},
})
document.elementFromPoint = () => null
const focus = require('./focus.web') as typeof import('./focus.web')

const find = (selector: string) => document.querySelector<HTMLElement>(selector)!
const focused = () => document.activeElement!.id
const pass = (milliseconds: number) => jest.advanceTimersByTime(milliseconds)
const show = (html: string) => {
  find('#root').innerHTML = html
}
const list = '<h1 id="title">List</h1><button id="first" data-testid="row-0"></button>'

beforeEach(() => {
  jest.useFakeTimers()
  find('#over').innerHTML = ''
  document.body.focus()
})
afterEach(() => {
  pass(10_000)
  jest.useRealTimers()
})

test('the focus goes on to the next button of a name: that of the same form', () => {
  const form = (name: string, look = '') =>
    `<input id="${name}"><button id="save ${name}" class="${look}" data-testid="save">`
  show(form('a') + form('b') + form('c', 'hidden'))
  const next = (from: string) => {
    find(`#${from}`).focus()
    return [focus.focusNext('[data-testid="save"]'), focused()]
  }
  expect([next('a'), next('b'), next('c')]).toEqual([
    [true, 'save a'],
    [true, 'save b'],
    [false, 'c'],
  ])
})

test('behind the boxes of a form come those of its lists, where text can be typed; what is there is replaced', () => {
  const row = '<input id="name" readonly><input id="paid" type="checkbox"><input id="code" value="L1">'
  show(`<input id="sum"><textarea id="comment"></textarea><div data-testid="row-0">${row}</div>`)
  find('#sum').focus()
  expect([focus.focusNextRow(), focused()]).toEqual([true, 'code'])
  const { selectionStart, selectionEnd } = find('#code') as HTMLInputElement
  expect([selectionStart, selectionEnd]).toEqual([0, 2])
  expect([focus.focusNextRow(), focused()]).toEqual([false, 'code'])
})

test('the way back leads to the place that was left, once it is there; else to the heading', () => {
  show(list)
  find('#first').focus()
  const place = focus.focusedPlace()
  show('')
  focus.returnFocus(place)
  // The new screen asks for its heading, too.
  focus.startFocus()
  pass(500)
  show(`<div class="hidden">${list.replace('first', 'below')}</div>${list}`)
  pass(200)
  expect(focused()).toBe('first')

  show('<h1 id="other">Other</h1>')
  focus.returnFocus(place)
  pass(5000)
  expect(focused()).toBe('other')
})

test('the way back leads into the list that was left, where a page has several', () => {
  const section = (name: string) =>
    `<div role="region" aria-label="${name}"><button id="${name}" data-testid="row-0"></button></div>`
  show(section('Requests') + section('Tasks'))
  find('#Tasks').focus()
  const place = focus.focusedPlace()
  find('#Tasks').blur()
  focus.returnFocus(place)
  pass(200)
  expect(focused()).toBe('Tasks')
})

test('a row that a script takes away does not change where its user is', () => {
  show('<div role="region" aria-label="Lines"><div data-testid="row-0"><input id="sum" data-testid="sum"></div></div>')
  find('#sum').focus()
  const place = focus.focusedPlace()
  find('[data-testid="row-0"]').remove()
  expect(focus.focusedPlace()).toBe(place)
})

test('a new screen is read from its heading once that has words', () => {
  show('<h1 id="title"></h1>')
  focus.startFocus()
  pass(500)
  expect(document.activeElement).toBe(document.body)
  find('#title').textContent = 'Orders'
  pass(200)
  expect(focused()).toBe('title')
  // What has loaded brings its own.
  show('<h1 id="own">Orders</h1>')
  pass(200)
  expect(focused()).toBe('own')
})

test('whoever goes on before the way back has found its place begins at the heading', () => {
  show(list)
  find('#first').focus()
  const place = focus.focusedPlace()
  show('')
  focus.returnFocus(place)
  document.dispatchEvent(new page.Event('pointerdown'))
  focus.startFocus()
  show(list)
  pass(500)
  expect(focused()).toBe('title')
})

test('what is opened from a window after the way back begins at the heading, not at an element of the same name', () => {
  show(list)
  find('#first').focus()
  focus.returnFocus(focus.focusedPlace())
  pass(200)
  const giveBack = focus.borrowFocus()
  find('#over').innerHTML = '<button id="open"></button>'
  find('#open').focus()
  find('#over').innerHTML = ''
  show('')
  giveBack()
  focus.startFocus()
  show(list)
  pass(500)
  expect(focused()).toBe('title')
})

test('whoever goes on himself keeps the focus', () => {
  show(`${list}<input id="search">`)
  focus.startFocus()
  find('#search').focus()
  pass(5000)
  expect(focused()).toBe('search')
  find('#search').blur()
  pass(5000)
  expect(document.activeElement).toBe(document.body)
})

test.each(['before the window', 'below it'])('a row that goes %s leaves the focus to the one in its place', (when) => {
  const row = (id: string, at: number) => `<div><button id="${id}" data-testid="row-${at}"></button></div>`
  show(row('sold', 0) + row('next', 1))
  find('#sold').focus()
  // The list shows another row with its element, far below.
  const go = () => {
    find('#sold').dataset.testid = 'row-17'
    find('#next').dataset.testid = 'row-0'
  }
  if (when === 'before the window') go()
  const giveBack = focus.borrowFocus()
  find('#over').innerHTML = '<button id="yes"></button>'
  find('#yes').focus()
  if (when === 'below it') go()
  find('#over').innerHTML = ''
  giveBack()
  pass(200)
  expect(focused()).toBe('next')
})

test.each([
  ['to where it was', false, 'first'],
  ['to the field that asked for it meanwhile', true, 'search'],
])('a window gives the focus back: %s', (_, asks, expected) => {
  show(`${list}<input id="search">`)
  const search = find('#search') as HTMLInputElement
  find('#first').focus()
  const giveBack = focus.borrowFocus()
  // Below a window nothing can have it.
  search.disabled = true
  find('#over').innerHTML = '<button id="yes"></button>'
  find('#yes').focus()
  if (asks) focus.takeFocus(search)
  search.disabled = false
  find('#over').innerHTML = ''
  giveBack()
  pass(200)
  expect(focused()).toBe(expected)
})

const key = (on: string, name: string, pause = 500, ctrlKey = false) => {
  const event = new page.KeyboardEvent('keydown', { key: name, ctrlKey, bubbles: true, cancelable: true })
  find(on).dispatchEvent(event)
  pass(pause)
  return !event.defaultPrevented
}
test('the arrow keys lead through the choices of a group; with another key they are the browser’s', () => {
  const choice = (id: string, isLocked = false) =>
    `<i id="${id}" role="radio" tabindex="0" aria-disabled="${isLocked}"></i>`
  show(`<div role="radiogroup">${choice('cash')}${choice('credit', true)}${choice('card')}</div>${choice('other')}`)
  find('#cash').focus()
  const press = (name: string, ctrlKey = false) => [key(`#${focused()}`, name, 0, ctrlKey), focused()]
  expect(press('ArrowRight', true)).toEqual([true, 'cash'])
  expect(['ArrowRight', 'ArrowRight', 'ArrowUp'].map((name) => press(name)[1])).toEqual(['card', 'card', 'cash'])
  show('<div role="tablist"><i id="one" role="tab" tabindex="0"></i><i id="two" role="tab" tabindex="0"></i></div>')
  find('#one').focus()
  expect(['ArrowDown', 'ArrowRight'].map((name) => press(name))).toEqual([
    [true, 'one'],
    [false, 'two'],
  ])
})

test('text that is typed on a button presses it neither with its blanks nor with the Enter behind it', () => {
  show('<input id="field"><button id="save"></button><div id="keys"><button id="ok"></button></div>')
  const presses = (on: string, text: string) => [...text.split(''), 'Enter', 'Enter'].map((name) => key(on, name))
  expect(presses('#save', '12 a')).toEqual([true, true, false, true, false, true])
  expect(presses('#save', ' ')).toEqual([true, true, true])
  // A slip of the hand, or a command, keeps no button from being pressed.
  expect(presses('#save', 'a  ')).toEqual([true, false, true, true, true])
  expect([key('#save', 'c', 500, true), key('#save', ' ')]).toEqual([true, true])
  expect(presses('#field', '1 a')).toEqual([true, true, true, true, true])
  key('#field', '1')
  expect(key('#save', 'Enter')).toBe(true)
  // A message comes between two keys of somebody who types on; one that follows a press may be closed at once.
  key('#field', 'a', 200)
  expect(key('#save', ' ')).toBe(false)
  key('#field', 'a', 200)
  document.dispatchEvent(new page.Event('pointerdown'))
  expect(key('#save', 'Enter')).toBe(true)
  // A keypad takes the digits for itself.
  find('#keys').addEventListener(
    'keydown',
    (event) => /\d/.test((event as KeyboardEvent).key) && event.preventDefault(),
  )
  expect(presses('#ok', '7')).toEqual([false, true, true])
})
