/*
 * Describes carousels whose slides keep a fixed width: carousels() returns a new object per call,
 * each entry joining a theme code, slide settings and numbered slots. The slide and its picture
 * get their sizes separately, so the two numbers must change together, as with a slide height of
 * W(196) and behind(196). In the accounts entry the picture is positioned absolutely and takes no
 * room, so the three lines over it reserve its height: 64 + 64 + 72 = 200. Without that sum the
 * bottom row would move onto the picture or away from it. Keys passed to behind replace its
 * defaults whole, nested style included.
 */
import { palette, radius, space, touch } from '@/core/ui/look'
import { accent, box, dark, grey, ground, heading, ink, note, oneLine, page, slides, stateRoom } from '../looks'
import { background, bottom, carousel, line, slot, top } from '../slots'
import type { Look, WidgetTemplate } from '../template'
import { F, W } from '../units'

/** White words on a picture keep their distance from its edge. */
const inPicture: Look = { marginHorizontal: space.l }
/**
 * The weight is fixed to bold here; regular white text calls ink directly. The line height is not
 * rounded before F: size 16 gives 20.8, so two lines need 41.6 and fit the F(42) cap that callers
 * set at that size. A larger size under the same cap would lose part of its second line. Since
 * more is spread last, a lineHeight in it wins over the computed one, and margins such as
 * inPicture travel in the same argument.
 */
const white = (size: number, more: Look = {}) => ink(size, 'bold', '#fff', { lineHeight: F(size * 1.3), ...more })

/** A picture as large as the card, dark enough for white words. */
const behind = (height: number, keys: object = {}) =>
  background(1, 'image/listImageBackground', {
    onPressImage: '0',
    errorimage: 'listDefault',
    gradientColors: ['rgba(17, 24, 39, 0.4)', 'rgba(17, 24, 39, 0.75)'],
    resizeMode: 'cover',
    style: { width: '100%', height: W(height), borderRadius: radius.m },
    ...keys,
  })
/** One card at a time, its neighbours smaller beside it. */
const centre = (width: number, more: Look = {}): WidgetTemplate => ({
  itemWidth: W(width),
  bodyStyle: page({ paddingHorizontal: 0 }),
  itemStyle: { width: W(width), borderRadius: radius.m, ...more },
})

/**
 * One colour serves both the border and the left icon, which is what tells two neighbouring pills
 * apart, while the words stay dark on the card colour. The result holds three style keys and no
 * icon name, so the caller names the icon beside the spread, as with 'eye' and 'trash'. Both
 * callers spread it last: a containerStyle, leftIconStyle or textStyle written before the spread
 * would be lost, and one written after it would replace that whole object, minHeight included.
 * That minHeight keeps the button at least touch high however small its text is.
 */
const pill = (borderColor: string) => ({
  containerStyle: {
    minHeight: touch,
    paddingHorizontal: space.m,
    borderWidth: 1,
    borderColor,
    borderRadius: radius.round,
    backgroundColor: palette.card,
  },
  leftIconStyle: { color: borderColor, fontSize: F(14), marginRight: space.xs },
  textStyle: ink(13, 'medium', dark, oneLine(13)),
})

