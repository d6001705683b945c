/*
 * Builds the templates of lists that run sideways, each one a call to `list` with a code, a frame
 * and its positioned fields. The frame comes either from `bare`, which sets a width and no card,
 * or from the shared `strip`; `onWhite` wraps a frame and replaces just the body's background,
 * keeping its other keys. `round`, `onGround` and `ring` fill position 1, so the words that go
 * with them start at position 2. Sizes and palette colours used here are read while
 * `sidewaysLists` runs, so each call builds its templates afresh and nothing is kept between
 * calls.
 */
import { palette, radius, space } from '@/core/ui/look'
import { box, circle, dark, grey, ground, heading, ink, note, oneLine, page, strip } from '../looks'
import { line, list, right, slot } from '../slots'
import type { Look, TemplateField, WidgetTemplate } from '../template'
import { F, H, W } from '../units'

/**
 * Shared by the styles below, which copy it by spreading, so a change here moves them all while no
 * list can alter it for another. It holds no measured size, which is why it can stand outside a
 * function.
 */
const centred: Look = { textAlign: 'center' }
/**
 * Only the letter size varies: line height stays at 16 and the height limit at 32, so there is
 * room for two lines whether the size is 11 or 14. A size above 16 would outgrow its line, and a
 * third line needs a larger `maxHeight`. Callers that want a margin spread the result and add
 * theirs after it, as `DVtheme92` does with `marginTop`.
 */
const caption = (size = 12): Look => ink(size, 'bold', dark, { ...centred, lineHeight: F(16), maxHeight: F(32) })

/** Pictures and words in a line, without cards around them. */
const bare = (width: number, more: Look = {}): WidgetTemplate => ({
  horizontal: true,
  bodyStyle: page({ backgroundColor: palette.card, paddingBottom: space.m }),
  itemStyle: { width: W(width), marginRight: space.m, alignItems: 'center', ...more },
})

/** Cards with a ground of their own. */
const onWhite = (template: WidgetTemplate): WidgetTemplate => ({
  ...template,
  bodyStyle: { ...template.bodyStyle, backgroundColor: palette.card },
})

/**
 * `size` is the diameter in `W` units and has to fit the width given to `bare`: 88 in an item of
 * 92 leaves 4 units, 2 at either side. `keys` is spread last and replaces whole entries, not parts
 * of them. `errorimage: 'avatar'` swaps just the fallback picture, but a `containerStyle` passed
 * here would drop the centring and the space below unless it repeats them.
 */
const round = (size: number, keys: TemplateField = {}) =>
  line(1, 'image/image', {
    onPressImage: '0',
    resizeMode: 'cover',
    errorimage: 'defaultimage',
    style: circle(W(size)),
    containerStyle: { alignSelf: 'center', marginBottom: space.s },
    ...keys,
  })

/** An icon on a light ground of its own. */
const onGround = (size: number) =>
  line(1, 'image', {
    onPressImage: '0',
    resizeMode: 'contain',
    errorimage: 'defaultimage',
    style: box(W(size), W(size), { borderRadius: 0 }),
    containerStyle: {
      alignSelf: 'center',
      alignItems: 'center',
      justifyContent: 'center',
      marginBottom: space.s,
      ...box(W(68), W(68), { borderRadius: radius.m, backgroundColor: '#E1ECF9' }),
    },
  })

/**
 * The radius follows from the size: 80 gives 80 / 2 - 5 = 35, and 90 gives 40. A stroke of 6
 * centred on a radius of 35 reaches 38, inside the half width of 40; a thicker stroke needs more
 * than the 5 taken off. All four measures go through `H`, so the box stays square and the ring
 * keeps its proportions, whereas the item around it is measured with `W`. A `width` or `height`
 * passed in `keys` would not change the radius, so resize through `size`.
 */
const ring = (size: number, keys: TemplateField = {}) =>
  line(1, 'chart/circleChartInsideValue', {
    width: H(size),
    height: H(size),
    strokeWidth: H(6),
    radius: H(size / 2 - 5),
    containerStyles: { alignItems: 'center' },
    ...keys,
  })

