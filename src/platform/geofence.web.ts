import { eventsAt } from './areas'
import type { Area, AreaEvent, AreaHandler } from './geofence'

/** The page itself looks. */
export const mostAreas = Number.POSITIVE_INFINITY

let tell: AreaHandler = async () => {}
let looking: ReturnType<typeof setInterval> | undefined
/**
 * A page that lets the browser tell it of every move gets no other answer until the device moves again: a user who asks for
 * the position at a desk would wait in vain.
 */
const every = 30_000

export const onAreaEvent = (handler: AreaHandler, _forgotten: () => unknown) => {
  tell = handler
}

export const forgetAreas = async () => {
  clearInterval(looking)
  looking = undefined
}

/** Browsers ask with words of their own. */
export const canAskToWatch = async () => false
export const canWatch = async () => true

/** A page finds out where the device goes while it is open, and not longer. */
export const watchAreas = async (areas: Area[]): Promise<boolean> => {
  if (!navigator.geolocation) throw new Error('This browser knows no positions')
  await forgetAreas()
  const known = new Map<string, AreaEvent>()
  const note = ({ coords }: GeolocationPosition) => {
    if (looking !== own) return
    for (const [identifier, event] of Object.entries(eventsAt(areas, coords, 'surely'))) {
      if (known.get(identifier) === event) continue
      void tell(event, identifier, known.has(identifier))
      known.set(identifier, event)
    }
  }
  const giveUp = ({ code, PERMISSION_DENIED }: GeolocationPositionError) => {
    // The browser would ask the user again and again.
    if (code === PERMISSION_DENIED && looking === own) void forgetAreas()
  }
  const look = () => navigator.geolocation.getCurrentPosition(note, giveUp)
  const own = setInterval(look, every)
  looking = own
  look()
  return true
}
