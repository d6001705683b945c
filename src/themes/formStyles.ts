import { palette, touch } from '@/core/ui/look'
import { dark, ink } from './looks'
import type { Look } from './template'
import { F } from './units'

/** A flat field: no box, only a line below. */
const underlined: Look = {
  borderWidth: 0,
  borderRadius: 0,
  borderBottomWidth: 1,
  borderBottomColor: palette.edge,
  minHeight: touch,
}
const row: Look = { ...underlined, width: '100%', flexDirection: 'row', justifyContent: 'space-between' }

/** What inputs, date fields and lookups look like where no template says otherwise. */
export const Theme2 = {
  input: {
    containerStyle: { width: '100%' } as Look,
    labelStyle: {} as Look,
    style: {
      ...underlined,
      ...ink(16, 'medium', dark, { lineHeight: F(20) }),
      width: '100%',
      padding: 0,
      textAlignVertical: 'center',
    } as Look,
  },
  datePicker: { containerStyle: { ...row } as Look },
  picker: { containerStyle: { ...row } as Look },
}
