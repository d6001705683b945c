import { openCache, readCache, removeFromCache, writeCache } from '@/platform/cacheStore'
import { globValue } from '../globValue'
import { loginUserInfo } from '../sessionUser'
import { isOn } from '../values/empty'

// What the server sent for this user, so that screens open without asking again. Losing it costs time, never data:
// no failure of the store reaches a caller.

const usesCache = () => isOn(globValue.useLocalStorage)
const keyFor = (joined: string, global?: boolean) => (global ? joined : joined + (loginUserInfo?.id ?? ''))

/** Opens the store. To be awaited before the first read. */
export const runMigration = async (): Promise<void> => {
  await openCache().catch(() => {})
}

/** Repeats an operation once with a store opened anew: the system may have closed it. */
const tolerant = <Result>(operation: () => Result): Result | undefined => {
  try {
    return operation()
  } catch {
    runMigration()
    try {
      return operation()
    } catch {}
  }
}

const textOf = (value: unknown) => (typeof value === 'object' ? JSON.stringify(value) : String(value))

/** `key` is prefix and id joined. A value for everybody (`global`) is kept even when the cache is switched off. */
export const setLocalStorage = (key: string, value: unknown, global?: boolean): void => {
  if (value === undefined || (!global && !usesCache())) return
  tolerant(() => writeCache(keyFor(key, global), textOf(value)))
}

// Stored texts come back as the values they were; "007", a long id or a plain word would not survive the parser.
const parsed = (text: string) => {
  try {
    const value = JSON.parse(text)
    return typeof value === 'number' && String(value) !== text ? text : value
  } catch {
    return text
  }
}

export const getLocalStorage = (prefix: string, id: string | number = '', global?: boolean): any => {
  if (!global && !usesCache()) return undefined
  const text = tolerant(() => readCache(keyFor(global ? prefix : `${prefix}${id ?? ''}`, global)))
  return text ? parsed(text) : null
}

/** Deletes the entry of exactly this name; a user's own entries stay. */
export const clearLocalStorage = (prefix: string, id: string | number = ''): void => {
  tolerant(() => removeFromCache(`${prefix}${id ?? ''}`))
}
