/** Dated and scheduled rows, rows with a state, and parents whose children open in place. */
export const workflowRows = () => ({})
