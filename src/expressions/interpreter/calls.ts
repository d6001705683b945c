import { member } from './members'
import { type Key, make } from './run'
import { canConstruct } from './scriptFunctions'
import { constructorOf, methodNames } from './types/define'
import { admitKind, admitted } from './world'

export const callFunction = (method: any, object: unknown, args: unknown[], name: Key) => {
  if (typeof method !== 'function') throw new TypeError(`${name} is not a function`)
  // A script's function can have an "apply" of its own.
  return Reflect.apply(method, object, args)
}

let spellings: Map<string, string> | undefined
const rightSpelling = (name: string) => {
  spellings ??= new Map([...methodNames].map((known) => [known.toLowerCase(), known]))
  return spellings.get(name.toLowerCase())
}

const memberOfKind = (object: any, name: Key) => {
  const kind = admitted(Object.getPrototypeOf(Object(object)))
  return kind && member(kind, name)
}

/** Calls a method, also when its letter case is not the language's own: texts hold "getfullyear" and "toisostring". */
export const callMember = (object: any, key: Key, args: unknown[]): any => {
  let method = member(object, key)
  if (typeof method !== 'function') {
    const name = rightSpelling(String(key)) ?? key
    method = member(object, name)
    // What scripts can do with texts and lists beyond the engine.
    if (typeof method !== 'function') method = memberOfKind(object, name)
  }
  return callFunction(method, object, args, key)
}

export const construct = (type: any, args: unknown[]): unknown => {
  const own = typeof type === 'function' && constructorOf(type)
  if (own) return own(...args)
  if (typeof type !== 'function' || !canConstruct(type)) throw new TypeError('This can not be made with "new"')
  const root = typeof type.prototype === 'object' && type.prototype ? type.prototype : {}
  admitKind(root)
  make(4)
  const made = Object.create(root)
  const result = Reflect.apply(type, made, args)
  return typeof result === 'object' && result !== null ? result : made
}
