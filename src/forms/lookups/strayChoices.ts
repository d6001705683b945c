import { type FieldPlace, fieldPath, readField, recordPlace, writeValues } from '@/controls/field'
import { chosenRows, chosenValues, criteriaOf, isMulti, loadRows, pageSize } from '@/controls/input'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { asList, equals, identityOf, isEmpty, lower, remembered } from '@/core/values'
import { findRow, type OwnWrites, type RowPlace } from '@/expressions'
import { numberedPlace, rowGroupAt, rowsOf, valueFor } from '../rowGroup'
import type { FormSession } from '../session'

/** A lookup field where it has a value: in the form, or in one of its rows. */
interface Choice {
  field: FieldMeta
  row?: RowPlace
  place: FieldPlace
}

/** The group of rows in which something stands, if it does in one. */
const groupOver = (config: ScreenConfig, path: string): string | undefined => {
  const keys = path.split('.').slice(0, -1)
  while (keys.length && !rowGroupAt(config, keys.join('.'))) keys.pop()
  return keys.length ? keys.join('.') : undefined
}

/** All rows of a group, which can be parts of other rows; of a row that has changed, only that one and its parts. */
const rowsAt = (form: FormSession, group: string, changed?: RowPlace): RowPlace[] => {
  for (let own = changed; own; own = own.around) if (own.group === group) return [own]
  const outer = groupOver(form.config, group)
  const places = outer ? rowsAt(form, outer, changed) : [undefined]
  return places.flatMap((around) =>
    rowsOf(valueFor(form.config, form.data, group, around)).map((row) => ({ group, row: identityOf(row), around })),
  )
}

const choicesOf = (form: FormSession, field: FieldMeta, changed?: RowPlace): Choice[] => {
  const { config, data } = form
  const common = { config: () => config, expression: () => form.expression }
  const group = groupOver(config, fieldPath(field))
  if (!group) return [{ field, place: recordPlace({}, { ...common, record: () => form.data }) }]
  return rowsAt(form, group, changed).map((row) => ({
    field,
    row,
    place: recordPlace(
      {},
      {
        ...common,
        kind: 'groupRow',
        pathOf: (each) => fieldPath(each).slice(group.length + 1),
        valueAt: (path) => valueFor(config, form.data, path, row),
        record: () => findRow(config, form.data, row) ?? {},
        row: numberedPlace(config, data, row),
      },
    ),
  }))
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
const drop = async (
  form: FormSession,
  { field, place }: Choice,
  isThere: typeof isListed,
  noted?: OwnWrites,
): Promise<boolean> => {
  const value = readField(place, field)
  if (isEmpty(value) || typeof value === 'object') return false
  const ids = isMulti(field) ? String(value).split(',') : [String(value)]
  const areListed = await Promise.all(ids.map((id) => isThere(id, place, field)))
  const left = ids.filter((_, at) => areListed[at])
  // Something else may have been chosen meanwhile.
  if (left.length === ids.length || readField(place, field) !== value || noted?.isOver) return false
  const chosen = chosenRows(place, field).filter(({ id }) => left.includes(String(id)))
  const write = () => writeValues(place.record(), chosenValues(place, field, chosen))
  if (noted) noted.during(() => form.data, write)
  else write()
  return true
}

/**
 * What the lookups depend on has changed: choices that their lists do not have any more go. Gives those that have lost one.
 */
export const dropStrayChoices = async (
  form: FormSession,
  changed: FieldMeta,
  row?: RowPlace,
  noted?: OwnWrites,
): Promise<Choice[]> => {
  const paths = asList<Dict>(changed.lookUpRelation).map(({ fieldpath }) => lower(fieldpath))
  const lookups = asList<FieldMeta>(form.config.comboFields).filter(
    (field) =>
      paths.includes(fieldPath(field)) && !(isEmpty(field.lookupmetadataid) && isEmpty(field.lookupindicatorid)),
  )
  const choices = lookups.flatMap((field) => choicesOf(form, field, row))
  const isThere = questions()
  const haveLost = await Promise.all(choices.map((choice) => drop(form, choice, isThere, noted)))
  return choices.filter((_, at) => haveLost[at])
}
