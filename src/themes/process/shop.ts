/*
 * Builds the forms for a basket, a payment, a product and adding a product. Slots that share a row
 * have columnwidths adding up to 100: 15, 70 and 15 in the basket, 32, 28 and 40 for the prices
 * and the counter. The card in AddProductW is no single container: slots 1 to 4 each paint their
 * part through inCard, the first rounding the top corners and the last two one bottom corner each,
 * so a gap or a new slot between them would break the card. Positions need not be consecutive:
 * PaymentSection goes from 11 to 13, ProductDetailPos from 8 to 10.
 */
import { Colors } from '@/core/config'
import { gutter, palette, radius, space, touch } from '@/core/ui/look'
import { accent, box, circle, dark, grey, ground, half, ink, note, onAccent, rule, spacedField } from '../looks'
import { form, slot } from '../slots'
import type { Look, TemplateField } from '../template'
import { F, H, SH, SW, W } from '../units'

/**
 * Centres words in their text box, for PaymentSection and AddProductSuccessW. It is spread first,
 * so a key written after it wins; in PaymentSection the note adds a side padding of '10%', which
 * makes long lines wrap earlier while they stay centred. The sum there pairs it with a font of 40
 * and a line height of 50, and the two lines around the sum belong to the container, so its
 * vertical padding keeps them off the digits. Pictures aren't moved by textAlign: they are centred
 * by alignSelf, on the style in PaymentSection and on the container in AddProductSuccessW.
 */
const centred: Look = { textAlign: 'center' }
/**
 * What the two round buttons of BasketW have in common. It is a function, so accent() and
 * onAccent() are asked each time the forms are built, not once at import, and each button gets its
 * own objects. The zero minimums matter because a minimum larger than W(45) would win over the
 * width or height and spoil the circle. Callers spread the result first and add their own keys:
 * slot 4 adds buttontype and moves its button to the right end of its column. A containerStyle
 * added that way would replace the circle whole, colour included, as the spread is shallow.
 */
const roundButton = (): TemplateField => ({
  columnwidth: '15',
  iconColor: onAccent(),
  containerStyle: circle(W(45), { minWidth: 0, minHeight: 0, backgroundColor: accent() }),
})
/** Parts of one white card, from its head to its foot. */
const inCard = (more: Look = {}): Look => ({ backgroundColor: palette.card, paddingHorizontal: space.l, ...more })

