import { freshConnection, onceMark } from './connection'

/** For requests that must not be sent twice. So that they don't fail for that reason, they go by a connection that holds. */
export const sendOnce = async (address: string, init: RequestInit): Promise<Response> => {
  await freshConnection(address, 'fetch')
  return fetch(address, { ...init, headers: { ...(init.headers as Record<string, string>), ...onceMark } })
}
