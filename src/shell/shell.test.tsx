import {
  createNavigatorFactory,
  NavigationContainer,
  StackRouter,
  useNavigationBuilder,
} from '@react-navigation/native'
import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { createRef, useState } from 'react'
import { type ScrollViewInstance, Text } from 'react-native'
import { SafeAreaProvider } from 'react-native-safe-area-context'
import { Provider } from 'react-redux'
import { ACTION_TYPE_ID as TYPE } from '@/core/actionTypes'
import { appConfig, url } from '@/core/config'
import { appDialog, CustomAlert } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { currentRoute, currentRouteName, navigationRef } from '@/core/navigationRef'
import { RequestFailure } from '@/core/request'
import { type ScreenOpening, screenKindOf } from '@/core/screens'
import { clearUserInfo, sessionConnected, setLoginUserInfo } from '@/core/sessionUser'
import { getLocalStorage, setLocalStorage } from '@/core/storage'
import { AppStore, setHeaderTitleAction, setMenuAction } from '@/core/store'
import type { Dict, MenuItem } from '@/core/types'
import { KeptScroll, startTyping } from '@/core/ui'
import { FormScreen, runProcess } from '@/forms'
import { drawForm, openFormSession } from '@/forms/session'
import { rowsGroup } from '@/forms/testForms'
import { loadSection, readSection } from '@/pages/sections'
import { endSession, handleFromNotification } from '@/session'
import { commandServer, success } from '@/session/testServer'
import { BigMenu } from './BigMenu'
import { type BackOption, backAction, closeRoute, exitApp } from './back'
import { callFirstMenu, goHome } from './firstMenu'
import { Home } from './Home'
import { historyArr } from './history'
import { installShell, startUp } from './install'
import { callData } from './loadScreen'
import { BOTTOM_MENUS, sideMenus } from './menus'
import { navigateScreen } from './navigate'
import { openMenu } from './openMenu'

// Lists and forms have tests of their own.
const lists = screenKindOf(TYPE.DATAVIEW)!
const forms = screenKindOf(TYPE.PROCESS)!

const menusOf: Dict = {}
const mockViewTimeLog = jest.fn(() => globValue.mainConfig?.metadataid)
jest.mock('@/session', () => ({
  ...jest.requireActual('@/session'),
  writeViewTimeLog: () => mockViewTimeLog(),
  getBigMenu: async () => {
    if (menusOf.top instanceof Error) throw menusOf.top
    return menusOf.top
  },
  getChildMenu: async (id: string) => menusOf[id],
  checkSystemConfig: () => mockCheck(),
}))
let mockCheck = async (): Promise<unknown> => 'done'

// A stack without the means of a phone: only its top route is drawn.
const Plain = createNavigatorFactory(({ children }: any) => {
  const { state, descriptors, NavigationContent } = useNavigationBuilder(StackRouter, { children })
  return <NavigationContent>{descriptors[state.routes.at(-1)!.key].render()}</NavigationContent>
})() as any

const question = appDialog<string>()
const Question = () => <Text>{question.useContent()}</Text>

const SignIn = () => <Text>sign in</Text>
const RowEditor = () => <Text>row editor</Text>
const Gallery = () => <Text>gallery</Text>
const Basket = () => <Text>basket</Text>

const metrics = { frame: { x: 0, y: 0, width: 390, height: 844 }, insets: { top: 0, left: 0, right: 0, bottom: 0 } }
const asked = jest.spyOn(CustomAlert, 'show').mockReturnValue({ cancel() {} })

const list = (name: string, more?: Partial<MenuItem>): MenuItem => ({
  metadataid: `menu ${name}`,
  name,
  actionmetadataid: `id ${name}`,
  actionmetatypeid: TYPE.DATAVIEW,
  ...more,
})
const folder = (name: string, child: MenuItem[], more?: Partial<MenuItem>): MenuItem => ({
  metadataid: `menu ${name}`,
  name,
  child,
  ...more,
})

/** Loads that wait until the test lets them end. */
const held = new Map<string, () => void>()
const loaded: string[] = []
const load = async (item: MenuItem, json: Dict) => {
  loaded.push(item.name!)
  if (item.name?.startsWith('slow')) await new Promise<void>((resolve) => held.set(item.name!, resolve))
  if (item.name?.startsWith('failing')) throw new Error('no such table')
  const config = { title: `Title of ${item.name}`, metadataid: item.actionmetadataid, isDataView: '1' as const }
  return { config, data: [{ name: item.name, of: json?.of }], expression: {} }
}

