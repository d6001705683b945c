import { getNameMatch, setCharAt, strIreplace } from '@/core/values'
import { tick } from '../run'
import { bare, goThrough, textOf, weighed } from '../sizes'
import { answering } from '../turns'
import { defineType, plainFunction, taken, type Work } from './define'
import { allMatches, patternOf, watched } from './patterns'

const natives =
  'at charAt charCodeAt codePointAt endsWith includes indexOf localeCompare normalize slice startsWith ' +
  'substr substring toLocaleLowerCase toLocaleUpperCase toLowerCase toUpperCase trim trimEnd trimStart trimLeft trimRight'

const itself = (value: unknown): string => {
  if (value === null || value === undefined) throw new TypeError('There is no text')
  return textOf(value)
}

const shortPart = 64

/**
 * Engines look for a long part by comparing it at every place, which can take hours, and nobody can stop them. Called
 * before, this compares as often, in any letter case, and counts.
 */
export const foreseeSearch = (text: string, part: string) => {
  if (part.length <= shortPart) return
  const [whole, wanted] = [text.toLowerCase(), part.toLowerCase()]
  const beginning = wanted.slice(0, shortPart)
  let at = whole.indexOf(beginning)
  while (at >= 0) {
    tick(wanted.length / 64)
    at = whole.indexOf(beginning, at + (whole.startsWith(wanted, at) ? wanted.length : 1))
  }
}

/** Engines that search from the end compare from there, too, which `foreseeSearch` does not: here each comparison counts. */
const lastPlaceOf: Work = (text: string, part, from) => {
  const wanted = textOf(part)
  const beginning = wanted.slice(0, shortPart)
  let at = text.lastIndexOf(beginning, bare(from) as number | undefined)
  while (at >= 0 && !text.startsWith(wanted, at)) {
    tick(wanted.length / 64)
    at = at > 0 ? text.lastIndexOf(beginning, at - 1) : -1
  }
  return at
}

/** What a method gives back counts as made. */
const counted = (works: Record<string, Work>): Record<string, Work> =>
  Object.fromEntries(
    Object.entries(works).map(([name, work]): [string, Work] => [
      name,
      (self, ...args) => {
        const text = itself(self)
        goThrough(text.length / 8)
        return weighed(work(text, ...args))
      },
    ]),
  )

const replacement = (value: unknown) => {
  if (typeof value !== 'function') return textOf(value)
  const answer = answering('replace', value)
  return (...found: unknown[]) => textOf(answer(...found))
}

const replace = (text: string, search: unknown, by: unknown, all = false): string => {
  const given = replacement(by) as string
  if (search instanceof RegExp) return text.replace(watched(text, search), given)
  return all ? text.replaceAll(textOf(search), given) : text.replace(textOf(search), given)
}

const padded = (text: string, length: unknown, filling: unknown = ' ') => {
  const missing = Number(bare(length)) - text.length
  const piece = textOf(filling)
  if (!(missing > 0) || !piece) return ''
  return repeated(piece, Math.ceil(missing / piece.length)).slice(0, missing)
}

const repeated = (text: string, count: unknown) => {
  const times = Number(bare(count)) || 0
  goThrough((text.length * times) / 8)
  return text.repeat(times)
}

const textWorks: Record<string, Work> = {
  ...taken(String.prototype, natives),
  lastIndexOf: lastPlaceOf,
  concat: (text, ...others) => [text, ...others.map(textOf)].join(''),
  padEnd: (text, length, filling) => text + padded(text, length, filling),
  padStart: (text, length, filling) => padded(text, length, filling) + text,
  repeat: repeated,
  split: (text: string, by, limit) =>
    by === undefined
      ? [text]
      : text.split(
          by instanceof RegExp ? watched(text, by) : textOf(by),
          limit === undefined ? limit : Number(bare(limit)),
        ),
  match: (text: string, pattern) => text.match(watched(text, patternOf(pattern))),
  matchAll: (text: string, pattern) => allMatches(text, patternOf(pattern, 'g')),
  search: (text: string, pattern) => text.search(patternOf(pattern)),
  replace: (text, search, by) => replace(text, search, by),
  replaceAll: (text, search, by) => replace(text, search, by, true),
  toString: (text: any) => text,
  valueOf: (text: any) => text,
  // What every text can do in scripts beyond the language.
  strIreplace: (text, search, by) => {
    // Every letter can be a finding, which is far larger.
    goThrough(text.length / 2)
    return strIreplace(text, textOf(search), textOf(by))
  },
  getNameMatch: (text, pattern) => getNameMatch(text, watched(text, patternOf(pattern))),
  setCharAt: (text, index, by) => setCharAt(text, Number(bare(index)), textOf(by)),
}

const searches = 'indexOf includes split replace replaceAll strIreplace'.split(' ').map((name): [string, Work] => [
  name,
  (text, part, ...more) => {
    if (part === undefined || part instanceof RegExp) return textWorks[name](text, part, ...more)
    const wanted = textOf(part)
    foreseeSearch(text, wanted)
    return textWorks[name](text, wanted, ...more)
  },
])

const textMethods = counted({ ...textWorks, ...Object.fromEntries(searches) })

export const texts = defineType('String', String, {
  call: (...values) => (values.length ? textOf(values[0]) : ''),
  make: (value = '') => Object(textOf(value)),
  own: {
    fromCharCode: plainFunction((...codes) => String.fromCharCode(...codes.map(bare))),
    fromCodePoint: plainFunction((...codes) => String.fromCodePoint(...codes.map(bare))),
  },
  of: textMethods,
})
