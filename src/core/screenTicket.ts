// Every change of screen takes a new ticket. A load keeps the one it started with, and when another has been taken
// meanwhile, its answer belongs to a screen that is gone: it publishes nothing and writes nothing.
let current = 0

export const newScreenTicket = () => ++current
export const screenTicket = () => current
export const isCurrentTicket = (ticket: number) => ticket === current
