import type { Dict } from '../types'
import { isEmpty, isRecord } from './empty'
import { deepCopy, groupsOf } from './records'
import { remembered } from './remembered'
import { isRowKey, rowsOf } from './rowGroups'

/**
 * Which row a record is. Numbers change when rows come and go, and records are replaced when values change or the server
 * gives the group anew: code that works with a row for longer than a moment holds its identity. It is never sent, and no
 * script can see it.
 */
export interface RowIdentity {
  /** The record that was known as the row last. */
  readonly record: Dict
  /** What a save has sent of the row while it was new. */
  readonly saved?: Dict
}

interface Identity extends RowIdentity {
  record: Dict
  /** Where the row was found last. */
  at: number
  /** Never matched to an older row by id or values. */
  isFinal?: boolean
  isRemoved?: boolean
  saved?: Dict
  /** Merged into this identity: follow the link. */
  mergedInto?: Identity
}

const identities = new WeakMap<object, Identity>()

const identify = (row: Dict): Identity => {
  let identity = identities.get(row)
  if (!identity) identities.set(row, (identity = { record: row, at: -1 }))
  while (identity.mergedInto) identity = identity.mergedInto
  return identity
}

const assign = (row: Dict, identity: Identity) => {
  identities.set(row, identity)
  identity.record = row
}

export const identityOf = (row: Dict): RowIdentity => identify(row)

/** Most records that scripts work with are no rows. */
export const hasIdentity = (record: object) => identities.has(record)

/** Rows are known again later: then two identities have become one. */
export const isSameRow = (one: RowIdentity | undefined, other: RowIdentity | undefined): boolean =>
  one === other || (!!one && !!other && identify(one.record) === identify(other.record))

/** A row that begins now. */
export const newRow = <Row extends Dict>(row: Row): Row => {
  identify(row).isFinal = true
  return row
}

/** The record takes the place of another one of the same row. */
export const withIdentityOf = <Row extends Dict>(old: Dict, row: Row): Row => {
  assign(row, identify(old))
  return row
}

const shareIdentity = (row: Dict, copy: Dict) => {
  identities.set(copy, identify(row))
  for (const [name, group] of Object.entries(row)) {
    if (!isRecord(group)) continue
    for (const [key, part] of Object.entries(group)) {
      if (isRowKey(key) && isRecord(part)) shareIdentity(part, copy[name][key])
    }
  }
}

/** A copy to work on; it is the same row, and so are the rows within it. */
export const copyOfRow = <Row extends Dict>(row: Row): Row => {
  const copy = deepCopy(row)
  shareIdentity(row, copy)
  return copy
}

const copied = new WeakMap<object, Dict>()
/** A script copies a row. It may put the copy in its place, by then with other values. */
export const noteCopy = (copy: object, row: Dict) => {
  const source = identities.get(row)?.isFinal ? row : copied.get(row)
  if (source) copied.set(copy, source)
}

/** The user has taken the row away: another that looks like it is another. */
export const markRemoved = (row: Dict) => {
  identify(row).isRemoved = true
}

/** The server has got a new row like this: whatever becomes of it here, it is known again when it comes back with an id. */
export const markSaved = (row: Dict, saved?: Dict) => {
  identify(row).saved = saved
}

/** The row's place in its group by now; -1 when it is gone. */
export const placeOfRow = (group: unknown, { record }: RowIdentity): number => {
  if (!isRecord(group)) return -1
  const identity = identify(record)
  const isHere = (key: string | number) => isRecord(group[key]) && identify(group[key]) === identity
  // Where a row has come or gone, those behind it have moved by one.
  const near = [identity.at, identity.at - 1, identity.at + 1].find(isHere)
  if (near !== undefined) return (identity.at = near)
  const found = Object.keys(group).find((key) => isRowKey(key) && isHere(key))
  if (found !== undefined) identity.at = Number(found)
  return found === undefined ? -1 : identity.at
}

