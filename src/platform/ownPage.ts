/** Kinds of files that a browser runs as pages. */
const pages = /\.(?:[xs]?html?|xht|svg|xml|xsl|mht|mhtml)\b/i

/**
 * In a browser: a file at the app's own address that would open as a page. Somebody may have stored it there, and it would
 * have all that the browser keeps for the app.
 */
export const isOwnPage = (address: string): boolean => {
  try {
    const { origin, pathname, search } = new URL(address)
    return origin === location.origin && pages.test(pathname + search)
  } catch {
    return false
  }
}
