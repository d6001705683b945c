import { palette, radius, solid, space } from '@/core/ui/look'
import { box, dark, grey, ground, half, ink, note, oneLine, rule, spacedField } from '../looks'
import { form, type Kind, slot } from '../slots'
import type { Look, TemplateField, WidgetTemplate } from '../template'
import { F, H, SH, SW, W } from '../units'

const centred: Look = { textAlign: 'center' }
const sides: Look = { paddingHorizontal: 20 }
const white: Look = { ...sides, backgroundColor: palette.card }

/** A white header with dark texts above a page in the colour of the app's ground. */
const lightPage = (): WidgetTemplate => ({
  headerGradient: true,
  headerStyle: { backgroundColor: palette.card },
  headerTitleStyle: { color: dark },
  bodyStyle: { ...sides, backgroundColor: ground },
})

/** A text on a white strip as wide as the page. */
const onStrip = (position: number, style: Look, padding: Look, keys: TemplateField = {}) =>
  slot(position, 'text', {
    style: { ...style, ...centred },
    viewStyle: { width: SW(100), marginLeft: -20, ...sides, ...padding, backgroundColor: palette.card },
    ...keys,
  })
const toPay = (keys: TemplateField = {}) =>
  onStrip(
    1,
    ink(48, 'bold', dark, { lineHeight: F(58) }),
    { paddingTop: space.xl, paddingBottom: space.m },
    { defaultdata: '0', ...keys },
  )

/** A name over a value that is as long as it wants to be. */
const captioned = (position: number, color: string = dark) =>
  spacedField(position, 'text/string', {
    stylelabel: ink(13, 'regular', grey, { lineHeight: F(18) }),
    style: ink(16, 'medium', color, { lineHeight: F(22) }),
  })

/** Name and value at the two ends of a line of the ticket. */
const ticketLine = (position: number, keys: TemplateField = {}) =>
  slot(position, 'text/labelValue', {
    stylelabel: ink(15, 'regular', grey),
    valueStyle: ink(16, 'bold', dark),
    containerStyle: { paddingVertical: space.m, borderTopWidth: 1, borderTopColor: rule },
    ...keys,
  })

/** What stands under a picture in the middle of the page. */
const underPicture = (position: number, kind: Kind = 'text') =>
  spacedField(position, kind, {
    style: ink(16, 'bold', dark, { ...centred, lineHeight: F(22) }),
    containerStyle: { alignSelf: 'center', maxWidth: W(280) },
    viewStyle: { marginBottom: space.xl },
  })
const inTheMiddle = (position: number, width: number, keys: TemplateField = {}) =>
  spacedField(position, 'image/image', {
    resizeMode: 'contain',
    containerStyle: { alignSelf: 'center' },
    style: box(width, H(120)),
    viewStyle: { marginTop: space.xxl, marginBottom: space.xl },
    ...keys,
  })

