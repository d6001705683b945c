import { fieldPath, focusField, isCode, isTextBox } from '@/controls/field'
import { CustomAlert, LoaderModal, whileWaiting } from '@/core/dialogs'
import { numberTypes } from '@/core/fieldTypes'
import { globValue } from '@/core/globValue'
import { checkIsRequired } from '@/core/save'
import { isCurrentTicket, screenTicket } from '@/core/screenTicket'
import { AppStore, setConfigExpression, setHeaderTitleAction, setMainData } from '@/core/store'
import type { Dict, ExpressionState, FieldMeta, ScreenConfig, ServerResponse } from '@/core/types'
import { asList, firstRecord, isBlank, isEmpty, readPath, rowsOf } from '@/core/values'
import { checkIsShow, isRefilled, publishForm, runAfterSave } from '@/expressions'
import { holdTyping } from '@/platform/typeAhead'
import { runProcess } from '../load'
import { lacksValue } from '../missing'
import { type FormSession, formOf } from '../session'
import { nextOpening } from '../target'
import { getBillData } from './bill'
import type { Retry } from './links'

/** What was saved stays saved: only the links that failed are sent again, and only when the user says so. */
const offerRetry = (retries: Retry[]) =>
  CustomAlert.follow({
    type: 'dialog',
    messageTitle: 'warning',
    message: 'linksNotSaved',
    lasting: true,
    handler: async () => {
      CustomAlert.hide()
      LoaderModal.show()
      const results = await Promise.all(retries.map((retry) => retry()))
      LoaderModal.hide()
      const failed = retries.filter((_, at) => !results[at])
      if (failed.length) offerRetry(failed)
      else CustomAlert.show({ messageTitle: 'success', message: 'success' })
    },
  })

/**
 * A user who enters one record after the other goes on typing, or scanning, without a press. What is typed takes the place of
 * the text in the box: one that has its text already is passed over for the next that must have one, or else could have one.
 * An amount that stands there may be meant to be typed over.
 */
const focusFirst = (config: ScreenConfig, data: unknown, expression?: ExpressionState) => {
  const fields = asList<FieldMeta>(config.showFields)
  const valueIn = (field: FieldMeta) => readPath(data, fieldPath(field))
  // Rows that stand there from the beginning, such as seats, come before the boxes below them. Codes are scanned at any time.
  const hasRows = (field: FieldMeta) => field.recordtype === 'rows' && rowsOf(valueIn(field)).length > 0
  const rowsAt = fields.findIndex((field) => hasRows(field) && checkIsShow(field, expression))
  const isScanned = (field: FieldMeta) => isCode(field) || isRefilled(config, String(field.parampath))
  const isInTurn = (field: FieldMeta, at: number) => rowsAt < 0 || at < rowsAt || isScanned(field)
  const boxes = fields.filter(isInTurn).filter((field) => isTextBox(fieldPath(field)))

  const isFull = (field: FieldMeta) => !isBlank(valueIn(field))
  const isMissing = (field: FieldMeta) => !checkIsRequired(field, fieldPath(field), data, expression)
  const isAmount = ({ datatype, lookuptype }: FieldMeta) =>
    numberTypes.includes(String(datatype)) && isBlank(lookuptype)
  const missing = boxes[0] && isFull(boxes[0]) && boxes.find(isMissing)
  const next = missing || boxes.find((field) => !isFull(field) || isAmount(field))
  if (next) focusField(fieldPath(next))
}

