const service = 'https://maps.googleapis.com/maps/api/geocode/json'

/** Browsers know no addresses: the maps service does, for who has a key. */
export const placeNames = async (latitude: number, longitude: number, mapsKey = ''): Promise<string[] | undefined> => {
  if (!mapsKey) return undefined
  const answer = await fetch(`${service}?latlng=${latitude},${longitude}&key=${encodeURIComponent(mapsKey)}`)
  const { results } = (await answer.json()) as { results?: { address_components: { long_name: string }[] }[] }
  return results?.[0]?.address_components.map(({ long_name }) => long_name)
}
