import { endsExpression, pathsAt } from './brackets'
import { declarationsIn } from './functions'
import { readTokens } from './tokens'

/**
 * Fields whose own change empties them or asks for them again, whatever was typed: codes are read into such a field, one after
 * the other. What is emptied on a condition only was wrong.
 */
export const refilledFields = (text: string): string[] => {
  const tokens = readTokens(text)
  const is = (at: number, ...wanted: string[]) =>
    wanted.every((word, index) => tokens[at + index]?.text.toLowerCase() === word)
  const functions = new Map(declarationsIn(tokens).map(({ name, body }) => [name.toLowerCase(), body]))

  const asksAgain = (path: string, brace: number, called: number[] = []): boolean => {
    const { partner = brace, depth } = tokens[brace]
    for (let at = brace + 1; at < partner; at++) {
      const isStatement = /^[;{}]$/.test(tokens[at - 1].text) || endsExpression(tokens, at - 1)
      if (tokens[at].depth !== depth + 1 || !isStatement) continue
      const end = tokens[at].partner ?? at
      if (pathsAt(tokens, at)?.includes(path) && is(end + 1, '=') && /^(''|"")$/.test(tokens[end + 2]?.text))
        return true
      if (is(at, 'focusmobile', '(') && tokens[at + 2].text.slice(1, -1).toLowerCase() === path) return true
      const body = is(at + 1, '(') ? functions.get(tokens[at].text.toLowerCase()) : undefined
      if (body && !called.includes(body) && asksAgain(path, body, [...called, body])) return true
    }
    return false
  }

  return tokens.flatMap(({ text: sign, partner = 0 }, at) => {
    const isHandler = sign === '[' && is(partner + 1, '.', 'change', '(', ')', '{')
    return isHandler ? (pathsAt(tokens, at) ?? []).filter((path) => asksAgain(path, partner + 5)) : []
  })
}
