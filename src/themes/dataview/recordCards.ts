import { Colors } from '@/core/config'
import { gutter, palette, radius, space, textOn, touch } from '@/core/ui/look'
import {
  accent,
  accentInk,
  card,
  cards,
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
  note,
  onAccent,
  oneLine,
  page,
  photo,
  plainValue,
  portrait,
  raisedCards,
  rule,
  stateRoom,
} from '../looks'
import { bottom, cell, left, line, list, right, slot, top } from '../slots'
import type { Look, TemplateField, WidgetTemplate } from '../template'
import { F, H, W } from '../units'

const atRight: Look = { textAlign: 'right' }

/** The name of a block of rows stands on a tab above it. */
const titleTab = (): Look => ({
  alignSelf: 'flex-start',
  marginLeft: gutter,
  paddingVertical: space.s,
  paddingHorizontal: space.l,
  borderTopLeftRadius: radius.l,
  borderTopRightRadius: radius.l,
  backgroundColor: accent(),
})
const onTitleTab = (): Look => ink(14, 'bold', onAccent(), { textAlign: 'center' })

/** A button as round as the finger that presses it. */
const roundButton = (position: number, defaultIconName: string, backgroundColor: string) =>
  right(position, 'button/button', {
    defaultIconName,
    labelnameshow: '0',
    containerStyle: { ...circle(touch), alignItems: 'center', justifyContent: 'center', backgroundColor },
    leftIconStyle: { color: textOn(backgroundColor), fontSize: F(14) },
    textStyle: { display: 'none' },
  })

/** A product with its picture whole. */
const product = (): TemplateField[] => [
  photo(1, 60, 60, { errorimage: 'emptyProduct', resizeMode: 'contain', onPressImage: '0' }),
  line(2, '/text', { style: heading() }),
]

/** What is done with a product: the first is what most people want. */
const action = (position: number, isFirst: boolean) =>
  cell(position, 'button/button', {
    itemWidth: 'auto',
    containerStyle: {
      minHeight: touch,
      minWidth: W(100),
      alignItems: 'center',
      justifyContent: 'center',
      marginTop: space.s,
      marginRight: space.s,
      paddingHorizontal: space.m,
      borderRadius: radius.m,
      borderWidth: 1,
      borderColor: isFirst ? Colors.DEFAULT_COLOR : palette.edge,
      backgroundColor: isFirst ? accent() : palette.card,
    },
    textStyle: ink(13, 'bold', isFirst ? onAccent() : dark, oneLine(13)),
  })

/** Texts in the row's own colour need a ground that is not. */
const ownColour = { rowcolor: '1' as const }
const progressCard = (): WidgetTemplate => ({ rowcolorBackground: '0', ...raisedCards() })
const faces = (more: TemplateField = {}) =>
  cell(4, 'multiavatar', {
    containerStyle: { marginTop: space.s },
    style: { borderColor: palette.card },
    moreCountStyle: { backgroundColor: palette.fill },
    ...more,
  })

