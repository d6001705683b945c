/** Car parks: the plate, entering and leaving. */
export const parkingForms = () => ({})
