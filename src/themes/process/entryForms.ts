import { Colors } from '@/core/config'
import { gutter, palette, radius, space, textOn, touch } from '@/core/ui/look'
import { glassChoice, glassInput } from '../bandFields'
import {
  accent,
  anyField,
  band,
  cover,
  dark,
  ground,
  half,
  ink,
  note,
  onBand,
  picturedBand,
  spacedField,
} from '../looks'
import { fieldsToFill, form, slot, view } from '../slots'
import type { Look, TemplateField } from '../template'
import { F, H } from '../units'

const body = (backgroundColor: string = ground): Look => ({
  paddingHorizontal: gutter,
  paddingTop: space.l,
  backgroundColor,
})
/** A band reaches the upper edge of the page. */
const underBand = (backgroundColor: string = ground): Look => ({ paddingHorizontal: gutter, backgroundColor })

/** A white box without a line around it. */
const whiteBox = (): Look => ({
  minHeight: 50,
  borderWidth: 0,
  borderBottomWidth: 0,
  borderRadius: radius.m,
  paddingHorizontal: space.m,
  backgroundColor: palette.card,
})
/** What opens a choice: an icon on a light square. */
const iconSquare = (): Look => ({
  width: touch,
  height: touch,
  borderRadius: radius.m,
  alignItems: 'center',
  justifyContent: 'center',
  backgroundColor: '#377CD61A',
})
const choice = (): TemplateField => ({
  labelStyle: note(),
  containerStyle: { borderWidth: 0, borderBottomWidth: 0 },
  style: ink(16, 'bold', dark),
  placeholderStyle: ink(16, 'regular', dark),
  iconContainerStyle: iconSquare(),
})
const frame = (): Look => ({
  ...whiteBox(),
  minHeight: touch,
  borderWidth: 1,
  borderBottomWidth: 1,
  borderColor: palette.edge,
  borderBottomColor: palette.edge,
})
/** A choice in the same box as what is typed beside it. */
const framedChoice = (): TemplateField => ({
  ...choice(),
  containerStyle: { ...frame(), paddingVertical: 0, paddingRight: 0 },
  style: ink(16, 'medium', dark),
})
const framed = (more: Look = {}): TemplateField => anyField({ ...ink(16, 'medium', dark), ...frame(), ...more }, note())

const white = (): TemplateField => anyField({ ...ink(18, 'bold', dark), ...whiteBox() }, ink(16, 'bold', dark))

const searchPanel = (more: Look = {}): TemplateField => ({
  labelStyle: note(),
  containerStyle: whiteBox(),
  viewStyle: { backgroundColor: '#E8F3FB', paddingHorizontal: space.l, paddingTop: space.m, marginBottom: 0, ...more },
})

