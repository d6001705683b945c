import type { Dict } from '../types'

/** Texts that only this client has: no server dictionary holds their keys. */
export const ownTexts: Dict<[mongolian: string, english: string]> = {
  language: ['Хэл', 'Language'],
  showPassword: ['Нууц үг харах', 'Show password'],
  signInAs: ['Аль эрхээр нэвтрэх вэ?', 'Sign in as'],
  signInByFinger: ['Хурууны хээгээр нэвтрэх', 'Sign in with fingerprint'],
  hidePassword: ['Нууц үг нуух', 'Hide password'],
  picture: ['Зураг', 'Picture'],
  clear: ['Арилгах', 'Clear'],
  noEmail: ['Имэйл хаяг бүртгэгдээгүй байна', 'There is no e-mail address'],
  add: ['Нэмэх', 'Add'],
  like: ['Таалагдлаа', 'Like'],
  chooseDates: ['Огноогоор шүүх', 'Filter by dates'],
  notOnThisDevice: ['Энэ төхөөрөмж дээр боломжгүй байна', 'Not available on this device'],
  update: ['Шинэчлэх', 'Update'],
  noQrCode: ['Зургаас QR код олдсонгүй', 'There is no QR code in this picture'],
  pageComing: ['Энэ хуудас хөгжүүлэгдэж байна', 'This page is under development'],
  featureComing: ['Энэ боломж хөгжүүлэгдэж байна', 'This feature is under development'],
  filter: ['Шүүлтүүр', 'Filter'],
  refresh: ['Шинэчлэх', 'Refresh'],
  rowActions: ['Үйлдэл', 'Actions'],
  addRow: ['Мөр нэмэх', 'Add row'],
  pickRows: ['Жагсаалтаас сонгох', 'Pick from list'],
  nextRow: ['Дараагийн мөр', 'Next row'],
  chosenRows: ['Сонгосон', 'Chosen'],
  done: ['Болсон', 'Done'],
  Нэмэх: ['Нэмэх', 'Add'],
  listActions: ['Шинээр үүсгэх', 'Create'],
  failedRows: ['Илгээгдээгүй мөрүүд', 'Rows that were not sent'],
  serverSilent: ['Серверээс хариу ирсэнгүй. Дахин оролдоно уу', 'The server did not answer. Please try again'],
  serverUnreachable: [
    'Сервертэй холбогдож чадсангүй. Интернэт холболтоо шалгана уу',
    'The server cannot be reached. Please check your connection',
  ],
  answerUnreadable: ['Серверийн хариуг уншиж чадсангүй', 'The server’s answer could not be read'],
  screenBroken: ['Энэ хуудсыг харуулж чадсангүй', 'This page could not be shown'],
  notSavedOffline: [
    'Интернэт холболтгүй тул хадгалаагүй. Холболтоо шалгаад дахин хадгална уу',
    'Not saved: there is no connection. Please check it and save again',
  ],
  saveAnswerLost: [
    'Серверээс хариу ирээгүй тул хадгалагдсан эсэх тодорхойгүй байна. Дахин хадгалахаасаа өмнө жагсаалтаас шалгана уу',
    'The server’s answer was lost: the record may be saved or not. Please check the list before you save again',
  ],
  linksNotSaved: [
    'Хадгалагдсан боловч хавсралтыг холбож чадсангүй. Дахин оролдох уу?',
    'The record is saved, but its attachments could not be linked. Try again?',
  ],
  nothingToSave: ['Хадгалах мэдээлэл алга', 'There is nothing to save'],
  savedNotFinished: [
    'Бичлэг хадгалагдсан. Дараагийн үйлдэл гүйцэтгэхэд алдаа гарлаа',
    'The record is saved. What was to follow has failed',
  ],
  savedAlready: [
    'Энэ бичлэг хадгалагдсан байна. Дахин хадгалбал шинэ бичлэг нэмэгдэнэ',
    'This record is saved already. Saving again adds another one',
  ],
  recordNotRead: [
    'Бичлэгийг серверээс уншиж чадаагүй тул хадгалаагүй. Дахин оролдоно уу',
    'Not saved: the record could not be read from the server. Please try again',
  ],
  recordReadNow: [
    'Хадгалаагүй. Бичлэгийг серверээс одоо уншлаа: шалгаад дахин хадгална уу',
    'Not saved yet. The record has been read from the server now: please check it and save again',
  ],
  // Texts that screens name by themselves, not by a key.
  'Сервер хариуцсан ажилтанд хандана уу': [
    'Сервер хариуцсан ажилтанд хандана уу',
    'Please tell whoever looks after the server',
  ],
  'Cистемд нэвтрэх эрхгүй байна.': ['Cистемд нэвтрэх эрхгүй байна.', 'You have no right to sign in.'],
  'Та эрхээ нээлгэнэ үү': ['Та эрхээ нээлгэнэ үү', 'Please ask for your rights'],
  'Компаны нэр оруулна уу': ['Компаны нэр оруулна уу', 'Please enter the company name'],
  'Бааз сонгох': ['Бааз сонгох', 'Choose database'],
  'Компаний хэрэглэгч биш байна.': ['Компаний хэрэглэгч биш байна.', 'You are not a user of this company.'],
}
