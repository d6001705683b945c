/*
 * Maps template names to layouts of picture-led cards and tiles: each call of cardStrips() makes a
 * new object, whose entries hand theme codes, widget-wide settings and numbered slots to a builder
 * from '../slots'. The local helpers supply the repeated styles and spread the caller's keys last.
 * That spread is shallow, so a style given to backdrop replaces its whole default style; callers
 * that change it must repeat padding and corner radius. Positions are explicit numbers and one
 * entry lists 2 ahead of 1, so array order need not follow them. The bank card's height is the
 * larger of H(220) and four button rows plus padding at both ends, so it grows with touch.
 */
import { palette, radius, space, touch } from '@/core/ui/look'
import {
  accent,
  box,
  card,
  cards,
  circle,
  dark,
  grey,
  heading,
  ink,
  note,
  oneLine,
  page,
  slides,
  stateRoom,
  strip,
} from '../looks'
import { background, bottom, carousel, cell, type Kind, line, list, right, slot, template, top } from '../slots'
import type { Look, TemplateField } from '../template'
import { F, H, SH, SW, W } from '../units'

/**
 * The line height is 1.3 times the size, rounded before F scales it: 17 gives 22.1, so F(22), and
 * 16 gives 20.8, so F(21). Some callers cap the height in whole lines of that result: F(44) at
 * size 17 is two lines of 22, and F(63) at size 16 is three lines of 21. Change the factor or a
 * caller's size and those caps must change too, or the last line is cut through. Keys in more come
 * last, so a lineHeight given there replaces the computed one, while size itself goes to ink
 * unscaled.
 */
const white = (size: number, face: Parameters<typeof ink>[1], more: Look = {}) =>
  ink(size, face, '#fff', { lineHeight: F(Math.round(size * 1.3)), ...more })

/** A picture that fills the card; its texts stand at the foot, where the picture grows dark. */
const backdrop = (
  position: number,
  height: number,
  keys: TemplateField = {},
  kind: Kind = 'image/listImageBackground',
) =>
  background(position, kind, {
    errorimage: 'listDefault',
    gradientColors: ['rgba(17, 24, 39, 0.2)', 'rgba(17, 24, 39, 0.8)'],
    style: { height: H(height), padding: space.l, borderRadius: radius.l, justifyContent: 'flex-end' },
    ...keys,
  })
/** A card that is nothing but its picture. */
const bare = (more: Look = {}): Look => ({ marginBottom: space.m, borderRadius: radius.l, ...more })

/** A button that lets the picture behind it through. */
const glass = (more: Look = {}): TemplateField => ({
  containerStyle: {
    minHeight: touch,
    paddingHorizontal: space.m,
    borderRadius: radius.round,
    backgroundColor: 'rgba(255, 255, 255, 0.9)',
    ...more,
  },
  textStyle: ink(13, 'bold', dark),
})

