/*
 * Makes the Number, Boolean, Date and error types of scripts, and functions such as parseInt, out
 * of the engine's own. For whole groups of functions, taking puts the arguments through bare or
 * numberOf before the engine sees them, and defineType joins the parts of a type. Texts that stand
 * for dates do not go to the engine directly but through parseDate.
 */
import { bare, errorText, textOf, weighed } from '../sizes'
import { parseDate } from './dateTexts'
import { type BuiltinBody, defineType, plainFunction, taken } from './define'

export const numberOf = (value: unknown) => Number(bare(value))

const taking = (work: (...args: any[]) => unknown, given: (value: any) => unknown = bare) =>
  plainFunction((...args) => work(...args.map((arg) => given(arg))))

/**
 * The members of Math and the like are not enumerable, so their names have to be given;
 * Object.entries alone would not find them.
 */
const named = (source: object, names: string[]) =>
  Object.fromEntries(names.map((name) => [name, (source as any)[name]]))

/** A record such as `Math`: its functions take numbers. Each is made of what is given before the engine has them all. */
export const functionsOf = (source: object, given: (value: any) => unknown = numberOf) =>
  Object.fromEntries(
    Object.entries(named(source, Object.getOwnPropertyNames(source)))
      .filter(([name]) => name !== 'prototype' && name !== 'name' && name !== 'length')
      .map(([name, value]) => [name, typeof value === 'function' ? taking(value, given) : value]),
  )

export const numbers = defineType('Number', Number, {
  // Number() is 0, but Number(undefined) is not a number, so the count of arguments decides.
  call: (...values) => (values.length ? numberOf(values[0]) : 0),
  make: (value = 0) => numberOf(value),
  own: functionsOf(Number, bare),
  of: taken(Number.prototype, 'toExponential toFixed toLocaleString toPrecision toString valueOf'),
})

export const truths = defineType('Boolean', Boolean, {
  call: (value) => Boolean(value),
  make: Boolean,
  of: taken(Boolean.prototype, 'toString valueOf'),
})

/**
 * Keeps names such as getTime, setHours, toISOString and valueOf; constructor drops out, as
 * defineType sets its own.
 */
const dateMethods = Object.getOwnPropertyNames(Date.prototype).filter((name) => /^[gstv]/.test(name))

export const dates = defineType('Date', Date, {
  call: () => String(new Date()),
  make: (...args) => {
    // A Date stays as it is, so that a copy keeps its instant. A single text goes to parseDate,
    // and several arguments go to the engine, which reads them as parts in local time.
    const given = args.map((arg) => (arg instanceof Date ? arg : bare(arg)))
    return given.length === 1 && typeof given[0] === 'string'
      ? new Date(parseDate(given[0]))
      : new (Date as any)(...given)
  },
  own: { ...functionsOf(Date), parse: plainFunction((text) => parseDate(textOf(text))) },
  of: taken(Date.prototype, dateMethods.join(' ')),
})

const textFunctions = {
  parseInt,
  parseFloat,
  isNaN,
  isFinite,
  encodeURIComponent,
  decodeURIComponent,
  encodeURI,
  decodeURI,
  escape,
  unescape,
}

export const plainFunctions = Object.fromEntries(
  Object.entries(textFunctions).map(([name, work]) => [
    name,
    taking((...args) => weighed((work as (...given: unknown[]) => unknown)(...args))),
  ]),
)

const errorTypes = [Error, TypeError, RangeError, SyntaxError, ReferenceError, URIError, EvalError]
const errorMethods: Record<string, BuiltinBody> = {
  toString: errorText,
}

export const errors = Object.fromEntries(
  errorTypes.map((native) => {
    const make = (message?: unknown) => new native(message === undefined ? undefined : textOf(message))
    return [
      native.name,
      defineType(native.name, native, { call: make, make, of: native === Error ? errorMethods : {} }),
    ]
  }),
)
