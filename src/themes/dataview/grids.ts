import { gutter, palette, radius, space } from '@/core/ui/look'
import { glassInput } from '../bandFields'
import { box, card, circle, dark, grey, ground, heading, ink, note, oneLine, page, tiles } from '../looks'
import { background, cell, grid, line, slot, top } from '../slots'
import type { Look, WidgetTemplate } from '../template'
import { F, H, W } from '../units'

const centred: Look = { textAlign: 'center' }
/** A caption of two lines at most. */
const caption = (size = 13): Look => ink(size, 'bold', dark, { ...centred, lineHeight: F(17), maxHeight: F(34) })

/** An icon that stands in the middle, or at the beginning, of its tile. */
const sign = (size: number, alignSelf: 'center' | 'flex-start' = 'center') => ({
  onPressImage: '0' as const,
  resizeMode: 'contain' as const,
  errorimage: 'defaultimage',
  style: box(W(size), W(size), { borderRadius: radius.s }),
  containerStyle: { alignSelf, marginBottom: space.s },
})

/** Car plates under a yellow title bar. */
const plates = (): WidgetTemplate => ({
  titleShow: '1',
  titleStyle: { paddingTop: space.m, paddingBottom: space.xs, paddingHorizontal: gutter },
  headerGradient: true,
  headerStyle: { backgroundColor: '#F6D139' },
  headerTitleStyle: { color: '#2D2D2D' },
  colWidth: '50%',
  ...tiles(),
})

