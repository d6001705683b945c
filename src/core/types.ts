import type { Look, TemplateField } from './templateField'

/** A plain record as the server sends it. */
export type Dict<T = any> = Record<string, T>
/** Flags are the texts "1" and "0"; some producers store numbers. */
export type Flag = '0' | '1' | 0 | 1

/** A menu or action record: what a press opens. Engines add members of their own. */
export interface MenuItem extends Dict {
  metadataid?: string
  /** Id of what the item opens: a data view, a process, a workspace … */
  actionmetadataid?: string
  actionmetatypeid?: string | number
  code?: string
  metadatacode?: string
  name?: string
  translatedname?: string
  icon?: string
  photoname?: string
  position?: 'vertical' | 'horizontal' | (string & {})
  menutheme?: string
  weburl?: string
  islocked?: string | number | boolean
  child?: MenuItem[] | Dict<MenuItem>
  widgetcode?: string
  widgetconfig?: string
  selectType?: string
  beforePath?: string
}

/** What a template's slot gives a field. The server may send the same, as texts. */
type SlotMembers = { [Name in keyof TemplateField]?: any }

/**
 * One field, column or criterion of metadata, completed by the transforms and merged with its template slot. All its members
 * are named here or in `TemplateField`, so that a misspelt one is found.
 */
export interface FieldMeta extends SlotMembers {
  id?: string | number
  /** Path of the value in the data record, lower case. */
  paramrealpath?: string
  /** Path that expressions, lookup mappings and criteria use. */
  parampath?: string
  fieldpath?: string
  paramname?: string
  labelname?: string
  placeholdername?: string
  datatype?: string
  rendertype?: string
  lookuptype?: string
  isshow?: Flag
  isrequired?: Flag
  ordernumber?: string | number
  displayorder?: string | number
  themepositionno?: string | number
  jsonconfig?: string
  jsonConfig?: Dict
  /** A template's slot has been laid over it for good. */
  widgetmerged?: boolean
  // value
  defaultvalue?: any
  defaultvaluecombo?: any
  value?: any
  /** The default as it was given, such as "today", and the value with which the form began. */
  givenDefault?: any
  begunWith?: string
  displayValue?: string
  configcode?: string
  fileextension?: string
  filethumbnail?: any
  // lookup
  lookupmetadataid?: string
  lookupindicatorid?: string
  filterindicatorid?: string
  valuefield?: string
  displayfield?: string
  choosetype?: string
  lookupchildposition?: string | number
  mapcriteria?: Dict | Dict[]
  lookUpRelation?: Dict | Dict[]
  /** The rows to choose from: given with the field, and as they are used. */
  data?: any
  lookupdata?: any
  /** "1": the rows are called `id` and `name`. */
  isKpi?: Flag
  // group of fields or rows
  recordtype?: 'rows' | 'row' | (string & {})
  tabname?: string
  tabIndex?: number
  sidebarname?: string
  dtlthemecode?: string
  widgetcode?: string
  widgetconfig?: string
  isshowadd?: Flag
  isshowdelete?: Flag
  isshowmultiple?: Flag
  collapsible?: string
  /** Of a field in the editor of a row: the group. */
  RowFieldName?: string
  // column, filter, chart
  iscriteria?: Flag
  ismandatorycriteria?: Flag
  isadvanced?: Flag
  columnaggregate?: string
  /** Its part in a tree of rows. */
  inputname?: string
  xaxis?: string
  yaxis?: string
  // of an indicator
  columnname?: string
  columnnamepath?: string | null
  trgaliasname?: string
  showtype?: string
  isrender?: Flag
  isfilter?: Flag
  ishidelist?: Flag
  widgetposition?: string | number
  methodwidgetposition?: string | number
  mdidfield?: string
  mdnamefield?: string
  mvidfield?: string
  mvnamefield?: string
  drilldowndtl?: Dict | Dict[]
  // what a press or a change does
  actionmetadataid?: string
  processname?: string
  buttons?: Dict | Dict[]
  usebasket?: Flag
  defaultSave?: Flag
  isprint?: Flag
  openFile?: Flag
  changeEventType?: string
  // looks that only the server gives
  dayLabelStyle?: Look
  headerStyle?: Look
  headerArrowIconStyle?: Look
  itemContainerStyle?: Look
  leftIconSize?: number
  rightIconSize?: number
  textAlign?: Look['textAlign']
  textAlignVertical?: Look['textAlignVertical']
  thumbColor?: string
  trackColorFalse?: string
  trackColorTrue?: string
}

/** What an expression decided about a field, by path and suffix: hideShow, disable, isrequired, style, function … */
export type ExpressionState = Dict

/** A chosen lookup row, kept beside the field's id under the field's path followed by "combo". */
export interface ComboValue {
  id?: string
  name?: string
  rowdata?: Dict
}

export interface Criterion {
  operator: string
  operand: any
}
/** Criteria by lower-case field path, each a numbered list of conditions. */
export type CriteriaMap = Dict<Criterion[] | Dict<Criterion>>

/** The configuration of an open screen. Lists and forms extend it. */
export interface ScreenConfig extends Dict {
  metadataid?: string
  metadatacode?: string
  title?: string
  /** "1": the screen is a list. */
  isDataView?: Flag
  /** A list whose rows are the days of a calendar. */
  isCalendar?: boolean
  actiontype?: string
  /** What was saved here shows in the screen below, whenever the user gets there. */
  hasSaved?: boolean
  widget?: Dict
  jsonConfig?: Dict
}

/** What opening a screen yields; published once. */
export interface ScreenLoad {
  config: ScreenConfig
  data: any
  expression?: ExpressionState
  aggregateData?: Dict
  /** The tabs of a workspace. */
  menus?: Dict
  actionmetadataid?: string
  actionmetatypeid?: string | number
}

/** A picked or recorded file on its way to the server. */
export interface AttachmentRecord extends Dict {
  name?: string
  path?: string
  size?: number
  extension?: string
}

export interface CommentRecord extends Dict {
  id?: string
  parentid?: string
  commenttext?: string
  username?: string
  createddate?: string
  createduserid?: string
}

export interface ServerResponse<Result = any> {
  response: { status?: 'success' | 'error'; result?: Result; text?: string; code?: string } & Dict
}
