import { withOwnCounts } from '@/core/basket'
import { getFormatDateAndTime } from '@/core/dates'
import { CustomAlert } from '@/core/dialogs'
import { setRowsDefualtValue } from '@/core/display'
import { serverData, showServerError, type Target } from '@/core/request'
import { isCurrentTicket, screenTicket } from '@/core/screenTicket'
import { activeUserKeyId, loginUserInfo } from '@/core/sessionUser'
import type { CriteriaMap, Dict, MenuItem, ScreenLoad } from '@/core/types'
import { equals, holdsRecords, isBlank, isEmpty, isOn } from '@/core/values'
import { linkedRow, workspaceValues } from '@/dataview/criteria'
import { openForm } from '@/expressions'
import { getProcessConfig, getProcessValue } from '@/session'
import { processConfigTransform } from './config/processConfig'
import { loadAttachments } from './files/attachments'
import { takeKeptForm } from './keptForm'
import { comboValueUpdate, nameFilledRows, type RowFinder, readZeros, rowFinder } from './lookups/names'
import { noteFollowed } from './lookups/strayChoices'
import { tidyRows } from './rowGroup'
import { noteGiven } from './rows/openGroups'
import { type FormSession, formOf, type RecordStore } from './session'
import type { Opening, ProcessConfig } from './types'

interface DataCall {
  processid?: string
  criteria?: CriteriaMap
}

/** Values of the record win over those that the metadata named; a checklist's form asks for the entry's own record. */
const askedFor = (parameters: DataCall, data: Dict, checkList?: Dict): DataCall => {
  const { criteria } = parameters
  for (const [name, conditions] of Object.entries(criteria ?? {})) {
    if (!isEmpty(data[name]) && (conditions as Dict)[0]) (conditions as Dict)[0].operand = data[name]
  }
  const id = checkList?.trgrecordid
  return isEmpty(id) ? parameters : { ...parameters, criteria: { ...criteria, id: equals(id) } }
}

const completed = (data: Dict, answer?: Dict): Dict => setRowsDefualtValue({ ...data, ...answer })

/** A record completed by the answer of a command. Without an answer, of which the user is told, it stays as it is. */
export const getProcessVal = async (
  command: string,
  parameters: DataCall,
  data: Dict,
  target?: Target,
  checkList?: Dict,
): Promise<Dict> => {
  return completed(data, await getProcessValue<Dict>(command, askedFor(parameters, data, checkList), target))
}

/** A new record can be filled from another one: it must not be saved over that. */
const filled = ({ actiontype }: ProcessConfig, data: Dict, answer?: Dict): Dict => {
  const record = completed(data, answer)
  if (actiontype === 'insert') delete record.id
  return record
}

const askRecord = async (config: ProcessConfig): Promise<Dict | undefined> => {
  const { getDataProcessCode, getDataProcessParam, data, checkListParams } = config
  const form = formOf(config)
  const { store } = form
  if (store) {
    const record = await store.read?.()
    return record && completed(data, record)
  }
  if (!getDataProcessCode) return undefined
  const parameters = askedFor(getDataProcessParam, data, checkListParams)
  const { response } = (await serverData(getDataProcessCode, parameters).catch(() => undefined)) ?? {}
  if (!response) return undefined
  const { status, result } = response
  // There may be no record yet: the form is as it was prepared.
  if (status === 'success' && isBlank(result)) return filled(config, data)
  if (status === 'success' && holdsRecords(result)) return filled(config, data, result)
  if (status === 'success') CustomAlert.show({ type: 'alert', messageTitle: 'error', message: 'answerUnreadable' })
  else showServerError(response)
}

/** The form's record from the server; nothing when the form reads none, or after a failure, of which the user is told. */
export const readRecord = async (config: ProcessConfig): Promise<Dict | undefined> => {
  const record = await askRecord(config)
  if (record) noteGiven(formOf(config), record)
  return record
}

/**
 * Loads a form: its metadata, its record and the scripts that it opens with. Nothing of the open screen is touched before
 * all of it is there; nothing is given when the user has left meanwhile, or when a script has sent him back.
 */
export const runProcess = async (
  item: MenuItem,
  json?: Dict | null,
  from?: string,
  criteriaDefault?: CriteriaMap | Dict | null,
): Promise<ScreenLoad | undefined> => {
  const kept = takeKeptForm(item)
  if (kept) return kept
  const ticket = screenTicket()
  const raw = await getProcessConfig(String(item.actionmetadataid ?? ''), item, from)
  if (!isCurrentTicket(ticket)) return undefined
  if (!raw) {
    // A screen of its own says that it is empty; behind a tab the one before it stays.
    if (from === 'tab') CustomAlert.show({ message: 'noSettings' })
    return undefined
  }
  const find = rowFinder()
  const given = { ...linkedRow(json), ...workspaceValues(item, json, item.actionmetadataid) }
  const config = await processConfigTransform(raw, given, item.mainmetadataid, criteriaDefault, find)
  if (config.getDataProcessCode) Object.assign(config.getDataProcessParam, item.getDataParameters)
  if (item.checkListParams) config.checkListParams = item.checkListParams
  if (!isEmpty(config.data.workFlowBtns)) config.workFlowBtns = config.data.workFlowBtns
  delete config.data.workFlowBtns
  if (!isCurrentTicket(ticket)) return undefined
  return openRecordForm(config, { item, json: json ?? undefined, from, criteriaDefault }, undefined, find)
}

/** The server has the form's record. One that is still to be made has nothing. */
export const isStored = ({ store, config: { getDataProcessCode, actiontype, data } }: FormSession): boolean =>
  store ? !!store.read : !!getDataProcessCode && actiontype !== 'insert' && !(isEmpty(actiontype) && isEmpty(data.id))

/** Opens a form whose configuration is there: reads its record, wherever that is kept, and runs its scripts. */
export const openRecordForm = async (
  config: ProcessConfig,
  { item, json, from, criteriaDefault }: Opening,
  store?: RecordStore,
  find: RowFinder = rowFinder(),
): Promise<ScreenLoad | undefined> => {
  const ticket = screenTicket()
  const form = formOf(config)
  form.store = store
  if (from === 'tab' || from === 'layoutPage') form.values.whenLeft = () => {}
  const record = await readRecord(config)
  // Saved without its record, the form would empty what it does not show.
  form.isUnread = !record && isStored(form)
  const data = withOwnCounts(record ?? config.data, config.attrLink)
  tidyRows(config, data)
  readZeros(config, data)
  await comboValueUpdate(config, data, find)
  form.isNameless = !!find.hasFailed
  // What the server has counts more, also where that is nothing.
  form.unfilled = record || form.isUnread ? undefined : find.unfilled
  noteFollowed(form, data, true)
  if (!isCurrentTicket(ticket)) return undefined

  const user = { userId: loginUserInfo?.id, keyId: activeUserKeyId() }
  form.opening = { item, json, from, criteriaDefault, ...user }
  const end = await openForm({ config, data })
  if (end.ended === 'closed' || end.ended === 'failed' || !isCurrentTicket(ticket)) return undefined
  tidyRows(config, end.data)
  noteFollowed(form, end.data, true)
  await nameFilledRows({ config, data: end.data, expression: end.expression }, [], find)
  if (!isCurrentTicket(ticket)) return undefined
  if (isOn(config.issaveviewlog)) {
    Object.assign(form.now, { writeLog: '1', viewTimeLogStartTime: getFormatDateAndTime() })
  }
  form.noteLoaded(end.data)
  void loadAttachments(form)
  return { config, data: end.data, expression: end.expression }
}
