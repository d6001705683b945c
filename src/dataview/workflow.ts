import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { Colors } from '@/core/config'
import { askFirst, CustomAlert, LoaderModal, showToast, WidgetModal, whileWaiting } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { formHost, navigator } from '@/core/hosts'
import { translate } from '@/core/language'
import { showServerError } from '@/core/request'
import { isCurrentTicket, screenTicket } from '@/core/screenTicket'
import { loginUserInfo } from '@/core/sessionUser'
import type { Dict, FieldMeta, MenuItem, ScreenConfig } from '@/core/types'
import { solid, textOn } from '@/core/ui'
import { asList, colourIn, isBlank, isEmpty, isOn, oneOrMore, plainText, recordsIn } from '@/core/values'
import { getRowWfmStatusLog, getWfmstatusConfig, SetWfmstatusDefualt } from '@/session'
import { templateNamed } from '@/themes'
import { indicatorEngine } from './indicatorEngine'
import { noteChange, sessionOf } from './listSession'
import { refreshList } from './openDataView'
import type { DataViewButton } from './types'

/** The button that lists with a workflow give to each row. */
export const workflowButton: DataViewButton = {
  iconname: 'fa-exchange',
  processname: 'Төлөв өөрчлөх',
  rendertype: 'DVBottomButton',
  clicktype: 'workflow',
  isshow: '1',
}

/** A status that a record can take next, or the entry that shows what it has been through. */
export interface WfmStatus {
  /** "history" for the entry that is no status. */
  wfmstatusid?: string
  wfmstatusname?: string
  wfmstatuscolor?: string
  /** What leads to the status: "Approve". */
  processname?: string
  usedescriptionwindow?: string
  wfmisdescrequired?: string
  wfmlogdescription?: string
  /** Forms that make the change, the first before the others. */
  mobileprocessmetadataid?: string
  indicatorid?: string
  wfmstatusprocessid?: string
  metadataid?: string
  metatypeid?: string
}

/** The open list; nothing where a form is open. */
const openList = (): ScreenConfig | undefined =>
  isOn(globValue.mainConfig?.isDataView) ? globValue.mainConfig : undefined
/** The list that an open form's record stands in. */
const listBelow = (): ScreenConfig => navigator.screenBelow()?.mainConfig ?? {}
/** The row of the list, or the record that the form was opened for, whatever rows of the form were pressed since. */
const selectedRow = (list: ScreenConfig | undefined): Dict | undefined => {
  const { selectDataViewItemValue: pressed } = globValue
  return list ? pressed : (navigator.screenBelow()?.selectDataViewItemValue ?? pressed)
}

/** What the row can become next. Nothing when that could not be learnt; the user has been told then. */
export const nextStatuses = async (
  listId: string,
  row: Dict,
  signal?: AbortSignal,
): Promise<WfmStatus[] | undefined> => {
  try {
    const statuses = await getWfmstatusConfig(listId, row, signal)
    return statuses === undefined ? undefined : oneOrMore(statuses)
  } catch {
    return undefined
  }
}

export const awaitStatuses = (listId: string, row: Dict) => whileWaiting((signal) => nextStatuses(listId, row, signal))

/** Shows what can become of the row, and what has, under the row's name: the list is covered meanwhile. */
export const getWorkFlow = async (config: ScreenConfig, row: Dict, name = '') => {
  const metadataid = String(config.metadataid)
  const answer = await awaitStatuses(metadataid, row)
  if (!answer) return
  const { result: offered } = answer
  // Where that could not be learnt, the history is there all the same.
  const statuses = offered ?? []
  if (!isOn(config.GroupLink?.isignorewfmhistory)) {
    statuses.push({ wfmstatusname: translate('changeHistory'), wfmstatusid: 'history', metadataid })
  }
  if (statuses.length) {
    const select = (status: WfmStatus) => wfmStatusSetModel(status, config, undefined, row)
    WidgetModal.show(statuses, 'workflow', { title: plainText(name).trim(), displayField: 'wfmstatusname', select })
  } else if (offered) CustomAlert.show({ messageTitle: 'notFoundNextStatus', message: 'warning' })
}

