import { Colors, Fonts } from '@/core/config'
import { gutter, palette, radius, space, touch } from '@/core/ui/look'
import { cell, right } from './slots'
import type { Look, TemplateField, WidgetTemplate } from './template'
import { F, ios, W } from './units'

const faces = {
  regular: Fonts.nunito,
  medium: Fonts.nunitoMedium,
  bold: Fonts.nunitoBold,
  extraBold: Fonts.nunitoExtraBold,
  roboto: Fonts.roboto,
  robotoMedium: Fonts.robotoMedium,
  robotoBold: Fonts.robotoBold,
}

/** The greys of all templates are those of the app around them. */
export const dark = palette.ink
export const grey = palette.faint
export const ground = palette.ground
export const rule = palette.line

/** A text look: size, face, colour. */
export const ink = (size: number, face: keyof typeof faces, color: string, more: Look = {}): Look => ({
  fontSize: F(size),
  fontFamily: faces[face],
  ...(ios && face === 'bold' && { fontWeight: '700' }),
  color,
  ...more,
})
/** The name of a row: what does not fit into two lines is cut. */
export const heading = () => ink(16, 'bold', dark, { lineHeight: F(20), maxHeight: F(40) })
export const box = (width: number, height: number, more: Look = {}): Look => ({ width, height, ...more })
export const circle = (size: number, more: Look = {}): Look => ({
  width: size,
  height: size,
  borderRadius: size,
  ...more,
})
/** The distance between cards, and between them and what stands above. */
const gap = 10
/** A white row card: every list gives it the same corners, the same inner room and the same distance to the next. */
export const card = (more: Look = {}): Look => ({
  backgroundColor: palette.card,
  borderRadius: radius.m,
  padding: space.m,
  marginBottom: gap,
  minHeight: touch,
  ...more,
})
/** The grey page behind cards. */
export const page = (more: Look = {}): Look => ({
  backgroundColor: ground,
  paddingHorizontal: gutter,
  paddingTop: space.m,
  ...more,
})

/** A page of such cards. */
export const cards = (more?: Look) => ({ bodyStyle: page(more), itemStyle: card() })

/** Rows parted by a hairline. The colour of a row shows on both sides of its texts. */
export const hairlines = (): Pick<WidgetTemplate, 'bodyStyle' | 'titleStyle' | 'itemStyle'> => ({
  bodyStyle: page({ backgroundColor: palette.card, paddingHorizontal: gutter - space.s }),
  titleStyle: { marginLeft: space.s },
  itemStyle: {
    backgroundColor: palette.card,
    borderBottomWidth: 1,
    borderBottomColor: rule,
    padding: space.s,
    paddingVertical: space.m,
    minHeight: touch,
  },
})

/** A text that must not grow: rows of a fixed height have no room for a second line. */
export const oneLine = (size: number): Look => ({ maxHeight: F(size * 1.5) })

/** A small text behind the icon that its column names, one of some that follow each other. */
export const detail = (position: number, { style, iconStyle, ...more }: TemplateField = {}): TemplateField =>
  cell(position, 'text/text', {
    itemWidth: 'auto',
    containerStyle: { flexDirection: 'row', alignItems: 'center', marginTop: space.xs, marginRight: space.m },
    iconStyle: { color: grey, fontSize: F(12), marginRight: W(6), ...iconStyle },
    style: ink(13, 'regular', grey, { ...oneLine(13), ...style }),
    ...more,
  })

/** Rows that the app leads on from. */
export const chevron = (position: number) =>
  right(position, 'image/icon', {
    iconname: 'chevron-right',
    style: { fontSize: F(14), color: grey },
  })

const tabHeight = 20
/** The small coloured tab in a card's upper right corner. What follows begins below it. */
export const cornerTab = (more: Look = {}): Look => ({
  backgroundColor: Colors.DEFAULT_COLOR,
  alignSelf: 'flex-end',
  maxWidth: '60%',
  minHeight: tabHeight,
  maxHeight: tabHeight,
  justifyContent: 'center',
  marginTop: -space.m,
  marginRight: -space.m,
  paddingHorizontal: space.m,
  borderBottomLeftRadius: radius.m,
  borderTopRightRadius: radius.m,
  ...more,
})
export const cornerText = () => ink(11, 'bold', '#fff', { textAlign: 'center' })
