import { getDefaultValue } from '@/core/display'
import type { CriteriaMap, Criterion, Dict } from '@/core/types'
import { asList, equals, isBlank, isObject, isRecord, isRowKey, lower } from '@/core/values'

/** The record's own value, else what the path means by itself, such as "sessionuserid". */
const condition = (record: Dict, source: unknown): Criterion => {
  const path = lower(source)
  return { operator: '=', operand: record[path] ?? getDefaultValue(path) }
}
const single = (record: Dict, source: unknown) => ({ 0: condition(record, source) })

/** One condition of the record or, when it holds selected rows, one of each row. */
export const setCriteriaFormat = (record: Dict, entry: Dict): Dict<Criterion> => {
  const [first] = Object.keys(record).filter((key) => record[key])
  if (!isRowKey(first ?? '')) return single(record, entry.viewfieldpath)
  const rows = Object.entries(record).filter(([key, row]) => isRowKey(key) && isRecord(row))
  return Object.fromEntries(rows.map(([, row], index) => [index, condition(row, entry.viewfieldpath)]))
}

/** The command that reads the form's record, and what it is asked; no command when the form starts empty. */
export const getDataCall = (
  raw: Dict,
  record: Dict,
  mainmetadataid?: unknown,
  criteriaDefault?: CriteriaMap | Dict | null,
): { code?: string; criteria: CriteriaMap } => {
  let code: string | undefined = isBlank(raw.getdataprocesscode) ? undefined : raw.getdataprocesscode
  const criteria: CriteriaMap = {}
  const defaults = asList<Dict>(raw.meta_process_default_get).filter((entry) => !isBlank(entry.code))
  const addDefaults = () => {
    for (const { parampath, fieldpath } of defaults) criteria[lower(parampath)] = single(record, fieldpath)
  }

  if (isBlank(raw.get_bp_code_multi) && isBlank(raw.meta_process_default_get)) {
    const entries = asList<Dict>(raw.get_bp_code2)
    for (const { metadatacode, parampath, fieldpath } of entries) {
      if (!isBlank(metadatacode)) criteria[parampath] = single(record, fieldpath)
    }
    if (entries.length) code = entries[0].metadatacode
  } else if (isBlank(raw.get_bp_code_multi) || isBlank(mainmetadataid)) {
    addDefaults()
  } else {
    for (const entry of asList<Dict>(raw.get_bp_code_multi)) {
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
      criteria[lower(key)] = isObject(value) && value[0]?.operator ? value : equals(value)
    }
  }
  return { code, criteria }
}
