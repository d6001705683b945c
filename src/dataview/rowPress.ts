import { openFile } from '@/controls/abilities'
import { fieldName, recordPlace } from '@/controls/field'
import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { CustomAlert } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { navigator } from '@/core/hosts'
import type { CriteriaMap, Dict, FieldMeta, MenuItem } from '@/core/types'
import { asList, equals, getQueryStrings, isBlank, isEmpty, isOn, isSaid, lower, oneOrMore } from '@/core/values'
import { SelectDataViewItemBtn } from './buttons'
import { linkHolds } from './conditions'
import { operandsOf, wholeRow } from './criteria'
import { indicatorEngine } from './indicatorEngine'
import { sessionOf } from './listSession'
import type { DataViewButton, DataViewConfig, DrillDownLink } from './types'
import { awaitStatuses } from './workflow'

/**
 * The link that a press follows: the last one whose condition holds. Where the first has no condition, the pressed
 * column decides, and without one for it the first is followed.
 */
export const checkCriteriaDrillDown = (
  links: DataViewConfig['DrillDown'],
  row: Dict,
  column?: FieldMeta,
): DrillDownLink | undefined => {
  const all: DrillDownLink[] = oneOrMore(links)
  if (!isEmpty(all[0]?.criteria)) return all.findLast((link) => linkHolds(link, row))
  const path = lower(column?.paramrealpath)
  return (path && all.findLast(({ maingrouplinkparam }) => lower(maingrouplinkparam) === path)) || all[0]
}

/** What the opened screen is given: a member of the row, or what the list is filtered by in its place. */
const parametersOf = ({ srcparam, trgparam }: DrillDownLink, row: Dict, config: DataViewConfig): CriteriaMap => {
  if (isEmpty(srcparam)) return {}
  const filter = asList(config.Criteria).find(({ fieldpath }) => lower(fieldpath) === lower(srcparam))
  // An empty filter leaves the list narrowed to what it was opened for.
  const [opened] = Object.values((filter && config.CriteriaJson?.[lower(srcparam)]) ?? {})
  const filtered = operandsOf(filter?.defaultvalue)[0] ?? opened?.operand
  const own = wholeRow(row, config)[lower(srcparam)]
  const value = isSaid(own) ? own : (filtered ?? own)
  // An order without a customer leads to none, and not to the one whose id is the order's.
  return value === undefined ? {} : { [lower(trgparam)]: equals(String(value ?? '')) }
}

const hasWorkflow = ({ GroupLink }: DataViewConfig) => isOn(GroupLink?.isusewfmconfig)

/** The list's main form shows the row's next statuses as buttons. */
const isMainForm = ({ metadatacode }: DrillDownLink, config: DataViewConfig) =>
  hasWorkflow(config) &&
  isOn(
    asList<DataViewButton>(config.Style?.meta_dm_process_dtl_mobile).find(
      (button) => button.metadatacode === metadatacode,
    )?.ismain,
  )

const openForm = async (target: MenuItem, row: Dict, stateCriteria: CriteriaMap, config: DataViewConfig) => {
  const metadataid = target.metadataid || config.metadataid
  const item = { ...target, metadataid, ismain: '1' }
  // A form asks for them itself, while it loads.
  if (String(item.actionmetatypeid) === ACTION_TYPE_ID.PROCESS)
    return navigator.open({ ...item, showsStatuses: true }, { ...row, stateCriteria })
  const answer = await awaitStatuses(String(metadataid), row)
  if (answer) navigator.open(item, { ...row, stateCriteria, workFlowBtns: answer.result })
}

export const selectDataViewItem = (row: Dict, config: DataViewConfig, column?: FieldMeta): unknown => {
  const link = checkCriteriaDrillDown(config.DrillDown, wholeRow(row, config), column)
  if (!link) return CustomAlert.show({ message: 'conditionNotMet', messageTitle: 'warning' })
  const target = { ...link, mainmetadataid: link.metadataid, translatedname: 'Дэлгэрэнгүй' }
  if (!isEmpty(link.linkindicatorid)) {
    const { linkindicatorid: actionmetadataid, kpitypeid: actionmetatypeid, kpitypecode: methodname } = link
    const form = { ...target, actionmetadataid, actionmetatypeid, methodname, actiontype: 'dataStandart' }
    return navigator.open(form, { ...row })
  }
  if (isEmpty(link.linkmetadataid)) return undefined
  const item = { ...target, actionmetadataid: link.linkmetadataid, actionmetatypeid: link.metatypeid }
  const parameters = parametersOf(link, row, config)
  if (isMainForm(link, config)) return openForm(item, row, parameters, config)
  // The row in the list stays as it is: coming back, the list must not be narrowed by what it gave away.
  return navigator.open(item, { ...row, stateCriteria: parameters }, '', hasWorkflow(config) ? undefined : parameters)
}

