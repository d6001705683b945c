import { cards, dark, grey, ink } from '../looks'
import { cell, form, list, template } from '../slots'
import type { TemplateField } from '../template'
import { H } from '../units'

const captioned = (marginTop?: number): TemplateField => ({
  style: ink(14, 'bold', dark),
  stylelabel: ink(12, 'regular', grey),
  ...(marginTop && { mainStyle: { marginTop } }),
})

/** What a code without a template of its own gets, and templates that only choose another view. */
export const fallbacks = () => ({
  /** Cards with the columns two to a line, each a caption over its value. */
  DVtheme113: list(
    'DV_theme113',
    {
      ...cards(),
      dtlButtonShow: 'swipe',
      otherTexts: { rendertype: 'string', ...captioned(H(10)) },
    },
    [1, 2, 3, 4, 5, 6, 7, 8, 15].map((position) =>
      cell(position, 'text/string', captioned(position > 2 ? H(10) : undefined)),
    ),
  ),
  /** A form without slots. */
  DefaultW: form([], { bodyStyle: { paddingHorizontal: 20, backgroundColor: 'transparent' } }, []),
  timeTable: template('DV_theme115', { type: 'timeTable' }),
  map: template('map', { type: 'map' }),
})
