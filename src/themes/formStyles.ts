import { dark, ink } from './looks'
import type { Look } from './template'
import { F, SH } from './units'

/** A flat field: no box, only a line below. */
const underlined: Look = {
  borderWidth: 0,
  borderRadius: 0,
  borderBottomWidth: 1,
  borderBottomColor: '#e1e1e1',
  minHeight: SH(5),
}
const row: Look = { ...underlined, width: '100%', flexDirection: 'row', justifyContent: 'space-between' }

/** What inputs, date fields and lookups look like where no template says otherwise. */
export const Theme2 = {
  input: {
    containerStyle: { width: '100%' } as Look,
    labelStyle: {} as Look,
    style: {
      ...underlined,
      ...ink(13, 'bold', dark, { lineHeight: F(15) }),
      width: '100%',
      padding: 0,
      marginVertical: 5,
      textAlignVertical: 'center',
    } as Look,
  },
  datePicker: { containerStyle: { ...row, marginVertical: 5 } as Look },
  picker: { containerStyle: { ...row, marginVertical: 5 } as Look },
}
