import { useState } from 'react'

const kept = new WeakMap<object, Map<string, unknown>>()

/**
 * What stays on a screen as the user has left it: an open tab, a folded group, how far a line was moved. It lives as long as
 * its owner, which is what the screen shows, such as its configuration.
 */
export const keptValue = <Value>(owner: object, name: string, first: Value) => {
  const own = kept.get(owner) ?? new Map<string, unknown>()
  kept.set(owner, own)
  return {
    now: () => (own.has(name) ? (own.get(name) as Value) : first),
    set: (next: Value) => void own.set(name, next),
  }
}

/** The same for what is drawn with it. */
export const useKept = <Value>(owner: object, name: string, first: Value) => {
  const value = keptValue(owner, name, first)
  const [now, setNow] = useState(value.now)
  const set = (next: Value) => {
    value.set(next)
    setNow(next)
  }
  return [now, set] as [Value, (next: Value) => void]
}
