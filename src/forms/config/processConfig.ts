import { fieldName, fieldPath, isCode } from '@/controls/field'
import { getDefaultValue } from '@/core/display'
import { fileTypes, pickerLookups } from '@/core/fieldTypes'
import type { CriteriaMap, Dict, FieldMeta } from '@/core/types'
import {
  asList,
  deepCopy,
  groupsOf,
  isBlank,
  isOn,
  isUnsafeKey,
  lower,
  oneOrMore,
  readPath,
  removeAggregate,
  writePath,
} from '@/core/values'
import { getLookUpData } from '@/session'
import { getWidgets, widgetTransform } from '@/themes'
import { defaultChoice, fillInOrder, fillLookup, nameValue, type RowFinder, rowFinder } from '../lookups/names'
import { type FormContent, fieldPlaceIn, placesOf } from '../lookups/places'
import { groupAround, groupPath, recordsOf, rowGroupAt, rowsOf, tidyRows, withRows } from '../rowGroup'
import type { ProcessConfig } from '../types'
import { getDataCall } from './getDataCriteria'
import { addPrintButton, addSaveButton } from './systemButtons'

const options = (text: unknown): Dict => {
  if (isBlank(text)) return {}
  if (typeof text === 'object') return text as Dict
  try {
    return widgetTransform(String(text).replaceAll('&quot;', "'")) ?? {}
  } catch {
    // Wrong options spoil the look of one field, not the form.
    return {}
  }
}

const inOrder = (fields: FieldMeta[]) =>
  [...fields].sort((one, other) => (Number(one.ordernumber) || 0) - (Number(other.ordernumber) || 0))

/** Makes sure that the path exists in the record. What is there keeps its value. */
export const createFields = (record: Dict, path: string, datatype?: string): Dict => {
  const keys = lower(path).split('.')
  if (keys.some(isUnsafeKey)) return record
  let holder: any = record
  keys.forEach((key, at) => {
    if (typeof holder !== 'object' || holder === null) return
    holder[key] ??= at < keys.length - 1 || datatype === 'group' ? {} : ''
    holder = holder[key]
  })
  return record
}

/** Their rows come with the form: all of them are shown side by side. */
const showsRows = ['label', 'radio', 'button']

/** Radio buttons are a data type, too. */
const showsAll = ({ lookuptype, datatype }: FieldMeta) =>
  showsRows.includes(String(lookuptype)) || (isBlank(lookuptype) && datatype === 'radio')
const isChoice = (field: FieldMeta) => pickerLookups.includes(String(field.lookuptype)) || showsAll(field)

const isKind =
  (...types: string[]) =>
  (field: FieldMeta) =>
    types.includes(String(field.datatype))

type ListName = 'comboFields' | 'labelButton' | 'barCode' | 'groupNames' | 'multiFile' | 'filesFeilds'
/** The list that a field belongs to: the first that fits. */
const kinds: [fits: (field: FieldMeta) => boolean, list: ListName][] = [
  [(field) => isChoice(field), 'comboFields'],
  [(field) => isKind('button')(field) && field.rendertype === 'float', 'labelButton'],
  [isCode, 'barCode'],
  [(field) => isKind('group')(field) && isOn(field.isshow), 'groupNames'],
  [(field) => isKind('multi_file')(field) && isOn(field.isshow), 'multiFile'],
  [isKind(...fileTypes), 'filesFeilds'],
]

/** What the field's metadata says, ready for drawing. */
const prepare = (given: FieldMeta, raw: Dict, places: Map<string, unknown>): FieldMeta => {
  const paramrealpath = lower(given.paramrealpath)
  // Screens tell fields by their ids, which not every server gives. Some leave out what is empty, too.
  const field: FieldMeta = { id: paramrealpath, ...given, paramrealpath, lookuptype: given.lookuptype ?? '' }
  if (places.has(paramrealpath)) field.themepositionno = places.get(paramrealpath) as string
  if (!isBlank(given.jsonconfig)) field.jsonConfig = options(given.jsonconfig)
  if (isKind('multi_file')(field) && isOn(field.isshow) && isBlank(field.lookuptype)) field.rendertype = 'multiFile'
  return setLookupRelation(raw.lookupparamconfig, field)
}

