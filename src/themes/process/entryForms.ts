/** Short forms to enter or to search something. */
export const entryForms = () => ({})
