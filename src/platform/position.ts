import {
  Accuracy,
  getCurrentPositionAsync,
  getLastKnownPositionAsync,
  requestForegroundPermissionsAsync,
} from 'expo-location'

export interface Position {
  latitude: number
  longitude: number
}

const patience = 20_000

/** Where the device is, roughly; null when the user does not allow it. Fails when the device cannot tell. */
export const currentPosition = async (): Promise<Position | null> => {
  const { granted } = await requestForegroundPermissionsAsync()
  if (!granted) return null
  const recent = await getLastKnownPositionAsync({ maxAge: 1000 }).catch(() => null)
  if (recent) return recent.coords
  let timer: ReturnType<typeof setTimeout> | undefined
  const tooLate = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('No position within the time')), patience)
  })
  const found = getCurrentPositionAsync({ accuracy: Accuracy.Low })
  return (await Promise.race([found, tooLate]).finally(() => clearTimeout(timer))).coords
}
