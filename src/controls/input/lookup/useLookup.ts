import { useState } from 'react'
import type { Dict, FieldMeta } from '@/core/types'
import { usePlace } from '../../field'
import { staticRows } from './choice'
import { criteriaOf } from './criteria'
import { type LookupList, lookupList } from './lookupList'
import { loadRows, searchedMember } from './rows'

/** The list of rows that a field chooses from. It lives as long as the field is on the screen; `more` is sent as it is. */
export const useLookup = (item: FieldMeta, more?: Dict): LookupList => {
  const place = usePlace()
  const [list] = useState(() =>
    lookupList({
      ask: (search) => loadRows(place, item, search, more),
      topic: () => JSON.stringify(criteriaOf(place, item)),
      member: (mode) => searchedMember(item, mode).toLowerCase(),
      rows: staticRows(item),
    }),
  )
  return list
}

export const useListState = (list: LookupList) => list.use()
