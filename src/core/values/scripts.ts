import { isEmpty } from './empty'
import { getNameMatch, literalPattern, replaceAll } from './texts'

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

/** Every function that a script declares, one after another. */
export const getFunctionsToString = (text: string | null | undefined): string => {
  if (isEmpty(text)) return ''
  const script = text!.replace(/\/\*.*?\*\//g, '')
  const names = getNameMatch(script, /function\s+([\w$]+\s*\()/g) ?? []
  return names.map((name) => getFunctioninString(name.trim(), script) ?? '').join('')
}

/** The names that a script calls as members of its state record. */
export const getFunctionNameToExpression = (text: string) => getNameMatch(text, /expression.([\w$]+\()/g) ?? undefined

/** Parts a script's variable declarations from the rest of it. */
export const getVariableinString = (text: string): { variable: string | undefined; strVal: string } => {
  const declarations = text.match(/var [^;]*/g)
  return {
    variable: declarations?.join(';').replace(/,/g, ';'),
    strVal: (declarations ?? []).reduce((rest, declaration) => replaceAll(rest, `${declaration};`, ''), text),
  }
}

export const functionNameReplace = (text: string) =>
  ['function () {', 'function() {', 'function (){'].reduce((done, form) => done.replace(form, 'function(){'), text)