beforeAll(() => {
  installShell()
  lists.load = ({ item, json }) => load(item, json)
  lists.Body = ({ value }) => <Text>{`rows of ${value[0].name}`}</Text>
  forms.Body = () => <Text>form</Text>
})

beforeEach(async () => {
  jest.spyOn(console, 'error').mockImplementation(() => {})
  loaded.length = 0
  held.clear()
  setLoginUserInfo({ sessionid: 's1', id: '7' })
  sessionConnected()
  await render(
    <SafeAreaProvider initialMetrics={metrics}>
      <Provider store={AppStore}>
        <NavigationContainer ref={navigationRef}>
          <Plain.Navigator>
            <Plain.Screen name="Login" component={SignIn} />
            <Plain.Screen name="BigMenu" component={BigMenu} />
            <Plain.Screen name="Home" component={Home} />
            <Plain.Screen name="AddRows" component={RowEditor} />
            <Plain.Screen name="Widgets" component={Gallery} />
            <Plain.Screen name="BasketItems" component={Basket} />
          </Plain.Navigator>
          <Question />
        </NavigationContainer>
      </Provider>
    </SafeAreaProvider>,
  )
  menusOf.top = { 0: folder('one', []), 1: list('two') }
  await act(async () => void (await callFirstMenu()))
  asked.mockClear()
})
afterEach(async () => {
  await act(async () => endSession('lost'))
  clearUserInfo()
})

const go = (item: MenuItem, json?: Dict) => act(async () => navigateScreen(item, json))
const back = (option?: BackOption) => act(async () => void backAction(option))
const press = (menu: MenuItem, place?: 'tile' | 'card' | 'side' | 'bottom', at?: number | string) =>
  act(async () => openMenu(menu, place, at))
const shown = () => screen.queryByText(/^rows of/)?.props.children
const header = () => {
  const buttons = screen.getAllByRole('button').map(({ props }) => props.accessibilityLabel)
  return { title: screen.getByRole('heading').props.children, left: buttons[0] }
}

test('ten screens deep, every step back shows the screen below, and the last one asks before the session ends', async () => {
  for (let depth = 0; depth < 10; depth++) await go(list(`list ${depth}`))
  const times = loaded.length
  for (let depth = 9; depth >= 0; depth--) {
    expect([shown(), header().title]).toEqual([`rows of list ${depth}`, `Title of list ${depth}`])
    await back()
  }
  expect(loaded).toHaveLength(times)
  expect([currentRouteName(), historyArr.length]).toEqual(['BigMenu', 0])
  expect(asked).not.toHaveBeenCalled()
  await back()
  expect(asked).toHaveBeenCalledWith(expect.objectContaining({ type: 'dialog', message: 'sureExit' }))
  expect(currentRouteName()).toBe('BigMenu')
})

test('what is being typed belongs to the screen that is left', async () => {
  await go(list('first'))
  const stopTyping = startTyping(() => Object.assign(globValue, { headerTitle: 'typed' }))
  await go(list('second'))
  stopTyping()
  expect(historyArr.at(-1)).toMatchObject({ headerTitle: 'typed' })
})

test('no screen comes before the server has said whether this version may be used', async () => {
  let say: (() => void) | undefined
  mockCheck = () => new Promise((resolve) => (say = () => resolve('done')))
  const started = jest.fn()
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask'] })
  const start = startUp().then(started)
  while (!say) await new Promise((resolve) => setImmediate(resolve))
  await jest.advanceTimersByTimeAsync(20_000)
  expect(started).not.toHaveBeenCalled()
  say()
  await start
  jest.useRealTimers()
})

test('who began with the form of a notice comes back to that, and from there to the menus', async () => {
  await act(async () => handleFromNotification({ item: list('notice') }, 'bigMenu'))
  await go(list('a'))
  await back()
  expect(shown()).toBe('rows of notice')
  await back()
  expect([shown(), !!screen.getByText('two')]).toEqual([undefined, true])
})

