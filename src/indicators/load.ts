import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { type Loaded, loadScreen, type ScreenOpening } from '@/core/screens'
import type { Dict } from '@/core/types'
import { isOn } from '@/core/values'
import { getIndicatorDefinition } from '@/session'
import { openList } from './list'
import { productItem } from './openRelation'
import { openRecord } from './record'
import { indicatorScreen } from './transform'
import type { IndicatorConfig, IndicatorItem } from './types'

/** A menu of products with one entry is that entry. */
const soleEntry = (item: IndicatorItem, { kpitypeid }: Dict, entries: Dict[]): IndicatorItem | undefined =>
  item.actionmetatypeid !== ACTION_TYPE_ID.DATASTANDART_PRODUCT &&
  kpitypeid === ACTION_TYPE_ID.DATASTANDART_MENU &&
  entries.length === 1
    ? { ...productItem(entries[0]), defaultData: item.defaultData }
    : undefined

/** Opens an indicator: as a menu of products, as a list of its records, or as a form for one of them. */
export const runGlossary = async (
  item: IndicatorItem,
  json: Dict,
  criteriaDefault?: ScreenOpening['criteriaDefault'],
): Promise<Loaded> => {
  const definition = await getIndicatorDefinition(item)
  if (!definition) return ''
  const { config, data } = indicatorScreen(definition, { ...item, ...json }, criteriaDefault)
  if (Array.isArray(data)) {
    const sole = soleEntry(item, config, data)
    return sole ? loadScreen({ item: sole }) : { config, data, expression: {} }
  }
  const indicator = config as IndicatorConfig
  return isOn(config.isDataView) && item.methodname !== 'update'
    ? openList(indicator, item, json, criteriaDefault)
    : openRecord(indicator, data, item, json, criteriaDefault)
}
