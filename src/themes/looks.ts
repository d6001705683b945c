import { Colors, Fonts } from '@/core/config'
import { gutter, palette, radius, space } from '@/core/ui/look'
import type { Look } from './template'
import { F, ios } from './units'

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
export const box = (width: number, height: number, more: Look = {}): Look => ({ width, height, ...more })
export const circle = (size: number, more: Look = {}): Look => ({
  width: size,
  height: size,
  borderRadius: size,
  ...more,
})
/** The distance between cards, and between them and what stands above. */
export const gap = 10
/** A white row card: every list gives it the same corners, the same inner room and the same distance to the next. */
export const card = (more: Look = {}): Look => ({
  backgroundColor: palette.card,
  borderRadius: radius.m,
  padding: space.m,
  marginBottom: gap,
  ...more,
})
/** The grey page behind cards. */
export const page = (more: Look = {}): Look => ({
  backgroundColor: ground,
  paddingHorizontal: gutter,
  paddingTop: space.m,
  ...more,
})

/** A text that must not grow: rows of a fixed height have no room for a second line. */
export const oneLine = (size: number): Look => ({ maxHeight: F(size * 1.5) })

const tabHeight = 20
/** The small coloured tab in a card's upper right corner. It takes no room from what follows. */
export const cornerTab = (more: Look = {}): Look => ({
  backgroundColor: Colors.DEFAULT_COLOR,
  alignSelf: 'flex-end',
  maxWidth: '60%',
  height: tabHeight,
  justifyContent: 'center',
  marginTop: -space.m,
  marginRight: -space.m,
  marginBottom: space.m - tabHeight,
  paddingHorizontal: space.m,
  borderBottomLeftRadius: radius.m,
  borderTopRightRadius: radius.m,
  ...more,
})
export const cornerText = () => ink(11, 'bold', '#fff', { textAlign: 'center' })
