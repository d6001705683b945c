import { formatDate, getFormatDateAndTime } from '../dates'
import { globValue } from '../globValue'
import type { Dict, ExpressionState, FieldMeta, ScreenConfig } from '../types'
import {
  asList,
  asMeant,
  deepCopy,
  isBlank,
  isEmpty,
  isRecord,
  isRowKey,
  isUnsafeKey,
  lastName,
  mergeJsonObjs,
  readPath,
  writePath,
} from '../values'
import { renderKpiValues } from './kpiValues'
import { isMissing, isRequired, missingMessage, wantsNoRow } from './required'

/** What stands in place of an input that must not be sent. */
interface SaveRefusal {
  error: 'true'
  msg: string
}

/** Gives the record that a value goes into, and creates it, with those around it, only when there is one. */
type Holder = () => Dict

const within =
  (outer: Holder, key: string): Holder =>
  () => {
    const record = outer()
    record[key] ??= {}
    return record[key]
  }

const isGroup = (field: FieldMeta) => field.datatype === 'group'

const rowsOf = (group: Dict): Dict[] =>
  Object.keys(group)
    .filter((key) => isRowKey(key) && isRecord(group[key]))
    .map((key) => group[key])

/** The text that a value travels as. The server's times have a date and all three parts. */
export const asText = (value: unknown, datatype: string | undefined): string => {
  if (value instanceof Date) return datatype === 'date' ? formatDate(value) : getFormatDateAndTime(value)
  const text = String(typeof value === 'number' ? asMeant(value) : value)
  if (datatype === 'time' && text.length === 5) return `1999-01-01 ${text}:00`
  return datatype === 'datetime' && text.length === 16 ? `${text}:00` : text
}

/**
 * The parameters of a form's save command: its record, field by field, every value as text, row groups as records of
 * numbered rows. The record itself stays as it is. Fails with what the user has to be told when a required value is missing.
 */
export const processInput = (
  attrLink: FieldMeta[] | Dict<FieldMeta>,
  pathKey: string,
  record: Dict,
  groupNames?: FieldMeta[] | Dict<FieldMeta> | null,
  expression?: ExpressionState | null,
): Dict => {
  const data = deepCopy(record)
  const input: Dict = {}
  const top: Holder = () => input
  const fields = asList<FieldMeta>(attrLink)
  const pathOf = (field: Dict) => String(field[pathKey] ?? '').toLowerCase()
  const groups = new Map(fields.filter(isGroup).map((group) => [pathOf(group), group]))
  const isOfNoRow = (field: FieldMeta) => {
    const [outer, ...inner] = pathOf(field).split('.')
    return inner.length > 0 && wantsNoRow(groups.get(outer), expression) && !rowsOf(data[outer] ?? {}).length
  }

  const write = (field: FieldMeta, source: unknown, key: string, holder: Holder, isTop: boolean, around: Dict[]) => {
    const members = isRecord(source) ? source : {}
    const value = members[key]
    // What a removed row lacks nobody can fill in any more.
    const isLacking =
      members.rowstate !== 'removed' && isMissing(field, value) && isRequired(field, expression, ...around)
    if (isLacking && !isOfNoRow(field)) throw new Error(missingMessage(field))
    if (isGroup(field)) {
      const chosen = members[`${key}combo`]
      // The rows of a group come from their own fields; what lies within a row also comes whole.
      if (!isEmpty(chosen)) holder()[key] = chosen
      else if (!isTop && !isEmpty(value)) {
        const target = holder()
        // Where fields are numbered within their group, they have been written before it.
        target[key] = mergeJsonObjs(value, target[key])
      }
    } else if (isRecord(value) && !(value instanceof Date)) {
      holder()[key] = value
    } else if (value !== undefined && value !== null) {
      const target = holder()
      if (!isEmpty(value)) target[key] = asText(value, field.datatype)
    }
  }

  const visit = (field: FieldMeta, path: string, source: unknown, holder: Holder, done = '', around: Dict[] = []) => {
    const [key, ...rest] = path.split('.')
    if (!rest.length) return write(field, source, key, holder, done === '', around)
    const below = rest.join('.')
    const place = done + key
    const value = isRecord(source) ? source[key] : undefined
    const isOuter = done === ''
    if (groups.has(place) && (isOuter ? isEmpty(value) : isBlank(value))) {
      // Servers expect the fields of a group without rows beside it; a required one refuses the save.
      if (isOuter) write(field, data, rest.at(-1)!, top, true, [])
      return
    }
    const rows = isRecord(value) ? rowsOf(value) : []
    const target = within(holder, key)
    if (!rows.length) visit(field, below, value, target, `${place}.`, around)
    rows.forEach((row, index) => {
      visit(field, below, row, within(target, String(index)), `${place}.`, [...around, row])
    })
  }

  renderKpiValues(fields, data)
  const rowStates = fields
    .filter(isGroup)
    .map((group) => ({ [pathKey]: `${pathOf(group)}.rowstate`, datatype: 'string' }))
  for (const field of [...fields, ...rowStates]) {
    const path = pathOf(field)
    if (path && !path.split('.').some(isUnsafeKey)) visit(field, path, data, top)
  }
  for (const group of asList<FieldMeta>(groupNames)) {
    const path = String(group.paramrealpath).toLowerCase()
    const rows = group.recordtype === 'rows' && readPath(input, path)
    if (!isRecord(rows)) continue
    // What waits in the group for new rows is not sent, nor a group that has nothing else.
    for (const key of Object.keys(rows)) if (!isRowKey(key)) delete rows[key]
    const around = path.includes('.') ? readPath(input, path.slice(0, path.lastIndexOf('.'))) : input
    if (!Object.keys(rows).length) delete around[lastName(path)]
  }
  return input
}

/** The same for scripts, which find in the answer why there is no input. */
export const createProcessInputJson = (...given: Parameters<typeof processInput>): Dict | SaveRefusal => {
  try {
    return processInput(...given)
  } catch (error) {
    return { error: 'true', msg: (error as Error).message }
  }
}

/** Gives the record back to the screen, with its times as the user sees them. */
export const backTimeFormat = (config: ScreenConfig, data: Dict): void => {
  for (const field of asList<FieldMeta>(config?.attrLink)) {
    const value = field.datatype === 'time' ? readPath(data, field.paramrealpath) : undefined
    if (typeof value === 'string' && value.length === 19) writePath(data, field.paramrealpath!, value.slice(11, 16))
  }
  globValue.data = data
}
