/** Forms to fill in quickly. */
export const taskForms = () => ({})
