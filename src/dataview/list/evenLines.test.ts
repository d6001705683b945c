import { RVGridLayoutManagerImpl } from '@shopify/flash-list/dist/recyclerview/layout-managers/GridLayoutManager'
import './evenLines'

test('a line begins below the taller row of the one above, whichever has got smaller', () => {
  const scroller = new RVGridLayoutManagerImpl({
    windowSize: { width: 1000, height: 800 },
    horizontal: false,
    maxColumns: 2,
    optimizeItemArrangement: false,
    overrideItemLayout: () => {},
    getItemType: () => 'row',
  })
  const nextLine = (...heights: number[]) => {
    const rows = heights.map((height, index) => ({ index, dimensions: { width: 500, height } }))
    scroller.modifyLayout(rows, 4)
    return scroller.getLayout(2).y
  }
  expect(nextLine(100, 100)).toBe(100)
  expect(nextLine(79, 100)).toBe(100)
  expect(nextLine(79, 130)).toBe(130)
  expect(nextLine(140, 130)).toBe(140)
})
