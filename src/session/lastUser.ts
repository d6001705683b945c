import { getLocalStorage, setLocalStorage } from '@/core/storage'

const key = 'oldUserName'

interface LastUser {
  id?: string
  username?: string
  /** The branch in which the user worked. */
  keyId?: string
  /** The database, where the company has several. */
  database?: string | number
}

/** The user who was signed in on this device last, also after signing out. */
export const lastUser = (): LastUser | undefined => getLocalStorage(key) || undefined
export const noteUser = (user: LastUser) => setLocalStorage(key, user)
