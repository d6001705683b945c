import { cacheKeys, keysByAge, readCache, removeFromCache } from '@/platform/cacheStore'
import { getFormatDateAndTime } from '../dates'
import { getDeviceItem, removeDeviceItem, setDeviceItem } from './deviceStore'

/** Which entries stay. */
type Keep = (key: string) => boolean
type Clearer = (keep: Keep) => unknown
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

/** Of the entries that begin so, forgets the oldest until the others have no more than so many letters. */
export const limitEntries = (prefix: string, letters: number): void => {
  try {
    let size = 0
    for (const key of keysByAge().reverse()) {
      if (!key.startsWith(prefix)) continue
      size += key.length + (readCache(key)?.length ?? 0)
      if (size > letters) removeFromCache(key)
    }
  } catch {}
}

/** Automatic attendance, as the device keeps it. */
const attendance = ['boundaryAdded', 'notificationConfig']

/**
 * Empties what is kept on the device, but for the entries that `keep` accepts. The stored date only rises: the
 * server's clock may be ahead, and would else have the cache cleared at every start.
 */
export const clearCache = async (all: boolean, keep: Keep = () => false): Promise<'done' | undefined> => {
  if (!all) return undefined
  for (const clearer of clearers) {
    try {
      await clearer(keep)
    } catch {}
  }
  for (const key of attendance) if (!keep(key)) await removeDeviceItem(key)
  forgetEntries((key) => !keep(key))
  const now = getFormatDateAndTime(new Date())
  const former = (await getDeviceItem('clearCacheDate')) ?? ''
  await setDeviceItem('clearCacheDate', [former, now].sort()[1])
  return 'done'
}
