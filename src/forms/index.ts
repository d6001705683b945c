import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { registerRoutes, registerScreens } from '@/core/screens'
import { lazyPart } from '@/core/ui'
import { fillOnReturn } from '@/expressions'
import { runProcess } from './load'
import { refreshForm } from './refresh'
import { formOf } from './session'
import { AddRow, FormScreen } from './views'

registerScreens({
  name: 'form',
  opens: [ACTION_TYPE_ID.PROCESS],
  load: ({ item, json, from, criteriaDefault }) => runProcess(item, json, from, criteriaDefault),
  Body: FormScreen,
  refresh: (config, isBeside) => {
    // Rows that the load text fills in can have been added on another screen, or paid. Where only an answer was lost, they stay.
    if (!isBeside && !formOf(config).isInDoubt) fillOnReturn(config)
    return refreshForm(config)
  },
})
registerRoutes({
  AddRows: AddRow,
  KpiWindow: lazyPart(async () => ({ default: (await import('./views/kpi/KpiWindow')).KpiWindow })),
})

export { ChangeEventInput } from './change'
export { createFields, processConfigTransform } from './config/processConfig'
export { addSaveButton } from './config/systemButtons'
export { openFormHost } from './host'
export {
  giveUpForms,
  holdsWork,
  isFormWaiting,
  isHalfFilled,
  isKeepable,
  resumeForm,
  resumeRows,
  takeKeptForm,
} from './keptForm'
export { getProcessVal, openRecordForm, runProcess } from './load'
export { lookupCriteria } from './lookups/criteria'
export {
  comboValueUpdate,
  defaultChoice,
  fillInOrder,
  fillLater,
  fillLookup,
  type RowFinder,
  rowFinder,
} from './lookups/names'
export { followedByIndicator } from './lookups/places'
export { hasAllFiles, showMissing } from './missing'
export { formPlace, pickPlace, rowEditorPlace, rowPlace } from './places'
export { refreshForm, refreshProcessData } from './refresh'
export { rowsOf } from './rowGroup'
export { deleteRowsColumn } from './rows/deleteRow'
export { editedRow } from './rows/layers'
export { leaveAddRows } from './rows/leaveRows'
export { comboCheckItemProcess, ownRowFor, showRowsModelPopup } from './rows/pickList'
export { addRow, openNewRow, openRow, selectDataViewItemProcess } from './rows/rowEditor'
export { createFileMap } from './save/links'
export { saveButton, saveForm } from './save/pipeline'
export {
  drawForm,
  type FormSession,
  formOf,
  formsNow,
  type RecordStore,
  screenForm,
} from './session'
export { type FormTarget, keyOf, targetOf } from './target'
export type * from './types'
export { AddRow, FormScreen } from './views'
export { GlobPopupModal, openPopup } from './views/PopupForm'
export { BesideContext } from './views/page'
