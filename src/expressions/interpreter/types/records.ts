/*
 * Defines what scripts get as Object, Function, Map and Set. Records are written through `put` and
 * other helpers of the members module, not by plain assignment. Map and Set share the methods that
 * `keyed` builds, while `setIn` and `addTo` serve both the constructor and later calls of `set` or
 * `add`, so both ways in keep the same rules.
 */
import { answering, type Callback } from '../callbacks'
import { changeable, copyInto, freeze, isFrozen, member, memberKey, put } from '../members'
import { functionText, isScriptFunction } from '../scriptFunctions'
import { isLong, listKeys, lookInto, makeList, textOf } from '../sizes'
import { admitKind } from '../world'
import { type BuiltinBody, defineType, plainFunction } from './define'
import { listFrom, spread } from './lists'

const recordMethods: Record<string, BuiltinBody> = {
  hasOwnProperty: (self: any, key: any) => Object.hasOwn(self, memberKey(key)),
  // Called from the root, not from the record: one made with a null root lacks the method, and
  // another may have a member of that name.
  propertyIsEnumerable: (self: any, key: any) => Object.prototype.propertyIsEnumerable.call(self, memberKey(key)),
  isPrototypeOf: (self: any, value: any) => Object.prototype.isPrototypeOf.call(self, value),
  toString: (self: any) => Object.prototype.toString.call(self),
  toLocaleString: textOf,
  valueOf: (self: any) => self,
}

/** A list of something about each member. */
const eachMember = (work: (value: any, key: string) => unknown) =>
  plainFunction((value) => listKeys(value).map((key) => work(value, key)))

const create = (root: any, members?: any) => {
  // Undefined and functions are refused; null is allowed and gives a record without a root.
  if (root !== null && typeof root !== 'object') throw new TypeError('Only a record can be built upon')
  // `admitted` lets a record through if its root is a known kind. Without this step, one built
  // upon a script's own record would read as undefined.
  if (root) admitKind(root)
  const made = Object.create(root)
  // `members` holds descriptions, not values: { a: { value: 1 } } gives a record whose `a` is 1.
  // Other settings in a description are not read.
  for (const key of listKeys(members ?? {})) put(made, key, member(members[key], 'value'))
  return made
}

const define = (target: any, key: unknown, description: any) => {
  // Checked before anything is written, so a refused description leaves the target as it was.
  if (description?.get || description?.set) throw new TypeError('"get" can not be used here')
  put(target, memberKey(key), member(description, 'value'))
  return target
}

export const records = defineType('Object', Object, {
  // Null and undefined become a new record. Texts and numbers come back as they are, without the
  // engine's wrapper objects.
  call: (value) => value ?? {},
  make: (value) => value ?? {},
  own: {
    keys: plainFunction((value) => listKeys(value)),
    values: eachMember(member),
    entries: eachMember((value, key) => makeList([key, member(value, key)])),
    getOwnPropertyNames: plainFunction((value) => listKeys(value, Object.getOwnPropertyNames)),
    fromEntries: plainFunction((pairs) => {
      const made = {}
      for (const pair of spread(pairs)) put(made, memberKey(pair[0]), member(pair, 1))
      return made
    }),
    assign: plainFunction((target, ...sources) => sources.reduce(copyInto, changeable(target))),
    is: plainFunction(Object.is),
    hasOwn: plainFunction((value, key) => Object.hasOwn(value, memberKey(key))),
    freeze: plainFunction(freeze),
    seal: plainFunction((value) => value),
    isFrozen: plainFunction(isFrozen),
    create: plainFunction(create),
    getPrototypeOf: plainFunction((value) => Object.getPrototypeOf(value)),
    defineProperty: plainFunction(define),
  },
  of: recordMethods,
})

const noCode = () => {
  throw new TypeError('Scripts can not make functions of texts')
}

export const functions = defineType('Function', Function, {
  call: noCode,
  make: noCode,
  of: {
    call: (self: Callback, object, ...args) => Reflect.apply(self, object, args),
    // Null or undefined stands for no arguments, as in the engine's own `apply`.
    apply: (self: Callback, object, args) =>
      Reflect.apply(self, object, args === null || args === undefined ? [] : listFrom(args)),
    // The arguments kept here come first: bound with 1 and called with 2, the function gets (1,
    // 2).
    bind: (self: Callback, object, ...first) =>
      plainFunction((...more: unknown[]) => Reflect.apply(self, object, [...first, ...more])),
    toString: (self: any) => (isScriptFunction(self) ? functionText(self) : 'function () { [native code] }'),
  },
})

/** The engine compares a long text with the keys that are there. */
const keyIn = (key: unknown) => {
  if (isLong(key)) lookInto(key)
  return key
}

/** Keyed data. What the engine would give as iterators are lists. */
const keyed = (native: any, more: Record<string, BuiltinBody>): Record<string, BuiltinBody> => ({
  ...Object.fromEntries(
    ['has', 'delete', 'clear'].map((name): [string, BuiltinBody] => [
      name,
      (self, key) => native.prototype[name].call(self, keyIn(key)),
    ]),
  ),
  // Spreading copies what is there now, so the list does not follow later changes of the map or
  // set.
  keys: (self) => makeList([...self.keys()]),
  values: (self) => makeList([...self.values()]),
  // A Set pairs each value with itself: one that holds 5 gives [[5, 5]].
  entries: (self) => makeList([...self.entries()].map(makeList)),
  forEach: (self, work) => self.forEach(answering('forEach', work)),
  ...more,
})

/** One after another: nobody could stop the engine. */
const filled = <Keyed>(made: Keyed, given: unknown, add: (item: any) => unknown): Keyed => {
  // Null or undefined leaves the new map or set empty.
  for (const item of spread(given ?? [])) add(item)
  return made
}

const setIn: BuiltinBody = (self: Map<unknown, unknown>, key, value) => {
  // Called for its effect, not for the list, and before the map changes: if it throws, the map is
  // as it was.
  makeList([key, value])
  return self.set(keyIn(key), value)
}

export const maps = defineType('Map', Map, {
  make: (pairs) => {
    const map = new Map()
    return filled(map, pairs, ([key, value]) => setIn(map, key, value))
  },
  of: keyed(Map, { get: (self: Map<unknown, unknown>, key) => self.get(keyIn(key)), set: setIn }),
})

const addTo: BuiltinBody = (self: Set<unknown>, value) => {
  // As in `setIn`, this comes before the change, and also runs for a value that the set already
  // has.
  makeList([value])
  return self.add(keyIn(value))
}

export const sets = defineType('Set', Set, {
  make: (values) => {
    const set = new Set()
    return filled(set, values, (value) => addTo(set, value))
  },
  of: keyed(Set, { add: addTo }),
})
