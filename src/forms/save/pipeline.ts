import { endTyping, fieldName, fieldPath } from '@/controls/field'
import { unreadIn } from '@/controls/input'
import { orderBasket } from '@/core/basket'
import { CustomAlert, LoaderModal } from '@/core/dialogs'
import { followers } from '@/core/followed'
import { globValue } from '@/core/globValue'
import { translate, translateWith } from '@/core/language'
import { sameWork } from '@/core/order'
import { asTyped, processInput } from '@/core/save'
import { loginUserInfo } from '@/core/sessionUser'
import type { Dict, FieldMeta, ServerResponse } from '@/core/types'
import { copyOfRow, deepCopy, firstRecord, identityOf, isBlank, isEmpty, isOn, isSameRow } from '@/core/values'
import { fillAnew, fillOver, publishForm, runBeforeSave } from '@/expressions'
import { onSessionEnd, sendChange } from '@/session'
import { acceptUnanswered, ChangeEventInput, unansweredFields } from '../change'
import { isFilledByFiles } from '../files/attachments'
import { keepForRest } from '../keptForm'
import { containerOf } from '../kpi/prepare'
import { renewNames } from '../lookups/names'
import { dropUnsureChoices } from '../lookups/strayChoices'
import { showFailedFile, showMissing } from '../missing'
import { publishData } from '../publish'
import { recordText } from '../recordText'
import { refreshForm, workOutAgain } from '../refresh'
import { partsOf, recordsOf } from '../rowGroup'
import { layersOf } from '../rows/layers'
import { forgetRemoved, removedRows, setDeleteRowsValue, unmarkCopies, withRemovedParts } from '../rows/openGroups'
import { countedIn } from '../rows/pickList'
import { type FormSession, formOf } from '../session'
import { isReadable } from '../target'
import { transfersOf } from '../transfers'
import { afterSave, runFollowing } from './afterSave'
import { createFileMap, type Retry, sendWaitingComment, setmetaCheckListParams } from './links'
import { lacksIds, newRows, noteSaved } from './newRows'

const refuse = (message: unknown, handler?: () => unknown) =>
  CustomAlert.follow({ type: 'alert', messageTitle: 'error', message, handler })

/** The workflow step that the record takes with this save, described by the form's own field. */
export const setRowWfmStatus = (input: Dict): Dict => {
  const [first] = isEmpty(input.setrowwfmstatus) ? [] : Object.values<Dict>(input.setrowwfmstatus)
  if (first && !isEmpty(input.wfmlogdescription)) first.wfmlogdescription = input.wfmlogdescription
  return input
}

/** The form's record as users would have typed it. */
const recordToSend = (form: FormSession, fields: FieldMeta[]): Dict => {
  renewNames(form.config, form.data)
  const copy = withRemovedParts(form)
  for (const field of fields.filter(({ lookuptype }) => isEmpty(lookuptype))) {
    const name = fieldName(field)
    for (const record of recordsOf(form.config, fieldPath(field), copy))
      if (name in record) record[name] = asTyped(record[name], field)
  }
  return copy
}

/** The parameters of the save command, from a copy of the live record; nothing when that can not be saved as it is. */
const buildInput = (form: FormSession): Dict | undefined => {
  const { config, data, expression, store } = form
  const fields = store?.fields ?? config.attrLink
  const sent = fields.filter((field) => !isFilledByFiles(form, field))
  let input: Dict
  try {
    input = processInput(sent, 'paramrealpath', recordToSend(form, sent), config.groupNames, expression)
  } catch (error) {
    // Then the form goes to what is missing, and says it there.
    refuse((error as Error).message, () => form.isOpen && showMissing(form))
    return undefined
  }
  // A form for new records need not have a field that says which one it changes.
  if (!store && config.actiontype === 'insert' && !form.isNew) input.id = data.id
  if (!isEmpty(data.setrowwfmstatus)) input.setrowwfmstatus = deepCopy(data.setrowwfmstatus)
  setDeleteRowsValue(form, setRowWfmStatus(input))
  if (isBlank(input)) {
    refuse('nothingToSave')
    return undefined
  }
  try {
    return store?.complete(form, input) ?? input
  } catch (error) {
    refuse((error as Error).message)
    return undefined
  }
}

/** A box holds something that is in no record: the user is told of it, and nothing is saved. */
const hasUnread = (form: FormSession): boolean => {
  const unread = unreadIn(({ config }) => formOf(config()) === form)
  if (unread) refuse(unread)
  return !!unread
}

