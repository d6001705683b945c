import { getDefaultValue } from '@/core/display'
import { fileTypes, openLookups } from '@/core/fieldTypes'
import type { Dict, FieldMeta } from '@/core/types'
import {
  _groupBy,
  asList,
  filterDefault,
  isDefault,
  isEmpty,
  isOn,
  isRecord,
  lower,
  oneOrMore,
  ownMember,
  readOptions,
} from '@/core/values'
import { getWidgetDV, getWidgets } from '@/themes'
import type { DataViewButton, DataViewConfig } from './types'

const inOrder = <Item extends Dict>(items: Item[], key: 'displayorder' | 'ordernum'): Item[] =>
  [...items].sort((one, other) => (Number(one[key]) || 0) - (Number(other[key]) || 0))

const templateOf = (style: Dict, isCalendar: boolean) => {
  const viewer = style.detaultviewer
  // Short codes may come as numbers.
  const template = getWidgetDV(String(style.mobiletheme ?? ''), style)
  if (!isCalendar && viewer !== 'gmap') return template
  return isEmpty(viewer) || viewer === 'detail' ? getWidgetDV('calendar', style) : { ...template, type: 'map' as const }
}

const buttonsOf = (style: Dict) => {
  const all = oneOrMore(style.meta_dm_process_dtl_mobile).filter(
    ({ isworkflow, processmetadataid }) => !isOn(isworkflow) && !isEmpty(processmetadataid),
  )
  const takesRow = ({ meta_dm_transfer_process_mobile: transfers }: DataViewButton) => oneOrMore(transfers).length > 0
  const header = all.filter(
    (button) => !takesRow(button) && (isEmpty(button.actiontype) || button.actiontype === 'insert'),
  )
  return {
    ProcessDtlBtns: inOrder(
      all.filter((button) => takesRow(button) && button.actiontype !== 'insert'),
      'ordernum',
    ),
    ProcessHeaderBtn: header,
    ProcessBtnsBatch: _groupBy(header, ({ batchnumber }) => batchnumber ?? ''),
  }
}

const treeColumns: Dict<'gridMetaValueId' | 'gridMetaParentId' | 'gridMetaValueName'> = {
  META_VALUE_ID: 'gridMetaValueId',
  PARENT_ID: 'gridMetaParentId',
  META_VALUE_NAME: 'gridMetaValueName',
}

const fieldsOf = (records: FieldMeta[]) => {
  const lists = {
    DefualtValues: [] as FieldMeta[],
    Criteria: [] as FieldMeta[],
    CriteriaAdvanced: [] as FieldMeta[],
    lookups: [] as FieldMeta[],
    ShowColumn: [] as FieldMeta[],
    ShowImg: [] as FieldMeta[],
    Footer: [] as FieldMeta[],
  }
  const tree: Pick<DataViewConfig, 'gridMetaValueId' | 'gridMetaParentId' | 'gridMetaValueName'> = {}
  for (const record of records) {
    const field: FieldMeta = {
      ...record,
      lookupdata: {},
      // Servers leave out what is empty; for controls, only an empty type says that there is no lookup.
      lookuptype: record.lookuptype ?? '',
      paramrealpath: record.fieldpath,
      parampath: record.parampath || record.fieldpath,
    }
    if (isDefault(field.defaultvalue)) {
      field.defaultvalue = getDefaultValue(field.defaultvalue)
      lists.DefualtValues.push(field)
    }
    try {
      if (!isEmpty(field.jsonconfig)) field.jsonConfig = readOptions(field.jsonconfig)
    } catch {
      continue
    }
    const isFilter = isOn(field.iscriteria) || isOn(field.ismandatorycriteria)
    if (isFilter && (!isOn(field.isadvanced) || isOn(field.iscriteria))) {
      // A Sunday is the day 0. Any other number 0 asks for nothing.
      const isDay = lower(record.defaultvalue) === 'sysday'
      const defaultvalue = isDay ? String(field.defaultvalue) : filterDefault(field.defaultvalue)
      // What the user chooses is kept in the filter: the rows' default stays what it is.
      const criterion = { ...field, defaultvalue, givenDefault: record.defaultvalue }
      lists[isOn(field.isadvanced) ? 'CriteriaAdvanced' : 'Criteria'].push(criterion)
      const always = isOn(field.ismandatorycriteria) && isOn(field.iscriteria)
      if (always && openLookups.includes(String(field.lookuptype)) && !isEmpty(field.lookupmetadataid)) {
        lists.lookups.push(criterion)
      }
    }
    const role = ownMember(treeColumns, field.inputname)
    if (role) tree[role] = field
    if (isOn(field.isshow)) {
      field.paramrealpath = lower(field.paramrealpath)
      lists.ShowColumn.push(field)
      if (fileTypes.includes(field.datatype ?? '')) lists.ShowImg.push(field)
    }
    if (!isEmpty(field.columnaggregate)) lists.Footer.push(field)
  }
  for (const name of ['ShowColumn', 'ShowImg', 'Criteria'] as const) lists[name] = inOrder(lists[name], 'displayorder')
  return { ...lists, ...tree, treeGrid: !!(tree.gridMetaValueId && tree.gridMetaParentId) }
}

