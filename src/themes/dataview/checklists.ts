import { palette, space } from '@/core/ui/look'
import { dark, grey, hairlines, ink, rule, stateRoom } from '../looks'
import { cell, form, left, list, slot, view } from '../slots'
import { F, H, W } from '../units'

/** The steps of a checklist, and a card about a record. */
export const checklists = () => ({
  /** A tick and the name of the step. */
  DVtheme135: list('DV_theme135', { ...hairlines(), renderNoPositionFields: '0' }, [
    // It says what is done: a press on it is one on the step.
    left(1, 'checkbox', {
      rendertype: '',
      labelshow: '0',
      editable: false,
      iconContainerStyle: { opacity: 1 },
      containerStyle: { marginRight: space.s, pointerEvents: 'none' },
    }),
    cell(2, 'text/title', {
      rowItemCount: 1,
      style: ink(15, 'medium', dark, { lineHeight: F(20) }),
      containerStyle: stateRoom(),
    }),
  ]),

  /** A name with a button, and facts behind round icons. */
  BPtheme42: form(
    'BP_theme42',
    {
      bodyStyle: { backgroundColor: palette.card, paddingHorizontal: 20, paddingTop: space.l },
      defaultFieldView: [
        view('label/iconLabel', {
          mainStyle: { alignItems: 'center', marginTop: space.m },
          iconContainer: { width: H(34), height: H(34), borderRadius: H(34) },
          stylelabel: ink(14, 'regular', grey),
          style: ink(16, 'bold', dark),
        }),
      ],
    },
    [
      slot(1, 'text', {
        columnwidth: '70',
        defaultdata: 'employeeName',
        style: ink(24, 'bold', dark, { lineHeight: F(30) }),
      }),
      slot(2, 'button/iconButton', {
        columnwidth: '30',
        containerStyle: {
          width: W(50),
          height: W(50),
          borderRadius: W(50),
          alignSelf: 'flex-end',
          backgroundColor: palette.fill,
        },
      }),
      slot(3, 'text', { defaultdata: 'employeeCode', style: ink(14, 'regular', grey) }),
      slot(4, 'label/text', {
        defaultdata: 'generalInfo',
        style: ink(18, 'bold', dark),
        containerStyle: { marginTop: space.l, paddingTop: space.l, borderTopWidth: 1, borderTopColor: rule },
      }),
    ],
  ),
})
