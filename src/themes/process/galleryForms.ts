/*
 * Builds the templates for contact, survey, feedback, password, partner and suggestion pages. All
 * of them pass an empty list as the first argument of form, then the page settings and the fields.
 * Where a page opens with a band, bandUntil names the last position that lies on it: 6 in Survey
 * and 9 in BPtheme67, and the texts up to there take their ink from onBand. RegisterPartnerW
 * counts its long tail out: 18 entries from index + 6 give positions 6 to 23, where 11, 20 and 21
 * become half squares, 15 takes several lines and 23 is centred.
 */
import { palette, radius, space, touch } from '@/core/ui/look'
import {
  accentInk,
  band,
  circle,
  cover,
  dark,
  grey,
  half,
  ink,
  onBand,
  person,
  picturedBand,
  plainValue,
  spacedField,
} from '../looks'
import { form, slot } from '../slots'
import type { Look, TemplateField } from '../template'
import { F, SH, SW, W } from '../units'

/**
 * The inset of every page in this set; Survey and BPtheme67 use the object as it is, the others
 * spread it and add a height or a top padding. ContactW depends on the exact number: its cover is
 * SW(100) wide and has a left margin of -20, which takes the inset back so that the picture starts
 * at the edge of the page. With 24 here and -20 there, the picture would start 4 too far to the
 * right.
 */
const sides: Look = { paddingHorizontal: 20 }
/**
 * Just a background, without the inset, because it colours a button and not a page. Field 9 of
 * BPtheme67 spreads it first and then adds its own padding, the touch height and round corners.
 * That button is listed before field 8, so the list runs 7, 9, 8 and position numbers don't tell
 * the order of the list. Its 16 and the 84 of field 8 make 100.
 */
const white = { backgroundColor: palette.card }

/**
 * One way to reach the company, with an icon before the text. The two optional arguments add their
 * keys when they are given; otherwise the spread adds nothing and the key is absent, not
 * undefined. So contact(2, 'map-marker-alt') has no pressable key, contact(3, 'phone',
 * 'open-call') gets pressable '1' together with its action, and contact(6, 'globe', 'open-web',
 * 'webUrl') gets a label name as well. As labelname comes last, a row with a label but no action
 * has to pass undefined for onPress.
 */
const contact = (position: number, iconname: string, onPress?: TemplateField['onPress'], labelname?: string) =>
  spacedField(position, 'text/iconLabel', {
    iconname,
    iconColor: '#D62E5B',
    ...(onPress && { pressable: '1', onPress }),
    ...(labelname && { labelname }),
    style: ink(15, 'medium', dark),
  })

/** An answer in its own colour on a pale ground of it. */
const answer = (position: number, color: string, backgroundColor: string) =>
  spacedField(position, 'button/button', {
    columnwidth: '33.3',
    viewStyle: { paddingRight: position < 5 ? space.s : 0 },
    containerStyle: { backgroundColor, paddingHorizontal: space.xs },
    textStyle: ink(13, 'bold', color),
  })

