import { openDatabaseSync } from 'expo-sqlite'
import { SQLiteStorage } from 'expo-sqlite/kv-store'

const name = 'configCache'

// Texts by key, read in the middle of synchronous code: up to some megabytes of metadata.
let entries = new SQLiteStorage(name)

/** Opens the store, also again after the system has closed it. */
export const openCache = async () => {
  entries = new SQLiteStorage(name)
}

export const readCache = (key: string): string | null => entries.getItemSync(key)
export const writeCache = (key: string, text: string) => entries.setItemSync(key, text)
export const removeFromCache = (key: string) => {
  entries.removeItemSync(key)
}

export const cacheKeys = (): string[] => entries.getAllKeysSync()

/** The oldest first. The store itself would give them by the alphabet. */
export const keysByAge = (): string[] => {
  const rows = openDatabaseSync(name).getAllSync<{ key: string }>('SELECT key FROM storage ORDER BY rowid')
  return rows.map(({ key }) => key)
}

/** Ends when everything written so far would survive a restart. */
export const cacheWritten = async () => {}
