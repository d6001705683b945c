import { FlashList } from '@shopify/flash-list'
import { useMemo } from 'react'
import { type DimensionValue, ScrollView, StyleSheet, useWindowDimensions, View, type ViewStyle } from 'react-native'
import type { Dict, ScreenConfig } from '@/core/types'
import { isEmpty } from '@/core/values'
import type { WidgetTemplate } from '@/themes'
import { listColumns } from './columns'
import type { ListProps } from './host'
import { RenderListItemComponent } from './RenderListItemComponent'
import { masonryHeight } from './RowBackground'
import { rowPlaceOf } from './rowLook'
import { rowPlan } from './rowPlan'

const hasValue = (row: Dict) => Object.entries(row).some(([key, value]) => key !== 'rowsIndex' && !isEmpty(value))

const pointsOf = (size: unknown, whole: number) =>
  typeof size === 'string' && size.endsWith('%') ? (Number.parseFloat(size) * whole) / 100 : Number(size) || undefined

const sizesOf = (widget: WidgetTemplate, { layoutConfig }: ScreenConfig) =>
  widget.rowCount ? widget : { ...widget, ...layoutConfig }

/** Rows as cards side by side: as many as there is room for, or in some lines that scroll sideways. */
export const GridList = ({ mainConfig, config, widget, rows, host, expression, fitted, paging }: ListProps) => {
  const window = useWindowDimensions()
  const columns = useMemo(() => listColumns(widget, config, mainConfig), [widget, config, mainConfig])
  const plan = useMemo(() => rowPlan(columns, mainConfig), [columns, mainConfig])
  const { colWidth, colHeight, rowCount, randomHeight } = sizesOf(widget, mainConfig)
  const width = pointsOf(colWidth, window.width) ?? window.width / 2
  const height = colHeight as DimensionValue | undefined
  // The number goes on counting over rows without values: heights follow it.
  const cells = rows.map((row, index) => ({ row, index })).filter(({ row }) => hasValue(row))
  const cell = ({ row, index }: (typeof cells)[number]) => (
    <RenderListItemComponent
      mainConfig={mainConfig}
      widget={widget}
      itemConfig={columns}
      plan={plan}
      value={row}
      index={index}
      place={rowPlaceOf(index, rows.length)}
      host={host}
      expression={expression}
    />
  )
  const heightOf = (index: number) => (randomHeight ? masonryHeight(index, randomHeight) : height)

  if (rowCount) {
    const lines = Array.from({ length: rowCount }, (_, line) => cells.filter((_, index) => index % rowCount === line))
    return (
      <ScrollView horizontal bounces={false}>
        <View>
          {lines.map((line, key) => (
            <View key={key} style={styles.line}>
              {line.map((each) => (
                <View key={each.index} style={{ width, height }}>
                  {cell(each)}
                </View>
              ))}
            </View>
          ))}
        </View>
      </ScrollView>
    )
  }
  const { width: _, ...page }: ViewStyle = widget.bodyStyle ?? {}
  if (fitted) {
    return (
      <View style={[styles.wrapped, page]}>
        {cells.map((each) => (
          <View key={each.index} style={{ width, height: heightOf(each.index) }}>
            {cell(each)}
          </View>
        ))}
      </View>
    )
  }
  const perLine = Math.max(1, Math.floor((window.width - 2 * Number(page.paddingHorizontal ?? 0)) / width))
  return (
    <FlashList
      data={cells}
      numColumns={perLine}
      masonry={!!randomHeight}
      keyExtractor={({ index }) => String(index)}
      renderItem={({ item }) => <View style={{ height: heightOf(item.index) }}>{cell(item)}</View>}
      contentContainerStyle={{ paddingHorizontal: page.paddingHorizontal, paddingTop: page.marginTop }}
      onEndReached={paging?.next}
    />
  )
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row' },
  wrapped: { flexDirection: 'row', flexWrap: 'wrap' },
})
