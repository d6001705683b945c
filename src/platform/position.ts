import {
  Accuracy,
  getCurrentPositionAsync,
  getLastKnownPositionAsync,
  type LocationOptions,
  requestForegroundPermissionsAsync,
} from 'expo-location'
import { Platform } from 'react-native'
import { isPrivatePage } from './origin'

export interface Position {
  latitude: number
  longitude: number
  /** Metres that it may be off. */
  accuracy?: number | null
}
/** The user does not allow it; positions are switched off; it takes too long; a browser gives the page none. */
type NoPosition = 'denied' | 'off' | 'late' | 'notPrivate'

/** What the user is told. */
export const whyNoPosition: Record<NoPosition, string> = {
  denied: 'askLocationPermission',
  off: 'turnOnLocation',
  late: 'positionUnknown',
  notPrivate: 'pageNotPrivate',
}

const patience = 20_000
/** Milliseconds. Browsers tell the first position again and again where no age is given. */
const maximumAge = 1000

/**
 * Where the device is, to about a hundred metres, or why nobody knows. `exactly`: as well as it can. It ends in any case.
 */
export const findPosition = async (exactly = false): Promise<Position | NoPosition> => {
  if (!isPrivatePage()) return 'notPrivate'
  const answer = requestForegroundPermissionsAsync()
  // A phone's user takes their time; a browser's question can stay open for ever.
  if (Platform.OS !== 'web') await answer.catch(() => {})
  let timer: ReturnType<typeof setTimeout> | undefined
  const tooLate = new Promise<'late'>((resolve) => {
    timer = setTimeout(() => resolve('late'), patience)
  })
  const ask = async (): Promise<Position | NoPosition> => {
    const { granted } = await answer
    if (!granted) return 'denied'
    const recent = exactly ? null : await getLastKnownPositionAsync({ maxAge: maximumAge }).catch(() => null)
    const wanted: LocationOptions & PositionOptions = {
      accuracy: exactly ? Accuracy.Highest : Accuracy.Balanced,
      maximumAge,
    }
    return (recent ?? (await getCurrentPositionAsync(wanted))).coords
  }
  return Promise.race([ask().catch(() => 'off' as const), tooLate]).finally(() => clearTimeout(timer))
}

/** Null when the user does not allow it, or it takes too long. Fails with what to tell the user when it cannot be had. */
export const currentPosition = async (exactly = false): Promise<Position | null> => {
  const found = await findPosition(exactly)
  if (found === 'off' || found === 'notPrivate') throw new Error(whyNoPosition[found])
  return typeof found === 'string' ? null : found
}
