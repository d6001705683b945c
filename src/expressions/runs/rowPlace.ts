import type { Dict } from '@/core/types'
import { isRowKey } from '@/core/values'

/** The row that an event belongs to. */
export interface RowPlace {
  /** Path of the row group. */
  group: string
  index?: number
  /** The row is open in the row editor: its values are read and written there. */
  edited?: boolean
}

/** Rows move when others are removed while a script waits; so the row itself is remembered, not only its number. */
export interface RowWatch extends RowPlace {
  row?: Dict
  count: number
}

const rowKeys = (rows: unknown) => Object.keys(rows ?? {}).filter(isRowKey)

export const watchRow = (data: Dict | undefined, place: RowPlace): RowWatch => {
  const group = place.group.toLowerCase()
  const rows = data?.[group]
  return { ...place, group, row: rows?.[place.index!], count: rowKeys(rows).length }
}

/** The number of the row now; nothing when it was removed. A row that was copied has kept its number. */
export const findRow = (data: Dict | undefined, { group, index, row, count }: RowWatch): number | undefined => {
  const rows = data?.[group]
  if (!row || rows?.[index!] === row) return index
  const keys = rowKeys(rows)
  const found = keys.find((key) => rows[key] === row)
  if (found) return Number(found)
  return keys.length < count ? undefined : index
}
