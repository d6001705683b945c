/** Cards of orders, products, people, media and progress. */
export const recordCards = () => ({})
