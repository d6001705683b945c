import { fieldName, fieldPath } from '@/controls/field'
import { describedIn, getComboValue, isMulti } from '@/controls/input'
import type { ComboValue, Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { asList, isBlank, isEmpty, isObject, lower } from '@/core/values'
import { lookupRowsWith } from '@/dataview/lookupDefaults'
import { recordsOf } from '../rowGroup'

/** The field as a member of the record that it stands in, whatever group that belongs to. */
const withinRecord = (field: FieldMeta): FieldMeta => {
  const name = fieldName(field)
  return { ...field, parampath: name, paramrealpath: name }
}

export interface RowFinder {
  (field: FieldMeta, id: string): Promise<Dict | undefined>
  /** Some rows could not be asked for: they may be there. */
  hasFailed?: boolean
}

/** Finds the lookup row behind an id. While a form loads, the same question is asked once. */
export const rowFinder = (): RowFinder => {
  const asked = new Map<string, Promise<Dict | undefined>>()
  const ask = async (field: FieldMeta, id: string) => {
    const given = asList<Dict>(field.lookupdata).find((row) => String(row[lower(field.valuefield)]) === id)
    if (given) return given
    const rows = await lookupRowsWith(withinRecord(field), {}, {}, id).catch(() => undefined)
    if (!rows) find.hasFailed = true
    const own = rows?.find((row) => String(row[lower(field.valuefield)]) === id)
    // Some lookups always bring all their rows.
    return own ?? (isEmpty(field.filterindicatorid) ? rows?.[0] : undefined)
  }
  const find: RowFinder = (field, id) => {
    const key = [field.lookupmetadataid, field.lookupindicatorid, field.filterindicatorid, field.valuefield, id].join()
    if (!asked.has(key)) asked.set(key, ask(field, id))
    return asked.get(key)!
  }
  return find
}

/** A choice that was not made here but found for an id also has its members under the names of the lookup list. */
const found = (row: Dict, field: FieldMeta, id: string): ComboValue => ({
  ...getComboValue(row, field),
  id,
  [lower(field.displayfield)]: row[lower(field.displayfield)],
  [lower(field.valuefield)]: id,
})

/** Finds what a lookup field's value stands for and puts it beside the value. */
export const nameValue = async (
  field: FieldMeta,
  record: Dict,
  find: RowFinder,
  isOwnField: (name: string) => boolean = () => true,
): Promise<void> => {
  if (isBlank(field.lookupmetadataid) && isBlank(field.lookupindicatorid)) return
  const name = fieldName(field)
  const value = record[name]
  if (isEmpty(value)) return
  if (isObject(value) && !Array.isArray(value)) {
    // Some commands answer with the chosen row in the place of its id.
    record[`${name}combo`] = value
    record[name] = String(value.id ?? value[lower(field.valuefield)] ?? '')
    return
  }
  const ids = isMulti(field) ? String(value).split(',') : [String(value)]
  const held = asList<ComboValue>(isMulti(field) ? record[`${name}combo`] : [record[`${name}combo`]])
  if (ids.every((id) => held.some((choice) => !isEmpty(choice?.name) && String(choice.id) === id))) return
  const rows = await Promise.all(ids.map((id) => find(field, id)))
  // The user, or a script, may have chosen something else meanwhile.
  if (record[name] !== value) return
  const choices = rows.flatMap((row, at) => (row ? [found(row, field, ids[at])] : []))
  if (!choices.length) return
  record[`${name}combo`] = isMulti(field) ? choices : choices[0]
  Object.assign(record, describedIn(record, name, choices))
  // Lists of rows show the name under the lookup's own column, unless that is a field of the group.
  const column = lower(field.displayfield)
  if (fieldPath(field).includes('.') && !isOwnField(column)) record[column] = choices[0].name
}

const finders = new WeakMap<FieldMeta[], RowFinder>()
/** One for each form: what was not found once is not looked for after every change. */
const finderOf = ({ attrLink }: ScreenConfig): RowFinder => {
  const found = finders.get(attrLink) ?? rowFinder()
  finders.set(attrLink, found)
  return found
}

/** Scripts fill rows with ids. Finds what these stand for; true when there is something new to show. */
export const nameFilledRows = async (config: ScreenConfig, data: Dict, find = finderOf(config)): Promise<boolean> => {
  const inRows = asList<FieldMeta>(config.comboFields).filter((field) => fieldPath(field).includes('.'))
  const nameless = () =>
    inRows.flatMap((field) => {
      const name = fieldName(field)
      const records = recordsOf(config, fieldPath(field), data)
      return records.filter((record) => !isEmpty(record[name]) && isEmpty(record[`${name}combo`]))
    }).length
  const before = nameless()
  if (!before) return false
  await comboValueUpdate({ ...config, comboFields: inRows }, data, find)
  return nameless() < before
}

/**
 * Completes the lookup fields that hold only an id, as after loading: scripts and screens want the row behind it. What can
 * not be found stays an id.
 */
export const comboValueUpdate = async (config: ScreenConfig, data: Dict, find = rowFinder()): Promise<void> => {
  const paths = new Set(asList<FieldMeta>(config.attrLink).map(fieldPath))
  const work = asList<FieldMeta>(config.comboFields).flatMap((field) => {
    const group = fieldPath(field).split('.').slice(0, -1).join('.')
    return recordsOf(config, fieldPath(field), data).map((record) =>
      nameValue(field, record, find, (name) => paths.has(`${group}.${name}`)),
    )
  })
  await Promise.all(work)
}
