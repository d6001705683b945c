/*
 * Builds forms about one person or thing, and short closing pages. Where a portrait stands beside
 * texts, beside gives it no height, so the lines next to it set the height of the row, and later
 * lines are indented by the portrait's column: 28 and 72 fill the first row of
 * ProcessProfileHeader, then paddingLeft '28%' keeps the next two lines under the name. Change
 * such numbers together. The author helper takes three positions in a row, so author(2) uses 2 to
 * 4 and the answers start at 5, while author(7) uses 7 to 9. BPtheme84 borrows its whole field
 * list from employeeHead.
 */
import { gutter, palette, radius, solid, space, touch } from '@/core/ui/look'
import {
  accentInk,
  box,
  circle,
  dark,
  grey,
  ground,
  half,
  iconTabs,
  ink,
  note,
  person,
  plainValue,
  rule,
  spacedField,
} from '../looks'
import { form, slot, view } from '../slots'
import type { Look, TemplateField } from '../template'
import { F, H, SW, W } from '../units'
import { employeeHead } from './profilePages'

/**
 * Spread into the extra keys of ink, ahead of lineHeight, for the closing pages and the big figure
 * of BPtheme55. It centres words within a text that is wide enough to have room left; a text that
 * shrinks to its content shows no difference, which is why that figure also has alignItems:
 * 'center' on its container, and why the button and the picture of BPtheme109 use alignSelf. The
 * lineHeight beside it has to be raised along with the font size, as in 48 with 58 or 20 with 26,
 * because a line lower than its letters can cut them off.
 */
const centred: Look = { textAlign: 'center' }
/**
 * The inset of the page body, used directly by ProcessProfileHeader and BPtheme98, which bring
 * their own background, and through white by the others. The input of BPtheme54 has to break out
 * of it: its viewStyle is SW(100) wide and is pulled left by gutter, then padded by gutter again
 * so that the input itself doesn't touch the edge. The pull cancels this inset exactly when gutter
 * equals the 20 written here, so look at that strip whenever either number changes. Widths given
 * in per cent, such as '100%' for the picture of BPtheme113, are measured inside the inset.
 */
const sides: Look = { paddingHorizontal: 20 }
/**
 * The inset together with the card colour, used as bodyStyle by seven forms; they share this one
 * object, so don't change it in place. palette.card is read here once, when the module loads,
 * whereas the colours inside profiles are read at each call. What lies on such a page in the same
 * colour needs something else to be seen: the second answer of BPtheme85 has a border, the input
 * of BPtheme54 lies on a strip of ground, and the picture of BPtheme113 has a shadow. BPtheme84
 * repeats the colour for the container of its save button, which bodyStyle doesn't set.
 */
const white: Look = { ...sides, backgroundColor: palette.card }

/** A picture that the texts stand beside: it takes no height from them. */
const beside = (size: number, columnwidth: `${number}`, top: number, more: TemplateField = {}) =>
  person(1, size, { columnwidth, viewStyle: { height: 0, zIndex: 1, top }, ...more })

/** Somebody's name beside a portrait, and a line below it. */
const author = (portrait: number): TemplateField[] => [
  person(portrait, 40),
  slot(portrait + 1, 'text/text', {
    columnwidth: '84',
    style: ink(16, 'bold', dark, { lineHeight: F(22) }),
    viewStyle: { minHeight: F(22) },
  }),
  slot(portrait + 2, 'text/description', {
    style: note(),
    viewStyle: { paddingLeft: '16%', minHeight: W(22), marginBottom: space.l },
  }),
]

