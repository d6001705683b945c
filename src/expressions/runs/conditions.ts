import type { Dict } from '@/core/types'
import { isBlank, remembered } from '@/core/values'
import { builtins, Clock, compileExpression, compileScript, inRun, offer, type Run } from '../interpreter'
import { convert, withoutEntities } from '../language'
import { findName } from './names'

/** Scripts compare texts: a record's values are given to them as the server would write them. */
const asText = (value: unknown) =>
  value === null || value === undefined ? value : typeof value === 'object' ? JSON.stringify(value) : String(value)

const texts = (values: Dict) => Object.fromEntries(Object.entries(values).map(([name, value]) => [name, asText(value)]))

/** A run that sees a record's values and the given names, and nothing of the app. */
const runOver = (values: Dict, names: Dict[], assigned?: Dict): Run => {
  const visible = assigned ? [assigned, ...names] : names
  const run: Run = {
    clock: new Clock(),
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
    again: () => runOver(values, names, assigned),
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
  try {
    const value = inRun(runOver(record, [texts(record)]), conditionFrom(text))
    return typeof value === 'function' ? undefined : value
  } catch {
    return undefined
  }
}

const checkFrom = remembered((text) => compileScript(withoutEntities(text)))

const isEmpty = offer(isBlank)

/** What a button's script has against a press on this row: a text to show, or a list or record; else false. */
export const runAdvancedCheck = (text: unknown, item: Dict | null | undefined, button: Dict): unknown => {
  if (isBlank(text) || isBlank(item)) return false
  const names = [{ item, value: button }, texts(item!), { isEmpty }, builtins]
  try {
    const objection = inRun(runOver(item!, names, {}), checkFrom(String(text)))
    return typeof objection === 'symbol' || isBlank(objection) ? false : objection
  } catch {
    return false
  }
}
