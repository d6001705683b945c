import { isEmpty } from './empty'
import { getNameMatch, literalPattern } from './texts'

/** A function's declaration up to the brace that closes its first one; braces are counted wherever they stand. */
export const getFunctioninString = (name: string, text: string): string | undefined => {
  const declaration = new RegExp(`(?:async )?function\\s+${literalPattern(name)}\\s*\\(`).exec(text)
  if (!declaration) return undefined
  const start = declaration.index
  let depth = 0
  for (let at = start + declaration[0].length; at < text.length; at++) {
    if (text[at] === '{') depth++
    else if (text[at] === '}' && --depth === 0) return text.slice(start, at + 1)
  }
  return text.slice(start)
}

const comment = /\/\*[^*\n\r\u2028\u2029]*(?:\*(?!\/)[^*\n\r\u2028\u2029]*)*(\*\/)?/g

/** The text without the block comments that begin and end on one line. */
export const removeCommentsExpression = (text: string) =>
  text.replace(comment, (found, end?: string) => (end ? '' : found))

/** Every function that a script declares, one after another. */
export const getFunctionsToString = (text: string | null | undefined): string => {
  if (isEmpty(text)) return ''
  const script = removeCommentsExpression(text!)
  const names = getNameMatch(script, /function\s+([\w$]+\s*\()/g) ?? []
  return names.map((name) => getFunctioninString(name.trim(), script) ?? '').join('')
}

/** The names that a script calls as members of its state record. */
export const getFunctionNameToExpression = (text: string) =>
  // No name is longer; without an end to it, a text of nothing but letters would be searched for hours.
  getNameMatch(text, /expression.([\w$]{1,200}\()/g) ?? undefined

/** Parts a script's variable declarations from the rest of it. */
export const getVariableinString = (text: string): { variable: string | undefined; strVal: string } => {
  const declarations = text.match(/var [^;]*/g)
  return {
    variable: declarations?.join(';').replace(/,/g, ';'),
    strVal: text.replace(/var [^;]*(;?)/g, (declaration, end) => (end ? '' : declaration)),
  }
}

export const functionNameReplace = (text: string) =>
  ['function () {', 'function() {', 'function (){'].reduce((done, form) => done.replace(form, 'function(){'), text)
