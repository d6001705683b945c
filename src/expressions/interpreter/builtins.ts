import { changeable } from './calls'

const copyOf = (source: object) =>
  Object.freeze(Object.fromEntries(Object.getOwnPropertyNames(source).map((name) => [name, (source as any)[name]])))

const { keys, values, entries, fromEntries, is } = Object
/** Without the doors to prototypes and property definitions. */
const objects = Object.freeze(
  Object.assign((value: unknown) => Object(value), {
    ...{ keys, values, entries, fromEntries, is },
    assign: (target: object, ...sources: object[]) => Object.assign(changeable(target), ...sources),
  }),
)

const log = (...values: unknown[]) => {
  if (__DEV__) console.log(...values)
}

/** What the language itself offers to scripts. */
export const builtins: Readonly<Record<string, unknown>> = {
  ...{ Array, String, Number, Boolean, Date, RegExp, Promise, Map, Set, Error, TypeError, RangeError },
  ...{ parseInt, parseFloat, isNaN, isFinite, NaN: Number.NaN, Infinity: Number.POSITIVE_INFINITY },
  ...{ encodeURIComponent, decodeURIComponent, encodeURI, decodeURI },
  Object: objects,
  Math: copyOf(Math),
  JSON: copyOf(JSON),
  console: Object.freeze({ log, info: log, warn: log, error: log }),
}
