import { withoutCodes } from '@/platform/characterCodes'

export { withoutCodes }

const single = /<(?:br|basefont|hr|input|source|frame|param|area|meta|!--|col|link|option|base|img|wbr|!doctype)/

const paired = new Set(
  (
    'a abbr acronym address applet article aside audio b bdi bdo big blockquote body button canvas caption center cite ' +
    'code colgroup command datalist dd del details dfn dialog dir div dl dt em embed fieldset figcaption figure font ' +
    'footer form frameset head header hgroup h1 h2 h3 h4 h5 h6 html i iframe ins kbd keygen label legend li map mark ' +
    'menu meter nav noframes noscript object ol optgroup output p pre progress q rp rt ruby s samp script section ' +
    'select small span strike strong style sub summary sup table tbody td textarea tfoot th thead time title tr track ' +
    'tt u ul var video'
  ).split(' '),
)

const holdsTag = (line: string) => {
  const at = line.search(single)
  if (at >= 0 && line.lastIndexOf('>') > at) return true
  // From the closing tags backwards: each name is looked for once, however long the line is.
  const opened = new Map<string, number>()
  for (const { 1: name, index } of line.matchAll(/<\/([a-z][a-z0-9]*)>/g)) {
    if (!paired.has(name)) continue
    if (!opened.has(name)) opened.set(name, line.indexOf(`<${name}`))
    const from = opened.get(name)!
    if (from >= 0 && from < index) return true
  }
  return false
}

/** Whether a text holds markup: an escaped "<", a single tag, or a pair of tags on one line. */
export const checkHtml = (text: unknown): boolean => {
  if (typeof text !== 'string' || !/[<&]/.test(text)) return false
  const lowerCased = text.toLowerCase()
  return lowerCased.includes('&lt;') || lowerCased.split(/[\n\r\u2028\u2029]/).some(holdsTag)
}

/** Tags whose content no reader is meant to see. */
export const unread = new Set(
  'script style template noscript noframes noembed object embed link meta head title svg math audio video canvas'.split(
    ' ',
  ),
)

/** Where the headings of a text stand below that of its screen, whatever their numbers: no level is skipped. */
export const headingLevels = (tags: string[]): number[] => {
  const above: string[] = []
  return tags.map((tag) => {
    while (above.length && above.at(-1)! >= tag) above.pop()
    return above.push(tag) + 1
  })
}

/** The names that a text closes, as tags or escaped. */
const closedIn = (html: string) =>
  new Set(Array.from(html.matchAll(/(?:<|&lt;)\/([a-z][a-z0-9]*)/gi), ([, name]) => name.toLowerCase()))

/** What markup says, for where it cannot be drawn. */
export const plainText = (html: string) => {
  const closed = closedIn(html)
  let skipped: string | undefined
  const words = html.replace(
    /<(?:(\/?)([a-z][\w:-]*)(?![\w:-])|!)[^<>]*>|[^<]+|</gi,
    (piece, closing?: string, tag = '') => {
      const name = tag.toLowerCase()
      if (skipped) {
        if (closing && name === skipped) skipped = undefined
        return ''
      }
      if (!closing && unread.has(name) && closed.has(name)) skipped = name
      return piece.length > 1 && piece[0] === '<' ? ' ' : piece
    },
  )
  return withoutCodes(words)
}

const beginning = /(<|&lt;)(!--|!doctype|\/?[a-z][a-z0-9]*(?=[\s/](?:[^<>&]|&(?![lg]t;))*(?:>|&gt;)|>|&gt;))/gi
const drawnAlone = new Set('br hr img wbr p li dt dd tr th td'.split(' '))

/**
 * Tells tags from names in brackets, as in "<departmentId> is empty" or "<code> is empty": a tag is closed later on, or is
 * of the few that need not be.
 */
const tagTest = (html: string) => {
  const closed = closedIn(html)
  return (tag: string) => {
    const name = tag.replace('/', '').toLowerCase()
    return name[0] === '!' || drawnAlone.has(name) || (paired.has(name) && closed.has(name))
  }
}

/** Markup whose tags came escaped. An escaped sign that begins no tag stays one. */
export const withTags = (html: string) => {
  if (!html.includes('&')) return html
  const isTag = tagTest(html)
  return html
    .replace(beginning, (piece, sign: string, tag: string) => (sign !== '<' && isTag(tag) ? `<${tag}` : piece))
    .replaceAll('&gt;', '>')
}

/** Whether a text has tags that are not escaped. */
export const hasTags = (html: string) => {
  const isTag = tagTest(html)
  return Array.from(html.matchAll(beginning)).some(([, sign, tag]) => sign === '<' && isTag(tag))
}

/** A plain text as markup. */
export const escaped = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;')

/**
 * What a page of somebody else may do within ours. It never keeps its origin: whatever address it begins with, it may lead
 * on to a file on ours, which would then read the session.
 */
export const frameRights = 'allow-scripts allow-popups allow-presentation'

const deepest = 50
const longest = 5000
/** Their end may be left out, so that a long row of them is no deep one. */
const endByThemselves = new Set('p li dt dd tr td th thead tbody tfoot option'.split(' '))

/** Whether markup is no deeper and has no more tags than a text that somebody has written. */
export const isDrawable = (html: string): boolean => {
  let depth = 0
  let tags = 0
  // Comments and the like are read, too.
  for (const [tag, closing, name] of html.toLowerCase().matchAll(/<(?:(\/?)([a-z][a-z0-9]*)|[!?/])/g)) {
    if (++tags > longest) return false
    if (!name) continue
    if (endByThemselves.has(name) || single.test(tag)) continue
    depth = closing ? Math.max(0, depth - 1) : depth + 1
    if (depth > deepest) return false
  }
  return true
}