/** The goods of the basket that are ordered with the form. One that has not taken the basket's rows leaves them to the user. */
const orderOf = (form: FormSession) => {
  const counted = countedIn(form)
  return form.now.isUseBasket ? orderBasket() : counted.size ? orderBasket(counted) : undefined
}

/** What scripts ask while a save waits for them, and what they make of the answer, belongs to the record. */
const allAnswered = async (form: FormSession): Promise<void> => {
  const { turns } = form.values
  while (turns.openQuestions) {
    const { openQuestions } = turns
    await openQuestions
    await form.inTurn(async () => {})
    await form.work.ended()
    if (turns.openQuestions === openQuestions) turns.openQuestions = undefined
  }
}

/** Scripts take rows out, too: a file that has not arrived for one of these holds nothing up. */
const forgetGone = (form: FormSession) => {
  const { config, data } = form
  const ofRows = transfersOf(form).failed.filter(({ row }) => row)
  // Rows that are open are not in the record yet.
  if (!ofRows.length || layersOf(form).length) return
  const rows = partsOf(config, undefined, data).map(identityOf)
  for (const { row, stop } of ofRows) if (!rows.some((each) => isSameRow(each, row))) stop()
}

/** Files have not arrived: the user is told of it, and nothing is saved. */
export const lacksFiles = (form: FormSession): boolean => {
  forgetGone(form)
  const isLacking = transfersOf(form).failed.length > 0
  if (isLacking) refuse('filesNotSent', () => form.isOpen && showFailedFile(form))
  return isLacking
}

/** Without a network, scripts have not worked out what follows from a change: the question says that, too. */
const withUnanswered = (form: FormSession, question?: string): string | undefined => {
  const fields = unansweredFields(form)
  if (!fields.length) return question
  const left = translateWith('notWorkedOut', fields.join(', '))
  return question ? `${translate(question)}\n\n${left}` : left
}

/** The load text has asked without a network, and asks again; gives whether the form has become another by that. */
const isOtherNow = async (form: FormSession): Promise<boolean> => {
  const [before, text] = [copyOfRow({ ...form.data }), recordText(form.data)]
  await form.inTurn(() => workOutAgain(form))
  await form.work.ended()
  if (form.lacksAnswers) {
    // Nobody knows more than before: what follows from the user's changes stays as they have seen it.
    for (const [name, value] of Object.entries(before))
      if (recordText(form.data[name]) !== recordText(value)) form.data[name] = value
    publishData(form)
  }
  return recordText(form.data) !== text
}

/**
 * The server can know more of the record than the form. Not where the user was told to check what was read: with each press,
 * the load text would empty again what they have filled in since.
 */
const hasNews = (form: FormSession) => isReadable(form) && form.checked !== form.upToDate

/** Whether the form can be sent: all that was under way has ended, and its script agrees. Else the user is told. */
const isReady = async (form: FormSession, whenForgotten: () => void): Promise<boolean> => {
  const { config } = form
  await form.reading.ended()
  await form.work.ended()
  const isOther = form.lacksAnswers && (await isOtherNow(form))
  await allAnswered(form)
  if (!form.isOpen) return false
  // The user saves what they have seen. Told once, they can do that also where no answer ever comes.
  if (isOther) {
    form.lacksAnswers = false
    refuse('workedOutNow')
    return false
  }
  const left = withUnanswered(form)
  if (left) {
    acceptUnanswered(form)
    refuse(`${translate('notSavedYet')} ${left}`)
    return false
  }
  if (form.isUnread) {
    await refreshForm(config)
    if (form.isUnread) {
      refuse('recordNotRead')
      return false
    }
    form.isUndone ||= !form.target.isOptional
  }
  if (lacksIds(form) && hasNews(form) && !(await refreshForm(config))) {
    if (form.isOpen) refuse('recordNotRead')
    return false
  }
  if (form.isUndone) {
    form.isUndone = false
    form.checked = form.upToDate
    refuse('recordReadNow')
    return false
  }
  if (lacksFiles(form)) return false
  const strayed = await dropUnsureChoices(form)
  for (const { field, row } of strayed) void ChangeEventInput(form, field, row)
  if (strayed.length) return false
  if (form.data.kpidmdtl) containerOf(form.data).kpiConfig = form.now.kpiConfig
  const goesOn = await runBeforeSave(config, whenForgotten, () => allAnswered(form))
  // The script may have shown or marked what is missing.
  if (!goesOn && form.isOpen) publishForm(config)
  // While the script has waited for somebody, the user can have typed more.
  return goesOn && form.isOpen && !hasUnread(form)
}

