import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { LayoutChart } from './LayoutChart'
import { chartRows } from './layout'

jest.mock('./layout', () => ({ chartRows: jest.fn() }))

test('a chart that did not come can be tried again, and says what has come of it', async () => {
  const answers = jest.mocked(chartRows).mockRejectedValueOnce(new Error('no connection')).mockResolvedValue(null)
  await render(<LayoutChart config={{ charts: [{ config: { title: 'Sales' } }] }} value={{}} />)
  const again = () => act(async () => fireEvent.press(screen.getByText('Дахин оролдоно уу')))
  await again()
  expect(screen.getByText('Хүсэлт амжилтгүй')).toBeTruthy()
  await again()
  expect(answers).toHaveBeenCalledTimes(2)
  expect([screen.getByText('Мэдээлэл олдсонгүй'), screen.queryByText('Хүсэлт амжилтгүй')]).toEqual([
    expect.anything(),
    null,
  ])
})
