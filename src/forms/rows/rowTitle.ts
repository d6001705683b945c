import { fieldLabel } from '@/controls/field'
import { translate } from '@/core/language'
import type { FieldMeta, ScreenConfig } from '@/core/types'
import { asList, lastName } from '@/core/values'
import { nameOf } from '@/dataview/buttons'
import { getRowItems } from '@/themes'
import { groupTemplate } from '../groupTemplate'
import type { FormSession } from '../session'
import type { DetailRow } from '../types'

/** "Products 2": what a row is called that has no name of its own. */
export const rowTitle = (group: FieldMeta, index: number): string =>
  `${fieldLabel(group) || fieldLabel({ labelname: group.tabname }) || translate('row')} ${index + 1}`

const lists = new WeakMap<FieldMeta, { fields: unknown; list: ScreenConfig }>()
/** The group as a list with columns. Each of its rows asks for it. */
const listOf = (group: FieldMeta, fields: ScreenConfig['showFields']): ScreenConfig => {
  const known = lists.get(group)
  if (known?.fields === fields) return known!.list
  const shown = getRowItems(group, asList(fields))
  const ShowColumn = shown.map((field) => ({ ...field, paramrealpath: lastName(field.paramrealpath) }))
  const list = { ShowColumn, widget: groupTemplate(group) }
  lists.set(group, { fields, list })
  return list
}

/** What the row shows of its name, as in lists; where it is still empty, its number. */
export const rowName = ({ config }: FormSession, group: FieldMeta, row: DetailRow): string =>
  nameOf({ ...row, id: '' }, listOf(group, config.showFields)) || rowTitle(group, row.rowsIndex ?? 0)
