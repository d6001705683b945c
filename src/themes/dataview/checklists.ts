/** The steps of a checklist, and the form that they lead to. */
export const checklists = () => ({})
