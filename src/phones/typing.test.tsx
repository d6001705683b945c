// What is typed on a phone, with React Native's own text boxes: the app may hear of several keys at once.
import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { type FieldPlace, PlaceContext, recordPlace } from '@/controls/field'
import { RenderInput } from '@/controls/input/text/RenderInput'
import { InputDialogBody } from '@/core/dialogs/alertBodies'
import { currentRouteName } from '@/core/navigationRef'
import type { FieldMeta } from '@/core/types'
import { press, startApp, wait } from './company'
import { appHears, textBox, typeKeys } from './NativeTextBox'

jest.mock('react-native/Libraries/Components/TextInput/TextInput', () =>
  jest.requireActual('react-native/Libraries/Components/TextInput/TextInput'),
)

const openField = async (item: FieldMeta, stored = '', more?: Partial<FieldPlace>) => {
  const place = Object.assign(recordPlace({ f: stored }), more)
  await render(
    <PlaceContext.Provider value={place}>
      <RenderInput item={{ paramrealpath: 'f', labelname: 'F', lookuptype: '', ...item }} />
    </PlaceContext.Provider>,
  )
  return place
}
const enter = async (name: string) => {
  textBox(name).focus()
  await appHears()
  return textBox(name)
}

/** Presses that reach a busy app in one go: nothing is drawn between them. */
const pressTogether = (...names: string[]) =>
  act(async () => {
    for (const name of names) screen.getByLabelText(name).props.onClick({ preventDefault() {}, persist() {} })
  })

test.each<[datatype: string, stored: string, at: number, keys: string, together: number, written: string]>([
  ['description', 'Эхлэл төгсгөл', 5, '\nба', 2, 'Эхлэл ба төгсгөл'],
  ['decimal', '12.34', 3, '56', 1, '12.56'],
  // On a pad that has no point.
  ['bigdecimal', '', 0, '1,250', 2, '1.250'],
  ['bigdecimal', '', 0, '1,25\b50', 7, '1.250'],
])('in a %s %j, typing at %d goes on there: %j', async (datatype, stored, at, keys, together, written) => {
  const points = jest.spyOn(Number.prototype, 'toLocaleString').mockReturnValue('1,5')
  const place = await openField({ datatype }, stored)
  const box = await enter('f')
  box.select(at)
  await typeKeys(keys, together)
  box.blur()
  await appHears()
  expect(place.record().f).toBe(written)
  points.mockRestore()
})

test.each([
  ['before a script has emptied the box', { next: () => false }],
  ['in the search of a list', { kind: 'criteria' }],
] as const)('a code that is scanned again takes the place of the one before, also %s', async (_, more) => {
  const place = await openField({ datatype: 'string', rendertype: 'input' }, '', more)
  await enter('f')
  for (const code of ['8655556', '8655556', '8654112']) await typeKeys(`${code}\r`, 4)
  expect(place.record().f).toBe('8654112')
})

test('a search that somebody has typed lets the keyboard go, and the next word goes on there', async () => {
  const place = await openField({ datatype: 'string', rendertype: 'input' }, '', { kind: 'criteria' })
  const clock = jest.spyOn(Date, 'now').mockReturnValue(1_000_000)
  for (const word of ['cement', ' bag']) {
    await enter('f')
    // What comes behind Enter reaches no box.
    for (const key of `${word}\rx`) {
      clock.mockReturnValue(Date.now() + 120)
      await typeKeys(key)
    }
  }
  clock.mockRestore()
  expect(place.record().f).toBe('cement bag')
})

test('the digits and letters of a plate stand in the order in which they were typed', async () => {
  const place = await openField({ datatype: 'string', rendertype: 'textpicker' })
  await enter('F 1')
  await typeKeys('4521', 2)
  await fireEvent.press(screen.getByLabelText(/^F 5/))
  await pressTogether('У', 'Б', 'А')
  await screen.unmount()
  expect(place.record().f).toBe('4521УБА')
})

test('an amount has all digits whose keys were pressed', async () => {
  const place = await openField({ datatype: 'bigdecimal', rendertype: 'inputWithNumberKeyboard2' })
  await pressTogether('1', '5', '0', 'Болсон')
  expect(place.record().f).toBe('150')
})

test('a remark has its last letters, and goes out by its button, not by Enter', async () => {
  const handler = jest.fn()
  await render(<InputDialogBody shown={{}} message="Why" handler={handler} />)
  await enter('Why')
  await typeKeys('Late\ragain', 3)
  expect(handler).not.toHaveBeenCalled()
  await press('Зөвшөөрөх')
  expect(handler.mock.calls).toEqual([[true, 'Late\nagain']])
})

test('a password manager fills in the name and the password together, and signs in', async () => {
  await startApp()
  textBox('username').put('bold')
  textBox('password').focus()
  await typeKeys('bold123\r', 8)
  await wait(5000)
  expect(currentRouteName()).toBe('BigMenu')
})
