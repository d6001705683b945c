import { palette, radius, space, touch } from '@/core/ui/look'
import {
  accent,
  accentInk,
  box,
  cards,
  chevron,
  circle,
  cornerTab,
  cornerText,
  dark,
  grey,
  heading,
  iconText,
  ink,
  note,
  onBand,
  oneLine,
  photo,
  plainValue,
  portrait,
  stateBar,
  stateChip,
  stateRoom,
} from '../looks'
import { cell, line, list, right, slot, top } from '../slots'
import type { TemplateField, WidgetTemplate } from '../template'
import { F, SW, W } from '../units'

const smallFace = (position: number, keys: TemplateField = {}) =>
  cell(position, 'image/avatar', {
    errorimage: 'avatar',
    itemWidth: W(24),
    style: circle(W(24)),
    containerStyle: { marginTop: space.s },
    ...keys,
  })

/** Filters on the gradient: a choice between arrows, and two lines of choices. */
const requestFilters = (): WidgetTemplate['criterias'] => {
  const whole = { width: SW(100) }
  const chosen = ink(14, 'bold', accentInk())
  const other = onBand(14)
  return [
    slot(10, '', {
      labelnameshow: '0',
      downshow: '0',
      postfix: '<    ',
      prefix: '    >',
      containerStyle: { width: '50%', alignSelf: 'center', borderWidth: 0, backgroundColor: 'transparent' },
      style: onBand(16, 'bold', { textAlign: 'center' }),
      placeholderStyle: onBand(16, 'bold', { textAlign: 'center' }),
    }),
    slot(11, '', {
      lookupStyle: {
        mainStyle: whole,
        activeStyle: { backgroundColor: '#fff', borderRadius: radius.round, paddingHorizontal: space.m },
        activeTextStyle: chosen,
        inActiveTextStyle: other,
      },
    }),
    slot(12, '', {
      lookupStyle: {
        mainStyle: whole,
        activeStyle: { borderBottomWidth: 3, borderBottomColor: onBand(14).color },
        activeTextStyle: onBand(14, 'bold'),
        inActiveTextStyle: other,
      },
    }),
  ]
}

