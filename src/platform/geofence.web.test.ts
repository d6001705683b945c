import type { Area } from './geofence'
import { forgetAreas, onAreaEvent, watchAreas } from './geofence.web'

const [office, store]: Area[] = [
  { identifier: 'office', latitude: 47.918, longitude: 106.917, radius: 200 },
  { identifier: 'store', latitude: 47.925, longitude: 106.92, radius: 200 },
]

test('coming and going is told once for each area, and only for those that are watched last', async () => {
  jest.useFakeTimers()
  let answer: PositionCallback = () => {}
  const geolocation = { getCurrentPosition: (found: PositionCallback) => (answer = found) }
  Object.defineProperty(globalThis, 'navigator', { value: { geolocation } })
  const told: string[] = []
  onAreaEvent(
    async (event, identifier, isFresh) => void told.push(`${isFresh ? '' : 'was: '}${event} ${identifier}`),
    () => {},
  )
  const goTo = ({ latitude, longitude }: Area) => {
    told.length = 0
    answer({ coords: { latitude, longitude } } as GeolocationPosition)
    jest.advanceTimersByTime(60_000)
    return told
  }

  await watchAreas([office, store])
  expect(goTo(office)).toEqual(['was: enter office', 'was: exit store'])
  // A step within the radius.
  expect(goTo({ ...office, latitude: 47.919 })).toEqual([])
  expect(goTo(store)).toEqual(['exit office', 'enter store'])
  await watchAreas([store])
  expect(goTo(office)).toEqual(['was: exit store'])
  await forgetAreas()
  expect(goTo(store)).toEqual([])
})

test('who has refused is not asked again and again', async () => {
  jest.useFakeTimers()
  const getCurrentPosition = jest.fn((_found, failed) => failed({ code: 1, PERMISSION_DENIED: 1 }))
  Object.defineProperty(globalThis, 'navigator', { value: { geolocation: { getCurrentPosition } } })
  await watchAreas([office])
  jest.advanceTimersByTime(120_000)
  expect(getCurrentPosition).toHaveBeenCalledTimes(1)
})
