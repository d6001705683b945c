import { perform, type RunEnd } from './perform'
import { publishForm, withLoader } from './publish'
import type { ScriptRun } from './scriptRun'

/** Runs a function of a script when its run is over, as for a dialog's answer or a timer, and shows what it changed. */
export const runLater = async (run: ScriptRun, work: () => unknown): Promise<RunEnd> => {
  const end = await withLoader(perform(run, '', work))
  if (end.ended === 'finished' || end.ended === 'returned') publishForm(run.form.config)
  return end
}
