import { JSDOM } from 'jsdom'

const { window: page } = new JSDOM(
  '<button></button><p aria-hidden="true" tabindex="-1"></p><div role="progressbar" tabindex="-1"></div><div contenteditable tabindex="0"></div><input id="mark"><input id="count">',
)
const { document } = page
Object.assign(globalThis, { document, KeyboardEvent: page.KeyboardEvent })
document.execCommand = (_command, _shows, text) => {
  ;(document.activeElement as HTMLInputElement).value += text
  return true
}
const { awaitBox, holdKeys, holdTyping } = jest.requireActual<typeof import('./typeAhead.web')>('./typeAhead.web')

const [button] = document.querySelectorAll('button')
const [mark, count] = document.querySelectorAll('input')
const pressed: string[] = []
document.addEventListener('keydown', ({ key, target }) => {
  pressed.push(key)
  if (key === 'Tab' && target === mark) count.focus()
})
const type = (...keys: string[]) => {
  for (const key of keys)
    document.activeElement!.dispatchEvent(new page.KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }))
}
beforeEach(async () => {
  // The last key of the test before may just have been given.
  await new Promise((done) => setTimeout(done, 5))
  pressed.length = 0
  button.focus()
})

test('what is typed before the next box is there arrives in it, and what follows in the one after that', async () => {
  const release = holdKeys()
  type('A', '1', 'Tab', '7', 'Enter')
  expect(pressed).toEqual([])
  mark.focus()
  release(true)
  type('5')
  while (count.value.length < 2) await new Promise((done) => setTimeout(done, 5))
  expect([mark.value, count.value, pressed]).toEqual(['A1', '75', ['Tab', 'Enter']])
})

test('what is typed into something else meanwhile stays there, and it can be pressed; a loader is nothing else', () => {
  const release = holdKeys()
  type('5')
  const [loader, page] = document.querySelectorAll<HTMLElement>('div')
  for (const part of [loader, document.querySelector('p')!]) {
    part.focus()
    type('6')
  }
  page.focus()
  type('a', 'Enter')
  release(false)
  expect(pressed).toEqual(['a', 'Enter'])
})

test('where no box comes, all keys are for the button again', () => {
  const release = holdKeys()
  release(false)
  type('a', 'Enter')
  expect(pressed).toEqual(['a', 'Enter'])
})

test.each([
  ['a blank presses the switch that has come', ' ', true],
  ['a blank presses the button that has the focus, where none comes', ' ', false],
  ['Enter does so, too: the form is saved', 'Enter', false],
])('%s', async (_, key, isThere) => {
  const clicked: unknown[] = []
  document.addEventListener('click', ({ target }) => clicked.push(target), { once: true })
  const release = holdKeys()
  type(key)
  expect(clicked).toEqual([])
  const [, tick] = document.querySelectorAll<HTMLElement>('div')
  if (isThere) tick.focus()
  release(isThere)
  await new Promise((done) => setTimeout(done, 5))
  expect(clicked).toEqual([isThere ? tick : button])
})

test('where no box comes, what was typed stays in the one that had the focus', async () => {
  mark.value = ''
  mark.focus()
  const release = holdKeys()
  type('a', 'b')
  release(false)
  while (mark.value.length < 2) await new Promise((done) => setTimeout(done, 5))
  expect(mark.value).toBe('ab')
  // A press on a button does not wait for that.
  const releaseLater = holdKeys()
  type('c', 'd')
  button.dispatchEvent(new page.Event('pointerdown', { bubbles: true }))
  expect(mark.value).toBe('abcd')
  releaseLater(false)
})

test('Tab counts the boxes that are still to come', async () => {
  count.value = ''
  const release = holdKeys()
  type('Tab', '7')
  mark.focus()
  release(true)
  while (!count.value) await new Promise((done) => setTimeout(done, 5))
  expect(count.value).toBe('7')
})

