// biome-ignore lint/suspicious/noRedundantUseStrict: the app's modules are built without it, and "this" would be the window
'use strict'
import { countNested, make, tick } from '../run'
import { bare, goThrough, tooLong, treeSize, weighed } from '../sizes'
import { admitKind, admitted, admittedAll, give, standFor, standInOf } from '../world'

/** So much takes longer than most of what scripts do themselves: their time is looked at more often. */
const workOfApp = 100

/** What a built-in function does, with the value that it is called on first. */
export type BuiltinBody = (self: any, ...args: any[]) => unknown

const newMethod = (work: BuiltinBody) => {
  const made = function (this: unknown, ...args: unknown[]) {
    tick()
    admittedAll(args)
    return admitted(work(admitted(this), ...args))
  }
  // A record that all scripts could write into.
  made.prototype = undefined
  return give(made)
}

/** A built-in function as scripts may have it: what they spread into its call has not passed the gate before. */
export const method = (work: BuiltinBody) => Object.freeze(newMethod(work))

/** A function that does not care what it is called on. */
export const plainFunction = (work: (...args: any[]) => unknown) => method((_, ...args) => work(...args))

/** Names, messages, scripts: what files contain is longer. */
const longestGiven = 1e5

interface Offer {
  /** It takes what files contain. */
  takesFiles?: boolean
  /** What it gives is there already. */
  givesOwn?: boolean
  /** How many steps it will take, where that is more than it is given. */
  costs?: (...args: any[]) => number
}

/** What scripts get for a function of the app: never the function itself, nor what it may bring along by mistake. */
export const offer = (
  work: (...args: any[]) => unknown,
  { takesFiles, givesOwn, costs }: Offer = {},
): ((...args: any[]) => unknown) =>
  standInOf(work, () =>
    plainFunction((...args) => {
      // Nobody can stop the app half-way: it gets only what it can deal with.
      for (const arg of args) {
        if (typeof arg === 'object') countNested()
        if (typeof arg !== 'string') goThrough(treeSize(arg))
        else if (arg.length > longestGiven && !takesFiles) throw tooLong()
        else goThrough(arg.length / 8)
      }
      if (costs) goThrough(costs(...args))
      tick(workOfApp)
      const given = work(...args)
      if (typeof given === 'object' && !givesOwn && !(given instanceof Promise)) {
        const size = treeSize(given, undefined, 8)
        tick(size / 64)
        make(2 * size)
      }
      return weighed(given)
    }),
  )

/** The same for a function that only looks at the top of what it gets, however often it is called. */
export const offerLight = (work: (...args: any[]) => unknown): ((...args: any[]) => unknown) =>
  standInOf(work, () => plainFunction((...args) => weighed(work(...args))))

/** The engine's own functions of these names, for texts, numbers and dates: lists go over as texts. */
export const taken = (from: object, names: string): Record<string, BuiltinBody> =>
  Object.fromEntries(
    names.split(' ').flatMap((name) => {
      const own = (from as Record<string, (...args: unknown[]) => unknown>)[name]
      return own ? [[name, (self: unknown, ...args: unknown[]) => own.apply(self, args.map(bare))]] : []
    }),
  )

export const methods = (works: Record<string, BuiltinBody>): Record<string, unknown> =>
  Object.fromEntries(Object.entries(works).map(([name, work]) => [name, method(work)]))

const constructors = new WeakMap<object, (...args: any[]) => unknown>()
export const constructorOf = (type: object) => constructors.get(type)

interface Type {
  /** What the type does as a function; without this it only makes. */
  call?: (...args: any[]) => unknown
  make?: (...args: any[]) => unknown
  /** Members of the type itself. */
  own?: Record<string, unknown>
  /** Methods of its values. */
  of: Record<string, BuiltinBody>
}

/** The methods that scripts know by name, whatever type they belong to. */
export const methodNames = new Set<string>()

/** What stands in scripts for a type of the language, for what its values inherit and for each of their methods. */
export const defineType = (name: string, native: any, { call, make, own, of }: Type) => {
  const made =
    call ??
    (() => {
      throw new TypeError(`${name} needs "new"`)
    })
  const type = newMethod((_, ...args) => made(...args))
  const prototype: Record<string, unknown> = { ...methods(of), constructor: type }
  for (const [key, given] of Object.entries(prototype)) {
    methodNames.add(key)
    const original = Object.hasOwn(native.prototype, key) ? native.prototype[key] : undefined
    if (typeof original === 'function') standFor(original, given as object)
  }
  standFor(native.prototype, Object.freeze(prototype))
  admitKind(native.prototype)
  // `instanceof` asks for it.
  Object.defineProperty(type, 'prototype', { value: native.prototype, writable: false })
  if (make) constructors.set(type, plainFunction(make))
  for (const key of Object.keys(own ?? {})) methodNames.add(key)
  return Object.freeze(Object.assign(type, own))
}
