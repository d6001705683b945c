import type { ScreenConfig } from '@/core/types'
import { remembered } from '@/core/values'
import { compileScript } from '../interpreter'
import { convert, declaredNames, leadingFields, refilledFields, withoutEntities } from '../language'
import { columnNames, fieldNames, waitingNames } from '../library'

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

/** All words of the form's scripts, in small letters. */
export const wordsIn = (config: ScreenConfig): Set<string> =>
  new Set(
    formTexts.flatMap(
      (name) =>
        String(config[name] ?? '')
          .toLowerCase()
          .match(/[\p{L}\p{N}_$]+/gu) ?? [],
    ),
  )

export const scriptText = (text: string, config?: ScreenConfig, prefix = dataPrefix) =>
  convert(withoutEntities(text), {
    prefix,
    declared: functionsOf(config),
    waiting: waitingNames,
    ofColumns: columnNames,
    ofFields: fieldNames,
  })

/** The text as a function to be called within a run. */
export const scriptFrom = remembered(
  (text, config: ScreenConfig) => compileScript(scriptText(text, config)),
  (text, config) => `${functionsOf(config)}\n${text}`,
)

const inChanges = <Found>(find: (text: string) => Found[]) => {
  const found = remembered((text) => {
    try {
      return find(withoutEntities(text))
    } catch {
      // Its own run tells what is wrong with it.
      return []
    }
  })
  return ({ varfncexpression = '', eventexpressionstring }: ScreenConfig) =>
    eventexpressionstring ? found(`${varfncexpression};\n${eventexpressionstring}`) : []
}
const refilledIn = inChanges(refilledFields)
const leadingIn = inChanges(leadingFields)

/** Whether the next text that is typed is for the same field again. */
export const isRefilled = (config: ScreenConfig, path: string): boolean =>
  refilledIn(config).includes(path.toLowerCase())

/** The others to which the field's own change leads: what is typed next is for them. */
export const leadsTo = (config: ScreenConfig, path: string): string[] =>
  leadingIn(config).flatMap(([from, wanted]) => (from === path.toLowerCase() ? [wanted] : []))