/** Cards in a line that scrolls sideways: people, menus, rings and news. */
export const sidewaysLists = () => ({
  /** Small round pictures, as in a bar. */
  HorizontalCircleMini: list('DV_theme41', bare(70), [round(40), line(2, 'label/text', { style: caption(11) })]),

  /** People: their name, and what they are. */
  HorizontalCircle2Text: list('DV_theme43', { renderNoPositionFields: '0', ...bare(92) }, [
    round(60, { errorimage: 'avatar' }),
    line(2, 'label/text', { defaultdata: 'N/A', style: caption() }),
    line(3, 'label/text', {
      defaultdata: 'N/A',
      style: ink(11, 'regular', grey, { ...centred, lineHeight: F(14), maxHeight: F(28) }),
    }),
  ]),

  /** Icons on a light ground. */
  Dvtheme52: list('DV_theme52', bare(92), [onGround(30), line(2, '/description', { style: caption(13) })]),

  /** Large round pictures. */
  CircleMenu: list('DV_theme55', { renderNoPositionFields: '0', ...bare(92) }, [
    round(88),
    line(2, '/text', { style: caption(14) }),
  ]),

  /** A picture on a white card. */
  DVtheme58: list('DV_theme58', strip(106, { alignItems: 'center' }), [
    line(1, 'image', {
      onPressImage: '0',
      resizeMode: 'contain',
      errorimage: 'defaultimage',
      style: box(W(76), W(76), { borderRadius: radius.m }),
      containerStyle: { alignSelf: 'center', marginBottom: space.s },
    }),
    line(2, '/text', { style: caption(13) }),
  ]),

  /** Square pictures with a name below. */
  DVtheme60: list('DV_theme60', bare(108), [
    line(1, 'image/image', {
      onPressImage: '0',
      resizeMode: 'cover',
      errorimage: 'defaultimage',
      style: box(W(108), W(108), { borderRadius: radius.m }),
      containerStyle: { marginBottom: space.s },
    }),
    line(2, '/text', { style: caption(13) }),
  ]),

  /** A figure over its word. */
  DVtheme92: list('DV_theme92', bare(72), [
    line(1, '/text', {
      style: ink(16, 'bold', dark, { ...centred, ...oneLine(16) }),
      containerStyle: {
        alignSelf: 'center',
        justifyContent: 'center',
        minWidth: W(48),
        maxWidth: '100%',
        minHeight: W(36),
        paddingHorizontal: space.s,
        borderRadius: radius.m,
        backgroundColor: palette.fill,
      },
    }),
    line(2, '/text', { style: { ...caption(), marginTop: space.xs } }),
  ]),

  /** As `Dvtheme52`, with a larger icon. */
  DVtheme93: list('DV_theme93', bare(88), [onGround(36), line(2, '/description', { style: caption(14) })]),

  /** Devices: their switch, their picture, their name. */
  DVtheme129: list('DV_theme129', onWhite(strip(124, { backgroundColor: ground, borderRadius: radius.l })), [
    line(1, 'boolean/simple', { containerStyle: { alignSelf: 'flex-end' } }),
    line(2, 'image', {
      resizeMode: 'contain',
      errorimage: 'defaultimage',
      style: box(W(28), W(28)),
      containerStyle: { marginTop: space.l },
    }),
    line(3, 'text', {
      style: ink(14, 'bold', dark, { marginTop: space.l, lineHeight: F(18), maxHeight: F(36) }),
    }),
  ]),

  /** A ring with its value, and what it says. */
  DVtheme137: list('DV_theme137', { renderNoPositionFields: '0', ...strip(106, { alignItems: 'center' }) }, [
    ring(80),
    line(2, 'text/string', {
      mainStyle: {
        maxWidth: '100%',
        flexDirection: 'row',
        justifyContent: 'center',
        gap: space.xs,
        marginTop: space.s,
      },
      stylelabel: ink(11, 'regular', grey, oneLine(11)),
      style: ink(11, 'bold', dark, oneLine(11)),
      containerStyle: { flexShrink: 1 },
    }),
    line(3, '/text', { style: { ...caption(13), marginTop: space.s } }),
  ]),

  /** A ring with the bare value. */
  DVtheme146: list('DV_theme146', { renderNoPositionFields: '0', ...bare(100) }, [
    ring(90, { showPercent: '0', labelShow: '0' }),
    line(2, 'text/text', { style: caption(11) }),
  ]),

  /** News: a picture, who wrote it, and the first words. */
  DVtheme154: list('DV_theme154', strip(300, { padding: 0, overflow: 'hidden', paddingBottom: space.m }), [
    line(1, 'image/imageBackground', {
      errorimage: 'defaultimage',
      itemHeight: W(160),
      style: { width: W(300), height: W(160), borderTopLeftRadius: radius.m, borderTopRightRadius: radius.m },
    }),
    slot(2, '', {
      itemWidth: W(48),
      errorimage: 'avatar',
      onPressImage: '0',
      style: circle(W(32)),
      containerStyle: { marginTop: space.m, marginLeft: space.m },
    }),
    slot(3, 'text', { style: { ...heading(), ...oneLine(15), marginTop: space.m } }),
    line(4, 'text/description', { style: note({ maxHeight: F(36), marginLeft: W(56), marginRight: space.m }) }),
  ]),

  /** A word to the reader, with a picture at its end. */
  DVtheme155: list(
    'DV_theme155',
    onWhite(strip(340, { backgroundColor: '#EEECFF', padding: 0, paddingLeft: space.l, overflow: 'hidden' })),
    [
      line(1, 'text', { style: { ...heading(), marginTop: space.l } }),
      line(2, 'text', {
        style: note({ color: palette.soft, marginTop: space.xs, marginBottom: space.l, maxHeight: F(54) }),
      }),
      right(3, 'image/image', {
        resizeMode: 'contain',
        errorimage: 'defaultimage',
        style: box(W(120), W(120)),
      }),
    ],
  ),
})
