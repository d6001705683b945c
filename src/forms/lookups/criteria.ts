import { recordPlace } from '@/controls/field'
import { getlookupCriteria } from '@/controls/input'
import type { CriteriaMap, FieldMeta } from '@/core/types'
import type { FormSession } from '../session'

/** What narrows the rows that a lookup field or row group of the form offers. */
export const lookupCriteria = (form: FormSession, field: FieldMeta): CriteriaMap => {
  const place = recordPlace(form.data ?? {}, { config: () => form.config, expression: () => form.expression })
  return getlookupCriteria(place, field)
}
