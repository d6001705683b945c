/*
 * Builds what scripts get as Array, along with spread and listFrom for code that needs a list of
 * something else. Methods that read fetch their list through itemsOf; those that change it use
 * ownItems or allOwnItems, which refuse what is frozen or no list. Then the engine's own method,
 * or inSequence where a function is called for each item, does the work. Positions pass through
 * bare, while values go in as they are. The method tables meet in listMethods, which defineType
 * turns into the type.
 */
import { longestList } from '@/core/values'
import { answering, type Callback, inSequence } from '../callbacks'
import { changeable, isFrozen, member } from '../members'
import { countNested, make, tick } from '../run'
import { bare, goThrough, isLong, joined, makeList, same, textOf, tooLong } from '../sizes'
import { admitted } from '../world'
import { type BuiltinBody, defineType, plainFunction } from './define'

/** The list that a method works on. Old texts call list methods on arguments, texts and the like. */
const itemsOf = (value: any): any[] => {
  if (Array.isArray(value)) {
    goThrough(value.length)
    return value
  }
  if (value === null || value === undefined) throw new TypeError('There is no list')
  // A length that is no number becomes 0, and 2.7 becomes 2. Places that the value lacks stay
  // holes in the new list.
  const length = Math.min(Math.trunc(Number(bare(value.length))) || 0, Number.MAX_SAFE_INTEGER)
  goThrough(length)
  const list: unknown[] = new Array(length)
  for (let index = 0; index < length; index++) if (index in Object(value)) list[index] = member(value, index)
  return list
}

/** The same for a method that changes it. */
const ownItems = (value: any): any[] => {
  if (!Array.isArray(value)) throw new TypeError('Only a list can be changed so')
  if (isFrozen(changeable(value))) throw new TypeError('The list is frozen')
  countNested()
  return value
}

/** The same for one that moves them. */
const allOwnItems = (value: any): any[] => itemsOf(ownItems(value))

/** The engine compares the texts of items; here each comparison counts. */
const byText = (one: unknown, other: unknown) => {
  tick()
  const [first, second] = [textOf(one), textOf(other)]
  return first < second ? -1 : first > second ? 1 : 0
}

/**
 * Sorting works on a copy without the holes, so a comparison that throws leaves the order as it
 * was. Then the same list is refilled: [3, hole, 1] becomes [1, 3, hole], as the last step
 * restores the length of 3.
 */
const ordered = (list: any[], compare: unknown) => {
  const order = compare === undefined ? byText : answering('sort', compare)
  // Phones take half a minute for a long list with one item.
  const items = list.filter(() => true).sort((one, other) => Number(bare(order(admitted(one), admitted(other)))))
  const { length } = list
  list.length = 0
  for (const item of items) list.push(item)
  list.length = length
  return list
}

/**
 * All levels push into one list. With depth 1, [1, [2, [3]]] gives 1, 2 and [3], since the inner
 * call has depth 0. A depth that is no number opens nothing, and holes are left out.
 */
const flat = (list: readonly any[], depth: number, into: unknown[] = []): unknown[] => {
  goThrough(list.length)
  if (into.length > longestList) throw tooLong()
  for (const index of list.keys()) {
    if (!(index in list)) continue
    if (depth >= 1 && Array.isArray(list[index])) flat(list[index], depth - 1, into)
    else into.push(list[index])
  }
  make(list.length)
  return into
}

type Take = Parameters<typeof inSequence>[1]

/** A method that calls a function for each item. */
const walk =
  (name: string, start: (list: any[]) => Omit<Take, 'call'>): BuiltinBody =>
  (self, call: Callback, context) => {
    if (typeof call !== 'function') throw new TypeError(`"${name}" needs a function`)
    const list = itemsOf(self)
    // start runs anew for each call of the method, so what one call collects is not shared with
    // another.
    return inSequence(list, { call, context, ...start(list) })
  }

/** Ends with the first item whose answer decides. */
const search = (
  name: string,
  decides: boolean,
  found: (list: any[], index: number) => unknown,
  none: unknown,
  skipsHoles = false,
) =>
  walk(name, (list) => {
    // Stands when no answer decides, also for an empty list: every gives true, some false and
    // findIndex -1.
    let result = none
    const take = (answer: unknown, index: number) => {
      if (!!answer !== decides) return false
      result = found(list, index)
      return true
    }
    return { take, result: () => result, skipsHoles }
  })

