import {
  GeofencingEventType,
  getBackgroundPermissionsAsync,
  hasStartedGeofencingAsync,
  requestBackgroundPermissionsAsync,
  requestForegroundPermissionsAsync,
  startGeofencingAsync,
  stopGeofencingAsync,
} from 'expo-location'
import { defineTask } from 'expo-task-manager'

export interface Area {
  identifier: string
  latitude: number
  longitude: number
  /** Metres. */
  radius: number
}
export type AreaEvent = 'enter' | 'exit'

const task = 'areas'

/** To be called while the app's code loads: the system may have started it for such an event alone. */
export const onAreaEvent = (handler: (event: AreaEvent, identifier: string) => Promise<void>) =>
  defineTask<{ eventType: GeofencingEventType; region: { identifier?: string } }>(task, async ({ data }) => {
    const event = data?.eventType === GeofencingEventType.Enter ? 'enter' : 'exit'
    if (data?.region.identifier) await handler(event, data.region.identifier)
  })

/** Whether the user will be asked before areas can be watched: not when he has decided. */
export const canAskToWatch = async () => {
  const { granted, canAskAgain } = await getBackgroundPermissionsAsync()
  return !granted && canAskAgain
}

/** The system watches these from now on, also while the app is closed. */
export const watchAreas = async (areas: Area[]) => {
  await requestForegroundPermissionsAsync()
  const { granted } = await requestBackgroundPermissionsAsync()
  if (!granted) throw new Error('The user does not allow the position to be watched')
  await startGeofencingAsync(task, areas)
}

export const forgetAreas = async () => {
  if (await hasStartedGeofencingAsync(task)) await stopGeofencingAsync(task)
}
