/*
 * Gives scripts a JSON whose work is counted while it runs: stringify ticks for each member and
 * checks the sum of the text lengths before the whole text exists, and parse announces the size of
 * its result before reading. Functions that scripts pass in go through answering first.
 */
import { readJson } from '@/core/values'
import { answering } from '../callbacks'
import { make, tick } from '../run'
import { checkedLength, textOf, weighed } from '../sizes'
import { plainFunction } from './define'

/** Every member counts: a small record can hold another a million times. */
const stringify = (value: unknown, replacer?: unknown, space?: string | number) => {
  const change = typeof replacer === 'function' ? answering('JSON.stringify', replacer) : undefined
  const kept = Array.isArray(replacer) ? replacer.map(textOf) : undefined
  let [length, longest] = [0, 0]
  const text = JSON.stringify(
    value,
    function (this: unknown, key, member) {
      tick()
      if (typeof member === 'string') {
        longest = Math.max(longest, member.length)
        length = checkedLength(length + member.length, longest)
      }
      if (change) return Reflect.apply(change, this, [key, member])
      // As the replacer is already a function, its list form is done here: the root, whose key is
      // empty, and the items of lists stay.
      return kept && key !== '' && !Array.isArray(this) && !kept.includes(key) ? undefined : member
    },
    space,
  )
  checkedLength(text?.length ?? 0, longest)
  return weighed(text)
}

const parse = (text: unknown, reviver?: unknown) => {
  const source = textOf(text)
  // "{}," becomes ten times as large.
  make(source.length * 0.75)
  return readJson(source, reviver === undefined ? undefined : answering('JSON.parse', reviver))
}

export const json = Object.freeze({ stringify: plainFunction(stringify), parse: plainFunction(parse) })
