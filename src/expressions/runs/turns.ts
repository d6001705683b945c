import { longestWait } from './publish'

/** By handler and row or form: when the run that was called for last has ended. */
const latest = new WeakMap<object, WeakMap<object, Promise<void>>>()

/**
 * Runs of one handler for the same row, or for the form, come one after the other: each goes on from what the one before
 * has made, so that of two amounts that are added to a total none is lost. One that waits for ever lets the next begin.
 */
export const inTurn = <Result>(handler: object, whose: object, run: () => Promise<Result>): Promise<Result> => {
  const turns = latest.get(handler) ?? new WeakMap<object, Promise<void>>()
  const before = turns.get(whose)
  let end!: () => void
  latest.set(handler, turns.set(whose, new Promise((done) => (end = done))))
  const begin = () => {
    const timer = setTimeout(end, longestWait)
    return run().finally(() => {
      clearTimeout(timer)
      end()
    })
  }
  return before ? before.then(begin) : begin()
}
