import { render } from '@testing-library/react-native'
import { CodeCamera } from './CodeCamera'

const mockCamera = jest.fn((_: { onBarcodeScanned: (code: object) => void }) => null)
jest.mock('expo-camera', () => ({
  CameraView: (props: never) => mockCamera(props),
  useCameraPermissions: () => [{ granted: true }],
}))

test.each([
  ['an iPhone', { type: 'qr', data: 'tel:99112233' }, { type: 'qr', data: 'tel:99112233' }],
  ['Android', { type: 'qr', data: '99112233', raw: 'tel:99112233' }, { type: 'qr', data: 'tel:99112233' }],
  ['a product', { type: 'ean13', data: '4006381333931' }, { type: 'EAN_13', data: '4006381333931' }],
])('the whole code is read: %s', async (_, code, reading) => {
  const onRead = jest.fn()
  await render(<CodeCamera torch={false} onRead={onRead} onReady={() => {}} onFailed={() => {}} />)
  mockCamera.mock.lastCall![0].onBarcodeScanned(code)
  expect(onRead).toHaveBeenCalledWith(reading)
})
