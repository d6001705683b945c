import type { Area } from './geofence'
import { forgetAreas, onAreaEvent, watchAreas } from './geofence.web'

const [office, store]: Area[] = [
  { identifier: 'office', latitude: 47.918, longitude: 106.917, radius: 200 },
  { identifier: 'store', latitude: 47.925, longitude: 106.92, radius: 200 },
]

test('coming and going is told once for each area, and only for those that are watched last', async () => {
  const watches = new Map<number, PositionCallback>()
  const geolocation = {
    watchPosition: (moved: PositionCallback) => {
      watches.set(watches.size + 1, moved)
      return watches.size
    },
    clearWatch: (watch: number) => watches.delete(watch),
  }
  Object.defineProperty(globalThis, 'navigator', { value: { geolocation } })
  const told: string[] = []
  onAreaEvent(async (event, identifier) => void told.push(`${event} ${identifier}`))
  const goTo = ({ latitude, longitude }: Area) => {
    told.length = 0
    for (const moved of watches.values()) moved({ coords: { latitude, longitude } } as GeolocationPosition)
    return told
  }

  await watchAreas([office, store])
  expect(goTo(office)).toEqual(['enter office', 'exit store'])
  // A step within the radius.
  expect(goTo({ ...office, latitude: 47.919 })).toEqual([])
  expect(goTo(store)).toEqual(['exit office', 'enter store'])
  await watchAreas([store])
  expect(goTo(office)).toEqual(['exit store'])
  await forgetAreas()
  expect(goTo(store)).toEqual([])
})