/** Short forms to enter or to search something. */
export const entryForms = () => ({
  /** A date, a choice and two values on a band. */
  BPtheme79: form(
    'BP_theme79',
    {
      bandUntil: 5,
      bodyStyle: underBand(),
      saveButtonContainerStyle: { backgroundColor: palette.card },
      saveButtonStyle: { containerStyle: { backgroundColor: '#3C3C3C' }, textStyle: ink(18, 'extraBold', '#fff') },
    },
    [
      picturedBand('/imageBackground'),
      spacedField(2, 'date', { ...glassChoice(), rendertype: '', viewStyle: { paddingTop: space.l } }),
      spacedField(3, '/picker', glassChoice()),
      half(4, 'input/input', 'left', { ...glassInput(), viewStyle: { marginBottom: space.xl } }),
      half(5, 'input/input', 'right', { ...glassInput(), viewStyle: { marginBottom: space.xl } }),
    ],
  ),

  /** A date and a choice side by side on a band. */
  BPtheme78: form('BP_theme78', { bandUntil: 3, bodyStyle: underBand() }, [
    picturedBand('/imageBackground'),
    half(2, 'date', 'left', {
      ...glassChoice(),
      rendertype: '',
      viewStyle: { paddingTop: space.l, marginBottom: space.xl },
    }),
    half(3, 'string/picker', 'right', {
      ...glassChoice(),
      lookuptype: 'combo',
      viewStyle: { paddingTop: space.l, marginBottom: space.xl },
    }),
  ]),

  /** Nothing but an amount. */
  BPtheme83: form('BP_theme83', { bodyStyle: { backgroundColor: ground } }, [slot(1, '/inputWithNumberKeyboard')]),

  /** What for, a remark, and the amount. */
  BPtheme99: form('BP_theme99', { bodyStyle: body() }, [
    spacedField(1, 'picker/picker', choice()),
    spacedField(2, 'input/input', { ...framed({ minHeight: 70 }), inputLabelStyle: ink(14, 'bold', dark) }),
    spacedField(3, '/inputWithNumberKeyboard2'),
  ]),

  /** Counting goods: which, how many, and a button that reads a barcode. */
  BPtheme110: form(
    'BP_theme110',
    {
      bodyStyle: body(palette.card),
      defaultFieldView: [
        // Texts that are only read take the first view there is.
        view('text', {
          rendertype: 'input',
          containerStyle: { ...frame(), justifyContent: 'center', paddingVertical: space.s },
          style: ink(16, 'medium', dark),
        }),
        view('popup/picker', framedChoice()),
        view('combo', { rendertype: 'picker', ...framedChoice() }),
        view('input/input', framed()),
        ...fieldsToFill(framed(), framed({ minHeight: 100, paddingVertical: space.m }), framedChoice()),
      ],
    },
    [
      spacedField(1, 'popup/picker', framedChoice()),
      spacedField(2, 'input/input', framed()),
      spacedField(3, 'button/bigCounterButton', { labelStyle: note() }),
      slot(4, 'button/floatingActionButton', { iconname: 'barcode' }),
    ],
  ),

  /** Values on white, and two answers. */
  BPtheme102: form('BP_theme102', { bodyStyle: body(), dtlTitleContainerStyle: { marginLeft: gutter } }, [
    spacedField(1, 'input/input', white()),
    half(2, 'button/button', 'left'),
    half(3, '', 'right', { containerStyle: { backgroundColor: palette.card } }),
    half(4, 'input/input', 'left', white()),
    half(5, 'input/input', 'right', white()),
    spacedField(6, 'input/input', white()),
  ]),

  /** A search: its title on a picture, and what to look for on a panel over the picture's edge. */
  BPtheme107: form(
    'BP_theme107',
    { headerShow: '0', saveButtonStyle: { labelname: 'Хайх' }, bodyStyle: underBand(palette.card) },
    [
      cover(1, 'image/headerImage', 234, { errorimage: 'whitebluegradient', icon: 'goBack' }),
      slot(2, 'text/text', {
        style: ink(30, 'extraBold', '#1F66BD', { lineHeight: F(36), maxHeight: F(72) }),
        viewStyle: { marginTop: -H(130), paddingHorizontal: space.s },
      }),
      slot(
        3,
        'picker/picker',
        searchPanel({ marginTop: -H(50), borderTopLeftRadius: radius.l, borderTopRightRadius: radius.l }),
      ),
      ...[4, 5, 6].map((position) => slot(position, 'picker/picker', searchPanel())),
      slot(
        7,
        'date/date',
        searchPanel({
          paddingBottom: space.l,
          marginBottom: space.l,
          borderBottomLeftRadius: radius.l,
          borderBottomRightRadius: radius.l,
        }),
      ),
    ],
  ),

  /** Texts and things to agree to; at the end two choices and a remark. */
  BP_theme10: form(
    'BP_theme10',
    {
      bodyStyle: { paddingHorizontal: gutter, paddingTop: space.l },
      defaultFieldView: [
        view('label/text', { style: ink(18, 'medium', dark, { lineHeight: F(24) }) }),
        view('boolean/placeHolderTextSwitch', {
          containerStyle: { backgroundColor: '#FFF2DD', borderRadius: radius.m, padding: space.l },
          labelStyle: note(),
          placeHolderStyle: ink(14, 'regular', dark, { lineHeight: F(20) }),
        }),
      ],
    },
    [
      half(10, '/picker', 'left'),
      half(11, '/picker', 'right'),
      spacedField(12, '/input', { multiLine: true, style: { minHeight: 100 } }),
    ],
  ),

  /** A text and a picture on a band, and a search below them. */
  BPtheme30: form('BP_theme30', { bandUntil: 4, bodyStyle: underBand(palette.card) }, [
    band(1),
    slot(2, 'text/text', {
      columnwidth: '50',
      style: onBand(22, 'extraBold', { lineHeight: F(28) }),
      viewStyle: { paddingTop: space.xl, paddingBottom: space.l },
    }),
    slot(3, 'image/image', {
      columnwidth: '50',
      resizeMode: 'contain',
      containerStyle: { alignSelf: 'flex-end' },
      style: { width: H(150), height: H(150) },
      viewStyle: { paddingTop: space.m, marginBottom: space.l },
    }),
    spacedField(4, '/inputSuggestionRows', {
      style: { minHeight: 50, borderWidth: 0, borderRadius: radius.m, backgroundColor: palette.card },
      viewStyle: { marginBottom: space.xl },
    }),
  ]),

  /** A value, and two buttons for it. */
  BPtheme57: form('BP_theme57', { bodyStyle: body() }, [
    spacedField(1, 'input'),
    spacedField(2, 'button/button', {
      columnwidth: '85',
      textStyle: { fontSize: F(18) },
      viewStyle: { paddingRight: space.m },
    }),
    spacedField(3, 'button/iconButton', {
      columnwidth: '15',
      iconColor: textOn(Colors.DEFAULT_COLOR),
      containerStyle: { height: touch, borderRadius: radius.m, backgroundColor: accent() },
    }),
  ]),

  /** An amount on a band, and below it what to do about it. */
  BPtheme81: form('BP_theme81', { bandUntil: 2, bodyStyle: underBand(palette.card) }, [
    picturedBand('/imageBackground'),
    slot(2, 'text/string', {
      columnwidth: '100',
      texttype: 'currency',
      mainStyle: { flexDirection: 'column-reverse' },
      style: onBand(38, 'bold', { lineHeight: F(46) }),
      stylelabel: onBand(14),
      viewStyle: { paddingVertical: space.xl },
    }),
    spacedField(3, '/text', {
      columnwidth: '50',
      style: ink(20, 'bold', dark, { lineHeight: F(26) }),
      containerStyle: { minHeight: touch, justifyContent: 'center' },
      viewStyle: { marginTop: space.l },
    }),
    spacedField(4, 'button/button', { columnwidth: '50', viewStyle: { marginTop: space.l } }),
  ]),
})
