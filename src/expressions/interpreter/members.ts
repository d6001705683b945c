import { getNameMatch, replaceAll, setCharAt, strIreplace } from '@/core/values'
import { callFunction } from './calls'
import { current, inRun, type Key } from './run'

// The one gate of every member access. These names lead from any value to the app's own realm.
const refused = new Set(
  'constructor __proto__ prototype __defineGetter__ __defineSetter__ __lookupGetter__ __lookupSetter__ caller callee'.split(
    ' ',
  ),
)

/** The key as it will be used: an object that changes its text between test and use is read once. */
export const memberKey = (key: unknown): Key => {
  if (typeof key === 'number') return key
  const name = String(key)
  if (refused.has(name)) throw new TypeError(`"${name}" is not available in scripts`)
  return name
}

/** What every text can do in scripts. */
const textMethods: Record<string, (text: string, ...args: any[]) => unknown> = {
  replaceAll: (text, search, replacement) =>
    search instanceof RegExp
      ? text.replace(search, replacement)
      : replaceAll(text, String(search), String(replacement)),
  strIreplace,
  getNameMatch,
  setCharAt,
}

const built = [String, Array, Date, Number, RegExp, Object, Promise, Map, Set].map((type) => type.prototype)
const spellings = new Map(
  [
    ...Object.keys(textMethods),
    ...[...built, Math, JSON, Promise, Date, Array].flatMap(Object.getOwnPropertyNames),
  ].map((name) => [name.toLowerCase(), name]),
)

const methodOf = (object: any, key: Key) => {
  if (typeof object === 'string' && Object.hasOwn(textMethods, key)) {
    return (...args: any[]) => textMethods[key](object, ...args)
  }
  return object[key]
}

/** Calls a method, also when its letter case is not the language's own: texts hold "getfullyear" and "toisostring". */
export const callMember = (object: any, key: Key, args: unknown[]): any => {
  let method = methodOf(object, key)
  if (typeof method !== 'function')
    method = methodOf(object, memberKey(spellings.get(String(key).toLowerCase()) ?? key))
  if (typeof method !== 'function') throw new TypeError(`${key} is not a function`)
  return callFunction(method, object, args)
}

type Callback = (...args: unknown[]) => any

/** List methods whose callbacks wait: one call after another, each with its result. */
const inTurn: Record<string, (list: any[], call: Callback, ...start: unknown[]) => Promise<unknown>> = {
  async forEach(list, call) {
    for (let index = 0; index < list.length; index++) await call(list[index], index, list)
  },
  async map(list, call) {
    const results: unknown[] = []
    for (let index = 0; index < list.length; index++) results.push(await call(list[index], index, list))
    return results
  },
  async filter(list, call) {
    const results: unknown[] = []
    for (let index = 0; index < list.length; index++)
      if (await call(list[index], index, list)) results.push(list[index])
    return results
  },
  async find(list, call) {
    for (let index = 0; index < list.length; index++) if (await call(list[index], index, list)) return list[index]
  },
  async some(list, call) {
    for (let index = 0; index < list.length; index++) if (await call(list[index], index, list)) return true
    return false
  },
  async every(list, call) {
    for (let index = 0; index < list.length; index++) if (!(await call(list[index], index, list))) return false
    return true
  },
  async reduce(list, call, ...start) {
    let result = start.length ? start[0] : list[0]
    for (let index = start.length ? 0 : 1; index < list.length; index++)
      result = await call(result, list[index], index, list)
    return result
  },
}

export const callsInTurn = (name: string) => Object.hasOwn(inTurn, name)

export const callMemberInTurn = (object: any, key: Key, [callback, ...rest]: any[]): any => {
  if (!Array.isArray(object) || typeof callback !== 'function') return callMember(object, key, [callback, ...rest])
  const run = current!
  return inTurn[key](object, (...args) => inRun(run, () => callback(...args)), ...rest)
}
