import { act, renderHook } from '@testing-library/react-native'
import * as network from 'expo-network'
import { useFailed } from '.'

const connect = (isConnected: boolean) => jest.spyOn(network, 'getNetworkStateAsync').mockResolvedValue({ isConnected })
const watch = jest.spyOn(network, 'addNetworkStateListener')
const change = (isConnected: boolean) => act(() => watch.mock.lastCall![0]({ isConnected }))

beforeEach(() => {
  watch.mockReset().mockReturnValue({ remove: () => {} })
})

test('a picture that failed without a network is tried again when that is back', async () => {
  connect(false)
  const { result } = await renderHook(() => useFailed())
  await act(async () => result.current[1]('a.png'))
  await change(false)
  expect(result.current[0]).toEqual(['a.png'])
  await change(true)
  expect(result.current[0]).toEqual([])
})

test('one that is not there is not asked for again, but with a row that comes anew', async () => {
  connect(true)
  const { result, rerender } = await renderHook(useFailed, { initialProps: { id: '1' } })
  await act(async () => result.current[1]('a.png'))
  expect([result.current[0], watch.mock.calls]).toEqual([['a.png'], []])
  await rerender({ id: '1' })
  expect(result.current[0]).toEqual([])
})
