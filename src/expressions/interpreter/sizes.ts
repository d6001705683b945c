import { longestList } from '@/core/values'
import { make, tick } from './run'
import { functionText } from './scriptFunctions'

// The engine's own functions can not be stopped half-way: they get and give only what they can deal with in a moment.

const longestText = 1e6
/** What a file contains comes from the app, and scripts put it together with a little of their own. */
const longestFile = 1e8

export const tooLong = () => new RangeError('The list or text is too long')

/** The length that a text is going to have, made of others of which none is longer than `longest`. */
export const checkedLength = (length: number, longest = 0): number => {
  if (length > (longest > longestText ? longestFile : longestText)) throw tooLong()
  return length
}

/** Says what a built-in function is about to make or go through, so that it counts as work and as memory. */
export const goThrough = (items: number) => {
  if (items > longestList) throw tooLong()
  tick(items / 64)
}

export const makeList = <List extends ArrayLike<unknown>>(list: List): List => {
  make(list.length + 4)
  return list
}

const views = new WeakMap<object, () => object>()
/** The view stands for a record of the app; `plain` gives one with the same members by now. */
export const noteView = (view: object, plain: () => object) => views.set(view, plain)
/** For code that goes through all members: in a view, that takes the engine ten times as long. */
export const toRead = <Value>(value: Value): Value => (views.get(value as object)?.() as Value) ?? value

/** Names of members, also those of letters and items; they count as made. */
export const listKeys = (value: any, keysOf: (value: any) => string[] = Object.keys): string[] => {
  if (Array.isArray(value)) goThrough(value.length)
  const keys = keysOf(toRead(value))
  tick(keys.length / 64)
  make(4 + 2 * keys.length)
  return keys
}

/** A value that counts as made: a list without what is in its items. */
export const weighed = <Value>(value: Value): Value => {
  if (typeof value === 'string') make(3 + value.length / 8)
  else if (Array.isArray(value)) {
    tick(value.length / 64)
    make(4 + value.length * (typeof value[0] === 'string' ? 4 : 1))
  }
  return value
}

const short = 64
const longText = 1000

/** Lengths of texts that were put together lately. To add to one of them takes no room but for what is added. */
const growing = new Set<number>()
const mostGrowing = 50

const grows = (from: number, to: number): boolean => {
  const isKnown = growing.delete(from)
  growing.add(to)
  if (growing.size > mostGrowing) growing.delete(growing.values().next().value!)
  return isKnown
}

/** Reading a text joins its parts: what is added afterwards makes a new one. */
export const lookAt = (text: string) => {
  if (text.length > short) growing.delete(text.length)
}

/** The same for code that goes through all of it. */
export const lookInto = (text: string) => {
  lookAt(text)
  if (text.length > longText) tick(text.length / 64)
}

/** Texts that are put together share what they are made of, as long as nobody looks into them. */
export const joinTexts = (left: string, right: string): string => {
  const [less, more] = left.length < right.length ? [left.length, right.length] : [right.length, left.length]
  const length = checkedLength(less + more, more)
  const isLong = length > short && less > 0
  make(3 + (isLong ? (grows(more, length) ? less / 8 : length / 16) : 0))
  return left + right
}

export const isLong = (value: unknown): value is string => typeof value === 'string' && value.length > longText

/** Compares as `===` does. */
export const same = (one: unknown, other: any): boolean => {
  if (isLong(one) && one.length === other?.length) lookInto(one)
  return one === other
}

const open: unknown[] = []

const plainText = (item: unknown) => String(bare(item))

/** A list as the engine would join it, but so that one which holds another a million times can be stopped. */
export const joined = (list: ArrayLike<unknown>, separator = ',', textOfItem = plainText): string => {
  if (open.includes(list)) return ''
  open.push(list)
  try {
    let [length, longest] = [0, 0]
    const parts: string[] = []
    for (let index = 0; index < list.length; index++) {
      const item = list[index]
      const part = item === null || item === undefined ? '' : textOfItem(item)
      longest = Math.max(longest, part.length)
      length = checkedLength(length + part.length + separator.length, longest)
      tick()
      parts.push(part)
    }
    return weighed(parts.join(separator))
  } finally {
    open.pop()
  }
}

const isBuiltUponList = (value: object) => Object.prototype.isPrototypeOf.call(Array.prototype, value)

/** What the engine would first make a text or number of: lists go over as texts. Most are numbers. */
export const bare = (value: any): any => (typeof value === 'number' ? value : bared(value))

const bared = (value: any): any => {
  if (typeof value === 'string') lookInto(value)
  if (typeof value === 'function') return functionText(value)
  if (typeof value !== 'object' || value === null) return value
  if (Array.isArray(value) || isBuiltUponList(value)) return joined(value)
  return value instanceof Error ? errorText(value) : value
}

export const errorText = ({ name, message }: Error) => (message ? `${textOf(name)}: ${textOf(message)}` : textOf(name))

export const textOf = (value: unknown): string => (typeof value === 'string' ? value : String(bare(value)))

const deepest = 500
type Cut = (holder: object, key: string | number) => void

/**
 * How many members a value has, written out as a tree: a small record can hold another a million times, and the app would
 * go through all of them. So many letters count as one member. `cut` gets the members that lead back into themselves or make the tree too large.
 */
export const treeSize = (value: unknown, cut?: Cut, letters = 128): number => {
  const sizes = new Map<object, number | undefined>()
  const sizeOf = (holder: any, depth: number): number => {
    if (depth > deepest) return Number.POSITIVE_INFINITY
    sizes.set(holder, undefined)
    let size = 1
    const add = (key: string | number) => {
      const member = holder[key]
      let own = typeof member === 'string' ? 1 + member.length / letters : 1
      if (typeof member === 'object' && member !== null)
        own = sizes.has(member) ? sizes.get(member)! : sizeOf(member, depth + 1)
      if (cut && !(size + own < longestList)) cut(holder, key)
      else size += own || 0
    }
    if (Array.isArray(holder)) for (let index = 0; index < holder.length; index++) add(index)
    else if (!ArrayBuffer.isView(holder)) for (const key of Object.keys(holder)) add(key)
    sizes.set(holder, size)
    return size
  }
  return typeof value === 'object' && value !== null ? sizeOf(value, 0) : 1
}
