import { perform, type RunEnd } from './perform'
import { publishForm, withLoader } from './publish'
import { runInTurn } from './runInTurn'
import type { ScriptRun } from './scriptRun'

/** Runs a function of a script when its run is over, as for a dialog's answer or a timer, and shows what it changed. */
export const runLater = async (
  run: ScriptRun,
  work: () => unknown,
  // The work of a timer belongs to the change from which it comes.
  since = run.turn?.since,
): Promise<RunEnd> => {
  const end = await runInTurn(run, () => withLoader(run.turn, perform(run, '', work)), since)
  if (end.ended === 'finished' || end.ended === 'returned') publishForm(run.form.config)
  return end
}

/** What to call for timers that have not run yet, when they do or never will. */
const waiting = new Map<unknown, () => void>()
const noLonger = (timer: unknown) => {
  waiting.get(timer)?.()
  waiting.delete(timer)
}

/** Does what a script has asked for after some time. */
export const runAfter = (run: ScriptRun, work: () => void, milliseconds?: number) => {
  const isOver = run.form.budget.expect()
  const timer = setTimeout(() => {
    noLonger(timer)
    work()
  }, milliseconds)
  waiting.set(timer, isOver)
  return timer
}

/** Timers of the app itself are out of the reach of scripts: a number is easily guessed. */
export const forgetTimer = (timer: ReturnType<typeof setTimeout>) => {
  if (!waiting.has(timer)) return
  clearTimeout(timer)
  noLonger(timer)
}
