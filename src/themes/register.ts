import type { FieldMeta } from '@/core/types'
import { palette, space } from '@/core/ui/look'
import { ink } from './looks'

const input = (path: string, labelname: string, more: FieldMeta = {}): FieldMeta => ({
  parampath: path,
  paramrealpath: path,
  datatype: 'input',
  labelname,
  ...more,
})
const secret = { secureTextEntry: true }

/** The form of the registration screen, as long as no company has one of its own. */
export const RegisterW3 = {
  bodyStyle: { backgroundColor: 'transparent', paddingHorizontal: 20 },
  headerLeftIcon: 'goBack',
  showFields: [
    {
      parampath: 'headertext',
      paramrealpath: 'headertext',
      datatype: 'text',
      lookuptype: '',
      rendertype: 'title',
      containerStyle: { paddingVertical: space.l },
      style: ink(20, 'bold', palette.ink),
    },
    input('lastname', 'firstName'),
    input('firstname', 'Нэр'),
    input('phone', 'Утас', { keyboardType: 'phone-pad' }),
    input('email', 'email', { keyboardType: 'email-address' }),
    input('password1', 'Нууц үг', secret),
    input('password2', 'Нууц үг давтах', secret),
    {
      parampath: 'registerbutton',
      paramrealpath: 'registerbutton',
      datatype: 'button',
      lookuptype: '',
      labelname: 'Бүртгүүлэх',
    },
  ] as FieldMeta[],
}
