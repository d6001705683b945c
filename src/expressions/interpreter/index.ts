import { expressionOf, scriptOf } from './functions'
import { parseExpression, parseScript } from './parse'

export { builtins } from './builtins'
export { reachedEnd } from './functions'
export { Clock, current, Halt, inRun, type Key, type NameUse, type Run } from './run'

/** Forms run the same few hundred texts all day. */
const kept = 1000
const remembered = <Made>(make: (text: string) => Made) => {
  const made = new Map<string, Made>()
  return (text: string): Made => {
    const known = made.get(text)
    if (known) return known
    if (made.size >= kept) made.clear()
    const fresh = make(text)
    made.set(text, fresh)
    return fresh
  }
}

/** A script, to be called within a run. What it returns at its top is its result, a promise where it has to wait. */
export const compileScript = remembered((text) => scriptOf(parseScript(text), text))

/** A single expression without waits. */
export const compileExpression = remembered((text) => expressionOf(parseExpression(text), text))
