/*
 * What templates look like. A template says which words of its rows or fields stand where; how they look is agreed on here,
 * so that 260 of them are one app:
 *
 * - Distances are `space` (4 8 12 16 24 32), corners `radius` (6 10 16), colours `palette`; what a company may colour is
 *   `Colors.DEFAULT_COLOR`, and on its gradient texts are `barInk()`. Read colours and sizes inside a family's function.
 * - Texts: `heading()` names a row, `note()` says more, `detail(position)` is a note behind its icon, `amount()` a figure
 *   at the right, `plainValue()` whatever else is read. No other sizes without a reason.
 * - Pages of a list: `cards()`, `raisedCards()`, `hairlines()`, `tiles()` side by side, `strip(width)` sideways, `slides(width)` a carousel.
 * - Parts of a row: `portrait`, `photo`, `chevron`, `stateBar`, `stateChip`, `stateRoom` around a "title", `cornerTab` with `cornerText`, `iconText`, and
 *   `dated()` for a date at the left. Over a picture: `background` with `backgroundImageGradient: '1'` and white texts.
 * - Forms: `band` behind the fields up to `bandUntil` grows with them; texts on it are `onBand`, a form with a title bar of
 *   its own is `ownHeader()`. `cover` is a picture as wide as the page, `person` a portrait beside two lines. `spacedField` and
 *   `half` leave a distance to the next, `figure` is a value under its caption, `anyField` dresses a field of whatever kind.
 *   Fields without a slot keep their distance by themselves.
 * - No fixed height around a text: give pictures a size, texts `maxHeight` where a card has to stay small. Pictures need
 *   an `errorimage`. A map, a calendar, seats and time tables are drawn by the list kind that `type` names.
 * - Look at it: `#showcase/templates/NAME` with records, without any, and with far too long ones. Believable records for
 *   it stand in `showcase/contents`.
 */
import { Colors, Fonts } from '@/core/config'
import { barInk, gutter, palette, radius, readable, solid, space, textOn, touch } from '@/core/ui/look'
import { cell, type Kind, left, right, slot, view } from './slots'
import type { Look, TabStyle, TemplateField, WidgetTemplate } from './template'
import { F, H, ios, SH, SW, W } from './units'

const faces = {
  regular: Fonts.nunito,
  medium: Fonts.nunitoMedium,
  bold: Fonts.nunitoBold,
  extraBold: Fonts.nunitoExtraBold,
  roboto: Fonts.roboto,
  robotoMedium: Fonts.robotoMedium,
  robotoBold: Fonts.robotoBold,
}

/** The company's colour as a ground, the same as that of a text, and what is read on such a ground. */
export const accent = () => solid(Colors.DEFAULT_COLOR)
export const accentInk = () => readable(Colors.DEFAULT_COLOR)
export const onAccent = () => textOn(Colors.DEFAULT_COLOR)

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
/** What says more about it. */
export const note = (more: Look = {}) => ink(13, 'regular', grey, { lineHeight: F(18), ...more })
/** A value as such. */
export const plainValue = (more: Look = {}) => ink(14, 'medium', dark, more)
/** A figure that ends at the right edge. */
export const amount = (more: Look = {}) => ink(16, 'bold', dark, { textAlign: 'right', ...more })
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

/** White cards on a white page: their shadow sets them apart. */
export const raisedCards = (): Pick<WidgetTemplate, 'bodyStyle' | 'itemStyle'> => ({
  bodyStyle: page({ backgroundColor: palette.card }),
  itemStyle: card({ boxShadow: '0 1px 5px rgba(31, 41, 51, 0.22)' }),
})

