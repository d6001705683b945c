import { act, cleanup, fireEvent, render, screen } from '@testing-library/react-native'
import { StyleSheet } from 'react-native'
import { Provider } from 'react-redux'
import { CustomAlert } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { newScreenTicket } from '@/core/screenTicket'
import { getWidth } from '@/core/sizes'
import { AppStore, setMenuAction } from '@/core/store'
import { equals } from '@/core/values'
import { openListSession } from '@/dataview'
import { getWidgetMenu } from '@/themes'
import { WorkspaceTabBar } from './TabBar'
import type { TabSet } from './tabs'
import { WorkspaceTabs } from './WorkspaceTabs'

let mockCount = 0
jest.mock('./workspace', () => ({
  withNewCounts: async (tabs: TabSet) => ({ ...tabs, menus: tabs.menus.map((tab) => ({ ...tab, count: mockCount })) }),
}))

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

test('a list that was being refreshed goes on with that when the tab that was pressed beside it cannot be loaded', async () => {
  const menuWidget = getWidgetMenu('')
  const menus = ['list', 'broken'].map((name) => ({ name, ...menuWidget }))
  AppStore.dispatch(setMenuAction({ menus, menuWidget }))
  const config = { isDataView: '1' as const, ShowColumn: [] }
  const session = openListSession(config, {}, { keyOf: ({ id }) => id, page: async () => [{ id: '1' }] })
  await session.load()
  await render(
    <Provider store={AppStore}>
      <WorkspaceTabs mainConfig={config} open={async () => void newScreenTicket()} />
    </Provider>,
  )
  await act(async () => {
    void session.refresh()
    await fireEvent.press(screen.getByText('broken'))
  })
  expect(session.state.loading).toBeUndefined()
})

test('a locked tab asks for its password first', async () => {
  const menuWidget = getWidgetMenu('')
  const menus = ['tasks', 'salary'].map((name) => ({ name, islocked: String(name === 'salary'), ...menuWidget }))
  AppStore.dispatch(setMenuAction({ menus, menuWidget }))
  const asked = jest.spyOn(CustomAlert, 'show').mockReturnValueOnce({ cancel() {} })
  const open = jest.fn(async () => undefined)
  await render(
    <Provider store={AppStore}>
      <WorkspaceTabs mainConfig={{}} open={open} />
    </Provider>,
  )
  await act(async () => fireEvent.press(screen.getByText('salary')))
  expect(open).not.toHaveBeenCalled()
  await act(async () => void asked.mock.lastCall![0].handler!())
  expect(open).toHaveBeenCalledTimes(1)
})

test('a workspace in a tab says itself which of its tabs is open', async () => {
  const menuWidget = getWidgetMenu('')
  const tabs = (...names: string[]) => ({
    menus: names.map((name) => ({ name, ...menuWidget })),
    menuWidget,
    active: 0,
  })
  AppStore.dispatch(setMenuAction(tabs('news', 'sales')))
  const inner = tabs('orders', 'customers')
  const open = jest.fn(async () => {
    AppStore.dispatch(setMenuAction(inner))
    return { config: {}, data: [], menus: inner }
  })
  await render(
    <Provider store={AppStore}>
      <WorkspaceTabs mainConfig={{}} open={open} />
    </Provider>,
  )
  await act(async () => fireEvent.press(screen.getByText('sales')))
  await act(async () => fireEvent.press(screen.getByText('customers')))
  expect(open).toHaveBeenCalledTimes(2)
})

test('numbers that come later than the tabs are put on them, whichever is open by then', async () => {
  const menuWidget = getWidgetMenu('')
  const tabs = { menus: ['tasks', 'new'].map((name) => ({ name, ...menuWidget })), menuWidget }
  let answer = (_: TabSet) => {}
  const counting = new Promise<TabSet>((done) => (answer = done))
  AppStore.dispatch(setMenuAction({ ...tabs, counting }))
  await render(
    <Provider store={AppStore}>
      <WorkspaceTabs mainConfig={{}} open={async () => undefined} />
    </Provider>,
  )
  await act(async () => void AppStore.dispatch(setMenuAction({ ...tabs, counting, active: 1 })))
  await act(async () => answer({ ...tabs, menus: tabs.menus.map((tab) => ({ ...tab, count: '5' })), active: 0 }))
  expect([screen.getAllByText('5').length, globValue.workspaceMenus.active]).toEqual([2, 1])
})

test('what waits behind the tabs is counted again with the list, and when a row is deleted, or saved in a form that stays', async () => {
  const menuWidget = getWidgetMenu('')
  const menus = ['tasks', 'new'].map((name) => ({ name, countmetadataid: '9', ...menuWidget }))
  AppStore.dispatch(setMenuAction({ menus, menuWidget }))
  const config = { isDataView: '1' as const, ShowColumn: [] }
  const page = async () => [{ id: '1' }, { id: '2' }]
  const session = openListSession(config, {}, { keyOf: ({ id }) => id, page })
  await session.load()
  const tabs = (mainConfig: object) => (
    <Provider store={AppStore}>
      <WorkspaceTabs mainConfig={mainConfig} open={async () => undefined} />
    </Provider>
  )
  await render(tabs(config))
  mockCount = 1
  await act(async () => session.removeRows(session.state.rows.slice(1)))
  expect(screen.getAllByText('1')).toHaveLength(2)
  // Its user asks for what others have done.
  mockCount = 2
  await act(() => session.load())
  expect(screen.getAllByText('2')).toHaveLength(2)
  mockCount = 3
  // Whoever looks for other rows has changed nothing.
  session.opening.criteria = { name: equals('x') }
  await act(() => session.load())
  expect(screen.queryByText('3')).toBeNull()
  // Nothing has changed for who only turns to another tab, whatever was saved before.
  globValue.refreshwillback = '1'
  await screen.rerender(tabs({ metadataid: 'new' }))
  await act(async () => {})
  expect(screen.queryByText('3')).toBeNull()
  await screen.rerender(tabs({ metadataid: 'new' }))
  expect(await screen.findAllByText('3')).toHaveLength(2)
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
