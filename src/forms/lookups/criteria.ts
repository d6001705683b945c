import { recordPlace } from '@/controls/field'
import { getlookupCriteria } from '@/controls/input'
import type { CriteriaMap, FieldMeta } from '@/core/types'
import type { RowRef } from '@/expressions'
import { valueFor } from '../rowGroup'
import type { FormSession } from '../session'

/** What narrows the rows that a lookup field or row group of the form offers; a group can be part of a row. */
export const lookupCriteria = (form: FormSession, field: FieldMeta, around?: RowRef): CriteriaMap => {
  const { config, data = {}, expression } = form
  const valueAt = (path: string) => valueFor(config, data, path, around)
  return getlookupCriteria(recordPlace(data, { config: () => config, expression: () => expression, valueAt }), field)
}
