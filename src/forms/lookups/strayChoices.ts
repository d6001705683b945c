import { type FieldPlace, fieldName, fieldPath, readField, recordPlace, writeValues } from '@/controls/field'
import { chosenRows, chosenValues, criteriaOf, isMulti, loadRows, pageSize } from '@/controls/input'
import type { Dict, FieldMeta } from '@/core/types'
import { asList, equals, identityOf, isEmpty, lower, readPath, remembered } from '@/core/values'
import { findRow, type RowPlace } from '@/expressions'
import { groupPath, numberedPlace, rowGroupAt, rowsOf } from '../rowGroup'
import type { FormSession } from '../session'

/** A lookup field where it has a value: in the form, or in one of its rows. */
interface Choice {
  field: FieldMeta
  row?: RowPlace
  place: FieldPlace
}

const choicesOf = (form: FormSession, field: FieldMeta, changed?: RowPlace): Choice[] => {
  const common = { config: () => form.config, expression: () => form.expression }
  const group = rowGroupAt(form.config, fieldPath(field).split('.').slice(0, -1).join('.'))
  if (!group) return [{ field, place: recordPlace({}, { ...common, record: () => form.data }) }]
  const path = groupPath(group)
  const rowOf = (row: RowPlace): Choice => ({
    field,
    row,
    place: recordPlace(
      {},
      {
        ...common,
        kind: 'groupRow',
        pathOf: fieldName,
        values: () => form.now,
        record: () => findRow(form.config, form.data, row) ?? {},
        row: numberedPlace(form.config, form.data, row),
      },
    ),
  })
  if (changed?.group === path) return [rowOf(changed)]
  return rowsOf(readPath(form.data, path)).map((row) => rowOf({ group: path, row: identityOf(row) }))
}

/** Whether the field's list has the row, as it is narrowed now; as long as nobody knows better, it has. */
const isListed = async (id: string, place: FieldPlace, field: FieldMeta): Promise<boolean> => {
  const name = field.valuefield ?? 'id'
  const rows = await loadRows(place, field, undefined, { [name]: equals(id) }).catch(() => undefined)
  return !rows || rows.length >= pageSize || rows.some((row) => String(row[lower(name)]) === id)
}

/** Many rows ask the same: that is looked for once. */
const questions = () =>
  remembered(isListed, (id, place, field) => JSON.stringify([fieldPath(field), id, criteriaOf(place, field)]))

/** Takes away what the list does not have; true when something went. */
const drop = async ({ field, place }: Choice, isThere: typeof isListed): Promise<boolean> => {
  const value = readField(place, field)
  if (isEmpty(value) || typeof value === 'object') return false
  const ids = isMulti(field) ? String(value).split(',') : [String(value)]
  const areListed = await Promise.all(ids.map((id) => isThere(id, place, field)))
  const left = ids.filter((_, at) => areListed[at])
  // Something else may have been chosen meanwhile.
  if (left.length === ids.length || readField(place, field) !== value) return false
  const chosen = chosenRows(place, field).filter(({ id }) => left.includes(String(id)))
  writeValues(place.record(), chosenValues(place, field, chosen))
  return true
}

/**
 * What the lookups depend on has changed: choices that their lists do not have any more go. Gives those that have lost one.
 */
export const dropStrayChoices = async (form: FormSession, changed: FieldMeta, row?: RowPlace): Promise<Choice[]> => {
  const paths = asList<Dict>(changed.lookUpRelation).map(({ fieldpath }) => lower(fieldpath))
  const lookups = asList<FieldMeta>(form.config.comboFields).filter(
    (field) =>
      paths.includes(fieldPath(field)) && !(isEmpty(field.lookupmetadataid) && isEmpty(field.lookupindicatorid)),
  )
  const choices = lookups.flatMap((field) => choicesOf(form, field, row))
  const isThere = questions()
  const haveLost = await Promise.all(choices.map((choice) => drop(choice, isThere)))
  return choices.filter((_, at) => haveLost[at])
}
