import { Turn, type Turns } from '@/core/turns'
import { current } from '../interpreter'
import type { ScriptRun } from './scriptRun'

/** The turn of something that happens in the form. What a script calls for belongs to the script's own. */
export const turnFor = ({ turns }: { turns: Turns }, since?: number): Turn => {
  const turn = (current as ScriptRun | undefined)?.turn
  return turn?.turns === turns ? turn : new Turn(turns, since)
}

/** Does the work of a run that has its own place among the form's changes. */
export const runInTurn = <Result>(run: ScriptRun, work: () => Promise<Result>, since?: number): Promise<Result> => {
  run.turn = turnFor(run.form.values, since)
  return run.turn.do(work)
}
