import { fireEvent, screen } from '@testing-library/react-native'
import { Platform } from 'react-native'
import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { globValue } from '@/core/globValue'
import { navigator } from '@/core/hosts'
import { translate } from '@/core/language'
import { scanQrCode } from '@/core/scanCode'
import { isHalfFilled } from '@/forms'
import { setAttendance } from '@/session'
import { openMenu } from '@/shell/openMenu'
import { metaId } from '../../sample-server/metadata/ids'
import { enterAs, press, startAgain, startApp, wait } from './company'
import { phone } from './phone'

beforeEach(phone.reset)

test('an app that the system has started appears when somebody looks at it', async () => {
  phone.change('background')
  await startApp()
  phone.change('active')
  await wait(9000)
  expect(screen.getByLabelText('Нэвтрэх нэр')).toBeTruthy()
})

test('a list with a basket opens from the first menu, which is still drawn while it slides away', async () => {
  await startApp()
  await enterAs()
  navigator.openMenu({ actionmetadataid: metaId('list catalog'), actionmetatypeid: ACTION_TYPE_ID.DATAVIEW })
  await wait(4000)
  expect(screen.getByText('Каталог')).toBeTruthy()
  expect(phone.faults()).toEqual([])
})

test('a half-filled form is still known when its user has been elsewhere, and back at once', async () => {
  await startApp()
  await enterAs()
  navigator.open({ actionmetadataid: metaId('page today'), actionmetatypeid: ACTION_TYPE_ID.PAGE })
  await wait(4000)
  await fireEvent.changeText(screen.getByLabelText('Шалтгаан'), 'Эмнэлэг')
  navigator.open({ actionmetadataid: metaId('list news'), actionmetatypeid: ACTION_TYPE_ID.DATAVIEW })
  await wait(100)
  navigator.back({ byUser: true })
  await wait(3000)
  expect(screen.queryByText(translate('leaveUnsaved'))).toBeNull()
  expect(screen.getByLabelText('Шалтгаан').props.value).toBe('Эмнэлэг')
  expect(isHalfFilled()).toBe(true)
})

test('who gives a half-filled form up is not asked again while it slides away', async () => {
  await startApp()
  await enterAs()
  navigator.openMenu({ actionmetadataid: metaId('form leave.insert'), actionmetatypeid: ACTION_TYPE_ID.PROCESS })
  await wait(4000)
  await fireEvent.changeText(screen.getByLabelText('Шалтгаан'), 'Эмнэлэг')
  navigator.back({ byUser: true })
  await wait(1000)
  await press('Гарах', -1, 100)
  openMenu({ actionmetadataid: metaId('list news'), actionmetatypeid: ACTION_TYPE_ID.DATAVIEW }, 'bottom')
  await wait(3000)
  expect(screen.queryByText(translate('leaveUnsaved'))).toBeNull()
})

test('a record still has its box for comments when its user has been elsewhere, and back at once', async () => {
  await startApp()
  await enterAs()
  navigator.open({ actionmetadataid: metaId('list customers'), actionmetatypeid: ACTION_TYPE_ID.DATAVIEW })
  await wait(4000)
  await fireEvent.press(screen.getByTestId('row-0'))
  await wait(4000)
  await fireEvent.changeText(screen.getByLabelText('Сэтгэгдэл үлдээх'), 'Утсаар ярьсан')
  navigator.open({ actionmetadataid: metaId('list news'), actionmetatypeid: ACTION_TYPE_ID.DATAVIEW })
  await wait(100)
  navigator.back({ byUser: true })
  await wait(3000)
  expect(screen.getByLabelText('Сэтгэгдэл үлдээх').props.value).toBe('Утсаар ярьсан')
})

test('a page that still runs on while it slides away does not move the next one', async () => {
  await startApp()
  await enterAs()
  const [menus] = screen.container.queryAll(({ type, props }) => type === 'RCTScrollView' && !!props.onScroll)
  const { onScroll } = menus.props
  navigator.open({ actionmetadataid: metaId('form visit.insert'), actionmetatypeid: ACTION_TYPE_ID.PROCESS })
  onScroll({ nativeEvent: { contentOffset: { x: 0, y: 600 } } })
  expect(globValue.listScrollPositionHome).toBe(0)
})

