import { getHeight } from '@/core/sizes'
import type { Dict, FieldMeta } from '@/core/types'
import { ink } from './looks'
import type { Look } from './template'
import { F, H, ios, W } from './units'

const white = (size: number, face: 'regular' | 'bold' | 'extraBold', more?: Look) => ink(size, face, '#fff', more)

const field = (path: string, datatype: string, rendertype: string, keys: Dict = {}): FieldMeta => ({
  parampath: path,
  paramrealpath: path,
  datatype,
  rendertype,
  ...keys,
})

/** A box of glass on the dark picture. */
const glass: Look = {
  minHeight: H(48),
  paddingHorizontal: W(14),
  borderWidth: 1,
  borderColor: 'rgba(255, 255, 255, 0.35)',
  borderRadius: 12,
  backgroundColor: 'rgba(255, 255, 255, 0.14)',
}

const input = (path: string, labelname: string, keys?: Dict) =>
  field(path, 'input', 'loginInput', {
    labelname,
    containerStyle: { marginTop: H(14) },
    inputLabelStyle: white(14, 'regular', { marginBottom: H(6) }),
    style: { ...glass, ...white(16, 'regular') },
    placeholderTextColor: 'rgba(255, 255, 255, 0.6)',
    ...keys,
  })

const tick = (path: string, labelname: string) =>
  field(path, 'checkbox', 'loginCheckBox', {
    labelname,
    labelshow: '1',
    containerStyle: { minHeight: H(36) },
    iconStyle: { borderRadius: 6 },
    labelStyle: white(14, 'regular'),
  })

/** The fields of the sign-in screen, in drawing order. Shared: the screen shows or hides fields on a copy. */
export const LoginWidget6 = {
  statusBarColor: '#210e59',
  bodyStyle: { width: '100%', minHeight: getHeight() } as Look,
  showFields: [
    field('imageBackground', 'image', 'imageBackgroundLogin', { style: { top: ios ? -W(40) : 0 } }),
    field('logo', 'image', 'loginLogo', { style: { width: W(120), height: W(60) } }),
    field('companyname', 'text', 'text', { style: white(13, 'regular') }),
    field('welcometext', 'text', 'text', {
      style: white(24, 'extraBold', { lineHeight: F(32) }),
      containerStyle: { marginTop: W(100) },
    }),
    field('database', 'string', 'picker', {
      lookuptype: 'combo',
      placeholdername: 'Бааз сонгох',
      displayfield: 'dbname',
      valuefield: 'username',
      processtype: 'config',
      isshow: 0,
      mainStyle: { marginTop: H(14) },
      containerStyle: glass,
      style: white(16, 'regular'),
      placeholderStyle: white(16, 'regular'),
    }),
    input('username', 'userName'),
    input('password', 'password', { secureTextEntry: true }),
    field('forgetPassword', 'button', 'textButton', {
      labelname: 'forgetPassword',
      containerStyle: { alignSelf: 'flex-end', minHeight: 44, justifyContent: 'center' },
      textStyle: white(14, 'regular', { textAlign: 'right' }),
    }),
    tick('rememberUserName', 'rememberUserName'),
    tick('loginFingerPrint', 'loginFingerPrint'),
    tick('activedirectory', 'Active Directory'),
    field('loginButtons', 'button', 'loginButtons', {
      labelname: 'login',
      style: { flexDirection: 'row', alignItems: 'center', gap: 12, marginTop: H(20) },
      loginButtonStyle: { flex: 1, minHeight: H(48), borderRadius: 12 },
      loginButtonText: white(16, 'bold'),
      fingerPrintButtonStyle: { width: H(48), height: H(48) },
      fingerPrintButtonIconStyle: { color: '#fff' },
    }),
    field('showQrScanner', 'loginFooter', '', {
      labelname: 'chooseCompany',
      style: white(13, 'bold', { textAlign: 'center' }),
    }),
  ] as readonly FieldMeta[],
}