const textOf = (value: unknown) => (isRecord(value) ? JSON.stringify(value) : String(value ?? ''))

/** What the server knows the row by, or what it was picked from. */
const keyOf = ({ id, checkid }: Dict) => (isEmpty(id) ? textOf(checkid) : `id ${id}`)

const valuesOf = (names: string[], row: Dict) => names.map((name) => textOf(row[name])).join('\n')

/** Rows that were typed get these when they are saved. */
const givenLater = ['rowsIndex', 'id', 'rowstatemobile']
/** Servers write amounts and days in their own way: "5" as "5.00", "2026-12-24" with a time. */
const saysSame = (typed: string, given: string) =>
  typed === given ||
  (given !== '' && Number(typed) === Number(given)) ||
  (/^\d{4}-\d\d-\d\d$/.test(typed) && given.startsWith(`${typed} `))

/** All that the typed row says is in the one that the server gives. */
export const isSavedAs = (typed: Dict, row: Dict) =>
  Object.entries(typed).every(
    ([name, value]) =>
      isEmpty(value) || isRecord(value) || givenLater.includes(name) || saysSame(textOf(value), textOf(row[name])),
  )

/** Finds rows again that the server or a script gives anew: by their key, as copies, else by their values. */
const finderOf = (missing: Identity[]) => {
  const found = new Set<Identity>()
  const byKey = groupsOf(missing, ({ record }) => keyOf(record))
  const byValues = remembered((list: string) =>
    groupsOf(byKey.get('') ?? [], ({ record }) => valuesOf(list.split('\n'), record)),
  )
  const withValuesOf = (row: Dict) => {
    const names = Object.keys(row).filter((name) => !givenLater.includes(name))
    const alike = byValues(names.join('\n')).get(valuesOf(names, row))
    return keyOf(row) ? alike?.filter(({ record }) => isSavedAs(record, row)) : alike
  }
  const saved = missing.filter((identity) => identity.saved)
  const savedAs = (row: Dict) => {
    const same = saved.find((identity) => !found.has(identity) && isSavedAs(identity.saved!, row))
    return same && [same]
  }
  const copyOf = (row: Dict) => {
    const source = copied.get(row)
    return source && missing.filter((identity) => identity === identify(source))
  }
  return (row: Dict, at: number): Identity | undefined => {
    const same = (keyOf(row) && (byKey.get(keyOf(row)) ?? savedAs(row))) || copyOf(row) || withValuesOf(row) || []
    const left = same.filter((identity) => !found.has(identity))
    const identity = left.find((each) => each.at === at) ?? left[0]
    if (identity) found.add(identity)
    return identity
  }
}

const groups = new WeakMap<object, Map<string, Identity[]>>()

/**
 * Gives the rows of a group their identities; those that have come in the place of others are known again. The group is the
 * owner's one with this name. `awaitsMore`: others of its rows are still to come, and have to be known again then.
 */
export const recogniseRows = (owner: object, name: string, group: unknown, awaitsMore = false) => {
  const rows = rowsOf(group)
  // Groups are emptied before they are filled: the rows of before are still awaited then.
  if (!rows.length) return
  const ofOwner = groups.get(owner) ?? new Map<string, Identity[]>()
  const now = rows.map(identify)
  if (now.some(({ isFinal }) => !isFinal)) {
    const here = new Set(now)
    const find = finderOf((ofOwner.get(name) ?? []).filter((identity) => !identity.isRemoved && !here.has(identity)))
    now.forEach((identity, at) => {
      const before = identity.isFinal ? undefined : find(rows[at], at)
      if (before) {
        identity.mergedInto = before
        assign(rows[at], before)
        now[at] = before
      }
    })
  }
  now.forEach((identity, at) => {
    identity.at = at
    identity.isFinal = true
  })
  const here = new Set(now)
  const awaited = awaitsMore ? (ofOwner.get(name) ?? []).filter((identity) => !here.has(identity)) : []
  groups.set(owner, ofOwner.set(name, [...now, ...awaited]))
}
