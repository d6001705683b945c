/** Tiles. */
export const grids = () => ({})
