import { JSDOM } from 'jsdom'

const { window: page } = new JSDOM('<button id="search"></button><div id="list"></div>')
const { document } = page
Object.assign(globalThis, { document, Node: page.Node })
Object.assign(page.HTMLElement.prototype, { checkVisibility: () => true })

const tabOrder = jest.requireActual<typeof import('./tabOrder.web')>('./tabOrder.web').tabOrder({
  scriptsEnded: async () => {},
})

const list = document.querySelector('#list')!
list.addEventListener('focusin', (nativeEvent) => tabOrder.onFocus!({ nativeEvent, currentTarget: list } as never))
// Recycled rows stand in another order in the page than on the screen.
list.innerHTML = [40, 0, 80]
  .map((top) => `<div style="position: absolute; top: ${top}px; left: 0px"><button id="at${top}"></button></div>`)
  .join('')

const send = (type: string, key?: string, shiftKey = false) =>
  document.activeElement!.dispatchEvent(
    Object.assign(new page.Event(type, { bubbles: true, cancelable: true }), { key, shiftKey }),
  )
beforeEach(() => void send('keyup'))
const goTo = (id: string) => {
  document.querySelector<HTMLElement>(`#${id}`)!.focus()
  return document.activeElement!.id
}

test('screen readers read recycled rows in the order that is seen', () => {
  const { readAsSeen } = jest.requireActual<typeof import('./readAsSeen.web')>('./readAsSeen.web')
  const rows = document.createElement('div')
  rows.innerHTML = [40, 0, 80]
    .map(
      (top) => `<div style="position: absolute; top: ${top}px; left: 0px"><p data-testid="row-${top}">${top}</p></div>`,
    )
    .join('')
  const scroller = document.createElement('div')
  scroller.append(rows)
  jest.useFakeTimers()
  readAsSeen({ current: { getNativeScrollRef: () => scroller } } as never)
  jest.runAllTimers()
  jest.useRealTimers()
  const read = rows.getAttribute('aria-owns')!.split(' ')
  expect(read.map((id) => rows.querySelector(`#${id}`)!.textContent)).toEqual(['0', '40', '80'])
})

test('Tab comes into a list at the row on top; whoever presses a row stays there, also when Tab was let go outside of the page', () => {
  send('keydown', 'Tab')
  expect(goTo('at40')).toBe('at0')
  goTo('search')
  send('pointerdown')
  expect(goTo('at80')).toBe('at80')
})

const press = (key: string, shiftKey = false) => {
  send('keydown', key, shiftKey)
  return document.activeElement!.id
}
const leads = (from: string, shiftKey = false) => {
  document.querySelector<HTMLElement>(`#${from}`)!.focus()
  return press('Tab', shiftKey)
}

test('whoever types comes from box to box, past the buttons of the rows; the way back stops at them', async () => {
  const rowOf = (at: number) =>
    `<div data-testid="row-${at}"><button id="open${at}"></button><div><input id="a${at}"><input id="b${at}"></div></div><button id="more${at}"></button>`
  list.innerHTML = [0, 1].map(rowOf).join('')
  expect(['a0', 'b0', 'b1', 'open1'].map((from) => leads(from))).toEqual(['b0', 'a1', 'more1', 'a1'])
  expect(['a1', 'open1'].map((from) => leads(from, true))).toEqual(['open1', 'more0'])
  // What is typed there belongs to the box that was meant.
  expect([leads('a1', true), press(' '), press('5')]).toEqual(['open1', 'open1', 'b0'])
  expect([leads('more0'), press('-')]).toEqual(['open1', 'a1'])
  // After typing, the key counts boxes, either way.
  expect([press('Tab', true), press('Tab', true), press('Tab'), press('Tab')]).toEqual(['b0', 'a0', 'b0', 'a1'])
  // As everywhere, it takes the place of the text that is there.
  const box = document.querySelector<HTMLInputElement>('#b0')!
  box.value = '010203'
  expect([leads('a0'), box.selectionStart, box.selectionEnd]).toEqual(['b0', 0, 6])
  // The last one may bring another row.
  expect(leads('b1')).toBe('more1')
  list.insertAdjacentHTML('beforeend', rowOf(2))
  while (document.activeElement!.id !== 'a2') await new Promise((done) => setTimeout(done, 20))
  // Out of the list and back before that, the key leads to the box that was left, not to the button behind it.
  expect(leads('b2')).toBe('more2')
  goTo('search')
  send('keydown', 'Tab', true)
  expect(goTo('more2')).toBe('b2')
})

test('a switch is a box among the others, wherever it stands in the row', () => {
  const boxes = [
    '<input id="a0"><i role="switch" tabindex="0" id="b0"></i>',
    '<i role="switch" tabindex="0" id="a1"></i><input id="b1">',
    '<i role="checkbox" tabindex="0" id="a2"></i>',
  ]
  list.innerHTML = boxes
    .map(
      (each, at) =>
        `<div data-testid="row-${at}"><button></button><div>${each}</div></div><button id="more${at}"></button>`,
    )
    .join('')
  expect(['a0', 'b0', 'a1', 'b1'].map((from) => leads(from))).toEqual(['b0', 'a1', 'b1', 'a2'])
})

