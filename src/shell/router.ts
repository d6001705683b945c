import { ACTION_TYPE_ID as TYPE } from '@/core/actionTypes'
import { CustomAlert } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { replaceRoute } from '@/core/navigationRef'
import { AppStore, loaderStopAction } from '@/core/store'
import type { Dict, MenuItem } from '@/core/types'
import { isBlank } from '@/core/values'
import { type Defaults, engines, type Loaded } from './engines'
import { pageCode } from './items'

type Loader = (item: MenuItem, json: Dict, from?: string, criteriaDefault?: Defaults) => Loaded

const openPage: Loader = async (item) => {
  replaceRoute('BigMenu', { menus: [item], menuKey: pageCode(item) })
  return undefined
}

const openPackage: Loader = async () => {
  const messageTitle = 'Package хөгжүүлэлт хийгдэж байгаа. Одоогоор ажиллахгүй'
  CustomAlert.show({ message: 'Анхааруулга', messageTitle })
  AppStore.dispatch(loaderStopAction())
  return { config: {}, data: [] }
}

const openChart: Loader = async ({ actionmetadataid }) => {
  const config = await engines.runVelmorantChart(actionmetadataid)
  return config && { config: { ...config, chart: 1 }, data: config.data, expression: {} }
}

const indicatorTypes = [
  ...[TYPE.BUSINESS_GLOSSARY, TYPE.DATASTANDART_INSERT, TYPE.DATASTANDART_UPDATE, TYPE.DATASTANDART_PRODUCT],
  ...[TYPE.DATASTANDART_PROCESS, TYPE.DATASTANDART_READ, TYPE.DATASTANDART_METHOD, TYPE.DATASTANDART_DATASET],
  ...[TYPE.DATASTANDART_CONFIG, TYPE.DATASTANDART_MENU, TYPE.DATASTANDART_PAGE],
]

/** Action type to loader. Texts and numbers differ here: the text "44" leads nowhere. */
const loaders = new Map<unknown, Loader>([
  [TYPE.DATAVIEW, (...opening) => engines.runDataView(...opening)],
  [TYPE.PROCESS, (...opening) => engines.runProcess(...opening)],
  [TYPE.CALENDAR, (item, json) => engines.runDataView(item, json, 'calendar')],
  [TYPE.WORKSPACE, (item, json, _, criteriaDefault) => engines.runWorkspace(item, json, criteriaDefault)],
  [TYPE.LAYOUT, (item, json) => engines.runLayout(item.actionmetadataid, json)],
  [TYPE.DASHBOARD, (item, json) => engines.runVelmorantDashBoard(item, json)],
  [TYPE.DATASTANDART_SEMANTICID, (item) => engines.runSemantic(item)],
  [TYPE.DATASTANDART_CHECKLIST, (item, json, from) => engines.runCheckList(item, json, from)],
  [TYPE.CHART, openChart],
  [TYPE.PACKAGE, openPackage],
  [TYPE.PAGE, openPage],
  ...indicatorTypes.map((type): [unknown, Loader] => [
    type,
    (item, json, _, criteriaDefault) => engines.runGlossary(item, json, criteriaDefault),
  ]),
])

/** Loads what the item opens, by its action type. Nothing for types that open no screen, '' for a blank item. */
export const nextState = async (item: MenuItem, json?: Dict | null, from?: string, criteriaDefault?: Defaults) => {
  globValue.processSelectedTab = -1
  if (isBlank(item)) return ''
  return loaders.get(item.actionmetatypeid)?.(item, isBlank(json) ? {} : json!, from, criteriaDefault)
}
