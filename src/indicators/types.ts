import type { CriteriaMap, Dict, FieldMeta, Flag, MenuItem, ScreenConfig } from '@/core/types'
import type { DataViewButton } from '@/dataview'
import type { WidgetTemplate } from '@/themes'

/** An indicator, or one of its methods, as the server describes it. */
export interface IndicatorDefinition extends Dict {
  id?: string
  /** The method that reads, saves and deletes records. */
  crudid?: string
  /** JSON text of the indicator's own record. Its members become those of the screen's configuration. */
  jsonconfig?: string
  detailmethodinfo?: FieldMeta[] | Dict<FieldMeta>
  relationdtl?: IndicatorRelation[] | Dict<IndicatorRelation>
  /** The structure behind the rows: their records have a workflow then. */
  metarefstructureid?: string
}

/** A value that goes from a record into a related one; one with `semantictypeid` "2024" names the path of detail rows. */
export interface IndicatorMapping extends Dict {
  semantictypeid?: string
  srcindicatorpath?: string
  trgindicatorpath?: string
  trgmetadatapath?: string
  defaultvalue?: string
}

/** What an indicator has to do with another one: its methods, its detail rows, the steps of a checklist. */
export interface IndicatorRelation extends Dict {
  id?: string
  /** The indicator that owns the method. */
  parentid?: string
  srcindicatorid?: string
  /** "create", "update", "read" or "delete", in any case. */
  typecode?: string
  /** "method", "relation", "Rows" … */
  semantictypename?: string
  semantictypeid?: string | number
  stname?: string
  /** "1": not offered for rows. */
  ishidelist?: Flag
  /** "1": a step of a checklist. */
  isnormalrelation?: Flag
  tabname?: string
  /** "…#what to say when it does not hold" */
  criteria?: string
  jsonConfig?: Dict
  mapdetailconfig?: IndicatorMapping[] | Dict<IndicatorMapping>
  /** Where the record comes from, and which values the method is given. */
  indicatormetainfo?: { getindicatorid?: string; mapdata?: { RELATION_DTL?: ParameterMap } } & Dict
  /** Another process or indicator that stores the form. */
  savemetadataid?: string
  saveindicatorid?: string
  isjsondirectlysave?: Flag
  inheritdetailconfig?: IndicatorRelation[] | Dict<IndicatorRelation>
}

export type ParameterMap = { SRC?: string; TRG?: string; DEFAULT_VALUE?: unknown }[]

/** What an indicator's screen is opened with: a menu, a row's method, a step … */
export interface IndicatorItem extends MenuItem {
  /** The indicator whose method is opened; "crud" for a method without one. */
  config?: { indicatorid?: string } & Dict
  methodname?: string
  /** Values that the record starts with. */
  defaultData?: Dict
  paramMap?: ParameterMap
  /** The record to read, and the indicators that hold and answer it. */
  getdataid?: string
  srcindicatorid?: string
  getIndicatorId?: string
  getIndicatorIdRelation?: IndicatorRelation
  /** What the record is asked by where no relation says it. */
  criteria?: Dict
  pageRows?: unknown
  isworkflow?: boolean
}

/** An open list, form or product menu of an indicator. Scripts reach it under these names. */
export interface IndicatorConfig extends ScreenConfig {
  isIndicator: '1'
  indicatorid?: string
  crudId?: string
  kpitypeid?: string
  paramMap?: ParameterMap
  /** Every field; those with a path, which a save is built from; the shown ones of a form and of a list. */
  attrLink: FieldMeta[]
  detailinfo: FieldMeta[]
  showFields: FieldMeta[]
  ShowColumn: FieldMeta[]
  Criteria: FieldMeta[]
  CriteriaAdvanced: FieldMeta[]
  CriteriaJson: CriteriaMap
  Footer: FieldMeta[]
  comboFields: FieldMeta[]
  /** Choices that show all their rows. Scripts write into them, and lists name them, like the others. */
  radioFields: FieldMeta[]
  groupNames: FieldMeta[]
  groupTabs: FieldMeta[]
  /** The column that holds a row's record id; `id` where there is none. */
  metaValueId?: string
  /** "1": the form takes attachments. */
  uploadedfiles: 0 | '1'
  GroupLink: Dict
  widget: Readonly<WidgetTemplate>
  methodWidget: Readonly<WidgetTemplate>
  /** All relations, and what they are for. */
  relationdtl: IndicatorRelation[]
  ProcessHeaderBtn: DataViewButton[]
  ProcessBtnsBatch: Dict<DataViewButton[]> | []
  ProcessDtlBtnsDtl: IndicatorRelation[]
  relationMeta: IndicatorRelation[]
  rowsRelationPage: IndicatorRelation[]
  getIndicatorIdRelation?: IndicatorRelation
  /** 1: a checklist, with its tabs. */
  isNormalRelation?: 1
  tabMenus?: { menus: Dict[]; menuWidget: Dict }
  /** Rows that belong to a record: what ties a new one to it. */
  defaultData?: Dict
  /** 1: a task flow. */
  isTaskFlow?: 1
  /** The saved record, and its entry in the log of the checklist. */
  getdataid?: string
  logId?: string
}
