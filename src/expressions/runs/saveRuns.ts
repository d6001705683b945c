import { LoaderModal } from '@/core/dialogs'
import { formValues } from '@/core/formValues'
import { globValue } from '@/core/globValue'
import { backTimeFormat, getSaveExprission } from '@/core/save'
import type { ScreenConfig, ServerResponse } from '@/core/types'
import { isBlank, isEmpty } from '@/core/values'
import type { BeforeSave } from './cause'
import { newRun, runText } from './formRuns'
import type { RunEnd } from './perform'
import { runInTurn } from './runInTurn'

// The server's names for the two parts are the wrong way round: "endAfterSave" is the part before the save.

/**
 * Whether the form's scripts let the save go on. Tells if they wait for somebody for long before they have ended. `answered`
 * ends when the user has answered what they ask: that can lead on, too.
 */
export const runBeforeSave = async (
  config: ScreenConfig,
  whenForgotten?: () => void,
  answered?: () => Promise<void>,
): Promise<boolean> => {
  globValue.afterSaveNavigated = undefined
  const text = getSaveExprission(config.saveexpressionstring, 'endAfterSave')
  const cause: BeforeSave = { is: 'beforeSave', verdict: 'none', led: [] }
  const run = newRun(config, undefined, { cause })
  // Functions of the text cannot end it; they say so here.
  run.form.now.expressionReturnVal = true
  const running = runInTurn(run, () => runText(run, 'endAfter', text))
  const isForgotten = run.turn!.forgotten.then(() => true)
  if ((await Promise.race([running, isForgotten])) === true) whenForgotten?.()
  const { ended, value } = await running
  const isRefused = run.form.now.expressionReturnVal === false
  const goesOn = !isRefused && (ended === 'finished' || (ended === 'returned' && !isEmpty(value)))
  if (goesOn) {
    cause.verdict = 'asking'
    await answered?.()
  }
  cause.verdict = 'given'
  if (goesOn) return true
  LoaderModal.hide()
  if (run.form.isOnScreen && run.data) backTimeFormat(config, run.data)
  for (const lead of cause.led) lead()
  return false
}

/** Runs what follows a successful save. Screens that it opens stay: see `globValue.afterSaveNavigated`. */
export const runAfterSave = async (config: ScreenConfig, answer?: ServerResponse): Promise<RunEnd> => {
  const own = config.aftersaveexpressionstring
  const text = isBlank(own) ? getSaveExprission(config.saveexpressionstring, 'startAfterSave') : own
  const names = { responseData: answer?.response, responseStatus: 'success' }
  const following: Promise<unknown>[] = []
  globValue.afterSaveExpressionWorking = true
  try {
    const run = newRun(config, undefined, { names, cause: { is: 'afterSave', following } })
    const end = await runInTurn(run, () => runText(run, 'endAfter', text))
    // What the part after the save opens itself counts more.
    const earlier = formValues(config).afterSave.splice(0)
    if (!run.form.now.afterSaveNavigated) for (const follow of earlier) follow()
    // The answer to a question may lead on: the form is not left before.
    if (following.length) LoaderModal.hide()
    while (following.length) await following.shift()
    return end
  } finally {
    globValue.afterSaveExpressionWorking = false
  }
}
