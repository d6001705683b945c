import { cards, dark, grey, ink } from '../looks'
import { cell, form, list, template } from '../slots'
import { H } from '../units'

/** What a code without a template of its own gets, and templates that only choose another view. */
export const fallbacks = () => ({
  /** Cards with the columns two to a line, each a caption over its value. */
  DVtheme113: list(
    'DV_theme113',
    {
      ...cards(),
      dtlButtonShow: 'swipe',
    },
    [1, 2, 3, 4, 5, 6, 7, 8, 15].map((position) =>
      cell(position, 'text/string', {
        style: ink(14, 'bold', dark),
        stylelabel: ink(12, 'regular', grey),
        ...(position > 2 && { mainStyle: { marginTop: H(10) } }),
      }),
    ),
  ),
  /** A form without slots. */
  DefaultW: form([], { bodyStyle: { paddingHorizontal: 20, backgroundColor: 'transparent' } }, []),
  timeTable: template('DV_theme115', { type: 'timeTable' }),
  map: template('map', { type: 'map' }),
})
