const radians = (degrees: number) => (degrees * Math.PI) / 180

/** Metres between two places given in degrees. */
export const calcDistance = (latitude1: number, longitude1: number, latitude2: number, longitude2: number): number => {
  if (latitude1 === latitude2 && longitude1 === longitude2) return 0
  const [phi1, phi2, turn] = [latitude1, latitude2, longitude1 - longitude2].map(radians)
  const cosine = Math.min(1, Math.sin(phi1) * Math.sin(phi2) + Math.cos(phi1) * Math.cos(phi2) * Math.cos(turn))
  return ((Math.acos(cosine) * 180) / Math.PI) * 60 * 1.1515 * 1.609344 * 1000
}