/** Headers about a person or a single thing, and short pages that end something. */
export const profiles = () => ({
  /** A portrait, a name and two lines. */
  ProcessProfileHeader: form('BP_theme15', { bodyStyle: { ...sides, backgroundColor: 'transparent' } }, [
    beside(80, '28', space.s, { errorimage: 'defaultimage' }),
    slot(2, 'text/title', {
      columnwidth: '72',
      style: ink(18, 'bold', dark, { lineHeight: F(24) }),
      viewStyle: { paddingTop: space.m, minHeight: W(36), marginBottom: space.xs },
    }),
    ...[3, 4].map((position) =>
      slot(position, 'text/description', {
        style: note({ fontSize: F(14), lineHeight: F(20) }),
        viewStyle: { paddingLeft: '28%', minHeight: W(20), ...(position === 4 && { marginBottom: space.xl }) },
      }),
    ),
  ]),

  /** An employee under a cover; whatever else is known stands behind icons. */
  BPtheme84: form(
    'BP_theme84',
    {
      headerShow: '0',
      actionType: 'view',
      saveButtonContainerStyle: { backgroundColor: palette.card },
      bodyStyle: white,
      defaultFieldView: [
        view('text/iconLabel', {
          iconColor: '#377CD6',
          iconContainer: circle(W(36), { backgroundColor: '#377CD626' }),
          iconStyle: { fontSize: F(16) },
          stylelabel: ink(13, 'regular', grey, { lineHeight: F(18) }),
          style: ink(16, 'bold', dark, { lineHeight: F(22) }),
        }),
      ],
    },
    employeeHead(),
  ),

  /** A greeting with the weather, something to type into, and groups behind icons. */
  BPtheme54: form('BP_theme54', { tabStyle: iconTabs(), bodyStyle: white }, [
    beside(48, '17', space.l),
    slot(2, '/text', {
      columnwidth: '53',
      style: ink(15, 'regular', grey, { lineHeight: F(20) }),
      viewStyle: { paddingTop: space.l, minHeight: W(36) },
    }),
    slot(3, '/weather', { columnwidth: '30', style: ink(18, 'bold', dark), viewStyle: { paddingTop: space.m } }),
    slot(4, '/description', {
      defaultdata: 'хэрэглэгчийн нэр',
      style: ink(20, 'extraBold', dark, { lineHeight: F(26) }),
      viewStyle: { paddingLeft: '17%', minHeight: W(32), marginBottom: space.l },
    }),
    slot(5, '/input', {
      containerStyle: { width: '100%' },
      style: ink(16, 'bold', dark, {
        lineHeight: F(20),
        minHeight: touch,
        paddingHorizontal: space.m,
        borderWidth: 0,
        borderBottomWidth: 0,
        borderRadius: radius.m,
        backgroundColor: palette.card,
      }),
      viewStyle: { width: SW(100), marginLeft: -gutter, padding: gutter, backgroundColor: ground },
    }),
  ]),

  /** A summary: a title, two values, and the figure that it is about. */
  BPtheme55: form('BP_theme55', { bodyStyle: white }, [
    beside(40, '16', space.l, { style: box(W(40), W(40), { borderRadius: radius.m }) }),
    slot(2, 'label/text', {
      columnwidth: '84',
      style: ink(16, 'bold', dark, { lineHeight: F(20) }),
      viewStyle: { paddingTop: space.l + space.m, minHeight: W(56), marginBottom: space.m },
    }),
    spacedField(3, '/string', {
      stylelabel: ink(12, 'medium', grey),
      style: ink(15, 'bold', dark, { lineHeight: F(20) }),
    }),
    spacedField(4, 'label/input', {
      style: ink(15, 'bold', dark, { lineHeight: F(20) }),
      containerStyle: { borderWidth: 1, borderColor: rule, borderRadius: radius.m, padding: space.m },
    }),
    spacedField(5, 'label/text', {
      style: ink(48, 'bold', dark, { ...centred, lineHeight: F(58) }),
      containerStyle: {
        alignItems: 'center',
        paddingVertical: space.l,
        borderTopWidth: 1,
        borderBottomWidth: 1,
        borderColor: rule,
      },
    }),
  ]),

  /** A question about somebody, with two answers. */
  BPtheme85: form('BP_theme85', { bodyStyle: white }, [
    spacedField(1, 'text/text', {
      style: ink(20, 'extraBold', dark, { lineHeight: F(26) }),
      viewStyle: { paddingTop: space.l, marginBottom: space.xl },
    }),
    ...author(2),
    half(5, 'button/button', 'left', {
      containerStyle: { backgroundColor: solid('#377CD6') },
      textStyle: ink(16, 'bold', '#fff'),
      viewStyle: { marginTop: space.m },
    }),
    half(6, 'button/button', 'right', {
      containerStyle: { backgroundColor: palette.card, borderWidth: 1, borderColor: palette.edge },
      textStyle: ink(16, 'bold', dark),
      viewStyle: { marginTop: space.m },
    }),
  ]),

  /** Something to read: a title, what it is about, and the text. */
  BPtheme98: form('BP_theme98', { bodyStyle: { ...sides, backgroundColor: ground } }, [
    slot(1, 'text/title', {
      style: ink(22, 'extraBold', dark, { lineHeight: F(28) }),
      viewStyle: { paddingTop: space.l, marginBottom: space.s },
    }),
    spacedField(2, 'text/description', {
      style: note({ fontSize: F(14), lineHeight: F(20) }),
      viewStyle: { paddingBottom: space.l, borderBottomWidth: 1, borderBottomColor: rule },
    }),
    spacedField(3, 'text/text', { style: plainValue({ fontSize: F(15), lineHeight: F(24) }) }),
  ]),

  /** How something ended, and where to go from there. */
  BPtheme109: form('BP_theme109', { bodyStyle: white }, [
    slot(1, 'text/text', {
      style: ink(20, 'extraBold', accentInk(), { ...centred, lineHeight: F(26) }),
      viewStyle: { marginTop: H(72), marginBottom: space.s },
    }),
    ...[2, 3].map((position) =>
      slot(position, 'text/text', {
        style: ink(16, 'medium', position === 2 ? dark : palette.soft, { ...centred, lineHeight: F(23) }),
        viewStyle: { marginBottom: space.xs },
      }),
    ),
    spacedField(4, 'button/button', {
      mainStyle: { alignSelf: 'center', minWidth: W(160) },
      viewStyle: { marginTop: space.l },
    }),
    spacedField(5, 'image/image', { containerStyle: { alignSelf: 'center' }, style: box(H(240), H(240)) }),
  ]),

  /** News: when and where, a title, what it says, and who wrote it. */
  BPtheme112: form('BP_theme112', { bodyStyle: white }, [
    ...[1, 2].map((position) =>
      slot(position, 'text/text', {
        columnwidth: position === 1 ? '34' : '38',
        style: note(),
        iconStyle: { color: grey, fontSize: F(13) },
        containerStyle: { minHeight: 44, flexDirection: 'row', alignItems: 'center' },
        viewStyle: { paddingTop: space.s, paddingRight: space.s },
      }),
    ),
    ...[3, 4].map((position) =>
      slot(position, 'button/iconButton', {
        columnwidth: '14',
        iconname: position === 3 ? 'share' : 'bookmark',
        iconColor: palette.soft,
        viewStyle: { paddingTop: space.s, alignItems: 'flex-end' },
      }),
    ),
    slot(5, 'text/text', {
      style: ink(18, 'bold', dark, { lineHeight: F(24) }),
      viewStyle: { marginTop: space.s, marginBottom: space.s },
    }),
    spacedField(6, 'text/text', { style: plainValue({ lineHeight: F(22), color: palette.soft }) }),
    ...author(7),
  ]),

  /** A picture with two lines above it and two below. */
  BPtheme113: form('BP_theme113', { bodyStyle: white }, [
    slot(1, 'text/text', {
      style: ink(14, 'bold', palette.soft, { ...centred, lineHeight: F(20) }),
      viewStyle: { marginTop: space.xxl, marginBottom: space.xs },
    }),
    spacedField(2, 'text/text', { style: ink(20, 'extraBold', dark, { ...centred, lineHeight: F(27) }) }),
    spacedField(3, 'image/image', {
      resizeMode: 'contain',
      style: { width: '100%', height: H(254), borderRadius: radius.m, backgroundColor: palette.card },
      containerStyle: { borderRadius: radius.m, boxShadow: '0 2px 12px rgba(0, 0, 0, 0.1)' },
      viewStyle: { marginBottom: space.xl },
    }),
    slot(4, 'text/text', {
      style: ink(14, 'bold', palette.soft, { ...centred, lineHeight: F(20) }),
      viewStyle: { marginBottom: space.xs },
    }),
    spacedField(5, 'text/text', { style: ink(16, 'bold', dark, { ...centred, lineHeight: F(22) }) }),
  ]),
})