/** The same form for the next record, in the place of this one. It begins as this one has begun. */
const openAgain = async (form: FormSession) => {
  const { item, json, from, criteriaDefault } = nextOpening(form)
  let isThere = false
  const opening = runProcess(item, json, from, criteriaDefault).catch(() => undefined)
  // Who has read that this one is saved, and goes on at once, would still fill this one in.
  void CustomAlert.seen().then(() => {
    if (isThere) return
    const ticket = screenTicket()
    void whileWaiting((signal) => {
      // Who goes back meanwhile is done: the saved one would stand there as if it were not.
      signal.addEventListener('abort', () => form.isOpen && form.values.leave({ refresh: true }))
      void holdTyping(
        () => opening,
        () => !signal.aborted && isCurrentTicket(ticket),
      )
      return opening
    })
  })
  const load = await opening
  isThere = true
  if (!load) return false
  // Where a script wants the user to begin, as behind a branch that is always the same, they begin each time: once they have
  // seen that the record before is saved. What is typed until then would come in half.
  const asked = asList<FieldMeta>(load.config.attrLink)
    .map((field): Dict | undefined => readPath(load.expression, fieldPath(field)))
    .filter((state): state is Dict => !!state?.focus)
  for (const state of asked) state.focus = false
  globValue.listScrollPositionHome = 0
  AppStore.dispatch(setConfigExpression({ config: load.config, expression: load.expression }))
  AppStore.dispatch(setMainData(form.opening?.item.actionmetadataid, load.data))
  globValue.headerTitleExpressionSet = null
  AppStore.dispatch(setHeaderTitleAction(load.config.title ?? ''))
  void CustomAlert.seen().then(() => {
    if (!asked.length) return focusFirst(load.config, load.data, load.expression)
    for (const state of asked) state.focus = true
    if (formOf(load.config).isOpen) publishForm(load.config)
  })
  return true
}

/** Runs what the form's scripts have for after a save; false when that has failed. */
export const runFollowing = async (form: FormSession, answer: ServerResponse): Promise<boolean> => {
  const { saveexpressionstring, aftersaveexpressionstring } = form.config
  const texts = [saveexpressionstring, aftersaveexpressionstring]
  if (texts.every((text) => isBlank(String(text ?? '').trim())) && !form.values.afterSave.length) return true
  form.now.afterSaveNavigated = undefined
  LoaderModal.show()
  const [touched, isAtWork] = [form.watchUser(), !!form.work.now.length]
  // The user may have gone on while the record was on its way.
  const hasGoneOn = Object.entries(form.data).some(([name, value]) => form.isChanged(name, value))
  const { ended } = await runAfterSave(form.config, answer)
  // What these scripts write is nothing that the user could lose. After a change of theirs, others have written as well.
  if (!hasGoneOn && !touched().length && !isAtWork) form.noteLoaded(form.data)
  // They can empty the form for the next record. That one is no second copy of what was saved.
  if (lacksValue(form)) form.hasCreated = false
  // The form can stay, as one in a tab does.
  if (form.isOpen) publishForm(form.config)
  return ended !== 'failed'
}

/** What follows a save that the server has confirmed. */
export const afterSave = async (form: FormSession, print: boolean, answer: ServerResponse, retries: Retry[]) => {
  const { config } = form
  const hasFailed = !(await runFollowing(form, answer))
  LoaderModal.hide()

  /** Says how it went: a record that is saved must not be taken for one that is not. */
  const tell = (success: boolean) => {
    if (retries.length) offerRetry(retries)
    else if (hasFailed) CustomAlert.follow({ messageTitle: 'warning', message: 'savedNotFinished', lasting: true })
    else if (success) {
      const message = isEmpty(config.successMessage) ? 'success' : config.successMessage
      // The screen below is loaded anew: that this fails must not hide that the record is saved.
      CustomAlert.follow({ messageTitle: 'success', message, lasting: true })
    }
  }
  const isRepeated = config.runmode === 'saveadd' && !form.values.isLeftWhenSaved
  const { afterSaveNavigated, disableBackRefreshAfterSave } = form.now
  const isGone = isRepeated ? !form.isOpen : !!globValue.runNextScreen || !form.values.leads

  if (print) {
    await getBillData(firstRecord(answer.response.result), config.templatemetadataid, config.metadataid)
    if (!isRepeated && form.isOpen) form.values.leave({ refresh: true })
    tell(false)
  } else if (isGone || afterSaveNavigated) {
    // A script has opened another screen, or the user has gone to one: that stays. Behind it the form shows what is saved.
    // One that has gone back itself has only passed over the screen below: the way back from the save comes on top.
    if (!form.isNew) globValue.refreshwillback = '1'
    tell(!afterSaveNavigated)
  } else if (form.store?.follow(form, answer)) {
    tell(true)
  } else if (isRepeated && form.values.isScreen) {
    tell(true)
    // Whenever the user goes back, the list has the new records.
    globValue.refreshwillback = '1'
    if (!(await openAgain(form)) && form.isOpen) form.values.leave({ refresh: true })
  } else if (disableBackRefreshAfterSave) {
    form.values.leave()
    tell(false)
  } else {
    tell(true)
    form.values.leave({ refresh: true })
  }
}
