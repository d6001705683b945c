/** Has the user asked whether to leave, as long as something would be lost. An app is not left by a wrong key. */
export const askBeforeLeaving = (_isNeeded: () => boolean): void => {}

/** What is opened now leaves the page where it is. Browsers take a call for leaving it. */
export const noteStaying = (): void => {}
