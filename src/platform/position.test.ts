import { getCurrentPositionAsync, getLastKnownPositionAsync, requestForegroundPermissionsAsync } from 'expo-location'
import { currentPosition, findPosition } from './position'

jest.mock('expo-location', () => ({
  Accuracy: { Balanced: 3, Highest: 5 },
  requestForegroundPermissionsAsync: jest.fn(async () => ({ granted: true })),
  getLastKnownPositionAsync: jest.fn(async () => null),
  getCurrentPositionAsync: jest.fn(async () => ({ coords: { latitude: 1, longitude: 2 } })),
}))

test('a position of a moment ago will do, unless it has to be exact', async () => {
  jest.mocked(getLastKnownPositionAsync).mockResolvedValue({ coords: { latitude: 3, longitude: 4 } } as never)
  expect(await findPosition()).toEqual({ latitude: 3, longitude: 4 })
  expect(getLastKnownPositionAsync).toHaveBeenCalledWith({ maxAge: 1000 })
  expect(await findPosition(true)).toEqual({ latitude: 1, longitude: 2 })
  expect(jest.mocked(getCurrentPositionAsync).mock.lastCall![0]).toMatchObject({ accuracy: 5 })
  jest.mocked(getLastKnownPositionAsync).mockResolvedValue(null)
})

test('a phone asks its user for the position, and they may take their time', async () => {
  jest.useFakeTimers()
  const thinks = () => new Promise((allow) => setTimeout(allow, 25_000, { granted: true }))
  jest.mocked(requestForegroundPermissionsAsync).mockImplementationOnce(thinks as never)
  const found = findPosition()
  await jest.advanceTimersByTimeAsync(25_000)
  expect(await found).toEqual({ latitude: 1, longitude: 2 })
  jest.useRealTimers()
})

test('each reason why there is none is told from the others, and nobody waits for ever', async () => {
  jest.mocked(requestForegroundPermissionsAsync).mockResolvedValueOnce({ granted: false } as never)
  expect(await findPosition()).toBe('denied')
  jest.mocked(getCurrentPositionAsync).mockRejectedValue(new Error('Location services are disabled'))
  expect(await findPosition()).toBe('off')
  await expect(currentPosition()).rejects.toThrow('turnOnLocation')
  jest.useFakeTimers()
  jest.mocked(getCurrentPositionAsync).mockReturnValue(new Promise(() => {}))
  const late = findPosition()
  await jest.advanceTimersByTimeAsync(20_000)
  expect(await late).toBe('late')
})
