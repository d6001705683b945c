/** Runs each piece of work once at a time: asked for again before its end, by the same key, it is the same work. */
export const sameWork = <Key, Result>() => {
  const running = new Map<Key, Promise<Result>>()
  const run = (key: Key, begin: () => Promise<Result>): Promise<Result> => {
    const known = running.get(key)
    if (known) return known
    const work = begin().finally(() => running.delete(key))
    running.set(key, work)
    return work
  }
  return { run, isRunning: (key: Key) => running.has(key) }
}
