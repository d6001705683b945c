import { JSDOM } from 'jsdom'

const { window: page } = new JSDOM('')
Object.assign(globalThis, { document: page.document })
const { afterPress } = require('./press.web') as typeof import('./press.web')

const happen = (type: string, button = 0) => page.document.dispatchEvent(new page.MouseEvent(type, { button }))

test('a text that is left by a press is written once that is over, however it ends', () => {
  const write = jest.fn()
  afterPress(write)
  expect(write).toHaveBeenCalledTimes(1)

  for (const end of ['pointerup', 'pointercancel', 'contextmenu', 'keydown', 'pointerdown']) {
    write.mockClear()
    happen('pointerdown')
    afterPress(write)
    expect(write).not.toHaveBeenCalled()
    happen(end)
    happen('pointerup')
    expect([end, write.mock.calls.length]).toEqual([end, 1])
  }

  // The right button presses nothing.
  happen('pointerdown', 2)
  afterPress(write)
  expect(write).toHaveBeenCalledTimes(2)
})
