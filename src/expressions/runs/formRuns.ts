import { formValues } from '@/core/formValues'
import type { ExpressionState, ScreenConfig, ScreenLoad } from '@/core/types'
import { isBlank } from '@/core/values'
import { compileScript, inRun, reachedEnd } from '../interpreter'
import { library } from '../library'
import { LookupWrites } from './lookupWrites'
import { perform, type RunEnd, type RunKind } from './perform'
import { withLoader } from './publish'
import type { RowPlace } from './rowPlace'
import { ScriptForm } from './scriptForm'
import { type RunContext, ScriptRun } from './scriptRun'
import { scriptFrom, scriptText } from './texts'

export const newRun = (config: ScreenConfig, place?: RowPlace, more?: Pick<RunContext, 'names' | 'isOpening'>) =>
  new ScriptRun({ form: new ScriptForm(config), library, lookups: new LookupWrites(), ...more }, place)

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
  const run = newRun(config, undefined, { isOpening: true })
  const result = (end: RunEnd) => ({ ...orShown(end), data: run.data, expression: run.form.state })
  for (const [kind, text] of [
    ['variable & function', config.varfncexpression],
    ['Without Event', config.loadexpressionstring],
    ['With Event', config.eventexpressionstring],
  ] as const) {
    const end = await runText(run.again(), kind, text)
    if (end.ended === 'unread' || end.ended === 'closed') return result(end)
    if (end.ended === 'failed' && kind !== 'With Event') return result(end)
  }
  const { kpiConfig } = run.form.values
  if (!isBlank(kpiConfig) && !isBlank(run.data?.kpidmdtl)) run.data.kpidmdtl.kpiConfig = kpiConfig
  return result({ ended: 'finished' })
}

/**
 * Runs the load text again, after rows have come or gone. `editedRow` is the group whose row the row editor shows. A failure
 * is told, and the form stays: somebody has filled it in.
 */
export const rerunLoad = async (config: ScreenConfig, editedRow?: string): Promise<RunEnd> => {
  const place = editedRow ? { group: editedRow, edited: true } : undefined
  return orShown(await runText(newRun(config, place), '', config.loadexpressionstring))
}

/** Runs a text whose bracketed paths mean other members than the form's record. Its failure is the caller's to tell. */
export const runTextOver = async (config: ScreenConfig, prefix: string, text: string): Promise<void> => {
  const run = newRun(config)
  await inRun(run, () => compileScript(scriptText(text, config, prefix))())
  await inRun(run, () => run.settle())
}

/** A function of the form's state, or its name. */
export type Handler = string | ((...args: never[]) => unknown)

/** Runs what a script has defined for a change, a press, a tab or an answer. */
export const runHandler = async (
  config: ScreenConfig,
  handler: Handler | undefined,
  place?: RowPlace,
): Promise<RunEnd> => {
  const run = newRun(config, place)
  const found = run.declared(handler)
  if (!found) return { ended: 'finished' }
  if (run.row) run.form.values.selectDataViewItemValue = run.row
  return withLoader(
    perform(run, '', () => {
      run.beginTurn(found)
      return Promise.resolve(found()).then((value) => value ?? reachedEnd)
    }),
  )
}
