import { fireEvent, render, screen, waitFor } from '@testing-library/react-native'
import { grouped } from '@/core/display'
import { installHosts } from '@/core/hosts'
import { isInTextBox } from '@/core/ui'
import { endTyping, PlaceContext, recordPlace } from '../../field'
import { RenderInput } from '../text/RenderInput'
import { unreadIn } from '../text/unread'
import { digitsOf, pressKey } from './amount'
import { plateText, readPlate, typeInBoxes, typeLetter } from './plate'

const typed = (start: unknown, keys: string[]) => grouped(keys.reduce(pressKey, digitsOf(start)))

test.each([
  ['', ['1', '000', '5'], '10,005'],
  ['10005', ['<'], '1,000'],
  // What the field shows is no number: "1,500₮" and "5" still make one.
  ['1500.00', ['5'], '15,005'],
  ['7', ['<'], '0'],
  ['0', ['0', '3'], '3'],
  // The box is full.
  ['99999999999', ['9'], '99,999,999,999'],
])('the amount %j with the keys %j is %s', (start, keys, shown) => expect(typed(start, keys)).toBe(shown))

test('a plate is what was entered, without the letters and digits that stand in empty boxes', () => {
  const empty = readPlate('', 4, 3)
  expect(plateText(empty)).toBe('')
  const first = typeLetter(empty.letters, 0, 'У')
  const second = typeLetter(...first, 'Б')
  expect(second).toEqual([['У', 'Б', ''], 2])
  const full = typeLetter(...second, 'А')
  expect(typeLetter(...full, 'Ж')).toEqual(full)
  expect(typeLetter(...full, 'back')).toEqual([['У', 'Б', ''], 2])
  expect(readPlate('45 21 УБА', 4, 3)).toEqual({ digits: ['4', '5', '2', '1'], letters: ['У', 'Б', 'А'] })
})

test.each<[string, stored: string, at: number, from: number, text: string, plate: string, next: number]>([
  ['a digit', '', 0, 0, '4', '4', 1],
  ['another one in its place', '45', 0, 0, '47', '75', 1],
  ['the next one, before the focus has moved on', '4', 0, 1, '45', '45', 2],
  ['a whole plate that is pasted', '', 0, 0, '4521 уба', '4521УБА', 4],
  ['one that is pasted beside a digit of another', '1234АБВ', 2, 2, '34521УБА', '4521УБА', 4],
  ['no digit', '45', 1, 1, '5x', '45', 1],
  ['nothing any more', '45', 1, 1, '', '4', 0],
])('the boxes of a plate take %s', (_, stored, at, from, text, plate, next) => {
  const [typed, to] = typeInBoxes(readPlate(stored, 4, 3), at, from, text)
  expect([plateText(typed), to]).toEqual([plate, next])
})

const amountField = async (rendertype: string) => {
  const changed = jest.fn()
  const place = recordPlace({ paid: '' }, { changed })
  await render(
    <PlaceContext.Provider value={place}>
      <RenderInput item={{ paramrealpath: 'paid', labelname: 'Paid', datatype: 'bigdecimal', rendertype }} />
    </PlaceContext.Provider>,
  )
  return { changed, place }
}

test('who has left a plate is in no text box any more, and the record has it', async () => {
  const place = recordPlace({ plate: '' })
  await render(
    <PlaceContext.Provider value={place}>
      <RenderInput
        item={{ paramrealpath: 'plate', labelname: 'Plate', datatype: 'string', rendertype: 'textpicker' }}
      />
    </PlaceContext.Provider>,
  )
  const box = screen.getByLabelText('Plate 1')
  await fireEvent(box, 'focus')
  await fireEvent.changeText(box, '4521УБА')
  expect(isInTextBox()).toBe(true)
  await fireEvent(box, 'blur')
  await waitFor(() => expect([isInTextBox(), place.record().plate]).toEqual([false, '4521УБА']))
  await fireEvent(box, 'focus')
  await fireEvent.changeText(box, '7')
  await screen.unmount()
  expect(place.record().plate).toBe('7521УБА')
})

test('an amount is written once, when its keypad is done', async () => {
  const { changed, place } = await amountField('inputWithNumberKeyboard2')
  for (const key of ['1', '5', '0']) await fireEvent.press(screen.getByRole('button', { name: key }))
  expect(changed).not.toHaveBeenCalled()
  await fireEvent.press(screen.getAllByRole('button').at(-1)!)
  expect(changed).toHaveBeenCalledTimes(1)
  expect(place.record()).toEqual({ paid: '150' })
})

test('whoever leaves an amount has not entered it, whichever way he goes', async () => {
  const back = jest.fn()
  installHosts({ navigator: { back } as never })
  const { changed, place } = await amountField('inputWithNumberKeyboard')
  await fireEvent.press(screen.getByLabelText('5'))
  // So do the title bar's arrow and whatever else is pressed in the app.
  endTyping()
  await fireEvent.press(screen.getByText('Буцах'))
  expect(unreadIn((one) => one === place)).toMatch(/^Paid: /)
  await screen.unmount()
  expect([back.mock.calls.length, changed.mock.calls, place.record().paid, unreadIn(() => true)]).toEqual([
    1,
    [],
    '',
    undefined,
  ])
})
