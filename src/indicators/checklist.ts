import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { Colors } from '@/core/config'
import { CustomAlert, whileWaiting } from '@/core/dialogs'
import { navigator } from '@/core/hosts'
import { serverDataChecked } from '@/core/request'
import type { Loaded, ScreenOpening } from '@/core/screens'
import type { CriteriaMap, Dict, FieldMeta, ScreenConfig, ScreenLoad } from '@/core/types'
import { firstRecord, isBlank, isEmpty, isOn, lower, recordsIn } from '@/core/values'
import { type DataViewConfig, type ListSource, openListSession, SelectDataViewItemBtn } from '@/dataview'
import { evaluateCondition } from '@/expressions'
import { formOf } from '@/forms'
import { getCheckListDefinition, getCheckListLog } from '@/session'
import { getWidgetDV, type WidgetTemplate } from '@/themes'
import { openRecord } from './record'
import { indicatorScreen } from './transform'
import type { IndicatorConfig, IndicatorItem, IndicatorRelation } from './types'

const { DATASTANDART_CHECKLIST: checklist, DATASTANDART_SEMANTICID: taskFlow } = ACTION_TYPE_ID

/** The request that a checklist belongs to. */
type RequestConfig = IndicatorConfig & { filtermainid?: unknown; filtercrudid?: unknown }

/** Rows of a sign and a name. */
const plainList = (sign: string, name: string, label = ''): ScreenConfig => ({
  ShowColumn: [
    { paramrealpath: sign, parampath: sign, datatype: 'image', themepositionno: '1', isshow: '1', labelname: label },
    { paramrealpath: name, parampath: name, datatype: 'string', themepositionno: '2', isshow: '1', labelname: '' },
  ] as FieldMeta[],
  isDataView: 1,
  widget: getWidgetDV('DV_theme135'),
})

/** What opens a list of the request's steps. */
const stepsItem = (config: RequestConfig) => ({
  actionmetatypeid: checklist,
  actionmetadataid: String(checklist),
  actiontype: checklist,
  config,
  isNormalRelation: 1,
})

/** The tabs of a request: itself, which stays below the others, and the lists of its steps. */
const tabsOf = (config: RequestConfig, active: number) => {
  const { menus, menuWidget } = config.tabMenus!
  return {
    menuWidget,
    menus: menus.map((tab) => ({ ...stepsItem(config), isNormalRelation: tab.index ? 1 : 0, ...tab })),
    active,
    base: 0,
  }
}

/** Ticks the steps that the log of the request knows, and keeps the log's id for those to come. */
const readLog = async (config: RequestConfig) => {
  const parameters = { filterId: config.getdataid, filterdatasetid: config.indicatorid }
  const log = firstRecord(await serverDataChecked('getEnd2EndLogInfo_004', parameters).catch(() => undefined))
  if (!log) return
  config.logId = log.id
  const done = new Set(recordsIn(log.logdetail).map(({ stepindicatorid }) => String(stepindicatorid)))
  for (const step of config.relationMeta) {
    const ids = [step.kpitypeid, step.lookupmetadataid].filter((id) => !isEmpty(id))
    step.checkType = ids.some((id) => done.has(String(id)))
  }
}

/** A condition over the request's own values. A value that is missing leaves it open, and the step away. */
const isWanted = ({ criteria }: IndicatorRelation, data: Dict) =>
  isEmpty(criteria) ||
  (!isBlank(data) &&
    Object.values(data).every((value) => value !== null && value !== undefined) &&
    !!evaluateCondition(criteria!.split('#', 1)[0], data))

/** The steps of a request, as it is filled in now. */
const stepsNow = (request: RequestConfig): Dict[] =>
  request.relationMeta
    .filter((step) => isWanted(step, formOf(request).data))
    // Columns are read in lower case.
    .map((step) => ({ ...step, checktype: step.checkType ? '1' : '0' }))

const openSteps = async (request: RequestConfig, tab: number): Promise<ScreenLoad> => {
  const { getdataid, logId, filtermainid, filtercrudid, title } = request
  const config: ScreenConfig = {
    ...plainList('checkType', 'name', 'done'),
    title,
    isNormalRelation: 1,
    Style: { groupfield: 'groupname' },
    getdataid,
    filtermainid,
    filtercrudid,
    checkListParams: { logId, srcRecordId: getdataid, srcRefStructureId: filtermainid },
    relationMeta: request.relationMeta,
  }
  let isKnown = true
  const steps: ListSource = {
    // One that has been done since is another row.
    keyOf: ({ id, checktype }) => `${id} ${checktype}`,
    page: async () => {
      if (!isKnown && getdataid) await readLog(request)
      isKnown = false
      return stepsNow(request)
    },
  }
  const session = openListSession(config as unknown as DataViewConfig, {}, steps)
  await session.load()
  return { config, data: session.state.rows, expression: {}, menus: tabsOf(request, tab) }
}

/** The form of a request, with its tabs: a new one, or with its record and what has been done for it. */
export const openRequestForm = async (
  config: RequestConfig,
  data: Dict,
  item: IndicatorItem,
  json: Dict = {},
  criteriaDefault?: CriteriaMap | Dict | null,
): Promise<ScreenLoad | undefined> => {
  const { getdataid, actionmetadataid: filtercrudid } = item
  const owner = item.config?.indicatorid
  const filtermainid = isEmpty(owner) || owner === 'crud' ? config.indicatorid : owner
  Object.assign(config, { getdataid, filtermainid, filtercrudid })
  const [load] = await Promise.all([
    openRecord(config, data, item, json, criteriaDefault),
    getdataid && readLog(config),
  ])
  // A form that goes on after the end of a session has brought its own configuration.
  return load && { ...load, menus: config.tabMenus && tabsOf(load.config as RequestConfig, 0) }
}