const columns: FieldMeta[] = [
  'departmentname',
  'username',
  'positionname',
  'wfmstatusname',
  'nextstatus',
  'createddate',
].map((path, index) => ({
  id: path,
  paramrealpath: path,
  parampath: path,
  datatype: 'text',
  isshow: '1',
  themepositionno: index + 1,
}))

const historyRows = ({ log, next }: Dict): Dict[] => [
  ...recordsIn(log).map((entry) => ({ ...entry, group: translate('changeHistory'), nextstatus: '' })),
  ...recordsIn(next).map((entry) => ({
    ...entry,
    wfmstatusname: '',
    wfmstatuscolor: '',
    group: translate('nextStatusUsers'),
    nextstatus: recordsIn(entry.rows)
      .map(({ wfmstatusname }) => wfmstatusname)
      .join(', '),
  })),
]

/** Who has changed the row's status and when, and who can do so next. */
export const wfmStatusLog = async ({ metadataid }: WfmStatus, row: Dict) => {
  const read = await whileWaiting((signal) =>
    getRowWfmStatusLog(String(metadataid), row, signal).catch(() => undefined),
  )
  const answer = read?.result
  if (!answer) return
  if (answer.response.status !== 'success') return showServerError(answer.response)
  // Who can decide about a record is known before anybody has.
  const data = historyRows(answer.response.wfm ?? {})
  if (!data.length) return showToast(translate('noData'))
  const config = {
    isDataView: '1' as const,
    title: translate('changeHistory'),
    Style: { groupfield: 'group' },
    widget: templateNamed('DVtheme112'),
    ShowColumn: columns,
  }
  WidgetModal.show([], 'other', { configAndData: { config, data } })
}

/**
 * Sends the change, and gives whether it has come about. Chosen in an indicator's form, it goes out only when that form
 * has been saved.
 */
export const setWfmStatus = async (record: Dict, list = openList()): Promise<boolean> => {
  const ticket = screenTicket()
  const { mainConfig = {}, data } = globValue
  LoaderModal.show()
  try {
    const saved = list || !isOn(mainConfig.isIndicator) || (await indicatorEngine.save?.(mainConfig, data))
    if (!saved) return false
    // What was being written about the record goes with the change, as it does with a save.
    if (!list && !(await formHost.sendComment())) return false
    const { answer, isLost, isRefused } = await SetWfmstatusDefualt(String(record.systemmetagroupid), record)
    if (!(answer || isLost || isRefused) || !isCurrentTicket(ticket)) return !!answer
    if (answer) CustomAlert.show({ messageTitle: 'changeStatusSuccess', message: 'success', lasting: true })
    if (list) noteChange(list)
    if (list && isRefused) void sessionOf(list)?.refresh(false, true)
    else if (list) void refreshList(list)
    else if (answer) navigator.back({ refresh: true })
    else globValue.refreshwillback = '1'
    return !!answer
  } catch {
    // The request layer has told the user.
    return false
  } finally {
    LoaderModal.hide()
  }
}

const escaped = (text: unknown) => String(text ?? '').replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** What was written about a change that has not come about, sent or not: the user who tries it again finds it. */
let unsent = { about: '', text: '' }

const askDescription = (status: WfmStatus, change: Dict, list?: ScreenConfig) => {
  const about = [loginUserInfo?.id, change.systemmetagroupid, change.id, status.wfmstatusid].join()
  const ground = solid(colourIn(status.wfmstatuscolor) ?? Colors.DEFAULT_COLOR)
  const look = `color:${textOn(ground)};background-color:${ground};text-align:center;border-radius:6px;padding:4px 3%;margin-top:6px;margin-bottom:1%;float:right`
  CustomAlert.show({
    type: 'withInput',
    messageTitle: `${translate('chosenStatus')}: <p style="${look}">${escaped(status.processname)}</p>`,
    message: 'enterDescription',
    config: { donebuttonname: status.processname, text: unsent.about === about ? unsent.text : '' },
    onText: (text) => {
      unsent = { about, text }
    },
    handler: async (accepted: boolean, text: string) => {
      if (!accepted) return
      if (!text.trim() && isOn(status.wfmisdescrequired)) {
        showToast(translate('descriptionMust'))
        return
      }
      const written = { about, text }
      unsent = written
      if (await setWfmStatus({ ...change, newWfmDescription: text }, list)) written.text = ''
    },
  })
}

