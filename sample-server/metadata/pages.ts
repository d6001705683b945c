/*
 * Builds the metadata answers for what goes beyond a single list: pages of sections, workspaces
 * with tabs, layouts of charts, and calendars. The builders take ids and codes from the opened
 * entry and the rest from the definition, and resolve names inside it through model.open or
 * model.list, which throw for unknown ones. A workspace is told in two answers, workspaceMetadata
 * and tabRecords, which fit together because both take tab ids from tabId. A calendar reuses the
 * answer of listMetadata and rearranges it.
 */
import type { Calendar, Layout, Page, Section, Tab, Workspace } from '../definitions.ts'
import type { Model } from '../model.ts'
import { formId, type Opened, pointer } from '../opens.ts'
import { numbered } from '../protocol/answers.ts'
import { actionTypes, metaId } from './ids.ts'
import { listMetadata } from './list.ts'

type Dict = Record<string, any>
type IsOpen = (opened: Opened) => boolean

/** Settings are kept as people type them: names without quotes, texts between quotes that HTML writes as an entity. */
const asTyped = (value: unknown) =>
  JSON.stringify(value)
    .replace(/"(\w+)":/g, '$1: ')
    .replaceAll('"', '&quot;')

/**
 * Indicators and their methods are named by indicatorId, with 'crud' for a method and 'list' for
 * an indicator; everything else goes by metadata id and type.
 */
const titleButton = (model: Model, { more }: Section) => {
  if (!more) return undefined
  const { id, type, kind } = model.open(more.open)
  if (kind === 'indicator' || kind === 'method')
    return { label: more.label, indicatorId: id, indicatorType: kind === 'method' ? 'crud' : 'list' }
  return { label: more.label, actionmetadataid: id, actionmetatypeid: type }
}

/** Where a section finds its content: most kinds in the section itself, those of the second family in its attributes. */
const content = (model: Model, { open, menu, module }: Section): [Dict, Dict] => {
  // Content that is named in the attributes still leaves these two keys in the section, as null.
  // The first record of the pair is spread into the section itself, the second into its otherattr.
  const nothing = { metatypeid: null, metadataid: null }
  // The order of the tests decides: module wins over open, and a section with neither is taken for
  // a menu.
  if (module) return [nothing, { kpiIndicatorModuleId: model.open(module).id }]
  if (!open) return [{ metatypeid: actionTypes.menu, metadataid: metaId(`menu ${menu}`) }, {}]
  const { id, kind, type } = model.open(open)
  if (kind === 'indicator') return [nothing, { kpiIndicatorId: id, actionmetatypeid: type }]
  if (kind === 'product') return [nothing, { kpiIndicatorProductId: id }]
  return [{ metatypeid: type, metadataid: id }, {}]
}

/**
 * The place on the page is part of the text behind the id, so a section put in between changes the
 * ids of those after it. The code counts from 1.
 */
const sectionRecord = (model: Model, page: string, section: Section, place: number): Dict => {
  const [target, source] = content(model, section)
  // Sent as JSON text in otherattr. config is there even when it is empty; a limit of 5 becomes
  // dataLimit "5", while a limit of 0 counts as none.
  const attributes = {
    ...source,
    config: {
      ...(section.reload && { isReload: '1' }),
      ...(section.limit && { dataLimit: String(section.limit) }),
    },
    ...(section.style && { style: section.style }),
    ...(section.more && { rightTitleButton: titleButton(model, section) }),
  }
  return {
    id: metaId(`section ${page} ${place}`),
    code: String(place + 1),
    ...target,
    tabname: section.tab ?? null,
    labelname: null,
    name: section.title ?? null,
    title: null,
    jsonConfig: section.title ? null : { titleShow: '0' },
    otherattr: JSON.stringify(attributes),
    widgetcode: section.theme ?? null,
    bpsectiondtl: section.slots
      ? numbered(Object.entries(section.slots).map(([fieldpath, slot]) => ({ fieldpath, positionname: String(slot) })))
      : null,
  }
}

/** The answer of "layoutHdr_004". */
export const pageMetadata = (model: Model, { id, name, code }: Opened, { title, style, sections }: Page): Dict => ({
  metadataid: id,
  code,
  name: title,
  layoutnemgoo: style ? asTyped({ pageStyle: style }) : null,
  meta_bp_layout_section: numbered(sections.map((section, place) => sectionRecord(model, name, section, place))),
})

