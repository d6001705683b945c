import { act, cleanup, fireEvent, render, screen } from '@testing-library/react-native'
import { StyleSheet } from 'react-native'
import { Provider } from 'react-redux'
import { newScreenTicket } from '@/core/screenTicket'
import { getWidth } from '@/core/sizes'
import { AppStore, setMenuAction } from '@/core/store'
import { getWidgetMenu } from '@/themes'
import { WorkspaceTabBar } from './TabBar'
import { WorkspaceTabs } from './WorkspaceTabs'

test('a page goes on loading when the tab that was pressed beside it cannot be loaded', async () => {
  const menuWidget = getWidgetMenu('')
  const menus = ['page', 'broken'].map((name) => ({ name, ...menuWidget }))
  AppStore.dispatch(setMenuAction({ menus, menuWidget }))
  const openPage = { open: jest.fn() }
  const open = async () => void newScreenTicket()
  await render(
    <Provider store={AppStore}>
      <WorkspaceTabs mainConfig={{ openPage }} open={open} />
    </Provider>,
  )
  await act(async () => fireEvent.press(screen.getByText('broken')))
  expect(openPage.open).toHaveBeenCalledTimes(1)
})

test.each(['1', 'theme2', 'theme6', 'theme7', 'theme8'])('up to four tabs are in sight at once: %s', async (code) => {
  const menuWidget = getWidgetMenu(code)
  for (const names of [
    ['a', 'b'],
    ['a', 'b', 'c'],
    ['a', 'b', 'c', 'd'],
  ]) {
    const tabs = { menus: names.map((name) => ({ name, ...menuWidget })), menuWidget }
    await render(<WorkspaceTabBar tabs={tabs} active={0} onPress={() => {}} />)
    const widths = screen.getAllByRole('tab').map(({ props }) => {
      const { minWidth, marginHorizontal = 0, marginRight = marginHorizontal } = StyleSheet.flatten(props.style)
      return minWidth + marginHorizontal + marginRight
    })
    expect(widths.reduce((sum, width) => sum + width)).toBeLessThanOrEqual(getWidth())
    await cleanup()
  }
})

test('titles on the coloured band are as light as the header, also in boxes that let it through', async () => {
  const menuWidget = getWidgetMenu('theme6')
  const tabs = { menus: ['a', 'b'].map((name) => ({ name, ...menuWidget })), menuWidget }
  await render(<WorkspaceTabBar tabs={tabs} active={0} onPress={() => {}} />)
  expect(StyleSheet.flatten(screen.getByText('b').props.style).color).toBe('#e1e1e1')
})
