import { SQLiteStorage } from 'expo-sqlite/kv-store'

// Texts by key, read in the middle of synchronous code: up to some megabytes of metadata.
let entries = new SQLiteStorage('configCache')

/** Opens the store, also again after the system has closed it. */
export const openCache = async () => {
  entries = new SQLiteStorage('configCache')
}

export const readCache = (key: string): string | null => entries.getItemSync(key)
export const writeCache = (key: string, text: string) => entries.setItemSync(key, text)
export const removeFromCache = (key: string) => {
  entries.removeItemSync(key)
}
export const cacheKeys = (): string[] => entries.getAllKeysSync()

/** Ends when everything written so far would survive a restart. */
export const cacheWritten = async () => {}