test('what the session holds does not go back with the screen', async () => {
  Object.assign(globValue, { customerConfig: { ldap_login: '1' }, filter: 'of the menu' })
  await go(list('a'))
  Object.assign(globValue, { filter: 'of a', runNextScreen: true })
  globValue.customerConfig!.casheDate = '2026'
  await go(list('b'))
  globValue.navigated = 7
  await back()
  expect(globValue).toMatchObject({ filter: 'of a', navigated: 7, customerConfig: { casheDate: '2026' } })
  expect(globValue.runNextScreen).toBeFalsy()
})

test('a slow screen that was left draws nothing when it comes, whatever way it was left', async () => {
  await go(list('a'))
  await go(list('slow b'))
  await back()
  await act(async () => held.get('slow b')!())
  expect([shown(), header().title]).toEqual(['rows of a', 'Title of a'])

  await go(list('slow c'))
  await go(list('d'))
  await act(async () => held.get('slow c')!())
  expect(shown()).toBe('rows of d')
  await back()
  // Nobody has seen c: it is no place to go back to.
  expect(shown()).toBe('rows of a')

  await go(list('slow e'))
  await act(async () => endSession('lost'))
  await act(async () => held.get('slow e')!())
  expect(currentRouteName()).toBe('Login')
  expect(globValue.data).toBeUndefined()
})

test.each<[string, MenuItem]>([
  ['a loader that fails', list('failing')],
  ['a type that opens nothing', list('odd', { actionmetatypeid: '44' })],
  ['a menu without children', list('empty', { actionmetatypeid: TYPE.MENU })],
  ['an empty folder', folder('bare', [])],
])('%s ends the loading sign and leaves the way back', async (_, item) => {
  await go(list('a'))
  await go(item)
  expect(AppStore.getState().loaderReducer.loader).toBe(false)
  expect(globValue.runNextScreen).toBeFalsy()
  expect(shown()).toBeUndefined()
  await back()
  expect(shown()).toBe('rows of a')
})

test('a screen that cannot be drawn leaves the header, and is drawn when its data can be', async () => {
  const nonsense = list('a', { actionmetadataid: 'id broken' })
  setLocalStorage(`Dataviewconfig${nonsense.actionmetadataid}`, { ShowColumn: 5 })
  const { Body } = lists
  lists.Body = () => {
    throw new Error('cannot be drawn')
  }
  await go(nonsense)
  expect([shown(), header().title]).toEqual([undefined, 'Title of a'])
  lists.Body = Body
  await act(async () => fireEvent.press(screen.getByText('Дахин оролдоно уу')))
  expect([shown(), getLocalStorage('Dataviewconfig', 'id broken')]).toEqual(['rows of a', null])
})

test('back with refresh keeps the screen with its filters and title, and loads its data as it was opened', async () => {
  await go(list('a'), { of: 'the pressed row' })
  const { mainConfig } = globValue
  mainConfig!.CriteriaJson = { name: [{ operator: 'LIKE', operand: '%x%' }] }
  const refreshList = jest.fn(async () => {})
  lists.refresh = refreshList
  await go(list('b'))
  globValue.headerTitleExpressionSet = true
  await back({ refresh: true })
  expect(refreshList).toHaveBeenCalledWith(mainConfig)
  expect([globValue.mainConfig, header().title]).toEqual([mainConfig, 'Title of a'])

  // What was changed further up shows on every screen on the way back.
  await go(list('b'))
  await go(list('c'))
  refreshList.mockClear()
  await back({ refresh: true })
  await back()
  expect(refreshList.mock.calls).toEqual([[expect.objectContaining({ title: 'Title of b' })], [mainConfig]])
  await go(list('b'))
  await back()
  expect(refreshList).toHaveBeenCalledTimes(2)
  // A row was deleted in b: who has only looked at another one finds b as it was, and the list below it anew.
  await go(list('b'))
  globValue.hasChanges = true
  await go(list('c'))
  await back()
  expect(refreshList).toHaveBeenCalledTimes(2)
  await back()
  expect(refreshList).toHaveBeenCalledTimes(3)
  lists.refresh = undefined

  await go(list('b'))
  globValue.refreshwillback = '1'
  loaded.length = 0
  await back()
  expect(loaded).toEqual(['a'])
  expect(globValue.data).toEqual([{ name: 'a', of: 'the pressed row' }])
  expect(globValue.refreshwillback).toBe('0')
})