/** Orders, products, people, sounds and work in progress, a card each. */
export const recordCards = () => ({
  /** Lines of an order: amounts, and a counter for what is ordered. */
  DVtheme123: list(
    'DV_theme123',
    {
      renderNoPositionFields: '0',
      ...cards(),
      titleStyle: ink(18, 'extraBold', dark, { lineHeight: F(24) }),
      addRowButtonTitleShow: '1',
      addRowButtonContainerStyle: { borderRadius: radius.m, backgroundColor: accent() },
      rightItemsStyle: { width: W(132) },
    },
    [
      top(1, '/title', {
        containerStyle: cornerTab({ backgroundColor: palette.soft }),
        style: cornerText(palette.soft),
      }),
      line(2, 'text/text', { style: heading() }),
      line(3, 'text/text', { style: note() }),
      detail(4, { rowItemCount: 4 }),
      detail(5, { rowItemCount: 4 }),
      detail(6, { rowItemCount: 4, texttype: 'currency' }),
      cell(7, 'text/text', {
        rowItemCount: 4,
        itemWidth: 'auto',
        texttype: 'currency',
        style: ink(16, 'bold', dark, oneLine(16)),
      }),
      right(8, 'button/bigCounterButton', {
        labelnameshow: '0',
        buttonContainerStyle: { borderRadius: radius.m, backgroundColor: palette.fill },
        buttonIconStyle: { color: accentInk() },
      }),
    ],
  ),

  /** The sums of something, the last one large. */
  DVtheme125: list(
    'DV_theme125',
    {
      bodyStyle: page({
        backgroundColor: palette.card,
        paddingHorizontal: gutter - space.s,
        borderTopLeftRadius: 20,
        borderTopRightRadius: 20,
      }),
      itemStyle: { backgroundColor: palette.card, padding: space.s },
    },
    [1, 2, 3].map((position) => {
      const isTotal = position === 3
      return line(position, '/labelValue', {
        stylelabel: ink(isTotal ? 18 : 15, isTotal ? 'extraBold' : 'regular', dark),
        valueStyle: ink(isTotal ? 18 : 15, 'extraBold', dark, atRight),
        containerStyle: { justifyContent: 'space-between', paddingVertical: space.xs },
      })
    }),
  ),

  /** Rows that are one block, under a tab with the list's name. */
  DVtheme130: list(
    'DV_theme130',
    {
      titleShow: '1',
      dvTitleContainerStyle: { ...titleTab(), marginTop: space.l },
      titleTextStyle: onTitleTab(),
      // The ground of the rows begins a little above them.
      dtlTitleContainerStyle: { ...titleTab(), marginTop: space.xl, marginBottom: -space.s, zIndex: 1 },
      titleStyle: onTitleTab(),
      firstLastitemSeperateStyle: '1',
      bodyStyle: page({ paddingTop: 0 }),
      ...blockRows(),
    },
    [
      portrait(1, 32, {}, 'image'),
      cell(2, 'text', { style: ink(14, 'bold', dark, oneLine(14)) }),
      cell(3, 'text', {
        itemWidth: 'auto',
        texttype: 'currency',
        style: ink(14, 'bold', palette.danger, { ...atRight, ...oneLine(14) }),
      }),
      cell(4, 'text', { style: note(oneLine(13)) }),
      cell(5, 'text', { itemWidth: 'auto', style: note({ ...atRight, ...oneLine(13) }) }),
    ],
  ),

  /** People and three things about them. */
  DVtheme131: list('DV_theme131', { renderNoPositionFields: '0', ...cards() }, [
    portrait(1, 56),
    line(2, '/text', { showIcon: '0', style: heading() }),
    line(3, '/text', { showIcon: '0', style: plainValue() }),
    line(4, '/text', { showIcon: '0', style: note() }),
  ]),

  /** A picture, a title and small notes. */
  DVtheme132: list('DV_theme132', { renderNoPositionFields: '0', ...cards() }, [
    photo(1, 72),
    line(2, 'text/text', { style: heading() }),
    line(3, '/text', { style: note() }),
    detail(4),
    detail(5),
  ]),

  /** Something to hear or to see. */
  DVtheme134: list('DV_theme134', { renderNoPositionFields: '0', ...hairlines() }, [
    line(1, 'text/title', { style: heading(), containerStyle: stateRoom() }),
    line(2, 'text/text', { style: note({ marginTop: space.xs }) }),
    roundButton(3, 'play', palette.ink),
  ]),

  /** A table of names with two figures each. */
  DVtheme139: list(
    'DV_theme139',
    {
      bodyStyle: page({ paddingVertical: space.l }),
      itemStyle: { backgroundColor: palette.card, minHeight: touch, paddingLeft: space.m },
      firstItemStyle: { borderTopLeftRadius: radius.m, borderTopRightRadius: radius.m, overflow: 'hidden' },
      lastItemStyle: { borderBottomLeftRadius: radius.m, borderBottomRightRadius: radius.m, overflow: 'hidden' },
    },
    [
      cell(1, 'text', {
        rowItemCount: 3,
        style: plainValue({ lineHeight: F(20) }),
        containerStyle: { minHeight: touch, justifyContent: 'center' },
      }),
      ...[2, 3].map((position) =>
        cell(position, 'label/text', {
          rowItemCount: 3,
          // Room for a price, also on a small phone.
          itemWidth: '24%',
          defaultdata: 'N/A',
          style: ink(14, 'bold', dark, { textAlign: 'right', ...oneLine(14) }),
          // One strip from the first row to the last, without a gap between the two.
          containerStyle: {
            flexGrow: 1,
            minHeight: touch,
            justifyContent: 'center',
            paddingLeft: space.xs,
            paddingRight: space.s,
            marginLeft: position === 3 ? -space.s : 0,
            backgroundColor: '#E3F4F4',
          },
        }),
      ),
    ],
  ),

  /** Products. */
  DVtheme147: list('DV_theme147', raisedCards(), [...product(), line(3, 'text/text', { style: note() })]),

  /** Products with what can be done with them. */
  DVtheme148: list('DV_theme148', raisedCards(), [
    ...product(),
    detail(3),
    detail(4),
    action(5, true),
    action(6, false),
  ]),

  /** People, chosen by three lists. */
  DVtheme149: list(
    'DV_theme149',
    {
      renderNoPositionFields: '0',
      footerSide: 'subHeader',
      ...cards(),
      criterias: [10, 11, 12].map((position) =>
        slot(position, '', {
          labelnameshow: '0',
          placeholderlabel: '1',
          containerStyle: {
            borderBottomWidth: 0,
            borderRadius: radius.m,
            paddingHorizontal: space.m,
            backgroundColor: palette.card,
          },
          placeholderStyle: ink(14, 'regular', grey),
        }),
      ),
      aggregateFieldStyle: {
        datatype: 'text',
        rendertype: 'labelValue',
        stylelabel: ink(14, 'bold', dark),
        valueStyle: ink(14, 'bold', dark),
      },
    },
    [
      photo(1, 72, 72, { errorimage: 'avatar' }),
      line(2, 'text/text', { style: heading() }),
      line(3, 'string/text', { style: plainValue() }),
      line(4, 'string/text', { style: note() }),
    ],
  ),

  /** Two lines and a plus. */
  DVtheme157: list(
    'DV_theme157',
    { ...hairlines(), itemStyle: { ...hairlines().itemStyle, activeColor: '#377CD61A' } },
    [
      line(1, 'text/text', { style: heading() }),
      line(2, 'text', { style: note() }),
      roundButton(3, 'plus', Colors.DEFAULT_COLOR),
    ],
  ),

  /** Work on a light ground of its colour, and who does it. */
  DVtheme158: list(
    'DV_theme158',
    {
      itembackgroundTransparentValue: '20',
      bodyStyle: page({ backgroundColor: palette.card }),
      itemStyle: card({ backgroundColor: ground }),
    },
    [
      left(1, 'text/text', {
        style: ink(12, 'bold', dark, { lineHeight: F(16) }),
        containerStyle: { width: W(72), alignSelf: 'flex-start' },
      }),
      line(2, 'text', { ...ownColour, style: { ...heading(), color: palette.danger } }),
      line(3, 'text/text', {
        ...ownColour,
        style: ink(13, 'bold', palette.danger, { marginTop: space.xs, lineHeight: F(18) }),
      }),
      faces(),
      cell(5, 'text/text', {
        ...ownColour,
        itemWidth: 'auto',
        style: ink(13, 'bold', palette.danger, { ...atRight, ...oneLine(13) }),
        containerStyle: { marginTop: space.s, minHeight: H(30), justifyContent: 'flex-end' },
      }),
    ],
  ),

  /** Work in progress: who does it, and how far it is. */
  DVtheme159: list('DV_theme159', progressCard(), [
    photo(1, 72),
    line(2, 'text', { ...ownColour, style: heading() }),
    line(3, 'text/text', { ...ownColour, style: note() }),
    faces({ rowItemCount: 1 }),
    right(5, 'image/image', { errorimage: 'avatar', style: circle(W(48)) }),
    bottom(6, 'chart/progressLine3', {
      valueStyle: ink(12, 'bold', dark),
      containerStyle: { marginTop: space.m },
    }),
  ]),

  /** The same with two notes in the place of the people. */
  DVtheme160: list('DV_theme160', progressCard(), [
    photo(1, 72),
    line(2, 'text', { ...ownColour, style: heading() }),
    detail(3, { iconStyle: { color: palette.danger } }),
    detail(4, { iconStyle: { color: palette.success } }),
    line(5, 'chart/progressLine2', {
      mainStyle: { marginTop: space.s },
      lineContainerStyle: { height: 6, borderRadius: 3, backgroundColor: rule },
      lineStyle: { height: 6, borderRadius: 3 },
      valueStyle: ink(12, 'bold', dark),
    }),
  ]),
})

/** White rows without a gap: the first and the last one round the block off. */
function blockRows(): WidgetTemplate {
  const row: Look = { backgroundColor: palette.card, paddingVertical: space.m, paddingHorizontal: space.m }
  return {
    firstItemStyle: { ...row, borderTopRightRadius: radius.l },
    // Hardly seen: the first row has none, and they are one block.
    itemStyle: { ...row, borderBottomWidth: 0.5, borderBottomColor: palette.fill },
    lastItemStyle: { ...row, borderBottomLeftRadius: radius.l, borderBottomRightRadius: radius.l },
  }
}
