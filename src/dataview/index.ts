import { registerControls } from '@/controls/field'
import { addScriptNames } from '@/expressions'
import { RenderChart } from './charts/RenderChart'
import { DataViewConfigTransform } from './configTransform'
import {
  getLookupCriteriaIndicator,
  getLookupDataFirst,
  setDefaultValueLookUp,
  setdefualtValLookUP,
} from './lookupDefaults'

registerControls({ RenderChart })
addScriptNames({
  ConfigFunctions: Object.freeze({
    DataViewConfigTransform,
    getLookupCriteriaIndicator,
    getLookupDataFirst,
    setDefaultValueLookUp,
    setdefualtValLookUP,
  }),
})

export { addBasketItem, removeBasketItem } from './basket'
export { checkItemDataView, deleteDataViewRow, SelectDataViewItemBtn } from './buttons'
export { Arcs, RenderChart } from './charts/RenderChart'
export type { Point } from './charts/series'
export { DataViewConfigTransform } from './configTransform'
export { installIndicatorEngine } from './indicatorEngine'
export { DataViewScreen } from './list/DataViewScreen'
export { registerListKinds } from './list/DetailListSwitch'
export type { ListHost, ListProps, RowAction } from './list/host'
export { RenderGroup } from './list/RenderGroup'
export { RenderListItemComponent } from './list/RenderListItemComponent'
export { deleteAction, rowMethods } from './list/rowActionList'
export { type ListSource, openSession, sessionOf } from './listSession'
export { getLookupDataFirst, setDefaultValueLookUp, setdefualtValLookUP } from './lookupDefaults'
export { CriteriaChange, onRefreshDataViewData, refreshList, runDataView } from './openDataView'
export { checkCriteriaDrillDown, selectDataViewItemList } from './rowPress'
export * from './types'
export { getWorkFlow, nextStatuses, type WfmStatus, wfmStatusSetModel } from './workflow'
