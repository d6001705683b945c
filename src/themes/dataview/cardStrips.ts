/** Cards with large pictures, one after the other or sideways. */
export const cardStrips = () => ({})
