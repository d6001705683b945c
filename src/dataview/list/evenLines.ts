import { RVGridLayoutManagerImpl } from '@shopify/flash-list/dist/recyclerview/layout-managers/GridLayoutManager'

interface Place {
  y: number
  height: number
}
interface Scroller {
  layouts: Place[]
  locateFirstIndexInRow(index: number): number
  processAndReturnTallestItemInRow(last: number): Place
}

// Of rows side by side the scroller forgets the taller one once the other has got smaller, and lays the next line over it.
const scroller = RVGridLayoutManagerImpl.prototype as unknown as Scroller
const evenOut = scroller.processAndReturnTallestItemInRow
scroller.processAndReturnTallestItemInRow = function (last) {
  evenOut.call(this, last)
  const line = this.layouts.slice(this.locateFirstIndexInRow(last), last + 1)
  return line.reduce((tallest, place) => (place.height > tallest.height ? place : tallest))
}
