import { useWindowDimensions } from 'react-native'
import { getWidth } from '@/core/sizes'
import type { ScreenConfig } from '@/core/types'
import { gutter, space } from '@/core/ui/look'
import { isBlank, isOn } from '@/core/values'
import { cards, tiles } from './looks'
import { currentTemplate, written } from './registry'
import type { WidgetTemplate } from './template'
import { W } from './units'

const completed = new WeakMap<Readonly<WidgetTemplate>, WidgetTemplate>()

/** The same cards one beside the other: each would be as narrow as its longest word, and touch the next. */
export const sideways = (template: WidgetTemplate): WidgetTemplate => ({
  ...template,
  horizontal: true,
  itemStyle: { width: W(280), marginRight: 10, ...template.itemStyle },
})

/** A template that is written as a text may leave out the page and the card: no text stands at the edge of the screen. */
export const complete = (template: Readonly<WidgetTemplate>, isList: boolean): Readonly<WidgetTemplate> => {
  if (!written.has(template)) return template
  const known = completed.get(template)
  if (known) return known
  const { type, colWidth, horizontal, bodyStyle } = template
  let whole: WidgetTemplate = isList ? { ...(type === 'grid' ? tiles() : cards()), ...template } : { ...template }
  if (!isList && isBlank(bodyStyle)) whole.bodyStyle = { paddingHorizontal: gutter, paddingTop: space.m }
  // Such a width was reckoned from the whole window, of which our page leaves less.
  if (isList && !bodyStyle && typeof colWidth === 'number') whole.colWidth = `${(100 * colWidth) / getWidth()}%`
  if (isList && horizontal) whole = sideways(whole)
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
