import { Colors } from '@/core/config'
import { palette, space } from '@/core/ui/look'
import { box, card, circle, cornerTab, cornerText, dark, grey, ground, ink, oneLine, page, rule } from '../looks'
import {
  background,
  bottom,
  cell,
  type Kind,
  type Look,
  left,
  line,
  list,
  right,
  slot,
  type TemplateField,
  top,
} from '../template'
import { F, H, SH, SW, W } from '../units'

const middle: Look = { justifyContent: 'center' }

/** Rows that the app leads on from. */
const chevron = (position: number) =>
  right(position, 'image/icon', {
    iconname: 'chevron-right',
    style: { fontSize: F(14), color: grey },
    containerStyle: { height: '100%', ...middle },
  })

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
  cell(1, 'image/image', { itemWidth: '12%', containerStyle: circle(H(30)), style: circle(H(30)), ...keys })
const amountLine = (amount: Kind): TemplateField[] => [
  roundPicture({ rowItemCount: 3 }),
  cell(2, 'string/text', {
    rowItemCount: 3,
    itemWidth: '46%',
    style: ink(16, 'bold', dark, oneLine(16)),
    containerStyle: { minHeight: H(30), paddingLeft: space.s, ...middle },
  }),
  cell(3, amount, {
    rowItemCount: 3,
    itemWidth: '42%',
    rowcolor: '1',
    style: ink(16, 'bold', dark, { textAlign: 'right', ...oneLine(16) }),
    containerStyle: { minHeight: H(30), ...middle },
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
const newsPage = () => ({
  bodyStyle: page(),
  itemStyle: card(),
})

const titledPage = () => ({
  bodyStyle: page(),
  itemStyle: card(),
})
const titledTop = (keys: TemplateField = {}) =>
  top(1, 'text/text', {
    style: ink(16, 'bold', dark, { lineHeight: F(20), marginBottom: space.m }),
    ...keys,
  })

/** One half of a speech bubble, with the bar at its left edge that takes the state's colour. */
const bubble = (corners: Look): Look => ({
  backgroundColor: '#fff',
  borderLeftWidth: 3,
  borderLeftColor: '#FF8E50',
  ...corners,
})

const bottomFigure = (position: number, defaultIconName: string, color: string) =>
  bottom(position, 'label/text', {
    defaultdata: '',
    defaultIconName,
    iconStyle: { color, fontSize: F(14) },
    style: ink(14, 'bold', color, { marginLeft: W(6), ...oneLine(14) }),
    containerStyle: { width: SW(28), marginTop: H(15), flexDirection: 'row', alignItems: 'center' },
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
      itemStyle: { padding: '1%', borderRadius: 10 },
      leftItemsStyle: {
        alignItems: 'flex-start',
        marginLeft: SW(2.5),
        height: SH(4.7),
        width: SW(9.7),
        borderRadius: 30,
      },
    },
    [
      left(1, 'image/avatar', {
        errorimage: 'avatar',
        style: box(H(40), H(40), { borderRadius: 30 }),
        containerStyle: { marginTop: SH(1) },
      }),
      line(2, '/text', {
        style: ink(12, 'medium', grey),
        containerStyle: bubble({
          borderTopLeftRadius: 10,
          borderTopRightRadius: 10,
          paddingLeft: W(10),
          paddingTop: H(10),
        }),
      }),
      line(3, '/textOrAudio', {
        style: ink(14, 'bold', dark),
        containerStyle: bubble({ borderBottomLeftRadius: 10, borderBottomRightRadius: 10 }),
        textContainerStyle: { marginLeft: W(10), marginTop: H(5), marginBottom: H(10) },
      }),
      cell(4, '/text', {
        rowItemCount: 2,
        itemWidth: '40%',
        style: ink(12, 'regular', grey),
        containerStyle: { marginTop: H(5), marginLeft: SW(2.2) },
      }),
      cell(5, '/text', { rowItemCount: 2, style: ink(12, 'bold', grey), containerStyle: { marginTop: H(5) } }),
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
      bodyStyle: page(),
      itemStyle: card(),
      aggregateFieldStyle: {
        rendertype: 'labelValue',
        stylelabel: { color: dark },
        valueStyle: { color: dark },
        containerStyle: { marginTop: H(10) },
      },
    },
    [
      top(1, 'text/text', { style: ink(14, 'bold', dark), containerStyle: { width: SW(50) } }),
      top(2, '/text', { defaultdata: '0.00', style: ink(16, 'bold', palette.danger, { textAlign: 'right' }) }),
      line(3, 'text/text', {
        defaultdata: 'Хэрэглэгчийн нэр',
        style: ink(14, 'robotoBold', '#000', { textAlign: 'left' }),
        containerStyle: { marginBottom: H(20) },
      }),
      line(4, 'text/text', {
        defaultdata: '00000000',
        style: ink(12, 'regular', grey),
        containerStyle: { marginTop: -H(10) },
      }),
      left(5, 'image', {
        errorimage: 'avatar',
        style: box(H(30), H(30), { borderRadius: 20 }),
        containerStyle: { marginRight: W(10) },
      }),
      bottom(6, 'text/text', {
        defaultdata: 'transactionDescEmpty',
        style: ink(12, 'regular', grey),
        containerStyle: { height: F(18), marginTop: SH(0.7), width: SW(82) },
      }),
    ],
  ),

  /** A square picture, a name and a short text, and the way on. */
  DvTheme44: list(
    'DV_theme44',
    {
      bodyStyle: page({ height: '100%' }),
      itemStyle: card(),
      rightItemsStyle: { marginLeft: W(8) },
    },
    [
      squarePicture(60),
      line(2, '/text', { style: ink(16, 'bold', dark), containerStyle: { height: F(22), marginTop: H(2) } }),
      line(3, 'string/title', {
        style: ink(13, 'regular', grey),
        // Room around the text for when the state colours it.
        containerStyle: { height: F(36), borderRadius: 4, paddingHorizontal: 6, marginLeft: -6, ...middle },
      }),
      chevron(4),
    ],
  ),

  /** An avatar, two lines of text, and an amount in green. */
  DvTheme46: list(
    'DV_theme46',
    {
      bodyStyle: page(),
      itemStyle: card(),
      rightItemsStyle: { minWidth: SW(10), maxWidth: '40%', alignItems: 'stretch' },
    },
    [
      left(1, 'image/avatar', {
        style: box(H(40), H(40), { borderRadius: 8 }),
        containerStyle: box(H(40), H(40), { marginRight: space.m }),
      }),
      line(2, 'text/text', { style: ink(16, 'bold', dark, { lineHeight: F(20), maxHeight: F(40) }) }),
      line(3, 'text/text', { style: ink(13, 'regular', grey) }),
      right(4, 'text/text', {
        style: ink(16, 'bold', palette.success, { textAlign: 'right', marginLeft: space.s, ...oneLine(16) }),
        containerStyle: { height: '100%', ...middle },
      }),
    ],
  ),

  /** A round picture, a name, and an amount in the row's colour. */
  DVtheme51: list('DV_theme51', lineCards(), amountLine('/text')),

  /** The same for amounts with fractions. */
  DVtheme84: list('DV_theme84', lineCards(), amountLine('bigdecimal/text')),

  /** A round picture and a name. */
  DVtheme69: list('DV_theme69', lineCards(), [
    roundPicture({ rowItemCount: 2, onPressImage: '0', containerStyle: { height: F(36), ...middle } }),
    cell(2, 'string/text', {
      rowItemCount: 2,
      itemWidth: '88%',
      style: ink(16, 'bold', dark),
      containerStyle: { height: F(36), paddingLeft: space.s, ...middle },
    }),
  ]),

  /** A large picture with name, description and stars. */
  DvTheme53: list(
    'DV_theme53',
    {
      bodyStyle: page({ height: '100%' }),
      itemStyle: card(),
    },
    [
      squarePicture(75),
      line(2, '/text', { style: ink(16, 'bold', dark) }),
      line(3, 'string/text', { style: ink(13, 'regular', grey) }),
      cell(4, 'button/starRating', { itemWidth: SW(22), containerStyle: { width: SW(21), alignItems: 'flex-start' } }),
      cell(5, 'string/text', { style: ink(12, 'regular', grey) }),
    ],
  ),

  /** Rows parted by a hairline: a heading, two times, somebody with an avatar, and a note. */
  DVtheme65: list(
    'DV_theme65',
    {
      criteriaGradient: '1',
      bodyStyle: page({ backgroundColor: '#fff', paddingHorizontal: 0 }),
      itemStyle: {
        backgroundColor: '#fff',
        width: '90%',
        marginLeft: '5%',
        borderBottomWidth: 1,
        borderBottomColor: rule,
        paddingBottom: H(40),
      },
    },
    [
      line(1, 'text', {
        style: ink(20, 'bold', dark, { lineHeight: F(28), height: F(28) }),
        containerStyle: { width: '100%', marginTop: H(20) },
      }),
      ...[2, 3].map((position) =>
        cell(position, 'text', {
          defaultdata: '--:--',
          itemWidth: W(140),
          style: ink(14, 'medium', grey),
          containerStyle: { marginTop: H(5) },
        }),
      ),
      cell(4, 'image/avatar', {
        errorimage: 'avatar',
        resizeMode: 'contain',
        itemWidth: H(40),
        style: box(H(30), H(30), { borderRadius: 15 }),
        containerStyle: { marginTop: H(10) },
      }),
      cell(5, 'text', {
        style: ink(14, 'medium', dark),
        containerStyle: { height: F(20), marginTop: H(15) },
      }),
      cell(6, 'text/text', {
        style: ink(14, 'medium', dark, { lineHeight: F(24) }),
        containerStyle: { marginTop: H(5), marginBottom: H(20) },
      }),
    ],
  ),

  /** Pictures over the full width, with title and text on dark plates. */
  DVtheme71: list('DV_theme71', { itemWidth: SW(100), sliderWidth: SW(100), nextPrevButtonShow: '1' }, [
    background(1, '/image', { rowItemCount: 1, style: box(SW(100), H(250), { borderRadius: 0 }) }),
    line(2, 'center/title', {
      style: ink(20, 'extraBold', '#fff', { lineHeight: F(23.44) }),
      containerStyle: box(W(285), H(46), {
        backgroundColor: 'rgba(0,0,0,0.1)',
        borderRadius: 4,
        paddingHorizontal: W(8),
        marginTop: H(50),
        marginLeft: W(20),
        ...middle,
      }),
    }),
    line(3, 'center/text', {
      style: ink(12, 'regular', '#fff'),
      containerStyle: box(W(226), H(64), {
        backgroundColor: 'rgba(0,0,0,0.1)',
        borderRadius: 4,
        padding: W(8),
        marginTop: H(30),
        marginLeft: W(20),
      }),
    }),
  ]),

  /** A product's picture and name. */
  DvTheme79: list('DV_theme79', { bodyStyle: page({ height: '100%' }), itemStyle: card() }, [
    squarePicture(60, { errorimage: 'emptyProduct', onPressImage: '0' }),
    line(2, '/text', {
      style: ink(16, 'bold', dark),
      containerStyle: { minHeight: H(60), ...middle },
    }),
  ]),

  /** People to call: an avatar, three lines, and two buttons. */
  DVtheme88: list(
    'DV_theme88',
    {
      bodyStyle: page({ height: '100%' }),
      itemStyle: card(),
    },
    [
      left(1, 'image/avatar', { style: circle(SH(6.2)) }),
      ...[ink(12, 'regular', grey), ink(16, 'bold', dark), ink(13, 'regular', grey)].map((style, index) =>
        line(index + 2, '/text', { style: { ...style, marginLeft: space.m } }),
      ),
      right(5, 'button/contactButton', {
        label: 'call',
        icon: 'phone',
        openCallButton: true,
        customActionButton: true,
      }),
      right(6, 'button/contactButton', {
        label: 'save',
        icon: 'user',
        openContactButton: true,
        customActionButton: true,
      }),
    ],
  ),

  /** Tasks: a tab in the corner, a title, who and when, and a checklist with its count. */
  DVtheme91: list(
    'DV_theme91',
    {
      bodyStyle: page({ height: '100%' }),
      itemStyle: card(),
    },
    [
      top(1, '/text', {
        rowItemCount: 1,
        containerStyle: cornerTab(),
        style: cornerText(),
      }),
      line(2, '/text', { style: ink(16, 'bold', dark), containerStyle: { width: '100%', marginTop: space.m } }),
      cell(3, '/image', {
        rowItemCount: 4,
        itemWidth: W(50),
        style: circle(40),
        containerStyle: circle(40, { alignSelf: 'flex-start', marginTop: H(10) }),
      }),
      cell(4, '/text', {
        rowItemCount: 4,
        itemWidth: W(180),
        style: ink(14, 'bold', dark, oneLine(14)),
        containerStyle: { marginTop: H(10) },
      }),
      cell(5, '/text', {
        // Under the name: its own column has no width.
        rowItemCount: 4,
        itemWidth: 1,
        style: ink(12, 'regular', grey, oneLine(12)),
        containerStyle: { position: 'absolute', right: 0, top: H(32), width: W(180) },
      }),
      cell(6, 'text/textIcon', {
        rowItemCount: 4,
        iconname: 'clipboard-check',
        mainStyle: { width: W(50), alignSelf: 'flex-end' },
        iconContainer: box(H(50), H(50), { backgroundColor: 'transparent' }),
        iconStyle: { fontSize: H(25), color: dark },
        textContainerStyle: {
          position: 'absolute',
          top: 0,
          right: 0,
          minWidth: H(22),
          minHeight: H(22),
          paddingHorizontal: 4,
          borderRadius: H(22),
          borderWidth: 2,
          borderColor: '#fff',
          backgroundColor: Colors.DEFAULT_COLOR,
          alignItems: 'center',
          ...middle,
        },
        textStyle: ink(12, 'regular', '#fff'),
      }),
    ],
  ),

  /** A round avatar and two lines. */
  DVtheme94: list(
    'DV_theme94',
    {
      bodyStyle: page({ minHeight: SH(63) }),
      itemStyle: card(),
    },
    [
      left(1, 'image/avatar', {
        style: box(H(50), H(50), { borderRadius: 40 }),
        containerStyle: box(H(50), H(50), { marginRight: space.m }),
      }),
      line(2, 'text/text', { style: ink(16, 'bold', dark, oneLine(16)), containerStyle: { marginTop: H(2) } }),
      line(3, 'text/text', { style: ink(13, 'regular', grey) }),
    ],
  ),

  DVtheme95: list('DV_theme95', newsPage(), news('file')),

  /** News with a line under the row. */
  DVtheme96: list('DV_theme96', newsPage(), [
    ...news('image'),
    bottom(4, 'text', {
      rowItemCount: 1,
      style: ink(14, 'regular', dark, { lineHeight: F(20) }),
      containerStyle: { marginTop: space.s, width: SW(84) },
    }),
  ]),

  /** A title over an avatar and two lines. */
  DVtheme98: list('DV_theme98', titledPage(), [
    titledTop({ rowItemCount: 1 }),
    left(2, 'image/avatar', {
      style: circle(H(40)),
      containerStyle: { height: '90%', borderRadius: 10, marginRight: W(10), justifyContent: 'flex-start' },
    }),
    line(3, 'text/text', { itemWidth: '80%', style: ink(16, 'bold', dark) }),
    line(4, 'text/text', {
      itemWidth: '80%',
      style: ink(14, 'regular', grey, { marginBottom: H(5) }),
    }),
  ]),

  /** The same with a pencil in the title's line and a text at the foot. */
  DVtheme99: list('DV_theme99', titledPage(), [
    titledTop({ rowItemCount: 2 }),
    top(2, 'button/iconButton', {
      rowItemCount: 2,
      iconname: 'pencil',
      iconStyle: { color: '#282828' },
      containerStyle: box(W(40), H(40), {
        borderRadius: 25,
        backgroundColor: '#F2F2F2',
        position: 'absolute',
        right: 10,
        top: 5,
      }),
    }),
    left(3, 'image/avatar', {
      style: circle(H(40)),
      containerStyle: { borderRadius: 10, marginRight: W(10), justifyContent: 'flex-start' },
    }),
    line(4, 'text/text', { itemWidth: '80%', style: ink(16, 'bold', dark) }),
    line(5, 'text/text', { style: ink(14, 'regular', grey) }),
    bottom(6, 'text/text', {
      rowItemCount: 1,
      style: ink(14, 'regular', dark, { lineHeight: F(20) }),
      containerStyle: { marginTop: space.s, width: SW(82) },
    }),
  ]),

  /** A round picture and three lines. */
  DVtheme101: list(
    'DV_theme101',
    {
      bodyStyle: page(),
      itemStyle: card(),
    },
    [
      left(1, 'image/image', { style: circle(H(40)), containerStyle: box(H(40), H(40), { marginRight: W(10) }) }),
      ...[ink(14, 'medium', dark, { lineHeight: F(20) }), ink(16, 'bold', dark), ink(12, 'regular', dark)].map(
        (style, index) => line(index + 2, '/text', { style, containerStyle: { width: '100%', marginTop: H(5) } }),
      ),
    ],
  ),

  /** Somebody with a green mark, and three figures in colours at the foot. */
  DVtheme121: list(
    'DV_theme121',
    {
      bodyStyle: page(),
      itemStyle: card(),
    },
    [
      left(1, 'image', { errorimage: 'avatar', style: circle(H(40)) }),
      left(2, 'text/text', {
        defaultdata: '',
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
        style: cornerText(),
        containerStyle: cornerTab({ backgroundColor: palette.soft }),
      }),
    ],
  ),
})
