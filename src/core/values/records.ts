import { globValue } from '../globValue'
import type { Dict, FieldMeta } from '../types'
import { isEmpty, isObject, isRecord } from './empty'
import { isUnsafeKey, setMember } from './paths'
import { isRowKey, removedFrom, setRemoved } from './rowGroups'

/** The members' values in key order, numbered keys first. A list stays, and so does an empty value. */
export function objectToArray<Item = any>(value: Item[] | Dict<Item>): Item[]
export function objectToArray<Item = any>(value: Item[] | Dict<Item> | null | undefined): Item[] | null | undefined
export function objectToArray(value: any) {
  return isEmpty(value) || Array.isArray(value) ? value : Object.values(value)
}

/** The same for the members under whole numbers only: the rows of a group, without what belongs to the group. */
export function objectToArrayWithoutKey<Item = any>(value: Item[] | Dict<Item>): Item[]
export function objectToArrayWithoutKey<Item = any>(
  value: Item[] | Dict<Item> | null | undefined,
): Item[] | null | undefined
export function objectToArrayWithoutKey(value: any) {
  if (isEmpty(value) || Array.isArray(value)) return value
  return Object.keys(value)
    .filter(isRowKey)
    .map((key) => value[key])
}

/** Always a list, for callers that only want to walk over it. */
export const asList = <Item = any>(value: Item[] | Dict<Item> | null | undefined): Item[] =>
  isRecord(value) ? objectToArray(value) : []

/** The records in what should be a list of them. */
export const recordsIn = (value: unknown): Dict[] => asList(value as Dict[]).filter(isObject)

/** A record or list. Dates, files and the like are values as a whole. */
export const hasMembers = (value: unknown): value is Dict => {
  if (!isRecord(value)) return false
  const prototype = Object.getPrototypeOf(value)
  return Array.isArray(value) || !prototype || !Object.getPrototypeOf(prototype)
}

/** A copy that shares no record or list with the original; dates, files and functions stay the same ones. */
export const deepCopy = <Value>(value: Value): Value => {
  if (Array.isArray(value)) return value.map(deepCopy) as Value
  if (!hasMembers(value)) return value
  const copy: Dict = {}
  for (const key of Object.keys(value)) if (!isUnsafeKey(key)) copy[key] = deepCopy((value as Dict)[key])
  setRemoved(copy, removedFrom(value))
  return copy as Value
}

/** Merges the source into the target, in place. Empty members of the source change nothing. */
export const mergeJsonObjs = (target: any, source: any): any => {
  if (!isObject(source)) return target
  if (!isObject(target)) return source
  for (const [key, value] of Object.entries(source)) {
    if (isUnsafeKey(key) || isEmpty(value)) continue
    if (isObject(value)) setMember(target, key, mergeJsonObjs(target[key], value))
    else if (!isObject(target[key])) setMember(target, key, value)
  }
  return target
}

const lowerCased = (value: unknown) => String(value).toLowerCase()

/** Keys of the members whose named member, lower-cased, is the value; the value is compared as it is written. */
export const searchJsonValue = (record: any, name: string, value: unknown): string[] =>
  Object.keys(record ?? {}).filter((key) => {
    const found = record[key]?.[name]
    return !isEmpty(found) && lowerCased(found) === String(value)
  })

export const searchJsonValueGet = <Item extends Dict>(list: Item[], name: string, value: unknown): Item[] =>
  asList(list).filter((item) => !isEmpty(item?.[name]) && lowerCased(item[name]) === lowerCased(value))

/** What a table has under a name that came from outside: "constructor" and the like are in none. */
export const ownMember = <Value>(table: Readonly<Dict<Value>>, name: unknown): Value | undefined => {
  const key = String(name ?? '')
  return Object.hasOwn(table, key) ? table[key] : undefined
}

/** Items with the same key together, under that key. Any text may be one: "constructor" is a name like others. */
export const groupsOf = <Item>(list: Item[], keyOf: (item: Item) => unknown): Map<string, Item[]> => {
  const groups = new Map<string, Item[]>()
  for (const item of list) {
    const key = String(keyOf(item))
    const group = groups.get(key)
    if (group) group.push(item)
    else groups.set(key, [item])
  }
  return groups
}

/** The same as a record, for scripts and configurations. */
export const _groupBy = <Item>(list: Item[], keyOf: (item: Item) => unknown): Dict<Item[]> =>
  Object.fromEntries(groupsOf(list, keyOf))

/** Takes from a list answer what is not a row: sums, paging, and whatever else a server writes beside its numbered rows. */
export const removeAggregate = (result: any) => {
  if (isObject(result) && ['aggregatecolumns', 'paging', '0'].some((name) => name in result))
    for (const key of Object.keys(result)) if (!isRowKey(key)) delete result[key]
  return result
}

/** The lookup field of the open form that chooses from this list; the last one wins. */
export const getLookupFieldMetaID = (id: unknown): FieldMeta | '' =>
  asList<FieldMeta>(globValue.mainConfig?.comboFields).findLast(
    (field) => String(field?.lookupmetadataid) === String(id) && !isEmpty(field.valuefield),
  ) ?? ''
