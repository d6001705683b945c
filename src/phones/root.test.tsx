// Android takes the app's root away and makes another one, while the app itself lives on.
import { fireEvent, screen } from '@testing-library/react-native'
import { Platform } from 'react-native'
import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { CustomAlert } from '@/core/dialogs'
import { navigator } from '@/core/hosts'
import { currentRouteName, pushRoute } from '@/core/navigationRef'
import { scanQrCode } from '@/core/scanCode'
import { GlobPopupModal } from '@/forms'
import { endSession } from '@/session'
import { metaId } from '../../sample-server/metadata/ids'
import { enterAs, makeAnew, press, reachable, spokenName, startApp, wait } from './company'
import { phone } from './phone'

beforeEach(phone.reset)
const seen = () => [
  currentRouteName(),
  phone.windows(),
  reachable(({ props }) => props.onClick || props.onChangeText).map((node) =>
    [spokenName(node), node.props.value].join(' '),
  ),
]
const type = async (text: string) => {
  const [box] = reachable(({ type, props }) => type === 'TextInput' && props.onChangeText && !props.value)
  await fireEvent.changeText(box, text)
  await wait(500)
}
const fromServer = async (form: string) => {
  GlobPopupModal.show(metaId(`form ${form}.insert`))
  await wait(4000)
}
const openRow = async () => {
  await fromServer('purchase')
  await press('Мөр нэмэх')
}

const places: [string, () => unknown][] = [
  ['the menus', () => {}],
  ['a list', () => press('Хүсэлт')],
  ['a page of sections', () => press('Өнөөдөр')],
  ['a half-filled form', () => press('Чөлөө хүсэх').then(() => type('Эмчид үзүүлнэ'))],
  ['a half-filled form of the server', () => fromServer('task').then(() => type('Бараа тоолох'))],
  ['a half-filled row in it', () => openRow().then(() => type('3'))],
  ['a message', () => CustomAlert.show({ message: 'Сайн байна уу?', lasting: true })],
  [
    'a question over a form of the server',
    async () => {
      await fromServer('task')
      await type('Бараа тоолох')
      await press('Хаах')
    },
  ],
  ['the scanner', () => scanQrCode({})],
]
// iPhones keep it.
const onAndroid = Platform.OS === 'android' ? test : test.skip

onAndroid.each(places)('a new root shows %s as before', async (_, open) => {
  await startApp()
  await enterAs()
  await open()
  await wait(1000)
  const before = seen()
  await makeAnew()
  expect(seen()).toEqual(before)
  expect(phone.faults()).toEqual([])
})

const boxes: [string, () => unknown][] = [
  ['the sign-in page', () => {}],
  ['the page for a company', () => pushRoute('ChooseScanQr')],
  ['the registration', () => pushRoute('Register')],
  ['the profile', () => enterAs().then(() => pushRoute('Profile'))],
  ['a question', () => CustomAlert.show({ type: 'withInput', message: 'Тайлбар' })],
]
onAndroid.each(boxes)('a new root shows what was typed on %s', async (_, open) => {
  await startApp()
  await open()
  await wait(1000)
  for (const box of reachable(({ type, props }) => type === 'TextInput' && props.onChangeText))
    await fireEvent.changeText(box, '12')
  await wait(1000)
  const before = seen()
  expect(JSON.stringify(before)).toContain(' 12')
  await makeAnew()
  expect(seen()).toEqual(before)
})

onAndroid('a sign-in that is under way ends on a new root', async () => {
  await startApp()
  await fireEvent.changeText(screen.getByLabelText('Нэвтрэх нэр'), 'bold')
  await fireEvent.changeText(screen.getByLabelText('Нууц үг'), 'bold123')
  await fireEvent.press(screen.getByText('Нэвтрэх'))
  await makeAnew()
  await wait(5000)
  expect(currentRouteName()).toBe('BigMenu')
})

onAndroid('a form that is still on its way comes on a new root', async () => {
  await startApp()
  await enterAs()
  await press('Чөлөө хүсэх', -1, 0)
  await makeAnew()
  expect(seen()).toEqual(['Home', [], expect.arrayContaining(['Шалтгаан '])])
})

onAndroid('the form of a row is there when the row is left on a new root', async () => {
  await startApp()
  await enterAs()
  await openRow()
  const [, , inRow] = seen()
  await makeAnew()
  await press('Буцах')
  expect(phone.windows()).toEqual(['Серверээс ирсэн маягт'])
  expect(seen()[2]).not.toEqual(inRow)
})

onAndroid('the back button costs no half-typed row on a new root either', async () => {
  await startApp()
  await enterAs()
  navigator.open({ actionmetadataid: metaId('form purchase.insert'), actionmetatypeid: ACTION_TYPE_ID.PROCESS })
  await wait(4000)
  await press('Мөр нэмэх')
  await type('3')
  const before = seen()
  await makeAnew()
  phone.back()
  await wait(1500)
  expect(seen()).toEqual(before)
})

onAndroid(
  'a session that ends between two roots leads to the sign-in page, and its user back to what he was doing',
  async () => {
    await startApp()
    await enterAs()
    await press('Чөлөө хүсэх')
    await type('Эмчид үзүүлнэ')
    const before = seen()
    await makeAnew(() => endSession('lost'))
    expect(currentRouteName()).toBe('Login')
    await enterAs()
    expect(seen()).toEqual(before)
  },
)
