import { fieldName, fieldPath } from '@/controls/field'
import { withOwnCounts } from '@/core/basket'
import { getFormatDateAndTime } from '@/core/dates'
import { CustomAlert } from '@/core/dialogs'
import { setRowsDefualtValue } from '@/core/display'
import { globValue } from '@/core/globValue'
import { navigator } from '@/core/hosts'
import { type RequestOptions, serverData, showServerError, type Target } from '@/core/request'
import { isCurrentTicket, screenTicket } from '@/core/screenTicket'
import { activeUserKeyId, loginUserInfo } from '@/core/sessionUser'
import type { CriteriaMap, Dict, FieldMeta, MenuItem, ScreenLoad, ServerResponse } from '@/core/types'
import { asList, firstRecord, holdsRecords, identityOf, isBlank, isEmpty, isOn, isSaid, lower } from '@/core/values'
import { nextStatuses, sessionOf } from '@/dataview'
import { openForm } from '@/expressions'
import { getProcessConfig, getProcessValue } from '@/session'
import { beginForm } from './config/processConfig'
import { loadAttachments } from './files/attachments'
import { hasRemains, takeKeptForm, takeRemains } from './keptForm'
import { comboValueUpdate, nameFilledRows, type RowFinder, readZeros, rowFinder } from './lookups/names'
import { noteFollowed } from './lookups/strayChoices'
import { givenTo } from './origin'
import { fillAgain } from './remains'
import { recordsOf, tidyRows } from './rowGroup'
import { noteGiven } from './rows/openGroups'
import { type FormSession, formOf, type RecordStore } from './session'
import { type FormTarget, forgetRow, isReadable, takeAnswer, targetFor } from './target'
import type { FormOpening, ProcessConfig } from './types'

interface DataCall {
  processid?: string
  criteria?: CriteriaMap
}

/** Values of the record win over those that the metadata named. */
const askedFor = (parameters: DataCall, data: Dict): DataCall => {
  for (const [name, conditions] of Object.entries(parameters.criteria ?? {})) {
    const own = data[lower(name)]
    if (isSaid(own) && (conditions as Dict)[0]) (conditions as Dict)[0].operand = own
  }
  return parameters
}

/** Asks for the record of a form as this is now. */
type RecordReader = (form: ProcessConfig, options?: RequestOptions) => Promise<ServerResponse | undefined>

/** One for each load: the same question, asked again, has the answer that is on its way. */
const recordReader = (): RecordReader => {
  const answers = new Map<string, ReturnType<RecordReader>>()
  return ({ getDataProcessCode, getDataProcessParam, data }, options) => {
    const parameters = askedFor(getDataProcessParam, data)
    const question = JSON.stringify(parameters)
    const ask = () => serverData(getDataProcessCode!, parameters, undefined, options).catch(() => undefined)
    if (!answers.has(question)) answers.set(question, ask())
    return answers.get(question)!
  }
}

const completed = (data: Dict, answer?: Dict): Dict => setRowsDefualtValue({ ...data, ...answer })

/** A record completed by the answer of a command. Without an answer, of which the user is told, it stays as it is. */
export const getProcessVal = async (
  command: string,
  parameters: DataCall,
  data: Dict,
  target?: Target,
): Promise<Dict> => completed(data, await getProcessValue<Dict>(command, askedFor(parameters, data), target))

/** What the server has for the form, which can be nothing yet. After a failure, of which the user is told, there is no answer. */
const askRecord = async (form: FormSession, read = recordReader()): Promise<Dict | undefined> => {
  const { store, config, target } = form
  if (store) return store.read?.()
  if (!config.getDataProcessCode) return undefined
  const ticket = screenTicket()
  const { response } = (await read(config)) ?? {}
  if (!response) return undefined
  const { status, result } = response
  if (status === 'success' && isBlank(result)) return {}
  if (status === 'success' && holdsRecords(result)) return firstRecord(result)
  if (status === 'success') CustomAlert.show({ type: 'alert', messageTitle: 'error', message: 'answerUnreadable' })
  // A server that fails says the same. Asked once more, it means it.
  else if (target.isOptional && form.isUnread) return {}
  else {
    showServerError(response)
    // It may be gone: the list below looks again, and keeps its ticks.
    if (isCurrentTicket(ticket)) void sessionOf(navigator.screenBelow()?.mainConfig)?.refresh(false, true)
  }
}

/** The form's record from the server; nothing when the form reads none, or after a failure, of which the user is told. */
export const readRecord = async (config: ProcessConfig, read?: RecordReader): Promise<Dict | undefined> => {
  const form = formOf(config)
  const answer = await askRecord(form, read)
  if (!answer) return undefined
  if (!isBlank(answer)) forgetRow(form, answer)
  const record = completed(config.data, answer)
  takeAnswer(form, record, isBlank(answer))
  noteGiven(form, record)
  return record
}

/** What the row, or the record that has come of it, can become next. */
export const askStatuses = ({ item, json = {} }: FormOpening, record?: Dict) => {
  const { workFlowBtns, stateCriteria, ...row } = json
  const list = item.metadataid || navigator.screenBelow()?.mainConfig?.metadataid
  return nextStatuses(String(list), { ...row, ...record })
}

