import { gutter, palette, radius, space } from '@/core/ui/look'
import { bandFigure, glassChoice } from '../bandFields'
import {
  accentInk,
  dark,
  grey,
  ground,
  half,
  ink,
  note,
  onBand,
  oneLine,
  ownHeader,
  picturedBand,
  spacedField,
} from '../looks'
import { form, slot } from '../slots'
import type { Look, TemplateField } from '../template'
import { F, H, SH, SW, W } from '../units'

/** Three to a line, with the same distance between them and none at the edges of the page. */
const third = (at: number): TemplateField => ({
  columnwidth: '33.33333',
  viewStyle: { paddingLeft: (at * space.s) / 3, paddingRight: ((2 - at) * space.s) / 3 },
})

/** The upper half of a time's card: when it was planned. */
const planned = (position: number, at: number, backgroundColor: string, color: string = grey): TemplateField =>
  slot(position, 'label/string', {
    ...third(at),
    defaultdata: '--',
    mainStyle: {
      backgroundColor,
      borderTopLeftRadius: radius.m,
      borderTopRightRadius: radius.m,
      padding: space.m,
      paddingBottom: space.xs + radius.m,
      marginTop: space.l,
    },
    stylelabel: ink(11, 'regular', color, { textAlign: 'right', ...oneLine(11) }),
    style: ink(15, 'medium', color, { textAlign: 'right', ...oneLine(15) }),
  })
/** The lower half: when it was registered. Without an upper one it is a card of its own; else that fills its corners. */
const registered = (position: number, at: number, backgroundColor: string, color: string = dark): TemplateField =>
  slot(position, 'label/string', {
    ...third(at),
    defaultdata: '--',
    mainStyle: {
      backgroundColor,
      borderRadius: radius.m,
      padding: space.m,
      paddingTop: space.s,
      marginTop: -radius.m,
    },
    stylelabel: ink(11, 'medium', color, oneLine(11)),
    style: ink(24, 'medium', color, { lineHeight: F(30), ...oneLine(24) }),
  })

/** A map from edge to edge. What follows lies over its lower edge as far as `overlap` says. */
const wideMap = (position: number, height: number, keys: TemplateField = { mapGradient: true }, overlap = 0) =>
  slot(position, 'coordinate/map', {
    containerStyle: { height, borderRadius: 0 },
    viewStyle: { width: SW(100), marginLeft: -gutter, marginTop: space.l, marginBottom: -overlap },
    ...keys,
  })

/** A round button, for which the map leaves room. */
const checkButton = (position: number, size: number, keys: TemplateField = {}) =>
  slot(position, 'button/circle', {
    containerStyle: { width: W(size), height: W(size), borderRadius: W(size) },
    viewStyle: { marginVertical: space.xl, zIndex: 1, pointerEvents: 'box-none' },
    ...keys,
  })

/** What the two screens for coming and leaving share: the date and the place on a band, the times, and the map. */
const attendance = (button: number): TemplateField[] => [
  picturedBand('/imageBackground'),
  slot(2, 'label/currentDateText', { columnwidth: '100' }),
  slot(3, 'label/textIcon', {
    mainStyle: { alignItems: 'center', paddingBottom: space.m },
    iconContainer: { width: W(14), height: W(16), backgroundColor: 'transparent' },
    iconStyle: { color: onBand(13).color, fontSize: F(13) },
    textContainerStyle: { marginLeft: space.s },
    textStyle: onBand(14, 'medium', { lineHeight: F(19) }),
  }),
  ...[4, 5, 6].map((position, at) => planned(position, at, ground)),
  ...[7, 8, 9].map((position, at) => registered(position, at, ground)),
  wideMap(10, SH(56), { mapGradient: true }, W(button) + 2 * space.xl),
]
const atWork = () => ({
  ...ownHeader(),
  bandUntil: 3,
  bodyStyle: { paddingHorizontal: gutter, backgroundColor: palette.card },
})

/** Colours that tell three figures apart, each from light to dark; white can be read on them. */
const threeColours = [
  ['#6C82E0', '#4A50C4'],
  ['#E0664A', '#C3402F'],
  ['#2C9C95', '#1D7A80'],
]

const timeColours = ['#6558D3', '#1D7A80', '#C3402F']

