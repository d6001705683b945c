/** The page is served by the server that it talks to, unless an address is set. */
export const defaultOrigin = () => (typeof location === 'undefined' ? 'http://localhost:8080' : location.origin)

/** Others get neither camera nor microphone nor position from the browser. */
export const isPrivatePage = () => globalThis.isSecureContext !== false
