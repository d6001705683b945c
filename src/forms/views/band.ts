import type { FieldPlace } from '@/controls/field'
import type { FieldMeta } from '@/core/types'
import { checkIsShow } from '@/expressions'
import { onBandAsText, type TemplateField, type WidgetTemplate } from '@/themes'

export const slotsOf = ({ showFields = [] }: WidgetTemplate) => showFields

const slotOf = (template: WidgetTemplate, ...kinds: string[]) =>
  slotsOf(template).find(({ rendertype }) => kinds.includes(rendertype ?? ''))
/** What lies behind the first fields, or behind all of them. */
export const bandSlot = (template: WidgetTemplate) => slotOf(template, 'gradientHeader', 'imageBackground')
/** The picture at the head of a page: others lie over its edge, and it leads back. */
export const coverSlot = (template: WidgetTemplate) => slotOf(template, 'headerImage')

const pictures = ['image', 'file', 'base64', 'multifile']

const isAt = (slot: TemplateField | undefined, { position, rendertype }: FieldMeta) =>
  !!slot && slot.position === position && slot.rendertype === rendertype
const fills = (slot: TemplateField | undefined, field: FieldMeta) =>
  isAt(slot, field) && pictures.includes(String(field.datatype))

/** The field draws the band of its template. */
export const isBand = (template: WidgetTemplate, field: FieldMeta) => fills(bandSlot(template), field)

/** Some form has no field for a band or cover, or hides it: what lies on it needs it all the same. */
export const lacks = (slot: TemplateField | undefined, fields: FieldMeta[], place: FieldPlace) =>
  !!slot && !fields.some((field) => fills(slot, field) && checkIsShow(field, place.expression() ?? {}))

/** A text at the band's place is read on it. */
export const readOnBand = (template: WidgetTemplate, field: FieldMeta): FieldMeta =>
  isAt(bandSlot(template), field) && !isBand(template, field) ? { ...field, ...onBandAsText() } : field
