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

/** One field, column or criterion of metadata, completed by the transforms and merged with its template slot. */
export interface FieldMeta extends Dict {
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
  themepositionno?: string | number
  defaultvalue?: any
  lookupmetadataid?: string
  valuefield?: string
  displayfield?: string
  choosetype?: string
  recordtype?: 'rows' | 'row' | (string & {})
  jsonConfig?: Dict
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
