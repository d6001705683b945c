import { palette, radius, space } from '@/core/ui/look'
import { dark, ground, ink, onBand, picturedBand, plainValue, spacedField } from '../looks'
import { form, slot } from '../slots'
import type { Look, TemplateField } from '../template'
import { F, SW } from '../units'

const sides: Look = { paddingHorizontal: 20 }

/** A question on a white strip, what it means, and the answer. */
const question = (answer: TemplateField): [{ isRowsSlide: '1'; bodyStyle: Look }, TemplateField[]] => [
  { isRowsSlide: '1', bodyStyle: { ...sides, backgroundColor: ground } },
  [
    slot(1, 'text/text', {
      style: ink(20, 'bold', dark, { lineHeight: F(26) }),
      viewStyle: { width: SW(100), marginLeft: -20, ...sides, paddingVertical: space.l, backgroundColor: palette.card },
    }),
    spacedField(2, 'text/text', { style: plainValue({ lineHeight: F(20) }), viewStyle: { marginTop: space.l } }),
    answer,
  ],
]

/** Row groups one at a time: surveys and exams. */
export const slideForms = () => ({
  /** A title on a picture above the slides. */
  RowsSlidesW: form(
    'BP_theme46',
    { isRowsSlide: '1', bandUntil: 2, bodyStyle: { ...sides, backgroundColor: ground } },
    [
      picturedBand(),
      slot(2, 'text/text', {
        style: onBand(20, 'bold', { lineHeight: F(26) }),
        viewStyle: { paddingTop: 56, paddingBottom: space.l },
      }),
    ],
  ),
  SurveyCheckboxW: form('BP_theme51', ...question(spacedField(3, '/checkbox'))),
  SurveyRadioW: form('BP_theme52', ...question(spacedField(3, '/radio'))),
  SurveyInputW: form(
    'BP_theme53',
    ...question(
      spacedField(3, '/input', {
        containerStyle: { width: '100%' },
        style: ink(16, 'medium', dark, {
          padding: space.m,
          borderWidth: 0,
          borderRadius: radius.m,
          backgroundColor: palette.card,
        }),
      }),
    ),
  ),

  /** An exam under the time that is left. */
  BPtheme105: form('BP_theme105', { sliderRows: '1', bodyStyle: { ...sides, backgroundColor: palette.card } }, [
    slot(2, 'timer/gradientLineTimer'),
  ]),
})
