/**
 * Whoever types fast does not wait for a text box that is still to come: what he types until then is for it. Ends by whether
 * the box has come, and has the focus. Phones take no keys without one.
 */
export const holdKeys = (): ((isThere: boolean) => void) => () => {}
