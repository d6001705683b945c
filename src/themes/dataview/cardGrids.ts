/*
 * Describes the templates whose records stand side by side as cards. Each entry hands grid a code,
 * options for the whole grid and its slots, whose first argument is the position that a field is
 * matched to. The options begin with tiles(), so what follows overrides it; an itemStyle there
 * replaces an earlier one whole, which is why each of them sets its side margin of 5 again. Column
 * widths count that margin: the sideways cards are W(167) wide in columns of W(177). Everything is
 * built inside the function, so accent colours are asked for at each call.
 */
import { palette, radius, space, touch } from '@/core/ui/look'
import { accent, box, card, circle, dark, grey, heading, ink, note, onAccent, oneLine, tiles } from '../looks'
import { background, bottom, cell, grid, line } from '../slots'
import type { Look } from '../template'
import { F, W } from '../units'

/**
 * Moves words within their own text box, not the box itself, so pictures and buttons are centred
 * by alignSelf or alignItems instead. Order matters where it is spread: after heading() it wins
 * over an alignment set there, while before oneLine() it gives way to whatever that sets. The
 * object is shared by several templates, so it should be spread or passed on but not changed; a
 * new key here would reach the captions, portraits' names, figures, marks and group texts at once.
 */
const centred: Look = { textAlign: 'center' }
/**
 * With both properties set, the content is centred along both axes, whichever way the box lays out
 * its children. It is spread into the card of the coloured figures, before the background colour,
 * so that a figure and its caption sit in the middle also when a neighbour makes the card taller.
 * It places the children as boxes; the lines inside them still need centred. Cards that must stay
 * aligned to an edge, or stretch their slots as the portraits do, should not take it.
 */
const middle: Look = { alignItems: 'center', justifyContent: 'center' }
/** A picture over the whole width of a card, up to its edges. */
const coverBox = (height: number): Look => ({ height: W(height), marginTop: -space.m, marginHorizontal: -space.m })
/**
 * Belongs to coverBox and needs the same height: 120 with 120, or 84 with 84. With a larger number
 * the picture would run over the texts below, with a smaller one it would leave a gap. The general
 * radius of 0 keeps the lower corners square where the texts follow, and the two upper ones
 * override it to follow the card's edge, which coverBox reaches by its negative margins. On the
 * group cards a circle of W(72) is then drawn up by W(36), so half of it lies on the cover; change
 * these two together.
 */
const coverPicture = (height: number): Look => ({
  width: '100%',
  height: W(height),
  borderRadius: 0,
  borderTopLeftRadius: radius.m,
  borderTopRightRadius: radius.m,
})