const openRequest = async (item: IndicatorItem, json: Dict): Promise<ScreenLoad | undefined> => {
  const definition = await getCheckListDefinition(String(item.actionmetadataid), item)
  if (isEmpty(definition?.jsonconfig)) return undefined
  const { config, data } = indicatorScreen(definition, { ...item, ...json })
  return openRequestForm(config as RequestConfig, data, item)
}

/** Where an item leads that was opened from a screen of the request. */
const ofRequest = (item: IndicatorItem): IndicatorItem => {
  const { filtermainid, filtercrudid, checkListParams } = item.config ?? {}
  if (isEmpty(filtermainid) || isEmpty(filtercrudid)) return item
  return {
    ...item,
    methodname: 'update',
    actionmetadataid: filtercrudid,
    config: { indicatorid: filtermainid },
    srcindicatorid: filtermainid,
    getdataid: item.getdataid ?? checkListParams?.srcRecordId ?? item.config!.getdataid,
  }
}

/** A request of a checklist, or the steps that belong to it. */
export const runCheckList = async ({ item, json }: ScreenOpening): Promise<Loaded> =>
  isOn(item.isNormalRelation) && item.config
    ? openSteps(item.config as RequestConfig, Number(item.index) || 1)
    : openRequest(ofRequest(item), json)

/** A saved request leads on to its steps, also when none of them names a tab. */
export const openFirstSteps = (config: IndicatorConfig) =>
  navigator.open(tabsOf(config, 0).menus[1] ?? stepsItem(config))

/**
 * Whether the server can tell what a step with a form of an indicator has made. It knows that by the kind of the form, which other
 * steps can have, too.
 */
const isTraced = ({ checktype, kpitypeid }: Dict, { relationMeta }: ScreenConfig) =>
  isOn(checktype) && recordsIn(relationMeta).filter((other) => String(other.kpitypeid) === String(kpitypeid)).length < 2

/** Opens a step with what links it to its request. What it has made before is changed, not made again. */
export const selectItemCheckList = async (step: Dict, config: ScreenConfig) => {
  const { id, parentid, kpitypeid, lookupmetadataid, metatypeid, typecode } = step as IndicatorRelation
  const isMetadata = !isEmpty(lookupmetadataid)
  const isMethod = !isMetadata && ['create', 'update', 'read'].includes(lower(typecode))
  const link: Dict = { ...config.checkListParams, trgRefStructureId: isMetadata ? lookupmetadataid : kpitypeid }
  // A step of a request that is not there could be linked to nothing.
  if (isEmpty(link.srcRecordId)) return CustomAlert.show({ message: 'saveRequestFirst', messageTitle: 'warning' })
  try {
    if (isMetadata || (isMethod && isTraced(step, config))) {
      const made = await whileWaiting((signal) => getCheckListLog(link, signal))
      if (!made) return undefined
      link.trgrecordid = made.result
    }
  } catch {
    // The user has been told. Opened as if it had never been done, the step would be done twice.
    return undefined
  }
  if (isMetadata)
    return navigator.open({ actionmetatypeid: metatypeid, actionmetadataid: lookupmetadataid, checkListParams: link })
  const made = !isEmpty(link.trgrecordid) && {
    getdataid: link.trgrecordid,
    srcindicatorid: parentid,
    methodname: lower(typecode) === 'create' ? 'update' : typecode,
  }
  return navigator.open({
    actionmetatypeid: kpitypeid,
    actionmetadataid: id,
    checkListParams: link,
    ...(isMethod && { config: { indicatorid: parentid }, methodname: typecode, ...made }),
  })
}

/** The sign of a way is an icon: a box with a tick would say that it has been gone. */
const withIcons = (widget: WidgetTemplate): WidgetTemplate => ({
  ...widget,
  showFields: widget.showFields?.map((slot) =>
    slot.position === '1'
      ? {
          ...slot,
          datatype: 'image',
          rendertype: 'icon',
          errorimage: 'none',
          onPressImage: '0',
          style: { width: 28, fontSize: 20, lineHeight: 28, textAlign: 'center', color: Colors.DEFAULT_COLOR },
        }
      : slot,
  ),
})

/** The ways to add a record to a task flow. */
export const runSemantic = async ({ item }: ScreenOpening): Promise<Loaded> => {
  const config = { ...plainList('iconname', 'processname'), isTaskFlow: 1, title: item.config?.title }
  return {
    config: { ...config, widget: withIcons(config.widget!) },
    data: recordsIn(item.config?.ProcessHeaderBtn).map((button) => ({ ...button, icon: button.iconname })),
    expression: {},
  }
}

export const selectItemSemantic = (row: Dict, config: ScreenConfig) =>
  !isEmpty(row.processmetadataid) && String(row.semantictypeid) === String(taskFlow)
    ? SelectDataViewItemBtn(row, undefined, {})
    : navigator.open({
        actionmetatypeid: taskFlow,
        actionmetadataid: String(taskFlow),
        config,
        actiontype: taskFlow,
        itemId: row.id,
      })
