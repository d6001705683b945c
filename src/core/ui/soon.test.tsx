import { act, render, screen } from '@testing-library/react-native'
import { Suspense } from 'react'
import { soon } from './soon'
import { Txt } from './Txt'

afterEach(() => jest.useRealTimers())

test('a small part that could not be loaded comes by itself as soon as it can', async () => {
  jest.useFakeTimers()
  const noConnection = new Error('no connection')
  const load = jest
    .fn()
    .mockRejectedValueOnce(noConnection)
    .mockRejectedValueOnce(noConnection)
    .mockResolvedValue({ default: () => <Txt>ring</Txt> })
  const Part = soon(load)
  await render(
    <Suspense fallback={<Txt>its place</Txt>}>
      <Part />
    </Suspense>,
  )
  expect(screen.getByText('its place')).toBeTruthy()
  await act(() => jest.advanceTimersByTimeAsync(10_000))
  expect(screen.getByText('ring')).toBeTruthy()
})
