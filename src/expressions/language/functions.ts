import { endsExpression } from './brackets'
import { readTokens, type Token } from './tokens'

interface Declaration {
  name: string
  /** Numbers of its first token, its parentheses and its braces. */
  first: number
  params: number
  body: number
  isAsync: boolean
  /** It stands inside of another function or block. */
  isInner: boolean
  returns: boolean
}

const beginsStatement = (tokens: Token[], at: number) =>
  !tokens[at - 1] ||
  /^([;{}]|else)$/.test(tokens[at - 1].text) ||
  endsExpression(tokens, at - 1) ||
  tokens[at - 1].text === ')'

/** Brackets around a function that others can call: it is written out once more for each function around it. */
const deepest = 30

export const declarationsIn = (tokens: Token[]): Declaration[] =>
  tokens.flatMap((token, at) => {
    const [name, open] = [tokens[at + 1], tokens[at + 2]]
    if (token.text !== 'function' || token.kind !== 'keyword' || name?.kind !== 'name' || !open?.partner) return []
    if (token.depth > deepest) return []
    const isAsync = tokens[at - 1]?.text === 'async'
    const first = isAsync ? at - 1 : at
    const body = open.partner + 1
    const end = tokens[body]?.partner
    if (end === undefined || !beginsStatement(tokens, first)) return []
    const returns = tokens.slice(body, end).some(({ kind, text }) => kind === 'keyword' && text === 'return')
    return [{ name: name.text, isAsync, first, params: at + 2, body, isInner: token.depth > 0, returns }]
  })

/** Names of the functions that a text declares; none when it can not be read, which its own run will tell. */
export const declaredNames = (text: string): string[] => {
  if (!text.includes('function')) return []
  try {
    return declarationsIn(readTokens(text)).map(({ name }) => name)
  } catch {
    return []
  }
}