/** Under this id clients ask for the tabs. */
export const tabsId = (workspace: string) => metaId(`tabs ${workspace}`)
/**
 * Tabs are told apart by name alone, so names must differ within a workspace. The default tab is
 * found by clients only if its id is made in the same way as those in tabRecords.
 */
const tabId = (workspace: string, { name }: Tab) => metaId(`tab ${workspace} ${name}`)

export const workspaceMetadata = (model: Model, { id, name }: Opened, { tabs, ...workspace }: Workspace): Dict => {
  // Without a first of its own, the workspace starts with the tab defined first. It needs at least
  // one tab, since tabId reads the name of the result.
  const first = tabs.find((tab) => tab.name === workspace.first) ?? tabs[0]
  const given = tabs.flatMap((tab) => {
    // New records of the tab's list get the same.
    const form = model.forms[model.lists[tab.open]?.form ?? '']
    // The targets are the tab's own content and, if that is a list whose form can insert, the
    // insert of that form. Two entries in give and two targets make four mappings.
    const targets = [model.open(tab.open).id, ...(form?.modes.includes('insert') ? [formId(form, 'insert')] : [])]
    return Object.entries(tab.give ?? {}).flatMap(([parampath, fieldpath]) =>
      targets.map((targetmetaid) => ({ targetmetaid, parampath, fieldpath })),
    )
  })
  return {
    id,
    pkid: tabsId(name),
    name: workspace.title,
    groupmetadataid: null,
    defaultmenuid: tabId(name, first),
    themecode: workspace.theme ?? null,
    meta_workspace_param_map_mobile: given.length ? numbered(given) : null,
  }
}

/** The tabs as menu entries below the workspace. */
export const tabRecords = (model: Model, { id, name }: Opened, { tabs, title }: Workspace, isOpen: IsOpen): Dict[] => [
  {
    metadataid: id,
    name: title,
    child: numbered(
      tabs
        .filter(({ open }) => isOpen(model.open(open)))
        .map((tab) => ({
          metadataid: tabId(name, tab),
          ...pointer(model.open(tab.open)),
          code: tabId(name, tab),
          name: tab.name,
          translatedname: tab.name,
          icon: tab.icon ?? null,
          iconname: tab.icon ?? null,
          countmetadataid: tab.count ? model.list(tab.count).id : null,
        })),
    ),
  },
]

/**
 * Each chart becomes one numbered entry, whose link is an array with a single record. Filter
 * fields go out in upper case: { status: 'new' } becomes fieldpath 'STATUS' with defaultvalue
 * 'new'.
 */
export const layoutMetadata = (model: Model, { id }: Opened, { charts }: Layout): Dict => ({
  id,
  meta_layout_param_map_mobile_dv: numbered(
    charts.map((chart, place) => ({
      ordernum: String(place + 1),
      meta_card_mobile_dv: null,
      bpmetadataid: null,
      meta_dashboard_link_mobile_dv: [
        {
          processmetadataid: model.list(chart.list).id,
          labelname: chart.title,
          title: chart.title,
          xaxis: chart.labels,
          yaxis: chart.values,
          diagramtype: chart.diagram,
          mgc_default_val_dv: chart.filter
            ? numbered(
                Object.entries(chart.filter).map(([fieldpath, defaultvalue]) => ({
                  fieldpath: fieldpath.toUpperCase(),
                  defaultvalue,
                })),
              )
            : null,
        },
      ],
    })),
  ),
})

/** A calendar is described like its list, with the fields among the options. */
export const calendarMetadata = (
  model: Model,
  { id, code }: Opened,
  { title, list, start, end }: Calendar,
  isOpen: IsOpen,
): Dict => {
  // These three groups are taken out because a calendar nests them differently; the rest of the
  // list's answer stays in metadata. isOpen is handed on, so the buttons are narrowed for the user
  // as on the list itself.
  const { meta_group_grid_options_mobile, meta_group_link_mobile, meta_group_config_mobile, ...metadata } =
    listMetadata(model, model.list(list), isOpen)
  // The spread comes first so that metadataid can become the calendar's own, while the list's id
  // moves to trgmetadataid. code remains that of the list, with the calendar's in metadatacode.
  // The columns now sit inside the grid options, and both groups are wrapped in arrays.
  return {
    ...metadata,
    metadataid: id,
    metadatacode: code,
    title,
    trgmetadataid: model.list(list).id,
    startparampath: start,
    endparampath: end,
    meta_group_grid_options_mobile: [{ ...meta_group_grid_options_mobile, meta_group_config_mobile }],
    meta_group_link_mobile: [meta_group_link_mobile],
  }
}
