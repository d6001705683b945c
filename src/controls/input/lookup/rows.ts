import { url } from '@/core/config'
import { sameWork, together } from '@/core/order'
import { failureKind, type RequestOptions, serverData } from '@/core/request'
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

const ofIndicator = async (indicatorId: unknown, criteria: CriteriaMap, options: RequestOptions) => {
  const { response } = await serverData('kpiIndicatorDataList', { indicatorId, criteria }, url.kpiServerUrl, options)
  if (response.status !== 'success') throw new Error(response.text || 'requestError')
  return response.result?.rows ?? response.result
}

export const isLookup = ({ lookupmetadataid, lookupindicatorid, filterindicatorid }: FieldMeta) =>
  [lookupmetadataid, lookupindicatorid, filterindicatorid].some((id) => !isEmpty(id))

/** What narrows the field's list now: nothing that asks for nothing. */
export const narrowingOf = (place: FieldPlace, field: FieldMeta): CriteriaMap =>
  checkDVCriteria({ ...criteriaOf(place, field) })

const ask = async (field: FieldMeta, criteria: CriteriaMap, more?: RequestOptions): Promise<Dict[]> => {
  const indicator = field.filterindicatorid || field.lookupindicatorid
  const options = { quiet: true, ...more }
  const answer = indicator
    ? await ofIndicator(indicator, criteria, options)
    : await getLookUpData(String(field.lookupmetadataid), criteria, { size: pageSize, ...options })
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

/** Or for different rows of the same list. */
const gather = together<unknown, Dict[] | undefined>(50)
/** So few take no longer by themselves: that many questions are under way at once. */
const fewValues = 6
/** Lists that bring a row when it is asked for by itself, and not with others. */
const answerSingly = new Set<string>()

const onTheWay: unknown[] = ['unreachable', 'cutOff', 'errorPage']

/** One question for several values, as filters ask: any of them will do. Nothing where each is better asked for by itself. */
const rowsOfAll = async (
  field: FieldMeta,
  name: string,
  values: unknown[],
  narrowedTo: CriteriaMap,
): Promise<Dict[] | undefined> => {
  if (values.length <= fewValues || answerSingly.has(questionOf(field, {}))) return undefined
  const criteria = { [name]: values.map((value) => equals(value)[0]), ...narrowedTo }
  try {
    const rows = await ask(field, criteria, { isTry: true, patience: 10_000 })
    return rows.length < pageSize ? rows : []
  } catch (error) {
    // A connection that breaks, or a page of a server on the way, says nothing about the list.
    return onTheWay.includes(failureKind(error)) ? undefined : []
  }
}

const rowsWithin = async (field: FieldMeta, value: unknown, narrowedTo: CriteriaMap): Promise<Dict[]> => {
  const { filterindicatorid, valuefield } = field
  const name = isEmpty(valuefield) ? 'id' : valuefield!
  // Some lists always bring all their rows.
  const isWhole = !isEmpty(filterindicatorid)
  const criteria = isWhole ? {} : { [name]: equals(value), ...narrowedTo }
  const isMeant = (row: Dict) => String(row[lower(name)]) === String(value)
  const hasName = (row: Dict) => !isEmpty(row[lower(field.displayfield)])
  const find = async () => {
    if (isWhole) return ask(field, criteria)
    const question = questionOf(field, { [name]: [], ...narrowedTo })
    const all = await gather(question, value, (values) => rowsOfAll(field, name, values, narrowedTo))
    // Some leave its name out there.
    if (all?.some((row) => isMeant(row) && hasName(row))) return all
    const rows = await ask(field, criteria)
    if (all && rows.some(hasName)) answerSingly.add(questionOf(field, {}))
    return rows
  }
  const rows = await questions.run(questionOf(field, criteria), find)
  // Others may leave out by what they were asked.
  const isNamed = isWhole || rows.some((row) => !isEmpty(row[lower(name)]))
  return isNamed ? rows.filter(isMeant) : rows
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
