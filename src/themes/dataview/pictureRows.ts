import { gutter, palette, space, touch } from '@/core/ui/look'
import {
  accent,
  amount,
  box,
  card,
  cards,
  chevron,
  circle,
  cornerTab,
  cornerText,
  dark,
  detail,
  grey,
  ground,
  hairlines,
  heading,
  ink,
  onAccent,
  oneLine,
  page,
} from '../looks'
import { background, bottom, cell, type Kind, left, line, list, right, slot, top } from '../slots'
import type { Look, TemplateField } from '../template'
import { F, H, SH, SW, W } from '../units'

const middle: Look = { justifyContent: 'center' }

/** A square picture that fills its box, in front of the texts. */
const squarePicture = (size: number, keys: TemplateField = {}) =>
  left(1, 'image/image', {
    containerStyle: box(H(size), H(size), { borderRadius: 8, marginRight: space.m, ...middle }),
    style: box(H(size), H(size), { borderRadius: 8 }),
    ...keys,
  })

/** One line of columns on a card as high as a finger, under titles of groups. */
const lineCards = () => ({
  footerSide: 'subHeader' as const,
  // A text in the row's colour must not lie on the same colour.
  rowcolorBackground: '0' as const,
  bodyStyle: page(),
  itemStyle: card({ minHeight: H(56), ...middle }),
})
const roundPicture = (keys: TemplateField) =>
  cell(1, 'image/image', { itemWidth: H(30), containerStyle: circle(H(30)), style: circle(H(30)), ...keys })
const nameBeside = (rowItemCount: number) =>
  cell(2, 'string/text', {
    rowItemCount,
    style: heading(),
    containerStyle: { minHeight: H(30), ...middle },
  })
const amountLine = (kind: Kind): TemplateField[] => [
  roundPicture({ rowItemCount: 3 }),
  nameBeside(3),
  cell(3, kind, {
    rowItemCount: 3,
    itemWidth: 'auto',
    rowcolor: '1',
    style: amount(oneLine(16)),
  }),
]

/** News: a small picture, the headline, and the date behind a calendar. */
const news = (picture: 'file' | 'image'): TemplateField[] => [
  left(1, picture, {
    errorimage: 'news',
    resizeMode: 'cover',
    style: box(H(56), H(56), { borderRadius: 8 }),
    containerStyle: box(H(56), H(56), { marginRight: space.m, alignSelf: 'flex-start' }),
  }),
  line(2, 'text', { style: ink(16, 'bold', dark, { lineHeight: F(20) }) }),
  line(3, '/textIcon', {
    iconname: 'calendar',
    mainStyle: { marginTop: space.xs },
    iconStyle: { color: grey, fontSize: F(12) },
    iconContainer: box(W(14), H(16), { backgroundColor: 'transparent', alignItems: 'flex-start' }),
    textContainerStyle: { marginLeft: space.xs },
    textStyle: ink(13, 'regular', grey),
  }),
]
const titledTop = (keys: TemplateField = {}) =>
  top(1, 'text/text', {
    style: ink(16, 'bold', dark, { lineHeight: F(20), marginBottom: space.m }),
    ...keys,
  })

/** One half of a speech bubble, with the bar at its left edge that takes the state's colour. */
const bubble = (more: Look): Look => ({
  backgroundColor: '#fff',
  borderLeftWidth: 3,
  borderLeftColor: '#FF8E50',
  paddingHorizontal: W(10),
  paddingVertical: H(5),
  ...more,
})

const bottomFigure = (position: number, defaultIconName: string, color: string) =>
  bottom(position, 'label/text', {
    defaultdata: '',
    defaultIconName,
    iconStyle: { color, fontSize: F(14) },
    style: ink(14, 'bold', color, oneLine(14)),
    containerStyle: {
      marginTop: space.m,
      marginRight: space.l,
      flexDirection: 'row',
      alignItems: 'center',
    },
  })

/** Keeps white texts readable on any picture. */
const plate = (): Look => ({
  alignSelf: 'flex-start',
  maxWidth: '100%',
  backgroundColor: 'rgba(0,0,0,0.5)',
  borderRadius: 4,
  padding: space.s,
  marginVertical: space.s,
})

