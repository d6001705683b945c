import type { ComboValue, Dict, FieldMeta } from '@/core/types'
import { asList, idsIn, isBlank, isEmpty, isGiven, isObject, isOn, lower, ownMember, readPath } from '@/core/values'
import { type FieldPlace, readField } from '../../field'

/** Some servers write numbers: also there, 0 is an id and a name like others. */
const member = (row: Dict, name: unknown): any => {
  const value = ownMember(row, lower(name))
  return typeof value === 'number' ? String(value) : value
}

/** What a row is stored as, and what it shows. */
export const choiceValue = (row: Dict, field: FieldMeta) => member(row, isOn(field.isKpi) ? 'id' : field.valuefield)
export const choiceName = (row: Dict, field: FieldMeta) => member(row, isOn(field.isKpi) ? 'name' : field.displayfield)

const textOf = (value: unknown) => (value === undefined || value === null ? '' : String(value))

/** A row as a field keeps it beside its value. */
export const getComboValue = (row: Dict, field: FieldMeta): ComboValue => ({
  id: textOf(choiceValue(row, field)),
  name: choiceName(row, field),
  rowdata: { ...row },
})

/** A choice as a row of its list: one whose row is not known has its id for a name. */
export const rowOfChoice = ({ id, name, rowdata }: ComboValue, field: FieldMeta): Dict => ({
  ...(isObject(rowdata) && rowdata),
  [isOn(field.isKpi) ? 'name' : lower(field.displayfield)]: isEmpty(name) ? id : name,
  [isOn(field.isKpi) ? 'id' : lower(field.valuefield)]: id,
})

/** Several rows of a list can have the same value: the one that was chosen is meant, as long as it is there. */
export const meantRow = (rows: Dict[], rowdata: unknown): Dict | undefined => {
  const chosen = typeof rowdata === 'string' ? rowdata : JSON.stringify(rowdata)
  return rows.length > 1 ? (rows.find((row) => JSON.stringify(row) === chosen) ?? rows[0]) : rows[0]
}

export const isMulti = (field: FieldMeta) => ['multi', 'multicomma'].includes(String(field.choosetype))

/** The chosen rows of a field, in the order of choosing. One whose row is not known has an id only. */
export const chosenRows = (place: FieldPlace, field: FieldMeta): ComboValue[] => {
  const value = readField(place, field)
  const kept = readField(place, field, 'combo')
  const rows: ComboValue[] = Array.isArray(kept) ? kept : isObject(kept) ? [kept] : []
  if (isObject(value) && !Array.isArray(value)) return [value]
  if (isEmpty(value)) return []
  if (!isMulti(field)) return [rows[0] ?? { id: String(value) }]
  const known = new Map(rows.map((row) => [String(row.id), row]))
  return idsIn(value).map((id) => known.get(id) ?? { id })
}

/** Records of indicators keep the name of what is chosen in a member of its own, which lists show. */
export const describedIn = (record: Dict, path: string, chosen: ComboValue[]): Dict => {
  const companion = `${path}_desc`
  if (readPath(record, companion) === undefined) return {}
  return { [companion]: chosen.map(({ id, name }) => name ?? id).join(', ') }
}

/** What the record holds when these rows are chosen. */
export const chosenValues = (place: FieldPlace, field: FieldMeta, chosen: ComboValue[]): Dict => {
  const path = place.pathOf(field)
  const combo = isMulti(field) ? chosen : (chosen[0] ?? '')
  const names = describedIn(place.record(), path, chosen)
  return { [path]: chosen.map(({ id }) => id).join(','), [`${path}combo`]: combo, ...names }
}

/** What the record holds once the row is chosen. A field for several rows takes it, or gives it back. */
export const choiceValues = (place: FieldPlace, field: FieldMeta, row: Dict): Dict => {
  const choice = getComboValue(row, field)
  if (!isMulti(field)) return chosenValues(place, field, [choice])
  const chosen = chosenRows(place, field)
  const others = chosen.filter(({ id }) => String(id) !== choice.id)
  return chosenValues(place, field, others.length < chosen.length ? others : [...chosen, choice])
}

/** On a form such a field only says which rows others show: its choice is reported and not kept. */
export const isFilterOnly = (place: FieldPlace, field: FieldMeta) =>
  place.kind !== 'criteria' && !isMulti(field) && isGiven(field.jsonConfig?.isFilterField)

/** Chooses a row; no row takes every choice back. */
export const chooseRow = (place: FieldPlace, field: FieldMeta, row?: Dict | null): Promise<void> => {
  if (isFilterOnly(place, field)) return place.commit(field, {})
  if (row && !isMulti(field) && place.hasChosen?.(field, row)) return Promise.resolve()
  return place.commit(field, row ? choiceValues(place, field, row) : chosenValues(place, field, []))
}

export const dropRow = (place: FieldPlace, field: FieldMeta, id: unknown): Promise<void> => {
  const others = chosenRows(place, field).filter((row) => row.id !== id)
  return place.commit(field, chosenValues(place, field, others))
}

/** The rows that came with the field's metadata. */
export const staticRows = ({ data }: FieldMeta): Dict[] | undefined => (isBlank(data) ? undefined : asList<Dict>(data))
