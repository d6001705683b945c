import { freshConnection } from './connection'

/**
 * For requests that must not be sent twice: iOS repeats no POST, and Android has SendOnce.kt. So that they don't fail for that
 * reason, they go by a connection that holds.
 */
export const sendOnce = async (address: string, init: RequestInit): Promise<Response> => {
  await freshConnection(address)
  return fetch(address, init)
}
