import { globValue, resetGlobValue, screenValues, setGlobValue } from '../globValue'
import {
  AppStore,
  backActionRedux,
  bottomTabShowAction,
  childMenuAction,
  clearSideMenuAction,
  clearState,
  loaderStartAction,
  setConfigExpression,
  setMainData,
} from '.'

const send = (action: Parameters<typeof AppStore.dispatch>[0]) => {
  AppStore.dispatch(action)
  return AppStore.getState()
}

test('code outside of the screens finds what was published last', () => {
  const [config, data] = [{ title: 'a' }, { id: 1 }]
  send(setConfigExpression({ config, expression: { a: 1 } }))
  send(setMainData('', data))
  expect([globValue.mainConfig, globValue.expression, globValue.data]).toEqual([config, { a: 1 }, data])
})

test('publishing the same record again draws the screen again', () => {
  const before = AppStore.getState().dataReducer
  expect(send(setMainData('', before.data)).dataReducer).not.toBe(before)
  const slice = AppStore.getState().dataReducer
  expect(send(loaderStartAction()).dataReducer).toBe(slice)
})

test('a menu list is told from another by being the same one, not by what it holds', () => {
  const menus = [{ name: 'a' }]
  send(childMenuAction(menus))
  expect(globValue.menuChanged).toBe(true)
  send(childMenuAction(menus))
  expect(globValue.menuChanged).toBeNull()
  send(childMenuAction([...menus]))
  expect(globValue.menuChanged).toBe(true)
  send(bottomTabShowAction(true))
  expect(send(clearSideMenuAction()).menuReducer).toEqual({})
})

test('going back brings the screen back, and leaves the session as it is', () => {
  Object.assign(globValue, { data: { id: 'list' }, headerTitle: 'List', bigMenus: ['old'], navigated: 1 })
  const entry = screenValues()
  Object.assign(globValue, { data: { id: 'form' }, bigMenus: ['new'], navigated: 2, basketItems: [1] })
  setGlobValue(entry)
  expect(globValue).toBe(entry)
  expect(globValue).toMatchObject({ data: { id: 'list' }, bigMenus: ['new'], navigated: 2, basketItems: [1] })
  const { dataReducer, headerReducerTitle } = send(backActionRedux(entry))
  expect([dataReducer.data, headerReducerTitle.headerTitle]).toEqual([{ id: 'list' }, 'List'])
})

test('the next user finds nothing of the one before', () => {
  Object.assign(globValue, { customerConfig: { code: 'A' }, unitName: 'db', firebaseToken: 't' })
  resetGlobValue()
  expect(send(clearState())).toMatchObject({ mainReducer: {}, dataReducer: {}, configExpressionReducer: {} })
  expect(globValue).toMatchObject({ customerConfig: { code: 'A' }, firebaseToken: 't', useLocalStorage: '1' })
  expect([globValue.data, globValue.basketItems, globValue.bigMenus, globValue.unitName]).toEqual(
    Array(4).fill(undefined),
  )
})
