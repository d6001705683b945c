import { fieldLabel } from '@/controls/field'
import { translate } from '@/core/language'
import type { FieldMeta } from '@/core/types'

/** "Products 2": what a row is called that has no name of its own. */
export const rowTitle = (group: FieldMeta, index: number): string =>
  `${fieldLabel(group) || fieldLabel({ labelname: group.tabname }) || translate('row')} ${index + 1}`
