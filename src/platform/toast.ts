/** Shows the notice by the system's own means. False where the app draws it itself. */
export const systemToast = (_text: string) => false