/** Buying and selling: a product, a basket, a payment. */
export const shopForms = () => ({
  /** The rows of a basket; their total and what to do with them stay at the foot. */
  BasketW: form('BP_theme13', { fieldsAtFoot: true, bodyStyle: { paddingHorizontal: gutter } }, [
    slot(1, 'label/labelValue', {
      texttype: 'currency',
      stylelabel: ink(15, 'regular', grey),
      valueStyle: ink(20, 'bold', dark),
      containerStyle: { paddingVertical: space.m },
    }),
    slot(2, '/iconButton', { ...roundButton(), viewStyle: { marginBottom: space.m } }),
    slot(3, '/button', { columnwidth: '70', viewStyle: { marginBottom: space.m, paddingHorizontal: space.m } }),
    slot(4, '/iconButton', {
      ...roundButton(),
      buttontype: 'addrow',
      viewStyle: { alignItems: 'flex-end', marginBottom: space.m },
    }),
  ]),

  /** Paying: to whom, for what, the sum between two lines, and two answers. */
  PaymentSection: form('BP_theme11', { bodyStyle: { paddingHorizontal: 20, paddingTop: space.xl } }, [
    spacedField(1, 'image/image', {
      resizeMode: 'cover',
      errorimage: 'bankCard',
      style: { width: SW(50), height: H(130), borderRadius: radius.l, alignSelf: 'center' },
    }),
    spacedField(2, 'text/text', {
      style: ink(20, 'bold', dark, { ...centred, lineHeight: F(26) }),
      viewStyle: { marginBottom: space.xs },
    }),
    spacedField(3, 'text/text', { style: note({ ...centred, paddingHorizontal: '10%' }) }),
    spacedField(4, 'image', { viewStyle: { marginBottom: 0 } }),
    spacedField(5, 'text', {
      columnwidth: '100',
      style: ink(16, 'bold', dark, { lineHeight: F(22) }),
      viewStyle: { marginBottom: 2 },
    }),
    spacedField(6, 'text', { columnwidth: '100', style: note() }),
    spacedField(7, 'text/iconLabel', { iconname: 'arrow-down', iconColor: '#A0A0A0' }),
    spacedField(8, 'image', { viewStyle: { marginBottom: 0 } }),
    spacedField(9, 'text', {
      columnwidth: '100',
      style: ink(16, 'bold', dark, { lineHeight: F(22) }),
      viewStyle: { marginBottom: 2 },
    }),
    spacedField(10, 'text', { columnwidth: '100', style: note() }),
    spacedField(11, 'text/string', { style: ink(16, 'bold', dark) }),
    spacedField(13, '/string', { style: ink(16, 'bold', dark) }),
    spacedField(14, '/text', {
      style: ink(40, 'bold', dark, { ...centred, lineHeight: F(50) }),
      containerStyle: { paddingVertical: space.m, borderTopWidth: 1, borderBottomWidth: 1, borderColor: rule },
    }),
    half(15, 'button/button', 'left'),
    half(16, 'button/button', 'right', {
      containerStyle: { backgroundColor: palette.card, borderWidth: 1, borderColor: Colors.DEFAULT_COLOR },
    }),
  ]),

  /** A product: its picture, what others think of it, the price, and how many of it. */
  ProductDetailPos: form('BP_theme18', { bodyStyle: { paddingHorizontal: 20, paddingTop: space.l } }, [
    spacedField(1, '/text', {
      style: ink(13, 'bold', '#fff'),
      containerStyle: {
        alignSelf: 'flex-end',
        paddingHorizontal: space.m,
        paddingVertical: space.xs,
        borderRadius: radius.round,
        backgroundColor: palette.danger,
      },
      viewStyle: { marginBottom: 0, zIndex: 1 },
    }),
    spacedField(2, '/image', {
      chooseimage: '1',
      resizeMode: 'contain',
      errorimage: 'defaultimage',
      containerStyle: { alignSelf: 'center' },
      style: box(SH(38), SH(38), { maxWidth: SW(89), borderRadius: radius.l }),
    }),
    spacedField(3, '/starRating', { viewStyle: { marginBottom: space.s } }),
    spacedField(4, 'text/text', {
      style: ink(24, 'bold', dark, { lineHeight: F(30) }),
      viewStyle: { marginBottom: space.xs },
    }),
    spacedField(5, 'text/text', { style: note({ fontSize: F(15) }) }),
    spacedField(6, 'text/text', {
      columnwidth: '32',
      style: ink(20, 'bold', dark),
      containerStyle: { minHeight: touch, justifyContent: 'center' },
    }),
    spacedField(7, 'text/text', {
      columnwidth: '28',
      style: ink(14, 'regular', grey, { textDecorationLine: 'line-through' }),
      containerStyle: { minHeight: touch, justifyContent: 'center' },
    }),
    spacedField(8, 'button/counterButton', {
      columnwidth: '40',
      containerStyle: { width: W(132), alignSelf: 'flex-end', backgroundColor: accent() },
      basketContainer: { justifyContent: 'flex-end' },
    }),
    spacedField(10, '/button', { columnwidth: '80', viewStyle: { paddingRight: space.m } }),
    spacedField(11, '/iconButton', {
      columnwidth: '20',
      containerStyle: { height: touch, borderRadius: radius.m, backgroundColor: palette.fill },
    }),
  ]),

  /** A new product: a card that explains, then its fields. */
  AddProductW: form(
    'BP_theme7',
    {
      bodyStyle: { paddingHorizontal: 20, paddingTop: space.l, backgroundColor: ground },
      saveButtonContainerStyle: { backgroundColor: ground },
    },
    [
      slot(1, '/title', {
        lookuptype: '',
        style: ink(18, 'bold', dark, { lineHeight: F(24) }),
        containerStyle: inCard({ paddingTop: space.l, borderTopLeftRadius: radius.m, borderTopRightRadius: radius.m }),
      }),
      slot(2, '/description', {
        style: note(),
        containerStyle: inCard({ paddingVertical: space.s }),
      }),
      slot(3, '', {
        columnwidth: '70',
        viewStyle: inCard({ paddingRight: 0, paddingBottom: space.l, borderBottomLeftRadius: radius.m }),
      }),
      slot(4, '', {
        columnwidth: '30',
        viewStyle: inCard({
          paddingBottom: space.l,
          borderBottomRightRadius: radius.m,
          alignSelf: 'stretch',
          justifyContent: 'flex-end',
        }),
      }),
      ...[5, 6].map((position) =>
        spacedField(position, '/text', {
          style: ink(position === 5 ? 18 : 14, 'bold', position === 5 ? dark : grey),
          viewStyle: { marginTop: position === 5 ? space.xl : 0, marginBottom: position === 5 ? space.xs : space.l },
        }),
      ),
      ...[7, 8, 9, 10, 11, 12].map((position) => spacedField(position, '')),
      spacedField(13, '', { multiLine: true, viewStyle: { marginBottom: 60 } }),
    ],
  ),

  /** What the user sees when it is done. */
  AddProductSuccessW: form(
    'BP_theme26',
    { bodyStyle: { minHeight: SH(80), paddingHorizontal: 20, paddingTop: space.xxl } },
    [
      spacedField(1, '/image', {
        lookuptype: '',
        errorimage: 'defaultimage',
        resizeMode: 'contain',
        containerStyle: { alignSelf: 'center' },
        style: box(SW(80), SH(40)),
        viewStyle: { marginBottom: 20 },
      }),
      spacedField(2, '/title', {
        style: ink(22, 'bold', dark, { ...centred, lineHeight: F(28) }),
        viewStyle: { marginBottom: 20 },
      }),
      spacedField(3, '/description', { style: ink(15, 'regular', grey, { ...centred, lineHeight: F(21) }) }),
    ],
  ),
})
