import { placesInSight } from './mapSight'

const town = { latitude: 47.92, longitude: 106.91, latitudeDelta: 0.1, longitudeDelta: 0.1 }
/** Ten thousand within the window, the first of them at its corner. */
const many = Array.from({ length: 10_000 }, (_, index) => ({
  latitude: 47.8705 + (index % 100) * 0.001,
  longitude: 106.8605 + Math.floor(index / 100) * 0.001,
}))

test('a map draws what lies in its window, and of thousands there only as many as it can move', () => {
  const sameHouse = Array.from({ length: 500 }, () => ({ latitude: 47.9, longitude: 106.9 }))
  const far = Array.from({ length: 500 }, () => ({ latitude: 48.9, longitude: 106.9 }))
  expect(placesInSight(sameHouse, { ...town, latitude: 40 })).toHaveLength(500)
  expect(placesInSight([...far, ...sameHouse], town)).toEqual(sameHouse.map((_, index) => index + 500))

  const user = { ...many[0], kind: 'user' }
  const all = [...many, user]
  const drawn = placesInSight(all, town, 4321)
  expect(drawn.length).toBeLessThanOrEqual(800)
  expect(drawn.length).toBeGreaterThan(200)
  expect(drawn).toEqual(expect.arrayContaining([4321, 10_000]))

  // Those that are seen before and after a small move are the same, and each is found when the map comes close.
  const moved = new Set(placesInSight(all, { ...town, longitude: 106.913 }, 4321))
  expect(drawn.filter((index) => !moved.has(index) && all[index].longitude > 106.87)).toEqual([])
  const close = { ...many[777], latitudeDelta: 0.01, longitudeDelta: 0.01 }
  expect(placesInSight(all, close)).toContain(777)
})
