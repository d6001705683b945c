import type { ScreenConfig } from '@/core/types'
import { remembered } from '@/core/values'
import { compileScript } from '../interpreter'
import { convert, declaredNames, withoutEntities } from '../language'
import { columnNames, waitingNames } from '../library'

const dataPrefix = 'globValue.data.'

const formTexts = [
  'varfncexpression',
  'loadexpressionstring',
  'eventexpressionstring',
  'saveexpressionstring',
  'aftersaveexpressionstring',
] as const

const functionsIn = remembered((text) => declaredNames(withoutEntities(text)))
/** Functions of a form can be called from all its texts. */
const functionsOf = (config: ScreenConfig = {}): string[] =>
  formTexts.flatMap((name) => functionsIn(String(config[name] ?? '')))

export const scriptText = (text: string, config?: ScreenConfig, prefix = dataPrefix) =>
  convert(withoutEntities(text), {
    prefix,
    declared: functionsOf(config),
    waiting: waitingNames,
    ofColumns: columnNames,
  })

/** The text as a function to be called within a run. */
export const scriptFrom = remembered(
  (text, config: ScreenConfig) => compileScript(scriptText(text, config)),
  (text, config) => `${functionsOf(config)}\n${text}`,
)
