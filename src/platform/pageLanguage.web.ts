export const setPageLanguage = (code: string) => {
  document.documentElement.lang = code
}
