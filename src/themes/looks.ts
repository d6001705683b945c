import { Colors, Fonts } from '@/core/config'
import type { Look } from './template'
import { F, H, ios } from './units'

const faces = {
  regular: Fonts.nunito,
  medium: Fonts.nunitoMedium,
  bold: Fonts.nunitoBold,
  extraBold: Fonts.nunitoExtraBold,
  roboto: Fonts.roboto,
  robotoMedium: Fonts.robotoMedium,
  robotoBold: Fonts.robotoBold,
}

export const dark = '#585858'
export const grey = '#a0a0a0'
export const ground = '#f2f2f2'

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
/** A white row card; the usual 10 of corner radius. */
export const card = (more: Look): Look => ({ backgroundColor: '#fff', borderRadius: 10, ...more })
/** The grey page behind cards. */
export const page = (more: Look = {}): Look => ({ backgroundColor: ground, paddingHorizontal: 20, ...more })

/** A text that must not grow: rows of a fixed height have no room for a second line. */
export const oneLine = (size: number): Look => ({ maxHeight: F(size * 1.5) })

/** The small coloured tab in a card's upper right corner; the card has to be as much padded. */
export const cornerTab = (more: Look = {}): Look => ({
  backgroundColor: Colors.DEFAULT_COLOR,
  maxWidth: '100%',
  maxHeight: F(20),
  borderBottomLeftRadius: 10,
  borderTopRightRadius: 10,
  ...more,
})
/** The same for a card that is padded by 15 and 10; it takes no room from what follows. */
export const cornerTabOver = (more: Look = {}): Look =>
  cornerTab({
    alignSelf: 'flex-end',
    minHeight: F(18),
    marginRight: -H(15),
    marginTop: -H(10),
    marginBottom: H(10) - F(18),
    paddingHorizontal: 10,
    paddingVertical: 2,
    ...more,
  })
