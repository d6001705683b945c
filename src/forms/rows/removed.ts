import { globValue } from '@/core/globValue'
import type { Dict } from '@/core/types'
import { deepCopy } from '@/core/values'
import type { DetailRow } from '../types'
import { addRemoved } from './rowGroup'

/** Remembers rows that have left their group, as far as the server knows them: the next save tells it. */
export const noteRemoved = (path: string, rows: DetailRow[]) => {
  const known = rows.filter(({ rowstatemobile }) => rowstatemobile === 'true')
  if (!known.length) return
  const removed = known.map((row): DetailRow => ({ ...row, rowspath: path, rowstate: 'removed' }))
  globValue.deleteRowsArray = [...(globValue.deleteRowsArray ?? []), ...removed]
}

export const setDeleteRowsValue = (input: Dict): Dict => {
  for (const row of (globValue.deleteRowsArray ?? []) as DetailRow[]) addRemoved(input, row.rowspath!, deepCopy(row))
  return input
}
