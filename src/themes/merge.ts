import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { asList, isEmpty, isObject, isOn, isUnsafeKey } from '@/core/values'
import type { TemplateField, WidgetTemplate } from './template'

const samePosition = (one: unknown, other: unknown) => String(one ?? '') === String(other ?? '')

/** The form draws these two itself, whatever its template says. */
const isSaveButton = ({ paramrealpath }: FieldMeta) =>
  paramrealpath === 'savebutton_sys' || paramrealpath === 'savebutton_sys2'
/** Slots are laid over these only where the metadata asks for it by position. */
const keepsItsLook = ({ rendertype, datatype }: FieldMeta) => rendertype === 'DVBottomButton' || datatype === 'group'

/** What a slot was laid over by position or as a picture column; default views pass these by. */
const merged = (field: FieldMeta, slot: TemplateField): FieldMeta => ({ ...field, ...slot, widgetmerged: true })

const laySlots = (slots: readonly TemplateField[], given: FieldMeta[], config?: ScreenConfig) => {
  const fields = [...given]
  const taken: FieldMeta[] = []
  const lay = (slot: TemplateField, fits: (field: FieldMeta) => boolean) => {
    const laid: FieldMeta[] = []
    fields.forEach((field, index) => {
      if (fits(field)) laid.push((fields[index] = merged(field, slot)))
    })
    return laid
  }

  const finds = ({ position }: TemplateField, field: FieldMeta) => samePosition(field.themepositionno, position)

  // Metadata either places its fields or leaves that to their order. One field in its place settles it, whichever it is.
  const placed = slots.some((slot) => fields.some((field) => finds(slot, field)))
  let next = -1
  slots.forEach((slot, index) => {
    next++
    taken.push(...lay(slot, (field) => finds(slot, field)))
    if (placed) return
    if (slot.type === 'file') {
      const pictures = isEmpty(config?.ShowImg)
        ? []
        : lay(slot, ({ datatype }) => datatype === 'file' || datatype === 'base64')
      if (!pictures.length) next--
    } else if (next >= fields.length) {
      fields.push({ ...slot })
      taken.push({ ...slot })
    } else if (index < fields.length && !keepsItsLook(fields[next])) {
      fields[next] = { ...fields[next], ...slot }
      taken.push(fields[next])
    }
  })

  if (slots.length > fields.length) {
    const surplus = slots.filter((slot) => !fields.some((field) => finds(slot, field)))
    fields.push(...surplus.map((slot) => ({ ...slot, isshow: '1' as const })))
  }
  return { fields, taken }
}

const place = ({ position }: FieldMeta) => (isEmpty(position) ? Number.NaN : Number(position))
/** Fields without a position come last, in their own order. */
const byPosition = (one: FieldMeta, other: FieldMeta) => {
  const [a, b] = [place(one), place(other)]
  if (Number.isNaN(a) || Number.isNaN(b)) return Number(Number.isNaN(a)) - Number(Number.isNaN(b))
  return a - b
}

/** A copy of the record with the other's non-empty members over it, records member by member. */
const laidOver = (under: Dict, over: Dict): Dict => {
  const result = { ...under }
  for (const [key, value] of Object.entries(over)) {
    if (isUnsafeKey(key) || isEmpty(value)) continue
    if (!isObject(under[key])) result[key] = value
    else if (isObject(value)) result[key] = Array.isArray(value) ? value : laidOver(under[key], value)
  }
  return result
}

const oneOf = (names: string) => new Set<unknown>(names.split(' '))
const lookups = oneOf('combo popup label combo_with_popup')
/** With a lookup type, only these are still what their data type says. */
const alwaysTheirOwn = oneOf('combo popup file base64 image multifile description description_auto switch')
const theirOwn = oneOf(
  'string input integer decimal bigdecimal long text boolean button date datetime time calendar text_editor chart',
)

/** Whether a default view is meant for fields of this kind. */
const isFor = (view: TemplateField, { lookuptype, datatype }: FieldMeta): boolean => {
  const plain = isEmpty(lookuptype)
  if (lookups.has(lookuptype) && view.lookuptype === lookuptype) return true
  if (!plain && (lookuptype === 'radio' || datatype === 'checkbox') && view.datatype === lookuptype) return true
  if (plain && (datatype === 'text' || datatype === 'label') && !isEmpty(view.rendertype)) return true
  return view.datatype === datatype && (alwaysTheirOwn.has(datatype) || (plain && theirOwn.has(datatype)))
}

/** Gives each field that no slot was laid over the first default view that is meant for its kind. */
export const widgetDefualtViews = (template: WidgetTemplate, fields: FieldMeta[]): FieldMeta[] => {
  const views = template.defaultFieldView
  if (!views?.length) return fields
  return fields.map((field) => {
    const view = field.widgetmerged || isSaveButton(field) ? undefined : views.find((each) => isFor(each, field))
    return view ? laidOver(field, view) : field
  })
}

/**
 * The fields to draw, with the template's slots laid over them. Fields, slots and lists that come in stay as they are;
 * what comes out are copies.
 */
export const mergeWidget = (
  template: WidgetTemplate | undefined | null,
  given: FieldMeta[] | Dict<FieldMeta> | undefined | null,
  config?: ScreenConfig,
): FieldMeta[] => {
  const all = asList<FieldMeta>(given)
  const onlyTaken =
    String(template?.renderNoPositionFields) === '0' ||
    (isOn(config?.isDataView) && isOn(config?.isIndicator) && isObject(config?.widget))
  const saveButtons = all.filter(isSaveButton)
  const own = all.filter((field) => !isSaveButton(field))
  if (isEmpty(template) || !own.length) return onlyTaken ? saveButtons : all
  const { fields, taken } = laySlots(asList<TemplateField>(template!.showFields as TemplateField[]), own, config)
  const drawn = onlyTaken ? taken : widgetDefualtViews(template!, fields.sort(byPosition))
  return [...drawn, ...saveButtons]
}
