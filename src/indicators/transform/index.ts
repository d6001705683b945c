import { ACTION_TYPE_ID } from '@/core/actionTypes'
import type { CriteriaMap, Dict, FieldMeta, Flag, ScreenConfig } from '@/core/types'
import {
  asList,
  deepCopy,
  filterDefault,
  isBlank,
  isDefault,
  isEmpty,
  isOn,
  isSaid,
  lower,
  readJson,
  readPath,
  recordsIn,
  rowsOf,
  writePath,
} from '@/core/values'
import { addSaveButton, createFields } from '@/forms'
import { getWidgetDV, getWidgetMenu, getWidgets } from '@/themes'
import type { IndicatorConfig, IndicatorDefinition, IndicatorItem, IndicatorRelation } from '../types'
import { completeField, descriptionOf, type FieldUse, hasChoices } from './fields'
import { relationLists } from './relations'

/** What a definition becomes, before anything is loaded for it. */
export interface IndicatorScreen {
  config: IndicatorConfig | ScreenConfig
  /** The record that a form starts with, or the entries of a product menu. */
  data: any
}

/** The indicator's own record. Its text may be broken into lines within values. */
const recordOf = ({ jsonconfig }: IndicatorDefinition): Dict =>
  isEmpty(jsonconfig) ? {} : readJson(jsonconfig!.replace(/\s+/g, ' '))

/** The record that a form starts with: every path is there, with its default where nothing else was given. */
const startRecord = (fields: FieldMeta[], rowGroups: FieldMeta[], given: Dict | undefined): Dict => {
  const record: Dict = deepCopy(given ?? {})
  const inRows = new Set(rowGroups.map(({ paramrealpath }) => paramrealpath))
  for (const field of fields) {
    const { paramrealpath: path, datatype } = field
    if (!path) continue
    // That of a lookup stands for a row, which has to be looked for.
    const defaultvalue = hasChoices(field) ? undefined : field.defaultvalue
    const group = path.split('.').slice(0, -1).join('.')
    if (inRows.has(group)) {
      // What belongs to rows has no place beside them; a group without any keeps it for those that will be picked.
      if (isDefault(defaultvalue) && !rowsOf(readPath(record, group)).length)
        writePath(record, path, String(defaultvalue))
      continue
    }
    createFields(record, path, datatype)
    if (!isDefault(defaultvalue) || isSaid(readPath(record, path))) continue
    field.begunWith = String(defaultvalue)
    writePath(record, path, field.begunWith)
  }
  return record
}

const byNumber = (name: string) => (one: Dict, other: Dict) => (Number(one[name]) || 0) - (Number(other[name]) || 0)

const isMethod = (method: unknown, ...names: string[]) => names.includes(lower(method))

/** What is chosen in a filter is kept in it; the column stays as it is. */
const filterOf = (column: FieldMeta): FieldMeta => ({
  ...column,
  ismandatorycriteria: 1,
  iscriteria: 1,
  defaultvalue: filterDefault(column.defaultvalue),
})

const fieldLists = (given: FieldMeta[], use: FieldUse) => {
  const attrLink = given.map((field) => completeField(field, use))
  const drawn = attrLink.filter(({ isrender }) => isOn(isrender)).sort(byNumber('ordernumber'))
  const ShowColumn = use.isForm ? [] : drawn
  const Criteria = ShowColumn.filter(({ isfilter }) => isOn(isfilter)).map(filterOf)
  const groupNames = attrLink.filter(({ datatype }) => datatype === 'group')
  groupNames.forEach((group, index) => {
    group.tabIndex = index
  })
  return {
    attrLink,
    detailinfo: attrLink.flatMap((field, at) => [
      ...(isEmpty(field.paramrealpath) ? [] : [field]),
      ...(hasChoices(field) ? [descriptionOf({ ...field, columnname: given[at].columnname })] : []),
    ]),
    showFields: use.isForm ? drawn : [],
    ShowColumn,
    Criteria,
    CriteriaAdvanced: Criteria.filter(({ isadvanced }) => isOn(isadvanced)),
    Footer: ShowColumn.filter(({ columnaggregate }) => !isEmpty(columnaggregate)),
    comboFields: attrLink.filter((field) => hasChoices(field) && field.showtype !== 'radio'),
    radioFields: attrLink.filter(({ showtype }) => showtype === 'radio'),
    groupNames,
    groupTabs: groupNames.filter(({ recordtype }) => recordtype === 'rows'),
  }
}

/** The column with a row's record id. A checklist may name it among the fields of its structure alone. */
const recordIdColumn = (fields: FieldMeta[], structure: FieldMeta[], isChecklist: boolean): string | undefined => {
  const isId = ({ inputname }: FieldMeta) => inputname === 'META_VALUE_ID'
  const own = fields.findLast(isId)?.paramrealpath
  return own ?? (isChecklist ? structure.filter(isId).map(({ columnname }) => lower(columnname))[0] : undefined)
}

/** The tabs of a checklist: the request itself, then one for each name that its steps have. */
export const getTabsCheckList = ({ shortdescription, relationMeta }: Dict) => {
  const menuWidget = getWidgetMenu('')
  const first = isEmpty(shortdescription) ? 'Хүсэлт' : shortdescription
  const names = asList<IndicatorRelation>(relationMeta).map(({ tabname }) => tabname)
  const menus = [...new Set([first, ...names.filter((name) => !isEmpty(name))])].map((translatedname, index) => ({
    translatedname,
    isGradient: 1,
    ...(index === 0 && { isDefualt: 1 }),
    index,
    ...menuWidget,
  }))
  return { menus, menuWidget }
}

