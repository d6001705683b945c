import type { Dict } from '../types'
import { isEmpty } from './empty'
import { readJson } from './longNumbers'

/**
 * Reads configuration texts that people wrote by hand: single quotes, keys without quotes, comments, trailing commas
 * and members that are undefined. Quoted texts are set aside first, so that a time or an address in them stays whole.
 * Fails when the rest is no JSON.
 */
export const jsonParser = (text: string): any => {
  const texts: string[] = []
  const setAside = (found: string) => {
    if (found[0] === '/') return ''
    if (found.length < 2 || found.at(-1) !== found[0]) throw new SyntaxError('A text without an end')
    const inner = found.slice(1, -1).replace(/^(\w+)\u00a0(\w+)$/, '$1 $2')
    texts.push(
      found[0] === '"' ? inner : inner.replace(/\\'/g, "'").replace(/(\\.)|"/g, (_, escaped) => escaped ?? '\\"'),
    )
    return `"§${texts.length - 1}"`
  }
  const repaired = text
    // "[\s\S]*?" would look at all of the text for each comment, in the engine of phones.
    .replace(/"(?:[^"\\]|\\[\s\S])*"?|'(?:[^'\\]|\\[\s\S])*'?|\/\/.*|\/\*[^*]*(?:\*(?!\/)[^*]*)*(?:\*\/)?/g, setAside)
    .replace(/(?<![\w$])([\w$]+)(?=\s*:)/g, '"$1"')
    .replace(/"[^"]*"\s*:\s*undefined\b\s*,?/g, '')
    .replace(/,(?=\s*[}\]])/g, '')
    .replace('};', '}')
  return readJson(repaired.replace(/"§(\d+)"/g, (_, index) => `"${texts[index]}"`))
}

/** The options of metadata, which come as such texts, "null" for none. Fails when they cannot be read. */
export const readOptions = (text: unknown): Dict => {
  if (isEmpty(text)) return {}
  return typeof text === 'object' ? (text as Dict) : (jsonParser(String(text).replaceAll('&quot;', "'")) ?? {})
}
