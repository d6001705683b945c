import { type FieldPlace, fieldName, fieldPath, readField } from '@/controls/field'
import { globValue } from '@/core/globValue'
import { isMissing, isRequired, missingMessage } from '@/core/save'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { asList, readPath } from '@/core/values'
import { getRowItems } from '@/themes'
import { publishData } from './publish'
import { groupNow } from './rows/openGroups'
import { editedRow } from './rows/rowEditor'
import { groupPath, rowGroupsOf, rowsOf } from './rows/rowGroup'

/** The form whose save was refused: from then on its fields say what they lack, until they have it. */
let refused: ScreenConfig | undefined

const lacks = (field: FieldMeta, value: unknown) => isRequired(field, globValue.expression) && isMissing(field, value)

const columnsOf = (group: FieldMeta) => getRowItems(group, asList<FieldMeta>(globValue.mainConfig?.attrLink))

const isRows = ({ datatype, recordtype }: FieldMeta) => datatype === 'group' && recordtype === 'rows'

/** A group without rows is not saved when one of its columns is required. */
const lacksRows = (group: FieldMeta, value: unknown) =>
  !rowsOf(value).length && [group, ...columnsOf(group)].some((field) => isRequired(field, globValue.expression))

export const complaintAt = (place: FieldPlace, field: FieldMeta): string | undefined => {
  // Nobody has had the chance yet to fill a new row in.
  if (refused !== place.config() || (place.kind === 'rowEditor' && editedRow()?.isNew)) return undefined
  const value = readField(place, field)
  return (isRows(field) ? lacksRows(field, value) : lacks(field, value)) ? missingMessage(field) : undefined
}

export interface RowComplaint {
  index: number
  text: string
}

/** The first field that a row lacks, in itself or in its own rows. */
const lackIn = (group: FieldMeta, row: Dict): FieldMeta | undefined => {
  if (row.rowstate === 'removed') return undefined
  for (const column of columnsOf(group)) {
    const value = row[fieldName(column)]
    const [lacking] = isRows(column)
      ? rowsOf(value).flatMap((inner) => lackIn(column, inner) ?? [])
      : lacks(column, value)
        ? [column]
        : []
    if (lacking) return lacking
  }
  return undefined
}

/** The rows that lack something, each with the first of it. */
export const rowComplaints = (group: FieldMeta): RowComplaint[] =>
  refused === globValue.mainConfig
    ? rowsOf(groupNow(group)).flatMap((row, index) => {
        const field = lackIn(group, row)
        return field ? [{ index, text: missingMessage(field) }] : []
      })
    : []

const revealers = new Map<string, () => void>()

/** Whoever draws a field says how to bring it into view. */
export const onReveal = (path: string, reveal: () => void) => {
  revealers.set(path, reveal)
  return () => {
    if (revealers.get(path) === reveal) revealers.delete(path)
  }
}

/** Marks what the form lacks and goes to the first of it; false when none of that is on the screen. */
export const showMissing = (): boolean => {
  const config = globValue.mainConfig!
  const { data } = globValue
  refused = config
  publishData()
  const groups = new Map(rowGroupsOf(config).map((group) => [groupPath(group), group]))
  const found = asList<FieldMeta>(config.attrLink).find((field) => {
    const path = fieldPath(field)
    if (!revealers.has(path)) return false
    const group = groups.get(path)
    const value = readPath(data, path)
    return group ? lacksRows(group, value) || rowComplaints(group).length : lacks(field, value)
  })
  // The loader gives the focus back before it goes.
  if (found) setTimeout(revealers.get(fieldPath(found))!)
  return !!found
}
