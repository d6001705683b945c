import { fieldLabel } from '@/controls/field'
import { translate } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import { asList, lastName } from '@/core/values'
import { nameOf } from '@/dataview/buttons'
import { getRowItems } from '@/themes'
import type { FormSession } from '../session'
import type { DetailRow } from '../types'

/** "Products 2": what a row is called that has no name of its own. */
export const rowTitle = (group: FieldMeta, index: number): string =>
  `${fieldLabel(group) || fieldLabel({ labelname: group.tabname }) || translate('row')} ${index + 1}`

/** What the row shows of its name, as in lists; where it is still empty, its number. */
export const rowName = ({ config }: FormSession, group: FieldMeta, row: DetailRow): string => {
  const shown = getRowItems(group, asList(config.showFields))
  const ShowColumn = shown.map((field) => ({ ...field, paramrealpath: lastName(field.paramrealpath) }))
  return nameOf({ ...row, id: '' }, { ShowColumn }) || rowTitle(group, row.rowsIndex ?? 0)
}