test('back from the side menu, and after a save, the tab is open that was open before', async () => {
  const plain = { activeContainerStyle: {}, inActiveContainerStyle: {} }
  const tabs = [list('orders', plain), list('charts', plain)]
  await go(list('sales'))
  await act(async () => {
    AppStore.dispatch(setMenuAction({ menus: tabs, menuWidget: {}, wsConfig: {} }))
    globValue.wsActiveTab = 1
  })
  await press(list('report'), 'side', '0')
  expect(globValue.wsActiveTab).toBe(0)
  loaded.length = 0
  await back({ refresh: true })
  expect([globValue.wsActiveTab, loaded]).toEqual([1, ['charts']])

  // One that stands closed for want of its password stays so.
  tabs[1].islocked = 'true'
  globValue.mainConfig!.isFailedTab = true
  await press(list('report'), 'side', '0')
  loaded.length = 0
  await back({ refresh: true })
  expect(loaded).toEqual([])
})

test('a tab begins at its top, also where it shares its scroller with the last one', async () => {
  const scroller = createRef<ScrollViewInstance>()
  const grow = () => screen.getByTestId('page').props.onContentSizeChange(390, 2000)
  const { Body } = lists
  lists.Body = () => <KeptScroll ref={scroller} testID="page" />
  try {
    await go(list('sales'))
    globValue.listScrollPositionHome = 600
    await go(list('order'))
    await back()
    const scrolled = jest.spyOn(scroller.current!, 'scrollTo')
    grow()
    expect(scrolled).toHaveBeenLastCalledWith({ y: 600, animated: false })
    await act(async () => void (await callData(list('charts'), {}, 'tab')))
    grow()
    expect(scrolled).toHaveBeenLastCalledWith({ y: 0, animated: false })
  } finally {
    lists.Body = Body
  }
})

test('a tab goes on with nothing that the one before it has shown', async () => {
  const { Body } = lists
  lists.Body = ({ value }) => <Text>{`rows of ${useState(value[0].name)[0]}`}</Text>
  try {
    await go(list('sales'))
    // As a script of its form does.
    globValue.headerTitleExpressionSet = true
    await act(async () => void (await callData(list('charts'), {}, 'tab')))
    expect([shown(), header().title]).toEqual(['rows of charts', 'Title of charts'])
  } finally {
    lists.Body = Body
  }
})

test('a tab is about the row that has led to its workspace, not about one that was pressed in the tab before', async () => {
  const [customer, order] = [{ id: 'customer' }, { id: 'order' }]
  globValue.selectDataViewItemValue = customer
  await go(list('sales'))
  globValue.selectDataViewItemValue = order
  const turnTo = (name: string, json: Dict) => act(async () => void (await callData(list(name), json, 'tab')))
  await turnTo('failing', customer)
  expect(globValue.selectDataViewItemValue).toBe(order)
  // A menu has led there: what was pressed long ago on the screen below has nothing to do with it.
  await turnTo('charts', {})
  expect(globValue.selectDataViewItemValue).toBe(order)
  await turnTo('charts', customer)
  expect(globValue.selectDataViewItemValue).toBe(customer)
})

test('a strip of choices stands at its start on the next screen, and on the way back where it was', async () => {
  await go(list('a'))
  const places = { scrollPosition: { kindid: 120 }, activeTabIndex: { kindid: 'kindid2' } }
  Object.assign(globValue, places)
  await go(list('b'))
  expect(globValue).toMatchObject({ scrollPosition: undefined, activeTabIndex: undefined })
  await back()
  expect(globValue).toMatchObject(places)
})

test('a screen that could not be loaded is none to come back to', async () => {
  await go(list('a'))
  await go(list('failing'))
  await go(list('b'))
  await back()
  expect([shown(), historyArr.length]).toEqual(['rows of a', 1])
})

test('a page that is opened by what has no code is that page, not a tile for it', async () => {
  await go({ actionmetadataid: 'page', actionmetatypeid: TYPE.PAGE })
  expect(currentRouteName()).toBe('BigMenu')
  expect(screen.queryByText('Меню')).toBeNull()
  // Nobody has told its name, and it does not come.
  expect(await screen.findByRole('heading', { name: 'Алдаа' })).toBeTruthy()

  // What stands on it has no title of the screen that was open above it.
  await go(list('above'))
  await back()
  expect(AppStore.getState().headerReducerTitle.headerTitle).toBe('')
})

