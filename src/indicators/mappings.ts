import { getDefaultValue } from '@/core/display'
import { globValue } from '@/core/globValue'
import { translate } from '@/core/language'
import { checkRowsRelationCrud } from '@/core/save'
import type { Dict } from '@/core/types'
import { asList, isBlank, isEmpty, isObject, isSaid, isUnsafeKey, lower, readPath, recordsIn } from '@/core/values'
import { evaluateCondition } from '@/expressions'
import type { IndicatorMapping, IndicatorRelation, ParameterMap } from './types'

/** The record of a page whose sections are an indicator's related rows: these take their first values from it. */
const headerRecord = (): Dict | undefined =>
  isBlank(globValue.mainConfig?.rowsRelationPage) ? undefined : globValue.data

/** The mapping that names where a record keeps its detail rows. */
const namesRows = ({ semantictypeid }: IndicatorMapping) => String(semantictypeid) === '2024'
export const detailPathOf = (relation: IndicatorRelation | undefined): string => {
  const mapping = recordsIn(relation?.mapdetailconfig).findLast(namesRows)
  return lower(mapping?.trgmetadatapath || mapping?.trgindicatorpath)
}

/**
 * The values that a related record starts with: members of the given record, by default that of the open form, else of the
 * page around it, else defaults. Without mappings, those of the open form's own rows count.
 */
export const setMapDetailConfig = (
  mappings: unknown = checkRowsRelationCrud(globValue.mainConfig ?? {})?.mapdetailconfig,
  data: Dict = globValue.data,
): Dict => {
  const values: Dict = {}
  const header = headerRecord()
  for (const mapping of recordsIn(mappings) as IndicatorMapping[]) {
    const { semantictypeid, srcindicatorpath, trgindicatorpath, defaultvalue } = mapping
    const target = lower(trgindicatorpath)
    if (!isEmpty(semantictypeid) || !target || isUnsafeKey(target)) continue
    const own = readPath(data, lower(srcindicatorpath))
    const around = isBlank(defaultvalue) ? readPath(header, lower(srcindicatorpath)) : undefined
    const value = [own, around].find(isSaid) ?? getDefaultValue(defaultvalue)
    if (value !== undefined) values[target] = value
  }
  return values
}

/** Whether a relation's rows can be added now, and what to say when they cannot. */
export const checkRelationCriteria = ({ criteria }: IndicatorRelation, data: Dict = globValue.data) => {
  const [condition, message] = String(criteria ?? '').split('#')
  // Capitals make no difference, neither in the condition nor in the record.
  const values = Object.entries(data ?? {}).map(([name, value]) => [
    name,
    typeof value === 'string' ? lower(value) : value,
  ])
  return {
    success: !!evaluateCondition(lower(condition), Object.fromEntries(values)),
    message: message || translate('conditionFails'),
  }
}

/** What a related record is asked by: members of the given one, under the names that the other indicator knows. */
export const getIndicatorParamMap = (relation: IndicatorRelation | undefined, data: Dict | undefined): Dict => {
  const parameters: Dict = {}
  for (const { SRC, TRG, DEFAULT_VALUE } of asList(
    relation?.indicatormetainfo?.mapdata?.RELATION_DTL as ParameterMap,
  )) {
    if (isEmpty(TRG) || isUnsafeKey(TRG!)) continue
    const own = isEmpty(SRC) ? undefined : readPath(data, lower(SRC))
    if (isSaid(own)) parameters[TRG!] = own
    else if (!isBlank(DEFAULT_VALUE)) parameters[TRG!] = getDefaultValue(DEFAULT_VALUE)
  }
  return parameters
}

/** The row's condition as some methods ask for it: "criteria=='approved'" against what the row says of itself. */
export const methodFits = ({ typecode, criteria }: IndicatorRelation, row: Dict): boolean => {
  if (!['update', 'delete'].includes(lower(typecode)) || isEmpty(criteria) || isEmpty(row.criteria)) return true
  const wanted = lower(criteria).replace(/\s/g, '').split('criteria==')[1]
  // biome-ignore lint/suspicious/noDoubleEquals: a number may come as a text
  return !!wanted && evaluateCondition(wanted, {}) == lower(row.criteria)
}

/** A lookup's value as records keep it may be the chosen row itself. */
export const idOf = (value: unknown) => (isObject(value) && !isEmpty((value as Dict).id) ? (value as Dict).id : value)
