import {
  Accuracy,
  getCurrentPositionAsync,
  getLastKnownPositionAsync,
  requestForegroundPermissionsAsync,
} from 'expo-location'

interface Position {
  latitude: number
  longitude: number
}

const patience = 20_000

/** Where the device is, roughly; null when the user does not allow it, or it takes too long. Fails when positions are off. */
export const currentPosition = async (): Promise<Position | null> => {
  const { granted } = await requestForegroundPermissionsAsync()
  if (!granted) return null
  const recent = await getLastKnownPositionAsync({ maxAge: 1000 }).catch(() => null)
  if (recent) return recent.coords
  let timer: ReturnType<typeof setTimeout> | undefined
  const tooLate = new Promise<null>((resolve) => {
    timer = setTimeout(() => resolve(null), patience)
  })
  const found = getCurrentPositionAsync({ accuracy: Accuracy.Low })
  return (await Promise.race([found, tooLate]).finally(() => clearTimeout(timer)))?.coords ?? null
}
