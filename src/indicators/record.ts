import { recordPlace } from '@/controls/field'
import type { CriteriaMap, Dict, FieldMeta, ScreenLoad } from '@/core/types'
import { isBlank, isEmpty, isObject, isOn, lower, readPath, rowsOf, writePath } from '@/core/values'
import {
  addSaveButton,
  defaultChoice,
  type FormTarget,
  fillInOrder,
  fillLater,
  fillLookup,
  followedByIndicator,
  formOf,
  keyOf,
  openRecordForm,
  type ProcessConfig,
  type RowFinder,
  rowFinder,
  takeKeptForm,
  targetOf,
} from '@/forms'
import { getConfigValue, getDataStandartRowData, getDataStandartRowDataQuery } from '@/session'
import { getIndicatorParamMap } from './mappings'
import { saveDetailRow, takeDetailRows } from './rowForms'
import { recordStore } from './save'
import { hasChoices } from './transform/fields'
import type { IndicatorConfig, IndicatorItem, IndicatorRelation } from './types'

const fillSetting = async ({ configcode, paramrealpath }: FieldMeta, data: Dict, find: RowFinder) => {
  const value = await getConfigValue(configcode!).catch(() => undefined)
  if (value) writePath(data, paramrealpath!, value)
  if (value !== undefined) return
  fillLater(find, async ({ data }, find) => {
    if (isEmpty(readPath(data, paramrealpath))) await fillSetting({ configcode, paramrealpath }, data, find)
  })
}

/** Some defaults are settings of the company. */
const fillSettings = async ({ attrLink }: IndicatorConfig, data: Dict, find: RowFinder) => {
  const fields = attrLink.filter(({ configcode, paramrealpath }) => !isEmpty(configcode) && !isEmpty(paramrealpath))
  await Promise.all(fields.map((field) => fillSetting(field, data, find)))
}

/** The defaults of lookups; a group without rows keeps them for those that will be picked. */
const fillLookups = async (config: IndicatorConfig, data: Dict, find: RowFinder) => {
  const fields = config.attrLink.filter((field) => hasChoices(field) && !isBlank(field.defaultvalue))
  const rowGroups = new Set(config.groupTabs.map(({ paramrealpath }) => paramrealpath))
  await fillInOrder(fields, followedByIndicator, async (field) => {
    const path = lower(field.paramrealpath)
    const group = path.split('.').slice(0, -1).join('.')
    if (!rowGroups.has(group) || rowsOf(readPath(data, group)).length) return fillLookup(field, { config, data }, find)
    const value = await defaultChoice(field, recordPlace(data), find)
    if (value) writePath(data, path, value)
  })
}

/** A new record, unless something is to be read. Some methods that change records are called "create". */
const isNew = ({ methodname }: IndicatorItem, { name }: IndicatorConfig) =>
  lower(methodname) === 'create' && !lower(name).includes('засах')

/** How the form's record is read; nothing when there is none to read. */
const reader = (item: IndicatorItem, json: Dict, config: IndicatorConfig, data: Dict) => {
  if (isNew(item, config)) return undefined
  const relation: IndicatorRelation | undefined = item.getIndicatorIdRelation ?? config.getIndicatorIdRelation
  const values = relation ? getIndicatorParamMap(relation, data) : isObject(item.criteria) ? item.criteria : {}
  if (isEmpty(item.getdataid) && isBlank(values)) return undefined
  const asked = {
    ...item,
    // A status that opens it need not know which indicator has the record.
    srcindicatorid: item.srcindicatorid || config.indicatorid,
    ...(relation && { getIndicatorId: relation.indicatormetainfo?.getindicatorid }),
  }
  return () =>
    isBlank(json) || item.isworkflow ? getDataStandartRowData(asked, values) : getDataStandartRowDataQuery(asked)
}

/** Opens a form for a record of an indicator. It is a form like any other, with a way of its own to read and to save. */
export const openRecord = async (
  config: IndicatorConfig,
  data: Dict,
  item: IndicatorItem,
  json: Dict,
  criteriaDefault?: CriteriaMap | Dict | null,
): Promise<ScreenLoad | undefined> => {
  const kept = takeKeptForm(item)
  if (kept) return kept
  const { workFlowBtns, setrowwfmstatus, basketAddRows, basketItemIndex, basketData } = json
  const find = rowFinder()
  await fillSettings(config, data, find)
  await fillLookups(config, data, find)
  if (isNew(item, config)) delete data.id
  if (setrowwfmstatus) data.setrowwfmstatus = setrowwfmstatus
  // Also methods that are called neither "create" nor "update" keep what is filled in.
  const isSaved = config.showFields.some(({ defaultSave }) => isOn(defaultSave))
  Object.assign(config, {
    showFields: isSaved ? config.showFields : [...config.showFields, addSaveButton()],
    data: { ...data, ...basketData },
    ...(!isBlank(workFlowBtns) && { workFlowBtns }),
    ...(!isBlank(item.checkListParams) && { checkListParams: item.checkListParams }),
    ...(basketAddRows && { basketAddRows: true, basketItemIndex }),
    ...(basketData && { basketEditRows: true }),
  })
  const read = basketData ? undefined : reader(item, json, config, data)
  const isChange = lower(item.methodname) === 'update'
  const id = isChange ? item.getdataid || config.data[keyOf(config)] : undefined
  // What is only run need not have a record.
  const isThere = !!read || !isChange
  const target: FormTarget = isNew(item, config) ? { is: 'new' } : isThere ? { is: 'stored', id } : targetOf(id)
  const form = config as unknown as ProcessConfig
  const load = await openRecordForm(form, { item, json, criteriaDefault }, target, recordStore(config, read), find)
  if (basketAddRows) formOf(config).save = saveDetailRow
  else if (load) takeDetailRows(config, load.data)
  return load
}
