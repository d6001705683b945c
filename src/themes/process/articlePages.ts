import { gutter, palette, radius, space, touch } from '@/core/ui/look'
import {
  accent,
  band,
  box,
  circle,
  cover,
  dark,
  grey,
  ground,
  half,
  ink,
  note,
  onAccent,
  onBand,
  oneLine,
  person,
  picturedBand,
  rule,
  spacedField,
} from '../looks'
import { form, slot } from '../slots'
import type { Look, TabStyle, TemplateField, WidgetTemplate } from '../template'
import { F, H, SH, SW, W } from '../units'

const centred: Look = { textAlign: 'center' }
const white: Look = { paddingHorizontal: gutter, backgroundColor: palette.card }
const onGround: Look = { paddingHorizontal: gutter, paddingBottom: gutter, backgroundColor: ground }

/** A finger's, in a high window more. */
const tabsHeight = () => Math.max(touch, SH(5))

/** Groups whose names are white on a ground of their own: other fields may stand between them and the band or picture. */
const tabsOn = (backgroundColor: string, color: string, containerStyle: Look = {}): TabStyle => ({
  containerStyle: { backgroundColor, borderBottomWidth: 0, ...containerStyle },
  activeContainerStyle: { borderBottomColor: color },
  activeTextStyle: ink(14, 'bold', color),
  inActiveTextStyle: ink(14, 'medium', color),
})
const tabsBelowBand = () => tabsOn(accent(), onAccent())
const tabsOverPicture = () => tabsOn('rgba(0, 0, 0, 0.6)', '#fff', { marginTop: -tabsHeight() })

const postHeight = 350
const postPicture = () =>
  cover(1, 'image/headerImage', postHeight, {
    icon: 'goBack',
    errorimage: 'defaultimage',
    backgroundImageGradient: '1',
    gradientStart: { x: 0.5, y: 0.7 },
    gradientEnd: { x: 0.5, y: 1 },
  })
const postPage = (): WidgetTemplate => ({ headerShow: '0', commentStyle: { height: H(440) }, bodyStyle: white })

/** A picture to like, and who posted it along its lower edge, above as much room as `below` says. */
const post = (below: number): TemplateField[] => {
  const line = (more: Look): Look => ({
    position: 'absolute',
    top: H(postHeight) - below - W(40) - space.m,
    height: W(40),
    justifyContent: 'center',
    ...more,
  })
  return [
    postPicture(),
    slot(2, 'button/heartButton', {
      style: { fontSize: F(24) },
      containerStyle: box(touch, touch, { alignItems: 'center', justifyContent: 'center' }),
      viewStyle: { position: 'absolute', top: space.l, right: gutter, width: touch },
    }),
    slot(3, 'image/avatar', { style: circle(W(40)), viewStyle: line({ left: gutter, width: W(40) }) }),
    slot(4, 'text', {
      style: ink(16, 'medium', '#fff', oneLine(16)),
      viewStyle: line({ left: gutter + W(40) + space.m, right: gutter + W(110), width: 'auto' }),
    }),
    slot(5, 'text', {
      style: ink(13, 'bold', dark, oneLine(13)),
      containerStyle: {
        alignSelf: 'flex-end',
        maxWidth: '100%',
        paddingHorizontal: space.m,
        paddingVertical: 2,
        borderRadius: radius.m,
        backgroundColor: '#fff',
      },
      viewStyle: line({ right: gutter, width: W(102) }),
    }),
  ]
}

/** Somebody on the band, who takes no height from the two lines beside. */
const beside = (position: number, top: number = space.l) =>
  person(position, 50, { columnwidth: '18', viewStyle: { height: 0, zIndex: 1, top } })

/** A picture of the record's own over the band. */
const overBand = (keys: TemplateField) =>
  slot(2, 'image/imageBackground', {
    errorimage: 'headerGradient',
    style: { width: '100%', height: '100%' },
    viewStyle: { position: 'absolute', top: 0, bottom: 0, left: 0, right: 0 },
    ...keys,
  })

const newsHeight = 340
/** How far the page of a piece of news lies over its picture. */
const overlap = 30

