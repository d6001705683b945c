/*
 * From a keystroke to a total.
 *
 * 1. When the user leaves a text box, or chooses something, the control writes the value into the form's record
 *    (`forms/places.ts`) and calls `ChangeEventInput` (`forms/change.ts`), which shows it at once. The journal notes that the
 *    user has typed it.
 * 2. The change waits for its turn: a form works its changes out one after the other, each from what the one before has left.
 * 3. In the turn, `runChange` begins a run of the function that the form's scripts have defined for the field (`runHandler`). The script names
 *    values by their paths: `[dtl.qty]` is the quantity of the row that the run is about. Functions such as `sum` get the path
 *    itself, and go through all rows.
 * 4. After each statement, `settle` looks at what was written (`formAccess.ts`). What the user has typed since the change came is
 *    put back, and so is what others have written while the script waited, unless it knows of that. A lookup field gets the row
 *    behind its id.
 * 5. When the script has ended, the form is published: its fields look for their values again.
 * 6. Then come the fields that depend on the value (`runChange`). One that loses its choice has changed, too: its script runs in
 *    the same turn.
 *
 * The words:
 * - change: something that the user has done to a value.
 * - turn (`core/turns.ts`): the time in which one change is worked out. It lasts while a script works or waits for the server,
 *   for ten seconds at most; a script that is slower has been interrupted, and knows less than those after it.
 *   While the script waits for the user, other changes have their turns; then the turn comes once more, and the script goes on.
 *   A function that a question's answer calls has a turn of its own.
 * - run (`ScriptRun`): one script at work, with everything that it calls. Its cause (`cause.ts`) says what has begun it.
 * - ref (`RowRef`): which row a run is about, wherever that stands in its group by now.
 * - place (`FieldPlace`): where a field stands, as its control sees it: in the form, in a row, in the row editor.
 * - draft: the values of a row while it is open in the row editor. Its group gets them when the row is taken over; until then,
 *   scripts that go through all rows find them there, and what others write for this row alone goes into the group.
 * - journal (`core/journal.ts`): who has written each value, and when. It tells what a script may write over.
 * - undo point (`UndoPoint`): what scripts have written since can be taken back, as when an open row is given up.
 * - loop values (`LoopValues`): while a script goes through the rows of a group, what the script of each row sees in its own way.
 * - layer (`forms/rows/layers.ts`): what lies over the form, such as the row editor or a list to pick rows from.
 * - slot (`formSlot`): a place that a room of the app has in each open form, for what it keeps there.
 */
import { formValues } from '@/core/formValues'
import type { ExpressionState, ScreenConfig, ScreenLoad } from '@/core/types'
import { isBlank } from '@/core/values'
import { compileScript, reachedEnd } from '../interpreter'
import { library } from '../library'
import type { Opening } from './cause'
import type { Change } from './formAccess'
import { finish, perform, type RunEnd, type RunKind } from './perform'
import { withLoader } from './publish'
import type { RowRef } from './rowRef'
import { runInTurn } from './runInTurn'
import { ScriptForm } from './scriptForm'
import { type RunContext, ScriptRun } from './scriptRun'
import { isRefilled, scriptFrom, scriptText } from './texts'

/** A run that begins now, and belongs to whose turn it is. */
export const newRun = (config: ScreenConfig, ref?: RowRef, more?: Omit<RunContext, 'form' | 'library'>) => {
  const form = new ScriptForm(config)
  const context = { form, library, undoPoint: ref?.undoPoint, ...more }
  return new ScriptRun(context, ref, undefined, undefined, form.values.turns.now)
}

export const runText = async (run: ScriptRun, kind: RunKind, text: unknown): Promise<RunEnd> =>
  isBlank(text) ? { ended: 'finished' } : perform(run, kind, () => scriptFrom(String(text), run.form.config)())

/** A text that can not be read changes nothing: the form is shown as it is. */
const orShown = (end: RunEnd): RunEnd => (end.ended === 'unread' ? { ended: 'finished' } : end)

