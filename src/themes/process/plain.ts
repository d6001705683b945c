import { Colors } from '@/core/config'
import { pairWidth } from '@/core/sizes'
import { gutter, palette, space, touch } from '@/core/ui/look'
import { glassChoice, glassInput } from '../bandFields'
import { accentInk, dark, grey, ground, ink, onBand, picturedBand, rule } from '../looks'
import { fieldsToFill, form, view } from '../slots'
import type { Look, TemplateField } from '../template'
import { F, H, SW, W } from '../units'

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

const framed = (minHeight = touch): Look =>
  outlined({
    borderColor: palette.edge,
    borderBottomWidth: 1,
    borderBottomColor: palette.edge,
    minHeight,
    paddingHorizontal: W(15),
    paddingVertical: minHeight > touch ? space.m : 0,
  })

/** A field with its name in one grey box. */
const greyBox = (more: Look = {}): Look => ({ backgroundColor: ground, borderRadius: H(10), padding: H(10), ...more })
const noBox = (more: Look = {}): Look => ({
  borderWidth: 0,
  borderBottomWidth: 0,
  minHeight: 28,
  paddingHorizontal: 0,
  paddingVertical: 0,
  backgroundColor: 'transparent',
  ...more,
})

const plainText = (size: number, line: number): Look => ({ fontSize: F(size), lineHeight: F(line) })

/** Blue values in outlined boxes. */
const blue = () => ink(16, 'medium', '#2B57A6')
const blueText = (minHeight?: number): TemplateField => ({ style: { ...blue(), ...framed(minHeight) } })
const blueChoice = (): TemplateField => ({
  containerStyle: framed(),
  style: blue(),
  placeholderStyle: plainText(16, 20),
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
          iconStyle: { color: accentInk(), fontSize: F(16) },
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
      defaultFieldView: fieldsToFill({ style: framed() }, { style: framed(H(100)) }, { containerStyle: framed() }),
    },
    [],
  ),

  /** Fields on frosted boxes, two to a line, over a picture that fills the screen. */
  BPtheme77: form(
    'BP_theme77',
    {
      bodyStyle: { paddingHorizontal: gutter, paddingTop: space.s, backgroundColor: 'transparent' },
      // Below the picture a long form goes on in the same colours.
      gradient: true,
      defaultFieldView: [
        ...(['string', 'decimal', 'bigdecimal', 'long'] as const).map((kind) =>
          view(`${kind}/input`, { ...glassInput(), columnwidth: '50' }),
        ),
        ...(['description/input', 'description_auto'] as const).map((kind) =>
          view(kind, {
            ...glassInput(),
            columnwidth: '100',
            labelshow: '0',
            multiLine: true,
            style: { ...glassInput().style, minHeight: H(100), paddingVertical: space.s },
          }),
        ),
        ...(['combo', 'popup'] as const).map((lookuptype) =>
          view('string/picker', { ...glassChoice(), lookuptype, columnwidth: '50' }),
        ),
        ...(['date', 'datetime', 'time'] as const).map((kind) => view(kind, { ...glassChoice(), columnwidth: '50' })),
        view('boolean', { labelStyle: onBand(14) }),
        view('radio', { labelStyle: onBand(14), style: onBand(16) }),
        view('file', { titleStyle: onBand(14), textStyle: onBand(16) }),
      ],
    },
    [picturedBand('file/imageBackground')],
  ),

  /** Values in grey boxes under their labels. */
  BPtheme91: form(
    'BP_theme91',
    {
      bodyStyle: padded({ ...white, paddingTop: H(10) }),
      defaultFieldView: [
        view('label/string', {
          mainStyle: greyBox({ minHeight: H(60) }),
          stylelabel: ink(14, 'regular', grey, { lineHeight: F(16) }),
          style: ink(16, 'bold', dark, { lineHeight: F(20) }),
        }),
        ...fieldsToFill(
          // The box to type in is as high as a finger needs it, and the grey one no higher for that.
          {
            containerStyle: greyBox({ paddingBottom: 2 }),
            style: noBox({ minHeight: 40, marginTop: -6, ...ink(16, 'bold', dark) }),
          },
          { containerStyle: greyBox(), style: noBox({ minHeight: H(80), ...ink(16, 'bold', dark) }) },
          {
            mainStyle: greyBox(),
            containerStyle: noBox(),
            style: ink(16, 'bold', dark),
            placeholderStyle: plainText(16, 20),
          },
        ).map((field) => (field.datatype === 'date' ? { ...field, calendarIconShow: '0' as const } : field)),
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
        view('text', { style: { ...blueText().style, paddingVertical: space.s } }),
        view('description_auto', blueText(H(100))),
        view('combo', blueChoice()),
        view('popup', blueChoice()),
        ...fieldsToFill(blueText(), blueText(H(100)), blueChoice()).filter(({ lookuptype }) => !lookuptype),
        view('radio'),
      ],
    },
    [],
  ),
})
