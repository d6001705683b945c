import type { Dict } from '../types'
import { deepCopy, isObject, isRecord, isRowKey, isUnsafeKey, mergeJsonObjs, setMember } from '../values'

/**
 * Marks the rows of a loaded group as the server's, which the next save needs to report removed ones, and gives each
 * the members that the server sent once for the whole group.
 */
export const setRowsDefualtValue1 = <Group extends Dict>(group: Group): Group => {
  const members: Dict = group
  const named = Object.keys(members).filter((key) => !isRowKey(key) && !isUnsafeKey(key))
  for (const key of named) if (isRecord(members[key])) setRowsDefualtValue1(members[key])
  for (const key of Object.keys(members).filter(isRowKey)) {
    const row = members[key]
    if (!isRecord(row)) continue
    row.rowstatemobile = 'true'
    // A row can have rows of its own.
    for (const member of Object.values(row)) if (isRecord(member)) setRowsDefualtValue1(member)
    for (const name of named) {
      // Each row gets its own copy: what the user changes in one row must not change the others.
      if (isObject(row[name]) && isObject(members[name])) mergeJsonObjs(row[name], deepCopy(members[name]))
      else if (!isObject(row[name])) setMember(row, name, deepCopy(members[name]))
    }
  }
  return group
}

/** Prepares every row group of a record that was loaded from the server, in place. */
export const setRowsDefualtValue = <Data>(data: Data): Data => {
  if (isRecord(data)) for (const member of Object.values(data)) if (isRecord(member)) setRowsDefualtValue1(member)
  return data
}

/** A group's own members, without its rows. */
export const getobjectValues = (group: Dict): Dict =>
  Object.fromEntries(
    Object.entries(group)
      .filter(([key]) => !isRowKey(key))
      .map(([key, value]) => [key, setRowsDefualtValue(value)]),
  )
