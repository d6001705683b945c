import { useEffect, useRef, useState } from 'react'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { asList } from '@/core/values'
import { usePlace, useWatched } from '../../field'
import type { ListState, LookupList } from './lookupList'
import { narrowingOf } from './rows'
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
 * loaded when the field first shows and they are wanted, and anew whenever something else narrows them.
 */
export const useRows = (item: FieldMeta, wanted = true): { rows: Dict[]; state: ListState; list: LookupList } => {
  const list = useLookup(item)
  const state = useListState(list)
  const kept = rowsOf(usePlace().config())
  const narrowedTo = useWatched((place) => JSON.stringify(narrowingOf(place, item)))
  const { lookupmetadataid, lookupindicatorid, filterindicatorid } = item
  const question = JSON.stringify([lookupmetadataid, lookupindicatorid, filterindicatorid, narrowedTo])
  const [before] = useState(() => ({ question, rows: kept.get(question) ?? [] }))
  const asked = useRef('')
  const own = narrowedTo === '{}' ? asList<Dict>(item.lookupdata) : []
  const given = own.length ? own : before.question === question ? before.rows : []
  useEffect(() => {
    if (!wanted || given.length) return
    asked.current = question
    list.open()
  }, [list, given.length, wanted, question])
  useEffect(() => {
    if (state.rows.length) kept.set(asked.current, state.rows)
  }, [state.rows])
  const loaded = asked.current === question || item.data ? state.rows : []
  return { rows: given.length ? given : loaded, state, list }
}
