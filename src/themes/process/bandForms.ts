/** Fields to fill in, under a band. */
export const bandForms = () => ({})
