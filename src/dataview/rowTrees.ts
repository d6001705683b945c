import type { Dict } from '@/core/types'

/** What the list itself writes into its rows. */
const ownMembers = new Set(['checkType', 'checkedType', 'isLoading', 'rowsIndex', 'subData'])
/** All that the server says of a row. */
export const contentOf = (row: Dict) => JSON.stringify(row, (name, value) => (ownMembers.has(name) ? undefined : value))

const withTheirChildren = (rows: Dict[]): Dict[] =>
  rows.flatMap((row) => (row.subData ? [row, ...withTheirChildren(row.subData)] : [row]))

export const tickedAmong = (rows: Dict[]): Dict[] =>
  withTheirChildren(rows).filter(({ checkType }) => checkType === true)
