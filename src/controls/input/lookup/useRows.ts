import { useEffect, useState } from 'react'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { asList } from '@/core/values'
import { type FieldPlace, usePlace } from '../../field'
import { criteriaOf } from './criteria'
import type { ListState, LookupList } from './lookupList'
import { useListState, useLookup } from './useLookup'

/** Rows that an open screen has loaded: when a script hides their field and shows it again, they are there. */
const loaded = new WeakMap<ScreenConfig, Map<string, Dict[]>>()
const keptRows = (place: FieldPlace, item: FieldMeta) => {
  const config = place.config()
  const { lookupmetadataid, lookupindicatorid, filterindicatorid } = item
  const asked = JSON.stringify([lookupmetadataid, lookupindicatorid, filterindicatorid, criteriaOf(place, item)])
  const lists = loaded.get(config) ?? new Map<string, Dict[]>()
  loaded.set(config, lists)
  return { before: lists.get(asked) ?? [], keep: (rows: Dict[]) => void lists.set(asked, rows) }
}

/**
 * The rows of a lookup that shows them all, without a list to open: those that came with the metadata, else they are
 * loaded when the field first shows and they are wanted.
 */
export const useRows = (item: FieldMeta, wanted = true): { rows: Dict[]; state: ListState; list: LookupList } => {
  const place = usePlace()
  const list = useLookup(item)
  const state = useListState(list)
  const [{ before, keep }] = useState(() => keptRows(place, item))
  const own = asList<Dict>(item.lookupdata)
  const given = own.length ? own : before
  useEffect(() => {
    if (wanted && !given.length) list.open()
  }, [list, given.length, wanted])
  useEffect(() => {
    if (state.rows.length) keep(state.rows)
  }, [state.rows])
  return { rows: given.length ? given : state.rows, state, list }
}
