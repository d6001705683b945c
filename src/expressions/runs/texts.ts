import type { ScreenConfig } from '@/core/types'
import { compileScript } from '../interpreter'
import { convert, declaredNames, withoutEntities } from '../language'
import { waitingNames } from '../library'
import { remembered } from '../remembered'

const dataPrefix = 'globValue.data.'

const formTexts = [
  'varfncexpression',
  'loadexpressionstring',
  'eventexpressionstring',
  'saveexpressionstring',
  'aftersaveexpressionstring',
] as const

const known = new WeakMap<ScreenConfig, string[]>()
/** Functions of a form can be called from all its texts. */
const functionsOf = (config: ScreenConfig | undefined): string[] => {
  if (!config) return []
  if (!known.has(config))
    known.set(
      config,
      formTexts.flatMap((name) => declaredNames(withoutEntities(String(config[name] ?? '')))),
    )
  return known.get(config)!
}

export const scriptText = (text: string, config?: ScreenConfig, prefix = dataPrefix) =>
  convert(withoutEntities(text), { prefix, declared: functionsOf(config), waiting: waitingNames })

/** The text as a function to be called within a run. */
export const scriptFrom = remembered(
  (text, config: ScreenConfig) => compileScript(scriptText(text, config)),
  (text, config) => `${functionsOf(config)}\n${text}`,
)