/**
 * add decides the shape: map writes at the item's own index, while filter pushes and so closes up.
 * filter does not ask to keep promises, as a promise itself would count as a yes.
 */
const collect = (
  name: string,
  add: (results: any[], answer: any, item: unknown, index: number) => void,
  keepsPromises = false,
) =>
  walk(name, (list) => {
    const results: unknown[] = []
    const take = (answer: unknown, index: number) => {
      add(results, answer, list[index], index)
    }
    return { take, result: () => makeList(results), keepsPromises }
  })

const reduce: BuiltinBody = (self, work: Callback, ...start) => {
  if (typeof work !== 'function') throw new TypeError('"reduce" needs a function')
  const list = itemsOf(self)
  // -1 lets the walk begin at 0 when a start is given, even undefined. Otherwise the first item
  // that is no hole is the start: for [hole, 5, 6] total is 5 and the walk begins at 2.
  const first = start.length ? -1 : list.findIndex((_, index) => index in list)
  if (!start.length && first < 0) throw new TypeError('An empty list has nothing to begin with')
  let total = start.length ? start[0] : list[first]
  // Reads total at the time of the call, so each answer has to be taken before the next call.
  const call: Callback = (item, index, all) => work(total, item, index, all)
  const take = (answer: unknown) => {
    total = answer
  }
  return inSequence(list, { call, take, result: () => total }, first + 1)
}

const walks: Record<string, BuiltinBody> = {
  forEach: walk('forEach', () => ({ take: () => false, result: () => undefined })),
  map: collect('map', (results, answer, _, index) => void (results[index] = answer), true),
  filter: collect('filter', (results, answer, item) => answer && results.push(item)),
  flatMap: collect('flatMap', (results, answer) => void flat([answer], 1, results), true),
  find: search('find', true, (list, index) => list[index], undefined),
  findIndex: search('findIndex', true, (_, index) => index, -1),
  some: search('some', true, () => true, false, true),
  every: search('every', false, () => false, true, true),
  reduce,
}

/** List methods whose functions may wait. */
export const callsInTurn = (name: string) => Object.hasOwn(walks, name)

/** Methods that walk from the end. */
const fromEnd = Object.fromEntries(
  (['reduceRight', 'findLast', 'findLastIndex'] as const).map((name): [string, BuiltinBody] => [
    name,
    (self, work, ...rest) => (itemsOf(self)[name] as any)(answering(name, work), ...rest),
  ]),
)

/** The engine's own methods, whose arguments are so many values and then positions. */
const own = (list: (value: any) => any[], names: string, values = 0): Record<string, BuiltinBody> =>
  Object.fromEntries(
    names
      .split(' ')
      .map((name): [string, BuiltinBody] => [
        name,
        (self, ...args) => (list(self) as any)[name](...args.map((arg, at) => (at < values ? arg : bare(arg)))),
      ]),
  )

/** Finds a value as the engine does; a long text is compared with one after another, which counts. */
const placing =
  (name: 'indexOf' | 'lastIndexOf' | 'includes'): BuiltinBody =>
  (self, wanted, ...from) => {
    const list = itemsOf(self)
    // For a long text the list becomes one of answers at the same places, in which true is looked
    // for. Positions given by the script therefore still hold.
    const [items, item] = isLong(wanted) ? [list.map((each) => same(each, wanted)), true] : [list, wanted]
    return (items[name] as (...given: unknown[]) => unknown)(item, ...from.map(bare))
  }

const copying =
  (work: (list: any[], ...args: any[]) => unknown): BuiltinBody =>
  (self, ...args) => {
    const copy = makeList([...itemsOf(self)])
    // A work that returns nothing gives the changed copy; toSpliced uses void for that, as splice
    // returns what it removed.
    return work(copy, ...args) ?? copy
  }

/**
 * The number of arguments is passed on as it is: splice(1) removes all from there on, splice(1,
 * undefined) removes nothing. Only the first two are positions.
 */
