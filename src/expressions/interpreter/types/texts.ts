/*
 * Gives scripts the String type and its methods, and keeps long searches and long results within
 * what a run may use. A call first passes the wrapper from `counted`, which makes the text and
 * weighs the result. Methods that look for a part then go through `searches`, which runs
 * `foreseeSearch` before the work in `textWorks`. Methods that build longer texts check the length
 * before the engine builds them.
 */
import { getNameMatch, literalPattern, setCharAt } from '@/core/values'
import { answering } from '../callbacks'
import { tick } from '../run'
import { bare, checkedLength, joinTexts, lookInto, textOf, weighed } from '../sizes'
import { type BuiltinBody, defineType, plainFunction, taken } from './define'
import { numberOf } from './numbers'
import { allMatches, patternOf } from './patterns'

const natives =
  'at charAt charCodeAt codePointAt endsWith includes indexOf localeCompare normalize slice startsWith ' +
  'substr substring toLocaleLowerCase toLocaleUpperCase toLowerCase toUpperCase trim trimEnd trimStart trimLeft trimRight'

/**
 * Null and undefined throw instead of becoming the texts "null" and "undefined", as the engine's
 * own text methods do.
 */
const itself = (value: unknown): string => {
  if (value === null || value === undefined) throw new TypeError('There is no text')
  return textOf(value)
}

const shortPart = 64
/**
 * The estimate in `replace` above which a replacement is first gone through without building it.
 */
const longText = 1e5

/**
 * Engines look for a long part by comparing it at every place, which can take hours, and nobody can stop them. Called
 * before, this compares as often, in any letter case, and counts.
 */
const foreseeSearch = (text: string, part: string) => {
  if (part.length <= shortPart) return
  const [whole, wanted] = [text.toLowerCase(), part.toLowerCase()]
  // Finding these 64 characters is cheap; a full comparison happens just where they stand.
  const beginning = wanted.slice(0, shortPart)
  let at = whole.indexOf(beginning)
  while (at >= 0) {
    // The cost follows the length of the part: one of 640 characters costs 10 at each place where
    // its beginning is found.
    tick(wanted.length / 64)
    // A full match is skipped as a whole, since the engine goes on behind it, too; otherwise the
    // next place may be one letter further.
    at = whole.indexOf(beginning, at + (whole.startsWith(wanted, at) ? wanted.length : 1))
  }
}

/** Engines that search from the end compare from there, too, which `foreseeSearch` does not: here each comparison counts. */
const lastPlaceOf: BuiltinBody = (text: string, part, from) => {
  const wanted = textOf(part)
  const beginning = wanted.slice(0, shortPart)
  let at = text.lastIndexOf(beginning, bare(from) as number | undefined)
  // A part of up to 64 characters equals its beginning, so its first hit ends the loop without a
  // tick.
  while (at >= 0 && !text.startsWith(wanted, at)) {
    tick(wanted.length / 64)
    // The search must end at 0: `lastIndexOf` takes -1 as 0 and would find the same place again
    // without end.
    at = at > 0 ? text.lastIndexOf(beginning, at - 1) : -1
  }
  return at
}

/** What a method gives back counts as made. */
const counted = (works: Record<string, BuiltinBody>): Record<string, BuiltinBody> =>
  Object.fromEntries(
    Object.entries(works).map(([name, work]): [string, BuiltinBody] => [
      name,
      (self, ...args) => {
        const text = itself(self)
        lookInto(text)
        return weighed(work(text, ...args))
      },
    ]),
  )

