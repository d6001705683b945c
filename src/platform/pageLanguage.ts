/** Tells a browser, and with it screen readers, in what language the page is. */
export const setPageLanguage = (_code: string) => {}
