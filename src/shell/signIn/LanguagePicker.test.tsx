import { fireEvent, render, screen } from '@testing-library/react-native'
import { globValue } from '@/core/globValue'
import { ChangeLanguagePicker } from './LanguagePicker'

test('a company’s other languages have the names that it gives them', async () => {
  globValue.customerConfig = { lang: [{ shortcode: 'fr', name: 'Français' }, { shortcode: 'it' }] }
  await render(<ChangeLanguagePicker />)
  await fireEvent.press(screen.getByTestId('language'))
  expect(screen.getByText('Français')).toBeTruthy()
  expect(screen.getAllByText('IT')).toHaveLength(1)
})
