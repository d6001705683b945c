import { render, screen } from '@testing-library/react-native'
import { SafeAreaProvider } from 'react-native-safe-area-context'
import { Provider } from 'react-redux'
import { setLoginUserInfo } from '@/core/sessionUser'
import { AppStore, setFirstMenus } from '@/core/store'
import { BranchPicker } from '../BranchPicker'
import { Profile } from './Profile'

const metrics = { frame: { x: 0, y: 0, width: 390, height: 844 }, insets: { top: 0, left: 0, right: 0, bottom: 0 } }

test('what a person or a branch has no name for is left out', async () => {
  setLoginUserInfo({ sessionid: 's', id: '7', personname: 'Бат', lastname: null })
  const branches = [{ id: '1', name: null, code: 'K2' }, { id: '2' }]
  AppStore.dispatch(setFirstMenus({ userkeys: branches }))
  await render(
    <SafeAreaProvider initialMetrics={metrics}>
      <Provider store={AppStore}>
        <BranchPicker />
        <Profile />
      </Provider>
    </SafeAreaProvider>,
  )
  expect(['Бат', '/K2/'].map((text) => !!screen.queryByText(text))).toEqual([true, true])
})
