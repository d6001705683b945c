import type { CriteriaMap, Dict, FieldMeta, Flag, ScreenConfig } from '@/core/types'
import type { WidgetTemplate } from '@/themes'

/** An operation on one row, on the ticked rows or on the list itself. */
export interface DataViewButton extends Dict {
  /** What it opens, and the command of that process: a deletion sends it directly. */
  processmetadataid?: string
  metadatacode?: string
  metatypeid?: string
  mainmetadataid?: string
  processname?: string
  actiontype?: string
  /** Which columns of the row go into which parameters. */
  meta_dm_transfer_process_mobile?: Dict<HandedParameter> | HandedParameter[]
  batchnumber?: string
  ordernum?: string
  /** "1": a heading over others; "0": a batch, of which the first fitting button runs; empty: a plain button. */
  isdropdown?: Flag
  ismain?: Flag
  isconfirm?: Flag
  /** A condition over the row, "#" and what to tell the user when it does not hold. */
  criteria?: string
  /** A script that returns what it has against a press. */
  advancedcriteria?: string
  iconname?: string
  buttonstyle?: string
  themepositionno?: string
  clicktype?: 'workflow'
}

export interface HandedParameter {
  id?: string
  inputparampath?: string
  viewfieldpath?: string
}

/** Where a press on a row leads. */
export interface DrillDownLink {
  criteria?: string
  /** The column whose press follows this link. */
  maingrouplinkparam?: string
  linkmetadataid?: string
  metatypeid?: string
  mainindicatorid?: string
  linkindicatorid?: string
  kpitypeid?: string
  kpitypecode?: string
  drilldownparammap?: Dict | Dict[]
  metadataid?: string
  metadatacode?: string
  srcparam?: string
  trgparam?: string
}

/** An open list as its metadata describes it. Scripts reach it under these names, misspelt ones included. */
export interface DataViewConfig extends ScreenConfig {
  isDataView: Flag
  /** Shown columns, and those of them that hold pictures or files. */
  ShowColumn: FieldMeta[]
  ShowImg?: FieldMeta[]
  /** Fields whose default stands in rows that lack a value. */
  DefualtValues?: FieldMeta[]
  /** Filters above the list, and those of the panel. Their `defaultvalue` is what is chosen now. */
  Criteria?: FieldMeta[]
  CriteriaAdvanced?: FieldMeta[]
  /** What the list was last narrowed to. */
  CriteriaJson?: CriteriaMap
  /** Filters whose choices are all shown: they are loaded with the list. */
  lookups?: FieldMeta[]
  LookupParamConfig?: Dict | Dict[]
  ProcessDtlBtns?: DataViewButton[]
  ProcessHeaderBtn?: DataViewButton[]
  ProcessBtnsBatch?: Dict<DataViewButton[]>
  DrillDown?: Dict<DrillDownLink> | DrillDownLink[]
  Footer?: FieldMeta[]
  /** Grid options and link record of the metadata. */
  Style?: Dict
  GroupLink?: Dict
  widget?: WidgetTemplate
  widget2?: WidgetTemplate
  dvTitle?: string
  mainMetaDataCode?: string
  /** The columns that make the list a tree. */
  treeGrid?: boolean
  gridMetaValueId?: FieldMeta
  gridMetaParentId?: FieldMeta
  gridMetaValueName?: FieldMeta
  /** How the children of a row look when they open below it. */
  subConfig?: DataViewConfig
  fullConfig?: Dict
}
