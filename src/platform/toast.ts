/** Shows the notice by the system's own means. False when it is too long for that; nothing where the app draws it itself. */
export const systemToast: ((lines: string[]) => boolean) | undefined = undefined
