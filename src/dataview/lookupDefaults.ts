import { type FieldPlace, recordPlace } from '@/controls/field'
import { criteriaOf, getComboValue, isLookup, meantRow, rowsWithValue } from '@/controls/input'
import { getDefaultValue } from '@/core/display'
import { globValue } from '@/core/globValue'
import type { ComboValue, CriteriaMap, Dict, FieldMeta } from '@/core/types'
import { asList, isEmpty, isSaid, lower, readPath, writePath } from '@/core/values'

/** Where the field's value stands in a record; for a field of a rows group, in its first row. */
const pathIn = ({ paramrealpath }: FieldMeta) => {
  const [group, ...rest] = lower(paramrealpath).split('.')
  const hasRows = asList<FieldMeta>(globValue.mainConfig?.groupNames).some(
    (field) => lower(field.paramrealpath) === group && field.recordtype === 'rows',
  )
  return rest.length && hasRows ? [group, 0, ...rest].join('.') : lower(paramrealpath)
}

/** A record that scripts hand over, beside the open form; `lookupParamConfig` replaces what ties its lookups to that. */
const placeWith = (record: Dict, lookupParamConfig?: unknown): FieldPlace =>
  recordPlace(record, {
    config: () => ({ LookupParamConfig: lookupParamConfig ?? globValue.mainConfig?.LookupParamConfig }),
    expression: () => globValue.expression,
    valueAt: (path) => readPath(globValue.data, path),
  })

/** What the rows of an indicator are narrowed to: by scripts, and by the members of the record that they follow. */
export const getLookupCriteriaIndicator = (field: FieldMeta, record: Dict): CriteriaMap =>
  criteriaOf(placeWith(record, {}), field)

const heldFirst = (rows: Dict[], held: unknown, choice?: ComboValue) => {
  const same = rows.filter((row) => String(row.id) === String(held ?? ''))
  const first = meantRow(same, choice?.rowdata)
  return first ? [first, ...rows.filter((row) => row !== first)] : rows
}

/** The lookup rows that have this value; the one that the record holds already comes first. */
export const getLookupDataFirst = async (
  field: FieldMeta,
  record: Dict,
  lookupParamConfig: unknown,
  value: unknown,
): Promise<Dict[]> =>
  heldFirst(await rowsWithValue(placeWith(record, lookupParamConfig), field, value), readPath(record, pathIn(field)))

/** Writes a lookup row into a record: its value, and the row with its name beside that. */
export const setdefualtValLookUP = (
  rows: Dict[],
  rowIndex: number,
  field: FieldMeta,
  value: unknown,
  record?: Dict,
  path = pathIn(field),
) => {
  const row = rows[rowIndex || 0]
  if (!row || isEmpty(field.paramrealpath)) return
  const own = row[lower(field.valuefield)] ?? value
  const target = isEmpty(record) ? globValue.data : record
  const id = isSaid(own) ? String(own) : ''
  writePath(target, path, id)
  writePath(target, `${path}combo`, { ...getComboValue(row, field), id })
}

/**
 * Finds the row that a lookup field's value or default stands for, and writes both into the record; without either the
 * field is emptied. Of several rows it takes the one with this number, counted from 1. Fails with what the user should read.
 */
export const resolveValue = async (
  place: FieldPlace,
  field: FieldMeta,
  rowNumber: number,
  record: Dict,
  path: string,
): Promise<void> => {
  const held = readPath(record, path)
  const value = isSaid(held) ? held : getDefaultValue(field.defaultvalue)
  const found = isSaid(value) ? await rowsWithValue(place, field, String(value)) : []
  // For a script, 0 stands for none as well, unless its list has one.
  if (isEmpty(value) && !found.length) {
    writePath(record, path, '')
    writePath(record, `${path}combo`, '')
    return
  }
  const rows = heldFirst(found, held, readPath(record, `${path}combo`))
  setdefualtValLookUP(rows, rows[rowNumber - 1] ? rowNumber - 1 : 0, field, value, record, path)
}

/** The same for a record that a script hands over. */
export const setDefaultValueLookUp = async (
  field: FieldMeta,
  rowNumber: number,
  record: Dict | undefined,
  lookupParamConfig?: unknown,
): Promise<void> => {
  if (!record || !isLookup(field)) return
  // What cannot be read leaves the record as it is.
  await resolveValue(placeWith(record, lookupParamConfig), field, rowNumber, record, pathIn(field)).catch(() => {})
}
