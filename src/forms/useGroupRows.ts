import { useMemo } from 'react'
import { useWatched } from '@/controls/field'
import type { Dict, FieldMeta } from '@/core/types'
import { readPath } from '@/core/values'
import { rowsOf } from './rowGroup'
import type { DetailRow } from './types'

/** The rows of a group, in order. The component is drawn again when rows come, go or are replaced, not when a value changes. */
export const useGroupRows = (group: FieldMeta): DetailRow[] => {
  const rows = useWatched(
    (place) => ({ ...rowsOf(readPath(place.record(), place.pathOf(group))) }) as unknown as Dict<DetailRow>,
  )
  return useMemo(() => Object.values(rows).filter(({ rowstate }) => rowstate !== 'removed'), [rows])
}
