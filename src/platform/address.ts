import { reverseGeocodeAsync } from 'expo-location'

/** The names of a place from the nearest to the widest; nothing when it has none. Fails when the service does not answer. */
export const placeNames = async (latitude: number, longitude: number, _mapsKey = ''): Promise<string[] | undefined> => {
  const [found] = await reverseGeocodeAsync({ latitude, longitude })
  if (!found) return undefined
  const { streetNumber, street, district, city, subregion, region, country, postalCode } = found
  const names = [streetNumber, street, district, city, subregion, region, country, postalCode]
  return [...new Set(names.filter((name): name is string => !!name))]
}