test('the first press after a rest opens a form', async () => {
  await startApp()
  await enterAs()
  void phone.rest()
  await wait(1000)
  await press('Чөлөө хүсэх')
  await wait(2000)
  expect(screen.getByLabelText('Шалтгаан')).toBeTruthy()
})

test('the scanner goes on when its user comes back from the settings, where they have allowed the camera', async () => {
  await startApp()
  await enterAs()
  phone.allows = () => false
  const read = jest.fn()
  scanQrCode({}, read)
  await wait(3000)
  // An Android phone asks twice.
  if (Platform.OS === 'android') await press('Дахин оролдоно уу')
  phone.allow('camera')
  await press('Тохиргоо нээх')
  await wait(7000)
  expect(read).toHaveBeenCalledTimes(1)
})

test('nobody is asked for ever whether the phone may find them; once it may, it watches the work areas', async () => {
  await startApp()
  phone.allow('position')
  phone.allow('position always')
  phone.switchPositions(false)
  phone.allows = () => false
  // More than it watches: it has to find out first which are near.
  const latlong = Array.from({ length: 101 }, (_, at) => `47.${100 + at},106.9`)
  void setAttendance({ latlong, radius: 100 })
  await wait(5000)
  const left = jest.fn()
  phone.onChange((state) => state === 'background' && left())
  const comeBack = async () => {
    left.mockClear()
    void phone.rest()
    await wait(20_000)
    return left.mock.calls.length
  }
  expect(await comeBack()).toBe(1)
  phone.switchPositions(true)
  phone.allow('position always', false)
  expect(await comeBack()).toBe(1)
  phone.allow('position always')
  expect(await comeBack()).toBeLessThan(9)
  expect(phone.areas()).toHaveLength(Platform.OS === 'ios' ? 20 : 100)
})

/** What can be pressed or filled in, and what stands there. After a new start, in the app that has started then. */
const seen = (): string[] => {
  const { reachable, spokenName } = require('./company')
  const isField = ({ props }: any) => props.onClick || props.onChangeText
  return reachable(isField).map((node: any) => `${spokenName(node)} ${node.props.value ?? ''}`)
}

test('an app that the system has ended knows its company and its user again, and for them what they had half filled', async () => {
  await startApp()
  await press('Нэвтрэх нэр санах')
  await enterAs()
  const form = metaId('form equipmentcheck.insert')
  navigator.open({ actionmetadataid: form, actionmetatypeid: ACTION_TYPE_ID.PROCESS })
  await wait(4000)
  await press('Сонгох', 1)
  await press('Анхаарах')
  await press('Нэмэх: Зураг')
  phone.user({ assets: [{ uri: 'file:///b.jpg', mimeType: 'image/jpeg', fileSize: 9, fileName: 'b.jpg' }] })
  await wait(3000)
  await fireEvent.changeText(screen.getByLabelText('Тэмдэглэл'), 'Дуугарна')
  await press('Мөр нэмэх')
  // In the middle of a word.
  const what = screen.getByLabelText('Юу')
  await fireEvent(what, 'focus')
  await fireEvent.changeText(what, 'Тос')
  const row = seen()
  phone.change('background')
  const again = await startAgain()
  expect(again.getByLabelText('Нэвтрэх нэр').props.value).toBe('bold')
  expect(again.getByText('Алтан Говь Трейд')).toBeTruthy()
  const app = require('./company')
  await app.enterAs()
  expect(seen()).toEqual(row)
  await app.press('Хадгалах')
  const filled = ['Дүгнэлт Анхаарах ', 'Засах: Зураг Засах ', 'Тэмдэглэл Дуугарна', expect.stringContaining('Тос')]
  expect(seen()).toEqual(expect.arrayContaining(filled))
  require('./phone').phone.change('background')
  await app.startAgain()
  await require('./company').enterAs('bayar')
  expect(seen()).toContain('Чөлөө хүсэх ')
})
