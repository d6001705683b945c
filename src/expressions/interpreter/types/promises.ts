/*
 * Gives scripts the Promise type on top of the engine's own promises. Values that come in by
 * resolving, as a handler's answer or as items of a list pass through `adopted`, which turns a
 * record with a `then` into a real promise. `newPromise` and `reaction` call it again on what such
 * a record or handler delivers, so nested ones are unwrapped step by step.
 */
import { type Callback, quiet, sizeOfPromise } from '../callbacks'
import { member } from '../members'
import { Halt, make } from '../run'
import { type BuiltinBody, defineType, plainFunction } from './define'
import { spread } from './lists'

/** A script's own record with a "then" would get functions of the engine, and could answer many times. */
export const adopted = (value: any): unknown => {
  if (typeof value !== 'object' || value === null || value instanceof Promise) return value
  const then = member(value, 'then')
  if (typeof then !== 'function') return value
  return newPromise((done, fail) => Reflect.apply(then, value, [done, fail]))
}

const newPromise = (work: Callback) =>
  quiet(
    new Promise((done, fail) => {
      work(
        plainFunction((value) => done(adopted(value))),
        plainFunction((error) => fail(error)),
      )
    }),
  )

/** What a script gives `then`: it never gets hold of what ends its run. */
const reaction = (work: unknown) => {
  // With undefined here the engine's `then` passes the value or error on, which is why `catch` can
  // leave out the first handler.
  if (typeof work !== 'function') return undefined
  return (value: unknown) => {
    // Thrown again, it rejects the next promise as well, so a chain of `catch` calls hands it on
    // to the end.
    if (value instanceof Halt) throw value
    return adopted(work(value))
  }
}

const then: BuiltinBody = (self: Promise<unknown>, done, fail) => quiet(self.then(reaction(done), reaction(fail)))

const gathered = (name: 'all' | 'allSettled' | 'race' | 'any') =>
  plainFunction((values) => {
    const list = spread(values).map(adopted)
    // Comes before the engine's call and grows with the list: 3 items count as 3 * sizeOfPromise.
    make(list.length * sizeOfPromise)
    return quiet((Promise[name] as any)(list))
  })

const promiseMethods: Record<string, BuiltinBody> = {
  then,
  catch: (self, fail) => then(self, undefined, fail),
  finally: (self: Promise<unknown>, work) => quiet(self.finally(() => adopted(work()))),
}

export const promises = defineType('Promise', Promise, {
  make: (work) => {
    if (typeof work !== 'function') throw new TypeError('A promise needs a function')
    return newPromise(work)
  },
  own: {
    resolve: plainFunction((value) => quiet(Promise.resolve(adopted(value)))),
    reject: plainFunction((error) => quiet(Promise.reject(error))),
    ...Object.fromEntries((['all', 'allSettled', 'race', 'any'] as const).map((name) => [name, gathered(name)])),
  },
  of: promiseMethods,
})
