/** Milliseconds that a window takes to slide in or away. */
export const slide = 600
/** Whoever cannot be seen by then was refused. */
export const patience = 3000