interface Saved {
  answer: ServerResponse
  /** What hangs on the record and did not reach the server. */
  retries: Retry[]
}

/** What is on its way: until the answer comes, the user can go on in the form, leave it, or lose their session. */
interface Sent {
  data: Dict
  copy: Dict
  isNew: boolean
  /** Somebody has changed something since, or scripts were still at work for a change. */
  hasGoneOn: () => boolean
  files: Dict[] | undefined
  removed: ReturnType<typeof removedRows>
  order: ReturnType<typeof orderOf>
  /** The new rows are none of the server's. */
  takeBack: () => void
}

const notedBeforeSend = (form: FormSession, input: Dict): Sent => {
  const { config, data, isNew } = form
  const [copy, changed, isAtWork] = [deepCopy(data), form.watchUser(), !!form.work.now.length]
  unmarkCopies(form)
  const added = newRows(config, data, input)
  return {
    ...{ data, copy, isNew },
    hasGoneOn: () => isAtWork || !!changed().length,
    files: form.now.uploadedfiles,
    removed: removedRows(form),
    order: orderOf(form),
    takeBack: noteSaved(added),
  }
}

/** The record may have been saved or not. The list in which the user is to look must have it, if it is there. */
const noteLost = (form: FormSession, { order, copy }: Sent) => {
  globValue.refreshwillback = '1'
  form.isInDoubt = true
  order?.doubt(true)
  form.noteInDoubt(copy)
}

/** Nothing is unsaved any more, whatever comes between, unless the user has gone on: then scripts have worked for that. */
const noteAccepted = (form: FormSession, { data, copy, isNew, hasGoneOn, removed, order }: Sent) => {
  // A bill that is paid by now must not stay among those that are to be paid.
  fillAnew(form.config)
  if (form.isOpen) forgetRemoved(form, removed)
  form.noteLoaded(hasGoneOn() ? copy : form.isOpen ? form.data : data)
  form.hasCreated ||= isNew
  form.now.basketOrder = undefined
  order?.takeOut()
  countedIn(form).clear()
}

/** Sends the form's record, and what hangs on it; nothing when it is not saved, of which the user is told. */
const sendRecord = async (form: FormSession): Promise<Saved | undefined> => {
  const { config, store } = form
  const input = buildInput(form)
  if (!input) return undefined
  const user = loginUserInfo?.id
  const sent = notedBeforeSend(form, input)
  form.isBeingSaved = true
  // The app may rest by now: what it has left on the phone must know.
  keepForRest()
  const { answer, isLost, isRefused } = await (store ? store.send(form, input) : sendChange(config.metadatacode, input))
  form.isBeingSaved = false
  if (answer || isLost) form.upToDate = form.values.turns.tick()
  if (isLost) noteLost(form, sent)
  else if (!answer) sent.takeBack()
  // A colleague may have closed or deleted the record: the list below has to show that.
  if (isRefused && !form.isNew) globValue.refreshwillback = '1'
  if (answer || isRefused) {
    // The user has looked, and is not asked again. What has not reached the server leaves all as it was.
    form.isInDoubt = false
    sent.order?.doubt(false)
  }
  if (answer) noteAccepted(form, sent)
  keepForRest()
  if (!answer) return undefined
  // What hangs on the record would be sent in the name of the next user.
  if (loginUserInfo?.id && loginUserInfo.id !== user) return undefined
  const { response } = answer
  const record = firstRecord(response.result)
  const links = [
    await createFileMap(form, record, config.refmetagroupid, sent.files),
    await setmetaCheckListParams(form, record, sent.isNew),
    await sendWaitingComment(form, record),
  ]
  return { answer, retries: links.filter((retry): retry is Retry => !!retry) }
}

/** Saves that are under way, each with whether the form was saved: another press joins them. */
const running = sameWork<FormSession, boolean>()
const sessionEnds = followers()
onSessionEnd(sessionEnds.tell)