test('a box that leads on to one that is still to come keeps the rest waiting', async () => {
  mark.value = ''
  count.value = ''
  const release = holdKeys()
  type('1', 'Enter', '2')
  const next = new Promise<ReturnType<typeof holdKeys>>((goOn) => {
    const leave = () => {
      button.focus()
      goOn(holdKeys())
    }
    mark.addEventListener('keydown', leave, { once: true })
  })
  mark.focus()
  release(true)
  const releaseNext = await next
  await new Promise((done) => setTimeout(done, 20))
  count.focus()
  releaseNext(true)
  while (!count.value) await new Promise((done) => setTimeout(done, 5))
  expect([mark.value, count.value]).toEqual(['1', '2'])
})

test('the key that has led on to a box that is still to come arrives there, before the others', async () => {
  count.value = ''
  const box = { isThere: false }
  const enter = () => {
    if (box.isThere) count.focus()
    return box.isThere
  }
  const first = new page.KeyboardEvent('keydown', { key: '1', cancelable: true })
  void awaitBox(async () => {}, enter, first)
  type('2')
  box.isThere = true
  while (count.value.length < 2) await new Promise((done) => setTimeout(done, 5))
  expect([count.value, first.defaultPrevented]).toEqual(['12', true])
})

test('what is scanned while a script is at work arrives in the box to which that leads', async () => {
  mark.value = ''
  count.value = '12'
  count.focus()
  let end = () => {}
  void holdTyping(
    () => new Promise<void>((done) => (end = done)),
    () => true,
  )
  // The first Enter is once more that of the number, and Tab was to lead on from there.
  type('Enter', 'Tab', 'A', '1')
  // Nor does a press elsewhere make it a part of the number.
  button.dispatchEvent(new page.Event('pointerdown', { bubbles: true }))
  end()
  await new Promise((done) => setTimeout(done, 5))
  mark.focus()
  // The box is there, and what was typed before is not.
  type('5', 'Enter')
  while (!pressed.length) await new Promise((done) => setTimeout(done, 5))
  expect([count.value, mark.value, pressed]).toEqual(['12', 'A15', ['Enter']])
})

test('Tab passes over the first box of a record that is still to come, and text over a locked one', async () => {
  mark.value = ''
  count.value = ''
  void holdTyping(
    async () => {},
    () => true,
  )
  type('Tab', '7')
  mark.focus()
  while (!mark.value && !count.value) await new Promise((done) => setTimeout(done, 5))
  expect([mark.value, count.value]).toEqual(['', '7'])
  const release = holdKeys()
  type('8')
  mark.readOnly = true
  mark.addEventListener('keydown', () => count.focus(), { once: true })
  mark.focus()
  release(true)
  await new Promise((done) => setTimeout(done, 5))
  mark.readOnly = false
  expect([mark.value, count.value]).toEqual(['', '78'])
})

test('what was scanned for a box that did not come is in no other one once its user has left', async () => {
  mark.value = ''
  let isWanted = true
  void holdTyping(
    () => new Promise<void>(() => {}),
    () => isWanted,
  )
  type('A', '1')
  isWanted = false
  mark.focus()
  await new Promise((done) => setTimeout(done, 50))
  type('5')
  await new Promise((done) => setTimeout(done, 5))
  expect([mark.value, pressed]).toEqual(['', ['5']])
})

test('no part of a code that is typed while the number before it is refused becomes that number', async () => {
  count.value = '21'
  count.focus()
  const held = holdTyping(
    async () => type('4', '8'),
    () => true,
  )
  await new Promise((done) => setTimeout(done, 250))
  type('1', 'Enter')
  await held
  await new Promise((done) => setTimeout(done, 20))
  type('5')
  expect([count.value, pressed]).toEqual(['21', ['5']])
})

test('who presses a number once more, while a slow script still stores it, puts it right there', async () => {
  count.value = '1'
  count.focus()
  const script = new Promise((done) => setTimeout(done, 200))
  void holdTyping(
    () => script,
    () => true,
  )
  count.dispatchEvent(new page.Event('pointerdown', { bubbles: true }))
  type('3')
  await new Promise((done) => setTimeout(done, 50))
  type('Enter')
  // Nor does it go elsewhere when the number is pressed through a loader.
  void holdTyping(
    () => script,
    () => true,
  )
  document.querySelector('p')!.focus()
  type('4')
  expect([count.value, pressed]).toEqual(['13', ['Enter', '4']])
  await script
})
