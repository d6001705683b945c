import { useEffect, useRef, useState } from 'react'
import { screenTicket } from '@/core/screenTicket'
import type { Dict, FieldMeta } from '@/core/types'
import { keptValue } from '@/core/ui'
import { asList } from '@/core/values'
import { usePlace, useWatched } from '../../field'
import { choiceValue, chosenRows, isMulti, rowOfChoice, staticRows } from './choice'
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
  const place = usePlace()
  const config = place.config()
  const narrowedTo = useWatched((place) => JSON.stringify(narrowingOf(place, item)))
  const { lookupmetadataid, lookupindicatorid, filterindicatorid } = item
  const question = JSON.stringify([lookupmetadataid, lookupindicatorid, filterindicatorid, narrowedTo])
  // Rows of its own are all that a field offers, whatever list it names beside them.
  const own = staticRows(item)
  const came = narrowedTo === '{}' ? asList<Dict>(item.lookupdata) : []
  // When a script hides the field and shows it again, the rows that its screen has loaded are there.
  const loadedFor = (question: string) =>
    keptValue(config, `rows ${question}`, { rows: [] as Dict[], ticket: screenTicket() })
  const [before] = useState(() => {
    const loaded = loadedFor(question)
    loaded.set(loaded.now())
    const { rows, ticket } = loaded.now()
    // Who comes back to a form may have added one meanwhile: the rows stand there until the new ones have come.
    return { question, rows, isOld: place.kind !== 'criteria' && ticket !== screenTicket() }
  })
  const given = own ?? (before.question === question && before.rows.length ? before.rows : came)
  const asked = useRef('')
  useEffect(() => {
    if (!wanted || (given.length && (own || !before.isOld))) return
    asked.current = question
    list.open()
  }, [list, given.length, wanted, question])
  useEffect(() => {
    if (state.rows.length) loadedFor(asked.current).set({ rows: state.rows, ticket: screenTicket() })
  }, [state.rows])
  const loaded = asked.current === question ? state.rows : []
  const rows = loaded.length ? loaded : given
  // One of several choices that is offered no more can be seen and given back all the same.
  const ids = new Set(rows.map((row) => String(choiceValue(row, item))))
  const others = rows.length && isMulti(item) ? chosenRows(place, item).filter(({ id }) => !ids.has(String(id))) : []
  return { rows: [...rows, ...others.map((choice) => rowOfChoice(choice, item))], state, list }
}
