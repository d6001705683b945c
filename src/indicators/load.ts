import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { type Loaded, loadScreen, type ScreenOpening } from '@/core/screens'
import type { Dict, FieldMeta } from '@/core/types'
import { isEmpty, isOn, recordsIn } from '@/core/values'
import { getIndicatorDefinition, getIndicatorMenu } from '@/session'
import { getWidgetDV } from '@/themes'
import { openRequestForm } from './checklist'
import { openList } from './list'
import { isRelation, productItem } from './openRelation'
import { openRecord } from './record'
import { indicatorScreen } from './transform'
import type { IndicatorConfig, IndicatorItem, IndicatorRelation } from './types'

/** A menu of products with one entry is that entry. It may say itself where its record comes from. */
const soleEntry = (
  item: IndicatorItem,
  { kpitypeid }: Dict,
  entries: IndicatorRelation[],
): IndicatorItem | undefined => {
  const isMenu =
    item.actionmetatypeid !== ACTION_TYPE_ID.DATASTANDART_PRODUCT &&
    String(kpitypeid) === ACTION_TYPE_ID.DATASTANDART_MENU
  if (!isMenu || entries.length !== 1) return undefined
  const [entry] = entries
  const getIndicatorIdRelation =
    isRelation(entry) && !isEmpty(entry.indicatormetainfo?.getindicatorid) ? entry : undefined
  return { ...productItem(entry), getIndicatorIdRelation, defaultData: item.defaultData }
}

const menuColumns: FieldMeta[] = [
  { paramname: 'icon', datatype: 'file', themepositionno: '2' },
  { paramname: 'menu_name', datatype: 'text', themepositionno: '1' },
].map((column) => ({
  ...column,
  parampath: column.paramname,
  paramrealpath: column.paramname,
  isshow: '1' as const,
  isshowmobile: '1',
}))

/** The menu of a module of indicators, as sections of pages show it. */
const moduleMenu = async ({ kpiIndicatorModuleId, title, widgetcode, ...section }: IndicatorItem): Promise<Loaded> => {
  const entries = recordsIn(await getIndicatorMenu(String(kpiIndicatorModuleId)))
  const config = {
    isIndicator: '1',
    isDataView: 1 as const,
    title,
    ShowColumn: menuColumns,
    widget: getWidgetDV(String(widgetcode ?? ''), section),
  }
  return { config, data: entries.map((entry) => ({ ...entry, selectType: 'menu' })), expression: {} }
}

/** Opens an indicator: as a menu of products, as a list of its records, or as a form for one of them. */
export const runGlossary = async (
  item: IndicatorItem,
  json: Dict,
  criteriaDefault?: ScreenOpening['criteriaDefault'],
  within?: ScreenOpening['within'],
): Promise<Loaded> => {
  if (!isEmpty(item.kpiIndicatorModuleId)) return moduleMenu(item)
  const definition = await getIndicatorDefinition(item)
  if (!definition) return ''
  const { config, data } = indicatorScreen(definition, { ...item, ...json }, criteriaDefault)
  if (Array.isArray(data)) {
    const sole = soleEntry(item, config, data)
    return sole ? loadScreen({ item: sole, within }) : { config, data, expression: {} }
  }
  const indicator = config as IndicatorConfig
  if (isOn(config.isDataView)) return openList(indicator, item, json, criteriaDefault)
  const openForm = indicator.isNormalRelation ? openRequestForm : openRecord
  return openForm(indicator, data, item, json, criteriaDefault)
}
