import { CustomAlert, LoaderModal } from '@/core/dialogs'
import { translateWith } from '@/core/language'
import { failureKind } from '@/core/request'
import { AppStore, loaderStopAction } from '@/core/store'
import { Halt, inRun, reachedEnd } from '../interpreter'
import { TextError } from '../language'
import type { ScriptForm } from './scriptForm'
import type { ScriptRun } from './scriptRun'

/** What the user is told a failing script is. Without the first two of them a form can not be used. */
export type RunKind = 'variable & function' | 'Without Event' | 'With Event' | 'endAfter' | ''
const needed: RunKind[] = ['variable & function', 'Without Event']

export interface RunEnd {
  /**
   * `returned`: by a return at the top of the script; `closed`: its screen is no longer shown; `unread`: the text is not in
   * the language and has not run. After `closed` and `failed` there is nothing to publish.
   */
  ended: 'finished' | 'returned' | 'unread' | 'closed' | 'failed'
  value?: unknown
}

/** Ends the run in which a script has left its form. */
export class Closed extends Halt {}

const stopLoaders = () => {
  AppStore.dispatch(loaderStopAction())
  LoaderModal.hide()
}

const leave = (form: ScriptForm) => {
  form.config.backExpression = true
  form.values.leave()
}

/** Scripts throw anything, also what can not be made a text. */
const textOf = (error: unknown): string => {
  if (error instanceof Error) return error.message
  try {
    return String(error)
  } catch {
    return Object.prototype.toString.call(error)
  }
}

/** What the language itself objects to says nothing to users: a sentence for them comes first. */
const explained = (error: unknown, kind: RunKind = '') => {
  if (!(error instanceof Error) || error.constructor === Error) return textOf(error)
  return translateWith('scriptFailed', kind ? `${kind}: ${error.message}` : error.message)
}

const reportFailure = (form: ScriptForm, kind: RunKind, error: unknown) => {
  // The user is elsewhere or has signed in again, or has been told by the request itself.
  if (!form.isOnScreen || form.isOver || failureKind(error) === 'canceled') return
  stopLoaders()
  const tell = () => {
    const message = explained(error, error instanceof SyntaxError ? kind : '')
    if (!failureKind(error)) CustomAlert.show({ message, messageTitle: 'scriptBroken' })
  }
  if (needed.includes(kind)) leave(form)
  tell()
}

const reportUnread = (kind: RunKind, error: Error) => {
  stopLoaders()
  CustomAlert.show({ message: explained(error), messageTitle: kind === 'endAfter' ? 'Error' : undefined })
}

/** Runs a script to its end, with all that it waits for. */
export const finish = async (run: ScriptRun, script: () => unknown): Promise<unknown> => {
  const { turn } = run
  const value = await (turn ? turn.follow(() => inRun(run, script)) : inRun(run, script))
  await inRun(run, () => run.settle())
  run.keepTyped()
  return value
}

/** What the user has just done is drawn first. */
export const perform = async (run: ScriptRun, kind: RunKind, work: () => unknown): Promise<RunEnd> => {
  await new Promise((done) => setTimeout(done, 0))
  run.turn?.catchUp()
  try {
    const value = await finish(run, work)
    run.form.tidy(true)
    if (!run.form.isOnScreen) return { ended: 'closed' }
    return value === reachedEnd ? { ended: 'finished' } : { ended: 'returned', value }
  } catch (error) {
    // The user may have chosen to stay.
    if (error instanceof Closed) return { ended: run.form.isOnScreen ? 'finished' : 'closed' }
    if (error instanceof TextError) {
      reportUnread(kind, error)
      return { ended: 'unread' }
    }
    reportFailure(run.form, kind, error)
    return { ended: 'failed' }
  }
}
