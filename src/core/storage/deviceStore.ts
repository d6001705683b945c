import { getItem, removeItem, setItem } from '@/platform/keyStore'

// Texts that belong to the device and outlive the cache. A store that fails reads as empty.

export const getDeviceItem = async (key: string): Promise<string | null> => {
  try {
    return await getItem(key)
  } catch {
    return null
  }
}

export const setDeviceItem = async (key: string, value: string): Promise<void> => {
  try {
    await setItem(key, value)
  } catch {}
}

export const removeDeviceItem = async (key: string): Promise<void> => {
  try {
    await removeItem(key)
  } catch {}
}
