import { useSyncExternalStore } from 'react'

let news = 0
/** Something was written of which nobody is told. */
export const countNews = () => {
  news++
}
/** As long as it is the same, so is everything that can be followed. */
export const newsCount = () => news

/** Functions that want to hear of changes, and how they are called. */
export const followers = () => {
  const all = new Set<() => void>()
  return {
    subscribe: (changed: () => void) => {
      all.add(changed)
      return () => {
        all.delete(changed)
      }
    },
    tell: () => {
      countNews()
      for (const changed of [...all]) changed()
    },
  }
}

/** A value that components follow: they draw again when another takes its place. */
export const followed = <Value>(first: Value) => {
  let value = first
  const { subscribe, tell } = followers()
  const now = () => value
  const set = (next: Value) => {
    value = next
    tell()
  }
  return {
    now,
    subscribe,
    set,
    /** Another record with these members changed. */
    change: (members: Partial<Value>) => set({ ...value, ...members }),
    /** For components. */
    use: () => useSyncExternalStore(subscribe, now, now),
  }
}
