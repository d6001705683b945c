import { useEffect } from 'react'
import type { Dict, FieldMeta } from '@/core/types'
import { asList } from '@/core/values'
import type { ListState, LookupList } from './lookupList'
import { useListState, useLookup } from './useLookup'

/**
 * The rows of a lookup that shows them all, without a list to open: those that came with the metadata, else they are
 * loaded when the field first shows and they are wanted.
 */
export const useRows = (item: FieldMeta, wanted = true): { rows: Dict[]; state: ListState; list: LookupList } => {
  const list = useLookup(item)
  const state = useListState(list)
  const given = asList<Dict>(item.lookupdata)
  useEffect(() => {
    if (wanted && !given.length) list.open()
  }, [list, given.length, wanted])
  return { rows: given.length ? given : state.rows, state, list }
}
