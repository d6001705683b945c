import { CustomAlert, isKind } from '@/core/dialogs'
import { imageAddress } from '@/core/files'
import { formSlot } from '@/core/formValues'
import { formHost } from '@/core/hosts'
import { latest, queue } from '@/core/order'
import type { Turn } from '@/core/turns'
import { isRecord } from '@/core/values'
import { openLink } from '@/platform/links'
import { textOf } from '../interpreter'
import { runLater } from '../runs/later'
import type { ScriptRun } from '../runs/scriptRun'
import { waits } from './waits'

const longest = 1e5
/** What is drawn is a text of a length that can be drawn: a list could hold a long one a thousand times. */
export const drawable = (given: unknown) => {
  if (!isRecord(given)) return given
  const text = textOf(given)
  if (text.length > longest) throw new RangeError('The text is too long to be shown')
  return text
}

const show = (run: ScriptRun, title: unknown, text: unknown) => {
  const [messageTitle, message] = [drawable(title), drawable(text)]
  if (!run.isHeard) return undefined
  // What the load text warns of at every turn would hold up every save.
  if (run.isAboutChange) run.form.values.turns.hasWarned = isKind(title) || isKind(text)
  // What is told after a save comes before the news that it has succeeded, not under it.
  return CustomAlert.show({ message, messageTitle, lasting: run.isFollowed })
}

/** What asks the user to wait. */
let request: ReturnType<typeof show>

/** The change that has told something last, and what it still has to tell. */
let last: { turn?: Turn; text?: [title: unknown, text: unknown] } = {}
const oneByOne = queue()

/**
 * A script's next message takes the place of its last one. What another change has told stays until it has been read: codes
 * are typed faster than a slow server finds out that one of them is unknown.
 */
const tell = (run: ScriptRun, title: unknown, text: unknown) => {
  const { turn } = run
  const isOwn = turn === last.turn
  if (isOwn && last.text) last.text = [title, text]
  else if (isOwn || !turn || !last.turn || !CustomAlert.isBusy()) {
    last = { turn }
    show(run, title, text)
  } else {
    const own: typeof last = { turn, text: [title, text] }
    last = own
    const tellLater = async () => {
      await CustomAlert.seen()
      const [laterTitle, laterText] = own.text!
      own.text = undefined
      show(run, laterTitle, laterText)
    }
    void run.isFollowedBy(oneByOne(tellLater))
  }
}

const questions = formSlot(latest)
/** A position is found, or a label printed, in that time. */
const longestWork = 60_000

type Question = Parameters<typeof CustomAlert.showDialog>
const ask = (run: ScriptRun, ...[type, text, title, yes, no, ...more]: Question) => {
  if (!run.isHeard) return
  run.opens()
  let answer: unknown
  const noted = (action: typeof yes) => {
    if (typeof action !== 'function') return action
    return () => {
      answer = (action as () => unknown)()
      return answer
    }
  }
  CustomAlert.showDialog(type, drawable(text), drawable(title), noted(yes), noted(no), ...more)
  const closed = CustomAlert.seen()
  run.form.values.turns.openQuestions = closed
  void run.isFollowedBy(closed)
  const isLast = questions.of(run.form.config).ask()
  const endWaiting = (pause: number) =>
    setTimeout(() => {
      if (!isLast()) return
      // The script can also be waiting for something else that it has begun.
      if (!pause && run.form.budget.isExpecting) endWaiting(longestWork)
      else run.turn?.loseAnswer()
    }, pause)
  // The script that has its answer goes on first.
  void closed.then(() => answer).then(() => endWaiting(0))
}

/**
 * An answer comes when the run is over: a function, or the name of one, runs anew and its changes are shown. Whoever says "no" to
 * what they have typed is still to put it right; after a "yes" it is meant, whatever the script adds.
 */
const answer = (run: ScriptRun, chosen: unknown, isAboutChange = false) => {
  const found = run.declared(chosen)
  return found && (() => run.isFollowedBy(runLater(run.withoutTurn(isAboutChange), found)))
}

export const messages = {
  message: tell,
  fiscalPeriodMessage: tell,
  alert: (run: ScriptRun, text: unknown, title: unknown) => tell(run, title, text),
  blockMessageStart: (run: ScriptRun, text: unknown) => {
    // Nobody has to read it: the next message takes its place.
    last = {}
    request?.cancel()
    request = show(run, undefined, text)
  },
  blockMessageStop: (run: ScriptRun) => {
    // It may not have appeared yet, and what came of the work stays.
    if (request) request.cancel()
    else if (run.isHeard) CustomAlert.hide()
    request = undefined
  },

  showConfirm: (
    run: ScriptRun,
    type: string,
    text: unknown,
    title: unknown,
    yes: unknown,
    no: unknown,
    picture: unknown,
    cancelLabel: string,
    doneLabel: string,
  ) =>
    ask(run, type, text, title, answer(run, yes), answer(run, no, run.isAboutChange), picture, cancelLabel, doneLabel),
  showConfirmDialog: (
    run: ScriptRun,
    title: unknown,
    text: unknown,
    type: string,
    doneLabel: string,
    cancelLabel: string,
    yes: unknown,
    no: unknown,
  ) => ask(run, type, text, title, answer(run, yes), answer(run, no, run.isAboutChange), '', cancelLabel, doneLabel),

  openUrl: waits(async (run: ScriptRun, address: unknown) => {
    run.opens()
    if (!(await openLink(address))) show(run, undefined, 'somethingWrong')
  }),
  showFile: (_run: ScriptRun, path: string, extension: string) => formHost.showFile(extension, imageAddress(path)),
  hideGlobPopup: () => formHost.closePopup(),
}
