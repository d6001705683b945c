import { cacheKeys, removeFromCache } from '@/platform/cacheStore'
import { getFormatDateAndTime } from '../dates'
import { removeDeviceItem, setDeviceItem } from './deviceStore'

type Clearer = () => unknown
const clearers = new Set<Clearer>()

/** For what others keep on the device beside the cache: geofences, language files. */
export const onClearCache = (clearer: Clearer): void => {
  clearers.add(clearer)
}

/** Removes the cache entries whose key the test accepts. */
export const forgetEntries = (test: (key: string) => boolean): void => {
  try {
    for (const key of cacheKeys()) if (test(key)) removeFromCache(key)
  } catch {}
}

/**
 * Empties everything that is kept on the device. `ordered` is the date for which the server asked for it: the stored
 * date must not lie before it, or a server clock that is ahead would have the cache cleared at every start.
 */
export const clearCache = async (all: boolean, ordered = ''): Promise<'done' | undefined> => {
  if (!all) return undefined
  for (const clearer of clearers) {
    try {
      await clearer()
    } catch {}
  }
  for (const key of ['boundaryAdded', 'notificationConfig']) await removeDeviceItem(key)
  forgetEntries(() => true)
  const now = getFormatDateAndTime(new Date())
  await setDeviceItem('clearCacheDate', ordered > now ? ordered : now)
  return 'done'
}
