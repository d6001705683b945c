/*
 * Builds the three dark pages for car parks: registering a plate, entering and leaving. Each calls
 * carPark for its page settings, and the last two spread the result and add bandUntil 4 and a save
 * button drawn as a slide; CarNumberRegister has its slide as field 3 instead. On those two pages
 * scene takes position 1 and lies behind fields 2 to 4. Its top of -space.xl takes back the top
 * padding that carPark sets, so change both together.
 */
import { radius, space } from '@/core/ui/look'
import { glassChoice, glassInput } from '../bandFields'
import { band, ground, half, ink, spacedField } from '../looks'
import { fieldsToFill, form, view } from '../slots'
import type { Look, TemplateField, WidgetTemplate } from '../template'
import { F, H, SH } from '../units'

/**
 * The page, and the title on the yellow header. The gradient in scene starts at rgba(45, 45, 45,
 * 0.7), which is this colour again (2D is 45), and ends in night, so that the picture runs into
 * the page; a new value has to go there too.
 */
const night = '#2D2D2D'
/**
 * Fills the header, and in ParkingOut it also colours the amount in field 4, so it has to be
 * readable on night as well as under it.
 */
const taxi = '#F6D139'
/**
 * For names and side remarks on the dark ground, so that the white values stand out.
 */
const faint = '#A9B0B8'
/**
 * Bold white text whose line height follows from its size: 44 gives 55, and 30 gives 37.5, rounded
 * to 38 before F is applied. What is in more comes after it, so a lineHeight given there replaces
 * the computed one.
 */
const white = (size: number, more: Look = {}): Look =>
  ink(size, 'bold', '#fff', { lineHeight: F(Math.round(size * 1.25)), ...more })

/** What a company adds to such a page: its fields are light boxes, and their names are read on the dark ground. */
const ownFields = (): TemplateField[] => {
  // One look for all the names, passed under the key that each kind of field is given here:
  // inputLabelStyle for the inputs, labelStyle for the choices, and both labelStyle and titleStyle
  // for boolean, file and image.
  const name = ink(13, 'regular', faint)
  return [
    ...fieldsToFill(
      glassInput({ inputLabelStyle: name }),
      glassInput({ inputLabelStyle: name }),
      glassChoice({ labelStyle: name }),
    ),
    ...(['boolean', 'file', 'image'] as const).map((kind) => view(kind, { labelStyle: name, titleStyle: name })),
    view('text/text', { style: ink(16, 'regular', '#fff') }),
  ]
}

/** Car parks are dark pages under a yellow header. */
const carPark = (): WidgetTemplate => ({
  bodyStyle: { backgroundColor: night, minHeight: SH(90), paddingHorizontal: 20, paddingTop: space.xl },
  headerStyle: { backgroundColor: taxi },
  headerTitleStyle: { color: night },
  headerGradient: true,
  defaultFieldView: ownFields(),
  groupStyle: { backgroundColor: ground, marginTop: space.l, paddingBottom: space.l },
})

/** A picture of the place behind the first texts; it fades into the page. */
const scene = () =>
  band(1, {
    rendertype: 'imageBackground',
    errorimage: 'none',
    backgroundImageGradient: '1',
    gradientColors: ['rgba(45, 45, 45, 0.7)', night],
    viewStyle: { position: 'absolute', top: -space.xl, bottom: 0, left: 0, right: 0 },
  })

/** Car parks: the plate, entering and leaving. */
export const parkingForms = () => ({
  /** Registering a plate; a swipe confirms. */
  CarNumberRegister: form('BP_theme47', carPark(), [
    spacedField(1, 'input/textpicker', {
      numberPickerCount: 4,
      letterPickerCount: 3,
      inputLabelStyle: ink(14, 'regular', faint),
      style: ink(22, 'bold', '#fff'),
      viewStyle: { marginBottom: space.xl },
    }),
    spacedField(2, 'checkbox', { labelshow: '1', textStyle: ink(15, 'regular', '#fff') }),
    spacedField(3, 'button/slide', { label: 'save', viewStyle: { marginTop: SH(30) } }),
  ]),

  /** Entering: where the car stands. */
  ParkingLot: form(
    'BP_theme48',
    { ...carPark(), bandUntil: 4, saveButtonStyle: { rendertype: 'slide', label: 'save' } },
    [
      scene(),
      spacedField(2, 'text', { style: white(44, { textAlign: 'center', color: 'rgba(255, 255, 255, 0.85)' }) }),
      spacedField(3, 'text', { style: white(30, { textAlign: 'center' }), viewStyle: { marginTop: H(120) } }),
      spacedField(4, 'text', { style: ink(16, 'regular', faint, { textAlign: 'center', lineHeight: F(22) }) }),
      spacedField(5, 'text/string', {
        stylelabel: ink(14, 'regular', faint, { textAlign: 'center' }),
        style: white(44, { textAlign: 'center' }),
      }),
    ],
  ),

  /** Leaving: the place, the time and what it costs. */
  ParkingOut: form(
    'BP_theme49',
    { ...carPark(), bandUntil: 4, saveButtonStyle: { rendertype: 'slide', label: 'outPark' } },
    [
      scene(),
      spacedField(2, 'text/text', {
        defaultdata: '0000AAA',
        style: white(44, { textAlign: 'center', color: 'rgba(255, 255, 255, 0.85)' }),
      }),
      spacedField(3, 'text/title', {
        defaultdata: '--',
        style: white(32, { textAlign: 'center' }),
        viewStyle: { marginTop: H(90) },
      }),
      spacedField(4, 'text/text', { defaultdata: '0₮', style: ink(18, 'bold', taxi, { textAlign: 'center' }) }),
      ...[5, 6].map((position) =>
        spacedField(position, 'text/labelValue', {
          ...(position === 5 && { defaultdata: '--:--' }),
          stylelabel: ink(15, 'regular', faint),
          valueStyle: white(16),
          containerStyle: { paddingTop: space.m, borderTopWidth: 1, borderTopColor: '#4A4F55', borderRadius: radius.s },
        }),
      ),
      half(7, 'text/string', 'left', { defaultdata: '00:00', stylelabel: ink(14, 'regular', faint), style: white(28) }),
      half(8, 'text/string', 'right', {
        defaultdata: '0₮',
        mainStyle: { alignItems: 'flex-end' },
        stylelabel: ink(14, 'regular', faint),
        style: white(28, { textAlign: 'right' }),
      }),
    ],
  ),
})
