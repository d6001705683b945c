import { calcDistance } from './distance'
import type { Area, AreaEvent } from './geofence'
import type { Position } from './position'

/** In which areas a place lies; with `surely` only those of which a rough position can tell. */
export const eventsAt = (areas: Area[], here: Position, surely?: 'surely'): Record<string, AreaEvent> =>
  Object.fromEntries(
    areas.flatMap(({ identifier, latitude, longitude, radius }): [string, AreaEvent][] => {
      const away = calcDistance(here.latitude, here.longitude, latitude, longitude)
      const isUnsure = Math.abs(away - radius) < (here.accuracy ?? 0)
      return surely && isUnsure ? [] : [[identifier, away < radius ? 'enter' : 'exit']]
    }),
  )
