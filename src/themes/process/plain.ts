import { Colors } from '@/core/config'
import { pairWidth } from '@/core/sizes'
import { dark, grey, ground, ink, rule } from '../looks'
import { form, slot, view } from '../slots'
import type { Look, TemplateField } from '../template'
import { F, H, SH, SW, W } from '../units'

const padded = (more: Look = {}): Look => ({ paddingHorizontal: 20, ...more })
const clear = { backgroundColor: 'transparent' }
const white = { backgroundColor: '#fff' }

/** Label and value on one line, half of it each where it is short. */
const halves = (label: Look, value: Look) => ({
  containerStyle: { width: '100%', justifyContent: 'flex-start' } as Look,
  stylelabel: { width: '50%', maxWidth: pairWidth / 2, ...label } as Look,
  valueStyle: value,
})

/** A fine box around what the user fills in. */
const outlined = (more: Look = {}): Look => ({ borderWidth: 1, borderRadius: 10, ...more })

/** White texts on translucent boxes, two to a line. */
const glassLabel = () => ink(14, 'regular', '#fff', { lineHeight: F(19), marginBottom: H(5) })
const glass = (more: Look = {}): Look => ({
  height: H(50),
  borderRadius: H(10),
  backgroundColor: '#FFFFFF40',
  width: '100%',
  borderBottomWidth: 0,
  ...more,
})
const glassText = () => ink(16, 'regular', '#fff', { lineHeight: F(20) })
const glassChoice = (): TemplateField => ({
  mainStyle: { width: '95%' },
  labelStyle: glassLabel(),
  containerStyle: glass({ marginBottom: H(10), paddingHorizontal: W(10) }),
  style: glassText(),
  placeholderStyle: glassText(),
})
const glassInput = (height = 50): TemplateField => ({
  columnwidth: '50',
  containerStyle: { width: '95%', marginBottom: H(10) },
  inputLabelStyle: glassLabel(),
  style: { ...glass({ height: H(height), paddingHorizontal: W(10) }), ...glassText() },
})

/** Blue values in outlined boxes. */
const blueBox = (): Look => ({
  borderWidth: 1,
  borderColor: rule,
  borderRadius: H(10),
  paddingHorizontal: W(10),
  marginTop: H(5),
})
const plainText = (size: number, line: number): Look => ({ fontSize: F(size), lineHeight: F(line) })
const blueText = (): Look => ({ ...plainText(18, 21), color: '#2B57A6', paddingVertical: H(8), ...blueBox() })
const blueChoice = (): TemplateField => ({
  labelStyle: plainText(17, 20),
  containerStyle: blueBox(),
  style: { ...plainText(17, 20), color: '#2B57A6' },
  placeholderStyle: plainText(17, 20),
})

