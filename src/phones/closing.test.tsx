import { fireEvent, render, screen } from '@testing-library/react-native'
import { Platform } from 'react-native'
import { SafeAreaProvider } from 'react-native-safe-area-context'
import { Provider } from 'react-redux'
import { ReportTemplateModal } from '@/controls/bill/ReportTemplateModal'
import { AudioRecordModal } from '@/controls/media'
import { currentRouteName } from '@/core/navigationRef'
import { scanQrCode } from '@/core/scanCode'
import { AppStore } from '@/core/store'
import { GlobPopupModal } from '@/forms'
import { pickMediaFiles } from '@/platform/mediaPickers'
import { ModalHost } from '@/shell/startup/ModalHost'
import { orders } from '../../sample-server/company/orders'
import { metaId } from '../../sample-server/metadata/ids'
import { enterAs, makeAnew, press, startApp, wait } from './company'
import { phone } from './phone'

jest.mock('@/core/dialogs/toast', () => ({ ...jest.requireActual('@/core/dialogs/toast'), showToast: () => {} }))
jest.mock('@/platform/labelPrinters', () => ({
  labelPrinters: {
    enable: async () => [{ name: 'Zebra', address: '1' }],
    scan: async () => [],
    connect: async () => {},
    print: async () => {},
  },
}))

// A filter of more than four fields is a window.
const barcode = { label: 'Баркод', filter: 'advanced', type: 'barcode' }
Object.assign(orders.lists!.orderreport.columns, { ordernumber: barcode })
beforeEach(phone.reset)
/** But for messages, which are windows on Android. */
const expectOpen = (...windows: string[]) =>
  expect([phone.windows().filter((name) => !/^message/.test(name)), phone.faults()]).toEqual([windows, []])
const isAndroid = Platform.OS === 'android'
const serverForm = 'Серверээс ирсэн маягт'

test('when a bill is printed, its window and the list of printers are gone', async () => {
  await render(
    <SafeAreaProvider>
      <Provider store={AppStore}>
        <ModalHost />
      </Provider>
    </SafeAreaProvider>,
  )
  ReportTemplateModal.show('iVBORw0KGgo=')
  await wait(2500)
  await fireEvent.press(screen.getAllByRole('button').at(-1)!)
  await wait(1500)
  await fireEvent.press(screen.getByText('Zebra'))
  await wait(1500)
  expectOpen()
})

test('a session that is lost while a list opens in the filter leaves the sign-in page free', async () => {
  const server = await startApp()
  await enterAs()
  await press('Борлуулалт')
  await press('Цэс')
  await press('Борлуулалтын тайлан')
  await press('Шүүлтүүр')
  expectOpen('Шүүлтүүр')
  await fetch(`${server.address}/sample/sessions`, { method: 'DELETE' })
  await press('Сонгох', 0)
  await wait(3000)
  expect(screen.getByLabelText('Нэвтрэх нэр')).toBeTruthy()
  expectOpen()
})

test('the server takes its form back while a list is open in it', async () => {
  await startApp()
  await enterAs()
  GlobPopupModal.show(metaId('form purchase.insert'))
  await wait(4000)
  await press('Сонгох', 0)
  expect(screen.getAllByLabelText('Хаах')).toHaveLength(2)
  GlobPopupModal.hide()
  await wait(1500)
  expectOpen()
})

test('a form that the server orders while the photos are open is there when they close', async () => {
  await startApp()
  await enterAs()
  void pickMediaFiles('photo', false)
  GlobPopupModal.show(metaId('form task.insert'))
  await wait(3000)
  void phone.user()
  await wait(4000)
  // On Android the form has opened meanwhile, below the photos.
  expectOpen(serverForm)
})

test('a form that the server takes back while the photos are open above it is gone when they close', async () => {
  await startApp()
  await enterAs()
  GlobPopupModal.show(metaId('form task.insert'))
  await wait(4000)
  void pickMediaFiles('photo', false)
  await wait(1500)
  GlobPopupModal.hide()
  await wait(1500)
  expect(phone.isOwn()).toBe(true)
  phone.user()
  await wait(1500)
  expectOpen()
})

const moves: [string, () => unknown][] = [['the server takes back the form below it', GlobPopupModal.hide]]
if (isAndroid) moves.push(['the app gets a new root', makeAnew])
test.each(moves)('a recording that was not sent yet is there when %s', async (_, happen) => {
  await startApp()
  await enterAs()
  GlobPopupModal.show(metaId('form task.insert'))
  await wait(4000)
  AudioRecordModal.show(async () => true)
  await wait(1500)
  await press('Дуу бичих')
  await press('Зогсоох')
  void happen()
  await wait(3000)
  expect(phone.windows().at(-1)).toBe('Дуу бичих')
  await press('Хаах')
  await press('Үлдэх')
  expect(screen.getByText('Илгээх')).toBeTruthy()
})

test('a window appears although something that the app knows nothing of was in its way', async () => {
  await startApp()
  await enterAs()
  void phone.own('what a page inside the app asks')
  GlobPopupModal.show(metaId('form task.insert'))
  await wait(5000)
  phone.user()
  await wait(5000)
  expect(phone.windows()).toEqual([serverForm])
})

test('the scanner of a field in the filter can be seen', async () => {
  await startApp()
  await enterAs()
  await press('Борлуулалт')
  await press('Цэс')
  await press('Борлуулалтын тайлан')
  await press('Шүүлтүүр')
  await press('Баркод уншуулах: Баркод')
  await wait(2000)
  expect(currentRouteName()).toBe('QRScanner')
  expectOpen()
})

test('a form that has come over the scanner lets its rows be seen when the scanner has read a code and gone', async () => {
  await startApp()
  await enterAs()
  scanQrCode({})
  await wait(1000)
  GlobPopupModal.show(metaId('form purchase.insert'))
  await wait(8000)
  expect(currentRouteName()).not.toBe('QRScanner')
  await press('Мөр нэмэх')
  expect(currentRouteName()).toBe('AddRows')
  expectOpen()
})

const onAndroid = isAndroid ? test : test.skip
onAndroid('the back button closes one window after the other, and asks before it loses something', async () => {
  await startApp()
  await enterAs()
  await press('Чөлөө хүсэх')
  await press('Сонгох', 0)
  expectOpen('Төрөл')
  phone.back()
  await wait(1000)
  expectOpen()
  await fireEvent.changeText(screen.getByLabelText('Шалтгаан'), 'ээж')
  phone.back()
  await wait(1000)
  expect(phone.windows()).toEqual([expect.stringMatching(/^message/)])
})
