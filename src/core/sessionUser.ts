import type { Dict } from './types'

/** The signed-in user as the server describes it; null while nobody is signed in, empty after a lost session. */
export interface LoginUserInfo extends Dict {
  sessionid?: string
  id?: string
  name?: string
  username?: string
  /** The keys that the user may work with, the active one first. */
  userkeys?: Dict[]
}

export let loginUserInfo: LoginUserInfo | null = null
let connected = false

export const setLoginUserInfo = (user: LoginUserInfo) => {
  loginUserInfo = user
  if (!user.sessionid) connected = false
}
export const setUserInfo = setLoginUserInfo

export const clearUserInfo = () => {
  loginUserInfo = null
  connected = false
}

/** The session step is done. Until then the user has shown a right password, and no more. */
export const sessionConnected = () => {
  connected = true
}
export const isSignedIn = () => connected && !!loginUserInfo?.sessionid

export const activeUserKeyId = (): string | undefined => loginUserInfo?.userkeys?.[0]?.id