/** Forms that only the gallery shows. */
export const galleryForms = () => ({
  /** Ways to reach a company. */
  ContactW: form([], { bodyStyle: { ...sides, minHeight: SH(80) } }, [
    cover(1, 'image/image', 194, {
      errorimage: 'defaultimage',
      viewStyle: { width: SW(100), marginLeft: -20, marginBottom: space.xl },
    }),
    contact(2, 'map-marker-alt'),
    contact(3, 'phone', 'open-call'),
    contact(4, 'phone', 'open-call'),
    contact(5, 'mail-bulk', 'open-email'),
    contact(6, 'globe', 'open-web', 'webUrl'),
    spacedField(7, 'button'),
    spacedField(8, ''),
    spacedField(9, ''),
  ]),

  /** A survey to take part in: its author, its heading on a picture, and what others think. */
  Survey: form([], { bandUntil: 6, bodyStyle: sides }, [
    picturedBand(),
    spacedField(2, 'text/text', { style: onBand(14), viewStyle: { paddingTop: 120, marginBottom: 2 } }),
    spacedField(3, 'text', { style: onBand(22, 'bold', { lineHeight: F(28) }) }),
    slot(4, 'image/avatar', { columnwidth: '12', errorimage: 'avatar', style: circle(W(28)) }),
    slot(5, 'text', {
      columnwidth: '38',
      style: onBand(13),
      containerStyle: { minHeight: W(28), justifyContent: 'center' },
      viewStyle: { marginBottom: space.l },
    }),
    slot(6, 'button/textButton', {
      columnwidth: '50',
      labelname: 'takeSurvey',
      containerStyle: { alignItems: 'center', borderRadius: radius.round, backgroundColor: '#FFCA58' },
      textStyle: ink(13, 'bold', dark),
      viewStyle: { marginTop: -space.s, marginBottom: space.l },
    }),
    spacedField(7, 'text', { style: plainValue({ lineHeight: F(21) }), viewStyle: { marginTop: space.l } }),
    spacedField(8, 'button/likedButton', { columnwidth: '30', count: '30', style: { backgroundColor: palette.fill } }),
    spacedField(9, 'image', { columnwidth: '40' }),
    spacedField(10, 'button/iconButton', { columnwidth: '30', iconname: 'comment', title: '15', iconColor: grey }),
  ]),

  /** A few choices and a word in one's own words. */
  FeedbackW1: form([], { bodyStyle: { ...sides, paddingTop: space.l, minHeight: SH(70) } }, [
    ...[1, 2, 3].map((position) => spacedField(position, 'picker/picker')),
    spacedField(4, 'input', { multiLine: true, placeholderTextColor: '#A0A0A0' }),
    spacedField(5, 'button/button', {
      labelname: 'send',
      isGradient: '1',
      mainStyle: { alignSelf: 'flex-end', width: W(140) },
    }),
  ]),

  /** A new password. */
  ForgetPasswordW: form([], { bodyStyle: { ...sides, paddingTop: space.l, minHeight: SH(80) } }, [
    ...[1, 2, 3].map((position) => spacedField(position, 'input/inputRightIcon', { secureTextEntry: true })),
    spacedField(4, 'button/button', { title: 'save', mainStyle: { alignSelf: 'center', width: 160 } }),
  ]),

  /** A partner who registers: two searches, boxes to tick, and many fields. */
  RegisterPartnerW: form([], { bodyStyle: { ...sides, paddingTop: space.l } }, [
    spacedField(1, '/title', { lookuptype: '', style: ink(20, 'bold', dark, { lineHeight: F(26) }) }),
    half(2, '/square', 'left', { labelshow: '1' }),
    half(3, '/square', 'right', { labelshow: '1' }),
    spacedField(4, '/searchInput', { columnwidth: '60', viewStyle: { paddingRight: space.s } }),
    spacedField(5, '/searchInput', { columnwidth: '40' }),
    ...Array.from({ length: 18 }, (_, index) => index + 6).map((position) =>
      position === 11
        ? half(position, '/square', 'left', { labelshow: '1' })
        : position === 20 || position === 21
          ? half(position, '/square', position === 20 ? 'left' : 'right', { labelshow: '1' })
          : spacedField(position, '', {
              ...(position === 15 && { multiLine: true }),
              ...(position === 23 && {
                mainStyle: { alignSelf: 'center', width: W(180) },
                viewStyle: { marginTop: space.l },
              }),
            }),
    ),
  ]),

  /** A suggestion on a band: who made it, and what one thinks of it. */
  BPtheme67: form([], { headerShow: '0', bandUntil: 9, bodyStyle: sides }, [
    band(1),
    spacedField(2, '/text', { style: onBand(22, 'bold', { lineHeight: F(28) }), viewStyle: { paddingTop: space.xl } }),
    answer(3, '#187245', '#E2F5EA'),
    answer(4, '#C62828', '#FDE7E7'),
    answer(5, '#2B57A6', '#E3EDFB'),
    person(6, 40),
    slot(7, 'text/text', {
      columnwidth: '68',
      style: onBand(16, 'bold', { lineHeight: F(22) }),
      viewStyle: { minHeight: F(28) },
    }),
    slot(9, 'button', {
      columnwidth: '16',
      containerStyle: { ...white, paddingHorizontal: 0, minHeight: touch, borderRadius: radius.m },
      textStyle: ink(12, 'bold', accentInk()),
      viewStyle: { marginTop: -28, marginBottom: space.l },
    }),
    slot(8, 'text', {
      columnwidth: '84',
      style: onBand(13),
      viewStyle: { paddingLeft: '16%', minHeight: 24, marginBottom: space.l },
    }),
  ]),
})
