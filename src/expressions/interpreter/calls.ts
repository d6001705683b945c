import { current, tick } from './run'

const scriptFunctions = new WeakSet<object>()
export const markScriptFunction = (made: object) => scriptFunctions.add(made)
export const isScriptFunction = (value: object) => scriptFunctions.has(value)

/**
 * What leads out of the scripts' world. Member names that lead there are refused where they are read; this holds also when
 * a function of the app has brought such a value along.
 */
const outside = new WeakSet<object>([globalThis, Object])
for (const { prototype } of [Object, String, Array, Date, Number, Boolean, RegExp, Promise, Map, Set, Error])
  outside.add(prototype)
for (const made of [() => {}, async () => {}, function* () {}, async function* () {}])
  outside.add(made.constructor).add(Object.getPrototypeOf(made))

export const admitted = <Value>(value: Value): Value => {
  if (outside.has(value as object)) throw new TypeError('This value is not available in scripts')
  return value
}

/** Functions of the app are shared by all scripts; only what scripts made themselves can be changed. */
export const changeable = <Target>(target: Target): Target => {
  admitted(target)
  if (typeof target === 'function' && !isScriptFunction(target))
    throw new TypeError('Built-in functions can not be changed')
  return target
}

const longest = 1e7

/** How many items a list has; letters take less room. */
const sizeOf = (value: any): number => {
  if (typeof value === 'string') return value.length / 8
  return typeof value === 'object' && value !== null ? Number(value.length) || 0 : 0
}

/** Built-in functions can not be stopped half-way: they get and give only what they can deal with in a moment. */
const weighed = (value: unknown): number => {
  const size = sizeOf(admitted(value))
  if (size > longest) throw new RangeError('The list or text is too long')
  tick(size / 64)
  return size
}

export const itemsOf = (value: any): any[] => {
  weighed(value)
  return [...value]
}

const repeatsGroup = /\)[*+{]/

/**
 * Some patterns take twice the time for each further letter of a text that they do not fit, such as the one for mail
 * addresses that everybody copies. The first letters of the text tell before it is too late.
 */
const tryPattern = ({ source, flags }: RegExp, text: unknown) => {
  if (typeof text !== 'string' || !repeatsGroup.test(source)) return
  const pattern = new RegExp(source, flags.replace(/[gy]/g, ''))
  for (let length = 16; length <= Math.min(text.length, 200); length += 2) {
    const started = performance.now()
    pattern.test(`${text.slice(0, length)}\0`)
    if (performance.now() - started > 20) throw new RangeError(`/${source}/ takes too long for "${text}"`)
  }
}

export const callFunction = (method: any, object: any, args: any[]): any => {
  if (isScriptFunction(method)) return method.apply(object, args)
  const [first] = args
  // "call", "apply" and "bind" of a built-in function: what it will work on comes first.
  if (typeof object === 'function' && !isScriptFunction(object)) changeable(first)
  if (object instanceof RegExp) tryPattern(object, first)
  if (first instanceof RegExp) tryPattern(first, object)
  tick()
  admitted(method)
  weighed(object)
  for (const value of args) weighed(value)
  const result = method.apply(object, args)
  current?.clock.make(weighed(result))
  return result
}
