import { getDefaultValue } from '@/core/display'
import { globValue } from '@/core/globValue'
import { sameWork } from '@/core/order'
import type { CriteriaMap, Dict, FieldMeta } from '@/core/types'
import { asList, equals, isEmpty, lower, objectToArrayWithoutKey, readPath, writePath } from '@/core/values'
import { getLookUpData, getStandartData } from '@/session'

/** Where the field's value stands in a record; for a field of a rows group, in its first row. */
const placeOf = ({ paramrealpath }: FieldMeta) => {
  const [group, ...rest] = lower(paramrealpath).split('.')
  const hasRows = asList<FieldMeta>(globValue.mainConfig?.groupNames).some(
    (field) => lower(field.paramrealpath) === group && field.recordtype === 'rows',
  )
  return rest.length && hasRows ? [group, 0, ...rest].join('.') : lower(paramrealpath)
}

/** What the rows of an indicator are narrowed to: by scripts, and by the members of the record that they follow. */
export const getLookupCriteriaIndicator = (field: FieldMeta, record: Dict): CriteriaMap => {
  const criteria: CriteriaMap = {}
  const given: Dict = readPath(globValue.expression, `${lower(field.paramrealpath)}lookupCriteria`) ?? {}
  for (const [name, value] of Object.entries(given)) criteria[name] = equals(value)
  for (const { trgcolumnname, srccolumnname } of asList<Dict>(field.mapcriteria)) {
    criteria[lower(trgcolumnname)] = equals(readPath(record, lower(srccolumnname)))
  }
  return criteria
}

/** Values of the open form to which the metadata ties the lookup. */
const tiedCriteria = (field: FieldMeta, parameters: unknown): CriteriaMap => {
  const criteria: CriteriaMap = {}
  for (const { fieldpath, parampath, parammetadatacode } of asList<Dict>(parameters as Dict)) {
    const value = globValue.data?.[lower(parampath)]
    if (lower(fieldpath) === lower(field.paramrealpath) && !isEmpty(value)) {
      criteria[lower(parammetadatacode)] = equals(value)
    }
  }
  return criteria
}

/** A script that fills many rows asks the same of each. */
const questions = sameWork<string, Dict<Dict> | Dict[] | undefined>()

/** The lookup rows that have this value; nothing when they could not be read, of which the user has been told. */
export const lookupRowsWith = async (
  field: FieldMeta,
  record: Dict,
  lookupParamConfig: unknown,
  value: unknown,
): Promise<Dict[] | undefined> => {
  const ofValue: CriteriaMap = { [field.valuefield ?? 'id']: equals(value) }
  const ask = (
    list: (id: string, criteria?: CriteriaMap) => Promise<Dict<Dict> | Dict[] | undefined>,
    id: unknown,
    criteria?: CriteriaMap,
  ) => questions.run(JSON.stringify([list === getStandartData, id, criteria]), () => list(String(id), criteria))
  const answerTo = () => {
    if (!isEmpty(field.filterindicatorid)) return ask(getStandartData, field.filterindicatorid)
    if (!isEmpty(field.lookupindicatorid)) {
      const criteria = { ...ofValue, ...getLookupCriteriaIndicator(field, record) }
      return ask(getStandartData, field.lookupindicatorid, criteria)
    }
    const parameters = lookupParamConfig ?? globValue.mainConfig?.LookupParamConfig
    return ask(getLookUpData, field.lookupmetadataid, { ...ofValue, ...tiedCriteria(field, parameters) })
  }
  const answer = await answerTo()
  return answer === undefined ? undefined : (objectToArrayWithoutKey<Dict>(answer) ?? [])
}

/** The same; the one that the record holds already comes first. */
export const getLookupDataFirst = async (
  field: FieldMeta,
  record: Dict,
  lookupParamConfig: unknown,
  value: unknown,
): Promise<Dict[]> => {
  const rows = (await lookupRowsWith(field, record, lookupParamConfig, value)) ?? []
  const held = String(readPath(record, placeOf(field)) ?? '')
  const first = rows.findIndex((row) => String(row.id) === held)
  return first > 0 ? [rows[first], ...rows.filter((_, index) => index !== first)] : rows
}

/** Writes a lookup row into a record: its value, and the row with its name beside that. */
export const setdefualtValLookUP = (
  rows: Dict[],
  rowIndex: number,
  field: FieldMeta,
  value: unknown,
  record?: Dict,
) => {
  const row = rows[rowIndex || 0]
  if (!row || isEmpty(field.paramrealpath)) return
  const own = row[lower(field.valuefield)] ?? value
  const target = isEmpty(record) ? globValue.data : record
  const path = placeOf(field)
  const id = isEmpty(own) ? '' : String(own)
  writePath(target, path, id)
  writePath(target, `${path}combo`, { id, name: row[lower(field.displayfield)], rowdata: { ...row } })
}

/**
 * Finds the row that a lookup field's value or default stands for, and writes both into the record; without either the
 * field is emptied. Of several rows it takes the one with this number, counted from 1.
 */
export const setDefaultValueLookUp = async (
  field: FieldMeta,
  rowNumber: number,
  record: Dict | undefined,
  lookupParamConfig?: unknown,
): Promise<void> => {
  if (!record || (isEmpty(field.lookupmetadataid) && isEmpty(field.lookupindicatorid))) return
  const path = placeOf(field)
  const held = readPath(record, path)
  const value = isEmpty(held) ? getDefaultValue(field.defaultvalue) : held
  if (isEmpty(value)) {
    writePath(record, path, '')
    writePath(record, `${path}combo`, '')
    return
  }
  try {
    const rows = await getLookupDataFirst(field, record, lookupParamConfig, value)
    setdefualtValLookUP(rows, rows[rowNumber - 1] ? rowNumber - 1 : 0, field, value, record)
  } catch {
    // The user has been told of what failed; the record keeps its value.
  }
}
