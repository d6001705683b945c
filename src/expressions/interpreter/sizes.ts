import { make, tick } from './run'
import { functionText } from './scriptFunctions'

// The engine's own functions can not be stopped half-way: they get and give only what they can deal with in a moment.

export const longestList = 2e6
const longestText = 1e8

const tooLong = () => new RangeError('The list or text is too long')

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
    if (text.length > longestText) throw tooLong()
    make(text.length / 8)
  }
  make(3)
  return text
}

/** Texts that are put together share what they are made of. */
export const joinTexts = (left: string, right: string): string => {
  if (left.length + right.length > longestText) throw tooLong()
  make(3 + Math.min(left.length, right.length) / 8)
  return left + right
}

const open: unknown[] = []

/** A list as the engine would join it, but so that one which holds another a million times can be stopped. */
export const joined = (list: ArrayLike<unknown>, separator = ','): string => {
  if (open.includes(list)) return ''
  open.push(list)
  try {
    let length = 0
    const parts: string[] = []
    for (let index = 0; index < list.length; index++) {
      const item = bare(list[index])
      const part = item === null || item === undefined ? '' : String(item)
      length += part.length + separator.length
      if (length > longestText) throw tooLong()
      tick()
      parts.push(part)
    }
    return makeText(parts.join(separator))
  } finally {
    open.pop()
  }
}

/** What the engine would first make a text or number of: lists go over as texts. */
export const bare = (value: any): any => {
  if (typeof value === 'function') return functionText(value)
  if (typeof value !== 'object' || value === null) return value
  if (Array.isArray(value)) return joined(value)
  return value instanceof Error ? errorText(value) : value
}

export const errorText = ({ name, message }: Error) => (message ? `${textOf(name)}: ${textOf(message)}` : textOf(name))

export const textOf = (value: unknown): string => (typeof value === 'string' ? value : String(bare(value)))
