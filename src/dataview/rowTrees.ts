import type { Dict } from '@/core/types'

// Rows, and the children that stand below them. They are never changed in place: what draws them would not notice.

/** What the list itself writes into its rows. */
const ownMembers = new Set(['checkType', 'checkedType', 'isLoading', 'rowsIndex', 'subData'])
/** All that the server says of a row. */
export const contentOf = (row: Dict) => JSON.stringify(row, (name, value) => (ownMembers.has(name) ? undefined : value))

export const withTheirChildren = (rows: Dict[]): Dict[] =>
  rows.flatMap((row) => (row.subData ? [row, ...withTheirChildren(row.subData)] : [row]))

export const tickedAmong = (rows: Dict[]): Dict[] =>
  withTheirChildren(rows).filter(({ checkType }) => checkType === true)

export const unticked = (rows: Dict[]): Dict[] =>
  rows.map((row) => {
    if (row.subData) return { ...row, checkType: false, subData: unticked(row.subData) }
    return row.checkType ? { ...row, checkType: false } : row
  })

/** With another row in the place of one of them. */
export const withReplaced = (rows: Dict[], row: Dict, next: Dict): Dict[] =>
  rows.map((each) => {
    if (each === row) return next
    return each.subData ? { ...each, subData: withReplaced(each.subData, row, next) } : each
  })

export const withoutRows = (rows: Dict[], removed: (Dict | undefined)[]): Dict[] =>
  rows
    .filter((row) => !removed.includes(row))
    .map((row) => (row.subData ? { ...row, subData: withoutRows(row.subData, removed) } : row))