/** Cards that are turned one by one. */
export const carousels = () => ({
  /** Nothing but pictures. */
  SingleBigImageCarouselW: carousel('DV_theme22', { ...slides(200), itemStyle: { width: W(200) } }, [
    line(1, '/image', {
      errorimage: 'defaultimage',
      resizeMode: 'cover',
      style: box(W(200), W(270), { borderRadius: radius.m }),
    }),
  ]),

  /** A picture, a title and a note on a white card. */
  ListW2Carousel: carousel(
    'DV_theme42',
    { ...centre(300, { backgroundColor: palette.card, paddingBottom: space.m }), inactiveSlideScale: 0.85, loop: '1' },
    [
      top(1, 'image/listImageBackground', {
        errorimage: 'defaultimage',
        resizeMode: 'cover',
        style: {
          width: W(300),
          height: W(170),
          borderTopLeftRadius: radius.m,
          borderTopRightRadius: radius.m,
        },
      }),
      line(2, 'text/title', {
        defaultdata: 'N/A',
        style: heading(),
        containerStyle: stateRoom({ marginTop: space.s, marginLeft: space.l - 6, marginRight: space.l }),
      }),
      bottom(3, 'text/text', { rowItemCount: 1, defaultdata: 'N/A', style: note(inPicture) }),
    ],
  ),

  /** Pictures over the whole width, at the head of a page. */
  HomeHeader: carousel(
    'DV_theme54',
    { ...centre(366), loop: '1', dotStyle: { backgroundColor: accent(), marginTop: 0 } },
    [
      line(1, '/image', {
        errorimage: 'defaultimage',
        resizeMode: 'cover',
        style: { width: W(366), height: W(196), borderRadius: radius.m },
      }),
    ],
  ),

  /** An offer, with the way to it. */
  CarouselCard: carousel(
    'DV_theme56',
    {
      ...slides(210, { padding: 0, paddingBottom: space.m, overflow: 'hidden' }),
      loop: '1',
      dotStyle: { backgroundColor: '#FF8E50' },
    },
    [
      line(1, '/imageBackground', {
        errorimage: 'defaultimage',
        itemHeight: W(130),
        style: { width: W(210), height: W(130), borderTopLeftRadius: radius.m, borderTopRightRadius: radius.m },
      }),
      line(2, '/text', {
        style: ink(12, 'regular', grey, { marginTop: space.m, marginHorizontal: space.m, ...oneLine(12) }),
      }),
      line(3, '/text', { style: { ...heading(), marginHorizontal: space.m } }),
      line(4, '/button', {
        rightIconName: 'arrow-right',
        containerStyle: {
          minHeight: touch,
          alignSelf: 'center',
          marginTop: space.m,
          paddingHorizontal: space.l,
          borderRadius: radius.round,
          backgroundColor: '#B8500F',
        },
        textStyle: white(13, oneLine(13)),
        rightIconStyle: { color: '#fff', fontSize: F(13), marginLeft: space.s },
      }),
    ],
  ),

  /** Places: a picture, a name and two facts on it. */
  DvTheme80: carousel(
    'DV_theme80',
    { ...slides(240, { padding: 0, height: W(158) }), loop: '1', paginationShow: '0', backgroundImageGradient: '1' },
    [
      behind(158),
      line(2, '/text', { style: white(16, { ...inPicture, marginTop: space.l, minHeight: F(42), maxHeight: F(42) }) }),
      line(3, '/text', { style: ink(13, 'regular', '#fff', { ...inPicture, ...oneLine(13), marginTop: space.s }) }),
      line(4, '/text', {
        iconStyle: { color: '#fff', fontSize: F(14), marginRight: space.s },
        style: ink(13, 'regular', '#fff', oneLine(13)),
        containerStyle: { flexDirection: 'row', alignItems: 'center', marginTop: space.xs, ...inPicture },
      }),
    ],
  ),

  /** Accounts and cards: what is on them, and what can be done. */
  DVtheme128: carousel(
    'DV_theme128',
    {
      ...slides(330, { padding: 0, justifyContent: 'flex-start', backgroundColor: ground }),
      loop: '0',
      paginationShow: '0',
      bottomRowStyle: { marginTop: space.l, alignItems: 'center', gap: space.s },
    },
    [
      line(1, 'image/imageBackground', {
        errorimage: 'listDefault',
        backgroundImageGradient: '1',
        viewStyle: { position: 'absolute', top: 0, left: 0 },
        style: { width: W(330), height: W(200), borderRadius: 20 },
      }),
      // Together as high as the picture behind them, whatever they say.
      line(2, 'text/description', {
        prefix: '',
        style: white(18, oneLine(18)),
        containerStyle: { ...inPicture, height: W(64), paddingTop: space.l },
      }),
      line(3, 'text/string', {
        defaultdata: '0',
        stylelabel: ink(12, 'regular', '#fff', oneLine(12)),
        style: white(15, oneLine(15)),
        mainStyle: { ...inPicture, height: W(64) },
      }),
      line(4, 'text/string', {
        texttype: 'currency',
        stylelabel: ink(12, 'regular', '#fff', oneLine(12)),
        style: white(24, oneLine(24)),
        mainStyle: { ...inPicture, height: W(72) },
      }),
      bottom(5, 'text', { style: ink(14, 'regular', dark, oneLine(14)), containerStyle: { flex: 1 } }),
      bottom(6, 'button', { defaultIconName: 'eye', ...pill('#1B7F9E') }),
      bottom(7, 'button', { defaultIconName: 'trash', ...pill(palette.danger) }),
    ],
  ),

  /** An event, and how long it is until then. */
  DVtheme140: carousel('DV_theme140', { ...centre(340, { height: W(196) }), backgroundImageGradient: '1' }, [
    behind(196, { rendertype: undefined }),
    line(2, 'label/text', {
      style: white(16, { ...inPicture, textAlign: 'center', marginTop: W(30), maxHeight: F(42) }),
    }),
    line(3, 'label/text', {
      style: ink(12, 'regular', '#fff', { ...inPicture, textAlign: 'center', lineHeight: F(16), maxHeight: F(32) }),
    }),
    line(4, 'timer/dateCountDownTimer', { containerStyle: { alignSelf: 'center', marginTop: space.m } }),
  ]),

  /** An offer on a picture, with a button. */
  DVtheme152: carousel(
    'DV_theme152',
    { ...centre(340, { height: W(196) }), backgroundImageGradient: '1', horizontal: true },
    [
      behind(196),
      line(2, 'text', { style: white(17, { ...inPicture, marginTop: W(28), maxWidth: '70%' }) }),
      line(3, 'text', { style: ink(13, 'regular', '#fff', { ...inPicture, ...oneLine(13), marginTop: space.xs }) }),
      slot(4, 'button/button', {
        rowItemCount: 1,
        containerStyle: {
          alignSelf: 'flex-start',
          minHeight: touch,
          marginTop: space.l,
          marginLeft: space.l,
          paddingHorizontal: space.xl,
          borderRadius: radius.m,
          backgroundColor: palette.card,
        },
        textStyle: ink(14, 'bold', dark, oneLine(14)),
      }),
    ],
  ),
})
