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
/** The user does not allow it; positions are switched off; it takes too long. */
type NoPosition = 'denied' | 'off' | 'late'

const patience = 20_000

/** Where the device is, roughly, or why nobody knows. It ends in any case. */
export const findPosition = async (): Promise<Position | NoPosition> => {
  let timer: ReturnType<typeof setTimeout> | undefined
  const tooLate = new Promise<'late'>((resolve) => {
    timer = setTimeout(() => resolve('late'), patience)
  })
  const ask = async (): Promise<Position | NoPosition> => {
    const { granted } = await requestForegroundPermissionsAsync()
    if (!granted) return 'denied'
    const recent = await getLastKnownPositionAsync({ maxAge: 1000 }).catch(() => null)
    return (recent ?? (await getCurrentPositionAsync({ accuracy: Accuracy.Low }))).coords
  }
  return Promise.race([ask().catch(() => 'off' as const), tooLate]).finally(() => clearTimeout(timer))
}

/** Null when the user does not allow it, or it takes too long. Fails when positions are off. */
export const currentPosition = async (): Promise<Position | null> => {
  const found = await findPosition()
  if (found === 'off') throw new Error('The position is switched off')
  return typeof found === 'string' ? null : found
}
