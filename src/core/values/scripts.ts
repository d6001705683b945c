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

/** For each brace that opens, where its partner closes. */
const closingBraces = (text: string) => {
  const partners = new Map<number, number>()
  const open: number[] = []
  for (const { 0: brace, index } of text.matchAll(/[{}]/g)) {
    if (brace === '{') open.push(index)
    else if (open.length) partners.set(open.pop()!, index)
  }
  return partners
}

/** Functions within functions come again with each that is around them. */
const mostRepeated = 100

/** Every function that a script declares, one after another. */
export const getFunctionsToString = (text: string | null | undefined): string => {
  if (isEmpty(text)) return ''
  const script = removeCommentsExpression(text!)
  const partners = closingBraces(script)
  const declared = new Map<string, string>()
  let length = 0
  const found = Array.from(script.matchAll(/(?:async )?function\s+([\w$]+)\s*\(/g), ({ 0: head, 1: name, index }) => {
    const close = partners.get(script.indexOf('{', index + head.length))
    const whole = declared.get(name) ?? script.slice(index, close === undefined ? undefined : close + 1)
    declared.set(name, whole)
    length += whole.length
    if (length > mostRepeated * script.length) throw new RangeError('Too many functions within functions')
    return whole
  })
  return found.join('')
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
