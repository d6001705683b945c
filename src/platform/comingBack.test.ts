import * as network from 'expo-network'
import { JSDOM } from 'jsdom'
import { AppState } from 'react-native'
import { onComingBack } from './comingBack'

const { window: page } = new JSDOM('')
Object.assign(globalThis, { document: page.document })
const { onFirstHand } = require('./firstHand.web') as typeof import('./firstHand.web')

const settled = () => new Promise((done) => setImmediate(done))

test('who takes up a phone is back once it has a network', async () => {
  const rests = jest.spyOn(AppState, 'addEventListener')
  const connect = (isConnected: boolean) =>
    jest.spyOn(network, 'getNetworkStateAsync').mockResolvedValue({ isConnected })
  const watch = jest.spyOn(network, 'addNetworkStateListener').mockReturnValue({ remove: () => {} })
  const back = jest.fn()
  const end = onComingBack(back)
  const be = async (state: 'active' | 'background') => {
    rests.mock.lastCall![1](state as never)
    await settled()
    return back.mock.calls.length
  }
  connect(true)
  expect([await be('background'), await be('active')]).toEqual([0, 1])
  connect(false)
  expect(await be('active')).toBe(1)
  watch.mock.lastCall![0]({ isConnected: true })
  expect(back).toHaveBeenCalledTimes(2)
  // Whoever leaves the screen meanwhile is not meant.
  void be('active')
  end()
  await settled()
  expect(back).toHaveBeenCalledTimes(2)
})

test('at a desk the first move of the mouse after a long time tells that somebody is back', () => {
  const clock = jest.spyOn(Date, 'now')
  const back = jest.fn()
  const end = onFirstHand(back)
  const moved = (hour: number, minute: number) => {
    clock.mockReturnValue(new Date(2027, 0, 1, hour, minute).getTime())
    page.document.dispatchEvent(new page.Event('pointermove'))
    return back.mock.calls.length
  }
  const before = moved(0, 0)
  expect([moved(0, 20), moved(8, 0), moved(8, 1)].map((count) => count - before)).toEqual([0, 1, 1])
  end()
  clock.mockRestore()
})
