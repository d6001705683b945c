import { useSyncExternalStore } from 'react'

/** A value of the whole app that components follow: they draw again when another takes its place. */
export const followed = <Value>(first: Value) => {
  let value = first
  const listeners = new Set<() => void>()
  const now = () => value
  const subscribe = (changed: () => void) => {
    listeners.add(changed)
    return () => {
      listeners.delete(changed)
    }
  }
  return {
    now,
    set: (next: Value) => {
      value = next
      for (const changed of listeners) changed()
    },
    /** For components. */
    use: () => useSyncExternalStore(subscribe, now, now),
  }
}
