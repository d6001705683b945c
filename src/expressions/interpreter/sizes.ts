import { make, tick } from './run'
import { functionText } from './scriptFunctions'

// The engine's own functions can not be stopped half-way: they get and give only what they can deal with in a moment.

export const longestList = 2e6
const longestText = 1e8

const tooLong = () => new RangeError('The list or text is too long')

/** The length that a text is going to have. */
export const checkedLength = (length: number): number => {
  if (length > longestText) throw tooLong()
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

export const makeText = (text: string): string => {
  if (text.length > 64) {
    make(checkedLength(text.length) / 8)
  }
  make(3)
  return text
}

/** Names of members, also those of letters and items; they count as made. */
export const listKeys = (value: any, keysOf: (value: any) => string[] = Object.keys): string[] => {
  if (typeof value === 'string' || Array.isArray(value)) goThrough(value.length)
  const keys = keysOf(value)
  tick(keys.length / 64)
  make(4 + 2 * keys.length)
  return keys
}

/** A value that counts as made. */
export const weighed = <Value>(value: Value): Value => {
  if (typeof value === 'string') makeText(value)
  else if (Array.isArray(value)) make(4 + value.length * (typeof value[0] === 'string' ? 4 : 1))
  return value
}

/** Texts that are put together share what they are made of. */
export const joinTexts = (left: string, right: string): string => {
  checkedLength(left.length + right.length)
  make(3 + Math.min(left.length, right.length) / 8)
  return left + right
}

const open: unknown[] = []

const plainText = (item: unknown) => String(bare(item))

/** A list as the engine would join it, but so that one which holds another a million times can be stopped. */
export const joined = (list: ArrayLike<unknown>, separator = ',', textOfItem = plainText): string => {
  if (open.includes(list)) return ''
  open.push(list)
  try {
    let length = 0
    const parts: string[] = []
    for (let index = 0; index < list.length; index++) {
      const item = list[index]
      const part = item === null || item === undefined ? '' : textOfItem(item)
      length = checkedLength(length + part.length + separator.length)
      tick()
      parts.push(part)
    }
    return makeText(parts.join(separator))
  } finally {
    open.pop()
  }
}

const longText = 1000
const isBuiltUponList = (value: object) => Object.prototype.isPrototypeOf.call(Array.prototype, value)

/** What the engine would first make a text or number of: lists go over as texts. */
export const bare = (value: any): any => {
  if (typeof value === 'string' && value.length > longText) tick(value.length / 64)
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
 * go through all of them. `cut` gets the members that lead back into themselves or make the tree too large.
 */
export const treeSize = (value: unknown, cut?: Cut): number => {
  const sizes = new Map<object, number | undefined>()
  const sizeOf = (holder: any, depth: number): number => {
    if (depth > deepest) return Number.POSITIVE_INFINITY
    sizes.set(holder, undefined)
    let size = 1
    const add = (key: string | number) => {
      const member = holder[key]
      let own = typeof member === 'string' ? 1 + member.length / 128 : 1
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