describe('menus', () => {
  const children = [
    list('first', { position: 'horizontal' }),
    list('second', { position: 'horizontal' }),
    list('report', { position: 'vertical' }),
  ]
  const menus = () => [BOTTOM_MENUS, sideMenus()].map((all) => all.map(({ name }) => name))

  test('a folder opens its first child with the others beside it; back brings the former menus again', async () => {
    menusOf['menu sales'] = folder('sales', children)
    await press(folder('sales', []), 'tile')
    expect(shown()).toBe('rows of first')
    expect(menus()).toEqual([['first', 'second'], ['report']])

    await press(sideMenus()[0], 'side', '0')
    expect(header().left).toMatch(/Цэс/)
    await press(folder('more', [list('inner', { position: 'vertical' })]), 'card')
    expect(menus()).toEqual([[], ['inner']])
    await back()
    expect([shown(), globValue.sideMenuActiveIndex]).toEqual(['rows of report', '0'])
    expect(menus()).toEqual([['first', 'second'], ['report']])
    await back()
    await back()
    expect(menus()).toEqual([[], []])
  })

  test('who presses a folder in which they may open nothing is told so', async () => {
    menusOf['menu bare'] = folder('bare', [])
    await press(folder('bare', []), 'tile')
    expect(asked).toHaveBeenLastCalledWith({ message: 'noPermission', messageTitle: 'error' })
  })

  test('the bottom bar does not open the open screen again, and leaves no mark of a former one', async () => {
    await press(folder('sales', children), 'card')
    await press(BOTTOM_MENUS[1], 'bottom', 1)
    expect(globValue.bottomTabActiveIndex).toBe(1)
    const depth = historyArr.length
    await press(BOTTOM_MENUS[1], 'bottom', 1)
    expect(historyArr).toHaveLength(depth)
    await press({ name: 'nothing' }, 'bottom', 0)
    expect(asked).toHaveBeenCalledWith({ message: 'warning', messageTitle: 'noMeta' })
    expect(shown()).toBe('rows of second')

    // The same list with one customer's rows is not what the bar opens.
    await go(list('second'), { id: '5' })
    await press(BOTTOM_MENUS[1], 'bottom', 1)
    expect(historyArr).toHaveLength(depth + 2)

    // Nor is the list as a calendar.
    globValue.mainConfig!.isCalendar = true
    await press(BOTTOM_MENUS[1], 'bottom', 1)
    expect(historyArr).toHaveLength(depth + 3)
  })

  test.each([
    ['tile', 'true'],
    ['card', true],
    ['side', '1'],
    ['bottom', 1],
  ] as const)(
    'a locked menu asks for its password, however the server writes that: %s, %j',
    async (place, islocked) => {
      await press(list('salaries', { islocked }), place, 0)
      expect(loaded).toEqual([])
      const [{ type, config, handler }] = asked.mock.lastCall!
      expect([type, config]).toEqual(['passwordDialog', { metadataid: 'menu salaries' }])
      await act(async () => void handler!())
      expect(shown()).toBe('rows of salaries')
    },
  )

  test('a locked menu that stands on a page shows none of its entries there', async () => {
    menusOf['menu staff'] = folder('staff', [list('salaries')], { islocked: 'true' })
    const section = readSection({ metatypeid: TYPE.MENU, metadataid: 'menu staff' })
    expect(await loadSection(section, [])).toMatchObject({ data: [{ name: 'staff', islocked: 'true' }] })
  })

  test('a folder never opens a locked first child by itself', async () => {
    menusOf['menu staff'] = folder('staff', [list('salaries', { islocked: 'true' }), list('leave')])
    await press(folder('staff', []), 'tile')
    expect(loaded).toEqual([])
    expect(asked).toHaveBeenCalledWith(expect.objectContaining({ type: 'passwordDialog' }))
    await fireEvent.press(screen.getByText('leave'))
    expect(shown()).toBe('rows of leave')
  })

  test('of two quick presses on folders the second one counts', async () => {
    menusOf['menu x'] = folder('x', [list('of x')])
    menusOf['menu y'] = folder('y', [list('of y')])
    await act(async () => {
      openMenu(folder('x', []), 'tile')
      openMenu(folder('y', []), 'tile')
    })
    expect([shown(), historyArr.length]).toEqual(['rows of of y', 1])
  })

  test('a folder that comes late leaves the loading sign to the screen that was opened meanwhile', async () => {
    let come = () => {}
    menusOf['menu late'] = new Promise((resolve) => (come = () => resolve(folder('late', [list('of late')]))))
    await press(folder('late', []), 'tile')
    await go(list('slow'))
    await act(async () => come())
    expect(AppStore.getState().loaderReducer.loader).toBe(true)
    await act(async () => held.get('slow')!())
    expect([shown(), AppStore.getState().loaderReducer.loader]).toEqual(['rows of slow', false])
  })
})

