import { plainFunction } from './types/define'
import { json } from './types/json'
import { lists } from './types/lists'
import { dates, errors, functionsOf, numbers, plainFunctions, truths } from './types/numbers'
import { patterns } from './types/patterns'
import { promises } from './types/promises'
import { functions, maps, records, sets } from './types/records'
import { texts } from './types/texts'
import { admitKind, standFor } from './world'

// What else the engine has for everybody is nothing for scripts.
const nothing = Object.freeze({})
for (const type of [Symbol, WeakMap, WeakSet, Object.getPrototypeOf(Uint8Array)]) standFor(type.prototype, nothing)
// Files come as these.
for (const type of [ArrayBuffer, Uint8Array]) {
  standFor(type.prototype, nothing)
  admitKind(type.prototype)
}

const log = plainFunction((...values) => {
  if (__DEV__) console.log(...values)
})

/** What the language itself offers to scripts. */
export const builtins: Readonly<Record<string, unknown>> = {
  Array: lists,
  String: texts,
  Number: numbers,
  Boolean: truths,
  Date: dates,
  RegExp: patterns,
  Promise: promises,
  Object: records,
  Function: functions,
  Map: maps,
  Set: sets,
  ...errors,
  ...plainFunctions,
  NaN: Number.NaN,
  Infinity: Number.POSITIVE_INFINITY,
  Math: standFor(Math, Object.freeze(functionsOf(Math))),
  JSON: standFor(JSON, json),
  console: Object.freeze({ log, info: log, warn: log, error: log }),
}
