import { Platform, StyleSheet, type ViewStyle } from 'react-native'
import type { Dict, FieldMeta } from '@/core/types'
import { legible, palette, radius, solid, textOn } from '@/core/ui/look'
import { colorOver, colourIn, isOn, plainColor } from '@/core/values'
import type { WidgetTemplate } from '@/themes'

type Look = ViewStyle
/** Where a row stands among those around it: the first and the last can look different. */
export type RowPosition = 'only' | 'first' | 'last' | 'inner'

export const rowPlaceOf = (index: number, count: number): RowPosition =>
  count === 1 ? 'only' : index === 0 ? 'first' : index === count - 1 ? 'last' : 'inner'

const layers = (widget: WidgetTemplate, place: RowPosition) => {
  const { itemStyle, firstItemStyle, lastItemStyle, firstLastitemSeperateStyle } = widget
  const isFirst = place === 'only' || place === 'first'
  const isLast = place === 'only' || place === 'last'
  if (isOn(firstLastitemSeperateStyle)) return isFirst ? firstItemStyle : isLast ? lastItemStyle : itemStyle
  return [isFirst && firstItemStyle, isLast && lastItemStyle, itemStyle]
}

/** What a card leaves free at its right for the way to the row's actions. */
export const menuRoom = 24

const compile = (widget: WidgetTemplate, place: RowPosition, ticked: boolean, hasMenu: boolean) => {
  const { activeColor: _, ...look }: Dict = StyleSheet.flatten(layers(widget, place) as Look) ?? {}
  // Without a width of its own, and beside a tick, it has what room its margins leave.
  look.width = ticked ? undefined : widget.itemStyle?.width
  // Templates reckon with the whole window; a form on a large one is narrower.
  look.maxWidth ??= '100%'
  // Cards that stand side by side are as high as the highest.
  look.flexGrow ??= 1
  // Seen when a row's own colour makes a card of it.
  if (!look.backgroundColor) look.borderRadius ??= radius.m
  // In a browser the texts of a row can be marked and copied, though it is a button.
  if (Platform.OS === 'web') look.userSelect = 'text'
  if (hasMenu) {
    look.paddingRight = (Number(look.paddingRight ?? look.paddingHorizontal ?? look.padding) || 0) + menuRoom
  }
  if (look.width === undefined) look.alignSelf = 'stretch'
  else if (!('marginLeft' in look || 'marginRight' in look)) look.alignSelf ??= 'center'
  return StyleSheet.create({ card: look }).card
}

const known = new WeakMap<WidgetTemplate, Map<string, Look>>()

/** The card of a row. The rows of a list share a few of these. */
export const cardLook = (widget: WidgetTemplate, place: RowPosition, ticked: boolean, hasMenu: boolean): Look => {
  const key = `${place}${ticked}${hasMenu}`
  let looks = known.get(widget)
  if (!looks) known.set(widget, (looks = new Map()))
  let look = looks.get(key)
  if (!look) looks.set(key, (look = compile(widget, place, ticked, hasMenu)))
  return look
}

/** Of a style record, its colours: with any other style a row could vanish, or lie over those around it. */
const coloursOf = (style: Dict): Look | undefined => {
  const colours = Object.entries(style).filter(
    ([name, value]) => /^(background|border\w*)Color$/.test(name) && colourIn(value),
  )
  return colours.length ? Object.fromEntries(colours) : undefined
}

/** The styles of a cell that colour its texts. */
const texts: (keyof FieldMeta)[] = [
  'style',
  'stylelabel',
  'labelStyle',
  'valueStyle',
  'textStyle',
  'iconStyle',
  'monthStyle',
  'dateStyle',
]
const boxes: (keyof FieldMeta)[] = ['containerStyle', 'mainStyle', 'textContainerStyle']
/** These have their icon on a disc, beside their text. */
const onDisc = ['textIcon', 'iconLabel', 'textIconLabel']
const recoloured = new WeakMap<FieldMeta, Map<string, FieldMeta>>()

const isDark = (ground: string) => textOn(ground) === palette.card

/** The template's own ground, where the usual texts cannot be read on it. */
export const darkGround = ({ itemStyle }: WidgetTemplate): string | undefined => {
  const ground = plainColor(itemStyle?.backgroundColor)
  return ground && isDark(ground) ? ground : undefined
}

/** What a card of that look is for the texts on it. */
export const groundOf = (look: Look | undefined, { bodyStyle }: WidgetTemplate): string | undefined =>
  colorOver(look?.backgroundColor, plainColor(bodyStyle?.backgroundColor) ?? palette.ground)

/** The state's own colour hardly tints a dark card: there it is a ground for white letters. */
const withSolidState = (column: FieldMeta): FieldMeta => ({
  ...column,
  statusBodyTransparent: undefined,
  valueStatusColor: undefined,
})

const isGround = (look: Look | undefined) => !!look?.backgroundColor && look.backgroundColor !== 'transparent'

/** One of these boxes brings its own ground, for which the colours in it were chosen. */
const hasOwnGround = (column: FieldMeta) => boxes.some((key) => isGround(column[key]))

const liesOnCard = (column: FieldMeta, key: string) => {
  if (key !== 'iconStyle' || !onDisc.includes(column.rendertype ?? '')) return !hasOwnGround(column)
  return column.iconContainer?.backgroundColor === 'transparent' && !isGround(column.mainStyle)
}

const inkedFor = (ground: string, column: FieldMeta): FieldMeta => {
  if (column.statusBodyTransparent) return isDark(ground) ? withSolidState(column) : column
  const own = { ...column }
  for (const key of texts.filter((each) => liesOnCard(column, each))) {
    // Captions are grey where nothing else is said.
    const { color: given = palette.faint } = column[key] ?? {}
    const color = legible(given, ground)
    if (color !== given) own[key] = { ...column[key], color }
  }
  return own
}

/** The column as it is read on a card of that colour. What has a ground of its own keeps its look. */
export const readOn = (ground: string, column: FieldMeta): FieldMeta => {
  let known = recoloured.get(column)
  if (!known) recoloured.set(column, (known = new Map()))
  let own = known.get(ground)
  if (!own) known.set(ground, (own = inkedFor(ground, column)))
  return own
}

/** What a row's own colour makes of its card. */
export const rowColour = ({ rowcolor }: Dict, widget: WidgetTemplate, isNested: boolean): Look | undefined => {
  if (!rowcolor || (!isNested && String(widget.rowcolorBackground) === '0')) return undefined
  const alpha = isNested ? '' : (widget.itembackgroundTransparentValue ?? '')
  const look = typeof rowcolor === 'object' ? coloursOf(rowcolor) : { backgroundColor: colourIn(rowcolor) }
  // Texts of such a card stand in the same colour: at full strength it would hide them.
  const ground = look?.backgroundColor as string | undefined
  return ground ? { ...look, backgroundColor: alpha ? `${ground}${alpha}` : solid(ground) } : look
}
