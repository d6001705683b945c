import { FlashList } from '@shopify/flash-list'
import { useMemo } from 'react'
import { type DimensionValue, StyleSheet, useWindowDimensions, View, type ViewStyle } from 'react-native'
import { getWidth } from '@/core/sizes'
import type { ScreenConfig } from '@/core/types'
import { space } from '@/core/ui'
import type { WidgetTemplate } from '@/themes'
import type { ListProps } from './host'
import { ListRow, RowInTurn } from './ListRow'
import { type Item, itemsOf, type RowItem } from './listItems'
import { useListWidth } from './listWidth'
import { masonryHeight } from './RowBackground'
import { TileLines } from './TileLines'
import { tabOrder } from './tabOrder'
import { usePaging } from './usePaging'
import { useRows } from './useRows'

const isRow = (item: Item): item is RowItem => 'row' in item

const pointsOf = (size: unknown, whole: number) =>
  String(size).endsWith('%') ? (Number.parseFloat(String(size)) * whole) / 100 : Number(size) || whole / 2

/** Templates reckon with a phone: where there is more room, more cards stand side by side. */
const phone = 480
const columnsIn = (room: number, colWidth: unknown) => {
  const width = pointsOf(colWidth, Math.min(room, phone))
  return Math.max(1, Math.floor((room + 2) / width))
}

/** Cards that were made to be turned one by one keep their width. */
const sizesOf = (widget: WidgetTemplate, { layoutConfig }: ScreenConfig) =>
  widget.rowCount ? widget : { ...widget, colWidth: widget.colWidth ?? widget.itemWidth, ...layoutConfig }

/** Rows as cards side by side: as many as there is room for, or in some lines that scroll sideways. */
export const GridList = (props: ListProps) => {
  const { mainConfig, widget, rows, fitted } = props
  const window = useWindowDimensions()
  const { width: room } = useListWidth()
  const paged = usePaging<RowItem>(props.paging, widget)
  const { shared, menu } = useRows(props, undefined, true)
  const { colWidth, colHeight, rowCount, randomHeight } = sizesOf(widget, mainConfig)
  const height = colHeight as DimensionValue | undefined
  const tiles = useMemo(() => itemsOf([{ rows }], props.host).filter(isRow), [rows, props.host])
  const heightOf = (index: number) => (randomHeight ? masonryHeight(index, randomHeight) : height)
  const tile = (item: RowItem, look?: ViewStyle, Row: typeof ListRow | typeof RowInTurn = ListRow) => (
    <View key={item.id} style={[styles.tile, widget.type === 'carousel' && styles.apart, look]}>
      <Row list={shared} item={item} />
    </View>
  )

  const { width: _, ...page }: ViewStyle = widget.bodyStyle ?? {}
  if (rowCount) {
    const width = pointsOf(colWidth, getWidth())
    return (
      <>
        <TileLines
          tiles={tiles}
          lines={rowCount}
          width={width}
          style={page}
          draw={(item) => tile(item, { width, height, flexGrow: 0 }, fitted ? ListRow : RowInTurn)}
          onEnd={props.paging?.next}
        />
        {menu}
      </>
    )
  }
  const columns = columnsIn(
    Math.min(room, fitted ? getWidth() : window.width) - 2 * Number(page.paddingHorizontal ?? 0),
    colWidth,
  )
  if (fitted) {
    return (
      <View style={[styles.wrapped, page]}>
        {tiles.map((item) => tile(item, { width: `${100 / columns}%`, flexGrow: 0, height: heightOf(item.index) }))}
        {menu}
      </View>
    )
  }
  return (
    <View style={styles.list} {...tabOrder}>
      <FlashList
        {...paged}
        data={tiles}
        key={columns}
        numColumns={columns}
        masonry={!!randomHeight}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => tile(item, { height: heightOf(item.index) }, RowInTurn)}
      />
      {menu}
    </View>
  )
}

const styles = StyleSheet.create({
  list: { flex: 1 },
  wrapped: { flexDirection: 'row', flexWrap: 'wrap' },
  tile: { flexGrow: 1 },
  // A carousel sees to the distance between its cards itself.
  apart: { padding: space.s },
})
