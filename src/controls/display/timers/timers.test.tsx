import { act, render, screen } from '@testing-library/react-native'
import { PlaceContext, recordPlace } from '../../field'
import { RenderTimer } from './RenderTimer'
import { remaining } from './startedTimers'

const now = Date.now()
const reading = (remainingTime: number, ago: number) => ({ remainingTime, currentTime: now - ago * 1000 })

test.each([
  ['goes on from where it was', reading(100, 40), 60],
  ['begins anew when it would be over', reading(100, 200), 150],
  ['begins anew when it has become shorter', reading(200, 10), 150],
  ['begins at its full time', undefined, 150],
])('a timer of 150 seconds that was left behind %s', (_, kept, left) =>
  expect(remaining(kept, 150, now, true)).toBeCloseTo(left, 1),
)

test('of records without an id only one from before the app started is the same', () => {
  expect(remaining(reading(100, -1), 150, now, false)).toBe(150)
  expect(remaining(reading(100, 600), 900, now, false)).toBe(900)
  expect(remaining(reading(700, 600), 900, now, false)).toBeCloseTo(100, 1)
})

test('a timer tells its end once, however often it is drawn', async () => {
  jest.useFakeTimers()
  const changed = jest.fn()
  const config = {}
  const place = recordPlace({ f: '00:03' }, { changed, config: () => config })
  const timer = (
    <PlaceContext.Provider value={place}>
      <RenderTimer item={{ paramrealpath: 'f', datatype: 'timer' }} />
    </PlaceContext.Provider>
  )
  const first = await render(timer)
  expect(screen.getByText('00:03')).toBeTruthy()
  await act(async () => void jest.advanceTimersByTime(1500))
  await first.unmount()
  await render(timer)
  expect(screen.getByText('00:02')).toBeTruthy()
  await act(async () => void jest.advanceTimersByTime(2000))
  expect(screen.getByText('00:00')).toBeTruthy()
  await screen.unmount()
  await render(timer)
  expect(changed).toHaveBeenCalledTimes(1)
  jest.useRealTimers()
})