/** Runs the scripts with which a form opens, over the data that was loaded; gives data and state as they leave them. */
export const openForm = async ({
  config,
  data,
  expression = {},
}: ScreenLoad): Promise<RunEnd & { data: any; expression: ExpressionState }> => {
  const own = formValues(config)
  own.begin()
  Object.assign(own.now, { data, expression })
  const opening: Opening = { is: 'opening', called: [] }
  const run = newRun(config, undefined, { cause: opening })
  return runInTurn(run, () => runFormTexts(run, opening))
}

const runFormTexts = async (run: ScriptRun, opening: Opening) => {
  const { config } = run.form
  const result = (given: RunEnd) => {
    const end = orShown(given)
    if (end.ended === 'finished') {
      // The form has its handlers.
      const called = opening.called ?? []
      opening.called = undefined
      for (const work of called) work()
    }
    return { ...end, data: run.data, expression: run.form.state }
  }
  for (const [kind, text] of [
    ['variable & function', config.varfncexpression],
    ['Without Event', config.loadexpressionstring],
    ['With Event', config.eventexpressionstring],
  ] as const) {
    const end = await runText(run.forLater(), kind, text)
    if (end.ended === 'unread' || end.ended === 'closed') return result(end)
    if (end.ended === 'failed' && kind !== 'With Event') return result(end)
  }
  const { kpiConfig } = run.form.now
  if (!isBlank(kpiConfig) && !isBlank(run.data?.kpidmdtl)) run.data.kpidmdtl.kpiConfig = kpiConfig
  return result({ ended: 'finished' })
}

/** Load texts that are running again, by their turn. `isOld`: rows have come or gone since, and they begin anew. */
const reruns = new WeakMap<object, { isOld: boolean }>()

/**
 * Runs the load text again, after rows have come or gone. With `ref` it is for that row, which is new. A failure
 * is told, and the form stays: somebody has filled it in. Rows that come or go while it runs make it begin anew, once it has
 * ended: only its first caller waits for that.
 */
export const rerunLoad = async (config: ScreenConfig, ref?: RowRef): Promise<RunEnd> => {
  const cause = { is: 'rowsChange' } as const
  const rerun = async () => orShown(await runText(newRun(config, ref, { cause }), '', config.loadexpressionstring))
  if (ref) return rerun()
  const values = formValues(config)
  const turn = values.turns.now ?? values
  const running = reruns.get(turn)
  if (running) {
    running.isOld = true
    return { ended: 'finished' }
  }
  const own = { isOld: true }
  reruns.set(turn, own)
  try {
    let end: RunEnd = { ended: 'finished' }
    while (own.isOld && end.ended !== 'closed') {
      own.isOld = false
      end = await rerun()
    }
    return end
  } finally {
    reruns.delete(turn)
  }
}

/** Runs a text whose bracketed paths mean other members than the form's record. Its failure is the caller's to tell. */
export const runTextOver = async (config: ScreenConfig, prefix: string, text: string): Promise<void> => {
  // It runs whenever its template is drawn, and waits for no turn.
  await finish(newRun(config).withoutTurn(), () => compileScript(scriptText(text, config, prefix))())
}

/** A function of the form's state, or its name. */
export type Handler = string | ((...args: never[]) => unknown)

/** The user has written a field of the form or of a row. What was under way before must leave the value alone. */
export const noteChange = (config: ScreenConfig, path: string, ref?: RowRef): Change | undefined => {
  // Not for the script whose turn it is: that has read nothing of it.
  const change = newRun(config, ref).withoutTurn().noteTyped(path)
  return change && { ...change, isOneOfMany: isRefilled(config, path) }
}

/** Runs what a script has defined for a change, a press, a tab or an answer. */
export const runHandler = async (
  config: ScreenConfig,
  handler: Handler | undefined,
  ref?: RowRef,
  change?: Change,
  undoPoint = ref?.undoPoint,
): Promise<RunEnd> => {
  const run = newRun(config, ref, { cause: { is: 'event' }, change, undoPoint })
  const found = run.declared(handler)
  if (!found) return { ended: 'finished' }
  if (run.row) run.form.now.selectDataViewItemValue = run.row
  return withLoader(
    run.turn,
    perform(run, '', () => Promise.resolve(found()).then((value) => value ?? reachedEnd)),
  )
}
