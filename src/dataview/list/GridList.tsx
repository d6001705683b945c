import { FlashList } from '@shopify/flash-list'
import { useMemo } from 'react'
import { type DimensionValue, StyleSheet, useWindowDimensions, View, type ViewStyle } from 'react-native'
import { getWidth } from '@/core/sizes'
import type { ScreenConfig } from '@/core/types'
import { keptValue, space } from '@/core/ui'
import type { WidgetTemplate } from '@/themes'
import type { ListProps } from './host'
import { ListRow, RowInTurn } from './ListRow'
import { type Item, itemsOf, type RowItem } from './listItems'
import { useListWidth } from './listWidth'
import { masonryHeight, masonryMargin } from './RowBackground'
import { TileLines } from './TileLines'
import { tabOrder } from './tabOrder'
import { useListRows } from './useListRows'
import { usePaging } from './usePaging'

const isRow = (item: Item): item is RowItem => 'row' in item

const pointsOf = (size: unknown, whole: number) =>
  String(size).endsWith('%') ? (Number.parseFloat(String(size)) * whole) / 100 : Number(size) || whole / 2

/** Templates reckon with a phone: where there is more room, more cards stand side by side. */
const phone = 480
const columnsIn = (room: number, colWidth: unknown) => {
  const width = pointsOf(colWidth, Math.min(room, phone))
  return Math.max(1, Math.floor((room + 2) / width))
}

/**
 * A page has its own sizes for its sections. Cards that stand in lines keep theirs, and only how many lines there are is for
 * the page to say; cards that wrap have no lines.
 */
const sizesOf = (widget: WidgetTemplate, { layoutConfig }: ScreenConfig): WidgetTemplate =>
  widget.rowCount
    ? { ...widget, rowCount: Number(layoutConfig?.rowCount) || widget.rowCount }
    : { ...widget, colWidth: widget.colWidth ?? widget.itemWidth, ...layoutConfig, rowCount: undefined }

/** Each card goes below the shortest column. */
const inColumns = (tiles: RowItem[], count: number, heightOf: (tile: RowItem) => number): RowItem[][] => {
  const columns = Array.from({ length: count }, () => ({ height: 0, tiles: [] as RowItem[] }))
  for (const tile of tiles) {
    const shortest = columns.reduce((one, other) => (other.height < one.height ? other : one))
    shortest.height += heightOf(tile)
    shortest.tiles.push(tile)
  }
  return columns.map(({ tiles }) => tiles)
}

/** Cards that were made for a line that scrolls have a width of their own, and their distance at one side. */
const asTiles = (widget: WidgetTemplate): WidgetTemplate =>
  widget.horizontal && widget.itemStyle?.width
    ? { ...widget, itemStyle: { ...widget.itemStyle, width: undefined, marginRight: undefined, marginHorizontal: 5 } }
    : widget

/** Rows as cards side by side: as many as there is room for, or in some lines that scroll sideways. */
export const GridList = (given: ListProps) => {
  const widget = useMemo(() => asTiles(given.widget), [given.widget])
  const props = { ...given, widget }
  const { mainConfig, dtlConfig, rows, fitted } = props
  const window = useWindowDimensions()
  const { width: room } = useListWidth()
  const paged = usePaging<RowItem>(props.paging, widget)
  const { shared, menu } = useListRows(props, undefined, true)
  const { colWidth, colHeight, rowCount, rowWidth, randomHeight } = sizesOf(widget, mainConfig)
  const height = colHeight as DimensionValue | undefined
  const tiles = useMemo(() => itemsOf([{ rows }], props.host).filter(isRow), [rows, props.host])
  const lookOf = (index: number): ViewStyle =>
    randomHeight
      ? { height: masonryHeight(index, randomHeight), marginTop: masonryMargin(index, randomHeight) }
      : { height }
  // Where some cards are moved up, they fill the holes of a plain grid.
  const isMasonry = !!randomHeight && !randomHeight.marginTop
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
          moved={keptValue(mainConfig, `moved ${dtlConfig?.paramrealpath ?? ''}`, 0)}
          tiles={tiles}
          lines={rowCount}
          width={width}
          style={page}
          tabOrder={tabOrder(props.host)}
          draw={(item) => tile(item, { width, height, flexGrow: 0 }, fitted ? ListRow : RowInTurn)}
          onEnd={props.paging?.next}
        />
        {menu}
      </>
    )
  }
  const whole = Math.min(room, fitted ? getWidth() : window.width)
  const width = rowWidth === undefined ? undefined : Math.min(whole, pointsOf(rowWidth, whole))
  const columns = columnsIn((width ?? whole) - 2 * Number(page.paddingHorizontal ?? 0), colWidth)
  if (fitted) {
    const cell: ViewStyle = { width: `${100 / columns}%`, flexGrow: 0 }
    return (
      <View style={[styles.wrapped, page, { width }]} {...tabOrder(props.host)}>
        {isMasonry
          ? inColumns(tiles, columns, ({ index }) => masonryHeight(index, randomHeight)).map((column, at) => (
              <View key={at} style={cell}>
                {column.map((item) => tile(item, { ...lookOf(item.index), flexGrow: 0 }))}
              </View>
            ))
          : tiles.map((item) => tile(item, { ...cell, ...lookOf(item.index) }))}
        {menu}
      </View>
    )
  }
  return (
    <View style={[styles.list, { width }]} {...tabOrder(props.host)}>
      <FlashList
        {...paged}
        data={tiles}
        key={columns}
        numColumns={columns}
        masonry={isMasonry}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => tile(item, lookOf(item.index), RowInTurn)}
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
