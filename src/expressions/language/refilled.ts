import { endsExpression, pathsAt } from './brackets'
import { declarationsIn } from './functions'
import { readTokens } from './tokens'

/** What the change of each field always does, whatever was typed. What is done on a condition only does not count. */
const changesIn = (text: string) => {
  const tokens = readTokens(text)
  const is = (at: number, ...wanted: string[]) =>
    wanted.every((word, index) => tokens[at + index]?.text.toLowerCase() === word)
  const functions = new Map(declarationsIn(tokens).map(({ name, body }) => [name.toLowerCase(), body]))

  /** Where the statements of a body begin, and those of the functions that it calls. */
  const statementsIn = (brace: number, read = new Set<number>()): number[] => {
    const { partner = brace, depth } = tokens[brace]
    const found: number[] = []
    read.add(brace)
    for (let at = brace + 1; at < partner; at++) {
      const isStatement = /^[;{}]$/.test(tokens[at - 1].text) || endsExpression(tokens, at - 1)
      if (tokens[at].depth !== depth + 1 || !isStatement) continue
      found.push(at)
      const body = is(at + 1, '(') ? functions.get(tokens[at].text.toLowerCase()) : undefined
      if (body && !read.has(body)) for (const statement of statementsIn(body, read)) found.push(statement)
    }
    return found
  }
  const emptiedAt = (at: number) => {
    const end = tokens[at].partner ?? at
    return is(end + 1, '=') && /^(''|"")$/.test(tokens[end + 2]?.text) ? (pathsAt(tokens, at) ?? []) : []
  }
  const askedForAt = (at: number) =>
    is(at, 'focusmobile', '(') ? [tokens[at + 2].text.slice(1, -1).toLowerCase()] : []

  return tokens.flatMap(({ text: sign, partner = 0 }, at) => {
    const paths = sign === '[' && is(partner + 1, '.', 'change', '(', ')', '{') && pathsAt(tokens, at)
    if (!paths) return []
    const statements = statementsIn(partner + 5)
    const [emptied, askedFor] = [statements.flatMap(emptiedAt), statements.flatMap(askedForAt)]
    return paths.map((path) => ({ path, emptied, askedFor }))
  })
}

/** Fields whose own change empties them or asks for them again: codes are read into such a field, one after the other. */
export const refilledFields = (text: string): string[] =>
  changesIn(text).flatMap(({ path, emptied, askedFor }) => ([...emptied, ...askedFor].includes(path) ? [path] : []))

/** Each field whose own change asks for another one, with that: a number, after which the next code is scanned. */
export const leadingFields = (text: string): string[][] =>
  changesIn(text).flatMap(({ path, askedFor }) =>
    askedFor.filter((other) => other !== path).map((other) => [path, other]),
  )
