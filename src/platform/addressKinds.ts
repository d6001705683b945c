/** The scheme of an address as browsers read it: without the blanks and signs that nobody sees. */
export const schemeOf = (address: string): string | undefined =>
  /^([a-z][a-z\d+.-]*):/i.exec(address.replace(/[\s\p{Cc}]/gu, ''))?.[1].toLowerCase()

const harmful = new Set(
  'javascript vbscript data blob file filesystem content intent android-app about view-source'.split(' '),
)
/** Whether an address runs code or reads files. Any other may lead into another app, such as a bank's. */
export const isHarmful = (address: string): boolean => harmful.has(schemeOf(address) ?? '')

/** Kinds of files that a browser runs as pages. */
const pages = /\.(?:[xs]?html?|xht|svg|xml|xsl|mht|mhtml)\b/i
/** What a server reads in "a.ht%6Dl". */
const decoded = (path: string) =>
  path.replace(/%([\da-f]{2})/gi, (_, code) => String.fromCharCode(Number.parseInt(code, 16)))

/**
 * In a browser: a file at the app's own address that would open as a page. Somebody may have stored it there, and it would
 * have all that the browser keeps for the app.
 */
export const isOwnPage = (address: string): boolean => {
  try {
    const { origin, pathname, search } = new URL(address)
    return origin === location.origin && pages.test(decoded(pathname + search))
  } catch {
    return false
  }
}
