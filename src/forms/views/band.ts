import type { FieldPlace } from '@/controls/field'
import type { FieldMeta } from '@/core/types'
import { checkIsShow } from '@/expressions'
import type { WidgetTemplate } from '@/themes'

const slotOf = ({ showFields }: WidgetTemplate) =>
  showFields?.find(({ rendertype }) => rendertype === 'gradientHeader' || rendertype === 'imageBackground')

/** The field draws the band of its template. */
export const isBand = (template: WidgetTemplate, { position, rendertype }: FieldMeta) => {
  const slot = slotOf(template)
  return !!slot && slot.position === position && slot.rendertype === rendertype
}

/** Some form has no field for it, or hides it: the texts on the band have to be read all the same. */
export const lacksBand = (template: WidgetTemplate, fields: FieldMeta[], place: FieldPlace) =>
  !!slotOf(template) && !fields.some((field) => isBand(template, field) && checkIsShow(field, place.expression() ?? {}))
