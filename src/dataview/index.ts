import { registerControls } from '@/controls/field'
import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { registerScreens } from '@/core/screens'
import type { Dict } from '@/core/types'
import { isOn } from '@/core/values'
import { addScriptNames } from '@/expressions'
import { RenderChart } from './charts/RenderChart'
import { DataViewConfigTransform } from './configTransform'
import { DataViewScreen } from './list/DataViewScreen'
import { RenderEmpty } from './list/RenderEmpty'
import {
  getLookupCriteriaIndicator,
  getLookupDataFirst,
  setDefaultValueLookUp,
  setdefualtValLookUP,
} from './lookupDefaults'
import { refreshList, runDataView } from './openDataView'

registerControls({ RenderChart, RenderEmpty })
registerScreens({
  name: 'list',
  opens: [ACTION_TYPE_ID.DATAVIEW, ACTION_TYPE_ID.CALENDAR],
  load: ({ item, json, from, criteriaDefault }) =>
    item.actionmetatypeid === ACTION_TYPE_ID.CALENDAR
      ? runDataView(item, json, 'calendar')
      : runDataView(item, json, from, criteriaDefault),
  fits: ({ isDataView }, value) => isOn(isDataView) && (value as Dict)?.Service_Status !== 'error',
  Body: DataViewScreen,
  refresh: refreshList,
})
addScriptNames({
  ConfigFunctions: Object.freeze({
    DataViewConfigTransform,
    getLookupCriteriaIndicator,
    getLookupDataFirst,
    setDefaultValueLookUp,
    setdefualtValLookUP,
  }),
})

export { checkItemDataView, deleteDataViewRow, deleteRows, nameOf, namesOf, SelectDataViewItemBtn } from './buttons'
export { Arcs, RenderChart } from './charts/RenderChart'
export type { Point } from './charts/series'
export { codeScanner } from './codeSearch'
export { DataViewConfigTransform } from './configTransform'
export { wholeRow } from './criteria'
export { installIndicatorEngine } from './indicatorEngine'
export { DataViewScreen } from './list/DataViewScreen'
export { listKind, registerListKinds } from './list/DetailListSwitch'
export { headerActions } from './list/HeaderButtons'
export type { ListHost, ListProps, RowAction } from './list/host'
export { ListWidthProvider } from './list/listWidth'
export { RenderGroup } from './list/RenderGroup'
export { RenderListItemComponent } from './list/RenderListItemComponent'
export { deleteAction } from './list/rowActionList'
export { useAllRows } from './list/useAllRows'
export { type ListSource, openListSession, sessionOf } from './listSession'
export { getLookupDataFirst, setDefaultValueLookUp, setdefualtValLookUP } from './lookupDefaults'
export { CriteriaChange, onRefreshDataViewData, prepareFilters, refreshList, runDataView } from './openDataView'
export { checkCriteriaDrillDown, selectDataViewItemList } from './rowPress'
export * from './types'
export { getWorkFlow, nextStatuses, type WfmStatus, wfmStatusSetModel } from './workflow'
