import type { Dict, FieldMeta } from '@/core/types'
import { ink } from './looks'
import { F, W } from './units'

const field = (path: string, datatype: string, rendertype: string, keys: Dict = {}): FieldMeta => ({
  parampath: path,
  paramrealpath: path,
  datatype,
  rendertype,
  ...keys,
})
const tick = (path: string, labelname: string) =>
  field(path, 'checkbox', 'loginCheckBox', { labelname, labelshow: '1' })

/** The fields of the sign-in screen, in drawing order. Shared: the screen shows or hides fields on a copy. */
export const LoginWidget6 = {
  statusBarColor: '#210e59',
  showFields: [
    field('imageBackground', 'image', 'imageBackgroundLogin'),
    field('logo', 'image', 'loginLogo', { style: { width: W(120), height: W(60) } }),
    field('companyname', 'text', 'text', { style: ink(14, 'regular', 'rgba(255, 255, 255, 0.85)') }),
    field('welcometext', 'text', 'text', { style: ink(26, 'extraBold', '#fff', { lineHeight: F(34) }) }),
    field('database', 'string', 'picker', {
      lookuptype: 'combo',
      placeholdername: 'Бааз сонгох',
      displayfield: 'dbname',
      valuefield: 'username',
      processtype: 'config',
      isshow: 0,
    }),
    field('username', 'input', 'loginInput', { labelname: 'userName' }),
    field('password', 'input', 'loginInput', { labelname: 'password', secureTextEntry: true }),
    field('forgetPassword', 'button', 'textButton', { labelname: 'forgetPassword' }),
    tick('rememberUserName', 'rememberUserName'),
    tick('loginFingerPrint', 'loginFingerPrint'),
    tick('activedirectory', 'Active Directory'),
    field('loginButtons', 'button', 'loginButtons', { labelname: 'login' }),
    field('showQrScanner', 'loginFooter', '', { labelname: 'chooseCompany' }),
  ] as readonly FieldMeta[],
}
