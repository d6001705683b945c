import { ACTION_TYPE_ID as TYPE } from '@/core/actionTypes'
import { registerRoutes, registerScreens } from '@/core/screens'
import type { ScreenConfig } from '@/core/types'
import { lazyPart } from '@/core/ui'
import { isOn } from '@/core/values'
import { installIndicatorEngine } from '@/dataview'
import { formOf, saveForm } from '@/forms'
import { openFirstSteps, runCheckList, runSemantic, selectItemCheckList, selectItemSemantic } from './checklist'
import { runVelmorantChart, runVelmorantDashBoard } from './dashboard'
import { runGlossary } from './load'
import { addDetailRow } from './rowForms'
import { deleteRowData, indicatorDrill, runRowMethod, selectIndicatorProduct } from './rows'
import { installChecklist } from './save'
import type { IndicatorConfig } from './types'

// Their lists and forms are drawn like all others.
registerScreens({
  name: 'indicator',
  opens: [
    TYPE.BUSINESS_GLOSSARY,
    TYPE.DATASTANDART_INSERT,
    TYPE.DATASTANDART_UPDATE,
    TYPE.DATASTANDART_PRODUCT,
    TYPE.DATASTANDART_PROCESS,
    TYPE.DATASTANDART_READ,
    TYPE.DATASTANDART_METHOD,
    TYPE.DATASTANDART_DATASET,
    TYPE.DATASTANDART_CONFIG,
    TYPE.DATASTANDART_MENU,
    TYPE.DATASTANDART_PAGE,
  ],
  load: ({ item, json, criteriaDefault, within }) => runGlossary(item, json, criteriaDefault, within),
})
registerScreens(
  { name: 'checklist', opens: [TYPE.DATASTANDART_CHECKLIST], load: runCheckList },
  { name: 'taskFlow', opens: [TYPE.DATASTANDART_SEMANTICID], load: runSemantic },
  {
    name: 'dashboard',
    opens: [TYPE.DASHBOARD],
    load: runVelmorantDashBoard,
    fits: ({ dashBoard }) => isOn(dashBoard),
    Body: lazyPart(async () => ({ default: (await import('./Dashboard')).Dashboard })),
  },
  {
    name: 'chart',
    opens: [TYPE.CHART],
    load: runVelmorantChart,
    fits: ({ chart }) => isOn(chart),
    Body: lazyPart(async () => ({ default: (await import('./Dashboard')).SingleChart })),
  },
)
installChecklist(openFirstSteps)

registerRoutes({ BasketItems: lazyPart(async () => ({ default: (await import('./BasketItems')).BasketItems })) })

const indicator = (config: ScreenConfig) => config as IndicatorConfig

installIndicatorEngine({
  pressRow: (row, config, column) => {
    if (isOn(config.isTaskFlow)) return selectItemSemantic(row, config)
    if (isOn(config.isIndicator)) return indicatorDrill(row, indicator(config), column)
    return selectItemCheckList(row, config)
  },
  runMethod: (button, rows, config) => runRowMethod(button, rows, indicator(config)),
  deleteRow: (row, config) => deleteRowData([row], indicator(config)),
  save: (config) => saveForm(formOf(config)),
  openProduct: selectIndicatorProduct,
  addDetailRow,
})

export { runGlossary } from './load'
export { checkRelationCriteria, getIndicatorParamMap, setMapDetailConfig } from './mappings'
export { getIndicatorTypeCode } from './openRelation'
export { relatedItem } from './relationPage'
export { getTabsCheckList } from './transform'
export type * from './types'
