/**
 * When a connection breaks that has served before, browsers send the request again by themselves. One without cookies does
 * not share the connection of the reads before it. That makes a second sending rare, not impossible: requests of this kind
 * that follow each other closely still share one, and so do all requests to a server at another address than the page's.
 */
export const ownConnection: RequestInit = { credentials: 'omit' }
