import { expressionOf, scriptOf } from './functions'
import { parseExpression, parseScript } from './parse'

export { builtins } from './builtins'
export { reachedEnd } from './functions'
export { copyInto, put } from './members'
export {
  Budget,
  Clock,
  countNested,
  current,
  Halt,
  inRun,
  type Key,
  type NameUse,
  nested,
  type Run,
  type ValueName,
} from './run'
export { functionText, isScriptFunction } from './scriptFunctions'
export { noteView, textOf, toRead, treeSize } from './sizes'
export { offer, offerLight } from './types/define'
export { patternOf } from './types/patterns'
export { replaceLiterally } from './types/texts'
export { standInOf } from './world'

/** A script, to be called within a run. What it returns at its top is its result, a promise where it has to wait. */
export const compileScript = (text: string) => scriptOf(parseScript(text), text)

/** A single expression without waits. */
export const compileExpression = (text: string) => expressionOf(parseExpression(text), text)
