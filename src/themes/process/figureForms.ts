/** Charts, timers and figures. */
export const figureForms = () => ({})