/** The relations of an indicator as a menu. */
const productMenu = ({ relationdtl, title, kpitypeid }: IndicatorConfig, item: IndicatorItem): IndicatorScreen => {
  const { actionmetadataid, actionmetatypeid } = item
  const shown = relationdtl.filter(({ ishide }) => !isOn(ishide))
  let next = 100
  const entries = shown.map((relation) => ({
    ...relation,
    selectType: 'menu',
    productRelationItem: true,
    name: isEmpty(relation.labelname) ? relation.name : relation.labelname,
    ordernum: isBlank(relation.ordernum) ? next++ : relation.ordernum,
  }))
  const config: ScreenConfig = {
    widget: getWidgetDV('menutheme2'),
    Style: { groupfield: 'groupname' },
    ShowColumn: [
      { paramrealpath: 'name', position: '2', isshow: '1' },
      { paramrealpath: 'photoname', position: '1', isshow: '1', datatype: 'file' },
    ],
    actionmetadataid,
    actionmetatypeid,
    isDataView: '1' as Flag,
    title,
    kpitypeid,
  }
  return { config, data: entries.sort(byNumber('ordernum')) }
}

/** Kinds of indicators that are always a form, and the one that is a menu. */
const formKinds: string[] = [ACTION_TYPE_ID.BUSINESS_GLOSSARY_Function, '1043']
const menuKind: string = ACTION_TYPE_ID.DATASTANDART_MENU
/** Action types that open one record. */
const formTypes: unknown[] = [
  ACTION_TYPE_ID.DATASTANDART_INSERT,
  ACTION_TYPE_ID.DATASTANDART_UPDATE,
  ACTION_TYPE_ID.DATASTANDART_READ,
  ACTION_TYPE_ID.DATASTANDART_PROCESS,
  ACTION_TYPE_ID.DATASTANDART_METHOD,
]

/**
 * The screen that a definition describes: a list of records, a form for one, or a menu of products. `item` says what was
 * opened, and with what. Neither is changed, and nothing is written elsewhere.
 */
export const indicatorScreen = (
  definition: IndicatorDefinition,
  item: IndicatorItem,
  criteriaDefault?: CriteriaMap | Dict | null,
): IndicatorScreen => {
  const { varfncexpressionstring, ...record } = recordOf(definition)
  const given = recordsIn(isEmpty(definition.detailmethodinfo) ? record.structureinfo : definition.detailmethodinfo)
  const methodWidget = getWidgets(String(record.methodwidgetcode ?? ''), record)
  const owner = item.config?.indicatorid
  const kind = String(record.kpitypeid)
  const isFormKind = formKinds.includes(kind)
  const isSaved =
    item.actionmetatypeid === ACTION_TYPE_ID.DATASTANDART_INSERT ||
    [item.methodname, record.methodname].some((method) => isMethod(method, 'create', 'update'))
  const isForm =
    isSaved || isFormKind || isMethod(item.methodname, 'read', 'process') || formTypes.includes(item.actionmetatypeid)
  const fields = fieldLists(given, {
    isForm: isForm || !isEmpty(owner),
    isRead: methodWidget.actionType === 'view',
    hasFormTemplate: !isEmpty(record.methodwidgetcode),
  })
  const indicatorid = record.id ?? definition.id
  const relations = relationLists(definition, indicatorid, methodWidget)
  const { metarefstructureid } = definition
  const isRead = isMethod(item.methodname, 'read') || isMethod(record.methodname, 'read')
  const takesFiles = [record.isaddonfile, record.isaddonlog, record.isaddonphoto].some(isOn)
  const config: IndicatorConfig = {
    ...record,
    ...fields,
    ...relations,
    isIndicator: '1',
    isDataView: '1',
    indicatorid,
    successMessage: record.successMessage ?? record.successmessage,
    // What attached files belong to.
    refmetagroupid: indicatorid,
    crudId: owner === 'crud' ? definition.id : definition.crudid,
    paramMap: item.paramMap,
    title: record.labelname || record.name || '',
    varfncexpression: varfncexpressionstring,
    uploadedfiles: takesFiles ? '1' : 0,
    CriteriaJson: { ...criteriaDefault },
    GroupLink: isEmpty(metarefstructureid) ? {} : { isusewfmconfig: '1' },
    ...(!isEmpty(metarefstructureid) && { metarefstructureid, metadataid: metarefstructureid }),
    metaValueId: recordIdColumn(fields.attrLink, recordsIn(record.structureinfo), !!relations.isNormalRelation),
    actiontype: isRead ? 'view' : (item.methodname ?? record.methodname),
    widget: getWidgetDV(kind === '2007' ? 'map' : String(record.widgetcode ?? ''), record),
    methodWidget,
    ...(item.pageRows ? { defaultData: item.defaultData } : undefined),
  }
  if (config.isNormalRelation) config.tabMenus = getTabsCheckList(config)

  if (isFormKind) config.isDataView = '0'
  const data = isFormKind ? {} : startRecord(fields.attrLink, fields.groupTabs, item.defaultData)
  if (isForm) {
    const showFields = isSaved ? [...config.showFields, addSaveButton()] : config.showFields
    return { config: { ...config, showFields, isDataView: '0', widget: methodWidget }, data }
  }
  if (item.actionmetatypeid === ACTION_TYPE_ID.DATASTANDART_PRODUCT || kind === menuKind) {
    return productMenu(config, item)
  }
  return { config, data }
}
