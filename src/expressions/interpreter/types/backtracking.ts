import { tick } from '../run'

// For the few patterns that look ahead or behind or repeat what they have caught. Such matching takes time that nobody can
// foresee, so every step counts as work of the script, and the text has a limit.

type Go = (at: number) => boolean
/** Matches at a position and goes on behind; false when neither way leads to the end. */
type Part = (at: number, go: Go) => boolean

const longest = 5000
const token =
  /\\(?:k<([^>]+)>|([1-9]\d*)|c[a-z]|x[\da-f]{2}|u\{[\da-f]+\}|u[\da-f]{4}|p\{[^}]*\}|[\s\S])|\[(?:\\[\s\S]|[^\]\\])*\]|\((?:\?(?:[:=!]|<[=!]|<([^>]+)>))?|[\s\S]/iy
const repetition = /(?:([*+?])|\{(\d+)(?:(,)(\d*))?\})(\?)?/y

const bounds: Record<string, [least: number, most: number]> = {
  '*': [0, Number.POSITIVE_INFINITY],
  '+': [1, Number.POSITIVE_INFINITY],
  '?': [0, 1],
}

const either =
  (one: Part, other: Part): Part =>
  (at, go) =>
    one(at, go) || other(at, go)
const both =
  (one: Part, other: Part): Part =>
  (at, go) =>
    one(at, (next) => other(next, go))
const nothing: Part = (at, go) => go(at)

/** Finds the first match at or behind a position. */
export const backtracking = ({ source, flags }: RegExp) => {
  let text = ''
  let groups: (string | undefined)[] = []
  const names: [name: string, group: number][] = []
  let count = 0
  let read = 0

  const next = (pattern: RegExp) => {
    pattern.lastIndex = read
    const found = pattern.exec(source)
    if (found) read = pattern.lastIndex
    return found
  }

  /** One letter, or a place between two: the engine knows best what belongs to a class. */
  const letter = (written: string): Part => {
    const test = new RegExp(written, `${flags.replace(/[gy]/g, '')}y`)
    return (at, go) => {
      tick()
      test.lastIndex = at
      return test.test(text) && go(test.lastIndex)
    }
  }

  const caught = (group: () => number): Part => {
    const isSame = (one: string, other: string) =>
      flags.includes('i') ? one.toLowerCase() === other.toLowerCase() : one === other
    return (at, go) => {
      const value = groups[group()] ?? ''
      return isSame(text.slice(at, at + value.length), value) && go(at + value.length)
    }
  }

  const group = (opening: string, name?: string): Part => {
    const number = opening === '(' || name ? ++count : 0
    if (name) names.push([name, number])
    const inner = choice()
    next(/\)/y)
    const stop: Go = () => true
    const behind = (at: number) => {
      for (let from = at; from >= 0; from--) if (inner(from, (end) => end === at)) return true
      return false
    }
    if (/^\(\?<?[=!]/.test(opening)) {
      const isWanted = opening.endsWith('=')
      const look = opening.includes('<') ? behind : (at: number) => inner(at, stop)
      return (at, go) => {
        const before = groups.slice()
        if (look(at) === isWanted && go(at)) return true
        groups = before
        return false
      }
    }
    if (!number) return inner
    return (at, go) =>
      inner(at, (end) => {
        const before = groups[number]
        groups[number] = text.slice(at, end)
        if (go(end)) return true
        groups[number] = before
        return false
      })
  }

  /** `first` is the number of groups before the part: each turn forgets what the one before has caught. */
  const repeated = (part: Part, [least, most]: [number, number], isLazy: boolean, first: number): Part => {
    const last = count
    const turn =
      (done: number): Part =>
      (at, go) => {
        tick()
        const again = () => {
          if (done >= most) return false
          const before = groups
          groups = groups.map((value, index) => (index > first && index <= last ? undefined : value))
          if (part(at, (end) => (end === at && done >= least ? false : turn(done + 1)(end, go)))) return true
          groups = before
          return false
        }
        if (done < least) return again()
        return isLazy ? go(at) || again() : again() || go(at)
      }
    return turn(0)
  }

  const sequence = (): Part => {
    let whole = nothing
    while (read < source.length && !/[|)]/.test(source[read])) {
      const first = count
      const [written, byName, byNumber, name] = next(token)!
      let part: Part
      if (written[0] === '(') part = group(written, name)
      else if (byName) part = caught(() => names.find(([known]) => known === byName)?.[1] ?? 0)
      else if (byNumber) part = caught(() => Number(byNumber))
      else part = letter(written)
      const times = next(repetition)
      if (times) {
        const [, sign, least, comma, most] = times
        const range = bounds[sign] ?? [Number(least), comma ? Number(most || Number.POSITIVE_INFINITY) : Number(least)]
        part = repeated(part, range, !!times[5], first)
      }
      whole = both(whole, part)
    }
    return whole
  }

  const choice = (): Part => {
    const one = sequence()
    return next(/\|/y) ? either(one, choice()) : one
  }

  const pattern = choice()
  return (given: string, from: number): RegExpExecArray | null => {
    if (given.length > longest) throw new RangeError(`/${source}/ can only be used on texts of ${longest} letters`)
    text = given
    for (let at = from; at <= text.length; at++) {
      groups = new Array(count + 1).fill(undefined)
      let end = at
      const isFound = pattern(at, (last) => {
        end = last
        return true
      })
      if (!isFound) continue
      const named = names.length ? Object.fromEntries(names.map(([name, number]) => [name, groups[number]])) : undefined
      const found = [text.slice(at, end), ...groups.slice(1)]
      return Object.assign(found, { index: at, input: text, groups: named }) as unknown as RegExpExecArray
    }
    return null
  }
}
