import type { Dict } from '@/core/types'
import type { RowIdentity } from '@/core/values'

// Scripts name only a column where they want the focus, and each row has a box of it. `column` is what the form's state holds.

const rows = new WeakMap<Dict, RowIdentity>()

export const meanRow = (column: Dict, row: RowIdentity | undefined) => {
  if (row) rows.set(column, row)
  else rows.delete(column)
}

/** The row in which a script wants the focus now. */
export const rowMeant = (column: Dict | undefined): RowIdentity | undefined =>
  column?.focus === true ? rows.get(column) : undefined