/** Cards side by side: as many to a line as `colWidth` leaves room for. */
export const tiles = (): Pick<WidgetTemplate, 'bodyStyle' | 'itemStyle'> => ({
  bodyStyle: page({ paddingHorizontal: gutter - gap / 2 }),
  itemStyle: card({ marginHorizontal: gap / 2 }),
})
/** Cards in a line that scrolls sideways. */
export const strip = (
  width: number,
  more: Look = {},
): Pick<WidgetTemplate, 'horizontal' | 'bodyStyle' | 'itemStyle'> => ({
  horizontal: true,
  bodyStyle: page({ paddingBottom: space.m }),
  itemStyle: card({ width: W(width), marginRight: gap, ...more }),
})
/** A carousel whose cards show the edge of the next one. */
export const slides = (width: number, more: Look = {}): WidgetTemplate => ({
  itemWidth: W(width + gap),
  inactiveSlideScale: 1,
  inactiveSlideOpacity: 1,
  activeSlideAlignment: 'start',
  bodyStyle: page(),
  itemStyle: card({ width: W(width), ...more }),
})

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

/** Whom a row is about, before its texts. */
export const portrait = (position: number, size = 40, keys: TemplateField = {}, kind: Kind = 'image/avatar') =>
  left(position, kind, { style: circle(W(size)), containerStyle: { marginRight: space.m }, ...keys })
/** What a row is about, before its texts. */
export const photo = (position: number, width: number, height = width, keys: TemplateField = {}) =>
  left(position, 'image/image', {
    errorimage: 'defaultimage',
    style: box(W(width), W(height), { borderRadius: radius.s }),
    containerStyle: { marginRight: space.m, alignSelf: 'flex-start' },
    ...keys,
  })

/** A small text behind an icon of the template's choice. */
export const iconText = (position: number, iconname?: string, keys: TemplateField = {}) =>
  cell(position, '/textIcon', {
    iconname,
    itemWidth: 'auto',
    mainStyle: { marginTop: space.xs, marginRight: space.m },
    iconStyle: { color: grey, fontSize: F(12) },
    iconContainer: box(W(14), W(16), { backgroundColor: 'transparent' }),
    textContainerStyle: { marginLeft: space.xs },
    textStyle: ink(13, 'regular', grey, oneLine(13)),
    ...keys,
  })

/** A bar in the colour of the row's state, along its left edge. */
export const stateBar = (position: number, backgroundColor: string) =>
  left(position, 'empty', {
    containerStyle: { width: 3, alignSelf: 'stretch', marginRight: space.m, borderRadius: 2, backgroundColor },
  })
/** A state in its own colour, on a light ground of the same. */
export const stateChip = (position: number, keys: TemplateField = {}) =>
  cell(position, '/title', {
    itemWidth: 'auto',
    statusBodyTransparent: '26',
    valueStatusColor: true,
    containerStyle: {
      alignSelf: 'flex-end',
      borderRadius: radius.round,
      paddingHorizontal: space.m,
      paddingVertical: space.xs,
      backgroundColor: palette.fill,
    },
    style: ink(12, 'bold', dark),
    ...keys,
  })

/** Room around the text of a "title", for when the row's state colours it. */
export const stateRoom = (more: Look = {}): Look => ({
  alignSelf: 'flex-start',
  maxWidth: '100%',
  borderRadius: 4,
  paddingHorizontal: 6,
  marginLeft: -6,
  ...more,
})

/** The date at the left of a row, with a line between it and the rest. */
export const dated = (): Look => ({
  borderRightWidth: 1,
  borderRightColor: rule,
  paddingRight: space.m,
  marginRight: space.m,
  minWidth: W(70),
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
})

/** White buttons under a row, pushed to its right half. */
export const rowButtons = (): TemplateField[] => [
  view('button/DVBottomButton', {
    side: 'bottom',
    containerStyle: {
      backgroundColor: palette.card,
      boxShadow: '0 1px 3px rgba(0, 0, 0, 0.15)',
      height: SH(3),
      flexDirection: 'row',
      justifyContent: 'space-evenly',
      alignItems: 'center',
      marginRight: SW(2),
      paddingHorizontal: SW(2),
      marginTop: space.m,
      marginLeft: '40%',
    },
    iconStyle: { fontSize: F(15), marginRight: SW(1) },
  }),
]

/** Rows that the app leads on from. */
export const chevron = (position: number) =>
  right(position, 'image/icon', {
    iconname: 'chevron-right',
    style: { fontSize: F(14), color: grey },
  })

