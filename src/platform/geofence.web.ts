import type { Area, AreaEvent } from './geofence'

// A page is not told where the device goes once it is closed.
export const onAreaEvent = (_handler: (event: AreaEvent, identifier: string) => Promise<void>) => {}
export const watchAreas = async (_areas: Area[]) => {
  throw new Error('Browsers do not watch areas')
}
export const forgetAreas = async () => {}
