import { url } from '@/core/config'
import { serverData } from '@/core/request'
import type { CriteriaMap, Dict, FieldMeta } from '@/core/types'
import { asList, checkDVCriteria, isEmpty, removeAggregate } from '@/core/values'
import { getLookUpData } from '@/session'
import type { FieldPlace } from '../../field'
import { criteriaOf } from './criteria'

export type SearchMode = 'name' | 'code' | 'id'

/** So many rows come at once; a list that brought as many may have more. */
export const pageSize = 300

/** The member of a row that is searched, as the metadata spells it: servers know it so, rows have it in lower case. */
export const searchedMember = (field: FieldMeta, mode: SearchMode): string => {
  const code = isEmpty(field.jsonConfig?.codeField) ? field.valuefield : field.jsonConfig!.codeField
  return String((mode === 'name' ? field.displayfield : mode === 'code' ? code : field.valuefield) ?? '')
}

const ofIndicator = async (indicatorId: unknown, criteria: CriteriaMap) => {
  const { response } = await serverData('kpiIndicatorDataList', { indicatorId, criteria }, url.kpiServerUrl, {
    quiet: true,
  })
  if (response.status !== 'success') throw new Error(response.text || 'requestError')
  return response.result?.rows ?? response.result
}

/** Asks the server for the field's rows, or for those that hold a text. Fails with what the user should read. */
export const loadRows = async (
  place: FieldPlace,
  field: FieldMeta,
  search?: { text: string; mode: SearchMode },
  more?: Dict,
): Promise<Dict[]> => {
  const criteria: CriteriaMap = { ...checkDVCriteria({ ...criteriaOf(place, field) }), ...more }
  if (search) {
    criteria[searchedMember(field, search.mode)] = { 0: { operator: 'LIKE', operand: `%${search.text}%` } }
  }
  const indicator = field.filterindicatorid || field.lookupindicatorid
  const answer = indicator
    ? await ofIndicator(indicator, criteria)
    : await getLookUpData(String(field.lookupmetadataid), criteria, { size: pageSize, quiet: true })
  return asList<Dict>(removeAggregate(answer))
}
