import { RE2JS } from 're2js'
import { make, tick } from '../run'
import { makeList, textOf } from '../sizes'
import { admitKind, admitted, standFor } from '../world'
import { backtracking } from './backtracking'
import { defineType } from './define'

// The engine's own matching can take hours for a short text. Here patterns are matched in a time that grows with the text
// only, but for the few that need more than that.

type Found = RegExpExecArray | null
/** Finds the first match at or behind a position. */
type Finder = (text: string, from: number) => Found

const spaces = '\\t-\\r \\x{a0}\\x{1680}\\x{2000}-\\x{200a}\\x{2028}\\x{2029}\\x{202f}\\x{205f}\\x{3000}\\x{feff}'
const parts = /\\[\s\S]|\[\^?\]?|\]|\.|[\s\S]/g

/** Writes out what the two notations mean differently. */
const spelledOut = (source: string, dotAll: boolean) => {
  let inClass = false
  return source.replace(parts, (part) => {
    if (part === '\\s') return inClass ? spaces : `[${spaces}]`
    if (part === '\\S' && !inClass) return `[^${spaces}]`
    if (part === ']') inClass = false
    else if (part[0] === '[' && !part.endsWith(']')) inClass = true
    else if (part === '.' && !inClass && !dotAll) return '[^\\n\\r\\x{2028}\\x{2029}]'
    return part
  })
}

/** Each letter may have to be held against each state of a pattern; ordinary ones have fewer than these. */
const fewStates = 100
const mostSteps = 2e7

const linear = (pattern: RegExp): Finder | undefined => {
  const { ignoreCase, multiline, dotAll } = pattern
  const flags =
    (ignoreCase ? RE2JS.CASE_INSENSITIVE : 0) | (multiline ? RE2JS.MULTILINE : 0) | (dotAll ? RE2JS.DOTALL : 0)
  let compiled: RE2JS
  try {
    compiled = RE2JS.compile(RE2JS.translateRegExp(spelledOut(pattern.source, dotAll)), flags)
  } catch {
    return undefined
  }
  const names = Object.entries(compiled.namedGroups())
  const states = compiled.programSize()
  return (text, from) => {
    if (states > fewStates && states * (text.length - from) > mostSteps)
      throw new RangeError('The text is too long for this pattern')
    const matcher = compiled.matcher(text)
    if (!matcher.find(from)) return null
    const groups = Array.from({ length: matcher.groupCount() + 1 }, (_, at) => matcher.group(at) ?? undefined)
    const named = names.length ? Object.fromEntries(names.map(([name, at]) => [name, groups[at]])) : undefined
    return Object.assign(groups, { index: matcher.start(), input: text, groups: named }) as unknown as RegExpExecArray
  }
}

const atom = String.raw`(?:\\[^1-9kcpPux]|\[(?:\\[\s\S]|[^\]\\])*\]|[^\\()[\]{}|*+?^$])`
const atTheEnd = new RegExp(String.raw`^\^?${atom}*[*+?]?\$?$`)
const fromTheStart = new RegExp(String.raw`^\^${atom}*[*+?]?${atom}*\$?$`)

/** Some patterns are a few signs and a thousand states. */
const workOfMaking = 1e4

/** One thing after another with at most one repetition, which nothing follows: the engine takes no time for such. */
const isPlain = (source: string, flags: string) => {
  if (source.length > 100) return false
  return (!flags.includes('m') && fromTheStart.test(source)) || (atTheEnd.test(source) && !/[*+?]\$$/.test(source))
}

const byEngine = ({ source, flags }: RegExp): Finder => {
  const own = new RegExp(source, `${flags.replace(/[gy]/g, '')}g`)
  return (text, from) => {
    own.lastIndex = from
    return own.exec(text)
  }
}

const finders = new Map<string, Finder>()
const finderOf = (pattern: RegExp): Finder => {
  const key = `${pattern.flags}/${pattern.source}`
  let finder = finders.get(key)
  if (!finder) {
    if (finders.size > 500) finders.clear()
    finder = isPlain(pattern.source, pattern.flags) ? byEngine(pattern) : (linear(pattern) ?? backtracking(pattern))
    finders.set(key, finder)
    tick(workOfMaking)
  }
  return finder
}

/** A pattern that the engine's own text methods can use: they leave the matching to it. */
class Pattern extends RegExp {
  override exec(text: string): Found {
    const moves = this.global || this.sticky
    const from = moves ? this.lastIndex : 0
    tick(1 + text.length / 64)
    const found = from > text.length ? null : finderOf(this)(text, from)
    const isFound = found && (!this.sticky || found.index === from)
    if (moves) this.lastIndex = isFound ? found.index + found[0].length : 0
    if (found) make(found.length + 8)
    return isFound ? found : null
  }

  // Not every engine asks "exec" for these.
  override test(text: string): boolean {
    return !!this.exec(text)
  }

  override [Symbol.matchAll](text: string): any {
    return allMatches(text, this).values()
  }

  override [Symbol.split](text: string, limit = 2 ** 32 - 1): string[] {
    const pieces: string[] = []
    const finder = finderOf(this)
    let begin = 0
    let from = 0
    while (text && from < text.length) {
      const found = finder(text, from)
      if (!found || found.index >= text.length) break
      const end = found.index + found[0].length
      from = Math.max(end, found.index + 1)
      if (end === begin) continue
      pieces.push(text.slice(begin, found.index), ...found.slice(1))
      begin = end
      tick(1 + text.length / 64)
    }
    if (text || !finder('', 0)) pieces.push(text.slice(begin))
    return pieces.slice(0, limit)
  }
}

/** Makes a pattern again and again. */
export const patternMaker = (source: string, flags: string): (() => RegExp) =>
  isPlain(source, flags) ? () => new RegExp(source, flags) : () => new Pattern(source, flags)

const longestPattern = 1e5

const newPattern = (source: unknown, flags?: unknown): RegExp => {
  const [text, signs] =
    source instanceof RegExp ? [source.source, source.flags] : [source === undefined ? '' : textOf(source), '']
  if (text.length > longestPattern) throw new RangeError('The pattern is too long')
  return patternMaker(text, flags === undefined ? signs : textOf(flags))()
}

/** Every match, one after another: each counts as made. The given pattern stays as it is. */
export const allMatches = (text: string, given: RegExp): RegExpExecArray[] => {
  if (!given.global) throw new TypeError('"matchAll" needs a pattern with the flag "g"')
  const pattern = newPattern(given)
  pattern.lastIndex = given.lastIndex
  const all: RegExpExecArray[] = []
  for (let found = pattern.exec(text); found; found = pattern.exec(text)) {
    all.push(makeList(found))
    tick()
    if (found[0]) continue
    const isPair = pattern.unicode && text.codePointAt(pattern.lastIndex)! > 0xffff
    pattern.lastIndex += isPair ? 2 : 1
  }
  return all
}

/** A pattern as it is, a text as the pattern that it says. */
export const patternOf = (value: unknown, flags?: string): RegExp =>
  value instanceof RegExp ? value : newPattern(value, flags)

export const patterns = defineType('RegExp', RegExp, {
  call: newPattern,
  make: newPattern,
  of: {
    exec: (self: RegExp, text) => self.exec(textOf(text)),
    test: (self: RegExp, text) => self.test(textOf(text)),
    toString: textOf,
  },
})

// The engine does not tell our patterns from its own, and neither do scripts.
admitKind(Pattern.prototype)
standFor(Pattern.prototype, admitted(RegExp.prototype))
standFor(Pattern.prototype.exec, admitted(RegExp.prototype.exec))
