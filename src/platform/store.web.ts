/** A browser gets the newest version by loading the page again. */
export const openStore = async (_appStoreUrl: string): Promise<boolean> => {
  location.reload()
  return true
}
