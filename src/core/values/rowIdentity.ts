import type { Dict } from '../types'
import { rowsOf } from './rowGroups'

/**
 * Which row a record is. Numbers change when rows come and go, and records are replaced when values change or the server
 * gives the group anew: whoever works with a row for longer than a moment holds its identity. It is never sent, and no
 * script can see it.
 */
export type RowIdentity = { readonly row: unique symbol }

const identities = new WeakMap<object, RowIdentity>()

export const identityOf = (row: Dict): RowIdentity => {
  const found = identities.get(row)
  if (found) return found
  const identity = {} as RowIdentity
  identities.set(row, identity)
  return identity
}

/** The record takes the place of another one of the same row. */
export const takePlaceOf = <Row extends Dict>(old: Dict, row: Row): Row => {
  identities.set(row, identityOf(old))
  return row
}

/** The row's place in its group by now; -1 when it is gone. */
export const placeOfRow = (group: unknown, identity: RowIdentity): number =>
  rowsOf(group).findIndex((row) => identities.get(row) === identity)
