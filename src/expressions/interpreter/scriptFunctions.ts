import { give } from './world'

/** How a function of a script was written. */
interface Kind {
  isAsync: boolean
  isArrow: boolean
}

const kinds = new WeakMap<object, Kind>()

export const markScriptFunction = (made: object, kind: Kind) => {
  kinds.set(made, kind)
  give(made)
}

export const isScriptFunction = (value: object) => kinds.has(value)
export const isAsync = (value: object) => !!kinds.get(value)?.isAsync
export const canConstruct = (value: object) => {
  const kind = kinds.get(value)
  return !!kind && !kind.isAsync && !kind.isArrow
}
