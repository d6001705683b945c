import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { Provider } from 'react-redux'
import { newScreenTicket } from '@/core/screenTicket'
import { AppStore, setMenuAction } from '@/core/store'
import { getWidgetMenu } from '@/themes'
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
