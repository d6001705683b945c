import {
  GeofencingEventType,
  getBackgroundPermissionsAsync,
  hasServicesEnabledAsync,
  hasStartedGeofencingAsync,
  requestBackgroundPermissionsAsync,
  requestForegroundPermissionsAsync,
  startGeofencingAsync,
  stopGeofencingAsync,
} from 'expo-location'
import { defineTask } from 'expo-task-manager'
import { Platform } from 'react-native'
import { appState, onAppState } from './appState'

export interface Area {
  identifier: string
  latitude: number
  longitude: number
  /** Metres. */
  radius: number
}
export type AreaEvent = 'enter' | 'exit'

/** `isFresh`: it happens now. Else it may have happened at any time before. */
export type AreaHandler = (event: AreaEvent, identifier: string, isFresh: boolean) => Promise<void>

/** An iPhone leaves out those beyond without a word, an Android phone then watches none. */
export const mostAreas = Platform.OS === 'ios' ? 20 : 100

const task = 'areas'
/** Of which areas the system has told since it was asked to watch them. */
let told = new Set<string>()
const start = performance.now()
/** What had to wait for the app's code comes by then. */
const waitingTime = 5000

const soon = 2000
/** Whether the user has opened the app. An iPhone says only after a moment that it has not started it in the background. */
const isOpen = (): boolean | Promise<boolean> =>
  appState() !== 'background' ||
  (Platform.OS === 'ios' &&
    new Promise((resolve) => {
      const end = (isSeen: boolean) => {
        clearTimeout(timer)
        stop()
        resolve(isSeen)
      }
      const timer = setTimeout(end, soon, false)
      const stop = onAppState((state) => state !== 'background' && end(true))
    }))

/**
 * To be called while the app's code loads: the system may have started it for such an event alone. When the user has, it tells
 * at once all that it had no code to tell to, perhaps for hours. And first of all it tells of each area whether the user is
 * there.
 */
export const onAreaEvent = (handler: AreaHandler, forgotten: () => unknown) =>
  defineTask<{ eventType: GeofencingEventType; region: { identifier?: string } }>(task, async ({ data, error }) => {
    // An Android phone whose positions are switched off tells of that, and forgets the areas.
    if (error) await forgotten()
    const identifier = data?.region?.identifier
    if (!identifier) return
    const isOld = !told.has(identifier) || performance.now() - start < waitingTime
    told.add(identifier)
    const event = data.eventType === GeofencingEventType.Enter ? 'enter' : 'exit'
    await handler(event, identifier, !(isOld && (await isOpen())))
  })

/** Whether the user will be asked before areas can be watched: not once they have decided. */
export const canAskToWatch = async () => {
  const { granted, canAskAgain } = await getBackgroundPermissionsAsync()
  return !granted && canAskAgain
}

/** Whether areas can be watched without a word to the user: it is allowed, and positions are switched on. */
export const canWatch = async () => (await getBackgroundPermissionsAsync()).granted && (await hasServicesEnabledAsync())

/** The system watches these from now on, also while the app is closed. False when it cannot yet: positions are switched off. */
export const watchAreas = async (areas: Area[]): Promise<boolean> => {
  await requestForegroundPermissionsAsync()
  const { granted } = await requestBackgroundPermissionsAsync()
  if (!granted) throw new Error('The user does not allow the position to be watched')
  told = new Set()
  await startGeofencingAsync(task, areas)
  return hasServicesEnabledAsync()
}

export const forgetAreas = async () => {
  if (await hasStartedGeofencingAsync(task)) await stopGeofencingAsync(task)
}
