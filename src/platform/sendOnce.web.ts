// When a connection breaks that has served before, browsers send the request again by themselves, and nothing keeps them
// from it, nor tells it from a busy device. What can be done: see to it that it is rare. A request without cookies does not
// share the connection of those before it, unless they follow each other closely.
export const sendOnce = (address: string, init: RequestInit): Promise<Response> =>
  fetch(address, { ...init, credentials: 'omit' })
