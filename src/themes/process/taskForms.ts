import { palette, radius, space } from '@/core/ui/look'
import { glassField } from '../bandFields'
import { band, dark, grey, half, ink, spacedField } from '../looks'
import { form, slot } from '../slots'
import type { Look } from '../template'
import { F, SW } from '../units'

/** The white page that begins below. */
const below = (more: Look = {}): Look => ({
  backgroundColor: palette.card,
  marginHorizontal: -20,
  paddingHorizontal: 20,
  paddingVertical: space.m,
  width: SW(100),
  ...more,
})

/** Forms to fill in quickly. */
export const taskForms = () => ({
  /** A task, written or spoken: for whom, until when, how urgent. */
  TaskAddW: form(
    'BP_theme22',
    {
      addonlist: '1',
      saveButtonStyle: { labelname: 'Ажил нэмэх' },
      bodyStyle: { paddingHorizontal: 20, paddingTop: space.l },
    },
    [
      spacedField(1, 'input/inputOrAudio', { multiLine: true }),
      spacedField(2, 'file/audioRecorder'),
      spacedField(3, '/multiSelectCircle'),
      spacedField(4, 'date/date'),
      spacedField(5, '', {
        lookupStyle: { mainStyle: { width: SW(100), marginLeft: -20 }, labelnameshow: '1', presstype: 'check' },
      }),
    ],
  ),

  /** Fields on the gradient, and the sum on white below them. */
  BPtheme61: form('BP_theme61', { headerShow: '0', bandUntil: 9, bodyStyle: { paddingHorizontal: 20 } }, [
    band(1),
    half(2, '', 'left', { ...glassField(), rendertype: '', viewStyle: { paddingTop: space.xl } }),
    half(3, '', 'right', { ...glassField(), viewStyle: { paddingTop: space.xl } }),
    ...[4, 5, 6, 7, 8, 9].map((position) =>
      spacedField(position, '', { ...glassField(), ...(position > 7 && { rendertype: '' }) }),
    ),
    slot(10, '', {
      rendertype: '',
      viewStyle: below({ paddingTop: space.xl, borderTopLeftRadius: radius.l, borderTopRightRadius: radius.l }),
    }),
    slot(11, '/labelValue', {
      stylelabel: ink(15, 'regular', grey),
      valueStyle: ink(16, 'medium', dark),
      viewStyle: below(),
    }),
    slot(12, '/labelValue', {
      stylelabel: ink(18, 'bold', dark, { lineHeight: F(24) }),
      valueStyle: ink(20, 'bold', dark),
      viewStyle: below({ paddingBottom: space.xl }),
    }),
  ]),
})