/** Lists whose rows are led by a picture. */
export const pictureRows = () => ({
  /** Speech bubbles: an avatar beside a head line over a text or recording, two small texts below. */
  DvTheme12: list(
    'DV_theme12',
    {
      headerGradient: true,
      refreshOnBack: '1',
      bodyStyle: page(),
      itemStyle: { padding: space.xs, paddingBottom: space.s, borderRadius: 10 },
      leftItemsStyle: { alignItems: 'flex-start', marginRight: space.s },
    },
    [
      left(1, 'image/avatar', {
        errorimage: 'avatar',
        style: box(H(40), H(40), { borderRadius: 30 }),
      }),
      line(2, '/text', {
        style: ink(12, 'medium', grey),
        containerStyle: bubble({ borderTopLeftRadius: 10, borderTopRightRadius: 10 }),
      }),
      line(3, '/textOrAudio', {
        style: ink(14, 'bold', dark),
        textContainerStyle: bubble({ borderBottomLeftRadius: 10, borderBottomRightRadius: 10, minHeight: H(32) }),
      }),
      detail(4),
      detail(5, { style: ink(13, 'bold', grey) }),
      slot(6, 'date/weekCalendarList', {
        isshow: '0',
        containerStyle: {
          width: SW(100),
          backgroundColor: ground,
          marginLeft: -20,
          marginTop: -H(12),
          paddingBottom: H(10),
        },
      }),
    ],
  ),

  /** Transactions: counterpart and amount on top, the user beside a small avatar, the transaction text at the foot. */
  DVtheme40: list(
    'DV_theme40',
    {
      ...cards(),
      aggregateFieldStyle: {
        rendertype: 'labelValue',
        stylelabel: { color: dark },
        valueStyle: { color: dark },
        containerStyle: { marginTop: H(10) },
      },
    },
    [
      top(1, 'text/text', { style: ink(14, 'bold', dark, { marginBottom: space.s }) }),
      top(2, '/text', {
        itemWidth: 'auto',
        defaultdata: '0.00',
        style: ink(16, 'bold', palette.danger, { textAlign: 'right', marginBottom: space.s }),
      }),
      line(3, 'text/text', { defaultdata: 'Хэрэглэгчийн нэр', style: ink(14, 'bold', dark) }),
      line(4, 'text/text', { defaultdata: '00000000', style: ink(12, 'regular', grey) }),
      left(5, 'image', {
        errorimage: 'avatar',
        style: box(H(30), H(30), { borderRadius: 20 }),
        containerStyle: { marginRight: W(10) },
      }),
      bottom(6, 'text/text', {
        defaultdata: 'transactionDescEmpty',
        style: ink(12, 'regular', grey),
        containerStyle: { marginTop: space.s },
      }),
    ],
  ),

  /** A square picture, a name and a short text, and the way on. */
  DvTheme44: list('DV_theme44', cards({ height: '100%' }), [
    squarePicture(60),
    line(2, '/text', { style: heading() }),
    line(3, 'string/title', {
      style: ink(13, 'regular', grey, { lineHeight: F(18), maxHeight: F(36) }),
      // Room around the text for when the state colours it.
      containerStyle: {
        alignSelf: 'flex-start',
        maxWidth: '100%',
        borderRadius: 4,
        paddingHorizontal: 6,
        marginLeft: -6,
        marginTop: 2,
      },
    }),
    chevron(4),
  ]),

  /** An avatar, two lines of text, and an amount in green. */
  DvTheme46: list(
    'DV_theme46',
    {
      ...cards(),
      rightItemsStyle: { maxWidth: '50%' },
    },
    [
      left(1, 'image/avatar', {
        style: box(H(40), H(40), { borderRadius: 8 }),
        containerStyle: box(H(40), H(40), { marginRight: space.m }),
      }),
      line(2, 'text/text', { style: heading() }),
      line(3, 'text/text', { style: ink(13, 'regular', grey) }),
      right(4, 'text/text', {
        style: ink(16, 'bold', palette.success, { textAlign: 'right', ...oneLine(16) }),
      }),
    ],
  ),

  /** A round picture, a name, and an amount in the row's colour. */
  DVtheme51: list('DV_theme51', lineCards(), amountLine('/text')),

  /** The same for amounts with fractions. */
  DVtheme84: list('DV_theme84', lineCards(), amountLine('bigdecimal/text')),

  /** A round picture and a name. */
  DVtheme69: list('DV_theme69', lineCards(), [roundPicture({ rowItemCount: 2, onPressImage: '0' }), nameBeside(2)]),

  /** A large picture with name, description and stars. */
  DvTheme53: list('DV_theme53', cards({ height: '100%' }), [
    squarePicture(75),
    line(2, '/text', { style: ink(16, 'bold', dark) }),
    line(3, 'string/text', { style: ink(13, 'regular', grey) }),
    cell(4, 'button/starRating', { itemWidth: SW(22), containerStyle: { width: SW(21), alignItems: 'flex-start' } }),
    cell(5, 'string/text', { style: ink(12, 'regular', grey) }),
  ]),

  /** Rows parted by a hairline: a heading, two times, somebody with an avatar, and a note. */
  DVtheme65: list(
    'DV_theme65',
    {
      criteriaGradient: '1',
      ...hairlines(),
    },
    [
      line(1, 'text', { style: ink(20, 'bold', dark, { lineHeight: F(28), maxHeight: F(56) }) }),
      detail(2, { defaultdata: '--:--' }),
      detail(3, { defaultdata: '--:--' }),
      cell(4, 'image/avatar', {
        errorimage: 'avatar',
        resizeMode: 'contain',
        itemWidth: H(30),
        style: box(H(30), H(30), { borderRadius: 15 }),
        containerStyle: { marginTop: space.s },
      }),
      cell(5, 'text', {
        style: ink(14, 'medium', dark, oneLine(14)),
        containerStyle: { minHeight: H(30), marginTop: space.s, ...middle },
      }),
      line(6, 'text/text', { style: ink(14, 'medium', dark), containerStyle: { marginTop: space.s } }),
    ],
  ),

  /** Pictures over the full width, with title and text on dark plates. */
  DVtheme71: list('DV_theme71', { itemWidth: SW(100), sliderWidth: SW(100), nextPrevButtonShow: '1' }, [
    background(1, '/image', {
      rowItemCount: 1,
      style: { height: H(250), borderRadius: 0, padding: gutter, ...middle },
    }),
    line(2, 'center/title', {
      style: ink(20, 'extraBold', '#fff', { lineHeight: F(24), maxHeight: F(72) }),
      containerStyle: plate(),
    }),
    line(3, 'center/text', {
      style: ink(13, 'regular', '#fff', { lineHeight: F(17), maxHeight: F(68) }),
      containerStyle: plate(),
    }),
  ]),

  /** A product's picture and name. */
  DvTheme79: list('DV_theme79', cards({ height: '100%' }), [
    squarePicture(60, { errorimage: 'emptyProduct', onPressImage: '0' }),
    line(2, '/text', {
      style: ink(16, 'bold', dark),
    }),
  ]),

  /** People to call: an avatar, three lines, and two buttons. */
  DVtheme88: list('DV_theme88', cards({ height: '100%' }), [
    left(1, 'image/avatar', { style: circle(SH(6.2)) }),
    ...[ink(12, 'regular', grey), ink(16, 'bold', dark), ink(13, 'regular', grey)].map((style, index) =>
      line(index + 2, '/text', { style: { ...style, marginLeft: space.m } }),
    ),
    right(5, 'button/contactButton', {
      label: 'call',
      icon: 'phone',
      openCallButton: true,
      customActionButton: true,
      // Their signs stand one below the other.
      containerStyle: { alignSelf: 'stretch', justifyContent: 'flex-start' },
    }),
    right(6, 'button/contactButton', {
      label: 'save',
      icon: 'user',
      openContactButton: true,
      customActionButton: true,
      containerStyle: { alignSelf: 'stretch', justifyContent: 'flex-start' },
    }),
  ]),

  /** Tasks: a tab in the corner, a picture beside the title, who and when, and a checklist with its count. */
  DVtheme91: list('DV_theme91', cards({ height: '100%' }), [
    top(1, '/text', {
      rowItemCount: 1,
      containerStyle: cornerTab(),
      style: cornerText(),
    }),
    line(2, '/text', { style: ink(16, 'bold', dark) }),
    left(3, '/image', { style: circle(40), containerStyle: circle(40, { marginRight: space.m }) }),
    line(4, '/text', { style: ink(14, 'bold', dark, oneLine(14)), containerStyle: { marginTop: space.xs } }),
    line(5, '/text', { style: ink(13, 'regular', grey, oneLine(13)) }),
    right(6, 'text/textIcon', {
      iconname: 'clipboard-check',
      iconContainer: box(H(50), H(50), { backgroundColor: 'transparent' }),
      iconStyle: { fontSize: H(25), color: dark },
      textContainerStyle: {
        position: 'absolute',
        top: 0,
        right: 0,
        maxWidth: H(50),
        minWidth: H(22),
        minHeight: H(22),
        maxHeight: H(22),
        paddingHorizontal: 4,
        borderRadius: H(22),
        borderWidth: 2,
        borderColor: '#fff',
        backgroundColor: accent(),
        alignItems: 'center',
        ...middle,
      },
      textStyle: ink(12, 'regular', onAccent()),
    }),
  ]),

  /** A round avatar and two lines. */
  DVtheme94: list('DV_theme94', cards({ minHeight: SH(63) }), [
    left(1, 'image/avatar', {
      style: box(H(50), H(50), { borderRadius: 40 }),
      containerStyle: box(H(50), H(50), { marginRight: space.m }),
    }),
    line(2, 'text/text', { style: heading() }),
    line(3, 'text/text', { style: ink(13, 'regular', grey) }),
  ]),

  DVtheme95: list('DV_theme95', cards(), news('file')),

  /** News with a line under the row. */
  DVtheme96: list('DV_theme96', cards(), [
    ...news('image'),
    bottom(4, 'text', {
      rowItemCount: 1,
      style: ink(14, 'regular', dark, { lineHeight: F(20) }),
      containerStyle: { marginTop: space.s },
    }),
  ]),

  /** A title over an avatar and two lines. */
  DVtheme98: list('DV_theme98', cards(), [
    titledTop({ rowItemCount: 1 }),
    left(2, 'image/avatar', {
      style: circle(H(40)),
      containerStyle: { height: '90%', borderRadius: 10, marginRight: W(10), justifyContent: 'flex-start' },
    }),
    line(3, 'text/text', { style: ink(16, 'bold', dark) }),
    line(4, 'text/text', { style: ink(14, 'regular', grey) }),
  ]),

  /** The same with a pencil in the title's line and a text at the foot. */
  DVtheme99: list('DV_theme99', cards(), [
    titledTop({ rowItemCount: 2 }),
    top(2, 'button/iconButton', {
      rowItemCount: 2,
      itemWidth: touch,
      iconname: 'pencil',
      iconStyle: { color: dark },
      containerStyle: { borderRadius: touch, backgroundColor: palette.fill, marginBottom: space.s },
    }),
    left(3, 'image/avatar', {
      style: circle(H(40)),
      containerStyle: { borderRadius: 10, marginRight: W(10), justifyContent: 'flex-start' },
    }),
    line(4, 'text/text', { style: ink(16, 'bold', dark) }),
    line(5, 'text/text', { style: ink(14, 'regular', grey) }),
    bottom(6, 'text/text', {
      rowItemCount: 1,
      style: ink(14, 'regular', dark, { lineHeight: F(20) }),
      containerStyle: { marginTop: space.s },
    }),
  ]),

  /** A round picture and three lines. */
  DVtheme101: list('DV_theme101', cards(), [
    left(1, 'image/image', { style: circle(H(40)), containerStyle: box(H(40), H(40), { marginRight: W(10) }) }),
    ...[ink(14, 'medium', dark, { lineHeight: F(20) }), ink(16, 'bold', dark), ink(12, 'regular', dark)].map(
      (style, index) => line(index + 2, '/text', { style, containerStyle: { width: '100%', marginTop: H(5) } }),
    ),
  ]),

  /** Somebody with a green mark, and three figures in colours at the foot. */
  DVtheme121: list(
    'DV_theme121',
    {
      ...cards(),
      // What finds no room goes on below: beyond the edge nobody would look for it.
      bottomScrollContainer: { width: '100%' },
      bottomRowStyle: { flexWrap: 'wrap', flexShrink: 1 },
      bottomSideStyle: { maxWidth: '100%' },
    },
    [
      left(1, 'image', { errorimage: 'avatar', style: circle(H(40)) }),
      left(2, 'text/text', {
        defaultdata: '',
        emptyDataHide: true,
        style: ink(11, 'regular', palette.success, { textAlign: 'center' }),
        containerStyle: circle(H(15), {
          // Its own column has no width: it lies on the lower edge of the portrait beside it.
          position: 'absolute',
          zIndex: 1,
          left: H(27),
          marginTop: H(25),
          borderWidth: 1,
          borderColor: palette.success,
          backgroundColor: '#fff',
        }),
      }),
      line(3, 'text/text', {
        defaultdata: '',
        style: ink(16, 'bold', dark),
        containerStyle: { marginLeft: W(10) },
      }),
      line(4, 'label/text', {
        defaultdata: '',
        style: ink(14, 'regular', grey),
        containerStyle: { marginTop: H(2), marginLeft: W(10) },
      }),
      bottomFigure(5, 'truck', palette.success),
      bottomFigure(6, 'money-bill', '#5956E9'),
      bottomFigure(7, 'share', palette.warning),
      top(8, 'label/text', {
        defaultdata: '',
        style: cornerText(palette.soft),
        containerStyle: cornerTab({ backgroundColor: palette.soft }),
      }),
    ],
  ),
})