/** Whether all is there by which the record is found. What is empty can still get a default. */
const isWhole = ({ getDataProcessParam: { criteria }, data }: ProcessConfig) =>
  Object.entries(criteria ?? {}).every(([name, conditions]) =>
    asList<Dict>(conditions as Dict).every(({ operand }) => isSaid(data[lower(name)] ?? operand)),
  )

const noteStoredChoices = ({ config, values }: FormSession, data: Dict) => {
  for (const field of asList<FieldMeta>(config.comboFields))
    for (const record of recordsOf(config, fieldPath(field), data))
      values.journal.noteStored(record === data ? values : identityOf(record), fieldName(field), record)
}

/**
 * Loads a form: its metadata, its record and the scripts that it opens with. Nothing of the open screen is touched before
 * all of it is there; nothing is given when the user has left meanwhile, or when a script has sent them back.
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
  const opening = { item, json: json ?? undefined, from, criteriaDefault }
  const statuses = item.showsStatuses ? askStatuses(opening) : undefined
  const raw = await getProcessConfig(String(item.actionmetadataid ?? ''), item, from)
  if (!isCurrentTicket(ticket)) return undefined
  if (!raw) {
    // A screen of its own says that it is empty; behind a tab the one before it stays.
    if (from === 'tab') CustomAlert.show({ message: 'noSettings' })
    return undefined
  }
  const find = rowFinder()
  const read = recordReader()
  const { config, filling } = beginForm(raw, givenTo(item, json), item.mainmetadataid, criteriaDefault, find)
  /** Which record is meant, and how it is asked for, by what the form has at the time. */
  const aim = (config: ProcessConfig): FormTarget => {
    if (config.getDataProcessCode) Object.assign(config.getDataProcessParam, item.getDataParameters)
    if (item.checkListParams) config.checkListParams = item.checkListParams
    return targetFor(config, raw, opening)
  }
  const now = { ...config, data: { ...config.data } }
  aim(now)
  // The record need not wait for the choices, unless they bring something by which it is found.
  if (now.getDataProcessCode && isWhole(now)) void read(now, { screenRead: true })
  await filling
  const workFlowBtns = (await statuses) ?? config.data.workFlowBtns
  formOf(config).lacksStatuses = !!statuses && !workFlowBtns
  if (!isEmpty(workFlowBtns)) config.workFlowBtns = workFlowBtns
  delete config.data.workFlowBtns
  if (!isCurrentTicket(ticket)) return undefined
  return openRecordForm(config, opening, aim(config), undefined, find, read)
}

/** Opens a form whose configuration is there: reads its record, wherever that is kept, and runs its scripts. */
export const openRecordForm = async (
  config: ProcessConfig,
  { item, json, from, criteriaDefault }: FormOpening,
  target: FormTarget,
  store?: RecordStore,
  find: RowFinder = rowFinder(),
  read?: RecordReader,
): Promise<ScreenLoad | undefined> => {
  const ticket = screenTicket()
  const form = formOf(config)
  Object.assign(form, { target, store, hasCreated: target.is === 'new' && !isEmpty(target.id) })
  if (from === 'tab' || from === 'layoutPage') form.values.whenLeft = () => {}
  const found = await readRecord(config, read)
  // Saved without its record, the form would empty what it does not show.
  form.isUnread = !found && isReadable(form)
  // Nobody knows whether it is still the record that was being filled in: the user can try again.
  if (form.isUnread && hasRemains(item)) return undefined
  const data = withOwnCounts(found ?? config.data, config.attrLink)
  tidyRows(config, data)
  readZeros(config, data)
  await comboValueUpdate(config, data, find)
  form.isNameless = !!find.hasFailed
  if (form.target.is === 'stored') noteStoredChoices(form, data)
  // What the server has counts more, also where that is nothing.
  form.unfilled = found || form.isUnread ? undefined : find.unfilled
  noteFollowed(form, data, true)
  if (!isCurrentTicket(ticket)) return undefined

  const user = { userId: loginUserInfo?.id, keyId: activeUserKeyId() }
  form.opening = { item, json, from, criteriaDefault, ...user, pressed: globValue.selectDataViewItemValue }
  const end = await openForm({ config, data })
  if (end.ended === 'closed' || end.ended === 'failed' || !isCurrentTicket(ticket)) return undefined
  tidyRows(config, end.data)
  noteFollowed(form, end.data, true)
  await nameFilledRows({ config, data: end.data, expression: end.expression }, [], find)
  form.isNameless ||= !!find.hasFailed
  if (!isCurrentTicket(ticket)) return undefined
  if (isOn(config.issaveviewlog)) {
    Object.assign(form.now, { writeLog: '1', viewTimeLogStartTime: getFormatDateAndTime() })
  }
  form.noteLoaded(end.data)
  const remains = takeRemains(item)
  if (remains) await fillAgain(form, end, remains)
  else form.openedAt = form.values.turns.lastWork
  void loadAttachments(form)
  return { config, data: end.data, expression: end.expression }
}