/** Figures on coloured tiles. */
const tiles = () =>
  threeColours.map((gradientColors, at) =>
    slot(at + 1, 'text/gradientIconLabelText', {
      ...third(at),
      gradientColors,
      mainStyle: { borderRadius: radius.m, minHeight: W(116), padding: space.m },
      containerStyle: { flex: 1 },
      iconStyle: { color: 'rgba(255, 255, 255, 0.85)', fontSize: F(24), alignSelf: 'flex-end' },
      labelstyle: ink(12, 'bold', '#fff', { lineHeight: F(16), marginTop: 'auto' }),
      style: ink(24, 'extraBold', '#fff', { lineHeight: F(30) }),
    }),
  )

/** A part of the day's cards, which are put together from values of known heights. */
const piece = (position: number, columnwidth: `${number}`, height: number, look: Look, keys: TemplateField = {}) => {
  const { marginTop, marginLeft, paddingRight, ...box } = look
  return slot(position, 'text/string', {
    columnwidth,
    defaultdata: '00:00',
    valueLength: 5,
    viewStyle: { height, marginTop, marginLeft, paddingRight },
    mainStyle: { height, backgroundColor: palette.card, paddingHorizontal: space.m, ...box },
    ...keys,
  })
}
const topCorners: Look = { borderTopLeftRadius: radius.m, borderTopRightRadius: radius.m }
const bottomCorners: Look = { borderBottomLeftRadius: radius.m, borderBottomRightRadius: radius.m }
const plannedTime = (): TemplateField => ({
  stylelabel: ink(11, 'robotoMedium', grey, { textAlign: 'right', ...oneLine(11) }),
  style: ink(17, 'robotoBold', grey, { textAlign: 'right', ...oneLine(17) }),
})
const countedTime = (): TemplateField => ({
  stylelabel: ink(12, 'robotoMedium', dark, oneLine(12)),
  style: ink(26, 'robotoBold', dark, oneLine(26)),
})

