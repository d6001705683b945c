import type { Token } from './tokens'

// "[group.column]" names a value of the form. The same brackets also make lists and take members of them.

const controls = ['if', 'while', 'for', 'with']
/** Keywords that are values: a bracket behind them takes a member, and brackets around them make a list. */
const values = ['this', 'null', 'true', 'false', 'super']
const waitingWords = ['await', 'of', 'async']

/** Whether an expression can end with this word or sign. */
export const endsExpression = (tokens: Token[], at: number): boolean => {
  const token = tokens[at]
  if (!token) return false
  if (token.kind === 'keyword') return values.includes(token.text)
  if (token.kind === 'name') return !waitingWords.includes(token.text)
  if (token.text === ')') return !controls.includes(tokens[token.partner! - 1]?.text)
  return token.kind === 'text' || /^(\]|\}|`|\d.*|\.\d.*)$/.test(token.text)
}

const isDottedName = (tokens: Token[]) =>
  tokens.length % 2 === 1 &&
  tokens.every(({ kind, text }, index) => (index % 2 ? text === '.' : kind === 'name' || kind === 'keyword'))

const isValue = ([token, ...more]: Token[]) => !more.length && token?.kind === 'keyword' && values.includes(token.text)

/** "{ [key]: 1 }" makes a member whose name is a value. */
const isMemberName = (tokens: Token[], at: number) =>
  /^[{,]$/.test(tokens[at - 1]?.text) && /^[:(]$/.test(tokens[tokens[at].partner! + 1]?.text)

const split = (tokens: Token[]) => {
  const parts: Token[][] = [[]]
  for (const token of tokens) {
    if (token.text === ',') parts.push([])
    else parts[parts.length - 1].push(token)
  }
  return parts
}

/**
 * The paths between the brackets that open here, in lower case; nothing when the brackets are a list or an index. No index is
 * what begins a statement, also where nothing parts it from the one before: "[a].hide()[b].show()".
 */
export const pathsAt = (tokens: Token[], at: number, beginsStatement = false): string[] | undefined => {
  const { partner, start } = tokens[at]
  const before = tokens[at - 1]
  const touches = before?.end === start
  if (partner === undefined || before?.text === '?.' || /^(let|const|var)$/.test(before?.text)) return undefined
  if (touches && !beginsStatement && before.text !== '}' && endsExpression(tokens, at - 1)) return undefined
  if (isMemberName(tokens, at)) return undefined
  const paths = split(tokens.slice(at + 1, partner))
  if (!paths.every(isDottedName) || paths.some(isValue)) return undefined
  return paths.map((path) => path.map(({ text }) => text.toLowerCase()).join(''))
}
