import type { Dict } from '@/core/types'
import { hasMembers, identityOf, isRecord, isRowKey, placeOfRow, rowsOf } from '@/core/values'

/** What became of a value. */
export interface Difference {
  /** The record by now: publishing puts copies in their places. */
  record: () => Dict | undefined
  name: string
  before: unknown
  after: unknown
  /** The row that stood behind the value of a lookup field. */
  choice: unknown
  /** A row that was added while it was still empty. */
  isRow: boolean
  rowsBefore: Dict[]
  rowsAfter: Dict[]
}

/** A record or list as it was, and where it stands. */
interface Seen {
  record: Dict
  was: Dict
  root: Root
  around?: Seen
  name: string
}

/** A record that is looked at with all that is in it. */
export interface Root {
  /** The record by now. */
  record: () => Dict | undefined
  /** What has numbers for names in it are rows. Elsewhere, each is a record by itself. */
  hasRows?: boolean
}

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

const look = (record: Dict, seen: Map<Dict, Seen>, root: Root, around?: Seen, name = '') => {
  if (seen.has(record)) return
  const own = { record, was: copyOf(record), root, around, name }
  seen.set(record, own)
  for (const key in record) {
    const value = record[key]
    if (typeof value === 'object' && hasMembers(value)) look(value, seen, root, own, key)
  }
}

const isListed = (value: Dict) => Array.isArray(value) || rowsOf(value).length > 0

const find = ({ root, record, around, name }: Seen): Dict | undefined => {
  if (!around) return root.record()
  const outer = find(around)
  return outer?.[isRowKey(name) ? placeOfRow(outer, identityOf(record)) : name]
}

const differenceOf = (holder: Seen, name: string, before: unknown, after: unknown): Difference => ({
  record: () => find(holder),
  name,
  before,
  after: copyOf(after),
  choice: holder.was[`${name}combo`],
  isRow: !!holder.root.hasRows && isRowKey(name) && isRecord(after),
  rowsBefore: holder.root.hasRows ? rowsOf(before) : [],
  rowsAfter: holder.root.hasRows ? rowsOf(after) : [],
})

/** Remembers records with all that is in them; gives what tells how they have changed since. */
export const differencesFrom = (roots: Root[]) => {
  const seen = new Map<Dict, Seen>()
  for (const root of roots) {
    const record = root.record()
    if (record) look(record, seen, root)
  }
  /** What stood there can have been written into before it went. */
  const asItWas = (value: unknown) => (isRecord(value) && seen.get(value)?.was) || value
  return () => {
    const differences: Difference[] = []
    const added: Difference[] = []
    // Those that are added meanwhile are looked at, too.
    seen.forEach((own) => {
      const { record, was, root, around, name } = own
      if (!hasChanged(was, record)) return
      // Of a list or group, the whole is the value.
      if (root.hasRows && around && (isListed(was) || isListed(record)))
        differences.push(differenceOf(around, name, was, record))
      else
        for (const each of Object.keys({ ...was, ...record })) {
          const [before, after] = [was[each], record[each]]
          if (before === after) continue
          // Others can come to have a place in it, too: its members are taken back one by one, then itself if it is empty.
          if (!root.hasRows && before === undefined && hasMembers(after)) {
            seen.set(after, { record: after, was: {}, root, around: own, name: each })
            added.unshift(differenceOf(own, each, before, {}))
          } else differences.push(differenceOf(own, each, asItWas(before), after))
        }
    })
    return [...differences, ...added]
  }
}
