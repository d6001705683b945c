import { render, screen } from '@testing-library/react-native'
import { SafeAreaProvider } from 'react-native-safe-area-context'
import { Provider } from 'react-redux'
import { AppStore } from '@/core/store'
import type { MenuItem } from '@/core/types'
import { BottomTabBar } from './BottomTabBar'
import { setMenus } from './menus'
import { SideMenu } from './SideMenu'

jest.mock('@react-navigation/drawer', () => ({ useDrawerStatus: () => 'open' }))

const menu: MenuItem = { metadataid: '1', name: 'Sales', translatedname: 'Sales', icon: 'fa-home', menutheme: 'theme' }
const metrics = { frame: { x: 0, y: 0, width: 390, height: 844 }, insets: { top: 0, left: 0, right: 0, bottom: 0 } }

// What they lack would take the whole app away: no screen is around them.
test.each([null, undefined, 5, { text: 'odd' }])('the bars show menus whose members are %j', async (odd) => {
  const menus = Object.keys(menu).map((member) => ({ ...menu, metadataid: member, [member]: odd }))
  const nameless = { ...menu, name: odd, translatedname: odd }
  for (const position of ['horizontal', 'vertical']) {
    setMenus({ child: [...menus, nameless].map((one) => ({ ...one, position })) as MenuItem[] })
    const { unmount } = await render(
      <SafeAreaProvider initialMetrics={metrics}>
        <Provider store={AppStore}>
          <BottomTabBar />
          <SideMenu />
        </Provider>
      </SafeAreaProvider>,
    )
    expect(screen.getAllByText('Sales').length).toBeGreaterThan(3)
    await unmount()
  }
})
