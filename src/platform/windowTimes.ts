/** Milliseconds that a window takes to slide in or away. */
export const slide = 600
/** A window that is not there by then was refused. */
export const patience = 3000
