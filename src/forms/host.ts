import { ImageViewer } from '@/controls/display'
import { CustomAlert } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import type { FormHost } from '@/core/hosts'
import { readPath } from '@/core/values'
import { setDefaultValueLookUp } from '@/dataview/lookupDefaults'
import { openLink } from '@/platform/links'
import { ChangeEventInput } from './change'
import { lookupCriteria } from './lookups/criteria'
import { deleteRowsColumn } from './rows/deleteRow'
import { showRowsModelPopup } from './rows/pickList'
import { selectDataViewItemProcess } from './rows/rowEditor'
import { groupPath, rowGroupAt, rowsOf } from './rows/rowGroup'
import { saveButton } from './save/pipeline'

const coming = () => {
  CustomAlert.show({ message: 'pageComing', messageTitle: 'warning' })
}

/** What scripts and lists ask of the open form. */
export const openFormHost: FormHost = {
  changeField: (field, row) => {
    const [group, name] = String(field.parampath ?? '')
      .toLowerCase()
      .split('.')
    const isRow = !!row && !!name && !!rowGroupAt(globValue.mainConfig, group)
    return ChangeEventInput(field, isRow ? { group, index: row.rowsIndex } : undefined)
  },
  save: ({ print } = {}) => saveButton(print),
  removeRow: async (row, group) => {
    const index = rowsOf(readPath(globValue.data, groupPath(group))).indexOf(row)
    if (index >= 0) await deleteRowsColumn(index, group)
  },
  openRows: (group, row) => void (row ? selectDataViewItemProcess(row, group) : showRowsModelPopup(group)),
  openFile: (field, record) => ImageViewer.show(record, field, 0, readPath(record, field.paramrealpath)),
  showFile: (_, address) => void openLink(address),
  scanCode: async () => coming() as undefined,
  openKpi: coming,
  resolveLookup: (field, rowNumber, record) => setDefaultValueLookUp(field, rowNumber, record, {}),
  lookupCriteria,
  closePopup: coming,
}