const parentCriteria = ({ gridMetaParentId, gridMetaValueId }: DataViewConfig, row: Dict): CriteriaMap => ({
  [lower(gridMetaParentId?.fieldpath)]: equals(String(row[lower(gridMetaValueId?.fieldpath)])),
})

/** Opens the row's children below it, or closes them. */
export const parentChildListClick = (row: Dict, config: DataViewConfig) =>
  sessionOf(config)?.toggleChildren(row, parentCriteria(config, row))

/** The same list as a new screen, with the children of the row and under its name. */
const openChildren = (row: Dict, config: DataViewConfig) => {
  const item = {
    actionmetadataid: config.metadataid,
    actionmetatypeid: ACTION_TYPE_ID.DATAVIEW,
    ignorepermission: '1',
    screentitle: row[lower(config.gridMetaValueName?.fieldpath)],
  }
  navigator.open(item, undefined, '', parentCriteria(config, row))
}

/** The row names its target itself, and what that is to be given. */
const openOwnLink = ({ metadataid, metatypeid, listmetadatacriteria }: Dict) => {
  const named = Object.entries<Dict>(getQueryStrings(listmetadatacriteria))
  const criteria = Object.fromEntries(named.map(([name, given]) => [lower(name), given]))
  // A form takes the values themselves.
  const values = Object.fromEntries(
    Object.entries(criteria).map(([name, given]) => [name, asList<Dict>(given)[0].operand]),
  )
  const isForm = String(metatypeid) === ACTION_TYPE_ID.PROCESS
  const item = { actionmetadataid: metadataid, actionmetatypeid: metatypeid, ignorepermission: '1' }
  navigator.open(item, values, '', isForm ? undefined : criteria)
}

const runMainButton = (row: Dict, config: DataViewConfig) => {
  const main = asList(config.ProcessDtlBtns).find(
    ({ actiontype, ismain }) => isOn(ismain) && (actiontype === 'view' || actiontype === 'update'),
  )
  if (main) SelectDataViewItemBtn(main, row, config)
}

const isMenu = ({ selectType, kpi_type_id }: Dict) =>
  selectType === 'menu' || selectType === 'menu_Test' || String(kpi_type_id) === ACTION_TYPE_ID.DATASTANDARTCHILDMENU

const pressMenu = (row: Dict) => {
  if (isEmpty(row.productRelationItem) || row.weburl || row.child || row.actionmetadataid) navigator.openMenu(row)
  else indicatorEngine.openProduct?.(row)
}

const isIndicator = ({ isIndicator, isTaskFlow, isNormalRelation }: DataViewConfig) =>
  isOn(isIndicator) || isOn(isTaskFlow) || isOn(isNormalRelation)

const nothing = () => undefined
const rowPlace = (row: Dict, config: DataViewConfig) =>
  recordPlace(row, { kind: 'listRow', config: () => config, pathOf: fieldName })

type Press = [fits: (row: Dict, config: DataViewConfig) => boolean, open: typeof selectDataViewItem]

/** What a press on a row means: the first line that fits. */
const presses: Press[] = [
  // Rows that only fill the list up.
  [({ fillEmptyData }) => isOn(fillEmptyData), nothing],
  [isMenu, pressMenu],
  [(_, { list_id }) => isOn(list_id), nothing],
  [(row, { DrillDown }) => asList(DrillDown).length > 0 && !(Number(row.childrecordcount) >= 1), selectDataViewItem],
  [
    (row) => Number(row.childrecordcount) > 0,
    (row, config) => (config.widget?.subWidget ? parentChildListClick(row, config) : openChildren(row, config)),
  ],
  [({ metadataid, metatypeid }) => !isBlank(metadataid) && !isBlank(metatypeid), openOwnLink],
  [(_, { treeGrid }) => !!treeGrid, runMainButton],
  [(_, config) => isIndicator(config), (row, config, column) => indicatorEngine.pressRow?.(row, config, column)],
  [(_, { ShowImg }) => !isEmpty(ShowImg), (row, config) => openFile(rowPlace(row, config), config.ShowImg![0])],
]

/** Some rows are only there to be read. */
export const opensSomething = (row: Dict, config: DataViewConfig): boolean =>
  (presses.find(([fits]) => fits(row, config))?.[1] ?? nothing) !== nothing

/** A press on a row, or on one column of it. */
export const selectDataViewItemList = (row: Dict, config: DataViewConfig, column?: FieldMeta): unknown => {
  const press = presses.find(([fits]) => fits(row, config))
  if (press !== presses[0]) globValue.selectDataViewItemValue = row
  return press?.[1](row, config, column)
}
