import { current, inRun, make } from './run'
import { isAsync } from './scriptFunctions'
import { admitted } from './world'

const waiting = new WeakSet<object>()

/** With what hangs on it, in words. */
export const sizeOfPromise = 40

/** Failures reach only a script that waits for the answer. */
export const quiet = <Value>(promise: Promise<Value>) => {
  make(sizeOfPromise)
  promise.catch(() => {})
  return promise
}

/** Marks what a function gives that has begun and waits: its value comes later. */
export const waitingFor = <Value>(promise: Promise<Value>) => {
  waiting.add(promise)
  return quiet(promise)
}

export const isWaiting = (value: unknown): value is Promise<unknown> =>
  typeof value === 'object' && value !== null && waiting.has(value)

export const isPromise = (value: any): value is Promise<unknown> => typeof value?.then === 'function'

export type Callback = (...args: unknown[]) => any

/** A script's function for a built-in one that needs each answer at once. */
export const answering = (name: string, work: unknown): Callback => {
  if (typeof work !== 'function') throw new TypeError(`"${name}" needs a function`)
  return (...args) => {
    const answer = work(...args)
    if (isPromise(answer)) throw new TypeError(`"${name}" can not wait for what its function waits for`)
    return answer
  }
}

interface Calls {
  call: Callback
  /** What the function has as "this". */
  context?: unknown
  /** Takes the answer for an item; true ends the calls. */
  take: (answer: any, index: number) => unknown
  result: () => unknown
  /** Items that a list lacks are left out. */
  skipsHoles?: boolean
  /** An async function's promises are what a script wants of `map`. */
  keepsPromises?: boolean
}

/**
 * Calls a function for one item after another. When a call has to wait, the rest follows it, and the result comes later;
 * otherwise it is there at once.
 */
export const inSequence = (list: readonly unknown[], calls: Calls, from = 0, length = list.length): unknown => {
  const { call, context, take, result, skipsHoles = true } = calls
  for (let index = from; index < length; index++) {
    if (skipsHoles && !(index in list)) continue
    const answer = context ? Reflect.apply(call, context, [list[index], index, list]) : call(list[index], index, list)
    if (isWaiting(answer) && !(calls.keepsPromises && isAsync(call))) {
      const run = current!
      const goOn = (value: unknown) =>
        take(admitted(value), index) ? result() : inSequence(list, calls, index + 1, length)
      return waitingFor(answer.then((value) => inRun(run, () => goOn(value))))
    }
    if (take(answer, index)) break
  }
  return result()
}
