import { useEffect, useRef, useState } from 'react'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { asList } from '@/core/values'
import { usePlace } from '../../field'
import { criteriaOf } from './criteria'
import type { ListState, LookupList } from './lookupList'
import { useListState, useLookup } from './useLookup'

/** Rows that an open screen has loaded: when a script hides their field and shows it again, they are there. */
const loaded = new WeakMap<ScreenConfig, Map<string, Dict[]>>()
const rowsOf = (config: ScreenConfig) => {
  const lists = loaded.get(config) ?? new Map<string, Dict[]>()
  loaded.set(config, lists)
  return lists
}

/**
 * The rows of a lookup that shows them all, without a list to open: those that came with the metadata, else they are
 * loaded when the field first shows and they are wanted.
 */
export const useRows = (item: FieldMeta, wanted = true): { rows: Dict[]; state: ListState; list: LookupList } => {
  const place = usePlace()
  const list = useLookup(item)
  const state = useListState(list)
  const question = () => {
    const { lookupmetadataid, lookupindicatorid, filterindicatorid } = item
    return JSON.stringify([lookupmetadataid, lookupindicatorid, filterindicatorid, criteriaOf(place, item)])
  }
  const [kept] = useState(() => rowsOf(place.config()))
  const [before] = useState(() => kept.get(question()) ?? [])
  const asked = useRef('')
  const own = asList<Dict>(item.lookupdata)
  const given = own.length ? own : before
  useEffect(() => {
    if (!wanted || given.length) return
    asked.current = question()
    list.open()
  }, [list, given.length, wanted])
  useEffect(() => {
    if (state.rows.length) kept.set(asked.current, state.rows)
  }, [state.rows])
  return { rows: given.length ? given : state.rows, state, list }
}
