import { registerDeclaredFunctions } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import type { ScreenConfig, ServerResponse } from '@/core/types'
import { removeCommentsExpression } from '@/core/values'
import { addScriptNames } from '../library'
import { newRun, openForm, rerunLoad, runText } from './formRuns'
import { runLater } from './later'
import type { RunKind } from './perform'
import { runInTurn, turnFor } from './runInTurn'
import { runAfterSave, runBeforeSave } from './saveRuns'
import type { ScriptRun } from './scriptRun'
import { scriptFrom, scriptText } from './texts'

/** An expression text as a script. The state and data that callers hand in are looked up when it runs. */
export const expressionConvert = (
  _state: unknown,
  text: string | null | undefined,
  dataPrefix?: string,
  _data?: unknown,
  _attrLink?: unknown,
  config?: ScreenConfig,
): string => (text ? scriptText(text, config, dataPrefix) : '')

/** The same for the texts of KPI templates. */
export const kpiExpressionConvert = (prefix: string, text: string | null | undefined): string =>
  text ? scriptText(text, undefined, prefix) : ''

// Texts can run texts: the engine's own operations, under the names by which scripts know them.
addScriptNames({
  expressionConvert: (_run, ...given: Parameters<typeof expressionConvert>) => expressionConvert(...given),
  kpiExpressionConvert: (_run, ...given: Parameters<typeof kpiExpressionConvert>) => kpiExpressionConvert(...given),
  removeCommentsExpression: (_run, text: string) => removeCommentsExpression(text),
  waitEval: ({ form }: ScriptRun, text: string) => scriptFrom(text, form.config)(),
  runexp: async ({ form }: ScriptRun, text: string, _state, _values, _config, kind: RunKind = '') => {
    const run = newRun(form.config)
    await runInTurn(run, () => runText(run, kind, text))
    return form.globValue
  },
  runExpression: async ({ form }: ScriptRun, mode: 'all' | 'without') => {
    if (mode === 'all') await openForm({ config: form.config, data: form.now.data })
    else await turnFor(form.values).do(() => rerunLoad(form.config))
    return { expression: form.state, data: form.now.data }
  },
  runExpressionEndAfter: async ({ form }: ScriptRun, _config, part: string, _data, answer?: ServerResponse) =>
    part === 'startAfterSave'
      ? (await runAfterSave(form.config, answer)).ended !== 'failed'
      : runBeforeSave(form.config),
  runExpressionAfterSaveVelmorant: async ({ form }: ScriptRun) => (await runAfterSave(form.config)).ended !== 'failed',
})

// The answer to a question can name a function that the open form declares.
registerDeclaredFunctions((name) => {
  if (!globValue.mainConfig) return
  const run = newRun(globValue.mainConfig).withoutTurn()
  const declared = run.declared(name)
  if (declared) void runLater(run, declared)
})
