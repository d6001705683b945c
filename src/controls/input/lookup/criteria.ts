import { asText } from '@/core/save'
import type { CriteriaMap, Dict, FieldMeta } from '@/core/types'
import { asList, equals, isEmpty, isObject, isOn, isUnsafeKey, lower, readPath } from '@/core/values'
import { stateOfRow } from '@/expressions'
import { type FieldPlace, fieldPath, stateEntry } from '../../field'

/** One "=" condition for each member; a condition of the same name is replaced. */
export const criteriaLookup = (values: unknown, criteria: CriteriaMap = {}): CriteriaMap => {
  for (const [name, value] of Object.entries((isObject(values) ? values : {}) as Dict)) {
    if (!isUnsafeKey(name)) criteria[name] = isObject(value) ? value : equals(value)
  }
  return criteria
}

/** A value of the open form that a lookup depends on: of the same row, or of one around it, where both stand in one. */
const sourceValue = (place: FieldPlace, path: string) =>
  place.valueAt ? place.valueAt(path) : readPath(place.record(), path)

/** What a list is asked for that follows this value: a 0 that is a number would ask for nothing, a script's date for another day. */
const operandOf = (place: FieldPlace, source: string, value: unknown) => {
  if (typeof value === 'number') return String(value)
  if (!(value instanceof Date)) return value ?? ''
  return asText(value, asList<FieldMeta>(place.config().attrLink).find((each) => fieldPath(each) === source)?.datatype)
}

/** What narrows a field's lookup list: what scripts have set, then the values that its metadata ties it to. */
export const getlookupCriteria = (place: FieldPlace, field: FieldMeta): CriteriaMap => {
  const config = place.config()
  const path = fieldPath(field)
  const criteria = criteriaLookup(stateEntry(place, field, 'lookupCriteria'))
  for (const entry of asList<Dict>(config.LookupParamConfig)) {
    if (![path, lower(field.parampath)].includes(lower(entry.fieldpath))) continue
    let source = lower(entry.parampath)
    const [, column, deeper] = source.split('.')
    if (path.includes('.') && column && !deeper) source = `${path.split('.')[0]}.${column}`
    // A list's filter has noted what was chosen; until then what it began with counts.
    const value = (isOn(config.isDataView) ? entry.value : undefined) ?? sourceValue(place, source)
    criteriaLookup({ [lower(entry.parammetadatacode)]: operandOf(place, source, value) }, criteria)
  }
  return criteria
}

/** The same for a list of an indicator, whose metadata names the members of the record that it follows. */
const indicatorCriteria = (place: FieldPlace, field: FieldMeta): CriteriaMap => {
  const criteria = criteriaLookup(stateEntry(place, field, 'lookupCriteria'))
  for (const { trgcolumnname, srccolumnname } of asList<Dict>(field.mapcriteria)) {
    const source = lower(srccolumnname)
    const value = readPath(place.record(), source) ?? sourceValue(place, source)
    criteriaLookup({ [lower(trgcolumnname)]: operandOf(place, source, value) }, criteria)
  }
  return criteria
}

/** All that narrows the list now. Criteria that a script has set for the field of one row replace those of the metadata. */
export const criteriaOf = (place: FieldPlace, field: FieldMeta): CriteriaMap => {
  if (!isEmpty(field.filterindicatorid)) return {}
  if (!isEmpty(field.lookupindicatorid) && !isEmpty(field.mapcriteria)) return indicatorCriteria(place, field)
  const [group, name, deeper] = lower(field.parampath).split('.')
  const ofRow = place.row && name && !deeper ? stateOfRow(place.expression(), group, place.row.index) : undefined
  const own = ofRow?.[`${name}lookupCriteria`]
  return own && isEmpty(field.lookupindicatorid) ? criteriaLookup(own) : getlookupCriteria(place, field)
}