/** News, posts and records with tabs and comments. */
export const articlePages = () => ({
  /** News on a sheet that lies over its picture. */
  NewsDetailW1: form('BP_theme12', { headerShow: '0', bodyStyle: white }, [
    cover(1, 'image/headerImage', newsHeight, { icon: 'goBack', errorimage: 'defaultimage' }),
    slot(2, 'text/description', {
      style: note(),
      viewStyle: {
        width: SW(100),
        marginTop: -overlap,
        marginLeft: -gutter,
        paddingTop: space.xl,
        paddingLeft: gutter,
        paddingRight: W(140),
        minHeight: 60,
        borderTopLeftRadius: overlap,
        borderTopRightRadius: overlap,
        backgroundColor: palette.card,
      },
    }),
    slot(3, 'text/text', {
      style: ink(12, 'bold', '#fff', oneLine(12)),
      containerStyle: {
        alignSelf: 'flex-end',
        maxWidth: '100%',
        paddingHorizontal: space.m,
        paddingVertical: space.xs,
        borderRadius: radius.m,
        backgroundColor: '#C8386C',
      },
      viewStyle: { position: 'absolute', top: H(newsHeight) - overlap + 20, right: gutter, width: W(110) },
    }),
    spacedField(4, 'text/title', {
      style: ink(22, 'bold', dark, { lineHeight: F(28) }),
      viewStyle: { marginTop: space.m, paddingBottom: space.l, borderBottomWidth: 1, borderBottomColor: rule },
    }),
    spacedField(5, 'text_editor'),
    spacedField(6, 'button/button', {
      containerStyle: {
        alignSelf: 'flex-start',
        backgroundColor: palette.card,
        borderWidth: 1,
        borderColor: rule,
      },
      textStyle: ink(14, 'medium', dark),
      viewStyle: { marginBottom: space.xl },
    }),
  ]),

  /** News without a picture. */
  NewsDetailW2: form('BP_theme32', { headerShow: '0', bodyStyle: { ...white, paddingBottom: H(30) } }, [
    slot(1, 'text/title', {
      columnwidth: '85',
      style: ink(22, 'bold', dark, { lineHeight: F(30) }),
      viewStyle: { marginTop: gutter, marginBottom: space.s },
    }),
    slot(2, 'button/heartButton', {
      columnwidth: '15',
      style: { fontSize: F(28) },
      containerStyle: box(touch, touch, { alignSelf: 'flex-end', alignItems: 'center', justifyContent: 'center' }),
      viewStyle: { marginTop: space.m },
    }),
    spacedField(3, 'text/description', { style: note({ fontSize: F(14), lineHeight: F(19) }) }),
    spacedField(4, 'text_editor'),
  ]),

  /** A post, and groups in tabs on its picture. */
  BPtheme34: form('BP_theme34', { ...postPage(), tabStyle: tabsOverPicture() }, post(tabsHeight())),
  BPtheme34WithoutTabs: form('BP_theme41', postPage(), post(0)),
  BPtheme43: form('BP_theme43', { ...postPage(), tabStyle: tabsOverPicture() }, [postPicture()]),

  /** A record whose title and author continue the title bar. */
  BPtheme31: form(
    'BP_theme31',
    {
      headerGradient: true,
      headerTitleStyle: { color: '#fff' },
      bandUntil: 5,
      tabStyle: tabsBelowBand(),
      // As high as the list of a record without tabs would be.
      commentStyle: { height: H(640) },
      fileStyle: { paddingLeft: W(10) },
      bodyStyle: white,
    },
    [
      picturedBand('/imageBackground'),
      spacedField(2, 'text/text', {
        style: onBand(22, 'extraBold', { lineHeight: F(28) }),
        viewStyle: { paddingTop: space.m, marginBottom: space.m },
      }),
      person(3, 40),
      slot(4, 'text/text', {
        columnwidth: '84',
        style: onBand(15, 'bold', { lineHeight: F(20) }),
        viewStyle: { minHeight: 20 },
      }),
      slot(5, 'text/text', {
        style: onBand(13, 'medium', { lineHeight: F(18) }),
        viewStyle: { paddingLeft: '16%', minHeight: 24, marginBottom: space.l },
      }),
    ],
  ),

  /** A greeting on a band, two values, and something to read on. */
  BPtheme92: form('BP_theme92', { bandUntil: 4, dtlStyle: { marginLeft: 0.0001 }, bodyStyle: onGround }, [
    band(1, {}, '/gradientHeader'),
    beside(2),
    slot(3, '/text', {
      columnwidth: '82',
      style: onBand(15, 'medium', { lineHeight: F(20) }),
      viewStyle: { paddingTop: space.l, minHeight: 36 },
    }),
    slot(4, '/description', {
      style: onBand(20, 'extraBold', { lineHeight: F(26) }),
      viewStyle: { paddingLeft: '18%', minHeight: 34, marginBottom: space.l },
    }),
    ...[5, 6].map((position) =>
      half(position, '/string', position === 5 ? 'left' : 'right', {
        mainStyle: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: space.s },
        stylelabel: ink(14, 'regular', grey),
        style: ink(14, 'bold', dark),
        containerStyle: { maxWidth: '100%' },
        viewStyle: { marginTop: space.l },
      }),
    ),
    spacedField(7, '/textMoreButton', { viewStyle: { marginTop: -space.l } }),
  ]),

  /** Two large figures over a picture, one of them on a disc. */
  BPtheme93: form('BP_theme93', { bandUntil: 6, bodyStyle: onGround }, [
    band(1, {}, '/gradientHeader'),
    overBand({ backgroundImageGradient: '1' }),
    slot(3, '/gradientBackgroundText', {
      columnwidth: '50',
      gradientColors: ['#2C9C95', '#4A63B0'],
      mainStyle: circle(H(110), {
        alignSelf: 'center',
        alignItems: 'center',
        justifyContent: 'center',
        overflow: 'hidden',
      }),
      style: ink(28, 'bold', '#fff', { ...centred, ...oneLine(28), maxWidth: '100%' }),
      viewStyle: { paddingTop: space.l },
    }),
    slot(4, '/description', {
      columnwidth: '50',
      style: onBand(34, 'extraBold', { lineHeight: F(40), ...oneLine(34) }),
      containerStyle: { minHeight: H(110), justifyContent: 'center' },
      viewStyle: { paddingTop: space.l },
    }),
    half(5, '/string', 'left', {
      mainStyle: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', columnGap: space.xs },
      stylelabel: onBand(12),
      style: onBand(12, 'bold'),
      containerStyle: { maxWidth: '100%' },
      viewStyle: { marginTop: space.s },
    }),
    slot(6, '/text', {
      columnwidth: '50',
      style: onBand(16, 'regular', { lineHeight: F(20) }),
      viewStyle: { marginTop: space.s, marginBottom: space.l },
    }),
  ]),

  /** Somebody's page: a portrait on the edge of the band, and how to reach them. */
  BPtheme94: form('BP_theme94', { bandUntil: 3, bodyStyle: { ...white, paddingBottom: gutter } }, [
    band(1, {}, '/gradientHeader'),
    // It is shown whole: what it leaves of the band is its frame.
    overBand({ resizeMode: 'contain', style: { width: '100%', height: '100%', backgroundColor: ground } }),
    slot(3, 'image/image', {
      errorimage: 'avatar',
      containerStyle: { alignSelf: 'center' },
      style: circle(W(140), { borderWidth: 5, borderColor: palette.card, backgroundColor: palette.card }),
      viewStyle: { marginTop: H(90), marginBottom: -W(70), zIndex: 1 },
    }),
    slot(4, 'text/text', {
      style: ink(22, 'bold', dark, { ...centred, lineHeight: F(28) }),
      viewStyle: { paddingTop: W(70) + space.m, minHeight: W(70) + space.m },
    }),
    spacedField(5, 'text/description', {
      style: note({ ...centred, fontSize: F(14) }),
      viewStyle: { marginTop: space.xs, marginBottom: space.xl },
    }),
    ...[6, 7, 8, 9, 10].map((position) =>
      spacedField(position, 'text/iconLabel', { stylelabel: note(), style: ink(15, 'medium', dark) }),
    ),
  ]),

  /** A large figure on a band, and whose it is. */
  BPtheme97: form(
    'BP_theme97',
    {
      bandUntil: 5,
      dtlStyle: { marginLeft: 0.0001 },
      dtlTitleContainerStyle: { marginBottom: space.m },
      bodyStyle: { ...white, paddingBottom: gutter },
    },
    [
      band(1),
      slot(2, 'text/text', {
        columnwidth: '42',
        style: onBand(34, 'medium', { lineHeight: F(42), ...oneLine(34) }),
        viewStyle: { height: 0, zIndex: 1, top: space.l },
      }),
      slot(3, '/text', {
        columnwidth: '40',
        style: onBand(13, 'medium', { textAlign: 'right', lineHeight: F(18) }),
        viewStyle: { paddingTop: space.xl, minHeight: 42 },
      }),
      person(4, 50, {
        columnwidth: '18',
        containerStyle: { alignSelf: 'flex-end' },
        viewStyle: { height: 0, zIndex: 1, top: space.l },
      }),
      slot(5, '/description', {
        style: onBand(13, 'extraBold', { textAlign: 'right', lineHeight: F(18) }),
        viewStyle: { paddingLeft: '42%', paddingRight: '18%', minHeight: 28, marginBottom: space.l },
      }),
    ],
  ),

  /** A greeting with the weather. */
  BPtheme101: form('BP_theme101', { bandUntil: 4, bodyStyle: onGround }, [
    band(1, {}, '/gradientHeader'),
    slot(2, 'text/text', {
      columnwidth: '70',
      style: onBand(18, 'medium', { lineHeight: F(24) }),
      viewStyle: { paddingTop: space.l },
    }),
    slot(3, 'text/weather', {
      columnwidth: '30',
      iconStyle: { color: onBand(14).color },
      stylelabel: onBand(12),
      style: onBand(18, 'bold'),
      viewStyle: { paddingTop: space.m },
    }),
    spacedField(4, '/description', { style: onBand(22, 'extraBold', { lineHeight: F(28) }) }),
    spacedField(5, '/textMoreButton', { viewStyle: { marginTop: -space.s } }),
  ]),

  /** A picture and a title on a band, above groups in tabs. */
  BPtheme103: form('BP_theme103', { bandUntil: 3, tabStyle: tabsBelowBand(), bodyStyle: white }, [
    band(1),
    beside(2),
    slot(3, 'text/text', {
      columnwidth: '82',
      style: onBand(24, 'bold', { lineHeight: F(30) }),
      containerStyle: { minHeight: W(50), justifyContent: 'center' },
      viewStyle: { paddingTop: space.l, minHeight: W(50) + space.l, marginBottom: space.l },
    }),
  ]),

  /** A title in colour, two facts behind their icons, and a second picture on the first. */
  BPtheme106: form('BP_theme106', { headerShow: '0', bodyStyle: white }, [
    cover(1, 'image/headerImage', 234, { icon: 'goBack', errorimage: 'whitebluegradient' }),
    slot(2, 'text/text', {
      style: ink(28, 'extraBold', '#2C6FC0', { lineHeight: F(34) }),
      viewStyle: { marginTop: space.l, marginBottom: space.s },
    }),
    ...[3, 4].map((position) =>
      spacedField(position, 'text/text', {
        columnwidth: '50',
        iconStyle: { color: '#2C6FC0', fontSize: F(14), marginRight: 6 },
        style: ink(14, 'bold', dark, { lineHeight: F(18) }),
        containerStyle: { flexDirection: 'row', alignItems: 'center' },
      }),
    ),
    slot(5, 'image/image', {
      errorimage: 'defaultimage',
      style: box(W(130), W(130), { borderRadius: radius.m }),
      viewStyle: { position: 'absolute', top: H(234) - W(130) - space.l, right: gutter, width: W(130) },
    }),
  ]),
})
