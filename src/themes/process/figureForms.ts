/*
 * Builds the page templates for charts, timers and figures. Each passes through form with a theme
 * string, the settings of the whole page and a list of fields, and each field carries its
 * position, the kind that draws it and its styles. Column widths are shares of a line: in
 * BPtheme76 the first two fields take 70 and 30, then 17 + 33 + 17 + 33 make another 100.
 * ringAndFigure uses up two positions, ring and ring + 1, so the calls with 3 and 5 fill 3 to 6,
 * and one more pair would have to start at 7.
 */
import { palette, radius, readable, space } from '@/core/ui/look'
import { dark, grey, ground, half, ink, note, person, spacedField } from '../looks'
import { form, slot } from '../slots'
import type { Look } from '../template'
import { F, H, W } from '../units'

/**
 * The inset of the page body at the left and the right. It names no background, so AllCharts can
 * add a transparent one and BPtheme87 the ground colour. Both spread it first and write their own
 * keys after it, because in a spread the later key wins. The number is the same 20 that card uses
 * as its outer margin, so the edge of a card lines up with the fields of a page that has this
 * inset; change the two together. The object is made once for the module, so extend it by
 * spreading and don't write to it.
 */
const sides: Look = { paddingHorizontal: 20 }
/**
 * The same inset on the card colour, for pages whose fields lie straight on the body. BPtheme86
 * and BPtheme88 hand over this very object, so a key added here reaches both, while BPtheme89
 * spreads it to put H(72) above the ring. The inset also sets the width that the percentages in
 * BPtheme86 divide: person, name and button take 18 + 54 + 28 = 100, and the description in field
 * 6 starts with a left padding of 18% to stand under the name. A new width for the person needs
 * the same number in that padding.
 */
const white: Look = { ...sides, backgroundColor: palette.card }
/** A card of its own on a page. */
const card: Look = {
  marginHorizontal: 20,
  padding: space.l,
  borderRadius: radius.m,
  backgroundColor: palette.card,
}

/** A small ring with its figure in it, and beside it what it measures. */
const ringAndFigure = (ring: number) => [
  slot(ring, 'chart/circleChartInsideValue', {
    defaultdata: '0',
    columnwidth: '17',
    labelShow: '0',
    strokeWidth: 4,
    width: W(44),
    height: W(44),
    radius: W(20),
    valueStyle: ink(11, 'bold', palette.soft),
  }),
  slot(ring + 1, 'text/string', {
    defaultdata: '0',
    columnwidth: '33',
    stylelabel: ink(13, 'regular', grey, { lineHeight: F(18) }),
    style: ink(16, 'bold', dark, { lineHeight: F(22) }),
    viewStyle: { paddingLeft: space.s, paddingRight: space.xs },
  }),
]