const askConfirmation = ({ processname, wfmstatusname }: WfmStatus, change: Dict, list?: ScreenConfig) =>
  CustomAlert.show({
    type: 'dialog',
    iconName: 'ios-alert-circle-outline',
    messageTitle: 'confirmation',
    message: 'sureChangeStatus',
    // To send a record back is a change too: "Буцаах" must not stand beside "Буцах".
    answers: { no: 'keep', yes: processname || wfmstatusname || 'yes' },
    handler: () => {
      CustomAlert.hide()
      void setWfmStatus({ ...change, newWfmDescription: '' }, list)
    },
  })

/** Where the indicator form that makes the change finds its definition and its record. */
const indicatorForm = (status: WfmStatus, row: Dict, config: ScreenConfig): MenuItem => {
  const item = {
    ...status,
    actionmetatypeid: ACTION_TYPE_ID.BUSINESS_GLOSSARY,
    actionmetadataid: status.indicatorid,
    getdataid: row[config.metaValueId || 'id'],
    isworkflow: true,
    methodname: 'update',
  }
  if (!isBlank(config.metaWorkflowInfo)) {
    const info = asList<Dict>(config.metaWorkflowInfo).findLast(
      ({ id, datasetid }) => String(id) === String(status.wfmstatusid) && !isEmpty(datasetid),
    )
    return info ? { ...item, config: { indicatorid: info.datasetid }, srcindicatorid: info.datasetid } : item
  }
  const relation = asList<Dict>(config.relationdtl).findLast(
    ({ id, semantictypename, indicatormetainfo }) =>
      String(semantictypename).toLowerCase() === 'relation' &&
      !isEmpty(indicatormetainfo?.getindicatorid) &&
      String(id) === String(status.indicatorid),
  )
  if (isEmpty(relation?.parentid)) return { ...item, config: { indicatorid: 'crud' } }
  const { parentid, indicatormetainfo, indicatorid = status.indicatorid } = relation!
  const place = { config: { indicatorid: parentid }, getIndicatorId: indicatormetainfo.getindicatorid }
  return { ...relation, ...item, ...place, actionmetadataid: indicatorid }
}

/**
 * A status was chosen, in a list, which can be a part of a page, or in a form, whose record stands in the list `below`.
 * The change is made on a copy: the row itself gets its new status from the server, and a form that is opened for
 * something else must not bring the change along. `opened`: the record for which the choice was opened, as far as that is known.
 */
export const wfmStatusSetModel = (
  status: WfmStatus,
  list = openList(),
  below = listBelow(),
  opened = selectedRow(list),
): unknown => {
  const row = isBlank(opened) ? globValue.data : opened!
  if (status.wfmstatusid === 'history') return wfmStatusLog(status, row)
  const config = list ?? below
  const { wfmstatusid, wfmlogdescription } = status
  const change: Dict = {
    ...row,
    systemmetagroupid: config.metadataid,
    newwfmstatusid: wfmstatusid,
    newwfmdescription: wfmlogdescription,
  }
  const sent = { ...change }
  const process = status.mobileprocessmetadataid || (isEmpty(status.indicatorid) && status.wfmstatusprocessid)
  if (process) {
    const actionmetatypeid = status.metatypeid || ACTION_TYPE_ID.PROCESS
    const item = { ...status, actionmetatypeid, actionmetadataid: process, mainmetadataid: config.metadataid }
    return navigator.open(item, { ...change, setrowwfmstatus: [sent] })
  }
  if (!isEmpty(status.indicatorid)) {
    return navigator.open(indicatorForm(status, row, config), { ...change, setrowwfmstatus: sent })
  }
  const wanted = { ...change, setrowwfmstatus: isOn(config.isIndicator) ? sent : [sent], newWfmStatusId: wfmstatusid }
  // A form is left with the change; that of an indicator is saved before.
  const isLeft = !list && !isOn(globValue.mainConfig?.isIndicator)
  return askFirst(isLeft && formHost.isHalfFilled() ? 'leaveUnsaved' : undefined, () =>
    isOn(status.usedescriptionwindow) ? askDescription(status, wanted, list) : askConfirmation(status, wanted, list),
  )
}
