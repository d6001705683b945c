import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { SafeAreaInsetsContext } from 'react-native-safe-area-context'
import { globValue } from '@/core/globValue'
import { installHosts } from '@/core/hosts'
import { popRoute } from '@/core/navigationRef'
import type { FieldMeta } from '@/core/types'
import type { CodeCameraProps, CodeReading } from '@/platform/CodeCamera'
import { getCustomerAddress } from '@/session'
import { QRScanner } from './QRScanner'

let camera: CodeCameraProps
jest.mock('@/platform/CodeCamera', () => ({
  CodeCamera: (props: CodeCameraProps) => {
    camera = props
    return null
  },
  openAppSettings: jest.fn(),
}))
jest.mock('@/core/navigationRef', () => ({
  ...jest.requireActual('@/core/navigationRef'),
  popRoute: jest.fn(),
}))
jest.mock('@/session', () => ({ ...jest.requireActual('@/session'), getCustomerAddress: jest.fn() }))

const changeField = jest.fn(async () => {})
beforeEach(() => {
  jest.clearAllMocks()
  installHosts({ formHost: { changeField } as never })
  globValue.data = {}
})

const product = { paramrealpath: 'Code' }
const open = (item: FieldMeta) =>
  render(
    <SafeAreaInsetsContext value={{ top: 0, right: 0, bottom: 0, left: 0 }}>
      <QRScanner route={{ params: { item } }} />
    </SafeAreaInsetsContext>,
  )
const read = (reading: CodeReading) => act(async () => camera.onRead(reading))

test.each<[string, CodeReading, string]>([
  ['a product’s code loses its first digit', { data: '4006381333931', type: 'EAN_13' }, '006381333931'],
  ['another code of 13 signs does not', { data: '4006381333931', type: 'code128' }, '4006381333931'],
])('%s on its way into the form', async (_, reading, text) => {
  await open(product)
  await read(reading)
  expect(globValue.data).toEqual({ code: text })
  expect([jest.mocked(popRoute).mock.calls.length, changeField.mock.calls.length]).toEqual([1, 1])
})

test('a company’s code is looked up once, and the scanner stays until that has worked', async () => {
  await open({ datatype: 'loginFooter' })
  for (let frame = 0; frame < 3; frame++) await read({ data: 'U2FsdGVk', type: 'qr' })
  expect(jest.mocked(getCustomerAddress).mock.calls).toEqual([['U2FsdGVk']])
  expect(popRoute).not.toHaveBeenCalled()
})

test('who has refused the camera is told, and can allow it', async () => {
  await open(product)
  await act(async () => camera.onFailed('refused'))
  screen.getByText(/камер ашиглахыг зөвшөөрнө үү/)
  const former = camera
  await fireEvent.press(screen.getByText('Дахин оролдоно уу'))
  expect(camera).not.toBe(former)
})