/** Charts, timers and figures. */
export const figureForms = () => ({
  /** One chart of each kind. */
  AllCharts: form('BP_theme14', { bodyStyle: { ...sides, backgroundColor: 'transparent' } }, [
    spacedField(1, 'chart/circleChartInsideValue', { containerStyles: { alignItems: 'center' } }),
    spacedField(2, 'chart/line'),
    spacedField(3, 'chart/progressLine'),
    spacedField(4, 'chart/bezierLineChart'),
    spacedField(6, 'chart/pieChart'),
    spacedField(7, 'chart/contributionGraph'),
    spacedField(8, 'chart/circleChartBottomValue'),
  ]),

  /** A large figure with its change, and two shares of it. */
  BPtheme76: form('BP_theme76', { bodyStyle: card }, [
    spacedField(1, 'text/string', {
      defaultdata: '0',
      columnwidth: '70',
      stylelabel: ink(15, 'bold', palette.soft, { lineHeight: F(20) }),
      style: ink(24, 'bold', dark, { lineHeight: F(30) }),
    }),
    spacedField(2, 'text/text', {
      defaultdata: '0',
      columnwidth: '30',
      style: ink(13, 'bold', palette.success),
      containerStyle: {
        alignSelf: 'flex-end',
        maxWidth: '100%',
        paddingHorizontal: space.s,
        paddingVertical: space.xs,
        borderRadius: radius.s,
        backgroundColor: '#36C09A1F',
      },
    }),
    ...ringAndFigure(3),
    ...ringAndFigure(5),
  ]),

  /** How far something is, and who works on it. */
  BPtheme86: form('BP_theme86', { bodyStyle: white }, [
    spacedField(1, 'chart/progressLine2', {
      mainStyle: { marginTop: space.l },
      labelStyle: ink(13, 'bold', dark),
      valueStyle: ink(13, 'bold', dark),
    }),
    spacedField(2, '/string', {
      stylelabel: ink(15, 'extraBold', dark, { lineHeight: F(22) }),
      style: ink(15, 'regular', dark, { lineHeight: F(22) }),
      viewStyle: { marginBottom: space.xl },
    }),
    person(3, 48, { datatype: 'file', columnwidth: '18' }),
    slot(4, 'text/text', {
      columnwidth: '54',
      style: ink(15, 'extraBold', dark, { lineHeight: F(20) }),
      viewStyle: { paddingTop: space.xs, minHeight: F(24) },
    }),
    slot(5, 'button/textButton', {
      columnwidth: '28',
      containerStyle: { alignItems: 'flex-end', paddingHorizontal: 0 },
      textStyle: ink(13, 'bold', '#2B6CB0', { textAlign: 'right' }),
      viewStyle: { height: 0, top: -space.s, zIndex: 1 },
    }),
    spacedField(6, '/description', { style: note(), viewStyle: { paddingLeft: '18%', minHeight: W(28) } }),
  ]),

  /** Three things to know, and two ways to go on. */
  BPtheme87: form('BP_theme87', { bodyStyle: { ...sides, backgroundColor: ground, paddingTop: space.l } }, [
    ...[1, 2, 3].map((position) =>
      spacedField(position, 'text/textIconLabel', {
        iconColor: '#3F6FD1',
        iconContainer: { backgroundColor: palette.card },
        mainStyle: { minHeight: W(56), padding: space.m, borderRadius: radius.m, backgroundColor: palette.card },
        labelStyle: ink(13, 'regular', grey, { lineHeight: F(18) }),
        valueStyle: ink(15, 'bold', dark, { lineHeight: F(20) }),
        viewStyle: { marginBottom: space.m },
      }),
    ),
    half(4, 'button/button', 'left', {
      containerStyle: { borderWidth: 1, borderColor: '#3F6FD1', backgroundColor: ground },
      textStyle: ink(15, 'bold', readable('#3F6FD1')),
      viewStyle: { marginTop: space.xl },
    }),
    half(5, 'button/button', 'right', {
      containerStyle: { borderWidth: 1, borderColor: '#3F6FD1', backgroundColor: '#3F6FD1' },
      textStyle: ink(15, 'bold', '#fff'),
      viewStyle: { marginTop: space.xl },
    }),
  ]),

  /** The time that is left, as a bar. */
  BPtheme88: form('BP_theme88', { bodyStyle: white }, [spacedField(1, 'timer/gradientLineTimer')]),
  /** The same as a ring. */
  BPtheme89: form(
    'BP_theme89',
    { saveButtonStyle: { containerStyle: { marginTop: space.xxl } }, bodyStyle: { ...white, paddingTop: H(72) } },
    [spacedField(1, 'timer/circleTimer')],
  ),

  /** Three shares, and what they can be switched to. */
  BPtheme116: form('BP_theme116', { renderNoPositionFields: '0', bodyStyle: { ...card, marginVertical: space.l } }, [
    ...[1, 2].map((position) =>
      half(position, 'button/button', position === 1 ? 'left' : 'right', {
        containerStyle: { backgroundColor: palette.fill },
        textStyle: ink(14, 'bold', dark),
      }),
    ),
    ...[3, 4, 5].map((position) =>
      slot(position, 'chart/circleChartInsideValue', {
        columnwidth: '33.33',
        showPercent: '1',
        width: W(96),
        height: W(96),
        radius: W(44),
        strokeWidth: 6,
        valueStyle: ink(18, 'bold', dark),
        containerStyles: { alignItems: 'center' },
      }),
    ),
  ]),
})
