import { isRecord, longestList, noteCopy } from '@/core/values'
import { countNested, current, type Key, make } from './run'
import { isScriptFunction } from './scriptFunctions'
import { bare, listKeys, lookAt, lookInto, textOf, tooLong } from './sizes'
import { admitted } from './world'

/** The key as it will be used: an object that changes its text between test and use is read once. */
export const memberKey = (key: unknown): Key => {
  if (typeof key === 'number') return key
  const name = textOf(key)
  lookInto(name)
  return name
}

/** What a script reads of a value. */
export const member = (object: any, key: Key): any => {
  if (typeof key === 'number' && typeof object === 'string') lookAt(object)
  return admitted(object[key])
}

const frozen = new WeakSet<object>()
/** Freezes for scripts: the app goes on changing its records in place. */
export const freeze = <Value>(value: Value): Value => {
  if (typeof value === 'object' && value !== null) frozen.add(value)
  return value
}
export const isFrozen = (value: unknown) => typeof value !== 'object' || value === null || frozen.has(value)

/** Functions of the app are shared by all scripts; only what scripts made themselves can be changed. */
export const changeable = <Target>(target: Target): Target => {
  if (typeof target === 'function' && !isScriptFunction(target))
    throw new TypeError('Built-in functions can not be changed')
  return target
}

/** A list grows by what is written behind its end, and by its length. */
const growTo = (list: unknown[], length: number) => {
  if (!(length > list.length)) return
  if (length > longestList) throw tooLong()
  make(length - list.length)
}

export const put = (object: any, key: Key, value: unknown): void => {
  if (object === undefined || object === null) throw new TypeError(`There is nothing that could hold "${key}"`)
  // As in plain JavaScript, a text or number forgets what is written into it.
  if (typeof object !== 'object' && typeof object !== 'function') return
  if (key === '__proto__') throw new TypeError('"__proto__" can not be changed in scripts')
  // It could find something for ever.
  if (key === 'exec' && object instanceof RegExp) throw new TypeError('Patterns match in their own way only')
  if (frozen.has(object) || current?.keeps?.(object, key)) return
  if (typeof value === 'object') countNested()
  const isList = Array.isArray(object)
  if (isList && key === 'length') {
    const length = Number(bare(value))
    growTo(object, length)
    object.length = length
    return
  }
  if (isList && !((key as number) < object.length)) growTo(object, Number(key) + 1)
  else make(1)
  const target = changeable(object)
  try {
    target[key] = value
  } catch (error) {
    // What the app has fixed stays as it is, and the script goes on.
    if (!Object.isFrozen(target)) throw error
  }
}

export const remove = (object: any, key: Key): boolean => {
  if (object === null || object === undefined || frozen.has(object)) return object == null
  return Reflect.deleteProperty(Object(changeable(object)), key)
}

/** Copies members as a script would, one by one. */
export const copyInto = (target: any, source: any) => {
  if (source === null || source === undefined) return target
  if (isRecord(target) && isRecord(source)) noteCopy(target, source)
  for (const key of listKeys(source)) if (key !== '__proto__') put(target, key, member(source, key))
  return target
}
