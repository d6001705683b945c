import { flagTypes } from '../fieldTypes'
import { translateWith } from '../language'
import type { Dict, ExpressionState, FieldMeta, ScreenConfig } from '../types'
import { asList, isEmpty, isNo, isOn, lower, readPath } from '../values'

export const missingMessage = (field: FieldMeta) => translateWith('fieldEmpty', field.labelname ?? '')

/** What scripts have said under a path, about the rows with these numbers first, then about all; `rows`: of how many at least. */
const saidLast = (
  expression: ExpressionState | null | undefined,
  names: string[],
  numbers: number[],
  what: string,
  rows = 0,
): unknown => {
  for (let known = Math.min(numbers.length, names.length - 1); known >= rows; known--) {
    const path = names.flatMap((name, at) => (at < known ? [name, numbers[at]] : name)).join('.')
    const said = readPath(expression, path + what)
    if (said) return said
  }
}

/**
 * What the form's scripts have said of it last, for the field of a row in that row alone; else its metadata. What they have
 * hidden in a row, or the group that it stands in, nobody can fill in there. `rows`: those that it stands in, the outermost
 * first.
 */
export const isRequired = (
  field: FieldMeta,
  expression: ExpressionState | null | undefined,
  ...rows: (Dict | null | undefined)[]
): boolean => {
  const names = lower(field.paramrealpath).split('.')
  const numbers = rows.flatMap((row) => row?.rowsIndex ?? [])
  const isHidden = names.some(
    (_, at) => saidLast(expression, names.slice(0, at + 1), numbers, 'hideShow', 1) === 'hide',
  )
  return !isHidden && isOn(saidLast(expression, names, numbers, 'isrequired') ?? field.isrequired)
}

/** Scripts have hidden the group: nobody could add a row there. What a part of one record lacks is still asked for. */
export const wantsNoRow = (group: FieldMeta | undefined, expression?: ExpressionState | null): boolean =>
  group?.recordtype === 'rows' && readPath(expression, `${lower(group.paramrealpath)}hideShow`) === 'hide'

/** An amount of 0 that a script has worked out says as much as one that was typed, and a box that it has ticked is ticked. */
export const asTyped = (value: unknown, { datatype }: FieldMeta = {}) => {
  if (value === true && flagTypes.includes(datatype ?? '')) return '1'
  return value === 0 ? '0' : value
}

export const isMissing = (field: FieldMeta, value: unknown): boolean =>
  isEmpty(value) ||
  value === 'undefined' ||
  (typeof value === 'object' && Object.keys(value as object).length === 0 && !(value instanceof Date)) ||
  (field.datatype === 'boolean' && isNo(value))

/** False when the value at the path, such as "dtl[0].qty", is required and missing. */
export const checkIsRequired = (
  field: FieldMeta,
  path: string,
  data: unknown,
  expression?: ExpressionState | null,
): boolean => !isRequired(field, expression) || !isMissing(field, readPath(data, path))

/** Fails with the message for the first required field of the form that has no value; of a list, in any of its rows. */
export const checkIsRequiredVL = (config: ScreenConfig, data: Dict | Dict[], expression?: ExpressionState | null) => {
  const records = isEmpty(data) || isEmpty((data as Dict)[0]) ? [data] : asList(data)
  for (const field of asList<FieldMeta>(config.attrLink)) {
    for (const record of records) {
      if (!checkIsRequired(field, field.paramrealpath ?? '', record, expression)) throw new Error(missingMessage(field))
    }
  }
}
