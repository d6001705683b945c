import { recordPlace } from '@/controls/field'
import { getlookupCriteria } from '@/controls/input'
import { globValue } from '@/core/globValue'
import type { CriteriaMap, FieldMeta } from '@/core/types'

/** What narrows the rows that a lookup field or row group of the open form offers. */
export const lookupCriteria = (field: FieldMeta): CriteriaMap => {
  const place = recordPlace(globValue.data ?? {}, {
    config: () => globValue.mainConfig ?? {},
    expression: () => globValue.expression,
  })
  return getlookupCriteria(place, field)
}
