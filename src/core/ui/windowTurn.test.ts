import { act, renderHook } from '@testing-library/react-native'
import { Platform } from 'react-native'

const { useWindowTurn } = jest.requireActual<typeof import('./windowTurn')>('./windowTurn')

test('on an iPhone a window waits until the one before it has slid away; a message above both does not', async () => {
  jest.useFakeTimers()
  const first = await renderHook(() => useWindowTurn(true))
  expect(first.result.current).toBe(true)
  await first.unmount()
  // The phone's clock may be put back meanwhile.
  jest.setSystemTime(Date.now() - 3_600_000)

  const second = await renderHook(() => useWindowTurn(true))
  const message = await renderHook(() => useWindowTurn(false))
  expect([second.result.current, message.result.current]).toEqual([Platform.OS !== 'ios', true])
  await act(async () => jest.advanceTimersByTime(700))
  expect(second.result.current).toBe(true)
})