/** How the children of a row look that open below it: columns by path, each in the slot of its place. */
const childList = (config: DataViewConfig, fields: FieldMeta[]): DataViewConfig | undefined => {
  const { widget, position } = config.jsonConfig?.subConfig ?? {}
  if (isEmpty(config.jsonConfig?.subConfig)) return undefined
  const { Criteria, CriteriaJson, DrillDown, GroupLink, metadataid } = config
  const columns = asList<string>(position).flatMap((path, index) =>
    fields
      .filter(({ fieldpath }) => lower(fieldpath) === lower(path))
      .map((field): FieldMeta => {
        const paramrealpath = lower(field.fieldpath)
        return {
          ...field,
          paramrealpath,
          parampath: field.parampath || paramrealpath,
          themepositionno: index + 1,
          isshow: 1,
        }
      }),
  )
  const shared = { Criteria, CriteriaJson, DrillDown, GroupLink, metadataid }
  return { ...shared, isDataView: '1', widget: getWidgetDV(String(widget ?? '')), jsonConfig: {}, ShowColumn: columns }
}

/** The configuration of a list from its metadata. Fails when options that shape the whole list cannot be read. */
export const DataViewConfigTransform = (
  metadata: Dict | undefined | null,
  isCalendar = false,
): DataViewConfig | undefined => {
  if (isEmpty(metadata)) return undefined
  for (const needed of ['meta_group_link_mobile', 'meta_group_grid_options_mobile'])
    if (!isRecord(metadata![needed])) throw new Error(`The description of a list has no "${needed}": see SERVER.md`)
  const { meta_group_grid_options_mobile: given, meta_group_link_mobile: link, name, code } = metadata!
  const Style: Dict = { ...given, groupfield: lower(given.groupfield) }
  const fields = oneOrMore(isCalendar ? given.meta_group_config_mobile : metadata!.meta_group_config_mobile)
  const config: DataViewConfig = {
    ...fieldsOf(fields),
    ...buttonsOf(Style),
    isDataView: '1',
    title: link.listname,
    dvTitle: name,
    mainMetaDataCode: code,
    metadataid: link.metadataid,
    CriteriaJson: {},
    LookupParamConfig: metadata!.meta_group_param_config,
    DrillDown: Style.meta_dm_drilldown_dtl_mobile,
    Style,
    GroupLink: link,
    widget: templateOf(Style, isCalendar),
    widget2: isEmpty(Style.mobiletheme2) ? undefined : getWidgets(String(Style.mobiletheme2), Style),
    jsonConfig: readOptions(Style.jsonconfig),
    fullConfig: metadata!,
    ...(isCalendar && { isCalendar }),
  }
  config.subConfig = childList(config, fields)
  return config
}
