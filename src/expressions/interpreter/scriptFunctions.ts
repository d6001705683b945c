import { give } from './world'

/** How a function of a script was written. */
interface Kind {
  isAsync: boolean
  isArrow: boolean
  text: string
}

const kinds = new WeakMap<object, Kind>()

export const markScriptFunction = (made: object, kind: Kind) => {
  kinds.set(made, kind)
  give(made)
}

/** A function as it was written, unless the script has given it a text of its own. */
export const functionText = (value: object) => {
  const kind = kinds.get(value)
  return kind && !Object.hasOwn(value, 'toString') ? kind.text : String(value)
}

export const isScriptFunction = (value: object) => kinds.has(value)
export const isAsync = (value: object) => !!kinds.get(value)?.isAsync
export const canConstruct = (value: object) => {
  const kind = kinds.get(value)
  return !!kind && !kind.isAsync && !kind.isArrow
}
