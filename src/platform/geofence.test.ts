import { hasServicesEnabledAsync, requestBackgroundPermissionsAsync, startGeofencingAsync } from 'expo-location'
import { defineTask } from 'expo-task-manager'
import { AppState, Platform } from 'react-native'
import type * as geofence from './geofence'

jest.mock('expo-task-manager', () => ({ defineTask: jest.fn() }))
jest.mock('expo-location', () => ({
  GeofencingEventType: { Enter: 1, Exit: 2 },
  requestForegroundPermissionsAsync: async () => ({ granted: true }),
  requestBackgroundPermissionsAsync: jest.fn(async () => ({ granted: true })),
  startGeofencingAsync: jest.fn(async () => {}),
  hasServicesEnabledAsync: jest.fn(async () => true),
}))
jest.useFakeTimers()
const { onAreaEvent, watchAreas } = jest.requireActual<typeof geofence>('./geofence')

const told: string[] = []
onAreaEvent(
  async (event, identifier, isFresh) => void told.push(`${event} ${identifier}${isFresh ? '' : ', some time'}`),
  () => told.push('forgotten'),
)
const [, task] = jest.mocked(defineTask).mock.lastCall!
const happen = (eventType: number, identifier: string) =>
  task({ data: { eventType, region: { identifier } } } as never) as Promise<void>

const gate = { identifier: 'gate', latitude: 47.9, longitude: 106.9, radius: 100 }
const listeners = new Set<(state: string) => void>()
beforeEach(() => {
  told.length = 0
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    listeners.add(listener as never)
    return { remove: () => listeners.delete(listener as never) }
  })
})

test('who leaves a work area has not come, and what the system tells first may be hours old when the user opens the app', async () => {
  // An iPhone starts every app in the background.
  AppState.currentState = Platform.OS === 'ios' ? 'background' : 'active'
  const waiting = [happen(1, 'gate'), happen(2, 'gate')]
  for (const tell of [...listeners]) tell('active')
  await Promise.all(waiting)
  AppState.currentState = 'active'
  await jest.advanceTimersByTimeAsync(10_000)
  await happen(1, 'gate')
  await watchAreas([gate])
  await happen(1, 'gate')
  await happen(2, 'gate')
  expect(told).toEqual([
    'enter gate, some time',
    'exit gate, some time',
    'enter gate',
    'enter gate, some time',
    'exit gate',
  ])
})

test('what the system has started the app for happens now', async () => {
  AppState.currentState = 'background'
  await watchAreas([gate])
  const event = happen(2, 'gate')
  await jest.advanceTimersByTimeAsync(3000)
  await event
  expect(told).toEqual(['exit gate'])
})

test('nothing is watched that the user does not allow', async () => {
  jest.mocked(startGeofencingAsync).mockClear()
  jest.mocked(requestBackgroundPermissionsAsync).mockResolvedValueOnce({ granted: false } as never)
  await expect(watchAreas([gate])).rejects.toThrow()
  expect(startGeofencingAsync).not.toHaveBeenCalled()
})

test('an Android phone whose positions are switched off watches nothing, and says so', async () => {
  jest.mocked(hasServicesEnabledAsync).mockResolvedValueOnce(false)
  expect(await watchAreas([gate])).toBe(false)
  await task({ data: undefined, error: { code: 0, message: 'Geofencing not available.' } } as never)
  expect(told).toEqual(['forgotten'])
})
