import { useEffect, useRef, useState } from 'react'
import type { Dict, FieldMeta } from '@/core/types'
import { keptValue } from '@/core/ui'
import { asList } from '@/core/values'
import { usePlace, useWatched } from '../../field'
import { staticRows } from './choice'
import type { LookupList, LookupState } from './lookupList'
import { narrowingOf } from './rows'
import { useListState, useLookup } from './useLookup'

/**
 * The rows of a lookup that shows them all, without a list to open: those that came with the metadata, else they are
 * loaded when the field first shows and they are wanted, and anew whenever something else narrows them.
 */
export const useLookupRows = (
  item: FieldMeta,
  wanted = true,
): { rows: Dict[]; state: LookupState; list: LookupList } => {
  const list = useLookup(item)
  const state = useListState(list)
  const config = usePlace().config()
  const narrowedTo = useWatched((place) => JSON.stringify(narrowingOf(place, item)))
  const { lookupmetadataid, lookupindicatorid, filterindicatorid } = item
  const question = JSON.stringify([lookupmetadataid, lookupindicatorid, filterindicatorid, narrowedTo])
  // When a script hides the field and shows it again, the rows that its screen has loaded are there.
  const loadedFor = (question: string) => keptValue<Dict[]>(config, `rows ${question}`, [])
  const [before] = useState(() => ({ question, rows: loadedFor(question).now() }))
  const asked = useRef('')
  // Rows of its own are all that a field offers, whatever list it names beside them.
  const own = staticRows(item) ?? (narrowedTo === '{}' ? asList<Dict>(item.lookupdata) : [])
  const given = own.length ? own : before.question === question ? before.rows : []
  useEffect(() => {
    if (!wanted || given.length) return
    asked.current = question
    list.open()
  }, [list, given.length, wanted, question])
  useEffect(() => {
    if (state.rows.length) loadedFor(asked.current).set(state.rows)
  }, [state.rows])
  const loaded = asked.current === question ? state.rows : []
  return { rows: given.length ? given : loaded, state, list }
}
