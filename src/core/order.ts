// The order of asynchronous work.

const started = async <Result>(work: () => Promise<Result>): Promise<Result> => work()

/**
 * One after the other: each piece of work begins when those that came before have ended. The first begins at once; what it
 * asks for itself comes behind it.
 */
export const queue = () => {
  let last: Promise<void> | undefined
  return <Result>(work: () => Promise<Result>): Promise<Result> => {
    const before = last
    let pass = () => {}
    const end = new Promise<void>((done) => {
      pass = done
    })
    last = end
    const run = before ? before.then(work) : started(work)
    const isOver = () => {
      if (last === end) last = undefined
      pass()
    }
    run.then(isOver, isOver)
    return run
  }
}

/** Once at a time: work that is asked for again before its end, by the same key, is the same work. */
export const sameWork = <Key, Result>() => {
  const running = new Map<Key, Promise<Result>>()
  const run = (key: Key, begin: () => Promise<Result>): Promise<Result> => {
    const known = running.get(key)
    if (known) return known
    const work = begin().finally(() => {
      if (running.get(key) === work) running.delete(key)
    })
    running.set(key, work)
    return work
  }
  return {
    run,
    isRunning: (key: Key) => running.has(key),
    /** It may never end: who asks from now on asks for another. */
    forget: (key: Key) => running.delete(key),
  }
}

/** Together: what is asked for at the same moment, by the same key, is one piece of work, for so many items at most. */
export const together = <Item, Result>(most: number) => {
  const gathered = new Map<string, { items: Item[]; work: Promise<Result> }>()
  return (key: string, item: Item, begin: (items: Item[]) => Promise<Result>): Promise<Result> => {
    let group = gathered.get(key)
    if (!group || group.items.length === most) {
      const items: Item[] = []
      const work = Promise.resolve().then(() => {
        gathered.delete(key)
        return begin(items)
      })
      group = { items, work }
      gathered.set(key, group)
    }
    group.items.push(item)
    return group.work
  }
}

/** Only the latest counts: `const isWanted = latest.ask()`, and when the answer comes, `if (!isWanted()) return`. */
export const latest = () => {
  let last = 0
  return {
    ask: () => {
      const own = ++last
      return () => own === last
    },
  }
}
