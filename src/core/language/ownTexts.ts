import type { Dict } from '../types'

/** Texts that only this client has: no server dictionary holds their keys. */
export const ownTexts: Dict<[mongolian: string, english: string]> = {
  language: ['Хэл', 'Language'],
  showPassword: ['Нууц үг харах', 'Show password'],
  signInAs: ['Аль эрхээр нэвтрэх вэ?', 'Sign in as'],
  hidePassword: ['Нууц үг нуух', 'Hide password'],
  picture: ['Зураг', 'Picture'],
  clear: ['Арилгах', 'Clear'],
  notOnThisDevice: ['Энэ төхөөрөмж дээр боломжгүй байна', 'Not available on this device'],
  update: ['Шинэчлэх', 'Update'],
  noQrCode: ['Зургаас QR код олдсонгүй', 'There is no QR code in this picture'],
  serverSilent: ['Серверээс хариу ирсэнгүй. Дахин оролдоно уу', 'The server did not answer. Please try again'],
  serverUnreachable: [
    'Сервертэй холбогдож чадсангүй. Интернэт холболтоо шалгана уу',
    'The server cannot be reached. Please check your connection',
  ],
}
