import { Platform } from 'react-native'
import { globValue } from '@/core/globValue'
import { BOTTOM_TAB_HEIGHT, getHeight, setHeight } from '@/core/sizes'
import { AppStore, bottomTabShowAction } from '@/core/store'
import type { ScreenConfig } from '@/core/types'
import { getPositionItem, getRowItems } from './fields'
import { calcMarginLeft, setHomeBodyHeight } from './layout'

test('the fields of a row group: each once, the place from the field itself, the filter field left out', () => {
  const fields = [
    { paramrealpath: 'dtl.qty', themepositionno: '', widgetposition: '2' },
    { paramrealpath: 'DTL.Price', themepositionno: '10' },
    { paramrealpath: 'dtl.qty' },
    { paramrealpath: 'note', parampath: 'dtl.note' },
    { paramrealpath: 'dtl.sub.name' },
    { paramrealpath: '' },
  ]
  const paths = (config?: object) =>
    getRowItems({ parampath: 'Dtl' }, fields, config).map((field) => field.paramrealpath)
  expect(paths()).toEqual(['dtl.qty', 'DTL.Price', 'note'])
  expect(paths({ showFilterTop: '1' })).toEqual(['dtl.qty', 'note'])
  expect(getRowItems({ parampath: 'dtl' }, fields)[0].themepositionno).toBe('2')
  expect(fields[0].themepositionno).toBe('')
})

test('the field in a place: the last one, in the columns of a list or the fields of a form', () => {
  const form = { attrLink: [{ id: 1, themepositionno: 10 }, { id: 2, widgetposition: '10' }, { id: 3 }] }
  const list: ScreenConfig = {
    isDataView: '1',
    fullConfig: { meta_group_config_mobile: { 0: { id: 4, themepositionno: '10' } } },
  }
  expect(getPositionItem('10', form)?.id).toBe(2)
  expect(getPositionItem(10, list)?.id).toBe(4)
  expect(getPositionItem(10, { ...list, isIndicator: 1 })).toBeUndefined()
})

test.each([
  [{ dtlStyle: { marginLeft: 0.0001 }, bodyStyle: { paddingHorizontal: 30 } }, {}, 0.0001],
  [{ dtlStyle: { marginLeft: 0 }, bodyStyle: { paddingHorizontal: 30 } }, { marginLeft: 5 }, -30],
  [{}, { marginLeft: 0, bodyStyle: { paddingHorizontal: 8 } }, 0],
  [{}, { bodyStyle: { paddingHorizontal: 8 } }, -8],
  [undefined, undefined, -20],
])('full-width parts of %j in %j start at %d', (widget, template, margin) => {
  expect(calcMarginLeft({ widget }, template)).toBeCloseTo(margin)
})

test('height of the body under the headers, with and without the bottom bar', () => {
  expect(setHomeBodyHeight()).toBeUndefined()
  globValue.allHeaderHeight = 100
  globValue.mainConfig = { isDataView: '1', Criteria: [] }
  expect(setHomeBodyHeight()).toBe(getHeight() - 100)
  AppStore.dispatch(bottomTabShowAction(true))
  // Android counts the strip above the headers.
  const left = getHeight() - 100 - BOTTOM_TAB_HEIGHT + (Platform.OS === 'android' ? 20 : 0)
  expect(setHomeBodyHeight()).toBeCloseTo(left + setHeight(2))
  globValue.mainConfig = { widget: { headerShow: 0 } }
  expect(setHomeBodyHeight()).toBeCloseTo(left + setHeight(7))
  globValue.layout = 1
  expect(setHomeBodyHeight()).toBe('auto')
})
