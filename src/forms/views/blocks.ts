import type { FieldMeta } from '@/core/types'
import { isEmpty } from '@/core/values'
import { anyOnBand, type TemplateField, type WidgetTemplate } from '@/themes'
import { bandSlot, coverSlot, readOnBand, slotsOf } from './band'
import { cellWidth } from './formParts'

/** Rows use the whole width of the page; a band lies behind some fields; free ones keep their distance by themselves. */
type BlockKind = 'wide' | 'band' | 'placed' | 'free'
/** Fields that are drawn, and laid out, together. */
export interface Block {
  fields: FieldMeta[]
  kind: BlockKind
  /** The template's picture at the head of the page belongs to it. */
  hasCover?: boolean
  /** What may stand between that picture and these. */
  between?: FieldMeta[]
  /** The slot at an edge of the band has no field: the others would touch that edge. */
  startsLate?: boolean
  endsEarly?: boolean
}

/** Not only a place that is kept free. */
export const isField = ({ paramrealpath }: FieldMeta) => !isEmpty(paramrealpath)

/** So many fields fill a screen. */
export const most = 16

const isGroup = (field: FieldMeta) => field.datatype === 'group' && cellWidth(field) === 100

/** Slots of a template may lie over each other: they share one block. */
const kindOf = (field: FieldMeta, { showFields, bandUntil = 0 }: WidgetTemplate): BlockKind => {
  if (isGroup(field)) return 'wide'
  if (isEmpty(showFields) || isEmpty(field.position)) return 'free'
  return Number(field.position) <= bandUntil ? 'band' : 'placed'
}

/**
 * Where the form has no field for a slot that shares its line, the others stay where they are. Of some slots also the height
 * counts: their neighbours were put together with it.
 */
const withPlaces = (fields: FieldMeta[], template: WidgetTemplate): FieldMeta[] => {
  const positions = new Set(fields.map(({ position }) => position))
  const slots = slotsOf(template)
  // A portrait takes no height from the lines beside or below it: they have its room.
  const isPortrait = ({ position, viewStyle = {} }: TemplateField) =>
    positions.has(position) && (viewStyle.height === 0 || Number(viewStyle.marginBottom) < 0)
  const hasPortrait = slots.some(isPortrait)
  const places = slots
    .filter(({ position }) => !positions.has(position))
    .flatMap(({ position, columnwidth = '100', viewStyle = {} }): FieldMeta[] => {
      const width = `${Number.parseFloat(columnwidth)}%` as const
      const id = `place ${position}`
      if (hasPortrait && viewStyle.minHeight) return [{ id, position, viewStyle: { ...viewStyle, width } }]
      const { height, marginTop, marginLeft } = viewStyle
      if (width === '100%') return []
      return [{ id, position, viewStyle: { width, ...(height && { height, marginTop, marginLeft }) } }]
    })
  if (!places.length) return fields
  const placed = fields.filter(({ position }) => !isEmpty(position))
  const inOrder = [...placed, ...places].sort((one, other) => Number(one.position) - Number(other.position))
  return [...inOrder, ...fields.filter(({ position }) => isEmpty(position))]
}

const slotAt = (template: WidgetTemplate, { position }: FieldMeta) =>
  slotsOf(template).find((slot) => slot.position === position)

/** Some form puts fields side by side that its template wants below each other: their boxes would touch. */
const apart = (field: FieldMeta, template: WidgetTemplate, before: number): FieldMeta => {
  const width = cellWidth(field)
  const slot = slotAt(template, field)
  if (width === 100 || !slot || slot.columnwidth) return field
  const isFirst = !before || before + width > 100
  const isLast = (isFirst ? 0 : before) + 2 * width > 100
  return { ...field, viewStyle: { paddingLeft: isFirst ? 0 : 6, paddingRight: isLast ? 0 : 6, ...field.viewStyle } }
}

/** Its fields are drawn in parts where there are many. */
export const blocksOf = (given: FieldMeta[], template: WidgetTemplate, isLong: boolean): Block[] => {
  const fields = withPlaces(
    given.map((field) => readOnBand(template, field)),
    template,
  )
  const blocks: Block[] = []
  let width = 0
  for (const each of fields) {
    const kind = kindOf(each, template)
    const isOnBand = kind === 'band' || (!!template.gradient && kind !== 'wide')
    const field = apart(isOnBand ? { ...anyOnBand(), ...each } : each, template, width)
    const last = blocks.at(-1)
    // A block ends where a line of fields does.
    const isFull = isLong && last && last.fields.length >= most && width + cellWidth(field) > 100
    if (kind === 'wide' || kind !== last?.kind || isFull) {
      blocks.push({ fields: [field], kind })
      width = 0
    } else last.fields.push(field)
    width = width + cellWidth(field) > 100 ? cellWidth(field) : width + cellWidth(field)
  }
  const band = blocks.find(({ kind }) => kind === 'band')
  if (band) {
    const ground = bandSlot(template)
    const places = slotsOf(template)
      .filter((slot) => slot !== ground && Number(slot.position) <= template.bandUntil!)
      .map(({ position }) => position)
    const isFree = (place?: string) => !band.fields.some((field) => isField(field) && field.position === place)
    band.startsLate = isFree(places[0])
    band.endsEarly = isFree(places.at(-1))
  }
  if (!coverSlot(template)) return blocks
  if (!blocks.some(({ kind }) => kind === 'placed')) blocks.unshift({ fields: [], kind: 'placed' })
  const head = blocks.findIndex(({ kind }) => kind === 'placed')
  blocks[head].hasCover = true
  blocks.forEach((block, index) => {
    if (block.kind !== 'wide') return
    const between = blocks.slice(head + 1, index).flatMap(({ fields }) => fields)
    block.between = between.filter(isField)
  })
  return blocks
}