test('with a single top menu its first child is the first screen, and the last one on the way back', async () => {
  menusOf.top = [folder('only', [list('start', { position: 'horizontal' }), list('next', { position: 'horizontal' })])]
  await act(async () => void (await callFirstMenu()))
  expect([shown(), BOTTOM_MENUS.length]).toEqual(['rows of start', 2])
  await press(BOTTOM_MENUS[1], 'bottom', 1)
  await back()
  expect([shown(), historyArr.length]).toEqual(['rows of start', 0])
})

test('with a single top menu the way home leaves the title and the tabs of a workspace behind', async () => {
  menusOf.top = [folder('only', [list('start'), list('next')])]
  await act(async () => void (await callFirstMenu()))
  await go(list('workspace'))
  const plain = { activeContainerStyle: {}, inActiveContainerStyle: {} }
  await act(async () => {
    AppStore.dispatch(setMenuAction({ menus: [list('orders', plain), list('charts', plain)], menuWidget: {} }))
    // A script has given it a title.
    AppStore.dispatch(setHeaderTitleAction('Sales of today'))
    globValue.headerTitleExpressionSet = true
  })
  await act(async () => goHome())
  expect([shown(), header().title]).toEqual(['rows of start', 'Title of start'])
  expect(screen.queryByText('charts')).toBeNull()
})

test('a locked first child of a single top menu does not open by itself', async () => {
  menusOf.top = [folder('only', [list('salaries', { islocked: 'true' }), list('next')])]
  loaded.length = 0
  await act(async () => void (await callFirstMenu()))
  expect([loaded, currentRouteName()]).toEqual([[], 'BigMenu'])
})

test('a locked single top menu opens with its password, and asks for it again on the way back', async () => {
  const entries = ['salaries', 'leave'].map((name) => list(name, { position: 'horizontal' }))
  menusOf.top = [folder('staff', entries, { islocked: 'true' })]
  loaded.length = 0
  await act(async () => void (await callFirstMenu()))
  for (const _ of ['first', 'again']) {
    expect([loaded, currentRouteName(), BOTTOM_MENUS.length]).toEqual([[], 'BigMenu', 0])
    await fireEvent.press(screen.getByText('staff'))
    expect([loaded, asked.mock.lastCall![0].type]).toEqual([[], 'passwordDialog'])
    await act(async () => void asked.mock.lastCall![0].handler!())
    expect([shown(), BOTTOM_MENUS.length]).toEqual(['rows of salaries', 2])
    await back()
    loaded.length = 0
  }
})

test('a locked page to begin with opens with its password', async () => {
  const page = folder('start', [], { islocked: 'true', code: appConfig.menuPageKey })
  menusOf.top = [page, list('other')]
  await act(async () => void (await callFirstMenu()))
  await fireEvent.press(screen.getByText('start'))
  expect([currentRoute()?.params?.page, asked.mock.lastCall![0].type]).toEqual([undefined, 'passwordDialog'])
  await act(async () => void asked.mock.lastCall![0].handler!())
  expect(currentRoute()?.params?.page).toMatchObject(page)
})

