import { render, screen } from '@testing-library/react-native'
import { SafeAreaProvider } from 'react-native-safe-area-context'
import { Provider } from 'react-redux'
import { url } from '@/core/config'
import { setLoginUserInfo } from '@/core/sessionUser'
import { AppStore, setFirstMenus } from '@/core/store'
import { field } from '@/forms/testForms'
import { commandServer, success } from '@/session/testServer'
import { BranchPicker } from '../BranchPicker'
import { InfoTab } from './InfoTab'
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

test('what is known of an employee is shown; what is empty, zero or false has no line', async () => {
  const server = await commandServer()
  url.serverUrl = `${server.origin}/runJsonz`
  const fields = ['name', 'phone', 'children', 'married'].map((path) => field(path, { labelname: `Its ${path}` }))
  server.answers.META_BUSINESS_PROCESS_LINK_BP_GET_004 = success({ meta_process_param_attr_link_mobile: fields })
  server.answers.HRMEMPLOYEE_GET_004_ws_mobile_1 = success({ name: 'Бат', phone: '', children: 0, married: false })
  await render(<InfoTab />)
  expect(await screen.findByText('Бат')).toBeTruthy()
  expect(screen.getAllByText(/^Its/)).toHaveLength(1)
  server.close()
})
