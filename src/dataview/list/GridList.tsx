import { FlashList } from '@shopify/flash-list'
import { useMemo } from 'react'
import { type DimensionValue, ScrollView, StyleSheet, useWindowDimensions, View, type ViewStyle } from 'react-native'
import { getWidth } from '@/core/sizes'
import type { ScreenConfig } from '@/core/types'
import type { WidgetTemplate } from '@/themes'
import type { ListProps } from './host'
import { ListRow } from './ListRow'
import { type Item, itemsOf, type RowItem } from './listItems'
import { masonryHeight } from './RowBackground'
import { tabOrder } from './tabOrder'
import { usePaging } from './usePaging'
import { useRows } from './useRows'

const isRow = (item: Item): item is RowItem => 'row' in item

const pointsOf = (size: unknown, whole: number) =>
  String(size).endsWith('%') ? (Number.parseFloat(String(size)) * whole) / 100 : Number(size) || whole / 2

const sizesOf = (widget: WidgetTemplate, { layoutConfig }: ScreenConfig) =>
  widget.rowCount ? widget : { ...widget, ...layoutConfig }

/** Rows as cards side by side: as many as there is room for, or in some lines that scroll sideways. */
export const GridList = (props: ListProps) => {
  const { mainConfig, widget, rows, fitted } = props
  useWindowDimensions()
  const paged = usePaging<RowItem>(props.paging, widget)
  const { shared, menu } = useRows(props, undefined, true)
  const { colWidth, colHeight, rowCount, randomHeight } = sizesOf(widget, mainConfig)
  const height = colHeight as DimensionValue | undefined
  const tiles = useMemo(() => itemsOf([{ rows }], props.host).filter(isRow), [rows, props.host])
  const heightOf = (index: number) => (randomHeight ? masonryHeight(index, randomHeight) : height)
  const tile = (item: RowItem, look?: ViewStyle) => (
    <View key={item.id} style={[styles.tile, look]}>
      <ListRow list={shared} item={item} />
    </View>
  )

  if (rowCount) {
    const width = pointsOf(colWidth, getWidth())
    const lines = Array.from({ length: rowCount }, (_, line) => tiles.filter((_, index) => index % rowCount === line))
    return (
      <ScrollView horizontal bounces={false}>
        <View>
          {lines.map((line, key) => (
            <View key={key} style={styles.line}>
              {line.map((item) => tile(item, { width, height }))}
            </View>
          ))}
        </View>
        {menu}
      </ScrollView>
    )
  }
  const { width: _, ...page }: ViewStyle = widget.bodyStyle ?? {}
  if (fitted) {
    return (
      <View style={[styles.wrapped, page]}>
        {tiles.map((item) =>
          tile(item, { width: (colWidth ?? '50%') as DimensionValue, height: heightOf(item.index) }),
        )}
        {menu}
      </View>
    )
  }
  const room = getWidth() - 2 * Number(page.paddingHorizontal ?? 0)
  return (
    <View style={styles.list} {...tabOrder}>
      <FlashList
        {...paged}
        data={tiles}
        numColumns={Math.max(1, Math.floor(room / pointsOf(colWidth, room)))}
        masonry={!!randomHeight}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => tile(item, { height: heightOf(item.index) })}
      />
      {menu}
    </View>
  )
}

const styles = StyleSheet.create({
  list: { flex: 1 },
  line: { flexDirection: 'row' },
  wrapped: { flexDirection: 'row', flexWrap: 'wrap' },
  tile: { flexGrow: 1 },
})
