import type { FieldPlace } from '@/controls/field'
import { Colors } from '@/core/config'
import { pictureTypes } from '@/core/fieldTypes'
import type { FieldMeta } from '@/core/types'
import { isColoured } from '@/core/ui/look'
import { plainColor } from '@/core/values'
import { checkIsShow } from '@/expressions'
import { onBandAsText, type TemplateField, type WidgetTemplate } from '@/themes'

export const slotsOf = ({ showFields = [] }: WidgetTemplate) => showFields

const slotOf = (template: WidgetTemplate, ...kinds: string[]) =>
  slotsOf(template).find(({ rendertype }) => kinds.includes(rendertype ?? ''))
/** What lies behind the first fields, or behind all of them. */
export const bandSlot = (template: WidgetTemplate) => slotOf(template, 'gradientHeader', 'imageBackground')
/** The picture at the head of a page: others lie over its edge, and it leads back. */
export const coverSlot = (template: WidgetTemplate) => slotOf(template, 'headerImage')

const isAt = (slot: TemplateField | undefined, { position, rendertype }: FieldMeta) =>
  !!slot && slot.position === position && slot.rendertype === rendertype
const fills = (slot: TemplateField | undefined, field: FieldMeta) =>
  isAt(slot, field) && pictureTypes.includes(String(field.datatype))

/** The field draws the band of its template. */
export const isBand = (template: WidgetTemplate, field: FieldMeta) => fills(bandSlot(template), field)

/** Some form has no field for a band or cover, or hides it: what lies on it needs it all the same. */
export const lacks = (slot: TemplateField | undefined, fields: FieldMeta[], place: FieldPlace) =>
  !!slot && !fields.some((field) => fills(slot, field) && checkIsShow(field, place.expression() ?? {}))

/** A text at the band's place is read on it. */
export const readOnBand = (template: WidgetTemplate, field: FieldMeta): FieldMeta =>
  isAt(bandSlot(template), field) && !isBand(template, field) ? { ...field, ...onBandAsText() } : field

/** The colour under fields that stand on the template's band, or on its page, where that is no light one. */
export const bandGround = ({ bodyStyle }: WidgetTemplate, isOnBand: boolean): string | undefined => {
  const color = plainColor(isOnBand ? Colors.DEFAULT_GRADIENT_COLORS.at(-1) : bodyStyle?.backgroundColor)
  return color && isColoured(color) ? color : undefined
}
