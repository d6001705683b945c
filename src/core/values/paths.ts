import type { Dict } from '../types'
import { isRecord } from './empty'
import { isRowKey } from './rowGroups'
import { lower } from './texts'

/**
 * Names that reach out of a plain record. Paths and keys come from servers, so none of them is ever followed. Behind these two
 * lies whatever a "prototype" could lead to: a record's own column may have that name.
 */
export const isUnsafeKey = (key: string) => key === '__proto__' || key === 'constructor'

/** No list is longer: going through one of a thousand million places would stop the app. */
export const longestList = 2e6

/**
 * Writes a member whose name comes from outside. Lists take items and names, but grow only so far, and no pattern takes
 * anything: it could find something for ever.
 */
export const setMember = (holder: Dict, key: string, value: unknown): void => {
  const isSpecial = Array.isArray(holder) ? key === 'length' || Number(key) >= longestList : holder instanceof RegExp
  if (!isSpecial) holder[key] = value
}

/** The parts of a dotted path. */
export const getRowsNames = (path: string) => path.split('.')

/** The last part of a field's path: the member of its record. */
export const lastName = (path: unknown) => lower(path).split('.').at(-1)!

/** The steps of a path; a row may also be written in brackets, as in "dtl[0].qty". */
export const stepsOf = (path: unknown) => {
  const text = String(path ?? '')
  return getRowsNames(text.includes('[') ? text.replace(/\[(\w+)\]/g, '.$1') : text)
}

/** The value at a dotted path such as "dtl.0.qty"; nothing when any step of it is missing. */
export const readPath = (record: unknown, path: string | number | null | undefined): any => {
  let value: unknown = record
  for (const key of stepsOf(path)) {
    if (!isRecord(value) || !Object.hasOwn(value, key)) return undefined
    value = value[key]
  }
  return value
}

/**
 * Puts a value at a dotted path, in place; missing steps become records. Servers send an empty list for a record
 * without members: a named member would be lost on it, so a record takes its place.
 */
export const writePath = <Target>(record: Target, path: string | number, value: unknown): Target => {
  const keys = stepsOf(path)
  if (!isRecord(record) || keys.some(isUnsafeKey)) return record
  const last = keys.pop() as string
  let holder: Dict = record
  keys.forEach((key, index) => {
    const next = Object.hasOwn(holder, key) ? holder[key] : undefined
    const loses = Array.isArray(next) && next.length === 0 && !isRowKey(keys[index + 1] ?? last)
    const inner: Dict = isRecord(next) && !loses ? next : {}
    if (inner !== next) setMember(holder, key, inner)
    holder = inner
  })
  setMember(holder, last, value)
  return record
}