test.each([
  ['<i role="switch" tabindex="0" id="b0"></i>', 'a1'],
  // Counting with a button does not lead on to the next goods.
  ['<button id="b0"></button>', 'b0'],
])(
  'a text that is typed on %s in a row is meant for the next box; once that was pressed, for %s',
  (other, afterPress) => {
    list.innerHTML = [0, 1]
      .map((at) => `<div data-testid="row-${at}"><div><input id="a${at}">${other.replace('b0', `b${at}`)}</div></div>`)
      .join('')
    expect([leads('a0'), press('5')]).toEqual(['b0', 'a1'])
    expect([leads('a0'), press(' '), press('5')]).toEqual(['b0', 'b0', afterPress])
    expect([leads('a1', true), press('5')]).toEqual(['b0', 'a0'])
  },
)

test('Tab goes on from a switch that a script has locked under the cursor, not from the first row', () => {
  list.innerHTML = [0, 1, 2]
    .map(
      (at) =>
        `<div data-testid="row-${at}"><div><input id="a${at}"><i role="switch" tabindex="0" id="b${at}"></i></div></div>`,
    )
    .join('')
  expect(leads('a1')).toBe('b1')
  document.activeElement!.setAttribute('tabindex', '-1')
  expect(press('Tab')).toBe('a2')
})

test('the row that the last box brings gets the cursor also while Tab is still down', async () => {
  const rowOf = (at: number) => `<div data-testid="row-${at}"><div><input id="a${at}"></div></div>`
  list.innerHTML = [0, 1].map(rowOf).join('')
  document.body.insertAdjacentHTML('beforeend', '<button id="save"></button>')
  document.querySelector<HTMLElement>('#a1')!.focus()
  press('7')
  expect(press('Tab')).toBe('save')
  list.insertAdjacentHTML('beforeend', rowOf(2))
  while (document.activeElement!.id === 'save') await new Promise((done) => setTimeout(done, 20))
  expect(document.activeElement!.id).toBe('a2')
  document.querySelector('#save')!.remove()
})

test.each([
  ['Tab', false, 'a2'],
  ['Enter', false, 'a2'],
  ['Tab', true, 'b0'],
])(
  '%s goes on from the row that a script has taken out from under the cursor (back: %p)',
  (key, shiftKey, expected) => {
    list.innerHTML = [0, 1, 2]
      .map(
        (at) => `<div data-testid="row-${at}"><button></button><div><input id="a${at}"><input id="b${at}"></div></div>`,
      )
      .join('')
    document.querySelector<HTMLElement>('#b1')!.focus()
    const [, gone, below] = list.children
    gone!.remove()
    below!.setAttribute('data-testid', 'row-1')
    expect(press(key, shiftKey)).toBe(expected)
  },
)

const boxesIn = (...rows: string[]) => {
  list.innerHTML = rows.map((boxes, at) => `<div data-testid="row-${at}"><div>${boxes}</div></div>`).join('')
}

test.each<[string, string, string[], string]>([
  ['a text, for the next text box', '<button id="b0"></button>', ['5'], 'a1'],
  ['a blank, for a switch', '<i role="switch" tabindex="0" id="b0"></i>', [' '], 's1'],
  ['Tab, for whatever comes next', '<input id="b0">', ['Tab'], 's1'],
  ['but not the other half of a text', '<input id="b0">', ['5', '', '5'], ''],
])('keys on what a script has taken away are for what comes next: %s', (_, last, keys, expected) => {
  boxesIn(`<input id="a0">${last}`, '<i role="switch" tabindex="0" id="s1"></i><input id="a1">')
  leads('a0')
  const take = () => document.querySelector('#b0')!.remove()
  if (!keys.includes('')) take()
  for (const key of keys) key ? press(key) : take()
  expect(document.activeElement!.id).toBe(expected)
})

test('where a script takes away the last box of the last row, Tab does not lead back into that row', () => {
  boxesIn('<input id="a0"><input id="b0">')
  document.body.insertAdjacentHTML('beforeend', '<button id="save"></button>')
  leads('a0')
  document.querySelector('#b0')!.remove()
  expect(press('Tab')).toBe('save')
  // Nor does another key into the rows that come once the button is locked because it saves.
  document.querySelector('#save')!.remove()
  list.insertAdjacentHTML('beforeend', '<div data-testid="row-1"><div><input id="a1"></div></div>')
  expect([press('Enter'), press('5')]).toEqual(['', ''])
})

test('a text that is typed on the last button of a row is for the row that is still to come', async () => {
  boxesIn('<input id="a0"><button id="b0"></button>')
  leads('a0')
  expect(press('1')).toBe('b0')
  list.insertAdjacentHTML('beforeend', '<div data-testid="row-1"><div><input id="a1"></div></div>')
  while (document.activeElement!.id !== 'a1') await new Promise((done) => setTimeout(done, 20))
})

test('where a script takes away the box to which Tab has led, the next one has the focus, be it a switch', async () => {
  boxesIn('<input id="a0"><input id="b0">', '<i role="switch" tabindex="0" id="a1"></i><input id="b1">')
  leads('a0')
  const gone = document.querySelector('#b0')!
  gone.dispatchEvent(new page.Event('focusout', { bubbles: true }))
  gone.remove()
  while (document.activeElement!.id !== 'a1') await new Promise((done) => setTimeout(done, 5))
})
