import type { Dict } from '@/core/types'
import { identityOf, isRecord, isRowKey, placeOfRow, rowsOf } from '@/core/values'

/** What became of a value. */
export interface ValueChange {
  /** The record by now: publishing puts copies in their places. */
  record: () => Dict | undefined
  name: string
  before: unknown
  after: unknown
  /** The row that stood behind the value of a lookup field. */
  choice: unknown
  rowsBefore: Dict[]
  rowsAfter: Dict[]
}

/** A record or list as it was, and where it stands. */
interface Seen {
  record: Dict
  was: Dict
  around?: Seen
  name: string
}

/** The bytes of a file are no members. */
const hasMembers = (value: unknown): value is Dict => isRecord(value) && !ArrayBuffer.isView(value)

export const copyOf = <Value>(value: Value): Value =>
  Array.isArray(value) ? ([...value] as Value) : hasMembers(value) ? { ...value } : value

const hasChanged = (was: Dict, now: Dict): boolean => {
  let count = 0
  for (const name in now) {
    if (now[name] !== was[name]) return true
    count++
  }
  for (const _ in was) count--
  return count !== 0
}

/** A list or record that was written into since is another one. */
export const isSame = (one: unknown, other: unknown): boolean =>
  one === other || (hasMembers(one) && hasMembers(other) && !hasChanged(one, other))

const look = (record: Dict, seen: Map<Dict, Seen>, around?: Seen, name = '') => {
  if (seen.has(record)) return
  const own = { record, was: copyOf(record), around, name }
  seen.set(record, own)
  for (const key in record) {
    const value = record[key]
    if (typeof value === 'object' && hasMembers(value)) look(value, seen, own, key)
  }
}

const isListed = (value: Dict) => Array.isArray(value) || rowsOf(value).length > 0

/** Remembers a record with all that is in it; gives what tells how it has changed since. */
export const changesFrom = (whole: () => Dict) => {
  const seen = new Map<Dict, Seen>()
  look(whole(), seen)
  const find = ({ record, around, name }: Seen): Dict | undefined => {
    if (!around) return whole()
    const outer = find(around)
    return outer?.[isRowKey(name) ? placeOfRow(outer, identityOf(record)) : name]
  }
  const change = (holder: Seen, name: string, before: unknown, after: unknown): ValueChange => ({
    record: () => find(holder),
    name,
    before,
    after: copyOf(after),
    choice: holder.was[`${name}combo`],
    rowsBefore: rowsOf(before),
    rowsAfter: rowsOf(after),
  })
  /** What stood there can have been written into before it went. */
  const asItWas = (value: unknown) => (isRecord(value) && seen.get(value)?.was) || value
  return () => {
    const changes: ValueChange[] = []
    seen.forEach((own) => {
      const { record, was, around, name } = own
      if (!hasChanged(was, record)) return
      // Of a list or group, the whole is the value.
      if (around && (isListed(was) || isListed(record))) changes.push(change(around, name, was, record))
      else
        for (const each of Object.keys({ ...was, ...record }))
          if (was[each] !== record[each]) changes.push(change(own, each, asItWas(was[each]), record[each]))
    })
    return changes
  }
}
