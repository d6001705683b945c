import { type FieldPlace, fieldName, fieldPath, recordPlace } from '@/controls/field'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { asList, identityOf, lower } from '@/core/values'
import { findRow, type RowRef } from '@/expressions'
import { groupOver, numberedPlace, rowsOf, valueFor } from '../rowGroup'

/** What the list of an indicator's lookup follows: it names members of its own record, or else of the form. */
export const followedByIndicator = (field: FieldMeta): string[] => {
  const around = fieldPath(field).slice(0, -fieldName(field).length)
  const names = asList<Dict>(field.mapcriteria).map(({ srccolumnname }) => lower(srccolumnname))
  return names.flatMap((name) => [name, around + name])
}

/** What a form has, or will have once it is open. */
export interface FormContent {
  config: ScreenConfig
  data: Dict
  expression?: Dict
}

/** A field where it has a value: in the form, or in one of its rows. */
export interface FieldInRecord {
  field: FieldMeta
  row?: RowRef
  place: FieldPlace
}

/** All rows of a group, which can be parts of other rows; of a row that has changed, only that one and its parts. */
const rowsAt = (form: FormContent, group: string, changed?: RowRef): RowRef[] => {
  for (let own = changed; own; own = own.around) if (own.group === group) return [own]
  const outer = groupOver(form.config, group)
  const places = outer ? rowsAt(form, outer, changed) : [undefined]
  return places.flatMap((around) =>
    rowsOf(valueFor(form.config, form.data, group, around)).map((row) => ({ group, row: identityOf(row), around })),
  )
}

/** The form as a field finds it, or one of its rows. */
export const fieldPlaceIn = (form: FormContent, row?: RowRef): FieldPlace => {
  const { config } = form
  const common = { config: () => config, expression: () => form.expression }
  const valueAt = (path: string) => valueFor(config, form.data, path, row)
  if (!row) return recordPlace({}, { ...common, valueAt, record: () => form.data })
  return recordPlace(
    {},
    {
      ...common,
      valueAt,
      kind: 'groupRow',
      pathOf: (each) => fieldPath(each).slice(row.group.length + 1),
      record: () => findRow(config, form.data, row) ?? {},
      row: numberedPlace(config, form.data, row),
    },
  )
}

/** Each record of the form in which the field has a value of its own. */
export const placesOf = (form: FormContent, field: FieldMeta, changed?: RowRef): FieldInRecord[] => {
  const group = groupOver(form.config, fieldPath(field))
  const rows = group ? rowsAt(form, group, changed) : [undefined]
  return rows.map((row) => ({ field, row, place: fieldPlaceIn(form, row) }))
}
