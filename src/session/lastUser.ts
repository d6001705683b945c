import { getLocalStorage, setLocalStorage } from '@/core/storage'

const key = 'oldUserName'

interface LastUser {
  id?: string
  username?: string
  /** The branch that he worked in. */
  keyId?: string
  /** The database, where the company has several. */
  database?: string | number
}

/** Who was signed in on this device last, also after he has signed out. */
export const lastUser = (): LastUser | undefined => getLocalStorage(key) || undefined
export const noteUser = (user: LastUser) => setLocalStorage(key, user)