/** Lists of products, people, posts and files, each with its picture. */
export const articleRows = () => ({
  /** A shop: the picture, name and price of a product, a heart, and its number in the basket. */
  ProductListW: list(['DV_theme4', 'DV_theme9'], cards(), [
    photo(1, 75, 75, { resizeMode: 'cover' }),
    cell(2, 'text/text', { style: heading() }),
    cell(3, 'button/heartButton', { itemWidth: touch, style: { marginVertical: -space.s } }),
    line(4, 'text/title', { style: note(), containerStyle: stateRoom() }),
    ...[5, 6].map((position) =>
      cell(position, 'text/description', {
        rowItemCount: 3,
        // With little room, the counter goes into a line of its own.
        itemWidth: 'auto',
        style: position === 5 ? ink(15, 'bold', dark, oneLine(15)) : note(oneLine(13)),
        containerStyle: { minHeight: touch, justifyContent: 'center', marginRight: space.m },
      }),
    ),
    cell(7, 'button/counterButton', {
      rowItemCount: 3,
      itemWidth: 'auto',
      containerStyle: { width: W(108), backgroundColor: accent() },
      buttonContainerStyle: { width: W(36) },
      inputStyle: { minWidth: W(30) },
    }),
  ]),

  /** Two things that can be done for each person. */
  TwoButtonListW: list('DV_theme19', cards(), [
    portrait(1),
    // Beside two buttons there is no room for a name.
    line(2, 'text/text', { style: heading() }),
    ...[3, 4].map((position) =>
      cell(position, 'button/button', {
        rowItemCount: 2,
        copyButton: '1',
        customActionButton: true,
        containerStyle: { paddingHorizontal: space.xs, ...(position === 4 && { backgroundColor: palette.fill }) },
        textStyle: ink(13, 'bold', position === 4 ? dark : '#fff'),
        mainStyle: { marginTop: space.s },
      }),
    ),
    chevron(5),
  ]),

  /** People: name, what they do, and their state as a bar at the edge. */
  UserItemListW: list('DV_theme20', { collapsible: '0', ...cards() }, [
    portrait(1, 48),
    line(2, '/text', { style: heading() }),
    line(3, '/text', { style: note() }),
    chevron(4),
    stateBar(5, '#FF7E79'),
  ]),

  /** Goods to order: what they are, how many there are, the price, and a counter. */
  DVtheme37: list('DV_theme37', cards(), [
    line(1, '/text', { style: heading() }),
    cell(2, '/text', { rowItemCount: 2, style: note() }),
    cell(3, '', { rowItemCount: 2, itemWidth: 'auto', style: note() }),
    iconText(4, undefined, { rowItemCount: 3, defaultIconName: 'clock' }),
    iconText(5, undefined, { rowItemCount: 3, defaultIconName: 'layer-group' }),
    cell(6, '', { rowItemCount: 3, itemWidth: 'auto', style: ink(14, 'bold', dark, { marginTop: space.xs }) }),
    right(7, 'button/bigCounterButton', {
      labelnameshow: '0',
      labelStyle: { display: 'none' },
      // A finger for less, one for more, and the figure between them.
      containerStyle: { width: Math.max(124, W(124)) },
    }),
    top(8, '/text', { containerStyle: cornerTab({ backgroundColor: palette.soft }), style: cornerText(palette.soft) }),
  ]),

  /** Attachments. */
  DvTheme62: list('DV_theme62', cards(), [
    photo(1, 40, 40, { errorimage: 'news' }),
    line(2, 'text', { style: ink(15, 'bold', dark, { lineHeight: F(20) }) }),
    line(3, 'text', { style: note() }),
  ]),

  /** Requests that wait for an answer. */
  DVtheme64: list(
    'DV_theme64',
    { ...cards(), dtlButtonShow: 'swipe', collapsible: '0', criteriaGradient: '1', criterias: requestFilters() },
    [
      portrait(1, 56, { errorimage: 'avatar', resizeMode: 'contain' }),
      cell(2, 'text', { style: heading() }),
      stateChip(3),
      line(4, 'text', { style: note() }),
      line(5, 'text', { style: note() }),
    ],
  ),

  /** Files: their cover, who has sent them and when, and a button that fetches them. */
  DVtheme70: list('DV_theme70', cards(), [
    photo(1, 40, 54, { errorimage: 'registerAssets' }),
    line(2, 'text', { style: heading() }),
    smallFace(3, { rowItemCount: 3 }),
    ...[4, 5].map((position) =>
      cell(position, 'text', {
        rowItemCount: 3,
        ...(position === 5 && { itemWidth: 'auto' as const }),
        style: position === 4 ? ink(13, 'bold', dark, oneLine(13)) : note(),
        containerStyle: { minHeight: W(24), justifyContent: 'center', marginTop: space.s },
      }),
    ),
    right(6, 'button/iconButton', {
      iconname: 'download',
      containerStyle: { borderRadius: radius.m, backgroundColor: palette.fill },
    }),
  ]),

  /** Posts: who wrote when, the text, and what others think of it. */
  DVtheme72: list('DV_theme72', cards(), [
    cell(1, '/avatar', { errorimage: 'avatar', rowItemCount: 3, itemWidth: W(40), style: circle(W(40)) }),
    cell(2, 'text', {
      rowItemCount: 3,
      style: heading(),
      containerStyle: { minHeight: W(40), justifyContent: 'center' },
    }),
    iconText(3, 'undo', { rowItemCount: 3 }),
    cell(4, 'text', { rowItemCount: 2, style: note() }),
    cell(5, 'text', { rowItemCount: 2, style: note({ textAlign: 'right' }) }),
    line(6, 'text', { style: plainValue({ lineHeight: F(21) }), containerStyle: { marginVertical: space.s } }),
    cell(7, 'button/likedButton', {
      rowItemCount: 4,
      itemWidth: W(80),
      count: '30',
      style: { backgroundColor: palette.fill },
    }),
    cell(8, 'image', {
      rowItemCount: 4,
      errorimage: 'none',
      style: box(W(60), W(30), { borderRadius: radius.s }),
      containerStyle: { alignSelf: 'center', marginTop: 7 },
    }),
    cell(9, 'button/iconButton', { rowItemCount: 4, iconname: 'virus', title: '15', iconColor: grey }),
    cell(10, 'button/iconButton', { rowItemCount: 4, iconname: 'comment-alt', title: '95', iconColor: grey }),
  ]),

  /** Trainings: a large picture, who gives them, and how others liked them. */
  DVtheme74: list('DV_theme74', cards(), [
    photo(1, 120, 112, { errorimage: 'registerAssets' }),
    cell(2, 'image/avatar', { errorimage: 'avatar', itemWidth: W(32), style: circle(W(32)) }),
    cell(3, 'text', { style: ink(14, 'bold', dark), containerStyle: { minHeight: W(32), justifyContent: 'center' } }),
    line(4, 'text', { style: note() }),
    line(5, 'button/starRating', { containerStyle: { marginVertical: space.xs } }),
    line(6, 'text', { style: plainValue() }),
  ]),
})
