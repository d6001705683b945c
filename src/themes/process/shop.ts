/** Buying and selling: a product, a basket, a payment. */
export const shopForms = () => ({})
