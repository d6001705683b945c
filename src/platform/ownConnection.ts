/** For requests that should not be sent twice. Nothing is known to help on phones. */
export const ownConnection: RequestInit = {}
