export { calcDistance } from '@/platform/distance'

/** Latitude and longitude from a text such as "47.9, 106.9" or "47.9|106.9"; zeros when it holds none. */
export const getCoordinate = (text: unknown): { latitude: number; longitude: number } => {
  const joined = typeof text === 'string' ? text.replace(/\s/g, '') : ''
  const [latitude, longitude] = joined
    .split(joined.includes(',') ? ',' : '|')
    .map((part) => (part ? Number(part) : Number.NaN))
  return Number.isNaN(latitude) || Number.isNaN(longitude ?? Number.NaN)
    ? { latitude: 0, longitude: 0 }
    : { latitude, longitude }
}

/** The place on earth that a text names; nothing when there is none. Maps stand still over any other. */
export const placeIn = (text: unknown): { latitude: number; longitude: number } | undefined => {
  const place = getCoordinate(text)
  const isOnEarth = Math.abs(place.latitude) <= 90 && Math.abs(place.longitude) <= 180
  return isOnEarth && place.latitude ? place : undefined
}

/** Both as texts. No latitude is above 90, so a pair that starts so is written the other way round. */
export const generateLatLong = (text: string): { lat: string; long: string } => {
  const [first = '', second = ''] = text.replace(/\s/g, '').split(text.includes('|') ? '|' : ',')
  return Number(first) > 90 ? { lat: second, long: first } : { lat: first, long: second }
}