/** Forms that style their fields by kind, not by place. */
export const plainForms = () => ({
  BP_theme1: form(
    'BP_theme1',
    {
      bodyStyle: padded(clear),
      defaultFieldView: [
        view('text/labelValue', {
          containerStyle: { width: '100%', marginBottom: H(10) },
          stylelabel: ink(14, 'bold', dark),
          valueStyle: ink(14, 'regular', grey),
        }),
      ],
    },
    [],
  ),
  BP_theme2: form('BP_theme2', { bodyStyle: padded(clear) }, []),

  /** A group under a heading with a chevron; labels and values start at the left. */
  BP_theme24: form(
    'BP_theme24',
    {
      isCollapse: '1',
      bodyStyle: padded(white),
      defaultFieldView: [
        view('label/labelValue', {
          ...halves(ink(15, 'regular', grey), ink(15, 'bold', dark)),
        }),
      ],
    },
    [],
  ),
  BP_theme38: form(
    'BP_theme38',
    {
      titleStyle: { marginBottom: H(20) },
      bodyStyle: padded(clear),
      defaultFieldView: [
        view('text/labelValue', {
          ...halves(ink(15, 'regular', grey), ink(15, 'bold', dark)),
        }),
        view('description', {
          inputLabelStyle: ink(15, 'regular', grey),
          style: outlined({ borderColor: rule, padding: W(10) }),
        }),
      ],
    },
    [],
  ),
  GreyBackgroundW: form('BP_theme39', { bodyStyle: padded({ backgroundColor: ground }) }, []),

  /** Round icons before the values; a button field floats over the form. */
  BPtheme45: form(
    'BP_theme45',
    {
      bodyStyle: padded(white),
      defaultFieldView: [
        view('label/iconLabel', {
          // With what the page leaves between fields, they stand 20 apart.
          mainStyle: { alignItems: 'center', marginTop: H(4) },
          iconContainer: {
            width: H(36),
            height: H(36),
            borderRadius: H(36),
            backgroundColor: `${Colors.DEFAULT_COLOR}1F`,
          },
          iconStyle: { color: Colors.DEFAULT_COLOR, fontSize: F(16) },
          stylelabel: ink(14, 'regular', grey),
          style: ink(16, 'bold', dark),
        }),
        view('button/floatingActionButton', { iconname: 'pencil', containerStyle: { backgroundColor: '#FFBA49' } }),
      ],
    },
    [],
  ),
  BPtheme75: form(
    'BP_theme75',
    {
      bodyStyle: padded(white),
      defaultFieldView: [
        view('string', {
          containerStyle: { width: '100%' },
          style: outlined({ height: H(40), paddingHorizontal: W(15), marginTop: H(10), borderBottomColor: rule }),
        }),
        view('datetime', {
          containerStyle: outlined({
            borderBottomWidth: 1,
            borderBottomColor: rule,
            height: H(40),
            paddingHorizontal: W(15),
          }),
        }),
      ],
    },
    [],
  ),

  /** White fields on translucent boxes over a picture that fills the screen. */
  BPtheme77: form(
    'BP_theme77',
    {
      bodyStyle: { paddingHorizontal: SW(5), ...clear },
      // Below the picture a long form goes on in the same colours.
      gradient: true,
      defaultFieldView: [
        view('string/input', glassInput()),
        view('decimal/input', glassInput()),
        ...(['description/input', 'description_auto'] as const).map((kind) =>
          view(kind, {
            ...glassInput(100),
            style: { ...glassInput(100).style, paddingVertical: H(8) },
            columnwidth: '100',
            labelshow: '0',
            multiLine: true,
            containerStyle: { width: '100%', marginBottom: H(10), marginTop: H(5) },
          }),
        ),
        view('string/picker', { lookuptype: 'combo', columnwidth: '50', ...glassChoice() }),
        // Dark texts could not be read there.
        view('string/picker', { lookuptype: 'popup', columnwidth: '50', ...glassChoice() }),
        view('bigdecimal/input', glassInput()),
        view('long/input', glassInput()),
        ...(['date', 'datetime', 'time'] as const).map((kind) => view(kind, { columnwidth: '50', ...glassChoice() })),
        view('boolean', { labelStyle: glassLabel() }),
        view('radio', { labelStyle: glassLabel(), style: glassText() }),
        view('file', { titleStyle: glassLabel(), textStyle: glassText() }),
      ],
    },
    [
      slot(1, 'file/imageBackground', {
        errorimage: 'headerGradient',
        backgroundImageGradient: '1',
        style: { width: '100%', height: SH(100) },
        viewStyle: { position: 'absolute', top: 0, left: 0 },
      }),
    ],
  ),

  /** Values in grey boxes under their labels. */
  BPtheme91: form(
    'BP_theme91',
    {
      bodyStyle: padded({ ...white, paddingTop: H(10) }),
      defaultFieldView: [
        view('label/string', {
          mainStyle: {
            backgroundColor: ground,
            borderRadius: H(10),
            padding: H(10),
            marginBottom: H(10),
            minHeight: H(60),
          },
          stylelabel: ink(14, 'regular', grey, { lineHeight: F(16) }),
          style: ink(16, 'bold', dark, { lineHeight: F(20) }),
        }),
        view('string', { rendertype: 'string', style: ink(16, 'bold', dark, { lineHeight: F(20) }) }),
        view('date', {
          calendarIconShow: '0',
          mainStyle: {
            backgroundColor: ground,
            borderRadius: H(10),
            padding: H(10),
            marginVertical: H(5),
          },
          containerStyle: { borderBottomWidth: 0, paddingVertical: 0, backgroundColor: 'transparent' },
          style: plainText(16, 20),
          placeholderStyle: plainText(16, 20),
        }),
      ],
    },
    [],
  ),
  BPtheme104: form('BP_theme104', {
    bodyStyle: padded({ paddingTop: H(10) }),
    defaultFieldView: [
      view('label/iconLabel', {
        mainStyle: { width: SW(85) },
        stylelabel: ink(12, 'regular', grey, { lineHeight: F(14) }),
        style: ink(14, 'medium', dark),
      }),
    ],
  }),

  /** Outlined fields with blue texts. */
  BP_theme114: form(
    'BP_theme114',
    {
      bodyStyle: { paddingHorizontal: W(20), ...clear },
      defaultFieldView: [
        view('text', { style: blueText() }),
        view('description_auto', { inputLabelStyle: plainText(17, 20), style: blueText() }),
        view('combo', blueChoice()),
        view('popup', blueChoice()),
        view('date', blueChoice()),
        view('file', { titleStyle: plainText(17, 20) }),
        view('radio', { labelStyle: plainText(17, 20) }),
      ],
    },
    [],
  ),
})
