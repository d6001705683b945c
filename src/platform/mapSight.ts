interface Place {
  latitude: number
  longitude: number
  /** Something other than one of the many records: always drawn. */
  kind?: string
}
export interface Sight extends Place {
  latitudeDelta: number
  longitudeDelta: number
}

/** More markers than this make a map slow to open and to move. */
const most = 800
/** So much more than the window is drawn, in parts of it, that a small move shows no gaps. */
const margin = 0.25

/**
 * Which places to draw on a map that shows `sight`, by their index. As long as they are few it is all of them: the
 * keyboard then reaches each. Else it is those in sight, and where too many lie in it, those that would all but
 * cover each other share one marker until the map is looked at more closely. The squares that they share lie still on
 * the ground, so that markers stay while the map is moved.
 */
export const placesInSight = (places: Place[], sight: Sight, held?: number) => {
  if (places.length <= most) return [...places.keys()]
  const isNear = ({ latitude, longitude }: Place) =>
    Math.abs(latitude - sight.latitude) <= sight.latitudeDelta * (0.5 + margin) &&
    Math.abs(longitude - sight.longitude) <= sight.longitudeDelta * (0.5 + margin)
  let near = places.flatMap((place, index) => (index === held || isNear(place) ? [index] : []))
  const smallest = 2 ** Math.floor(Math.log2(Math.max(sight.longitudeDelta, 0.0001) / 256))
  for (let side = smallest; near.length > most && side < 360; side *= 2) {
    const square = (index: number) => {
      const { latitude, longitude, kind } = places[index]
      return kind || index === held ? index : `${Math.floor(latitude / side)} ${Math.floor(longitude / side)}`
    }
    near = [...new Map(near.map((index) => [square(index), index])).values()]
  }
  return near
}
