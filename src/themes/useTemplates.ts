import { useWindowDimensions } from 'react-native'
import type { ScreenConfig } from '@/core/types'
import { gutter, space } from '@/core/ui/look'
import { isBlank, isOn } from '@/core/values'
import { card, cards } from './looks'
import { currentTemplate, written } from './registry'
import type { WidgetTemplate } from './template'
import { W } from './units'

const completed = new WeakMap<Readonly<WidgetTemplate>, WidgetTemplate>()

/** Who writes a template as a text may leave the page and the card to us: no text stands at the edge of the screen. */
const complete = (template: WidgetTemplate, isList: boolean): WidgetTemplate => {
  if (!written.has(template)) return template
  const known = completed.get(template)
  if (known) return known
  const { itemStyle, horizontal, bodyStyle } = template
  const whole: WidgetTemplate = isList ? { ...cards(), ...template } : { ...template }
  if (!isList && isBlank(bodyStyle)) whole.bodyStyle = { paddingHorizontal: gutter, paddingTop: space.m }
  // Beside each other, cards would be as narrow as their longest word.
  if (isList && horizontal) whole.itemStyle = { width: W(220), ...(itemStyle ?? { ...card(), marginRight: 10 }) }
  completed.set(template, whole)
  return whole
}

const sources = new WeakMap<Readonly<WidgetTemplate>, WidgetTemplate>()

/** Gives an open screen the templates in the sizes that its window has now. */
export const useTemplates = (config: ScreenConfig) => {
  useWindowDimensions()
  for (const key of ['widget', 'methodWidget'] as const) {
    const given: WidgetTemplate | undefined = config[key]
    if (!given) continue
    const source = currentTemplate(sources.get(given) ?? given)
    const drawn = complete(source, isOn(config.isDataView))
    if (drawn !== source) sources.set(drawn, source)
    if (drawn !== given) config[key] = drawn
  }
}