const replace = (text: string, search: unknown, by: unknown, all = false): string => {
  const wanted: any = search instanceof RegExp ? search : textOf(search)
  const put = (given: any): string => (all ? text.replaceAll(wanted, given) : text.replace(wanted, given))
  // An upper estimate of the result: what is replaced is not subtracted, just what is added is
  // counted.
  let length = text.length
  /** Something long can come in the place of every letter. */
  const count = (added: number, longest: number) => {
    length = checkedLength(length + added, Math.max(text.length, longest))
  }
  if (typeof by === 'function') {
    const answer = answering('replace', by)
    return put((...found: unknown[]) => {
      const part = textOf(answer(...found))
      count(part.length, part.length)
      return part
    })
  }
  const given = textOf(by)
  // "$&" and the like stand for something found, or for all that is around it.
  const signs = given.split('$').length - 1
  // These two signs insert the text before or after the match, which can be nearly the whole text.
  const around = /\$[`']/.test(given) ? text.length : 0
  // A text of 1000 letters with "$&$&" gives 1000 * (4 + 2 * 1000), far above the limit, so it is
  // counted first. With 50 plain letters it is 50000, and the engine replaces at once.
  if (text.length * (given.length + signs * text.length) > longText) {
    // A rehearsal: the empty answers keep the outcome small, and it is dropped. `count` can stop
    // the work before the real replacement below.
    put((...found: unknown[]) => {
      // The engine passes the match, its groups, then the place as a number. What stands before
      // that number is what signs can insert; a group that took no part is undefined and counts as
      // 0.
      const parts = found.slice(
        0,
        found.findIndex((part) => typeof part === 'number'),
      ) as (string | undefined)[]
      count(given.length + signs * Math.max(around, ...parts.map((part) => part?.length ?? 0)), given.length)
      return ''
    })
  }
  return put(given)
}

/** Both texts as they are: no pattern in the search, no sign with a meaning in the other. */
export const replaceLiterally = (text: string, search: string, by: string, ignoreCase = false): string => {
  foreseeSearch(text, search)
  // An empty search would match at every place, so the text comes back unchanged. `by` is given as
  // a function because signs like "$&" have no meaning in its answer.
  return search === '' ? text : replace(text, new RegExp(literalPattern(search), ignoreCase ? 'gi' : 'g'), () => by)
}

/**
 * Gives just the filling. For "ab" to a length of 5 with "xy", 3 are missing: the piece is
 * repeated twice to "xyxy" and cut to "xyx". The negated comparison also catches a length that is
 * not a number.
 */
const padded = (text: string, length: unknown, filling: unknown = ' ') => {
  const missing = Number(bare(length)) - text.length
  const piece = textOf(filling)
  if (!(missing > 0) || !piece) return ''
  return repeated(piece, Math.ceil(missing / piece.length)).slice(0, missing)
}

const repeated = (text: string, count: unknown) => {
  const times = Number(bare(count)) || 0
  // Must come before `repeat`, which would build the whole text in one go.
  checkedLength(text.length * times, text.length)
  return text.repeat(times)
}

const textWorks: Record<string, BuiltinBody> = {
  ...taken(String.prototype, natives),
  lastIndexOf: lastPlaceOf,
  concat: (text, ...others) => others.reduce((all: string, other) => joinTexts(all, textOf(other)), text),
  padEnd: (text, length, filling) => joinTexts(text, padded(text, length, filling)),
  padStart: (text, length, filling) => joinTexts(padded(text, length, filling), text),
  repeat: repeated,
  // A missing limit is passed on as undefined: as a number it would be NaN, which the engine takes
  // for 0, and the list would be empty.
  split: (text: string, by, limit) =>
    by === undefined
      ? [text]
      : text.split(by instanceof RegExp ? by : textOf(by), limit === undefined ? limit : Number(bare(limit))),
  match: (text: string, pattern) => text.match(patternOf(pattern)),
  matchAll: (text: string, pattern) => allMatches(text, patternOf(pattern, 'g')),
  search: (text: string, pattern) => text.search(patternOf(pattern)),
  replace: (text, search, by) => replace(text, search, by),
  replaceAll: (text, search, by) => replace(text, search, by, true),
  toString: (text: any) => text,
  valueOf: (text: any) => text,
  // What every text can do in scripts beyond the language.
  strIreplace: (text, search, by) => replaceLiterally(text, textOf(search), textOf(by), true),
  getNameMatch: (text, pattern) => getNameMatch(text, patternOf(pattern)),
  setCharAt: (text, index, by) => setCharAt(text, Number(bare(index)), textOf(by)),
}

const searches = 'indexOf includes split replace replaceAll'.split(' ').map((name): [string, BuiltinBody] => [
  name,
  (text, part, ...more) => {
    if (part === undefined || part instanceof RegExp) return textWorks[name](text, part, ...more)
    // Made into a text once, so that what is measured is also what is searched for, even if a
    // record would answer differently the second time.
    const wanted = textOf(part)
    foreseeSearch(text, wanted)
    return textWorks[name](text, wanted, ...more)
  },
])

/**
 * The order matters: the later entries replace those of the same name. They call the bare
 * `textWorks`, so a result is weighed once.
 */
const textMethods = counted({ ...textWorks, ...Object.fromEntries(searches) })

export const texts = defineType('String', String, {
  // Looks at the number of values, because a call without any gives an empty text while a given
  // undefined goes to `textOf`.
  call: (...values) => (values.length ? textOf(values[0]) : ''),
  make: (value = '') => textOf(value),
  own: {
    fromCharCode: plainFunction((...codes) => String.fromCharCode(...codes.map(numberOf))),
    fromCodePoint: plainFunction((...codes) => String.fromCodePoint(...codes.map(numberOf))),
  },
  of: textMethods,
})
