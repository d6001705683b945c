import { getDefaultValue } from '@/core/display'
import type { CriteriaMap, Criterion, Dict } from '@/core/types'
import { equals, isBlank, isObject, isRecord, isRowKey, lower, oneOrMore } from '@/core/values'

/** The record's own value, else what the path means by itself, such as "sessionuserid". No record has the id "id". */
const condition = (record: Dict, source: unknown): Criterion => {
  const path = lower(source)
  return { operator: '=', operand: record[path] ?? (path === 'id' ? '' : getDefaultValue(path)) }
}
const conditions = (records: Dict[], source: unknown): Dict<Criterion> =>
  Object.fromEntries(records.map((record, index) => [index, condition(record, source)]))

/** The rows that the form was opened for, when the record holds several; else the record itself. */
export const rowsOpenedFor = (record: Dict): Dict[] => {
  const [first] = Object.keys(record).filter((key) => record[key])
  if (!isRowKey(first ?? '')) return [record]
  return Object.entries(record).flatMap(([key, row]) => (isRowKey(key) && isRecord(row) ? [row] : []))
}

/** One condition of the record or, when it holds selected rows, one of each row. */
export const setCriteriaFormat = (record: Dict, { viewfieldpath }: Dict): Dict<Criterion> =>
  conditions(rowsOpenedFor(record), viewfieldpath)

/** The same for what can also mean something by itself, which is asked once. */
const defaultCriterion = (record: Dict, source: unknown) => {
  const rows = rowsOpenedFor(record).filter((row) => !isBlank(row[lower(source)]))
  return conditions(rows.length ? rows : [record], source)
}

/** What the question calls this member: its metadata has a letter case of its own. */
export const nameIn = (criteria: CriteriaMap, name: string): string =>
  Object.keys(criteria).find((each) => lower(each) === lower(name)) ?? lower(name)

/** The command that reads the form's record, and what it is asked; no command when the form starts empty. */
export const getDataCall = (
  raw: Dict,
  record: Dict,
  mainmetadataid?: unknown,
  criteriaDefault?: CriteriaMap | Dict | null,
): { code?: string; criteria: CriteriaMap } => {
  let code: string | undefined = isBlank(raw.getdataprocesscode) ? undefined : raw.getdataprocesscode
  const criteria: CriteriaMap = {}
  const defaults = oneOrMore(raw.meta_process_default_get).filter((entry) => !isBlank(entry.code))
  const addDefaults = () => {
    for (const { parampath, fieldpath } of defaults) criteria[lower(parampath)] = defaultCriterion(record, fieldpath)
  }

  if (isBlank(raw.get_bp_code_multi) && isBlank(raw.meta_process_default_get)) {
    const entries = oneOrMore(raw.get_bp_code2)
    for (const { metadatacode, parampath, fieldpath } of entries) {
      if (!isBlank(metadatacode)) criteria[parampath] = defaultCriterion(record, fieldpath)
    }
    if (entries.length) code = entries[0].metadatacode
  } else if (isBlank(raw.get_bp_code_multi) || isBlank(mainmetadataid)) {
    addDefaults()
  } else {
    for (const entry of oneOrMore(raw.get_bp_code_multi)) {
      if (isBlank(entry.metadatacode)) continue
      if (String(entry.mainmetadataid) === String(mainmetadataid)) {
        code = entry.metadatacode
        criteria[entry.inputparampath] = setCriteriaFormat(record, entry)
      } else if (code) addDefaults()
    }
  }
  if (code) {
    // Lists hand conditions over, scripts plain values.
    for (const [key, value] of Object.entries(criteriaDefault ?? {})) {
      criteria[nameIn(criteria, key)] = isObject(value) && value[0]?.operator ? value : equals(value)
    }
  }
  return { code, criteria }
}
