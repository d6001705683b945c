/** Cards of which one stands in the middle. */
export const carousels = () => ({})
