import { type Token as ParsedToken, Parser, tokTypes } from 'acorn'

export interface Token {
  kind: 'name' | 'keyword' | 'text' | 'sign'
  text: string
  start: number
  end: number
  /** The number of the bracket that belongs to this one. */
  partner?: number
  /** How many brackets are open around it. */
  depth: number
  /** What stands between the parentheses of a message: plain text, not code. */
  raw?: string
}

interface Reader {
  pos: number
  getToken(): ParsedToken
}

const opening = ['(', '[', '{', '$' + '{']
const closing = [')', ']', '}']

export const isUnclosed = ({ kind, text, partner }: Token) =>
  kind === 'sign' && opening.includes(text) && partner === undefined

const kindOf = ({ type }: ParsedToken): Token['kind'] => {
  if (type === tokTypes.name) return 'name'
  if (type.keyword) return 'keyword'
  return type === tokTypes.string || type === tokTypes.template || type === tokTypes.regexp ? 'text' : 'sign'
}

/** No message is longer. */
const longestMessage = 2000

/** Where a message's plain text ends: at the first bracket that closes, but for those that the text has opened itself. */
const endOfMessage = (text: string, from: number): number => {
  const [line] = text.slice(from, from + longestMessage).split('\n', 1)
  let depth = 0
  for (let at = 0; at < line.length; at++) {
    if (line[at] === '(') depth++
    else if (line[at] === ')' && depth-- === 0) return from + at
  }
  return text.indexOf(')', from)
}

/** Reads a script into its words and signs, comments left out. Fails where a text or pattern does not end. */
export const readTokens = (text: string): Token[] => {
  const reader = Parser.tokenizer(text, { ecmaVersion: 2022 }) as unknown as Reader
  const tokens: Token[] = []
  const open: number[] = []
  const ownMessage = /\bfunction\s+message\b/.test(text)
  for (let next = reader.getToken(); next.type !== tokTypes.eof; next = reader.getToken()) {
    const { start, end } = next
    const token: Token = { kind: kindOf(next), text: text.slice(start, end), start, end, depth: open.length }
    if (token.kind === 'sign' && closing.includes(token.text) && open.length) {
      token.partner = open.pop()!
      token.depth--
      tokens[token.partner].partner = tokens.length
    }
    if (token.kind === 'sign' && opening.includes(token.text)) open.push(tokens.length)
    if (token.text === 'message' && !ownMessage && tokens[tokens.length - 1]?.text !== '.') {
      const head = /^\s*\(/.exec(text.slice(end))?.[0].length
      const close = head ? endOfMessage(text, end + head) : -1
      if (head && close > 0) {
        token.raw = text.slice(end + head, close)
        token.end = close + 1
        reader.pos = token.end
      }
    }
    tokens.push(token)
  }
  return tokens
}
