/** Rows as a calendar, a map, a ring, the seats of a bus, or files. */
export const otherViews = () => ({})
