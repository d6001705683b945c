import type { CriteriaMap, Dict, FieldMeta, Flag, MenuItem, ScreenConfig } from '@/core/types'
import type { WidgetTemplate } from '@/themes'

/** An open form as its metadata describes it. Scripts reach all of it under these names, misspelt ones included. */
export interface ProcessConfig extends ScreenConfig {
  /** The command that saves the form. */
  metadatacode: string
  /** Every field, in the order of the metadata. */
  attrLink: FieldMeta[]
  /** What is drawn: the shown fields and, at the end, the save buttons. */
  showFields: FieldMeta[]
  /** Fields that the floating button stands for. */
  floatFields: FieldMeta[]
  /** Lookups, those included whose rows came with the form. */
  comboFields: FieldMeta[]
  /** Shown groups of fields, and those of them that have a tab. */
  groupNames: FieldMeta[]
  groupTabs: FieldMeta[]
  LookupMap: Dict[]
  LookupParamConfig?: Dict | Dict[]
  widget: Readonly<WidgetTemplate>
  actiontype: string
  jsonConfig: Dict
  /** The record with which the form starts. */
  data: Dict
  /** The command that reads the record, and what it is asked. */
  getDataProcessCode?: string
  getDataProcessParam: { processid?: string; criteria?: CriteriaMap }
  uploadedfiles: Flag
  isconfirm?: Flag
  actionbtn?: string
  successMessage?: string
  runmode?: string
  templatemetadataid?: string
  refmetagroupid?: string
  /** The checklist entry that this form fills in. */
  checkListParams?: Dict
  /** Statuses that the record can take next, as buttons. */
  workFlowBtns?: Dict
  /** A script has left the form. */
  backExpression?: boolean
}

/** A row of a row group. Three kinds: the server's, those picked from a lookup list, and those typed in. */
export interface DetailRow extends Dict {
  /** Its place among the group's rows. */
  rowsIndex?: number
  /** What tells a picked row from others. */
  checkid?: string
  checkType?: boolean
  /** The server knows the row: it must be told when the row goes. */
  rowstatemobile?: 'true'
  rowstate?: 'removed' | (string & {})
  /** Of a removed row: the path of its group. */
  rowspath?: string
}

/** How a form was opened. */
export interface FormOpening {
  item: MenuItem
  json?: Dict
  from?: string
  criteriaDefault?: CriteriaMap | Dict | null
  userId?: string
  /** The branch in which it was opened. */
  keyId?: string
  /** The row that was pressed last by then: scripts read it. */
  pressed?: Dict
}