/** Tickets of car parks, and what is to be paid. */
export const paymentForms = () => ({
  /** An amount to pay, and what has to be known before. */
  ParkingPayment: form('BP_theme50', lightPage(), [
    toPay({ postfix: '₮' }),
    onStrip(
      2,
      ink(16, 'regular', palette.soft, { lineHeight: F(22) }),
      { paddingBottom: space.l, marginBottom: space.l },
      { defaultdata: 'warning' },
    ),
  ]),
  /** One large figure. */
  BPtheme58: form('BP_theme58', lightPage(), [toPay()]),

  /** The ticket: plate, place, times, and a note. */
  BPtheme56: form(
    'BP_theme56',
    { headerGradient: true, bodyStyle: { ...sides, backgroundColor: ground, minHeight: SH(70) } },
    [
      slot(1, 'text/text', {
        defaultdata: '0000AAA',
        style: ink(44, 'bold', dark, { ...centred, ...oneLine(44) }),
        viewStyle: { marginTop: space.xl, marginBottom: space.m },
      }),
      spacedField(2, 'image/image', {
        errorimage: 'defaultimage',
        resizeMode: 'cover',
        style: { width: '100%', height: H(140), borderRadius: radius.l },
      }),
      spacedField(3, 'text/title', { defaultdata: '--', style: ink(28, 'bold', dark, { lineHeight: F(36) }) }),
      ticketLine(4, { defaultdata: 'noEnteredPark' }),
      ticketLine(5),
      ticketLine(6, { defaultdata: '00:00', postfix: 'мин' }),
      spacedField(7, 'text/text', {
        style: ink(15, 'regular', dark, { lineHeight: F(21) }),
        containerStyle: { padding: space.m, borderRadius: radius.m, backgroundColor: '#FFF2DD' },
        viewStyle: { marginTop: space.l, marginBottom: space.l },
      }),
    ],
  ),

  /** A car that stands in the park: its plate, until when, and how to pay. */
  BPtheme59: form('BP_theme59', { bodyStyle: white }, [
    spacedField(1, 'text', {
      defaultdata: '0000AAA',
      style: ink(30, 'bold', dark, { ...centred, ...oneLine(30) }),
      containerStyle: {
        alignItems: 'center',
        padding: space.m,
        borderWidth: 1,
        borderStyle: 'dashed',
        borderColor: palette.edge,
        borderRadius: radius.m,
      },
      viewStyle: { marginTop: space.l },
    }),
    half(2, 'text', 'left', {
      style: ink(16, 'bold', dark, { lineHeight: F(22) }),
      iconStyle: { color: grey, fontSize: F(15), marginRight: W(6) },
    }),
    half(3, 'text', 'right', {
      style: ink(14, 'bold', dark, { textAlign: 'right', lineHeight: F(22) }),
      containerStyle: { alignItems: 'flex-end' },
    }),
    spacedField(4, '/countDown', {
      containerStyle: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between' },
      stylelabel: note({ fontSize: F(14) }),
      style: ink(16, 'bold', dark),
    }),
    inTheMiddle(5, H(120)),
    underPicture(6),
    spacedField(7, '', {
      style: ink(16, 'bold', dark, { borderWidth: 0, borderBottomWidth: 1, borderBottomColor: palette.edge }),
    }),
  ]),

  /** A bill: for whom, the amount, three lines, and the yellow button. */
  BPtheme35: form('BP_theme35', { bodyStyle: white }, [
    slot(1, 'text', { style: note({ fontSize: F(14) }), viewStyle: { marginTop: space.l, marginBottom: space.xs } }),
    slot(2, 'text', { style: ink(20, 'bold', dark, { lineHeight: F(26) }), viewStyle: { marginBottom: space.s } }),
    spacedField(3, 'text', {
      defaultdata: '0₮',
      style: ink(28, 'bold', '#2B6CB0', oneLine(28)),
      viewStyle: { paddingBottom: space.l, borderBottomWidth: 1, borderBottomColor: rule },
    }),
    captioned(4),
    captioned(5),
    captioned(6, palette.danger),
    spacedField(7, 'button', {
      mainStyle: { alignSelf: 'flex-start', minWidth: W(161) },
      containerStyle: { backgroundColor: '#F6D139', borderRadius: radius.round },
      textStyle: ink(16, 'bold', dark),
      viewStyle: { marginTop: space.m },
    }),
  ]),
  /** The same in short. */
  BPtheme36: form('BP_theme36', { bodyStyle: white }, [
    slot(1, 'text', {
      style: ink(24, 'bold', dark, { lineHeight: F(30) }),
      viewStyle: { marginTop: space.l, marginBottom: space.xs },
    }),
    spacedField(3, 'text', { style: note({ fontSize: F(14), lineHeight: F(20) }) }),
    spacedField(5, 'text/string', {
      mainStyle: { paddingTop: space.l, borderTopWidth: 1, borderTopColor: rule },
      stylelabel: ink(16, 'bold', dark, { lineHeight: F(22) }),
      style: ink(15, 'regular', dark, { lineHeight: F(22) }),
    }),
  ]),

  /** A receipt goes to somebody: a picture, what will happen, and where to. */
  BPtheme60: form(
    'BP_theme60',
    { saveButtonStyle: { containerStyle: { backgroundColor: solid('#377CD6') } }, bodyStyle: white },
    [inTheMiddle(1, W(120), { errorimage: 'email' }), underPicture(2), spacedField(3, '')],
  ),
})