const tabHeight = 20
/** The small coloured tab in a card's upper right corner. What follows begins below it. */
export const cornerTab = (more: Look = {}): Look => ({
  backgroundColor: accent(),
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
export const cornerText = (backgroundColor: string = Colors.DEFAULT_COLOR) =>
  ink(11, 'bold', textOn(backgroundColor), { textAlign: 'center' })

/** A form's own header takes the place of the app's. */
export const ownHeader = (): WidgetTemplate => ({
  headerShow: '0',
  headerGradient: true,
  refreshOnBack: '1',
  customHeader: { title: 'configTitle', leftIcon: 'back' },
})
/**
 * The company's gradient, or a picture, behind the fields up to the one that the template's `bandUntil` names. The form lets
 * it begin behind a title of its own.
 */
export const band = (position: number, keys: TemplateField = {}, kind: Kind = 'image/gradientHeader') =>
  slot(position, kind, {
    viewStyle: { position: 'absolute', top: 0, bottom: 0, left: 0, right: 0 },
    style: { width: '100%', height: '100%' },
    ...keys,
  })
/** The same with the field's own picture, where it has one. */
export const picturedBand = (kind: Kind = 'image/imageBackground') =>
  band(1, { errorimage: 'headerGradient', backgroundImageGradient: '1' }, kind)
/** A text on it, white as long as the company's colours let that be read. */
export const onBand = (size: number, face: keyof typeof faces = 'regular', more: Look = {}) =>
  ink(size, face, barInk(), more)

/** A field with a distance to what follows. */
export const spacedField = (position: number, kind: Kind, { viewStyle, ...keys }: TemplateField = {}) =>
  slot(position, kind, { viewStyle: { marginBottom: space.l, ...viewStyle }, ...keys })
/** Two of them share a line. */
export const half = (
  position: number,
  kind: Kind,
  side: 'left' | 'right',
  { viewStyle, ...keys }: TemplateField = {},
) =>
  spacedField(position, kind, {
    columnwidth: '50',
    viewStyle: { ...(side === 'left' ? { paddingRight: 6 } : { paddingLeft: 6 }), ...viewStyle },
    ...keys,
  })

/** A value on a light ground, under its caption. */
export const figure = (): TemplateField => ({
  mainStyle: { padding: space.m, borderRadius: radius.m, backgroundColor: ground, minHeight: W(64) },
  stylelabel: ink(12, 'regular', grey, { lineHeight: F(16) }),
  style: ink(16, 'bold', dark, { lineHeight: F(20) }),
})

/** Looks for a field of whatever kind: its box and text in one record, and its name. */
export const anyField = (style: Look, label: Look): TemplateField => ({
  style,
  placeholderStyle: { color: style.color },
  inputLabelStyle: label,
  labelStyle: label,
})

/** A picture as wide as the page. */
export const cover = (position: number, kind: Kind, height: number, keys: TemplateField = {}) =>
  slot(position, kind, {
    resizeMode: 'cover',
    style: { width: SW(100), height: H(height), borderRadius: 0 },
    viewStyle: { width: SW(100), marginLeft: -gutter },
    ...keys,
  })

/** Somebody beside a name and a line below it: the portrait takes no height from them. */
export const person = (position: number, size: number, keys: TemplateField = {}) =>
  slot(position, 'image/image', {
    errorimage: 'avatar',
    columnwidth: '16',
    viewStyle: { height: 0, zIndex: 1 },
    style: circle(W(size), { borderWidth: 2, borderColor: '#fff' }),
    ...keys,
  })

/** Groups as tiles with their icon above their name. */
export const iconTabs = (): TabStyle => ({
  type: 'iconTextTab',
  tabItemStyle: { width: W(85) },
  activeTextStyle: ink(12, 'bold', accentInk()),
  inActiveTextStyle: ink(12, 'medium', grey),
  activeIconContainerStyle: { ...box(W(56), W(56)), backgroundColor: accent() },
  inActiveIconContainerStyle: { ...box(W(56), W(56)), backgroundColor: palette.fill },
  activeIconStyle: { color: onAccent() },
  inActiveIconStyle: { color: grey },
})