/** Ends when the form can be sent, or the save has ended before that. `free`: the button can be pressed again meanwhile. */
const getsReady = async (form: FormSession, free: () => void, isFree: Promise<unknown>): Promise<boolean> => {
  if (hasUnread(form)) return false
  const isLast = form.presses.ask()
  const session = loginUserInfo?.sessionid
  const letGo = () => {
    if (isLast() && running.forget(form)) LoaderModal.hide()
    free()
  }
  // After a lost session, the form that comes back must not be saved before the next press.
  const stop = sessionEnds.subscribe(letGo)
  let goesOn = false
  try {
    // A large file can take minutes. As long as it is on its way, nothing of the save has begun, and the user can give it up.
    const { isSending } = transfersOf(form)
    LoaderModal.show(isSending ? letGo : undefined, true)
    if (isSending) {
      await Promise.race([form.work.ended(), isFree])
      if (!isLast() || !running.isRunning(form)) return false
      // A script's question can have taken its place.
      if (LoaderModal.isLoading()) LoaderModal.show()
    }
    goesOn = (await isReady(form, letGo)) && isLast() && session === loginUserInfo?.sessionid
  } finally {
    stop()
    if (!goesOn) letGo()
  }
  return goesOn
}

type Follow = (saved: Saved) => Promise<unknown>

const sendAnd = async (form: FormSession, follow: Follow): Promise<boolean> => {
  // The scripts that have ended may have taken it away.
  LoaderModal.show()
  const saved = await sendRecord(form).finally(LoaderModal.hide)
  if (saved) await follow(saved)
  return !!saved
}

/**
 * Saves the form, and does what follows. While it does, further calls are the same save. Only a script that waits for somebody
 * can take for ever: another press then begins anew, and the end of that script no longer counts.
 */
const saveAnd = (form: FormSession, follow: Follow): Promise<boolean> => {
  let free = () => {}
  const isFree = new Promise<false>((done) => {
    free = () => done(false)
  })
  const work = running.run(form, async () => {
    if (!(await getsReady(form, free, isFree))) return false
    // From here on it ends by itself, and nobody sends the record a second time.
    running.forget(form)
    return running.run(form, () => sendAnd(form, follow))
  })
  return Promise.race([work.finally(() => form.values.endSave()), isFree])
}

/** What a save has to be asked about: it can add the same record twice, or the form wants a question. */
const questionOf = (form: FormSession): string | undefined => {
  if (form.hasCreated && form.isNew) return withUnanswered(form, 'savedAlready')
  // Goods of an order whose answer was lost are still in the basket, where another form finds them.
  if (form.isInDoubt || orderOf(form)?.isInDoubt) return withUnanswered(form, 'savedPerhaps')
  return withUnanswered(form) ?? (isOn(form.config.isconfirm) ? 'warning' : undefined)
}

/** Asks the question, and saves the form when the user wants that. */
const saveAfter = async (form: FormSession, question: string, go: () => Promise<boolean>): Promise<boolean> => {
  const { config } = form
  if (running.isRunning(form)) return false
  if (form.isInDoubt && hasNews(form)) {
    // Behind the question stands what the server has by now: the balance tells whether it was paid. An old one would mislead.
    LoaderModal.show(LoaderModal.hide)
    fillOver(config)
    const isRead = await refreshForm(config)
    LoaderModal.hide()
    if (!isRead || !form.isOpen) return false
  }
  if (isEmpty(config.actionbtn)) config.actionbtn = 'хадгалах'
  let saving: Promise<boolean> | undefined
  CustomAlert.show({
    type: 'dialog',
    message: question,
    messageTitle: translateWith('saveNow', translate(config.actionbtn)),
    iconName: 'ios-alert-circle-outline',
    careful: question !== 'warning',
    handler: () => {
      CustomAlert.hide()
      acceptUnanswered(form)
      saving = go()
    },
  })
  await CustomAlert.seen()
  return saving ?? false
}

/** The press on a save button, or a script's: asks first where that is needed. */
export const saveButton = async (form: FormSession, print = false): Promise<unknown> => {
  endTyping()
  // What was still being typed can have met the end of the session.
  if (!form.values.isThere) return
  if (form.save) return hasUnread(form) ? undefined : running.run(form, () => form.save!(form))
  const question = questionOf(form)
  const go = () => saveAnd(form, ({ answer, retries }) => afterSave(form, print, answer, retries))
  return question ? saveAfter(form, question, go) : go()
}

/**
 * Saves a form on the way to something else, such as another status: nothing is said, and the form stays. Asks only before it
 * could add the same record twice, or an old price. False when it was not saved.
 */
export const saveForm = (form: FormSession): Promise<boolean> => {
  const go = () => saveAnd(form, ({ answer }) => runFollowing(form, answer))
  const question = withUnanswered(form, form.isInDoubt && form.isNew ? 'savedPerhaps' : undefined)
  return question ? saveAfter(form, question, go) : go()
}
