/** Parking fees and payments. */
export const paymentForms = () => ({})
