import { isPromise, isWaiting, quiet, waitingFor } from './callbacks'
import { current, Halt, inRun, type Run } from './run'
import type { Env, Store } from './scope'
import { adopted } from './types/promises'
import { admitted } from './world'

// A function body is a list of steps. A wait leaves the list in the middle and comes back to the next step, so that
// scripts with and without waits run the same way and no engine feature is needed for it.

/** Does its part and tells the number of the step that follows. */
export type Step = (frame: Frame) => number

export const end = -1
const paused = -2

interface Guard {
  catchAt?: number
  store?: Store
  finallyAt?: number
}

/** One call of a function under way. */
export interface Frame {
  steps: Step[]
  env: Env
  run: Run
  result?: unknown
  guards: Guard[]
  /** How to go on after the finally parts that run now. */
  afterwards: (() => number)[]
  wait?: { promise: Promise<unknown>; store?: Store; next: number }
}

/** Goes to a step outside of try blocks: their finally parts come first. */
export const leaveGuards = (frame: Frame, next: number, remaining: number): number => {
  while (frame.guards.length > remaining) {
    const { finallyAt } = frame.guards.pop()!
    if (finallyAt !== undefined) {
      frame.afterwards.push(() => leaveGuards(frame, next, remaining))
      return finallyAt
    }
  }
  return next
}

/** Calls without end: a script that catches this would begin again. */
const isEndless = (error: any) => /call stack|recursion/i.test(error?.message) && error instanceof Error

const raise = (frame: Frame, error: unknown): number => {
  if (isEndless(error)) {
    const halt = new Halt('The script calls itself without end')
    frame.run.clock.stop(halt)
    throw halt
  }
  const guard = error instanceof Halt ? undefined : frame.guards.pop()
  if (!guard) throw error
  if (guard.finallyAt !== undefined) {
    frame.afterwards.push(() => raise(frame, error))
    return guard.finallyAt
  }
  guard.store?.(frame.env, admitted(error))
  return guard.catchAt!
}

/** Waits only for what has to be waited for: a function that never had to gives its value at once. */
export const waitFor = (frame: Frame, value: unknown, next: number, store?: Store): number => {
  if (isPromise(value)) {
    frame.wait = { promise: adopted(value) as Promise<unknown>, store, next }
    return paused
  }
  store?.(frame.env, value)
  return next
}

/** The same for a list method: promises that it gives as its value are the script's own. */
export const waitForTurns = (frame: Frame, value: unknown, next: number, store: Store): number => {
  if (isWaiting(value)) return waitFor(frame, value, next, store)
  store(frame.env, value)
  return next
}

/** Works until the end or the next wait; false when it waits. */
const proceed = (frame: Frame, from: number): boolean => {
  const { steps } = frame
  let at = from
  for (;;) {
    try {
      while (at >= 0) at = steps[at](frame)
      return at === end
    } catch (error) {
      at = raise(frame, error)
    }
  }
}

/** The app draws, and does what else it has to; the script is still at work. */
const turnOfTheApp = (run: Run) => {
  const turn = new Promise((done) => setTimeout(done, 0))
  return run.ask?.(turn) ?? turn
}

const finish = (frame: Frame) =>
  new Promise<unknown>((done, fail) => {
    const resume = (next: () => number) => {
      const ready = frame.run.ready?.()
      if (ready) void ready.then(() => goOn(next))
      else goOn(next)
    }
    const goOn = (next: () => number) => {
      try {
        inRun(frame.run, () => {
          if (proceed(frame, next())) done(adopted(frame.result))
          else listen()
        })
      } catch (error) {
        fail(error)
      }
    }
    const listen = () => {
      const { promise, store, next } = frame.wait!
      const ready = frame.run.clock.budget.needsTurn()
        ? turnOfTheApp(frame.run).then(() => promise)
        : Promise.resolve(promise)
      ready.then(
        (value) =>
          resume(() => {
            store?.(frame.env, admitted(value))
            return next
          }),
        (error) => resume(() => raise(frame, error)),
      )
    }
    listen()
  })

export const runSteps = (steps: Step[], env: Env): unknown => {
  const frame: Frame = { steps, env, run: current!, guards: [], afterwards: [] }
  return proceed(frame, 0) ? frame.result : waitingFor(finish(frame))
}

export const asPromise = (work: () => unknown): Promise<unknown> => {
  try {
    return quiet(Promise.resolve(adopted(work())))
  } catch (error) {
    // Ends the calls that led here, too.
    if (error instanceof Halt || isEndless(error)) throw error
    return quiet(Promise.reject(error))
  }
}
