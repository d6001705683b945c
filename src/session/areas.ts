import type { Dict } from '@/core/types'
import { asList, placeIn } from '@/core/values'
import type { Area } from '@/platform/geofence'

/** Work areas, and what happens when the user comes to one or leaves it. */
export interface Attendance extends Dict {
  /** Latitude and longitude, joined by a comma. */
  latlong?: string[] | Dict<string>
  /** Metres. */
  radius?: number | string
  title?: string
  inMessage?: string
  outMessage?: string
  command?: string
  param?: Dict
  /** Path of a field of the open form that takes the event in place of notice and command. */
  eventPath?: string
}

const decimals = (degrees: string) => degrees.split('.')[1]?.trim() ?? ''

/** Scripts know an area by the decimals of its latitude. Where these are missing or taken, those of the longitude follow. */
export const areasOf = ({ latlong, radius }: Attendance): Area[] => {
  const taken = new Set<string>()
  return asList<string>(latlong).flatMap((point) => {
    const place = placeIn(point)
    if (!place) return []
    const [latitude, longitude = ''] = String(point).split(',')
    let identifier = decimals(latitude)
    if (!identifier || taken.has(identifier)) identifier += decimals(longitude)
    while (!identifier || taken.has(identifier)) identifier += '0'
    taken.add(identifier)
    return { identifier, ...place, radius: Number(radius) }
  })
}
