import type { Dict } from '@/core/types'
import { isBlank, isBlankForScripts, remembered } from '@/core/values'
import {
  Budget,
  builtins,
  Clock,
  compileExpression,
  compileScript,
  Halt,
  inRun,
  offerLight,
  type Run,
} from '../interpreter'
import { convert, withoutEntities } from '../language'
import { findName } from './names'

/** Scripts compare texts: a record's values are given to them as the server would write them. */
const asText = (value: unknown) => {
  if (value === null || value === undefined) return value
  try {
    return typeof value === 'object' ? JSON.stringify(value) : String(value)
  } catch {
    return undefined
  }
}

const texts = (values: Dict) => Object.fromEntries(Object.entries(values).map(([name, value]) => [name, asText(value)]))

/** A list asks for one row after another: what never ends must not take its time again for each of them. */
const budget = new Budget(1 / 40)
const endless = new WeakSet<() => unknown>()

/** What a text gives over a record; nothing when it fails. */
const evaluated = (work: () => unknown, run: Run): unknown => {
  if (endless.has(work)) return undefined
  try {
    const value = inRun(run, work)
    if (value instanceof Promise) run.clock.stop(new Halt('A condition can not wait'))
    return value
  } catch (error) {
    if (error instanceof Halt) endless.add(work)
    return undefined
  }
}

/** A run that sees a record's values and the given names, and nothing of the app. */
const runOver = (values: Dict, names: Dict[], assigned?: Dict): Run => {
  const visible = assigned ? [assigned, ...names] : names
  const run: Run = {
    clock: new Clock(budget),
    read: (name, use) => {
      const found = findName(visible, name, () => true)
      if (!found && use !== 'type') throw new ReferenceError(`${name} is not defined`)
      return found?.record[found.name]
    },
    write: (name, value) => {
      if (!assigned) throw new TypeError(`${name} can not be changed here`)
      assigned[name] = value
    },
    declare: (given) => {
      for (const name of given) run.write(name, undefined)
    },
    share: () => {},
    // Bracketed paths: "globValue.data.amount".
    holder: (root, [first, ...keys]) =>
      root === 'globValue' && first === 'data'
        ? keys.slice(0, -1).reduce<any>((record, key) => record?.[key], values)
        : undefined,
    settle: () => undefined,
    forLater: () => runOver(values, names, assigned),
  }
  return run
}

/** Names are written in any letter case; texts in single quotes keep theirs. */
const lowered = (text: string) =>
  text.replace(/'[^']*'|[^']+/g, (part) => (part[0] === "'" ? part : part.toLowerCase()))

const conditionFrom = remembered((text) => {
  try {
    return compileExpression(convert(lowered(text), { prefix: 'globValue.data.' }))
  } catch {
    return () => undefined
  }
})

/**
 * The value of a condition over a record: names and bracketed paths are its members. One that can not be evaluated does
 * not hold.
 */
export const evaluateCondition = (text: string, values: Dict | null | undefined): unknown => {
  const record = values ?? {}
  const value = evaluated(conditionFrom(text), runOver(record, [texts(record)]))
  return typeof value === 'function' ? undefined : value
}

const checkFrom = remembered((text) => {
  try {
    return compileScript(withoutEntities(text))
  } catch {
    return () => undefined
  }
})

const isEmpty = offerLight(isBlankForScripts)

/** What a button's script has against a press on this row: a text to show, or a list or record; else false. */
export const runAdvancedCheck = (text: unknown, item: Dict | null | undefined, button: Dict): unknown => {
  if (isBlank(text) || isBlank(item)) return false
  const names = [{ item, value: button }, texts(item!), { isEmpty }, builtins]
  const objection = evaluated(checkFrom(String(text)), runOver(item!, names, {}))
  return typeof objection === 'symbol' || isBlankForScripts(objection) ? false : objection
}