const splice = (list: any[], args: unknown[]): unknown[] =>
  (list.splice as (...given: unknown[]) => unknown[])(...makeList(args).map((arg, at) => (at < 2 ? bare(arg) : arg)))

const localText = (list: any[]): string =>
  joined(list, ',', (item: any) => (Array.isArray(item) ? localText(item) : textOf(item.toLocaleString())))

/**
 * pop moves no other item and so uses ownItems; shift, reverse and the like use allOwnItems, which
 * counts the whole length. For fill the 1 keeps the first argument as a value, not a position.
 */
const listMethods: Record<string, BuiltinBody> = {
  ...walks,
  ...fromEnd,
  ...own(itemsOf, 'at'),
  ...Object.fromEntries((['indexOf', 'lastIndexOf', 'includes'] as const).map((name) => [name, placing(name)])),
  ...own(ownItems, 'pop'),
  ...own(allOwnItems, 'shift reverse copyWithin'),
  ...own(allOwnItems, 'fill', 1),
  slice: (self, ...range) => makeList(itemsOf(self).slice(...range.map(bare))),
  concat: (self, ...others) => {
    const lists = [self, ...others].map((part) => (Array.isArray(part) ? part : [part]))
    goThrough(lists.reduce((length, list) => length + list.length, 0))
    return makeList(([] as unknown[]).concat(...lists))
  },
  flat: (self, depth = 1) => flat(itemsOf(self), Number(bare(depth))),
  join: (self, separator) => joined(itemsOf(self), separator === undefined ? ',' : textOf(separator)),
  toString: (self: any) => (Array.isArray(self) ? joined(self) : '[object Object]'),
  toLocaleString: (self: any) => localText(itemsOf(self)),
  push: (self, ...items) => {
    make(items.length)
    return ownItems(self).push(...items)
  },
  unshift: (self, ...items) => allOwnItems(self).unshift(...makeList(items)),
  splice: (self, ...args) => splice(allOwnItems(self), args),
  toSpliced: copying((list, ...args) => void splice(list, args)),
  sort: (self, compare) => ordered(allOwnItems(self), compare),
  toSorted: copying((list, compare) => ordered(list, compare)),
  toReversed: copying((list) => list.reverse()),
  with: copying((list, at, value) => {
    const index = Math.trunc(Number(bare(at))) || 0
    list[index < 0 ? index + list.length : index] = value
  }),
  // The engine gives iterators for these three; scripts get finished lists.
  keys: (self) => makeList([...itemsOf(self).keys()]),
  values: (self) => makeList([...itemsOf(self)]),
  entries: (self) => makeList([...itemsOf(self).entries()].map(makeList)),
}

/** A new list of what a loop goes through; other values have nothing to go through. */
export const spread = (value: any): any[] => {
  if (Array.isArray(value)) {
    goThrough(value.length)
    return makeList([...value])
  }
  if (typeof value !== 'string' && !(value instanceof Map) && !(value instanceof Set))
    throw new TypeError(`${value === null || value === undefined ? value : 'This value'} is not iterable`)
  // A text may have fewer items than its length says: a character made of two units is one item.
  goThrough(typeof value === 'string' ? value.length : value.size)
  return makeList([...value])
}

/** The same, also of what only has a length. */
export const listFrom = (value: any): any[] =>
  value instanceof Map || value instanceof Set ? spread(value) : makeList([...itemsOf(value)])

const newList = (...items: unknown[]) => {
  // Array(3) is three holes, Array("3") a list with one text. The length is checked and counted
  // before the engine makes the list.
  if (items.length !== 1 || typeof items[0] !== 'number') return makeList(items)
  if (items[0] > longestList) throw tooLong()
  make(items[0])
  return new Array(items[0])
}

export const lists = defineType('Array', Array, {
  call: newList,
  make: newList,
  own: {
    isArray: plainFunction(Array.isArray),
    of: plainFunction((...items) => makeList(items)),
    from: plainFunction((value, work, context) => {
      // listFrom leaves no holes, so { length: 3 } gives three times undefined for the work to be
      // called with.
      const list = listFrom(value)
      return work === undefined ? list : listMethods.map(list, answering('Array.from', work), context)
    }),
  },
  of: listMethods,
})
