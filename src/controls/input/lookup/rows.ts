import { url } from '@/core/config'
import { sameWork } from '@/core/order'
import { serverData } from '@/core/request'
import type { CriteriaMap, Dict, FieldMeta } from '@/core/types'
import { asList, checkDVCriteria, equals, isEmpty, lower, removeAggregate } from '@/core/values'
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

export const isLookup = ({ lookupmetadataid, lookupindicatorid, filterindicatorid }: FieldMeta) =>
  [lookupmetadataid, lookupindicatorid, filterindicatorid].some((id) => !isEmpty(id))

/** What narrows the field's list now: nothing that asks for nothing. */
export const narrowingOf = (place: FieldPlace, field: FieldMeta): CriteriaMap =>
  checkDVCriteria({ ...criteriaOf(place, field) })

const ask = async (field: FieldMeta, criteria: CriteriaMap): Promise<Dict[]> => {
  const indicator = field.filterindicatorid || field.lookupindicatorid
  const answer = indicator
    ? await ofIndicator(indicator, criteria)
    : await getLookUpData(String(field.lookupmetadataid), criteria, { size: pageSize, quiet: true })
  return asList<Dict>(removeAggregate(answer))
}

const questionOf = ({ filterindicatorid, lookupindicatorid, lookupmetadataid }: FieldMeta, criteria: CriteriaMap) =>
  JSON.stringify([filterindicatorid, lookupindicatorid, lookupmetadataid, criteria])

/** Fields that are drawn at once can have the same list. Who asks later wants to know what is there by then. */
const lists = sameWork<string, Dict[]>()

/** Asks the server for the field's rows, or for those that hold a text. Fails with what the user should read. */
export const loadRows = async (
  place: FieldPlace,
  field: FieldMeta,
  search?: { text: string; mode: SearchMode },
  more?: Dict,
): Promise<Dict[]> => {
  const criteria: CriteriaMap = { ...narrowingOf(place, field), ...more }
  if (search) {
    criteria[searchedMember(field, search.mode)] = { 0: { operator: 'LIKE', operand: `%${search.text}%` } }
  }
  const question = questionOf(field, criteria)
  setTimeout(() => lists.forget(question), 0)
  return lists.run(question, () => ask(field, criteria))
}

/** Many rows ask the same at once. */
const questions = sameWork<string, Dict[]>()

const rowsWithin = async (field: FieldMeta, value: unknown, narrowedTo: CriteriaMap): Promise<Dict[]> => {
  const { filterindicatorid, valuefield } = field
  const name = isEmpty(valuefield) ? 'id' : valuefield!
  // Some lists always bring all their rows.
  const isWhole = !isEmpty(filterindicatorid)
  const criteria = isWhole ? {} : { [name]: equals(value), ...narrowedTo }
  const rows = await questions.run(questionOf(field, criteria), () => ask(field, criteria))
  // Others may leave out by what they were asked.
  const isNamed = isWhole || rows.some((row) => !isEmpty(row[lower(name)]))
  return isNamed ? rows.filter((row) => String(row[lower(name)]) === String(value)) : rows
}

/**
 * Which rows of a field's list have this value, within this record: the one answer for names beside stored values, for
 * scripts, and for what stays when something else changes. The list is narrowed as it is for who chooses from it; what it
 * does not offer any more counts only for `isStored` values, and only where one row can be meant. Fails with what the user
 * should read.
 */
export const rowsWithValue = async (
  place: FieldPlace,
  field: FieldMeta,
  value: unknown,
  { isStored = false } = {},
): Promise<Dict[]> => {
  const narrowedTo = narrowingOf(place, field)
  const rows = await rowsWithin(field, value, narrowedTo)
  if (rows.length || !isStored || !Object.keys(narrowedTo).length) return rows
  const all = await rowsWithin(field, value, {})
  return all.length === 1 ? all : []
}