/** Cards with large pictures, one after the other or sideways. */
export const cardStrips = () => ({
  /** Bank cards: the holder, the number and the amount, and what can be done with them. */
  CardButtonW1: list(
    'DV_theme2',
    {
      bodyStyle: page(),
      itemStyle: bare(),
      rightItemsStyle: { justifyContent: 'space-between', maxWidth: '42%' },
      backgroundImageGradient: '1',
    },
    [
      backdrop(1, 220, {
        gradientColors: ['rgba(17, 24, 39, 0.5)', 'rgba(17, 24, 39, 0.75)'],
        // The four buttons stand one below the other.
        style: {
          height: Math.max(H(220), 4 * (touch + space.xs) + 2 * space.l),
          padding: space.l,
          borderRadius: radius.l,
        },
      }),
      line(2, 'text', { defaultdata: 'cardName', style: white(17, 'bold', { maxHeight: F(44) }) }),
      line(4, 'text/string', {
        defaultdata: '000000',
        stylelabel: white(12, 'regular'),
        style: white(15, 'medium', oneLine(15)),
      }),
      line(6, 'text/string', {
        defaultdata: '0',
        stylelabel: white(12, 'regular'),
        style: white(24, 'bold', oneLine(24)),
      }),
      ...[3, 5, 7, 8].map((position) => right(position, position === 8 ? 'button/button' : '/button', glass())),
      line(10, '', { style: white(13, 'regular', oneLine(13)) }),
    ],
  ),

  /** The same with one button, and the state on a pill. */
  CardButtonStatus: template(
    ['DV_theme11', 'DV_theme59'],
    {
      bodyStyle: page(),
      itemStyle: bare(),
      itemWidth: SW(90),
      carouselLayout: 'default',
      backgroundImageGradient: '1',
    },
    [
      backdrop(1, 180, { resizeMode: 'cover' }),
      line(2, 'text/text', {
        style: ink(12, 'bold', dark),
        containerStyle: {
          alignSelf: 'flex-end',
          marginBottom: 'auto',
          maxWidth: '100%',
          paddingHorizontal: space.m,
          paddingVertical: space.xs,
          borderRadius: radius.round,
          backgroundColor: palette.card,
        },
      }),
      line(3, 'text/description', { style: white(15, 'bold', { textAlign: 'right' }) }),
      line(4, 'button/button', { ...glass({ alignSelf: 'flex-end', marginTop: space.s }) }),
    ],
  ),

  /** Figures as rings, side by side. */
  CircleChartPercentW: list(
    ['DV_theme15', 'BP_theme16'],
    { ...strip(300, { minHeight: W(120) }), rightItemsStyle: { maxWidth: '60%' } },
    [
      line(1, 'chart/circleChartInsideValue', { width: W(88), height: W(88), strokeWidth: 8 }),
      line(2, '/text', { style: ink(11, 'regular', grey, { textAlign: 'center', width: W(88) }) }),
      right(3, 'text/description', { style: note({ textAlign: 'right' }) }),
      right(4, 'text/text', {
        texttype: 'currency',
        style: ink(20, 'bold', dark, { textAlign: 'right', ...oneLine(20) }),
      }),
      right(5, 'text/text', { style: note({ textAlign: 'right' }) }),
    ],
  ),

  /** Articles with their picture on top. */
  ListW2: list(
    'DV_theme17',
    {
      ...cards(),
      loop: '1',
      inactiveSlideScale: 0.85,
      itemWidth: SW(78),
      sliderWidth: SW(100),
      activeSlideAlignment: 'center',
    },
    [
      top(1, 'image/listImageBackground', {
        errorimage: 'defaultimage',
        containerStyle: { marginTop: -space.m, marginHorizontal: -space.m, marginBottom: space.m },
        style: { height: H(180) },
      }),
      cell(2, 'text/title', {
        defaultdata: 'N/A',
        rowItemCount: 1,
        style: ink(17, 'bold', dark, { lineHeight: F(22) }),
        containerStyle: stateRoom(),
      }),
      bottom(3, 'text/text', {
        defaultdata: 'N/A',
        rowItemCount: 1,
        style: note(),
        containerStyle: { marginTop: space.xs },
      }),
    ],
  ),

  /** Pictures one after the other. */
  SingleHorizontalImageW: carousel(
    'DV_theme24',
    {
      loop: '1',
      inactiveSlideScale: 0.85,
      itemWidth: SW(78),
      sliderWidth: SW(100),
      activeSlideAlignment: 'center',
      bodyStyle: { paddingTop: space.m },
      itemStyle: bare(),
    },
    [
      line(1, '/image', {
        resizeMode: 'cover',
        errorimage: 'defaultimage',
        style: { width: '100%', height: H(190), borderRadius: radius.l },
      }),
    ],
  ),

  /** Events: a picture, where and when, and the title. */
  DvTheme26: carousel('DV_theme26', slides(210), [
    line(1, '/image', {
      onPressImage: '0',
      errorimage: 'defaultimage',
      containerStyle: { marginTop: -space.m, marginHorizontal: -space.m, marginBottom: space.s },
      style: {
        width: '100%',
        height: W(130),
        borderRadius: 0,
        borderTopLeftRadius: radius.m,
        borderTopRightRadius: radius.m,
      },
    }),
    ...['N/A', '-- : -- ', '-- : --'].map((defaultdata, index) =>
      cell(index + 2, '/description', {
        rowItemCount: 3,
        defaultdata,
        ...(index === 0 && { itemWidth: '40%' as const }),
        style: ink(12, 'regular', grey, { ...oneLine(12), textAlign: index ? 'right' : 'left' }),
      }),
    ),
    line(5, '/title', {
      defaultdata: 'N/A',
      style: heading(),
      containerStyle: stateRoom({ marginTop: space.xs }),
    }),
  ]),

  /** Pictures with a heading on them. */
  DvTheme27: carousel(
    'DV_theme27',
    {
      itemStyle: bare({ marginHorizontal: space.xs }),
      bodyStyle: { paddingTop: space.m },
      backgroundImageGradient: '1',
      inactiveSlideScale: 0.9,
    },
    [
      backdrop(1, 180, { type: 'file' }, '/image'),
      line(2, '/text', { style: white(18, 'bold') }),
      line(3, '/text', { style: white(13, 'regular') }),
    ],
  ),

  /** People or topics as circles with a name. */
  DVtheme32: list('DV_theme32', { ...strip(71), itemStyle: { width: W(76), marginRight: space.s } }, [
    line(1, '/image', {
      onPressImage: '0',
      errorimage: 'avatar',
      containerStyle: { alignSelf: 'center' },
      style: circle(W(68)),
    }),
    line(2, '/text', {
      style: ink(12, 'bold', dark, { textAlign: 'center', lineHeight: F(16), maxHeight: F(32) }),
      containerStyle: { marginTop: space.xs },
    }),
  ]),

  /** A shop's shelf, sideways: heart and mark lie over the picture. */
  DVtheme33: list('DV_theme33', { ...strip(160), colWidth: '50%' }, [
    top(1, 'button/heartButton', { style: { alignItems: 'flex-start', marginTop: -space.s } }),
    top(2, 'text/text', {
      itemWidth: 'auto',
      style: ink(11, 'bold', '#fff', { textAlign: 'center' }),
      containerStyle: {
        maxWidth: '100%',
        paddingHorizontal: space.s,
        paddingVertical: 2,
        borderRadius: radius.round,
        backgroundColor: palette.danger,
      },
    }),
    line(3, 'image/image', {
      onPressImage: '0',
      errorimage: 'defaultimage',
      resizeMode: 'contain',
      style: { width: '100%', height: W(130), borderRadius: radius.s },
      containerStyle: { marginBottom: space.s },
    }),
    line(4, 'text/title', { style: heading(), containerStyle: stateRoom() }),
    line(5, 'text/title', { style: note(oneLine(13)), containerStyle: stateRoom() }),
    line(6, 'text', { style: ink(16, 'bold', dark, oneLine(16)), containerStyle: { marginTop: space.s } }),
  ]),

  /** Banners over the whole width, with a button. */
  Dvtheme35: carousel(
    'DV_theme35',
    {
      loop: '1',
      inactiveSlideScale: 1,
      itemWidth: SW(100),
      sliderWidth: SW(100),
      activeSlideAlignment: 'center',
      backgroundImageGradient: '1',
      dotContainerStyle: { position: 'absolute', bottom: 0, alignSelf: 'center' },
      dotStyle: { backgroundColor: '#fff' },
    },
    [
      background(1, '/image', {
        style: { height: SH(54), padding: space.l, paddingBottom: 56, justifyContent: 'flex-end' },
      }),
      slot(2, '/button', {
        side: 'body',
        rowItemCount: 1,
        rightIconName: 'arrow-right',
        mainStyle: { alignSelf: 'center' },
        containerStyle: {
          borderRadius: radius.round,
          paddingHorizontal: space.xl,
          backgroundColor: accent(),
        },
      }),
    ],
  ),

  /** Small tiles: a picture over a word. */
  Dvtheme36: list('DV_theme36', strip(108, { alignItems: 'center', justifyContent: 'center', minHeight: W(108) }), [
    line(1, 'image', {
      errorimage: 'defaultimage',
      onPressImage: '0',
      containerStyle: { alignSelf: 'center', marginBottom: space.s },
      style: box(W(36), W(36), { borderRadius: radius.s }),
    }),
    cell(2, '/description', {
      style: ink(13, 'bold', grey, { textAlign: 'center', lineHeight: F(17), maxHeight: F(34) }),
    }),
  ]),

  /** Tall pictures with a heading, a line at the foot and a label. */
  DVtheme47: carousel(
    'DV_theme47',
    { ...slides(250), itemStyle: bare({ width: W(250) }), loop: '1', backgroundImageGradient: '1' },
    [
      backdrop(1, 300),
      line(2, '/description', { style: white(18, 'bold') }),
      cell(3, '/text', { style: white(13, 'regular', oneLine(13)), containerStyle: { marginTop: space.s } }),
      cell(4, '/gradientBackgroundText', {
        itemWidth: 'auto',
        gradientColors: ['transparent', 'transparent'],
        mainStyle: { marginTop: space.s },
        containerStyle: {
          borderRadius: radius.round,
          backgroundColor: '#fff',
          paddingHorizontal: space.m,
          paddingVertical: 2,
        },
        style: ink(12, 'bold', dark),
      }),
    ],
  ),

  /** Small pictures with a label in their corner. */
  DVtheme48: carousel(
    'DV_theme48',
    { ...slides(180), itemStyle: bare({ width: W(180) }), loop: '1', backgroundImageGradient: '1' },
    [
      backdrop(1, 216, {
        gradientStart: { x: 0.5, y: 0.3 },
        gradientEnd: { x: 0.5, y: 1 },
        style: { height: H(216), padding: space.m, borderRadius: radius.l, justifyContent: 'flex-end' },
      }),
      line(2, '/title', {
        style: ink(12, 'bold', dark),
        containerStyle: {
          alignSelf: 'flex-end',
          maxWidth: '100%',
          marginRight: -space.m,
          marginBottom: 'auto',
          paddingHorizontal: space.m,
          paddingVertical: space.xs,
          borderTopLeftRadius: radius.m,
          borderBottomLeftRadius: radius.m,
          backgroundColor: '#FFCA58',
        },
      }),
      ...[white(15, 'bold'), white(12, 'regular', oneLine(12))].map((style, index) =>
        line(index + 3, '/gradientBackgroundText', {
          gradientColors: ['transparent', 'transparent'],
          mainStyle: { marginTop: space.xs },
          style,
        }),
      ),
    ],
  ),

  /** Events: the day on a chip over the picture. */
  Dvtheme75: list('DV_theme75', cards(), [
    top(2, 'image/image', {
      rowItemCount: 1,
      errorimage: 'news',
      containerStyle: { marginTop: -space.m, marginHorizontal: -space.m },
      style: {
        width: '100%',
        height: H(150),
        borderRadius: 0,
        borderTopLeftRadius: radius.m,
        borderTopRightRadius: radius.m,
      },
    }),
    cell(1, 'text', {
      rowItemCount: 1,
      style: ink(12, 'bold', dark),
      containerStyle: {
        alignSelf: 'flex-start',
        maxWidth: '100%',
        marginTop: -14,
        marginBottom: space.s,
        paddingHorizontal: space.m,
        paddingVertical: 6,
        borderRadius: radius.round,
        backgroundColor: palette.card,
        boxShadow: '0 1px 4px rgba(31, 41, 51, 0.2)',
      },
    }),
    line(3, 'text', { style: heading() }),
    line(4, 'text', { style: note() }),
  ]),

  /** Cards in the row's colour, with a picture at the foot. */
  DVtheme85: list(
    'DV_theme85',
    {
      ...strip(167),
      itemStyle: card({
        width: W(167),
        minHeight: W(200),
        marginRight: 10,
        borderRadius: radius.l,
        backgroundColor: palette.soft,
      }),
      renderNoPositionFields: '0',
    },
    [
      line(1, 'text/text', { onRowColour: true, style: white(16, 'extraBold', { maxHeight: F(63) }) }),
      line(2, 'text/text', { onRowColour: true, style: white(13, 'regular'), containerStyle: { marginTop: space.xs } }),
      line(3, 'text/text', { onRowColour: true, style: white(13, 'regular') }),
      line(4, '', {
        errorimage: 'avatar',
        containerStyle: { marginTop: 'auto', paddingTop: space.m },
        style: box(W(56), W(56), { borderRadius: radius.m }),
      }),
    ],
  ),
})