/** Tiles: figures, menus, products and people. */
export const grids = () => ({
  /** A time and what it is, three to a line. */
  DvTheme29: grid('DV_theme29', { ...tiles(), colWidth: '33%' }, [
    line(1, 'text/text', { style: note(oneLine(13)) }),
    cell(2, 'text/text', { itemWidth: 'auto', defaultdata: '-- : --', style: ink(20, 'bold', dark, oneLine(20)) }),
    cell(3, 'text/text', {
      itemWidth: 'auto',
      defaultdata: '-',
      style: ink(12, 'bold', palette.warning, { ...oneLine(12), marginLeft: space.xs }),
    }),
  ]),

  /** A menu: a white tile with its picture, and the name below it. */
  MenuW: grid(
    'DV_theme31',
    { ...tiles(), itemStyle: { alignItems: 'center', paddingBottom: space.m }, colWidth: '25%' },
    [
      line(1, '/image', {
        ...sign(36),
        containerStyle: {
          alignSelf: 'center',
          alignItems: 'center',
          justifyContent: 'center',
          ...box(W(68), W(68), { borderRadius: 20, backgroundColor: palette.card }),
        },
      }),
      line(2, 'string/text', {
        style: ink(12, 'medium', dark, { ...centred, lineHeight: F(15), maxHeight: F(30), marginTop: space.s }),
      }),
    ],
  ),

  /** An icon over its name, both at the left. */
  DVtheme39: grid('DV_theme39', { ...tiles(), colWidth: '33%' }, [
    top(1, '/image', sign(36, 'flex-start')),
    line(2, '/text', { style: ink(13, 'bold', dark, { lineHeight: F(17), maxHeight: F(34) }) }),
  ]),

  /** Plates, and what stands beside each. */
  DVtheme57: grid('DV_theme57', plates(), [
    line(1, 'text/text', { defaultdata: '0000AAA', style: ink(24, 'robotoMedium', dark, oneLine(24)) }),
    line(2, 'text/text', { style: ink(14, 'roboto', grey, { textAlign: 'right', ...oneLine(14) }) }),
  ]),

  /** The same with a text between. */
  DVtheme61: grid('DV_theme61', plates(), [
    line(1, 'text/text', { defaultdata: '0000AAA', style: ink(12, 'robotoMedium', grey, oneLine(12)) }),
    line(2, 'text/text', { style: ink(16, 'robotoBold', dark, oneLine(16)) }),
    line(3, 'text/text', { style: ink(14, 'roboto', grey, { textAlign: 'right', ...oneLine(14) }) }),
  ]),

  /** Small pictures with their names. */
  Dvtheme68: grid('DV_theme68', { ...tiles(), bodyStyle: page({ backgroundColor: palette.card }), colWidth: W(100) }, [
    line(1, 'image', sign(56)),
    line(2, '/description', { style: caption() }),
  ]),

  /** Three to a line: an icon over a name, both in the middle. */
  DVtheme87: grid('DV_theme87', { ...tiles(), colWidth: '33%' }, [
    line(1, 'image/image', sign(32)),
    line(2, 'text/text', { style: caption() }),
  ]),

  /** Goods with a large picture. */
  DVtheme133: grid(
    'DV_theme133',
    {
      renderNoPositionFields: '0',
      bodyStyle: page({ backgroundColor: palette.card, paddingHorizontal: gutter - 5 }),
      itemStyle: card({ marginHorizontal: 5, backgroundColor: ground }),
      colWidth: '50%',
    },
    [
      line(1, 'image/image', {
        onPressImage: '0',
        errorimage: 'defaultimage',
        style: { width: '100%', height: W(140), borderRadius: radius.m },
      }),
      line(2, 'text/text', { style: note({ marginTop: space.s, ...oneLine(13) }) }),
      line(3, '/text', { style: heading() }),
    ],
  ),

  /** Faces, with a mark of their own. */
  DVtheme138: grid(
    'DV_theme138',
    {
      criteriaGradient: '1',
      criterias: [slot(2, '', { ...glassInput(), buttonStyle: { backgroundColor: palette.card } })],
      bodyStyle: page({ backgroundColor: palette.card }),
      itemStyle: { alignItems: 'center', paddingVertical: space.s },
      colWidth: '25%',
    },
    [
      line(1, 'image/image', {
        onPressImage: '0',
        resizeMode: 'cover',
        errorimage: 'avatar',
        style: circle(W(60)),
        containerStyle: { alignSelf: 'center', marginBottom: space.s },
      }),
      line(2, 'label/text', { defaultdata: 'N/A', style: caption(12) }),
      line(3, 'label/text', { style: ink(11, 'regular', grey, { ...centred, lineHeight: F(14), maxHeight: F(28) }) }),
      top(4, 'image/image', {
        onPressImage: '0',
        resizeMode: 'cover',
        errorimage: 'none',
        style: circle(W(20), { borderWidth: 2, borderColor: palette.card }),
        containerStyle: { position: 'absolute', right: W(12), top: 0, zIndex: 1 },
      }),
    ],
  ),

  /** Figures in white on a colour. */
  DVtheme141: grid(
    'DV_theme141',
    { ...tiles(), itemStyle: card({ marginHorizontal: 5, backgroundColor: '#1F7A7F' }), colWidth: '50%' },
    [
      line(1, 'text/text', { style: ink(24, 'bold', '#fff', oneLine(24)) }),
      line(2, 'label/text', { style: ink(13, 'regular', '#fff', { lineHeight: F(17), maxHeight: F(34) }) }),
    ],
  ),

  /** A word beside its picture. */
  DVtheme151: grid('DV_theme151', { ...tiles(), bodyStyle: page({ backgroundColor: palette.card }), colWidth: '50%' }, [
    slot(1, 'text/text', {
      style: ink(14, 'medium', dark, { lineHeight: F(18), maxHeight: F(36) }),
      containerStyle: { minHeight: W(52), justifyContent: 'center' },
    }),
    slot(2, 'image/image', {
      itemWidth: W(52),
      onPressImage: '0',
      errorimage: 'defaultimage',
      style: box(W(52), W(52), { borderRadius: radius.s }),
    }),
  ]),

  /** Pictures of two heights, each with its words on it. */
  DVtheme156: grid(
    'DV_theme156',
    {
      // As high as its pictures, and what parts them.
      randomHeight: { evenItemHeight: H(175) + 10, oddItemHeight: H(238) + 10 },
      bodyStyle: page({ backgroundColor: palette.card }),
      itemStyle: { marginHorizontal: 5 },
      colWidth: '50%',
    },
    [
      background(1, 'file', {
        randomHeight: { evenItemHeight: H(175), oddItemHeight: H(238) },
        errorimage: 'defaultimage',
        style: { width: '100%', height: H(238), borderRadius: radius.m, paddingHorizontal: space.m, paddingTop: H(28) },
      }),
      cell(2, 'text', { style: ink(16, 'bold', dark, centred) }),
      // Whatever the picture shows there.
      cell(3, 'text/text', {
        itemWidth: 'auto',
        style: ink(12, 'medium', dark, {
          ...centred,
          minWidth: 24,
          paddingHorizontal: 6,
          paddingVertical: 2,
          borderRadius: 12,
          backgroundColor: 'rgba(255, 255, 255, 0.86)',
        }),
      }),
    ],
  ),
})
