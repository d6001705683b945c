import type { TextStyle, ViewStyle } from 'react-native'
import { ACTION_TYPE_ID as TYPE } from '@/core/actionTypes'
import { isLocked } from '@/core/dialogs'
import { type Loaded, loadScreen, screenKindOf } from '@/core/screens'
import type { Dict, FieldMeta, ScreenLoad } from '@/core/types'
import { asList, isBlank, isEmpty, isNo, isOn, isRecord, lower, readOptions } from '@/core/values'
import { getChildMenu } from '@/session'
import { getWidgetDV, getWidgetsLayout, widgetTransform } from '@/themes'

export interface TitleButton {
  label?: string
  actionmetadataid?: string
  actionmetatypeid?: string
  indicatorId?: string
  indicatorType?: string
}

/** What stands in a section's `otherattr`. */
interface SectionAttributes extends Dict {
  /** `isReload`: its data comes anew when the user comes back from a change; `dataLimit`: so many rows at most. */
  config?: Dict
  style?: Dict
  rightTitleButton?: TitleButton
}

/** A part of a page, as its page describes it. */
export interface Section {
  record: Dict
  title: string
  /** The page shows it as one of its tabs. */
  tab?: string
  button?: TitleButton
  attributes: SectionAttributes
  reloads: boolean
}

/** One that somebody wrote with a mistake costs the section its extras, and no more. */
const attributesOf = ({ otherattr }: Dict): SectionAttributes => {
  try {
    return readOptions(otherattr)
  } catch {
    return {}
  }
}

/** "heightPixel(120)" and "Colors.DEFAULT_COLOR" stand for their values, "rgba(0, 0, 0, 0.2)" and "200" for themselves. */
const namedValue = (value: unknown): unknown => {
  if (Array.isArray(value)) return value.map(namedValue)
  if (isRecord(value)) return styleOf(value)
  if (typeof value !== 'string') return value
  if (/^\s*-?\d+(\.\d+)?\s*$/.test(value)) return Number(value)
  if (!/^[A-Za-z]+\s*[(.[]/.test(value) || /^(rgb|hsl)a?\s*\(/i.test(value)) return value
  try {
    return widgetTransform(value)
  } catch {
    return undefined
  }
}

const styleOf = (style: unknown): Dict =>
  Object.fromEntries(
    Object.entries(isBlank(style) ? {} : (style as Dict)).map(([key, given]) => [key, namedValue(given)]),
  )

export const readSection = (record: Dict): Section => {
  const attributes = attributesOf(record)
  const { jsonConfig, labelname, name, title, tabname } = record
  return {
    record,
    attributes: { ...attributes, style: styleOf(attributes.style) },
    title: isNo(jsonConfig?.titleShow) ? '' : labelname || name || title || '',
    tab: isEmpty(tabname) ? undefined : tabname,
    button: isEmpty(record.otherattr) ? jsonConfig?.rightTitleButton : attributes.rightTitleButton,
    reloads: isOn(attributes.config?.isReload),
  }
}

const hasContent = ({ record, attributes }: Section) =>
  (!isEmpty(record.metatypeid) && !isEmpty(record.metadataid)) ||
  [attributes.kpiIndicatorModuleId, attributes.kpiIndicatorId, attributes.kpiIndicatorProductId].some(
    (id) => !isEmpty(id),
  )

/** The sections of a page in their order, and the page's own look. */
export const readPage = (header: Dict | undefined) => {
  const sections = asList<Dict>(header?.meta_bp_layout_section)
    .sort((one, other) => Number(one.code) - Number(other.code))
    .map(readSection)
    .filter(hasContent)
  let style: ViewStyle & TextStyle = {}
  try {
    style = styleOf(readOptions(header?.layoutnemgoo).pageStyle)
  } catch {
    // A page without its colours is still that page.
  }
  return { title: header?.name as string | undefined, sections, style }
}

/** Moves fields of the content into other places of its template. */
const placeFields = ({ config }: ScreenLoad, { bpsectiondtl }: Dict) => {
  const fields = asList<FieldMeta>(isOn(config.isDataView) ? config.ShowColumn : config.showFields)
  for (const { fieldpath, positionname } of asList<Dict>(bpsectiondtl)) {
    for (const field of fields)
      if (lower(field.paramrealpath) === lower(fieldpath)) field.themepositionno = positionname
  }
}

/** What a tab hands on to the sections of its page: lists in them are narrowed as the workspace says. */
export interface WorkspacePart {
  actionmetadataidws?: string
  wsConfig?: Dict
  selectedItem?: Dict
}

const loadContent = async (
  { record, attributes }: Section,
  within: readonly string[],
  workspace?: WorkspacePart,
): Promise<Loaded> => {
  const { metatypeid: actionmetatypeid, metadataid, widgetcode } = record
  const from = 'layoutPage'
  if (!isEmpty(actionmetatypeid) && !isEmpty(metadataid)) {
    const isMenu = String(actionmetatypeid) === TYPE.MENU
    const menu = isMenu ? await getChildMenu(metadataid) : record
    // What is locked stands there itself, and asks for its password.
    const child = isMenu && menu && isLocked(menu) ? [menu] : menu?.child
    return loadScreen({
      item: { ...record, ...workspace, actionmetatypeid, actionmetadataid: metadataid, child },
      from,
      within,
    })
  }
  const { kpiIndicatorModuleId, kpiIndicatorId, kpiIndicatorProductId } = attributes
  const [id, type] = !isEmpty(kpiIndicatorModuleId)
    ? [kpiIndicatorModuleId, TYPE.DATASTANDART_MENU]
    : !isEmpty(kpiIndicatorId)
      ? [kpiIndicatorId, attributes.actionmetatypeid || TYPE.BUSINESS_GLOSSARY]
      : [kpiIndicatorProductId, TYPE.DATASTANDART_PRODUCT]
  const item = { ...attributes, actionmetadataid: id, actionmetatypeid: type, indicatorid: id, title: record.title }
  // Whatever type its attributes name, it is an indicator.
  const load = await screenKindOf(TYPE.BUSINESS_GLOSSARY)?.load?.({ item, json: {}, from, within })
  if (load && !isEmpty(widgetcode)) load.config.widget = getWidgetDV(String(widgetcode), record)
  return load
}

/** Gives what a section shows the look that its page has for it. */
export const dressed = (load: Loaded, { record, attributes }: Section): Loaded => {
  if (!load) return load
  const { config } = load
  if (!isBlank(attributes.config)) config.layoutConfig = attributes.config
  if (!isEmpty(record.widgetcode) && !isEmpty(record.metatypeid)) {
    const template = getWidgetsLayout({ ...record, actionmetatypeid: record.metatypeid }, String(record.widgetcode))
    if (template) config.widget = template
  }
  placeFields(load, record)
  return load
}

export const loadSection = async (...[section, ...place]: Parameters<typeof loadContent>): Promise<Loaded> =>
  dressed(await loadContent(section, ...place), section)
