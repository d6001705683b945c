import { ImageViewer } from '@/controls/display'
import { CustomAlert } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import type { FormHost } from '@/core/hosts'
import type { Dict, FieldMeta } from '@/core/types'
import { readPath } from '@/core/values'
import { setDefaultValueLookUp } from '@/dataview/lookupDefaults'
import type { RowPlace } from '@/expressions'
import { openLink } from '@/platform/links'
import { changeCalledFor } from './change'
import { lookupCriteria } from './lookups/criteria'
import { deleteRowsColumn } from './rows/deleteRow'
import { groupNow } from './rows/openGroups'
import { editedRows } from './rows/rowEditor'
import { groupPath, rowGroupAt, rowsOf } from './rows/rowGroup'
import { saveButton } from './save/pipeline'

const coming = () => {
  CustomAlert.show({ message: 'pageComing', messageTitle: 'warning' })
}

/** The row whose field a script means: the one in the row editor, as long as that is open. */
const placeOf = (field: FieldMeta, row?: Dict): RowPlace | undefined => {
  const [group, name] = String(field.parampath ?? '')
    .toLowerCase()
    .split('.')
  if (!name || !rowGroupAt(globValue.mainConfig, group)) return undefined
  const [edited] = editedRows()
  if (edited && groupPath(edited.group) === group) return { group, index: edited.index, edited: true }
  return row && { group, index: row.rowsIndex }
}

/** What scripts and lists ask of the open form. */
export const openFormHost: FormHost = {
  changeField: (field, row) => changeCalledFor(field, () => placeOf(field, row)),
  save: ({ print } = {}) => saveButton(print),
  removeRow: async (row, group) => {
    const index = rowsOf(groupNow(group)).indexOf(row)
    if (index >= 0) await deleteRowsColumn(index, group)
  },
  openFile: (field, record) => ImageViewer.show(record, field, 0, readPath(record, field.paramrealpath)),
  showFile: (_, address) => void openLink(address),
  openKpi: coming,
  resolveLookup: (field, rowNumber, record) => setDefaultValueLookUp(field, rowNumber, record, {}),
  lookupCriteria,
  closePopup: coming,
}
