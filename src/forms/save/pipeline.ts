import { endTyping } from '@/controls/field'
import { CustomAlert, LoaderModal } from '@/core/dialogs'
import { followers } from '@/core/followed'
import { translate, translateWith } from '@/core/language'
import { latest, sameWork } from '@/core/order'
import { loginUserInfo } from '@/core/sessionUser'
import type { ServerResponse } from '@/core/types'
import { isEmpty, isOn } from '@/core/values'
import { fillOver } from '@/expressions'
import { onSessionEnd } from '@/session'
import { acceptUnanswered } from '../change'
import { refreshForm } from '../refresh'
import { type FormSession, forEachForm } from '../session'
import { transfersOf } from '../transfers'
import { afterSave, runFollowing } from './afterSave'
import type { Retry } from './links'
import { hasNews, isReady, isUnderstood, withUnanswered } from './ready'
import { orderOf, sendRecord } from './send'

// A save asks what it has to, gets the form ready (`ready.ts`), sends it (`send.ts`), and does what follows (`afterSave.ts`).

/** Saves that are under way, each with whether the form was saved: another press joins them. */
const running = sameWork<FormSession, boolean>()
/** Of several that wait, the last one counts. */
const pressesOf = forEachForm(latest)
const sessionEnds = followers()
onSessionEnd(sessionEnds.tell)

/** Ends when the form can be sent, or the save has ended before that. `free`: the button can be pressed again meanwhile. */
const getsReady = async (form: FormSession, free: () => void, isFree: Promise<unknown>, isPressed?: boolean) => {
  if (!isUnderstood(form)) return false
  const isLast = pressesOf(form).ask()
  const session = loginUserInfo?.sessionid
  const letGo = () => {
    if (isLast() && running.forget(form)) LoaderModal.hide()
    free()
  }
  // After a lost session, the form that comes back must not be saved before the next press.
  const stop = sessionEnds.subscribe(letGo)
  let goesOn = false
  try {
    // What got stuck in a lift can go now; what the server has refused it would refuse again.
    for (const { reason, again } of transfersOf(form).failed) if (!reason) again()
    // A large file can take minutes. As long as it is on its way, nothing of the save has begun, and the user can give it up.
    const { isSending } = transfersOf(form)
    LoaderModal.show(isSending ? letGo : undefined, true)
    if (isSending) {
      await Promise.race([form.work.ended(), isFree])
      if (!isLast() || !running.isRunning(form)) return false
      // A script's question can have taken its place.
      if (LoaderModal.isLoading()) LoaderModal.show()
    }
    goesOn = (await isReady(form, letGo, isPressed)) && isLast() && session === loginUserInfo?.sessionid
  } finally {
    stop()
    if (!goesOn) letGo()
  }
  return goesOn
}

type Follow = (answer: ServerResponse, retries: Retry[]) => Promise<unknown>

/**
 * Saves the form, and does what follows. While it does, further calls are the same save. Only a script that waits for somebody
 * can take for ever: another press then begins anew, and the end of that script no longer counts.
 */
const saveAnd = (form: FormSession, follow: Follow, isPressed?: boolean): Promise<boolean> => {
  let free = () => {}
  const isFree = new Promise<false>((done) => {
    free = () => done(false)
  })
  const work = running.run(form, async () => {
    if (!(await getsReady(form, free, isFree, isPressed))) return false
    // From here on it ends by itself, and nobody sends the record a second time.
    running.forget(form)
    return running.run(form, async () => {
      // The scripts that have ended may have taken it away.
      LoaderModal.show()
      const saved = await sendRecord(form).finally(LoaderModal.hide)
      if (saved) await follow(saved.answer, saved.retries)
      return !!saved
    })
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

/** Asks the question, if there is one, and saves the form when the user wants that. */
const saveAfter = async (form: FormSession, question: string | undefined, go: () => Promise<boolean>) => {
  const { config } = form
  if (!question) return go()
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
export const saveButton = async (form: FormSession, print = false, isPressed = false): Promise<unknown> => {
  const { turns } = form.values
  // What is closed was read, and a script that saves has not warned in order to stop that.
  if (!isPressed || !CustomAlert.isBusy()) turns.hasWarned = false
  endTyping()
  // What was still being typed can have met the end of the session. A question would take the place of a warning that comes.
  if (!form.values.isThere || (isPressed && turns.hasWarned)) return
  if (form.save) return isUnderstood(form) && running.run(form, () => form.save!(form))
  const go = () => saveAnd(form, (answer, retries) => afterSave(form, print, answer, retries), isPressed)
  return saveAfter(form, questionOf(form), go)
}

/**
 * Saves a form on the way to something else, such as another status: nothing is said, and the form stays. Asks only before it
 * could add the same record twice, or an old price. False when it was not saved.
 */
export const saveForm = (form: FormSession): Promise<boolean> => {
  const question = withUnanswered(form, form.isInDoubt && form.isNew ? 'savedPerhaps' : undefined)
  return saveAfter(form, question, () => saveAnd(form, (answer) => runFollowing(form, answer)))
}
