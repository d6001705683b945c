/** For requests that must not be sent twice. Phones need nothing for that. */
export const ownConnection: RequestInit = {}