/** Coming to work and leaving it, and where. */
export const attendanceForms = () => ({
  /** One round button over the map. */
  TimeAttendance: form(['BP_theme4', 'BP_theme8'], atWork(), [
    ...attendance(120),
    checkButton(11, 120),
    slot(12, 'coordinate/marker'),
  ]),

  /** Two of them: coming and leaving. */
  BPtheme72: form('BP_theme72', atWork(), [
    ...attendance(110),
    checkButton(11, 110, { columnwidth: '50' }),
    checkButton(12, 110, { columnwidth: '50' }),
    slot(13, 'coordinate/marker'),
  ]),

  /** One's own attendance: a day of the week, and its three times. */
  MyAttendance: form(
    'BP_theme33',
    {
      ...ownHeader(),
      bandUntil: 5,
      bodyStyle: { paddingHorizontal: gutter, backgroundColor: ground },
      lookupStyle: {
        pressType: 'dropDown',
        activeStyle: { backgroundColor: palette.card, borderRadius: radius.m },
        inActiveStyle: { borderRadius: radius.m },
        activeTextStyle: ink(14, 'bold', accentInk()),
        inActiveTextStyle: ink(14, 'bold', dark),
      },
    },
    [
      picturedBand(),
      slot(2, '/weekCalendarList', { containerStyle: { padding: 0 } }),
      ...[3, 4, 5].map((position) =>
        slot(position, 'text/string', {
          ...bandFigure(30),
          columnwidth: '33.33333',
          defaultdata: '00:00',
          mainStyle: {
            alignItems: 'center',
            ...(position < 5 && { borderRightWidth: 1, borderRightColor: 'rgba(255, 255, 255, 0.3)' }),
          },
          viewStyle: { marginTop: space.l, marginBottom: space.xl },
        }),
      ),
    ],
  ),

  /** Two choices on a band, what they come to, and the map of it. */
  BPtheme90: form('BP_theme90', { bandUntil: 3, bodyStyle: { paddingHorizontal: gutter, backgroundColor: '#fff' } }, [
    picturedBand('/imageBackground'),
    half(2, 'picker', 'left', { ...glassChoice(), viewStyle: { paddingTop: space.m, marginBottom: space.xl } }),
    half(3, 'picker', 'right', { ...glassChoice(), viewStyle: { paddingTop: space.m, marginBottom: space.xl } }),
    slot(4, 'text/string', {
      columnwidth: '50',
      viewStyle: { marginTop: space.l },
      mainStyle: {
        padding: space.m,
        backgroundColor: ground,
        borderTopLeftRadius: radius.m,
        borderBottomLeftRadius: radius.m,
      },
      stylelabel: ink(13, 'regular', grey, oneLine(13)),
      style: ink(26, 'extraBold', dark, oneLine(26)),
    }),
    slot(5, 'text/string', {
      columnwidth: '50',
      viewStyle: { marginTop: space.l },
      mainStyle: {
        padding: space.m,
        alignItems: 'flex-end',
        backgroundColor: ground,
        borderTopRightRadius: radius.m,
        borderBottomRightRadius: radius.m,
      },
      stylelabel: ink(13, 'regular', grey, oneLine(13)),
      style: ink(26, 'extraBold', palette.soft, oneLine(26)),
    }),
    wideMap(6, SH(56)),
  ]),

  /** Three times in three colours above a map. */
  BPtheme96: form('BP_theme96', { bodyStyle: { paddingHorizontal: gutter, backgroundColor: ground } }, [
    ...timeColours.map((color, at) => planned(at + 1, at, color, '#fff')),
    ...timeColours.map((color, at) => registered(at + 4, at, color, '#fff')),
    wideMap(7, H(350)),
  ]),

  BPtheme95: form(
    'BP_theme95',
    { bodyStyle: { paddingHorizontal: gutter, paddingVertical: gutter, backgroundColor: '#fff' } },
    tiles(),
  ),
  /** The same above a map. */
  BPtheme100: form(
    'BP_theme100',
    { bodyStyle: { paddingHorizontal: gutter, paddingVertical: gutter, backgroundColor: '#fff' } },
    [...tiles(), wideMap(4, H(334), {})],
  ),

  /** A day in figures: times around a ring at the left, two more cards of times at the right. */
  BPtheme115: form(
    'BP_theme115',
    { bodyStyle: { paddingHorizontal: gutter, paddingTop: H(20), backgroundColor: ground } },
    [
      spacedField(1, 'text/text', {
        columnwidth: '60',
        defaultdata: 'Огноо',
        style: note({ fontFamily: ink(14, 'roboto', grey).fontFamily }),
        containerStyle: { minHeight: 44, justifyContent: 'center' },
        viewStyle: { marginBottom: space.xs },
      }),
      spacedField(2, 'text/touchableText', {
        columnwidth: '40',
        defaultdata: 'Бүгдийг харах',
        style: ink(14, 'robotoBold', accentInk(), { textAlign: 'right' }),
        containerStyle: { minHeight: 44, justifyContent: 'center' },
        viewStyle: { marginBottom: space.xs },
      }),
      piece(3, '54', 56, { ...topCorners, paddingTop: space.m, paddingRight: space.m }, plannedTime()),
      piece(4, '46', 56, { ...topCorners, paddingTop: space.m }, plannedTime()),
      slot(5, 'chart/circleChartInsideValue', {
        columnwidth: '54',
        width: 148,
        height: 156,
        radius: 66,
        strokeWidth: 16,
        showPercent: '1',
        labelShow: '0',
        valueStyle: ink(30, 'robotoBold', dark, { lineHeight: F(36) }),
        containerStyles: { alignItems: 'center', backgroundColor: palette.card },
        viewStyle: { height: 156, paddingRight: space.m },
      }),
      piece(
        6,
        '33',
        76,
        { borderBottomLeftRadius: radius.m, justifyContent: 'flex-end', paddingBottom: space.m },
        {
          ...countedTime(),
        },
      ),
      slot(7, 'text/text', {
        columnwidth: '13',
        defaultdata: '0',
        style: ink(16, 'robotoBold', palette.warning, { textAlign: 'right', ...oneLine(16) }),
        containerStyle: {
          height: 76,
          justifyContent: 'flex-end',
          paddingRight: space.m,
          paddingBottom: 16,
          backgroundColor: palette.card,
          borderBottomRightRadius: radius.m,
        },
        viewStyle: { height: 76 },
      }),
      piece(8, '54', 76, { ...bottomCorners, paddingRight: space.m, paddingTop: space.m }, countedTime()),
      piece(9, '46', 56, { ...topCorners, marginTop: -68, paddingTop: space.m }, plannedTime()),
      piece(
        10,
        '46',
        88,
        { ...bottomCorners, marginTop: -88, marginLeft: '54%', justifyContent: 'flex-end', paddingBottom: space.m },
        countedTime(),
      ),
    ],
  ),

  /** Choosing a place. */
  BPtheme117: form('BP_theme117', { bodyStyle: { paddingHorizontal: gutter, paddingTop: space.l } }, [
    spacedField(1, 'coordinate/choose'),
  ]),
})
