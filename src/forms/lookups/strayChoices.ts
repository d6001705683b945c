import { type FieldPlace, fieldLabel, fieldPath, readField, writeValues } from '@/controls/field'
import { chosenRows, chosenValues, criteriaOf, isLookup, isMulti, rowsWithValue } from '@/controls/input'
import { showToast } from '@/core/dialogs'
import { translateWith } from '@/core/language'
import type { Dict, FieldMeta } from '@/core/types'
import { asList, isEmpty, lower, remembered } from '@/core/values'
import type { OwnWrites, RowPlace } from '@/expressions'
import type { FormSession } from '../session'
import { type FieldInRecord, placesOf } from './places'

/** Whether the field's list has the row, as it is narrowed now; as long as nobody knows better, it has. */
const isListed = async (id: string, place: FieldPlace, field: FieldMeta): Promise<boolean> => {
  const rows = await rowsWithValue(place, field, id).catch(() => undefined)
  return !rows || rows.length > 0
}

/** Many rows ask the same: that is looked for once. */
const questions = () =>
  remembered(isListed, (id, place, field) => JSON.stringify([fieldPath(field), id, criteriaOf(place, field)]))

/** Takes away what the list does not have; true when something went. */
const drop = async (
  form: FormSession,
  { field, place }: FieldInRecord,
  isThere: typeof isListed,
  noted?: OwnWrites,
): Promise<boolean> => {
  const value = readField(place, field)
  if (isEmpty(value) || typeof value === 'object') return false
  const ids = isMulti(field) ? String(value).split(',') : [String(value)]
  const areListed = await Promise.all(ids.map((id) => isThere(id, place, field)))
  const left = ids.filter((_, at) => areListed[at])
  // Something else may have been chosen meanwhile.
  if (left.length === ids.length || readField(place, field) !== value || noted?.isReverted) return false
  const chosen = chosenRows(place, field).filter(({ id }) => left.includes(String(id)))
  const write = () => writeValues(place.record(), chosenValues(place, field, chosen))
  if (noted) noted.during(() => form.data, write)
  else write()
  return true
}

const lookupsAfter = (form: FormSession, source: FieldMeta) => {
  const paths = asList<Dict>(source.lookUpRelation).map(({ fieldpath }) => lower(fieldpath))
  // Asked for every field after every script.
  if (!paths.length) return []
  return asList<FieldMeta>(form.config.comboFields).filter(
    (field) => paths.includes(fieldPath(field)) && isLookup(field),
  )
}

/** What lookups follow, as it was when they were last looked at: by the form or row that has it. */
const followed = new WeakMap<object, Map<string, string>>()
const valuesOf = (form: FormSession, row?: RowPlace) => {
  const holder = row?.row ?? form
  const values = followed.get(holder) ?? new Map<string, string>()
  followed.set(holder, values)
  return values
}
const textOf = ({ field, place }: FieldInRecord) => String(readField(place, field) ?? '')

/** Keeps what the lookups follow by now, where nobody has looked yet; `anew`: a record was read. */
export const noteFollowed = (form: FormSession, data = form.data, anew = false) => {
  for (const field of asList<FieldMeta>(form.config.attrLink)) {
    if (!lookupsAfter(form, field).length) continue
    for (const source of placesOf({ config: form.config, data }, field)) {
      const values = valuesOf(form, source.row)
      if (anew || !values.has(fieldPath(field))) values.set(fieldPath(field), textOf(source))
    }
  }
}

/** Scripts call for changes, and choices are made again, without another value. */
const isAnother = (form: FormSession, changed: FieldMeta, row?: RowPlace): boolean => {
  const [source] = placesOf(form, changed, row)
  if (!source) return false
  const values = valuesOf(form, source.row)
  const now = textOf(source)
  const before = values.get(fieldPath(changed)) ?? ''
  values.set(fieldPath(changed), now)
  return now !== before
}

/**
 * What the lookups depend on has another value: choices that their lists do not have any more go, of which the user is
 * told. Gives those that have lost one.
 */
export const dropStrayChoices = async (
  form: FormSession,
  changed: FieldMeta,
  row?: RowPlace,
  noted?: OwnWrites,
): Promise<FieldInRecord[]> => {
  const lookups = lookupsAfter(form, changed)
  if (!lookups.length || !isAnother(form, changed, row)) return []
  const choices = lookups.flatMap((field) => placesOf(form, field, row))
  const isThere = questions()
  const haveLost = await Promise.all(choices.map((choice) => drop(form, choice, isThere, noted)))
  const lost = choices.filter((_, at) => haveLost[at])
  const names = new Set(lost.map(({ field }) => fieldLabel(field)))
  if (names.size) showToast(translateWith('choicesGone', [...names].join(', ')))
  return lost
}
