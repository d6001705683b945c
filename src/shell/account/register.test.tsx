import { fireEvent, render, screen } from '@testing-library/react-native'
import { Provider } from 'react-redux'
import '@/controls'
import { Text } from 'react-native'
import { CustomAlert } from '@/core/dialogs'
import { registerScreens } from '@/core/screens'
import { AppStore } from '@/core/store'
import { Register } from './Register'

registerScreens({
  name: 'own registration',
  opens: ['own'],
  load: async () => ({ config: { isOwn: true, title: 'x' }, data: { phone: '99' } }),
  fits: ({ isOwn }) => !!isOwn,
  Body: ({ value }) => <Text>{value.phone}</Text>,
})
const draw = (params?: object) =>
  render(
    <Provider store={AppStore}>
      <Register route={{ params }} />
    </Provider>,
  )

test('registration: the built-in form says that nobody takes it, a company brings its own', async () => {
  const told = jest.spyOn(CustomAlert, 'show').mockReturnValue({ cancel: () => {} })
  await draw()
  await fireEvent.press(screen.getByText('Бүртгүүлэх'))
  expect(told.mock.lastCall?.[0].messageTitle).toBe('noRegistration')
  await screen.unmount()
  await draw({ actionmetadataid: '1', actionmetatypeid: 'own' })
  expect(await screen.findByText('99')).toBeTruthy()
})
