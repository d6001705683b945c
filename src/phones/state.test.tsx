import { screen } from '@testing-library/react-native'
import { Platform } from 'react-native'
import { scanQrCode } from '@/core/scanCode'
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

test('an app that the system has ended knows its company and its user again', async () => {
  await startApp()
  await press('Нэвтрэх нэр санах')
  await enterAs()
  const again = await startAgain()
  expect(again.getByLabelText('Нэвтрэх нэр').props.value).toBe('bold')
  expect(again.getByText('Алтан Говь Трейд')).toBeTruthy()
})
