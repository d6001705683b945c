import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { CustomAlert } from '@/core/dialogs'
import { labelPrinters } from '@/platform/labelPrinters'
import BillView from './BillView'

jest.mock(
  'react-native-safe-area-context',
  () => jest.requireActual('react-native-safe-area-context/jest/mock').default,
)
jest.mock('@/platform/labelPrinters', () => ({
  labelPrinters: {
    enable: async () => [{ name: 'Касс 1', address: 'a' }],
    scan: async () => [{ name: '', address: 'b' }],
    connect: jest.fn(async () => {}),
    print: jest.fn(async () => {}),
  },
}))
const printers = labelPrinters as unknown as Record<'connect' | 'print', jest.Mock>

const choose = async () => {
  const onClose = jest.fn()
  await render(<BillView image="AAAA" onClose={onClose} />)
  await fireEvent.press(screen.getByText('Хэвлэх'))
  const printer = await screen.findByRole('button', { name: 'Касс 1' })
  return { onClose, printer }
}

test.each([
  ['connect', 'Device was disconnected', 'Хэвлэж чадсангүй. Дахин оролдоно уу\nDevice was disconnected'],
  ['print', '', 'Хэвлэж чадсангүй. Дахин оролдоно уу'],
] as const)(
  'a bill that could not be printed (%s) stays, with its printers, and that is said',
  async (step, why, message) => {
    const shown = jest.spyOn(CustomAlert, 'show').mockReturnValue({ cancel: () => {} })
    const { onClose, printer } = await choose()
    printers[step].mockRejectedValueOnce(new Error(why))
    await fireEvent.press(printer)
    expect(shown).toHaveBeenCalledWith(expect.objectContaining({ messageTitle: 'error', message }))
    expect(onClose).not.toHaveBeenCalled()
    await fireEvent.press(screen.getByRole('button', { name: 'Касс 1' }))
    expect(onClose).toHaveBeenCalledTimes(1)
  },
)

test('two presses on a printer print one bill', async () => {
  const { printer } = await choose()
  printers.print.mockClear()
  let connected = () => {}
  printers.connect.mockReturnValue(new Promise<void>((done) => (connected = done)))
  await fireEvent.press(printer)
  await fireEvent.press(printer)
  await act(async () => connected())
  expect(printers.print).toHaveBeenCalledTimes(1)
})