/** Names the lookups and groups whose rows depend on the field. */
export const setLookupRelation = (entries: unknown, field: FieldMeta): FieldMeta => {
  if (isBlank(entries)) return field
  const own = asList<Dict>(entries as Dict).filter(({ parampath }) => lower(parampath) === field.paramrealpath)
  field.lookUpRelation = [...asList<Dict>(field.lookUpRelation), ...own]
  return field
}

/** In a row group, the default of a lookup goes into the rows; a group without any gets its first. */
const fillFirstRow = async (field: FieldMeta, form: FormContent, find: RowFinder) => {
  const group = rowGroupAt(form.config, fieldPath(field).split('.').slice(0, -1).join('.'))
  if (!group || placesOf(form, field).length) return fillLookup(field, form, find)
  const value = await defaultChoice(field, fieldPlaceIn(form), find)
  const now = readPath(form.data, groupPath(group))
  // Meanwhile another default may have made the row.
  if (value) writePath(form.data, groupPath(group), withRows(now, [{ ...rowsOf(now)[0], [fieldName(field)]: value }]))
}

const fillDefault = (field: FieldMeta, form: FormContent, find: RowFinder): Promise<void> | undefined => {
  const { config, data } = form
  if (isBlank(field.defaultvalue)) return undefined
  if ([...pickerLookups, 'label'].includes(String(field.lookuptype))) return fillFirstRow(field, form, find)
  const text = String(getDefaultValue(field.defaultvalue) ?? '')
  const name = fieldName(field)
  const records = recordsOf(config, fieldPath(field), data)
  // A group without rows keeps it for those that will be picked.
  if (!records.length && isBlank(readPath(data, fieldPath(field)))) writePath(data, fieldPath(field), text)
  for (const record of records) {
    if (!isBlank(record[name])) continue
    writePath(record, name, text)
    if (!groupAround(config, field)) field.begunWith = text
  }
  return undefined
}

/** Loads the rows of lookups that show them all; several fields can share one list. A field can also have rows of its own. */
const rowLoader = () => {
  const lists = new Map<string, Promise<Dict[]>>()
  const load = async (id: string) => asList<Dict>(removeAggregate(await getLookUpData(id)))
  return async (field: FieldMeta) => {
    if (!isBlank(field.data)) {
      field.lookupdata = asList(field.data)
      return
    }
    const id = String(field.lookupmetadataid)
    if (!lists.has(id)) lists.set(id, load(id))
    // The user has been told of a failure; the field asks again when it is drawn.
    const rows = await lists.get(id)!.catch(() => [])
    if (rows.length) field.lookupdata = rows
  }
}

/** Gives the fields their defaults and the lookups their rows. The questions go out in the order of the fields. */
const completeFields = (form: FormContent, find: RowFinder) => {
  const { attrLink, LookupParamConfig } = form.config
  const loadRows = rowLoader()
  // What depends on other fields is asked for when it is drawn, and anew when they change.
  const follow = groupsOf(asList<Dict>(LookupParamConfig), ({ fieldpath }) => lower(fieldpath))
  const followed = (field: FieldMeta) => (follow.get(fieldPath(field)) ?? []).map(({ parampath }) => lower(parampath))
  const complete = async (field: FieldMeta) => {
    const isFilling = fillDefault(field, form, find)
    if (isFilling) await isFilling
    if (showsAll(field) && !isBlank(field.lookupmetadataid) && !follow.has(fieldPath(field))) await loadRows(field)
    if (isChoice(field) && !fieldPath(field).includes('.')) await nameValue({ field, place: fieldPlaceIn(form) }, find)
  }
  return fillInOrder(attrLink as FieldMeta[], followed, complete)
}

const bySideBar = (fields: FieldMeta[]) => {
  const groups = groupsOf(fields, ({ sidebarname }) => (isBlank(sidebarname) ? '' : sidebarname))
  return [...groups].map(([key, value]) => ({ key, value }))
}

const fieldLists = (fields: FieldMeta[]) => {
  const lists: Record<ListName, FieldMeta[]> = {
    comboFields: [],
    labelButton: [],
    barCode: [],
    groupNames: [],
    multiFile: [],
    filesFeilds: [],
  }
  for (const field of fields) {
    const kind = kinds.find(([fits]) => fits(field))
    if (kind) lists[kind[1]].push(field)
  }
  lists.groupNames.forEach((group, index) => {
    group.tabIndex = index
  })
  const hasTab = ({ tabname }: FieldMeta) => !isBlank(tabname)
  return {
    ...lists,
    groupTabs: lists.groupNames.filter(hasTab),
    tabNames: fields.filter((field) => hasTab(field) && !isKind('group')(field) && isOn(field.isshow)),
    showFields: fields.filter(({ isshow, rendertype }) => isOn(isshow) && rendertype !== 'float'),
    floatFields: fields.filter(({ rendertype }) => rendertype === 'float'),
  }
}

