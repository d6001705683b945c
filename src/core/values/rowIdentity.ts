import type { Dict } from '../types'
import { isEmpty, isRecord } from './empty'
import { deepCopy, groupsOf } from './records'
import { remembered } from './remembered'
import { isRowKey, rowsOf } from './rowGroups'

/**
 * Which row a record is. Numbers change when rows come and go, and records are replaced when values change or the server
 * gives the group anew: whoever works with a row for longer than a moment holds its identity. It is never sent, and no
 * script can see it.
 */
export interface RowIdentity {
  /** The record that was known as the row last. */
  readonly record: Dict
}

interface Known extends RowIdentity {
  record: Dict
  /** Where the row was found last. */
  at: number
  /** The row is itself, whatever it looks like. */
  isOwn?: boolean
  hasLeft?: boolean
  /** It has turned out to be this row, which was there before. */
  is?: Known
}

const identities = new WeakMap<object, Known>()

const known = (row: Dict): Known => {
  let identity = identities.get(row)
  if (!identity) identities.set(row, (identity = { record: row, at: -1 }))
  while (identity.is) identity = identity.is
  return identity
}

const know = (row: Dict, identity: Known) => {
  identities.set(row, identity)
  identity.record = row
}

export const identityOf = (row: Dict): RowIdentity => known(row)

/** A row that begins now. */
export const newRow = <Row extends Dict>(row: Row): Row => {
  known(row).isOwn = true
  return row
}

/** The record takes the place of another one of the same row. */
export const takePlaceOf = <Row extends Dict>(old: Dict, row: Row): Row => {
  know(row, known(old))
  return row
}

/** A copy to work on; it is the same row. */
export const copyOfRow = <Row extends Dict>(row: Row): Row => {
  const copy = deepCopy(row)
  identities.set(copy, known(row))
  return copy
}

/** The user has taken the row away: another that looks like it is another. */
export const leaveGroup = (row: Dict) => {
  known(row).hasLeft = true
}

/** The row's place in its group by now; -1 when it is gone. */
export const placeOfRow = (group: unknown, { record }: RowIdentity): number => {
  if (!isRecord(group)) return -1
  const identity = known(record)
  const isHere = (key: string | number) => isRecord(group[key]) && known(group[key]) === identity
  if (isHere(identity.at)) return identity.at
  const found = Object.keys(group).find((key) => isRowKey(key) && isHere(key))
  if (found !== undefined) identity.at = Number(found)
  return found === undefined ? -1 : identity.at
}

const textOf = (value: unknown) => (isRecord(value) ? JSON.stringify(value) : String(value ?? ''))

/** What the server knows the row by, or what it was picked from. */
const keyOf = ({ id, checkid }: Dict) => (isEmpty(id) ? textOf(checkid) : `id ${id}`)

const valuesOf = (names: string[], row: Dict) => names.map((name) => textOf(row[name])).join('\n')

/** Finds rows again that the server or a script gives anew: by their key, else by their values. */
const finderOf = (missing: Known[]) => {
  const found = new Set<Known>()
  const byKey = groupsOf(missing, ({ record }) => keyOf(record))
  const byValues = remembered((list: string) =>
    groupsOf(byKey.get('') ?? [], ({ record }) => valuesOf(list.split('\n'), record)),
  )
  const withValuesOf = (row: Dict) => {
    const names = Object.keys(row).filter((name) => name !== 'rowsIndex')
    return byValues(names.join('\n')).get(valuesOf(names, row))
  }
  return (row: Dict, at: number): Known | undefined => {
    const same = (keyOf(row) && byKey.get(keyOf(row))) || withValuesOf(row) || []
    const left = same.filter((identity) => !found.has(identity))
    const identity = left.find((each) => each.at === at) ?? left[0]
    if (identity) found.add(identity)
    return identity
  }
}

const groups = new WeakMap<object, Map<string, Known[]>>()

/**
 * Gives the rows of a group their identities; those that have come in the place of others are known again. The group is the
 * owner's one with this name.
 */
export const recogniseRows = (owner: object, name: string, group: unknown) => {
  const rows = rowsOf(group)
  // Groups are emptied before they are filled: the rows of before are still awaited then.
  if (!rows.length) return
  const ofOwner = groups.get(owner) ?? new Map<string, Known[]>()
  const now = rows.map(known)
  if (now.some(({ isOwn }) => !isOwn)) {
    const here = new Set(now)
    const find = finderOf((ofOwner.get(name) ?? []).filter((identity) => !identity.hasLeft && !here.has(identity)))
    now.forEach((identity, at) => {
      const before = identity.isOwn ? undefined : find(rows[at], at)
      if (before) {
        identity.is = before
        know(rows[at], before)
        now[at] = before
      }
    })
  }
  now.forEach((identity, at) => {
    identity.at = at
    identity.isOwn = true
  })
  groups.set(owner, ofOwner.set(name, now))
}
