import { eventsAt } from './areas'
import type { Area, AreaEvent } from './geofence'

type Handler = (event: AreaEvent, identifier: string) => Promise<void>

let tell: Handler = async () => {}
let watch: number | undefined

export const onAreaEvent = (handler: Handler) => {
  tell = handler
}

export const forgetAreas = async () => {
  if (watch !== undefined) navigator.geolocation.clearWatch(watch)
  watch = undefined
}

/** Browsers ask with words of their own. */
export const canAskToWatch = async () => false

/** A page is told where the device goes while it is open, and not longer. */
export const watchAreas = async (areas: Area[]) => {
  if (!navigator.geolocation) throw new Error('This browser knows no positions')
  await forgetAreas()
  const known = new Map<string, AreaEvent>()
  watch = navigator.geolocation.watchPosition(({ coords }) => {
    for (const [identifier, event] of Object.entries(eventsAt(areas, coords, 'surely'))) {
      if (known.get(identifier) === event) continue
      known.set(identifier, event)
      void tell(event, identifier)
    }
  })
}