/** Cards side by side: menus, products, groups and people. */
export const cardGrids = () => ({
  /** Three to a line: a picture over a word. */
  DvTheme10: grid('DV_theme10', { ...tiles(), colWidth: '33%' }, [
    line(1, '/image', {
      onPressImage: '0',
      errorimage: 'defaultimage',
      style: box(W(40), W(40), { borderRadius: radius.s }),
      containerStyle: { alignSelf: 'center', marginBottom: space.s },
    }),
    line(2, 'string/text', { style: ink(13, 'medium', dark, { ...centred, lineHeight: F(17), maxHeight: F(34) }) }),
  ]),

  /** Goods with a large picture, a name and two facts. */
  DvTheme14: grid('DV_theme14', { ...tiles(), colWidth: '50%' }, [
    line(1, 'image/image', { errorimage: 'defaultimage', containerStyle: coverBox(120), style: coverPicture(120) }),
    line(2, '/text', { style: heading(), containerStyle: { marginTop: space.s } }),
    cell(3, '/text', { style: note() }),
    cell(4, '/text', { itemWidth: 'auto', style: ink(14, 'bold', dark, oneLine(14)) }),
  ]),

  /** Portraits that look over the edge of their card. */
  DvTheme16: grid(
    'DV_theme16',
    {
      ...tiles(),
      itemStyle: card({ marginHorizontal: 5, marginTop: W(40), alignItems: 'stretch' }),
      colWidth: '50%',
    },
    [
      line(1, 'image/image', {
        errorimage: 'avatar',
        containerStyle: { alignSelf: 'center', marginTop: -W(40) - space.m },
        style: circle(W(88), { borderWidth: 4, borderColor: palette.card }),
      }),
      line(2, '/text', {
        style: ink(18, 'bold', dark, { ...centred, lineHeight: F(23) }),
        containerStyle: { marginTop: space.s },
      }),
      line(3, '/text', { style: ink(13, 'bold', grey, { ...centred, lineHeight: F(18) }) }),
    ],
  ),

  /** Nothing but pictures. */
  SingleBigImage: grid(
    'DV_theme18',
    { ...tiles(), itemStyle: { marginHorizontal: 5, marginBottom: 10 }, colWidth: '50%' },
    [
      line(1, 'image/image', {
        errorimage: 'defaultimage',
        style: { width: '100%', height: W(220), borderRadius: radius.m },
      }),
    ],
  ),

  /** Nothing but words. */
  SingleTextCardMini: grid('DV_theme23', { ...tiles(), colWidth: '50%' }, [
    line(1, '/text', { style: heading(), containerStyle: { flexGrow: 1, justifyContent: 'center' } }),
  ]),

  /** Figures in white on the row's colour. */
  DvTheme28: grid(
    'DV_theme28',
    { ...tiles(), itemStyle: card({ marginHorizontal: 5, ...middle, backgroundColor: palette.soft }), colWidth: '33%' },
    [
      line(1, '/text', {
        defaultdata: 'N/A',
        onRowColour: true,
        style: ink(24, 'bold', '#fff', { ...centred, ...oneLine(24) }),
      }),
      line(2, '/text', {
        defaultdata: 'N/A',
        onRowColour: true,
        style: ink(12, 'bold', '#fff', { ...centred, lineHeight: F(16) }),
      }),
    ],
  ),

  /** A shop's shelf: heart and mark above the picture, name and price below, and the way into the basket. */
  DVtheme30: grid('DV_theme30', { ...tiles(), colWidth: '50%' }, [
    cell(1, 'button/heartButton', { style: { alignItems: 'flex-start', marginTop: -space.s } }),
    cell(2, 'text/text', {
      itemWidth: 'auto',
      style: ink(11, 'bold', '#fff', centred),
      containerStyle: {
        backgroundColor: palette.danger,
        borderRadius: radius.round,
        paddingHorizontal: space.s,
        paddingVertical: 2,
      },
    }),
    line(3, 'image/image', {
      onPressImage: '0',
      errorimage: 'defaultimage',
      resizeMode: 'contain',
      style: { width: '100%', height: W(107), borderRadius: radius.s },
    }),
    line(4, 'text', { style: ink(12, 'regular', grey), containerStyle: { marginTop: space.s } }),
    line(5, 'text', { style: ink(15, 'bold', dark, { lineHeight: F(20), maxHeight: F(40) }) }),
    cell(6, 'text', {
      itemWidth: 'auto',
      style: ink(15, 'bold', dark, oneLine(15)),
      containerStyle: { marginTop: space.s },
    }),
    cell(7, 'text', {
      style: ink(12, 'regular', grey, { textAlign: 'right' }),
      containerStyle: { marginTop: space.s },
    }),
    line(8, 'button/iconButton', {
      iconname: 'shopping-bag',
      iconColor: onAccent(),
      containerStyle: {
        alignSelf: 'flex-end',
        width: touch,
        marginTop: space.s,
        borderRadius: radius.m,
        backgroundColor: accent(),
      },
    }),
  ]),

  /** Three to a line: an icon over a caption. */
  DVtheme38: grid('DV_theme38', { ...tiles(), colWidth: '33%' }, [
    line(1, '/image', {
      errorimage: 'defaultimage',
      style: box(W(28), W(28), { borderRadius: radius.s }),
      containerStyle: { marginBottom: space.s },
    }),
    line(2, '/text', { style: ink(13, 'bold', dark, { lineHeight: F(17), maxHeight: F(34) }) }),
  ]),

  /** Two lines of cards that scroll sideways together, each with a picture behind its texts. */
  DVtheme49: grid(
    'DV_theme49',
    {
      ...tiles(),
      itemStyle: card({ marginHorizontal: 5, width: W(167), height: W(125), padding: 0, overflow: 'hidden' }),
      backgroundImageGradient: '1',
      rowCount: 2,
      colWidth: W(177),
    },
    [
      background(1, '/image', {
        resizeMode: 'cover',
        style: { height: W(125), padding: space.m, borderRadius: radius.m, justifyContent: 'flex-end' },
      }),
      line(2, '/image', {
        resizeMode: 'contain',
        onPressImage: '0',
        errorimage: 'none',
        style: box(W(30), W(26), { borderRadius: 4 }),
        containerStyle: { marginBottom: 'auto' },
      }),
      line(3, 'text/text', { style: ink(15, 'bold', '#fff', { lineHeight: F(20), maxHeight: F(40) }) }),
      line(4, 'text/description', { style: ink(13, 'regular', '#fff', oneLine(13)) }),
    ],
  ),

  /** Groups to join: a cover, the group's picture over its edge, and a button. */
  DVtheme73: grid('DV_theme73', { ...tiles(), colWidth: '50%' }, [
    line(1, 'image', {
      errorimage: 'registerAssets',
      resizeMode: 'cover',
      containerStyle: coverBox(84),
      style: coverPicture(84),
    }),
    line(2, 'image/image', {
      errorimage: 'avatar',
      containerStyle: { alignSelf: 'center', marginTop: -W(36) },
      style: circle(W(72), { borderWidth: 3, borderColor: palette.card }),
    }),
    line(3, 'text', { style: { ...heading(), ...centred }, containerStyle: { marginTop: space.s } }),
    line(4, 'text', { style: note(centred) }),
    bottom(5, 'button/textButton', {
      labelname: 'Элсэх',
      containerStyle: {
        marginTop: space.m,
        borderRadius: radius.m,
        backgroundColor: palette.fill,
        alignItems: 'center',
      },
      textStyle: ink(14, 'bold', dark),
    }),
  ]),
})
