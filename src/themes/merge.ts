import { dateTypes, fileTypes, pickerLookups, pictureTypes } from '@/core/fieldTypes'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { asList, isEmpty, isObject, isOn, isUnsafeKey } from '@/core/values'
import type { TemplateField, WidgetTemplate } from './template'

const samePosition = (one: unknown, other: unknown) => String(one ?? '') === String(other ?? '')

/** The form draws these two itself, whatever its template says. */
const isSaveButton = ({ paramrealpath }: FieldMeta) =>
  paramrealpath === 'savebutton_sys' || paramrealpath === 'savebutton_sys2'
/** Slots are laid over these only where the metadata asks for it by position. */
const keepsItsLook = ({ rendertype, datatype }: FieldMeta) => rendertype === 'DVBottomButton' || datatype === 'group'

/** The field with the slot's keys over its own. What a slot leaves open stays the field's. */
const dressed = (field: FieldMeta, slot: TemplateField): FieldMeta => {
  const result: Dict = { ...field }
  for (const [key, value] of Object.entries(slot)) if (value !== undefined) result[key] = value
  // In the place of a text it would be pages of letters.
  if (field.datatype === 'signature') result.datatype = field.datatype
  return result
}

/** Whether a field that has no place of its own may take this slot. */
export type Fits = (field: FieldMeta, dressed: FieldMeta) => boolean

const isPicture = ({ datatype }: FieldMeta) => fileTypes.includes(datatype ?? '')

/**
 * Slots take the fields that name them. Until the first one has found its field, the others take what has no place, in its
 * order.
 */
const laySlots = (slots: readonly TemplateField[], given: FieldMeta[], config?: ScreenConfig, fits?: Fits) => {
  const fields = [...given]
  const taken: FieldMeta[] = []
  const finds = ({ position }: TemplateField, field: FieldMeta) => samePosition(field.themepositionno, position)
  const places = new Set(slots.map(({ position }) => String(position ?? '')))
  const free = fields.flatMap(({ themepositionno }, at) => (places.has(String(themepositionno ?? '')) ? [] : [at]))
  const isAnyPlaced = free.length < fields.length
  /** What a slot would have taken, had it fitted: it is drawn as it is, also where only slots are. */
  const passed = new Set<number>()
  let hasFound = false

  /** Fields that were dressed for good: default views pass these by. */
  const lay = (slot: TemplateField, isFor: (field: FieldMeta) => boolean) => {
    const laid: FieldMeta[] = []
    fields.forEach((field, at) => {
      if (!isFor(field)) return
      // A text in the place of a picture would be cut to its circle: it has a line of its own.
      const isMisplaced = slot.type === 'file' && !isPicture(field)
      const look = isMisplaced ? { ...field, position: slot.position, rowItemCount: 1 } : dressed(field, slot)
      laid.push((fields[at] = { ...look, widgetmerged: true }))
    })
    return laid
  }

  slots.forEach((slot, index) => {
    const found = lay(slot, (field) => finds(slot, field))
    taken.push(...found)
    hasFound ||= found.length > 0
    if (hasFound) return
    if (slot.type === 'file') {
      const pictures = isEmpty(config?.ShowImg) ? [] : lay(slot, isPicture)
      if (pictures.length) free.splice(0, free.length, ...free.filter((at) => !pictures.includes(fields[at])))
      return
    }
    const next = free.findIndex(
      (at) => !fits || keepsItsLook(fields[at]) || fits(fields[at], dressed(fields[at], slot)),
    )
    if (next !== 0 && free.length && index < fields.length) passed.add(free[0])
    if (next >= 0 && index < fields.length) {
      const [at] = free.splice(next, 1)
      if (keepsItsLook(fields[at])) return
      fields[at] = dressed(fields[at], slot)
      taken.push(fields[at])
    } else if (!free.length && !isAnyPlaced) {
      fields.push({ ...slot })
      taken.push({ ...slot })
    }
  })

  for (const at of free) if (passed.has(at)) taken.push(fields[at])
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

const lookups: unknown[] = [...pickerLookups, 'label']
/** With a lookup type, only these are still what their data type says. */
const alwaysTheirOwn: unknown[] = [...pictureTypes, 'combo', 'popup', 'description', 'description_auto', 'switch']
const theirOwn: unknown[] = [
  ...dateTypes,
  ...'string input text long integer decimal bigdecimal boolean button calendar text_editor chart'.split(' '),
]

/** Whether a default view is meant for fields of this kind. */
const isFor = (view: TemplateField, { lookuptype, datatype }: FieldMeta): boolean => {
  const plain = isEmpty(lookuptype)
  if (lookups.includes(lookuptype) && view.lookuptype === lookuptype) return true
  if (!plain && (lookuptype === 'radio' || datatype === 'checkbox') && view.datatype === lookuptype) return true
  if (plain && (datatype === 'text' || datatype === 'label') && !isEmpty(view.rendertype)) return true
  return view.datatype === datatype && (alwaysTheirOwn.includes(datatype) || (plain && theirOwn.includes(datatype)))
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
  fits?: Fits,
): FieldMeta[] => {
  const all = asList<FieldMeta>(given)
  const onlyTaken =
    String(template?.renderNoPositionFields) === '0' ||
    (isOn(config?.isDataView) && isOn(config?.isIndicator) && isObject(config?.widget))
  const saveButtons = all.filter(isSaveButton)
  const own = all.filter((field) => !isSaveButton(field))
  if (isEmpty(template) || !own.length) return onlyTaken ? saveButtons : all
  const { fields, taken } = laySlots(asList<TemplateField>(template!.showFields as TemplateField[]), own, config, fits)
  const drawn = onlyTaken ? taken : widgetDefualtViews(template!, fields.sort(byPosition))
  return [...drawn, ...saveButtons]
}