describe('menus that do not come', () => {
  const change = (top: unknown) =>
    act(async () => {
      endSession('branch')
      menusOf.top = top
      await callFirstMenu()
    })
  const retry = () => screen.queryByText('Дахин оролдоно уу')

  test.each([
    ['after a change of branch', () => {}],
    ['at the sign-in', () => navigationRef.reset({ routes: [{ name: 'Login' }] })],
  ])('%s they can be asked for again, and the session goes on', async (_, before) => {
    await act(async () => before())
    await change(new RequestFailure('unreachable'))
    expect([currentRouteName(), screen.queryByText('two')]).toEqual(['BigMenu', null])
    await fireEvent.press(retry()!)
    expect(AppStore.getState().loaderReducer.loader).toBe(false)
    menusOf.top = { 0: folder('three', []), 1: list('four') }
    await fireEvent.press(retry()!)
    expect([!!screen.getByText('four'), retry()]).toEqual([true, null])
  })

  test('the way home asks for them again; who has gone elsewhere by then is not taken away', async () => {
    await change(new RequestFailure('unreachable'))
    let come = () => {}
    menusOf.top = new Promise((resolve) => (come = () => resolve({ 0: folder('three', []), 1: list('four') })))
    await fireEvent.press(retry()!)
    await go(list('a'))
    await act(async () => come())
    expect(shown()).toBe('rows of a')
    await act(async () => goHome())
    expect([!!screen.getByText('four'), retry()]).toEqual([true, null])
  })

  test('the menus of the former branch go where there are none', async () => {
    await change(undefined)
    expect([currentRouteName(), screen.queryByText('two')]).toEqual(['BigMenu', null])
  })

  test('a session that has ended meanwhile leaves the user at the sign-in screen', async () => {
    await act(async () => {
      endSession('lost')
      clearUserInfo()
      menusOf.top = new RequestFailure('sessionLost')
      await callFirstMenu()
    })
    expect(currentRouteName()).toBe('Login')
  })
})

test.each<[string, Partial<MenuItem>, string]>([
  ['opens the gallery', {}, 'Widgets'],
  [
    'opens the gallery where its address names an indicator',
    { actionmetadataid: '', weburl: 'mdform/indicatorlist/7' },
    'Widgets',
  ],
  ['leads to its children', { child: [list('a', { position: 'vertical' })] }, 'Home'],
  ['leads nowhere without an action', { actionmetadataid: '' }, 'BigMenu'],
])('a row of examples %s', async (_, more, route) => {
  await press(list('examples', { selectType: 'menu_Test', ...more }))
  expect(currentRouteName()).toBe(route)
})

test('who comes from the gallery to the menus has no screen below them', async () => {
  await go(list('a'))
  await press(list('examples', { selectType: 'menu_Test' }))
  await act(async () => void closeRoute())
  expect([currentRouteName(), historyArr]).toEqual(['BigMenu', []])
})

test('after a session nothing of it is left for the next user', async () => {
  await press(folder('sales', [list('a', { position: 'horizontal' }), list('b', { position: 'vertical' })]), 'tile')
  await go(list('secret'))
  await act(async () => question.open('approve secret?'))
  expect(screen.getByText('approve secret?')).toBeTruthy()
  await act(async () => endSession('lost'))
  expect(screen.queryByText('approve secret?')).toBeNull()
  expect([historyArr, BOTTOM_MENUS, sideMenus()]).toEqual([[], [], []])
  expect(JSON.stringify([globValue, AppStore.getState()])).not.toContain('secret')
})

test('who is led back after his session has ended is not asked whether to leave the app', async () => {
  await go(list('a'))
  await act(async () => endSession('lost'))
  await back()
  expect([currentRouteName(), asked.mock.calls.length]).toEqual(['Login', 0])
})

test('a form whose basket holds rows asks before it is left', async () => {
  forms.load = async () => ({ config: { indicatorid: '5', metadataid: 'f' }, data: {} })
  await go(list('a'))
  await go({ actionmetadataid: 'f', actionmetatypeid: TYPE.PROCESS })
  setLocalStorage('basket5', [{ id: 1 }])
  await back()
  expect(historyArr).toHaveLength(2)
  await act(async () => void asked.mock.lastCall![0].handler!())
  expect(shown()).toBe('rows of a')
})

test('a half-filled form with such rows, below which nothing lies, is still known when the way out of the app asks', async () => {
  forms.load = async () => ({ config: { indicatorid: '6', metadataid: 'f' }, data: {} })
  menusOf.top = [folder('only', [{ actionmetadataid: 'f', actionmetatypeid: TYPE.PROCESS }])]
  await act(async () => void (await callFirstMenu()))
  setLocalStorage('basket6', [{ id: 1 }])
  const form = openFormSession({ actiontype: 'insert' }, { opening: { item: {} } })
  form.now.data = { purpose: 'half' }
  const end = drawForm(form)
  await back({ byUser: true })
  expect(asked.mock.lastCall![0].message).toBe('rowsInBasket')
  await act(async () => void asked.mock.lastCall![0].handler!())
  expect(asked.mock.lastCall![0]).toMatchObject({ message: 'leaveUnsaved', exit: true })
  end()
})

