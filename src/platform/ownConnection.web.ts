/**
 * For requests that must not be sent twice: when a connection breaks that has served before, browsers send the request
 * again by themselves. One without cookies does not share the connection of those before it.
 */
export const ownConnection: RequestInit = { credentials: 'omit' }