/**
 * The open form's configuration and first record, from the metadata and the values that it was opened with. Neither of
 * these is changed. They are whole when `filling` has ended, which asks the server for choices and defaults.
 */
export const beginForm = (
  raw: Dict,
  json?: Dict | null,
  mainmetadataid?: unknown,
  criteriaDefault?: CriteriaMap | Dict | null,
  find: RowFinder = rowFinder(),
): { config: ProcessConfig; filling: Promise<unknown> } => {
  const section = asList<Dict>(raw.metabplayoutsection)[0]
  const mobiletheme = isBlank(section?.widgetcode) ? raw.mobiletheme : section.widgetcode
  const places = new Map(
    asList<Dict>(raw.metabplayoutparam).map(({ paramrealpath, displayorder }) => [lower(paramrealpath), displayorder]),
  )
  const attrLink = inOrder(oneOrMore(raw.meta_process_param_attr_link_mobile)).map((field) =>
    prepare(field, raw, places),
  )
  const lists = fieldLists(attrLink)
  const data: Dict = { ...deepCopy(json ?? {}) }
  for (const field of attrLink) {
    // What belongs to the rows of a group has no place beside them.
    const { paramrealpath, datatype } = groupAround({ attrLink }, field) ?? field
    if (paramrealpath) createFields(data, paramrealpath, datatype)
  }
  tidyRows({ attrLink }, data)
  const filling = completeFields({ config: { attrLink, LookupParamConfig: raw.lookupparamconfig }, data }, find)

  const { actionbtn, templatemetadataid, refmetagroupid } = raw
  const actiontype = lower(raw.actiontype)
  /** Asks by what the record has at the time. */
  const dataCall = () => {
    const { code, criteria } = getDataCall({ ...raw, mobiletheme }, data, mainmetadataid, criteriaDefault)
    return { getDataProcessCode: code, getDataProcessParam: code ? { processid: raw.metadataid, criteria } : {} }
  }
  if (actiontype !== 'view') lists.showFields.push(addSaveButton(actionbtn))
  if (!isBlank(templatemetadataid)) lists.showFields.push(addPrintButton())

  const keepsFiles = !isBlank(refmetagroupid) && [raw.isaddonfile, raw.isaddonlog, raw.isaddonphoto].some(isOn)
  const config: ProcessConfig = {
    ...lists,
    attrLink,
    offlineShowLabels: [],
    sideBarGroup: bySideBar(attrLink),
    metadatacode: raw.metadatacode,
    metadataid: raw.metadataid,
    title: raw.processname,
    LookupMap: oneOrMore(raw.meta_process_lookup_map),
    LookupParamConfig: raw.lookupparamconfig,
    widget: getWidgets(String(mobiletheme ?? ''), raw),
    widgetconfig: raw.widgetconfig ?? '',
    runmode: raw.runmode,
    mobiletheme,
    getdataprocessid: raw.getdataprocessid,
    ...dataCall(),
    varfncexpression: raw.varfncexpressionstring,
    loadexpressionstring: raw.loadexpressionstring,
    eventexpressionstring: raw.eventexpressionstring,
    saveexpressionstring: raw.saveexpressionstring,
    data,
    templatemetadataid,
    isaddoncomment: raw.isaddoncomment,
    isaddonfile: raw.isaddonfile,
    isaddonlog: raw.isaddonlog,
    isaddonphoto: raw.isaddonphoto,
    refmetagroupid,
    uploadedfiles: keepsFiles ? '1' : '0',
    actiontype,
    jsonConfig: options(raw.jsonconfig),
    isconfirm: raw.isconfirm,
    actionbtn,
    successMessage: raw.successmessage,
    issaveviewlog: raw.issaveviewlog,
    mainmetadataid: mainmetadataid as string,
  }
  return { config, filling: filling.then(() => Object.assign(config, dataCall())) }
}

/** The same when it is whole. */
export const processConfigTransform = async (...given: Parameters<typeof beginForm>): Promise<ProcessConfig> => {
  const { config, filling } = beginForm(...given)
  await filling
  return config
}
