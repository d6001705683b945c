import { getLocalStorage, isOfDevice, setLocalStorage } from '@/core/storage'

/** Scripts keep their own entries: what the app keeps under the same name is not theirs to write. */
const ownKey = (key: string) => `script.${key}`

export const storage = {
  setLocalStorage: (key: unknown, value: unknown) => setLocalStorage(ownKey(String(key)), value),
  getLocalStorage: (prefix: unknown, id: unknown = '') => {
    const key = `${prefix}${id ?? ''}`
    return getLocalStorage(ownKey(key)) ?? (isOfDevice(key) ? undefined : getLocalStorage(key))
  },
}
