import { fireEvent, render, screen } from '@testing-library/react-native'
import { SafeAreaProvider } from 'react-native-safe-area-context'
import { CustomAlert } from '@/core/dialogs'
import { findPosition } from '@/platform/position'
import PlaceWindow from './PlaceWindow'

jest.mock('./MapView', () => ({ MapView: () => null }))
jest.mock('@/platform/position', () => ({ ...jest.requireActual('@/platform/position'), findPosition: jest.fn() }))

test.each([
  ['denied', 'askLocationPermission'],
  ['late', 'positionUnknown'],
] as const)('who presses for their own place learns why it cannot be had: %s', async (found, message) => {
  jest.mocked(findPosition).mockResolvedValue(found)
  const shown = jest.spyOn(CustomAlert, 'show').mockReturnValue({ cancel: () => {} })
  const metrics = { frame: { x: 0, y: 0, width: 390, height: 844 }, insets: { top: 0, left: 0, right: 0, bottom: 0 } }
  await render(<PlaceWindow label="Place" onChoose={() => {}} onClose={() => {}} />, {
    wrapper: ({ children }) => <SafeAreaProvider initialMetrics={metrics}>{children}</SafeAreaProvider>,
  })
  await fireEvent.press(screen.getByText('Миний байршил'))
  expect(shown).toHaveBeenLastCalledWith({ message, messageTitle: 'warning' })
})