test('after a row of its basket is saved, the next one leads back to the record and not to the basket', async () => {
  const config: Dict = { metadataid: 'f', isbasketItemsOpen: 1 }
  forms.load = async () => ({ config, data: {} })
  await go({ actionmetadataid: 'f', actionmetatypeid: TYPE.PROCESS })
  await go(list('row'))
  await back()
  expect(currentRouteName()).toBe('BasketItems')
  await go(list('row'))
  await back('basketSave')
  await go(list('next row'))
  await back()
  expect([currentRouteName(), header().title]).toEqual(['Home', ''])
})

test('a half-filled form below a list is not left unasked', async () => {
  await go(list('a'))
  const form = openFormSession({ actiontype: 'insert' }, { opening: { item: {} } })
  form.now.data = { purpose: 'half' }
  const end = drawForm(form)
  await back({ byUser: true })
  expect([shown(), asked.mock.lastCall?.[0].message]).toEqual(['rows of a', 'leaveUnsaved'])
  // Nor is one below the open screen, when all of them are left.
  await go(list('b'))
  end()
  await act(async () => exitApp())
  expect(asked.mock.lastCall?.[0]).toMatchObject({ message: 'leaveUnsaved', exit: true })
})

test('who goes from menu to menu all day keeps the last screens, the menus below them and what is half filled', async () => {
  await go(list('a'))
  const form = openFormSession({ actiontype: 'insert' }, { opening: { item: {} } })
  form.now.data = { purpose: 'half' }
  const end = drawForm(form)
  await go(list('b'))
  end()
  for (let times = 0; times < 60; times++) await go(list(`menu ${times}`))
  const names = historyArr.map(({ headerTitle }) => headerTitle)
  expect([names.length, historyArr[0].openedAs.name, names[1], names.at(-1)]).toEqual([
    50,
    'BigMenu',
    'Title of a',
    'Title of menu 58',
  ])
})

test('a form whose viewing is logged reports each time that it is left, and no other screen in its place', async () => {
  const long = '2024-05-01 10:00:00'
  forms.load = async () => {
    Object.assign(globValue, { writeLog: '1', viewTimeLogStartTime: long })
    return { config: { metadataid: 'contract' }, data: {} }
  }
  const reported = () => mockViewTimeLog.mock.results.map(({ value }) => value)
  mockViewTimeLog.mockClear()
  // The pressed document of a list is what it is about.
  const document = { fileextension: 'pdf', filesize: '3', recordid: '12' }
  await go({ actionmetadataid: 'contract', actionmetatypeid: TYPE.PROCESS }, document)
  expect(globValue).toMatchObject({ ecmContent: '1', ecmContentRecordId: '12' })
  await go(list('a'))
  expect(globValue.ecmContent).toBeNull()
  await back()
  expect(reported()).toEqual(['contract'])
  expect(globValue.viewTimeLogStartTime > long).toBe(true)
  await back()
  expect(reported()).toEqual(['contract', 'contract'])
  // Also for the next tab, which is not taken for it.
  await go({ actionmetadataid: 'contract', actionmetatypeid: TYPE.PROCESS })
  await act(async () => void (await callData(list('tab'), {}, 'tab')))
  expect(reported()).toEqual(['contract', 'contract', 'contract'])
  expect(globValue).toMatchObject({ writeLog: null, viewTimeLogStartTime: null })
})

test('a form whose load text opens a tab offers new rows there, also where the menus were open before', async () => {
  const server = await commandServer()
  url.serverUrl = `${server.origin}/runJsonz`
  server.answers.META_BUSINESS_PROCESS_LINK_BP_GET_004 = success({
    loadexpressionstring: 'activeTab(1)',
    meta_process_param_attr_link_mobile: ['a', 'b'].map((name) => rowsGroup(name, { isshowadd: '1', tabname: name })),
  })
  Object.assign(forms, { load: ({ item }: ScreenOpening) => runProcess(item), Body: FormScreen })
  await go({ actionmetadataid: 'f', actionmetatypeid: TYPE.PROCESS })
  expect(await screen.findByTestId('float-button')).toBeTruthy()
  server.close()
})
