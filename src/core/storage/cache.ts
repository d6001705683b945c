import { openCache, readCache, removeFromCache, writeCache } from '@/platform/cacheStore'
import { globValue } from '../globValue'
import { loginUserInfo } from '../sessionUser'
import { isOn } from '../values/empty'
import { readJson } from '../values/longNumbers'

// What the server sent for this user, so that screens open without asking again. Losing it costs time, never data:
// no failure of the store reaches a caller.

const usesCache = () => isOn(globValue.useLocalStorage)

/**
 * Entries of the device: the same for every user, and kept even when the cache is switched off. Every other entry
 * belongs to the user who is signed in.
 */
const deviceEntries = [
  'customerConfig',
  'cloudCustomerInfo',
  'showBigUpdate',
  // What the sign-in page offers the next time.
  'oldUserName',
  'rememberUserName',
  'loginFingerPrint',
  'activedirectory',
  // Half-filled forms, which say themselves whose they are.
  'basketForms',
]
export const isOfDevice = (key: string) => deviceEntries.includes(key)
const keyFor = (key: string) => (isOfDevice(key) ? key : key + (loginUserInfo?.id ?? ''))

/** Opens the store. To be awaited before the first read. */
export const runMigration = async (): Promise<void> => {
  await openCache().catch(() => {})
}

/** Repeats an operation once with a store opened anew: the system may have closed it. */
const tolerant = <Result>(operation: () => Result): Result | undefined => {
  try {
    return operation()
  } catch {
    void runMigration()
    try {
      return operation()
    } catch {}
  }
}

const textOf = (value: unknown) => (typeof value === 'object' ? JSON.stringify(value) : String(value))

/** `key` is prefix and id joined. */
export const setLocalStorage = (key: string, value: unknown): void => {
  if (value === undefined || !(isOfDevice(key) || usesCache())) return
  tolerant(() => writeCache(keyFor(key), textOf(value)))
}

// Stored texts come back as the values they were; "007", a long id or a plain word would not survive the parser.
const parsed = (text: string) => {
  try {
    const value = readJson(text)
    return typeof value === 'number' && String(value) !== text ? text : value
  } catch {
    return text
  }
}

export const getLocalStorage = (prefix: string, id: string | number = ''): any => {
  const key = `${prefix}${id ?? ''}`
  if (!(isOfDevice(key) || usesCache())) return undefined
  const text = tolerant(() => readCache(keyFor(key)))
  return text ? parsed(text) : null
}

/** Deletes the entry of exactly this name; a user's own entries stay. */
export const clearLocalStorage = (prefix: string, id: string | number = ''): void => {
  tolerant(() => removeFromCache(`${prefix}${id ?? ''}`))
}
