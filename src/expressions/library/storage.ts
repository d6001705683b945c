import { forgetEntries, getLocalStorage, isOfDevice, limitEntries, setLocalStorage } from '@/core/storage'
import { onSessionEnd } from '@/session'

/** Scripts keep their own entries: what the app keeps under the same name is not theirs to write. */
const ownKey = (key: string) => `script.${key}`

// It may be a customer's, and nobody knows who takes the device next.
onSessionEnd((reason) => {
  if (reason === 'signOut') forgetEntries((key) => key.startsWith(ownKey('')))
})

/** In letters. The browser reads all of it at each start. */
const room = 5e6
/** Letters written since the entries were counted; before that, nobody knows. */
let written = room

export const storage = {
  setLocalStorage: (key: unknown, value: unknown) => {
    if (value === undefined) return
    const text = typeof value === 'object' ? JSON.stringify(value) : String(value)
    setLocalStorage(ownKey(String(key)), text)
    written += text.length + 100
    if (written < room / 5) return
    written = 0
    limitEntries(ownKey(''), room)
  },
  getLocalStorage: (prefix: unknown, id: unknown = '') => {
    const key = `${prefix}${id ?? ''}`
    return getLocalStorage(ownKey(key)) ?? (isOfDevice(key) ? undefined : getLocalStorage(key))
  },
}
