import { fireEvent, render, screen } from '@testing-library/react-native'
import { SafeAreaProvider } from 'react-native-safe-area-context'
import { Provider } from 'react-redux'
import { setUserInfo } from '@/core/sessionUser'
import { AppStore } from '@/core/store'
import type { MenuItem } from '@/core/types'
import { BottomTabBar } from './BottomTabBar'
import { setMenus } from './menus'
import { SideMenu } from './SideMenu'

jest.mock('@react-navigation/drawer', () => ({ useDrawerStatus: () => 'open' }))
jest.mock('@/session', () => ({
  ...jest.requireActual('@/session'),
  getChildMenu: async () => ({ child: [{ name: 'Orders' }] }),
}))

const menu: MenuItem = { metadataid: '1', name: 'Sales', translatedname: 'Sales', icon: 'fa-home', menutheme: 'theme' }
const metrics = { frame: { x: 0, y: 0, width: 390, height: 844 }, insets: { top: 0, left: 0, right: 0, bottom: 0 } }

const Bars = () => (
  <SafeAreaProvider initialMetrics={metrics}>
    <Provider store={AppStore}>
      <BottomTabBar />
      <SideMenu />
    </Provider>
  </SafeAreaProvider>
)

// What they lack would take the whole app away: no screen is around them.
test.each([null, undefined, 5, { text: 'odd' }])('the bars show menus whose members are %j', async (odd) => {
  const menus = Object.keys(menu).map((member) => ({ ...menu, metadataid: member, [member]: odd }))
  const nameless = { ...menu, name: odd, translatedname: odd }
  for (const position of ['horizontal', 'vertical']) {
    setMenus({ child: [...menus, nameless].map((one) => ({ ...one, position })) as MenuItem[] })
    const { unmount } = await render(<Bars />)
    expect(screen.getAllByText('Sales').length).toBeGreaterThan(3)
    await unmount()
  }
})

test.each([
  ['in another branch', { sessionid: 's', userkeys: [{ id: 'bold' }] }, { sessionid: 's', userkeys: [{ id: 'anu' }] }],
  ['where nobody has a branch', { sessionid: 'bold' }, { sessionid: 'anu' }],
])('the menus that one user has opened below another one are not there for the next one, %s', async (_, one, next) => {
  setMenus({ child: [{ ...menu, position: 'vertical', bigMenu: '1' }] })
  setUserInfo(one)
  await render(<Bars />)
  await fireEvent.press(screen.getByTestId('side-0'))
  expect(screen.getByText('Orders')).toBeTruthy()
  setUserInfo(next)
  await screen.rerender(<Bars />)
  expect(screen.queryByText('Orders')).toBeNull()
})
