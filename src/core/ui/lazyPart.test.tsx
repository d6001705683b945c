import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { lazyPart } from './lazyPart'
import { Txt } from './Txt'

test('a part that could not be loaded comes when the user asks again', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => {})
  const load = jest
    .fn()
    .mockRejectedValueOnce(new Error('no connection'))
    .mockResolvedValue({ default: () => <Txt>here</Txt> })
  const Part = lazyPart(load)
  await render(<Part />)
  await act(async () => fireEvent.press(await screen.findByText('Дахин оролдоно уу')))
  expect(await screen.findByText('here')).toBeTruthy()
})
